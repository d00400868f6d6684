#pragma once
#include "platform/scene/enums.h"

class Packet;

// A note on a board: in a player's guest book, in a couple's talk or guest book, or on a fam's board.
struct TalkInfo {
#define TALK_TYPE_LIST(X) X(GUEST_BOOK, 0) X(COUPLE_TALK, 1) X(COUPLE_GUEST_BOOK, 2) X(FAM_BOARD, 3)
    ENUM_IN_CLASS(TalkType, TALK_TYPE_LIST)
#undef TALK_TYPE_LIST
    static constexpr size_t LONGEST = 150;

    uint64_t TalkUID = 0;
    uint32_t GuestBook_User_UID = 0;  // whose board it is: a player's, a couple's or a fam's
    uint32_t Writer_UID = 0;          // 0 for the game itself
    std::string Writer_Name;
    std::string Day;  // as it is shown
    std::string Talk;
    TalkType Type = TalkType::GUEST_BOOK;
    bool isSpeechBalloonSystem = false;  // speaks for the game, whoever has written it

    static TalkInfo Read(Packet& packet);  // every board's notes begin like this
};

struct FamMessage : TalkInfo {
    static FamMessage Read(Packet& packet);
};
