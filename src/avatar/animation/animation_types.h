/*
 * Supplies the shared vocabulary of the animation code: enumerations for dances, states, ride
 * roles and ranks, and the slot names under which motions are filed. Most of the enumerations are
 * macro lists that pair each name with an explicit number, and ENUM turns such a list into a type,
 * so a name and its value are edited in one place. The values then travel between the other
 * classes: CharAni::PlayAni switches on AniState and keeps it in m_AniState, while
 * AnimationManager uses DualRideAniType as a table key after turning roles into seats where a ride
 * needs it.
 */
#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/enums.h"

// The kinds of dances that the modes ask for.
#define DANCETYPE_LIST(X)                                                                                              \
    X(READY, 0)                                                                                                        \
    X(SUCCESS1, 1) X(SUCCESS2, 2) X(DANCE1, 3) X(DANCE2, 4) X(FAIL1, 5) X(FAIL2, 6) X(PROVOKE, 7) X(WIN, 8) X(LOSE, 9) \
        X(COUPLEWIN, 10) X(BOMB_IDLE, 11) X(BOMB, 12) X(OPENING, 13) X(ENDING, 14) X(MEETING_PROPOSE, 15)              \
            X(MEETING_REACTION_SUCCESS, 16) X(MEETING_REACTION_FAIL, 17) X(MEETING_COUPLE_SUCCESS_Male, 18)            \
                X(MEETING_COUPLE_SUCCESS_Female, 19) X(MEETING_COUPLE_FAIL, 20) X(MEETING_VOTEIDLE1, 21) X(            \
                    MEETING_VOTEIDLE2, 22) X(ZOMBIE_READY, 23) X(ZOMBIE_DANCE, 24) X(QuizSurvival_Decision, 25)        \
                    X(QuizSurvival_Success, 26) X(QuizSurvival_Fail, 27) X(PRISON_RUN, 28) X(Frozen_Fail, 29) X(       \
                        Frozen_Hit, 30) X(Npc_Frozen_Attack1, 31) X(Npc_Frozen_Attack2, 32) X(Npc_Frozen_Attack3, 33)  \
                        X(Npc_Frozen_idle, 34) X(Figure_First, 35) X(Figure_Second, 36) X(Figure_Third, 37)            \
                            X(Figure_Skating, 38) X(Figure_Spin1, 39) X(Figure_Spin2, 40) X(Figure_Fail1, 41)          \
                                X(Figure_Fail2, 42) X(Figure_Frustrate_1, 43) X(Figure_Frustrate_2, 44)                \
                                    X(DF_Cheer_1, 45) X(DF_Cheer_2, 46) X(DF_Victory_1, 47) X(DF_Victory_2, 48)        \
                                        X(DF_Victory_3, 49) X(DF_Victory_4, 50) X(DF_Victory_5, 51) X(DF_Win_1, 52) X( \
                                            DF_Win_2, 53) X(DF_Win_3, 54)                                              \
                                            X(DF_Lose, 55) X(DF_Tag_L, 56) X(DF_Tag_R, 57) X(DF_Punish_1, 58) X(       \
                                                DF_Punish_2, 59) X(DF_Punish_3, 60) X(PP_Flying1, 61)                  \
                                                X(PP_Flying2, 62) X(PP_Idle1, 63) X(PP_Idle2, 64) X(PP_Idle3, 65) X(   \
                                                    PP_Idle4, 66) X(PP_Idle5, 67)                                      \
                                                    X(PP_Win, 68) X(PP_Huk4, 69) X(PP_Alive, 70) X(PP_Fail, 71) X(     \
                                                        LG_Win, 72) X(LG_Lose, 73) X(LG_Idle, 74) X(LG_Explain, 75)    \
                                                        X(Junkshop_Idle1, 76) X(Junkshop_Idle2, 77)                    \
                                                            X(Junkshop_In1,                                            \
                                                              78) X(Junkshop_In2, 79)                                  \
                                                                X(Junkshop_Sell_Buy1, 80) X(Junkshop_Sell_Buy2, 81)    \
                                                                    X(Junkshop_Gacha1, 82) X(Junkshop_Gacha2, 83) X(   \
                                                                        Monthshop_Idle1, 84) X(Monthshop_NoInt_Idle1,  \
                                                                                               85)                     \
                                                                        X(Monthshop_NoInt_Idle2, 86) X(                \
                                                                            Monthshop_In1, 87) X(Monthshop_In2, 88)    \
                                                                            X(Monthshop_Sell_Buy1, 89) X(              \
                                                                                Monthshop_Sell_Buy2, 90)               \
                                                                                X(Monthshop_Sell_NotBuy1, 91) X(       \
                                                                                    Monthshop_Sell_NotBuy2, 92)        \
                                                                                    X(Monthshop_Touch1, 93) X(         \
                                                                                        Monthshop_Touch2, 94)          \
                                                                                        X(Monthshop_Touch3, 95) X(     \
                                                                                            Monthshop_Gacha1, 96)      \
                                                                                            X(Monthshop_Gacha2, 97) X( \
                                                                                                NPC_Win_1, 98)         \
                                                                                                X(NPC_Win_2, 99) X(    \
                                                                                                    NPC_Win_3, 100)    \
                                                                                                    X(NPC_Lose, 101)
