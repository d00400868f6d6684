/*
 * Sends the requests that found, join, leave, run and dissolve a fam, and applies their answers.
 * Methods return the Reply, so a caller can wait for the outcome, while the handlers attached here
 * update PlayerInfo and m_FamInfo and then raise the events that redraw the screens. Requests that
 * settle a person's place go through one table of replies keyed by UID, which keeps a second one
 * from being sent while the first is waiting. After a change to the shown fam, most handlers have
 * it read anew instead of working out the new state themselves.
 */
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_ui.h"
#include "social/fam/net_component_fam.h"

// ---- Founding, joining and leaving

// The founder belongs to it at once: whoever asks later may get no answer, and nobody asks again.
Reply FamManager::CreateFam(const std::string& name) {
    return m_Net->Send(FamRequests::FOUND, FixedText{name, 60}).Costs().OnSuccess(this, [](Packet& rest) {
        // The packet is read in sequence: the UID has to be taken before the name.
        uint32_t uid = rest.ReadAsUInt32();
        PlayerInfo::Inst()->SetFam(FamTie::Member, uid, rest.ReadAsString(60));
        PlayerInfo::Inst()->SetFamGrade(FamGrade::MASTER);
        EventHub::ChangePlayerInfo();
    });
}

// The name is taken by value because the routine may be suspended at the question, when a caller's
// string could be gone.
Routine FamManager::JoinFam(uint32_t uid, std::string famName) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (player.TieToFam() != FamTie::None) {
        std::string question =
            TextManager::GetText(TextEnum::Fam_PopupMessage_JoinFamDuplication, player.m_FamName, famName);
        // Both have to succeed: with a no, or if the old tie can't be withdrawn, no new
        // application is sent.
        if (!co_await AskYesOrNo(question) || !co_await CancelJoin()) co_return;
    }
    CharInfo = nullptr;
    m_Net->Send(FamRequests::APPLY, uid).Costs().OnSuccess(this, [](Packet& rest) {
        uint32_t applied = rest.ReadAsUInt32();
        PlayerInfo::Inst()->SetFam(FamTie::Applied, applied, rest.ReadAsString(60));
        EventHub::FamButtonUpdate();
    });
}

Reply FamManager::CancelJoin() {
    return m_Net->Send(FamRequests::WITHDRAW).Costs().OnSuccess(this, [] {
        PlayerInfo::Inst()->SetFam(FamTie::None);
        EventHub::FamButtonUpdate();
    });
}

Reply FamManager::LeaveFam() {
    // Then also runs after a refusal, as the check in SettlingApplicant shows, so the button is
    // updated even if the player is still a member.
    return m_Net->Leave().OnSuccess(this, &FamManager::LeaveLocally).Then(this, [] { EventHub::FamButtonUpdate(); });
}

// Shared by the answer to leaving, by dissolving and by the news of the player's own leaving. The
// tie is cleared before the event, so listeners already find a player without a fam.
void FamManager::LeaveLocally() {
    UIManager::Inst()->EndPage(MenuState::FAM);
    PlayerInfo::Inst()->SetFam(FamTie::None);
    ClearAttendanceData();
    EventHub::ChangePlayerInfo();
    UpdatePlayerFam();
}

// Those who wait for an answer get one first.
Routine FamManager::BreakFam() {
    Busy busy = Busy::Spinner();
    std::vector<Reply> refusals;
    for (const WaitingUserInfo& applicant : m_FamInfo.WaitingUser)
        refusals.push_back(m_Net->RefuseSilently(applicant.UID));
    // The refusals are all under way before the first wait, so the time is roughly that of the
    // slowest and not the sum. One left unanswered stops the dissolving; one answered with an
    // error does not.
    for (const Reply& refusal : refusals) {
        Outcome outcome = co_await refusal;
        if (!outcome.IsAnswered()) co_return;
    }
    busy.End();
    if (!co_await m_Net->Send(FamRequests::DISSOLVE).Costs()) co_return;
    LeaveLocally();
    UIManager::Inst()->Popup_Message(TextEnum::Fam_PopupMessage_BreakUp);
    EventHub::SystemMessage(TextManager::GetText(TextEnum::Fam_ChatMessage_BreakUp));
}

// ---- Running it

// One who has joined a fam or withdrawn meanwhile needs no answer either. The row goes with the answer: until the fam
// has been read anew, a further touch would be told that the player is in a fam already.
static Reply SettlingApplicant(Reply reply, FamManager* fams, uint32_t uid) {
    constexpr int IS_MEMBER = 4, HAS_WITHDRAWN = 5;
    return reply.Holding(Busy::NoTouch()).Then(fams, [fams, uid](Outcome& outcome) {
        // Results 4 and 5 go on as a success does. Any other failure leaves the row in place, so
        // the player can try again.
        if (!outcome && outcome.Result != IS_MEMBER && outcome.Result != HAS_WITHDRAWN) return;
        // The applicant is removed before the window is redrawn, and the redraw doesn't wait for
        // the new read that follows.
        fams->m_FamInfo.RemoveWaitingUser(uid);
        if (Ref<Fam_UI> window = Fam_UI::Opened()) window->UpdateFamInfo();
        fams->UpdateCurrentFam();
    });
}

