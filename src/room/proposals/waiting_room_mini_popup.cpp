/*
 * Turns proposals that arrive through EventHub into one of two boxes, and the player's taps into
 * answers. The player's own group emote opens the waiting box; somebody else's emote or ride goes
 * through AskPlayer(), which keeps the proposer and the kind of proposal for the two answer
 * buttons. Close() hides both boxes and resets the shared state, so each answer has to take what
 * it needs from there in time.
 */
#include "room/proposals/waiting_room_mini_popup.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "room/vip/waiting_room_observer_char.h"

REFLECT(WaitingRoomMiniPopup, Component,
        FIELDS(goEmotionWaiting, goResponse, waitingIcons, lbEmotionWaitingTitle, lbEmotionWaitingMessage,
               lbResponseTitle, lbResponseMessage, closeTime),
        METHODS(OnClickEmotionWaitingCancel, OnClickResponseAccept, OnClickResponseCancel))

static bool IsOnPremiumSeat() {
    return WaitingRoom_ObserverChar::IsOpenCheck(PlayerInfo::Inst()->m_UID);
}

static std::shared_ptr<UserInfo> RoomPlayer(uint32_t uid) {
    return Waitingroom_State::Inst() ? Waitingroom_State::Inst()->GetUserInfo(uid) : nullptr;
}

// A ride has no emote, so emotionID goes unused there and callers may pass 0.
static void AnswerProposal(bool isRide, int emotionID, uint32_t proposerUID, bool isYes) {
    EmotionManager& emotes = *EmotionManager::Inst();
    isRide ? emotes.SendDualRideAnswer(proposerUID, isYes)
           : emotes.SendGroupEmotionResponse(emotionID, proposerUID, isYes);
}

void WaitingRoomMiniPopup::OnStart() {
    Close();
    EventHub::OnGroupEmotionProposal.Add(this, &WaitingRoomMiniPopup::GroupEmotionProposal);
    EventHub::OnDualRideSuggestion.Add(this, &WaitingRoomMiniPopup::DualRideSuggetion);
}

void WaitingRoomMiniPopup::OnFrame() {
    if (!m_isShow) return;
    if (currentTime >= closeTime) Close();
    currentTime += Time::Delta();
}

void WaitingRoomMiniPopup::Show(SceneObject& box) {
    box.SetActive(true);
    m_isShow = true;
    currentTime = 0;
}

// Clears the ride flag and stops an Accept() that is still waiting. Callers that need the flag
// read it first.
void WaitingRoomMiniPopup::Close() {
    goEmotionWaiting->SetActive(false);
    goResponse->SetActive(false);
    EmotionManager::Inst()->GroupEmotionCancel();
    m_isShow = m_isDualRideSuggestiong = false;
    m_accepting.Stop();
}

void WaitingRoomMiniPopup::GroupEmotionProposal(int emotionID, uint32_t proposerUID) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    auto emote = EmotionManager::Inst()->GetEmotionInfo(emotionID);
    if (!emote || player->IsObserver() || IsOnPremiumSeat()) return;
    if (proposerUID == player->m_UID) {
        lbEmotionWaitingTitle->SetText(player->m_Nickname);
        lbEmotionWaitingMessage->SetText(emote->EmotionStr);
        return Show(*goEmotionWaiting);
    }
    // A box is open already, so the proposer gets a no at once and the open question keeps its
    // stored values.
    if (m_isShow) return AnswerProposal(false, emotionID, proposerUID, false);
    responseId = emotionID;
    AskPlayer(proposerUID, emote->EmotionStr, false);
}

void WaitingRoomMiniPopup::DualRideSuggetion(uint32_t masterUID) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // Refused without asking: an observer, somebody already riding, a player with an open box, or
    // a room whose m_isReqDualRideInfo isn't set. Without a room state that last test is skipped,
    // but AskPlayer() then finds no proposer and shows nothing.
    if (player->IsObserver() || player->m_isDualRide() || m_isShow || (room && !room->m_isReqDualRideInfo))
        return AnswerProposal(true, 0, masterUID, false);
    AskPlayer(masterUID, TextManager::GetText(TextEnum::DualRide_Suggetion), true);
}

void WaitingRoomMiniPopup::AskPlayer(uint32_t proposerUID, const std::string& text, bool isRide) {
    auto proposer = RoomPlayer(proposerUID);
    // Leaves before any field is written, so a proposer who isn't in the room changes nothing.
    if (!proposer) return;
    proposalUID = proposerUID;
    m_isDualRideSuggestiong = isRide;
    lbResponseTitle->SetText(proposer->NickName());
    lbResponseMessage->SetText(text);
    Show(*goResponse);
}

// With showCount 4 and two accepted users, icons 0 and 1 show a gender, 2 and 3 are grey and the
// rest are hidden.
void WaitingRoomMiniPopup::CurrentWaitingState(int showCount, const std::vector<uint32_t>& acceptUsers) {
    for (size_t i = 0; i < waitingIcons.size(); ++i) {
        auto user = i < acceptUsers.size() ? RoomPlayer(acceptUsers[i]) : nullptr;
        const char* who = i >= acceptUsers.size() ? "grey" : user && user->Gender == GENDER::MALE ? "male" : "female";
        waitingIcons[i]->Object().SetActive(int(i) < showCount);
        waitingIcons[i]->SetSpriteName(fmt::format("emotion_suggest_tag_{}", who));
    }
}

void WaitingRoomMiniPopup::OnClickResponseAccept() {
    // Accept() may wait for many frames; a second tap meanwhile must not start it again.
    if (m_accepting.IsRunning()) return;
    if (IsOnPremiumSeat()) return Close();
    if (PlayerInfo::Inst()->OnDualRideMasterAndSlave())
        return UIManager::Inst()->Popup_Message(TextEnum::CannotUserOnDualRide);
    EmotionManager::Inst()->SendDualRide_Unload(0);
    m_accepting = Accept();
}

Routine WaitingRoomMiniPopup::Accept() {
    // Without a UserInfo_Room there is nothing to wait for, and the answer goes out at once.
    co_await Until([] { return !UserInfo_Room::Inst() || !UserInfo_Room::Inst()->IsLoadingDualAni(); });
    // Goes before Close(), which clears the ride flag: a ride would otherwise be answered as a
    // group emote.
    AnswerProposal(m_isDualRideSuggestiong, responseId, proposalUID, true);
    Close();
}

void WaitingRoomMiniPopup::OnClickResponseCancel() {
    // Copied because Close() comes first here. responseId and proposalUID survive it and can be
    // read afterwards.
    bool isRide = m_isDualRideSuggestiong;
    Close();
    AnswerProposal(isRide, responseId, proposalUID, false);
}
