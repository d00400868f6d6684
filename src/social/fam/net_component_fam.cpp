/*
 * Sends the requests about fams and reads what comes back into the player, the shown fam or a
 * record that the caller has brought. Requests from the table pass through Asking, which adds the
 * time limit, the spinner and the failure texts. Loading a fam goes its own way: ReqFamInfo queues
 * a load, RecvFam reads the record, and RecvMembers reads the members and settles the load, for an
 * administrator after the applicants have come too. Answers are matched to loads by order, so the
 * queue in m_famLoads must follow the order of sending.
 */
#include "social/fam/net_component_fam.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "requests/feedback.h"
#include "social/decorations.h"
#include "social/fam/fam_event.h"
#include "social/fam/fam_info.h"
#include "social/fam/fam_manager.h"

namespace {

constexpr Exchange FAM_MEMBERSHIP = FamRequests::Ask2(3, Exchange::Results::TwoIsFailure),
                   FAM_RECORD = FamRequests::Ask2(6), FAM_MEMBERS = FamRequests::Ask2(7),
                   FAM_APPLICANTS = FamRequests::Ask2(10), FAM_EVENT = FamRequests::Ask2(33),
                   FAM_PROFILE = FamRequests::Ask2(35), FAM_PURCHASE = FamRequests::Ask2(36),
                   FAM_ATTENDANCE = FamRequests::Ask2(38);
// This answer may come in several packets, and IsLastPart tells which one ends it.
constexpr Exchange FAM_ITEMS{PacketType::CS_REQ_GUILD2, PacketType::SC_ANS_GUILD2, 34, Exchange::Results::OneIsSuccess,
                             Decorations::IsLastPart};

GENDER ReadFamGender(Packet& packet) {
    return packet.ReadAsByte() == 2 ? GENDER::MALE : GENDER::FEMALE;
}

// The order of the reads and the lengths of the strings are the packet's format. A line moved or
// left out would shift all that follows.
void ReadFamRecord(Packet& packet, FamInfo& fam) {
    fam.FamUID = packet.ReadAsUInt32();
    fam.FamName = packet.ReadAsString(60);
    fam.Level = packet.ReadAsInt32();
    fam.NowFamPoint = packet.ReadAsInt32();
    fam.MasterUID = packet.ReadAsUInt32();
    fam.FamMasterGender = ReadFamGender(packet);
    fam.FamMasterName = packet.ReadAsString(60);
    fam.SetOrganizationDay(packet.ReadAsString(60));
    fam.Introduction = packet.ReadAsString(1000);
    fam.Notice = packet.ReadAsString(1000);
    fam.MaxMemberCount = packet.ReadAsInt32();
    fam.NowMemberCount = packet.ReadAsInt32();
    fam.SetBoosterDay(packet.ReadAsString(60));
    fam.FamCash = packet.ReadAsInt32();
    fam.FamBeat = packet.ReadAsInt32();
    fam.SkinID = packet.ReadAsInt32();
    fam.BackgroundID = packet.ReadAsInt32();
}

FamMemberInfo ReadFamMember(Packet& packet) {
    FamMemberInfo member{.UID = packet.ReadAsUInt32(),
                         .Gender = ReadFamGender(packet),
                         .NickName = packet.ReadAsString(60),
                         .IsOnline = packet.ReadAsByte() == 1,
                         .Grade = FamGrade(packet.ReadAsByte()),
                         .Point = packet.ReadAsInt32()};
    // Read into variables first, because the order in which function arguments are evaluated isn't
    // fixed, while these declarations run from left to right.
    int year = packet.ReadAsUInt16(), month = packet.ReadAsByte(), day = packet.ReadAsByte();
    int hour = packet.ReadAsByte(), minute = packet.ReadAsByte(), second = packet.ReadAsByte();
    // Parts that make no valid date leave a default DateTime.
    member.ConnectTime = DateTime::FromParts(year, month, day, hour, minute, second).value_or(DateTime());
    member.eventContribution = packet.ReadAsUInt32();
    return member;
}

// A decoration whose time is over gives way to the one before it. True when that is gone too.
bool ExpirationCheckItem(int& id, int before, int usual) {
    auto isHeld = [](int item) { return ItemManager::Inventory()->GetItemCount(TABLE_TYPE::FAMPROFILEITEM, item) > 0; };
    // Say 7 is worn and 5 came before it. If 7 has expired and 5 is held, id becomes 5 and nothing
    // is lost. If both are gone, id becomes the usual one and the result is true. An id of 0 also
    // becomes the usual one, but counts as no loss.
    bool isLost = id != 0 && !isHeld(id) && (before == 0 || !isHeld(before));
    id = id == 0 || isLost ? usual : isHeld(id) ? id : before;
    return isLost;
}

void CheckOwnDecorations(FamInfo& fam) {
    bool isSkinLost = ExpirationCheckItem(fam.SkinID, PlayerPrefsManager::GetFamSkinItemID(), FamInfo::DEFAULT_SKIN);
    bool isBackgroundLost = ExpirationCheckItem(fam.BackgroundID, PlayerPrefsManager::GetFamBackgroundItemID(),
                                                FamInfo::DEFAULT_BACKGROUND);
    PlayerInfo& player = *PlayerInfo::Inst();
    // Both checks have run by now, whatever the first one found, so both ids are settled. Only the
    // master's client marks the loss.
    if ((isSkinLost || isBackgroundLost) && fam.MasterUID == player.m_UID) player.RefreshFamItemInfo = true;
    // What is worn now is what the next check falls back on, so it is stored after both checks
    // have read the old values.
    PlayerPrefsManager::SetFamSkinItemID(fam.SkinID);
    PlayerPrefsManager::SetFamBackgroundItemID(fam.BackgroundID);
}

// For a fam whose holdings can't be checked: it is enough that the item table knows the id.
void AvailableCheckItem(int& id, int usual) {
    if (id == 0 || !ItemManager::Item()->GetFamProfileItemInfo(id)) id = usual;
}

}  // namespace

