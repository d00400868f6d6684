/*
 * Carries the talk with the server about couples over one pair of packet types, in which a kind
 * number tells the messages apart. Plain requests go out through SendCouple, and RecvCoupleData
 * hands what comes in to the handler of its kind; requests made with Ask give the caller a Reply
 * to follow instead. Two fields link the messages of a proposal: m_senderUID is the suitor whose
 * question is open, m_receiverUID whom the player asked last. Several answers don't edit the
 * couple's record here but have it fetched again through CoupleManager.
 */
#include "social/couple/net_component_req_couple.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/effects/particle_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "requests/feedback.h"
#include "requests/social/net_component_chat_channels.h"
#include "room/emotes/emote_ids.h"
#include "room/emotes/emotion_manager.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/waiting_room_observer_char.h"
#include "social/chat_types.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_manager.h"
#include "social/decorations.h"
#include "social/notes/board_notes.h"

namespace {

// These numbers go over the wire as they stand, so they must not be renumbered. 14 and 18 have no
// name here.
enum class CoupleKind : uint8_t {
    Propose = 1,
    Proposal = 2,
    Answer = 3,
    ProposalOutcome = 4,
    BreakUpNow = 5,
    ProposeBreakUp = 6,
    AnswerBreakUp = 7,
    BreakUpLimit = 8,
    Record = 9,
    ChangeRecord = 10,
    WriteTalk = 11,
    DeleteTalk = 12,
    ReadTalk = 13,
    Chat = 15,
    Items = 16,
    Refresh = 17,
    IsCouple = 19,
    WriteGuestBook = 20,
    DeleteGuestBook = 21,
    ReadGuestBook = 22,
};

// The limit for the two requests that load data, the record and the items.
constexpr double COUPLE_PATIENCE = 10;

constexpr Exchange CoupleExchange(CoupleKind kind) {
    return {PacketType::CS_REQ_COUPLE, PacketType::SC_ANS_COUPLE, int(kind)};
}

// The caller gets no Reply, so an answer that matters needs a case in RecvCoupleData.
template <class... Fields>
void SendCouple(CoupleKind kind, const Fields&... fields) {
    CoupleExchange(kind).Request(fields...).Send();
}

// No is 2 on the wire, not 0.
uint8_t YesOrNoByte(bool isYes) {
    return isYes ? 1 : 2;
}

// ---- What the player is told

void TellCoupleError(int code) {
    UIManager::Inst()->Popup_OK(TextManager::GetText(TextEnum::ErrorCode, code) + "SC_ANS_COUPLE");
}

// Looks the result up among the pairs of number and text. A result without a text shows the
// general error with the number of the kind: an Answer with result 7 gives the error text for code
// 3.
void TellCoupleRefusal(CoupleKind kind, int result, const Reply::Texts& texts) {
    auto text = std::ranges::find(texts, result, &Reply::Texts::value_type::first);
    text != texts.end() ? Feedback::Message(text->second) : TellCoupleError(int(kind));
}

// For kinds with a single known refusal: 2 shows the given text, and other results show the
// general error with the kind's number.
void TellCoupleRefusal(CoupleKind kind, int result, const char* failed) {
    result == 2 ? Feedback::Message(failed) : TellCoupleError(int(kind));
}

// ---- Answers

void FetchOwnCouple() {
    CoupleManager::Inst()->ReqCoupleData(PlayerInfo::Inst()->m_UID);
}

// In a meeting or rotation room players go by other names.
std::string NameInRoom(uint32_t uid, const std::string& name) {
    // The given name stays when there is no room, when the mode is not anonymous, or when the room
    // doesn't know the user.
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    auto user = room && PlayerInfo::Inst()->IsAnonymousMode() ? room->GetUserInfo(uid) : nullptr;
    return user ? user->NickName() : name;
}

// Everybody in the room sees it. Gives the player's new partner, 0 for two others.
uint32_t CelebrateCouple(Packet& packet) {
    constexpr int PROPOSAL_EMOTE = 10;
    // The reads must keep this order, as each one moves on through the packet: the proposer's
    // number and name, then the partner's.
    uint32_t proposer = packet.ReadAsUInt32();
    std::string proposerName = NameInRoom(proposer, packet.ReadAsString(60));
    uint32_t partner = packet.ReadAsUInt32();
    std::string partnerName = NameInRoom(partner, packet.ReadAsString(60));
    int hearts = ParticleCtrl::Create(PARTICLE_TYPE::SuccessLove).ParticleID;
    EventHub::EmotionAtCenter(PROPOSAL_EMOTE, proposer, proposerName, partner, partnerName, hearts);

    uint32_t own = PlayerInfo::Inst()->m_UID;
    // Onlookers get the emote and nothing more. What follows changes the player's own couple,
    // items and open windows.
    if (own != proposer && own != partner) return 0;
    FetchOwnCouple();
    CoupleManager::Inst()->RefreshInventory();
    if (own == proposer) EventHub::ChangeEmotionCount(PROPOSAL_EMOTE, 0);
    UIManager::Inst()->AllPopupClose();
    if (Ref<EmotionUI> picker = EmotionUI::Loaded()) picker->Close();
    UIManager::Inst()->CloseSlideMenu_Immediately();
    return own == proposer ? partner : proposer;
}

// Success needs no word here, because the celebration comes with ProposalOutcome.
void RecvAnswerResult(int result) {
    using enum TextEnum;
    if (result == 1) return;
    TellCoupleRefusal(CoupleKind::Answer, result,
                      {{2, Couple_Accept_Failed2},
                       {3, Couple_Request_Failed1},
                       {4, Couple_Accept_Failed2},
                       {5, Item_Shortage},
                       {6, Couple_Accept_Failed2},
                       {9, User_Error_NotFind}});
}

void RecvBreakUp(int result) {
    // After a refusal the couple's local data and its page stay as they are.
    if (result != 1)
        return TellCoupleRefusal(CoupleKind::BreakUpNow, result,
                                 {{2, TextEnum::Couple_Breakup_Error}, {5, TextEnum::Item_Shortage}});
    CoupleManager& couples = *CoupleManager::Inst();
    couples.InitOwnCoupleData();
    UIManager::Inst()->EndPage(MenuState::COUPLE_UI);
    couples.SetCoupleData(nullptr);
    couples.RefreshInventory();
}

// Talk and guest book notes share one layout, so the type is set from the packet's kind. Listeners
// of the one event can tell the two apart by it.
void RecvCoupleNote(Packet& packet, TalkInfo::TalkType type) {
    auto note = std::make_shared<TalkInfo>(TalkInfo::Read(packet));
    note->Type = type;
    EventHub::AddCoupleTalk(note);
}

}  // namespace