// Both the names and the numbers of this list matter outside it. DanceInfo::SetInfo looks up text
// among the names, so renaming an entry changes which text it accepts, and it casts digits
// straight to a value, so renumbering changes their meaning: "23" is ZOMBIE_READY. The values run
// from 0 to 101 without a gap, so a new kind fits at the end as 102 and leaves the others alone.
// READY must stay 0 for a new DanceInfo to start as READY, because its m_Type is zero-initialised.
// Texts that differ from the enumerator, such as "Propose" for MEETING_PROPOSE, belong in the
// alias table of SetInfo.
ENUM(DANCETYPE, DANCETYPE_LIST)

#define ANITYPE_LIST(X) X(NONE, 0) X(IDLE, 1) X(WALK, 2) X(SHOP_IDLE, 3) X(SHOP_BUY, 4) X(EMOTION, 5) X(RIDE_IDLE, 6)
ENUM(ANITYPE, ANITYPE_LIST)

// The role of a rider on a shared ride.
#define DUALRIDEANITYPE_LIST(X)                                                                                       \
    X(NONE, 0)                                                                                                        \
    X(SOLO, 1) X(MASTER, 2) X(SLAVE, 3) X(MASTER_KID, 4) X(SLAVE_KID, 5) X(SPECIALEMOTION, 6) X(SLOT1, 7) X(SLOT2, 8) \
        X(SLOT3, 9) X(SLOT4, 10) X(SLOT5, 11) X(SLOT6, 12)
ENUM(DualRideAniType, DUALRIDEANITYPE_LIST)

// What an avatar is doing.
// clang-format off
#define ANISTATE_LIST(X)                                                                       \
    X(None, 0) X(Walk, 1) X(IdleStart, 2) X(CouplePage, 3) X(Shop, 4) X(Rare, 5) X(Emotion, 6) \
    X(Emotion_Twin, 7) X(Emotion_Group, 8) X(Emotion_Couple, 9) X(Wait, 10)
ENUM(AniState, ANISTATE_LIST)

// Which worn item a list of motions comes from. The highest wins.
#define ANIMATIONORDER_LIST(X)                                                                                       \
    X(None, 0) X(Pet, 1) X(Part_Pants, 2) X(Part_Tunic, 3) X(Part_Hair, 4) X(Part_Shoes, 5) X(Set, 6) X(Arm_Arm, 7)  \
    X(Arm_Left, 8) X(Arm_Right, 9) X(Chest_Chest, 10) X(Chest_Belly, 11) X(Chest_Neck, 12) X(Balloon, 13)            \
    X(Face_Ear, 14) X(Face_Eye, 15) X(Face_Mouth, 16) X(Face_Nose, 17) X(Head_Top, 18) X(Leg_Thigh_Right, 19)        \
    X(Leg_Thigh_Left, 20) X(Effect, 21) X(Follow_Top, 22) X(Follow_Right, 23) X(Follow_Left, 24)                     \
    X(Leg_Ankle_Left, 25) X(Face_Air, 26) X(Brooch, 27) X(Event, 28) X(Acc_Hand, 29) X(Acc_Knee, 30) X(Acc_Leg, 31)  \
    X(Acc_Head, 32) X(Acc_Back, 33) X(Acc_Wing, 34) X(Acc_Waist, 35) X(Special, 36) X(Rare_1, 37) X(Rare_2, 38)      \
    X(Acc_PremiumTrigger, 39) X(Acc_PremiumPlay, 40) X(Acc_Ride, 41)
ENUM(AnimationOrder, ANIMATIONORDER_LIST)
// clang-format on

// The motions that an item brings: its clip's name for each of the ItemMotionSlots that it has.
using AnimationList = OrderedMap<std::string, std::string>;
// These strings are lookup keys, so their spelling and case must match the tables.
// AnimationManager::GetActionItemAniList walks this array and copies only the slots named here,
// also trying each with "Action" in front, as in "ActionStand1"; a motion under another name never
// reaches its result. The length is part of the type: an eighth name without raising the 7 does
// not compile, while raising it without adding a name leaves a null pointer at the end, from which
// that loop could not build its std::string.
inline constexpr std::array<const char*, 7> ItemMotionSlots{"Stand1",    "Stand2",  "Stand3",        "Walk",
                                                            "WalkBegin", "WalkEnd", "SpecialEmotion"};

// Which set of idles plays. Only quizzes have the second.
enum class EStandType { Default, Wonder };

// Numbered by position, so None is 0 and Bool is 3, and a zero-initialised variable starts as
// None. Inserting an entry before the end would shift the values after it. As a scoped enum it
// does not convert to an integer by itself, so code that needs the number has to cast.
enum class PlayAniType { None, Play, Trigger, Bool };