// A second touch on somebody's row would be refused, since the first one has settled it by then.
template <class Ask>
Reply FamManager::AskOnce(uint32_t uid, Ask ask) {
    // The key is the person, not the kind of request: turning somebody down while their acceptance
    // is still waiting returns the reply of the acceptance. A UID seen for the first time gets an
    // empty entry, which isn't waiting, and so the request is sent.
    Reply& asked = m_aboutPeople[uid];
    if (!asked.IsWaiting()) asked = ask();
    return asked;
}

Reply FamManager::AcceptJoin(uint32_t tagetUID) {
    return AskOnce(tagetUID, [=, this] {
        return SettlingApplicant(m_Net->SendAboutMember(FamRequests::ACCEPT, tagetUID), this, tagetUID);
    });
}

Reply FamManager::DefuseJoin(uint32_t tagetUID) {
    return AskOnce(tagetUID, [=, this] {
        return SettlingApplicant(m_Net->Send(FamRequests::TURN_DOWN, tagetUID), this, tagetUID);
    });
}

Reply FamManager::Banishment(uint32_t tagetUID) {
    return AskOnce(tagetUID, [=, this] {
        return m_Net->SendAboutMember(FamRequests::EXPEL, tagetUID).OnSuccess(this, [=, this] {
            // Taken out locally at once, so the member is gone from the list before the new read
            // arrives.
            m_FamInfo.RemoveMember(tagetUID);
            UpdateCurrentFam();
        });
    });
}

Reply FamManager::GradeUp(uint32_t tagetUID) {
    // The grade isn't altered here; the list shows it once the fam has been read anew.
    return m_Net->SendAboutMember(FamRequests::PROMOTE, tagetUID).OnSuccess(this, &FamManager::UpdateCurrentFam);
}

Reply FamManager::GradeDown(uint32_t tagetUID) {
    return m_Net->SendAboutMember(FamRequests::DEMOTE, tagetUID).OnSuccess(this, &FamManager::UpdateCurrentFam);
}

Reply FamManager::ChangeIntroduction(const std::string& text) {
    return m_Net->Send(FamRequests::INTRODUCE, FixedText{text, 1000}).OnSuccess(this, [this](Packet& rest) {
        // Keeps the text that comes back, not the one that was sent, since the field has a fixed
        // size of 1000.
        m_FamInfo.Introduction = rest.ReadAsString(1000);
        EventHub::SystemMessage(TextManager::GetText(TextEnum::Fam_ChatMessage_ChangeIntroduction));
        UpdateCurrentFam();
    });
}

Reply FamManager::ChangeNotice(const std::string& text) {
    return m_Net->Send(FamRequests::NOTICE, FixedText{text, 1000}).OnSuccess(this, [this](Packet& rest) {
        m_FamInfo.Notice = rest.ReadAsString(1000);
        EventHub::SystemMessage(TextManager::GetText(TextEnum::Fam_ChatMessage_ChangeNotice));
        EventHub::FamNoticeUpdate(m_FamInfo.Notice);
    });
}

// ---- What takes an item

Reply FamManager::ChangeFamName(const std::string& name) {
    // The name is copied into the handler, because the reference may no longer be valid when the
    // answer comes.
    return m_Net->Send(FamRequests::RENAME, FixedText{name, 60}).Costs().OnSuccess(this, [this, name] {
        std::string text = TextManager::GetText(TextEnum::Fam_ChatMessage_FamNameChange01, name);
        BoardWrite_Notice(text);
        UIManager::Inst()->Popup_Message(text);
    });
}

Reply FamManager::ChangeFamMaster(uint32_t newMasterUID) {
    // GetName runs while the handler is being set up, so the notice has the name as it was when
    // the request was made.
    return m_Net->Send(FamRequests::HAND_OVER, newMasterUID)
        .Costs()
        .OnSuccess(this, [this, name = GetName(newMasterUID)] {
            BoardWrite_Notice(TextManager::GetText(TextEnum::Fam_ChatMessage_Handover01, name));
            UIManager::Inst()->Popup_Message(TextEnum::Fam_ChatMessage_Handover02);
            // The player has just given the fam away; the heir's own grade is set by RecvNewMaster
            // on their side.
            PlayerInfo::Inst()->SetFamGrade(FamGrade::NORMAL);
        });
}