NetComponent_ReqCouple::NetComponent_ReqCouple() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_COUPLE, this, &NetComponent_ReqCouple::RecvCoupleData);
}

void NetComponent_ReqCouple::RecvCoupleData(Packet& packet) {
    using enum CoupleKind;
    // Reading the kind leaves the packet at the fields behind it, and the handlers read on from
    // there.
    CoupleKind kind = CoupleKind(packet.ReadAsByte());
    switch (kind) {
        case Proposal:
            return RecvProposal(packet);
        case Answer:
            return RecvAnswerResult(packet.ReadAsByte());
        case ProposalOutcome:
            return RecvProposalOutcome(packet);
        case BreakUpNow:
            return RecvBreakUp(packet.ReadAsByte());
        case ProposeBreakUp:
            if (int result = packet.ReadAsByte(); result != 1)
                return TellCoupleRefusal(kind, result, "이별 권유 요청에 실패하였습니다.");
            return FetchOwnCouple();
        case AnswerBreakUp:
            if (int result = packet.ReadAsByte(); result != 1)
                return TellCoupleRefusal(kind, result, "이별 권유 답변에 실패하였습니다.");
            return FetchOwnCouple();  // whose page says that an answer is awaited
        case ChangeRecord:            // by either of the two
            // This result is read as 16 bits, where the other kinds here have a byte.
            if (packet.ReadAsInt16() == 1) FetchOwnCouple();
            return;
        case ReadTalk:
            return RecvCoupleNote(packet, TalkInfo::TalkType::COUPLE_TALK);
        case CoupleKind::ReadGuestBook:
            return RecvCoupleNote(packet, TalkInfo::TalkType::COUPLE_GUEST_BOOK);
        case Chat:
            return RecvChat(packet);
        case IsCouple: {
            // Read in a statement of its own, because C++ doesn't fix the order in which arguments
            // are evaluated. With both reads inside the call the two numbers could change places.
            uint32_t player = packet.ReadAsUInt32();
            return EventHub::RevIsCouple(player, packet.ReadAsUInt32());
        }
        default:
            // Kinds from 2 to 22 that have no case, such as Record or Items, pass in silence. A
            // kind outside that range, such as 23, is reported with code 1.
            if (kind < Proposal || kind > CoupleKind::ReadGuestBook) TellCoupleError(1);
    }
}

// ---- Coming together, and parting

void NetComponent_ReqCouple::ReqCouple(uint32_t uid) {
    // An own couple number of 0 means that the player is single. With any other number nothing is
    // sent.
    if (CoupleManager::Inst()->GetOwnCoupleUID() != 0) return Feedback::Message(TextEnum::Couple_Request_Failed2);
    SendCouple(CoupleKind::Propose, uid);
    // Kept for a refusal, whose handling reads no user number from the packet and plays its emote
    // on this one.
    m_receiverUID = uid;
}