NetComponent_Fam::NetComponent_Fam(FamInfo& shown) : m_shown(shown) {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GUILD, this, &NetComponent_Fam::RecvGuild1);
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GUILD2, this, &NetComponent_Fam::RecvGuild2);
}

static void ReadMembership(Packet& rest) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.ReadFam(rest);
    player.SetFamLevel(rest.ReadAsInt32());
}

// Nobody asks again before the next log-in, so a late answer still counts.
static void RecvLateMembership(Packet& packet) {
    // No request is waiting to read the result, so it is taken off here before the membership
    // follows.
    if (packet.ReadAsByte() == 2) return;
    ReadMembership(packet);
    FamManager::Inst()->TakeMembership();
}

void NetComponent_Fam::RecvGuild2(Packet& packet) {
    int kind = packet.ReadAsByte();
    // These two are picked out before IsAnswer, because ReqFamInfo waits in its own queue. What no
    // request claims after that is a late membership or news.
    if (kind == FAM_RECORD.kind)
        RecvFam(packet);
    else if (kind == FAM_MEMBERS.kind)
        RecvMembers(packet);
    else if (!IsAnswer())
        kind == FAM_MEMBERSHIP.kind ? RecvLateMembership(packet) : RecvNews(kind, packet);
}

// ---- The table

static void TellNumber(int result) {
    if (result >= 0) Feedback::Message(fmt::format("Error : {}", result));
}

// A refused application says nothing.
Reply NetComponent_Fam::Asking(const FamRequest& request, Reply reply) {
    reply = reply.Limit(PATIENCE).Spinner();
    // Results outside the table show their number here, and below UnKnown_Error, provided there is
    // a table.
    if (request.tellsNumber)
        return reply.Says(request.refusals).OnFailure(this, [&refusals = request.refusals](int result) {
            if (!std::ranges::count(refusals, result, &Reply::Texts::value_type::first)) TellNumber(result);
        });
    return request.refusals.empty() ? reply : reply.Says(request.refusals).Otherwise(TextEnum::UnKnown_Error);
}

