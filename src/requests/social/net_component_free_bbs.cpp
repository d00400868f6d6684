/*
 * Writes, deletes and lists the posts and comments of a board. Writing and deleting go through
 * AskBoard, which gives the caller a Reply settled by the result in the answer. Lists are sent
 * without a Reply; their entries come one to a packet through Recv and are raised as events.
 * m_bbsType holds the board asked for last and m_number the last list number, and entries that
 * don't match them are dropped.
 */
#include "requests/social/net_component_free_bbs.h"

#include "core/rules/custom_function_looks.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "requests/feedback.h"
#include "requests/social/social_wire.h"
#include "social/board/free_bbs_data.h"

static constexpr int TITLE_BYTES = 200, CONTEXT_BYTES = 1000;

NetComponent_FreeBBS::NetComponent_FreeBBS() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_FREEBBS, this, &NetComponent_FreeBBS::Recv);
}

static constexpr Exchange BoardExchange(int kind) {
    // Results::None, because a board byte stands where a result would otherwise be expected;
    // AskBoard reads the result itself.
    return {PacketType::CS_REQ_FREEBBS, PacketType::SC_ANS_FREEBBS, kind, Exchange::Results::None};
}

// The result stands behind the board.
template <class... Fields>
Reply NetComponent_FreeBBS::AskBoard(Kind kind, uint8_t bbsType, const Fields&... fields) {
    constexpr int DONE = 1, REFUSED = 2;
    m_bbsType = bbsType;
    // Two replies are at work: this one goes to the caller, while the one from Ask below is kept
    // quiet and only brings the packet. The caller's is settled in settle, once the true result is
    // known.
    Reply reply = Expect().Spinner();
    auto settle = [reply](Outcome& answer) {
        // No result can be read here, so the caller's reply fails with the outcome's own.
        if (!answer) return reply.Settle(false, answer.Result);
        answer.Rest.ReadAsByte();
        int result = answer.Rest.ReadAsByte();
        // Result 1 succeeds and 2 fails without a message here. Any other, such as 3, fails too
        // but shows the general error first.
        if (result != DONE && result != REFUSED) Feedback::Message(TextEnum::UnKnown_Error);
        reply.Settle(result == DONE, result);
    };
    Ask(BoardExchange(kind), bbsType, fields...).Limit(SocialWire::PATIENCE).Quiet().Then(this, settle);
    return reply;
}

Reply NetComponent_FreeBBS::WriteText(uint8_t bbsType, uint64_t textUID, const std::string& title,
                                      const std::string& context) {
    // The title and the text fill fixed fields of 200 and 1000 bytes, with the length of the text
    // sent ahead of it.
    return AskBoard(WRITE_TEXT, bbsType, textUID, FixedText{title, TITLE_BYTES}, uint16_t(Text::Length(context)),
                    FixedText{context, CONTEXT_BYTES});
}

Reply NetComponent_FreeBBS::DeleteText(uint8_t bbsType, uint64_t textUID) {
    return AskBoard(DELETE_TEXT, bbsType, textUID);
}

void NetComponent_FreeBBS::ShowTextList(uint8_t bbsType, uint64_t lastTextUID, uint64_t number) {
    // Board and number must be set before sending, since Recv and RecvText compare the entries
    // with them.
    m_bbsType = bbsType;
    m_number = number;
    BoardExchange(TEXT_LIST).Request(bbsType, lastTextUID, number).Send();
}

Reply NetComponent_FreeBBS::WriteComment(uint8_t bbsType, uint64_t textUID, uint64_t commentUID, uint32_t commentType,
                                         const std::string& context) {
    return AskBoard(WRITE_COMMENT, bbsType, textUID, commentUID, commentType, CountedText{context});
}

Reply NetComponent_FreeBBS::DeleteComment(uint8_t bbsType, uint64_t commentUID) {
    return AskBoard(DELETE_COMMENT, bbsType, commentUID);
}

void NetComponent_FreeBBS::ShowCommentList(uint8_t bbsType, uint64_t textUID) {
    m_bbsType = bbsType;
    BoardExchange(COMMENT_LIST).Request(bbsType, textUID).Send();
}

void NetComponent_FreeBBS::Recv(Packet& packet) {
    int kind = packet.ReadAsByte();
    // Every request sets m_bbsType, so list entries of a board that was asked earlier are dropped
    // once another board is asked. Kinds other than the two lists fall through.
    if (packet.ReadAsByte() != m_bbsType) return;
    if (kind == TEXT_LIST) RecvText(packet);
    if (kind == COMMENT_LIST) RecvComment(packet);
}

static std::optional<FigureChar> ReadLook(const std::string& text) {
    // An empty text gives no look at all, rather than a figure made from nothing.
    return text.empty() ? std::nullopt : std::optional(CustomFunction::GetFigure(text));
}

void NetComponent_FreeBBS::RecvText(Packet& packet) const {
    // The number is sent with 64 bits but comes back with 32, so only the low half is compared:
    // 4294967301 comes back as 5. Entries of an earlier list with another number end here.
    if (packet.ReadAsUInt32() != uint32_t(m_number)) return;
    FreeBBSTextData post;
    post.TextUID = packet.ReadAsUInt64();
    post.VisualUID = packet.ReadAsUInt64();
    post.WriterUID = packet.ReadAsUInt32();
    post.WriterName = SocialWire::ReadName(packet);
    // Look and context carry their own lengths, while day and title are fixed fields. Each read
    // moves on to the next field, so the order must stay.
    post.Costume = ReadLook(SocialWire::ReadCountedText(packet));
    post.WrittenDay = packet.ReadAsString(60);
    post.Title = packet.ReadAsString(TITLE_BYTES);
    post.Context = SocialWire::ReadCountedText(packet);
    post.CommentCount = packet.ReadAsUInt32();
    post.LikeCount = packet.ReadAsUInt32();
    EventHub::SetFreeBBSTextData(post);
}

// Its names and dates are shorter than a post's, and its texts are counted in bytes.
void NetComponent_FreeBBS::RecvComment(Packet& packet) {
    constexpr int SHORT_BYTES = 30;
    auto readText = [&] { return packet.ReadAsString(std::min<int>(packet.ReadAsUInt16(), packet.Left())); };
    FreeBBSCommentData comment;
    comment.TextUID = packet.ReadAsUInt64();
    comment.CommentUID = packet.ReadAsUInt64();
    comment.WriterUID = packet.ReadAsUInt32();
    comment.WriterName = packet.ReadAsString(SHORT_BYTES);
    comment.Costume = ReadLook(readText());
    comment.WrittenDay = packet.ReadAsString(SHORT_BYTES);
    comment.Context = readText();
    // The type comes after the text here, although WriteComment sends it before.
    comment.CommentType = packet.ReadAsUInt32();
    EventHub::SetFreeBBSCommentData(comment);
}