bool NetComponent_ReqCouple::IsBarredBySeat(uint32_t uid) {
    bool isBarred = WaitingRoom_ObserverChar::IsOpenCheck(uid);
    if (isBarred) Feedback::Message(TextEnum::VipRoomSlot_Couple_Desc);
    return isBarred;
}

// The player's yes must go to whom the popup names, so a second suitor is turned away.
void NetComponent_ReqCouple::RecvProposal(Packet& packet) {
    uint32_t suitor = packet.ReadAsUInt32();
    std::string name = packet.ReadAsString(60);
    // The same suitor asking again changes nothing while the first question is open.
    if (suitor == m_senderUID) return;
    // The order matters, since IsBarredBySeat also shows a message: the seats are not looked at
    // while another suitor waits, and the suitor's seat only if the player's own is free of the
    // bar.
    if (m_senderUID != 0 || IsBarredBySeat(PlayerInfo::Inst()->m_UID) || IsBarredBySeat(suitor))
        return SendCouple(CoupleKind::Answer, suitor, YesOrNoByte(false));
    // Has to be set for the popup's question to be answered, as AnsCouple does nothing while it is
    // 0.
    m_senderUID = suitor;
    CoupleManager::Inst()->OpenCouplePopup(TextManager::GetText(TextEnum::Couple_Request_Popup, name));
}

void NetComponent_ReqCouple::AnsCouple(bool isAccept) {
    if (m_senderUID == 0) return;
    // The exchange clears the suitor in the same step that sends the answer, so a second call
    // finds 0 and sends nothing.
    SendCouple(CoupleKind::Answer, std::exchange(m_senderUID, 0), YesOrNoByte(isAccept));
}

void NetComponent_ReqCouple::RecvProposalOutcome(Packet& packet) {
    using enum TextEnum;
    constexpr int TURNED_DOWN = 6;
    int result = packet.ReadAsByte();
    if (result == 1) {
        // This outcome also reaches players who are not part of the couple; for them the result is
        // 0 and their own open proposal is left alone. For example, if suitor 7 waits and the new
        // partner is 9, suitor 7 is declined below.
        uint32_t partner = CelebrateCouple(packet);
        if (partner == 0) return;
        // Another suitor's popup was closed with the rest, and would keep everybody else away.
        if (m_senderUID != 0 && m_senderUID != partner) AnsCouple(false);
        // By now the suitor is either nobody or the new partner, whose question is settled.
        return InitAns();
    }
    // Kept out of the table below because it needs the player's nickname in its text and an emote
    // besides.
    if (result == TURNED_DOWN) {
        Feedback::Message(TextManager::GetText(Couple_Accept_Reject, PlayerInfo::Inst()->m_Nickname));
        return EmotionManager::Inst()->PlayEmotion_Function(m_receiverUID, EmoteIds::REFUSE);
    }
    TellCoupleRefusal(CoupleKind::ProposalOutcome, result,
                      {{2, Couple_Accept_Failed2},
                       {3, Couple_Request_Failed1},
                       {4, Couple_AlreayCoupleUser},
                       {5, Item_Shortage},
                       {9, User_Error_NotFind},
                       {10, Couple_Request_Failed3}});
}

void NetComponent_ReqCouple::ReqBreakupNow() {
    SendCouple(CoupleKind::BreakUpNow);
}

// Unlike ReqBreakupNow, success here doesn't clear the couple. It has the own record fetched
// again.
void NetComponent_ReqCouple::ReqBreakup() {
    SendCouple(CoupleKind::ProposeBreakUp);
}

void NetComponent_ReqCouple::AnsBreakup(bool isAccept) {
    SendCouple(CoupleKind::AnswerBreakUp, YesOrNoByte(isAccept));
}

void NetComponent_ReqCouple::CheckBreakupLimit() {
    SendCouple(CoupleKind::BreakUpLimit);
}

// ---- The record and its items

Reply NetComponent_ReqCouple::ReqCoupleData(uint32_t uid, Callback<void(std::shared_ptr<CoupleData>)> receive) {
    // Not a failure: the receiver is given null and no error is shown.
    constexpr int SINGLE = 8;
    // Shared by both callbacks, which run after this method has returned: OnEach fills it and Then
    // hands it on.
    auto couple = std::make_shared<CoupleData>();
    return Ask(CoupleExchange(CoupleKind::Record), uid)
        .Limit(COUPLE_PATIENCE)
        .OnEach(this, [couple](Packet& rest) { *couple = CoupleData::Read(rest); })
        .Then(this, [couple, receive](Outcome& outcome) {
            // The receiver is called for a record or for a single, but not after another failure
            // or when no answer comes, so a caller can't count on it. It runs before
            // RevCoupleData, so that what it stores is in place when the listeners hear the event.
            if (outcome || outcome.Result == SINGLE) receive(outcome ? couple : nullptr);
            if (outcome)
                EventHub::RevCoupleData();
            else if (outcome.IsAnswered() && outcome.Result != SINGLE)
                TellCoupleRefusal(CoupleKind::Record, outcome.Result, {{2, TextEnum::Couple_CoupleData_Error}});
        });
}