static std::string ReadMemberName(Packet& rest) {
    // The UID stands before the name and has to be read to get past it.
    rest.ReadAsUInt32();
    return rest.ReadAsString(60);
}

Reply NetComponent_Fam::TellingChat(const FamRequest& request, Reply reply) {
    return reply.OnSuccess(this, [line = request.line](Packet& rest) {
        EventHub::SystemMessage(TextManager::GetText(line, ReadMemberName(rest)));
    });
}

// Another member may do the same to somebody else at the same time.
Reply NetComponent_Fam::SendAboutMember(const FamRequest& request, uint32_t uid) {
    // When the player expels 7 and a success for 9 comes in, that is news and the wait goes on. A
    // failure is taken as the answer without reading a UID.
    auto isNews = [uid](int result, Packet& rest) { return result == 1 && rest.ReadAsUInt32() != uid; };
    return TellingChat(request, Send(request, uid).CountsLate().Ignoring({this, isNews}));
}

Reply NetComponent_Fam::Leave() {
    auto isNews = [](int result, Packet& rest) {
        // The request carries no UID, so the name in the answer tells whether it was the player
        // who left.
        return result == 1 && ReadMemberName(rest) != PlayerInfo::Inst()->m_Nickname;
    };
    return TellingChat(FamRequests::LEAVE, Send(FamRequests::LEAVE).CountsLate().Ignoring({this, isNews}));
}

Reply NetComponent_Fam::RefuseSilently(uint32_t applicant) {
    // Goes round Asking, and so gets no texts and no spinner.
    return AskAboutFam(FamRequests::TURN_DOWN.exchange, applicant);
}

Reply NetComponent_Fam::ReqUserFamInfo() {
    return AskAboutFam(FAM_MEMBERSHIP).CountsLate().Spinner().OnEach(this, ReadMembership);
}

// ---- A fam

Reply NetComponent_Fam::ReqFamInfo(const std::string& famName, std::shared_ptr<FamInfo> record) {
    FAM_RECORD.Request(FixedText{famName, 60}).Send();
    // One request brings two answers, the record and then the members. Without a record from the
    // caller they go into m_shown.
    return m_famLoads.emplace_back(Expect().Limit(PATIENCE).Spinner(), std::move(record)).reply;
}

// Loads that have been settled or have run out of time are dropped from the front first, so an
// answer that nobody waits for is ignored.
bool NetComponent_Fam::IsFamAwaited() {
    while (!m_famLoads.empty() && !m_famLoads.front().reply.IsWaiting()) m_famLoads.pop_front();
    return !m_famLoads.empty();
}

void NetComponent_Fam::RecvFam(Packet& packet) {
    if (!IsFamAwaited()) return;
    auto [load, record] = m_famLoads.front();
    if (packet.ReadAsByte() == 2) {
        UIManager::Inst()->Popup_OK(TextEnum::Fam_Error_RecvInfo);
        // The load stays in the queue, but no longer waits, so the next IsFamAwaited removes it.
        return load.Settle(false, 2);
    }
    // The members are still to come, and RecvMembers settles the load.
    load.KeepWaiting();
    if (record) return ReadFamRecord(packet, *record);
    ReadFamRecord(packet, m_shown);
    // Until the inventory is complete, each decoration would look expired, so just the item table
    // is asked then, as for other fams.
    if (m_shown.FamName == PlayerInfo::Inst()->m_FamName && m_knowsItems) {
        CheckOwnDecorations(m_shown);
    } else {
        AvailableCheckItem(m_shown.SkinID, FamInfo::DEFAULT_SKIN);
        AvailableCheckItem(m_shown.BackgroundID, FamInfo::DEFAULT_BACKGROUND);
    }
    FamManager::Inst()->CheckFoundingDay();
}

