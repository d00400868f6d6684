#pragma once
#include "platform/scene/enums.h"

class Packet;

// A note in a player's guest book, or in a couple's talk or guest book.
struct TalkInfo {
#define TALK_TYPE_LIST(X) X(GUEST_BOOK, 0) X(COUPLE_TALK, 1) X(COUPLE_GUEST_BOOK, 2)
    ENUM_IN_CLASS(TalkType, TALK_TYPE_LIST)
#undef TALK_TYPE_LIST
    static constexpr size_t LONGEST = 150;

    uint64_t TalkUID = 0;
    uint32_t GuestBook_User_UID = 0;  // whose board it is
    uint32_t Writer_UID = 0;
    std::string Writer_Name;
    std::string Day;  // as it is shown
    std::string Talk;
    TalkType Type = TalkType::GUEST_BOOK;

    static TalkInfo Read(Packet& packet);  // every board's notes begin like this
};

// A note on a fam's board.
struct FamMessage {
    uint64_t MessageUID = 0;
    uint32_t FamUID = 0;
    uint32_t Writer_UID = 0;
    std::string Writer_Name;
    std::string Day;
    std::string Message;
    bool isSpeechBalloonSystem = false;

    static FamMessage Read(Packet& packet);
};