// The introduction and all four items go out together, so the couple passed in must also hold the
// values that are to stay as they are. RecvCoupleData fetches the record again when a change
// succeeds.
Reply NetComponent_ReqCouple::ChangeCoupleData(const CoupleData& couple) {
    return Ask(CoupleExchange(CoupleKind::ChangeRecord), CountedText{couple.IntroduceContext}, couple.Pose(),
               couple.Bg(), couple.Skin(), couple.Flower());
}

void NetComponent_ReqCouple::RefreshCoupleData() {
    SendCouple(CoupleKind::Refresh);
}

// The answer comes as the event RevIsCouple, with the player's number first.
void NetComponent_ReqCouple::ReqIsCouple(uint32_t uid) {
    SendCouple(CoupleKind::IsCouple, uid);
}

Reply NetComponent_ReqCouple::ReqCoupleInventory() {
    // The items may come in several parts, and Decorations::IsLastPart tells when the list is
    // complete.
    static constexpr Exchange ITEMS{PacketType::CS_REQ_COUPLE, PacketType::SC_ANS_COUPLE, int(CoupleKind::Items),
                                    Exchange::Results::TwoIsFailure, Decorations::IsLastPart};
    // The Reply is kept so that IsWaitingForInventory can tell whether the list is still on its
    // way.
    return m_inventory = Ask(ITEMS)
                             .Limit(COUPLE_PATIENCE)
                             .OnEach(Decorations::Refill(this, TABLE_TYPE::COUPLE))
                             .OnFailure(this, [](int result) {
                                 // Only result 2 is shown to the player; other failures stay
                                 // silent here.
                                 if (result == 2) TellCoupleError(2);
                             });
}

// ---- Talk

void NetComponent_ReqCouple::SendCoupleChat(const std::string& context) {
    SendCouple(CoupleKind::Chat, CountedText{Text::Part(context, 0, LONGEST_CHANNEL_LINE)});
}

// Who leaves a note in the couple's talk also sends it as a line, so there may be a new one.
void NetComponent_ReqCouple::RecvChat(Packet& packet) {
    // The name must be taken out before the line, which has its own length in front. That length
    // counts units of two bytes, hence the doubling.
    std::string name = packet.ReadAsString(60);
    EventHub::Chat(name, packet.ReadAsString(2 * packet.ReadAsUInt16()), ChatType::Couple);
    ReadLoveTalk(CoupleManager::Inst()->GetOwnCoupleUID(), 0);
}

// The kind is passed as an int because CoupleKind lives in this file's unnamed namespace and the
// header can't name it.
Reply NetComponent_ReqCouple::WriteNote(int kind, uint32_t coupleUID, const std::string& text) {
    // Cut before it is measured, so that the length sent never exceeds the field. A note of five
    // characters goes out with length 5, in a field as large as that of the longest note.
    std::string note = Text::Part(text, 0, TalkInfo::LONGEST);
    return Ask(CoupleExchange(CoupleKind(kind)), coupleUID, uint16_t(Text::Length(note)),
               FixedText{note, 2 * TalkInfo::LONGEST})
        .Quiet();
}

Reply NetComponent_ReqCouple::WriteLoveTalk(uint32_t coupleUID, const std::string& context) {
    return WriteNote(int(CoupleKind::WriteTalk), coupleUID, context);
}

Reply NetComponent_ReqCouple::DeleteLoveTalk(uint64_t contextUID) {
    return Ask(CoupleExchange(CoupleKind::DeleteTalk), contextUID);
}

// The notes come back one to a packet, each raised as an AddCoupleTalk event.
void NetComponent_ReqCouple::ReadLoveTalk(uint32_t coupleUID, uint64_t lastContextUID) {
    SendCouple(CoupleKind::ReadTalk, coupleUID, lastContextUID);
}

Reply NetComponent_ReqCouple::WriteGuestBook(uint32_t coupleUID, const std::string& context) {
    return WriteNote(int(CoupleKind::WriteGuestBook), coupleUID, context);
}

Reply NetComponent_ReqCouple::DeleteGuestBook(uint64_t guestBookUID) {
    return Ask(CoupleExchange(CoupleKind::DeleteGuestBook), guestBookUID);
}

// Answered like ReadLoveTalk, through the same event, with the type COUPLE_GUEST_BOOK.
void NetComponent_ReqCouple::ReadGuestBook(uint32_t coupleUID, uint64_t lastContextUID) {
    SendCouple(CoupleKind::ReadGuestBook, coupleUID, lastContextUID);
}
