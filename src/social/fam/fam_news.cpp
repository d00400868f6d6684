// What the server tells a fam's members unasked.
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_types.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "requests/feedback.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_requests.h"
#include "social/fam/net_component_fam.h"

namespace {

// Expects a status byte, the member's UID and the name, in that order. A status other than 1 drops
// the news. The request is recognised by its address, so the caller must pass the object itself
// and not a copy.
void RecvMemberNews(const FamRequest& news, Packet& packet) {
    using enum FamRequest::ForPlayer;
    if (packet.ReadAsByte() != 1) return;
    PlayerInfo& player = *PlayerInfo::Inst();
    // News about somebody else is cut down to Line: it writes a chat line and returns before the
    // player's own data is touched.
    FamRequest::ForPlayer effect = packet.ReadAsUInt32() == player.m_UID ? news.forPlayer : Line;
    std::string name = packet.ReadAsString(60);
    if (effect != Refresh) EventHub::SystemMessage(TextManager::GetText(news.line, name));
    // The answer to the player's own wish may have come too late for whoever asked. Its number means nothing.
    if (&news == &FamRequests::LEAVE && name == player.m_Nickname && player.m_IsFam) FamManager::Inst()->LeaveLocally();
    if (effect == Line) return;
    // An applicant knows the fam already, and is a member even when the question gets no answer.
    if (&news == &FamRequests::ACCEPT) {
        // UID and name are passed back unchanged; what changes is the tie, from applicant to
        // member.
        player.SetFam(FamTie::Member, player.m_FamUID, player.m_FamName);
        EventHub::ChangePlayerInfo();
    }
    FamManager::Inst()->UpdatePlayerFam();
}

void RecvFamPresence(Packet& packet, bool isOnline) {
    // Read to move on to the name; its value isn't used.
    packet.ReadAsByte();
    std::string name = packet.ReadAsString(60);
    if (name != PlayerInfo::Inst()->m_Nickname) EventHub::LoginFriend(name, isOnline);
}

bool IsFamWindowOpen() {
    return UIManager::Inst()->State() == MenuState::FAM;
}

void RecvGoldenBell(Packet& packet) {
    if (SceneManager::IsIngame()) return;
    // The number is skipped to reach the name behind it.
    packet.ReadAsUInt32();
    Feedback::Message(TextManager::GetText(TextEnum::SuccessUseGoldenBell, packet.ReadAsString(60)));
    if (IsFamWindowOpen()) FamManager::Inst()->FirstReadBoard();
}

void RecvAttendanceEnd(Packet& packet) {
    // The status is read first, so a packet with another status is dropped whatever the scene.
    if (packet.ReadAsByte() != 1 || SceneManager::InGameMode()) return;
    packet.ReadAsUInt32();
    Feedback::Message(TextManager::GetText(TextEnum::Attendance_FamFinish, packet.ReadAsString(60)));
}

void RecvFamRenamed(Packet& packet, FamInfo& shown) {
    uint32_t fam = packet.ReadAsUInt32();
    std::string name = packet.ReadAsString(60);
    // The fam on screen and the player's own are checked separately. A member of fam 7 who looks
    // at fam 9 when that is renamed sees the new name there, but PlayerInfo and the chat stay as
    // they are.
    if (fam == shown.FamUID) shown.FamName = name;
    EventHub::ChangeFamName(fam, name);
    if (fam != PlayerInfo::Inst()->m_FamUID) return;
    PlayerInfo::Inst()->ChangeFamName(fam, name);
    EventHub::SystemMessage(TextManager::GetText(TextEnum::Fam_ChatMessage_FamNameChange01, name));
}

void RecvNewMaster(Packet& packet) {
    // Declarators are initialised from left to right, so the fam is read before the master. As
    // arguments of one call the two reads would have no fixed order.
    uint32_t fam = packet.ReadAsUInt32(), master = packet.ReadAsUInt32();
    EventHub::ChangeFamMaster(fam, master);
    PlayerInfo& player = *PlayerInfo::Inst();
    if (fam != player.m_FamUID) return;
    // Raises the new master's grade alone; the former one lowers their own in ChangeFamMaster.
    if (master == player.m_UID) player.SetFamGrade(FamGrade::MASTER);
    EventHub::SystemMessage(TextManager::GetText(TextEnum::Fam_ChatMessage_Handover02));
    if (IsFamWindowOpen()) FamManager::Inst()->UpdateCurrentFam();
}

// Their sender's own money has changed, whatever is open by now.
void RecvDonation(Packet& packet, FamInfo& shown, PRICE_TYPE type, bool isOwn) {
    // A donor's balance is fetched even with the window closed. For others it is fetched just
    // while the window is open.
    if (isOwn || IsFamWindowOpen()) ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
    // The sums belong to the player's own fam, so they may not be added while another one is
    // shown.
    if (!IsFamWindowOpen() || !FamManager::Inst()->IsOwnFamShown()) return;
    packet.ReadAsString(60);
    (type == PRICE_TYPE::GAMEMONEY ? shown.FamBeat : shown.FamCash) += packet.ReadAsInt32();
    // Comes after the addition, so that listeners find the new sum.
    EventHub::FamDonation(type);
}

}  // namespace