void NetComponent_Fam::RecvMembers(Packet& packet) {
    if (!IsFamAwaited()) return;
    // Copied, so both outlive pop_front.
    auto [load, record] = m_famLoads.front();
    m_famLoads.pop_front();
    FamInfo& fam = record ? *record : m_shown;
    // Emptied before the result is read, so after a failure the list is empty, not out of date.
    fam.MemberList.clear();
    if (packet.ReadAsByte() == 2) {
        UIManager::Inst()->Popup_OK("팸원정보 받아오기 실패");
        return load.Settle(false, 2);
    }
    PlayerInfo& player = *PlayerInfo::Inst();
    for (int left = packet.ReadAsByte(); left > 0; --left) {
        fam.AddMember(ReadFamMember(packet));
        // The player's own grade has to be up to date before FamAdministrator is asked below.
        if (fam.MemberList.back().UID == player.m_UID) player.SetFamGrade(fam.MemberList.back().Grade);
    }
    if (record || !player.FamAdministrator()) return load.Settle(true, 1);
    load.KeepWaiting();
    // The load takes over the outcome of the applicants' list: if that fails, the load has failed
    // too.
    ReqWaitingList().Then(this, [load](Outcome& outcome) { load.Settle(outcome.IsSuccess, outcome.Result); });
}

Reply NetComponent_Fam::ReqWaitingList() {
    return AskAboutFam(FAM_APPLICANTS)
        .Spinner()
        .Says({{2, TextEnum::Fam_Error_Join_Type1}, {10, TextEnum::Fam_Error_Join_Type4}})
        .OnEach(this, [this](Packet& rest) {
            m_shown.WaitingUser.clear();
            for (int left = rest.ReadAsByte(); left > 0; --left)
                m_shown.AddWaitingUser({rest.ReadAsUInt32(), ReadFamGender(rest), rest.ReadAsString(60)});
        });
}

// ---- Its event, decorations and attendance

Reply NetComponent_Fam::SendEventInfo() {
    // Shared by both callbacks: the first fills it, the second hands it on upon success. Each
    // request makes a new one, so an event handed out earlier isn't changed.
    auto event = std::make_shared<FamEventInfoData>();
    return AskAboutFam(FAM_EVENT)
        .Spinner()
        .OnEach(this, [event](Packet& rest) { *event = FamEventInfoData::Read(rest); })
        .Then(this,
              [event](Outcome& outcome) { outcome ? EventHub::FamEventInfo(event) : TellNumber(outcome.Result); });
}

Reply NetComponent_Fam::ReqFamInventory() {
    // False while the inventory is being refilled, and it stays so if that fails. RecvFam then
    // doesn't take missing items for expired ones.
    m_knowsItems = false;
    return AskAboutFam(FAM_ITEMS)
        .Spinner()
        .OnEach(Decorations::Refill(this, TABLE_TYPE::FAMPROFILEITEM))
        .OnSuccess(this, [this] { m_knowsItems = true; });
}

Reply NetComponent_Fam::ReqChangeFamProfile(int skin, int background) {
    return AskAboutFam(FAM_PROFILE, uint32_t(skin), uint32_t(background)).Spinner();
}

Reply NetComponent_Fam::ReqPurchaseAttence(int type, PRICE_TYPE priceType, int id, DAY period) {
    // The casts set how many bytes each value takes in the packet, and the price type goes before
    // the type, unlike in the parameters.
    return AskAboutFam(FAM_PURCHASE, uint8_t(priceType), uint8_t(type), uint32_t(id), uint8_t(period))
        .Costs()
        .Otherwise(TextEnum::Fam_Error_Destroy_Unknown);
}

Reply NetComponent_Fam::ReqFamAttenceInfo(std::shared_ptr<AttendanceFamInfo> board) {
    return AskAboutFam(FAM_ATTENDANCE).OnEach(this, [board](Packet& rest) {
        *board = {rest.ReadAsByte(), rest.ReadAsString(60), rest.ReadAsString(60), rest.ReadAsByte()};
        // The head, read just before, brings the number of days. The braces keep the six reads of
        // a day in their order.
        for (int day = 0; day < board->dayCount; ++day)
            board->listData.push_back({rest.ReadAsByte(), rest.ReadAsInt32(), rest.ReadAsByte(), rest.ReadAsByte(),
                                       rest.ReadAsInt32(), rest.ReadAsByte()});
    });
}
