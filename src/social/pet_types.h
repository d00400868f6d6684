/*
 * Lists the numbered kinds that the pet code passes around. Each list pairs names with explicit
 * numbers, and ENUM makes the type from it. NetComponent_Pet puts a PetPacketType into its
 * exchanges and sends ePet_ALRAM_PLUG as a 32-bit number; PetCard chooses its alarm icon by
 * ePET_ALRAM_STATE, and PetCardModel reacts to ePET_ACTION_PLUG and PetTag. The same name can have
 * another number in another list: FEED is 5 in PetPacketType, 2 in ePET_ALRAM_STATE, 1 in
 * ePET_ACTION_PLUG and 3 in PetAnimation, so a number means nothing without its type and mustn't
 * be cast from one to the other.
 */
#pragma once
#include "platform/scene/enums.h"

// The kinds of pet requests, a byte on the wire.
#define PETPACKETTYPE_LIST(X)                                                                                      \
    X(NONE, 0)                                                                                                     \
    X(NAME_SETTING, 1)                                                                                             \
    X(NAME_CHANGE, 2) X(INFO, 3) X(PLAY, 4) X(FEED, 5) X(BATHE, 6) X(LOVE_REREWARD, 7) X(BONUS_EXP_BOOST, 8)       \
        X(BONUS_BEAT_BOOST, 9) X(BONUS_LOVE_BOOST, 10) X(BONUS_FANPOINT_BOOST, 11) X(EVOLUTION, 12) X(STYLING, 13) \
            X(MESSAGE_CHANGE, 14) X(ALERT, 15) X(LEVEL_MAX_ALRET, 16) X(RECV_PETSTER, 17) X(PETSTER, 18)
// The numbers are shared with the server, so an existing one can't be changed on this side alone,
// and a new one has to stay below 256 because NetComponent_Pet::Recv reads the kind as a byte.
// Recv drops a number that isn't declared here. ALERT, LEVEL_MAX_ALRET and RECV_PETSTER have
// readers of their own there; another kind that comes unasked and carries fields needs a case too,
// or a success only leads to a new listing. A request whose listeners need more than success or
// failure also needs a line in ParamOf, which otherwise gives them an empty text.
ENUM(PetPacketType, PETPACKETTYPE_LIST)

// What a pet needs.
#define EPET_ALRAM_STATE_LIST(X)                                                                      \
    X(NONE, 0)                                                                                        \
    X(EVOLUTON, 1)                                                                                    \
    X(FEED, 2) X(BATHE_30, 3) X(BATHE_50, 4) X(REWARD, 5) X(PETSTER_FEEDING, 6) X(PETSTER_PLAYING, 7) \
        X(PETSTER_PRAISE, 8) X(PETSTER_PATTING, 9)
ENUM(ePET_ALRAM_STATE, EPET_ALRAM_STATE_LIST)

// The kinds of pet alerts between clients.
#define EPET_ALRAM_PLUG_LIST(X)                                                                          \
    X(NONE, 0)                                                                                           \
    X(RECV_EVENT_STATE, 1)                                                                               \
    X(GIVE_EVENT_STATE, 2) X(GIVE_PET_UID, 3) X(RECV_PET_UID, 4) X(UPDATE_USERINFO, 5) X(PET_MESSAGE, 6) \
        X(PET_ACTION_PLAY, 7) X(REFLASH_STATE, 8)
ENUM(ePet_ALRAM_PLUG, EPET_ALRAM_PLUG_LIST)

#define EPET_ACTION_PLUG_LIST(X)                                                                                      \
    X(NONE, 0)                                                                                                        \
    X(FEED, 1)                                                                                                        \
    X(BATHE, 2) X(EMOTION, 3) X(EMOTION_COUPLE, 4) X(FEED_BATHE_UNDER30, 5) X(EVOLUTION, 6) X(LEVELUP, 7) X(PLAY, 8)  \
        X(PAIR_EMOTION1, 9) X(PAIR_EMOTION2, 10) X(PETSTER_PATTING, 11) X(PETSTER_PLAYING, 12) X(PETSTER_FEEDING, 13) \
            X(PETSTER_PRAISE, 14) X(PETSTER_FAIL, 15) X(PETSTER_SUCCECSS_PATTING, 16) X(PETSTER_SUCCECSS_PLAYING, 17) \
                X(PETSTER_SUCCECSS_FEEDING, 18) X(PETSTER_SUCCECSS_PRAISE, 19) X(PRAISE, 20) X(WAITROOM_IN, 21)       \
                    X(GAMEW_WIN, 22)
ENUM(ePET_ACTION_PLUG, EPET_ACTION_PLUG_LIST)

// The tag animations of a pet.
#define PETTAG_LIST(X)                                                                                       \
    X(NONE, 0)                                                                                               \
    X(UP_EXP, 1)                                                                                             \
    X(UP_BEAT, 2) X(UP_FAM, 3) X(UP_LOVE, 4) X(UP_LOVE_50, 5) X(UP_LOVE_30, 6) X(UP_EXP_10, 7) X(DO_PLAY, 8) \
        X(DO_BATHE, 9) X(DO_FEED, 10) X(DO_LEVELUP, 11) X(DO_EVOLUTION, 12) X(DO_PETSTER_PLAY, 13)           \
            X(DO_PETSTER_PRAISE, 14) X(DO_PETSTER_FEED, 15) X(DO_PETSTER_BATHE, 16) X(UPDATE_EVOLUTION, 17)  \
                X(UPDATE_FEED, 18) X(UPDATE_BATHE_50, 19) X(UPDATE_BATHE, 20) X(UPDATE_PETSTER_BATHE, 21)    \
                    X(UPDATE_PETSTER_FEED, 22) X(UPDATE_PETSTER_PRAISE, 23) X(UPDATE_PETSTER_PLAY, 24)       \
                        X(UPDATE_PETSTER_PATTING, 25) X(UPDATE_REWARD, 26) X(UPDATE_HIDE, 27)
ENUM(PetTag, PETTAG_LIST)

#define PETANIMATION_LIST(X)                                                                                           \
    X(NONE, 0)                                                                                                         \
    X(STAND, 1)                                                                                                        \
    X(WALK, 2) X(FEED, 3) X(BATHE, 4) X(EMOTION, 5) X(EMOTION_COUPLE, 6) X(FEED_BATHE_UNDER30, 7) X(EVOLUTION, 8)      \
        X(PLAY, 9) X(Praise, 10) X(Pair_Emotion1, 11) X(Pair_Emotion2, 12) X(Pester_Patting, 13) X(Pester_Playing, 14) \
            X(Pester_Feeding, 15) X(Pester_Fail, 16) X(Pester_Praise, 17)
ENUM(PetAnimation, PETANIMATION_LIST)
