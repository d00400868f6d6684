#pragma once
#include "net/request/event_component.h"

// The community boards on the wire. Posts and comments come one by one, as EventHub::SetFreeBBSTextData and
// SetFreeBBSCommentData. An answer for another board than the last one asked for is dropped.
class NetComponent_FreeBBS : public EventComponent {
public:
    NetComponent_FreeBBS();

    Reply WriteText(uint8_t bbsType, uint64_t textUID, const std::string& title, const std::string& context);
    Reply DeleteText(uint8_t bbsType, uint64_t textUID);
    // The page after that post, or the newest. Pages with another number than this board's are dropped.
    void ShowTextList(uint8_t bbsType, uint64_t lastTextUID, uint64_t number);
    Reply WriteComment(uint8_t bbsType, uint64_t textUID, uint64_t commentUID, uint32_t commentType,
                       const std::string& context);
    Reply DeleteComment(uint8_t bbsType, uint64_t commentUID);
    void ShowCommentList(uint8_t bbsType, uint64_t textUID);

private:
    enum Kind : uint8_t { WRITE_TEXT = 1, DELETE_TEXT, TEXT_LIST, WRITE_COMMENT, DELETE_COMMENT, COMMENT_LIST };
    template <class... Fields>
    Reply AskBoard(Kind kind, uint8_t bbsType, const Fields&... fields);
    void Recv(Packet& packet);
    void RecvText(Packet& packet) const;
    static void RecvComment(Packet& packet);

    uint8_t m_bbsType = 0;
    uint64_t m_number = 0;
};