void NetComponent_Fam::RecvGuild1(Packet& packet) {
    // The unnumbered names count on from 29: cash is 30, an opened event 31 and a settled one 32.
    enum { RENAMED = 23, NEW_MASTER = 25, BEAT_GIVEN = 29, CASH_GIVEN, EVENT_OPENED, EVENT_SETTLED };
    int kind = packet.ReadAsByte();
    if (kind == RENAMED) return RecvFamRenamed(packet, m_shown);
    if (kind == NEW_MASTER) return RecvNewMaster(packet);
    // The first two kinds have no status byte and must be handled above this line, which reads one
    // for kinds 29 to 32. Other kinds leave here before the read.
    if (kind < BEAT_GIVEN || kind > EVENT_SETTLED || packet.ReadAsByte() != 1) return;
    if (kind <= CASH_GIVEN)
        return RecvDonation(packet, m_shown, kind == BEAT_GIVEN ? PRICE_TYPE::GAMEMONEY : PRICE_TYPE::CASH, IsAnswer());
    if (IsFamWindowOpen()) kind == EVENT_OPENED ? EventHub::FamEventOpen() : EventHub::FamEventCalculate();
}

void NetComponent_Fam::RecvNews(int kind, Packet& packet) {
    enum { CAME = 4, WENT = 5, TURNED_DOWN = 12, INTRODUCTION = 17, NOTICE, LEVEL = 20, BELL = 28, ATTENDED = 37 };
    // News about members is looked up in the table first; the switch gets what is left, and a kind
    // unknown to both is ignored.
    for (const FamRequest* news : FamRequests::ABOUT_MEMBERS)
        if (news->exchange.kind == kind) return RecvMemberNews(*news, packet);
    switch (kind) {
        case CAME:
        case WENT:
            return RecvFamPresence(packet, kind == CAME);
        case TURNED_DOWN:
            if (packet.ReadAsByte() == 1) FamManager::Inst()->UpdatePlayerFam();
            return;
        case INTRODUCTION:
        case NOTICE:
            if (packet.ReadAsByte() != 1) return;
            EventHub::SystemMessage(TextManager::GetText(kind == NOTICE
                                                             ? TextEnum::Fam_ChatMessage_ChangeNotice
                                                             : TextEnum::Fam_ChatMessage_ChangeIntroduction));
            // The new text isn't taken from the packet; an open window gets it by reading the fam
            // anew.
            if (IsFamWindowOpen()) FamManager::Inst()->UpdateCurrentFam();
            return;
        case LEVEL:
            return PlayerInfo::Inst()->SetFamLevel(packet.ReadAsInt32());
        case BELL:
            return RecvGoldenBell(packet);
        case ATTENDED:
            return RecvAttendanceEnd(packet);
    }
}
