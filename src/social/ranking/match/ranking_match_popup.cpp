/*
 * Shows the progress of a search for an opponent and takes both players from the match to the
 * game. The ladder request reports each step through the MatchingScreen methods, and the popup
 * answers with a text, a time limit and often the next request. Two routines carry the state:
 * m_waitForOther limits the wait for the other player, and m_sequence runs the master's or the
 * guest's part from the song to the start. Room events go on to the ladder request, whose ready
 * state the master polls. A sequence that no start or refusal stops ends in LeaveMatch.
 */
#include "social/ranking/match/ranking_match_popup.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/launch/ingame_starter.h"
#include "requests/ladder/net_component_ladder.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"

REFLECT(RankingMatchPopup, MatchingScreen,
        FIELDS(MessageLabel, CancelButton, Background, BubbleTexture, ClassicTexture),
        METHODS(CancelRankingMatch, MoveDots))

// What is stored when a match ends, so that the message says why.
static constexpr int OWN_SONG_IS_LATE = 1, START_IS_LATE = 2;

static constexpr float DOT_SECONDS = 0.5f;

void RankingMatchPopup::OnCreate() {
    m_netRoomOption = MakeRequest<NetComponent_GameRoomOptionChange>();
    m_netReady = MakeRequest<NetComponent_Ready>();
    m_notifyUser = MakeRequest<NetComponent_NotifyUserList>();
    m_notifyUser->OnAddUser.Add(this, &RankingMatchPopup::AddUser);
    EventHub::OnRemoveUser.Add(this, &RankingMatchPopup::RemoveUser);
    EventHub::OnReady.Add(this, &RankingMatchPopup::Ready);
    EventHub::OnGo.Add(this, &RankingMatchPopup::RecvGo);
    EventHub::OnGameStart.Add(this, &RankingMatchPopup::StartGame);
    // Anything but RANK_CLASSIC gets the bubble picture.
    Background->SetTexture(PlayerInfo::Inst()->RankingMode == GAMEMODE::RANK_CLASSIC ? ClassicTexture : BubbleTexture);
}

// The guest of a match that has broken off may stand on another server than before.
void RankingMatchPopup::OnDestroy() {
    if (m_isStarting || !RoomListUI::Inst()) return;
    RoomListUI::Inst()->ReqRoomList();
    if (Ref<MenuBar_Lobby> menu = Scene::FindFirst<MenuBar_Lobby>()) menu->RefreshServerName();
}

// Tells the back key whether a search is on by asking if this popup is loaded.
bool BackKey::StayInMatchSearch() {
    return UIManager::Inst()->Loaded(UITYPE::RANKING_MATCH_POPUP);
}

// ---- The status

void RankingMatchPopup::ShowStatus(TextEnum text) {
    // Has to come first, since the label is filled from m_msg. With the count at 0, the next tick
    // shows one dot.
    ChangeStatus(text);
    MessageLabel->SetText(m_msg);
    m_count = 0;
}

// Only stores the text. MoveDots puts it on the label at its next tick, so it needs the repeating
// call to be running.
void RankingMatchPopup::ChangeStatus(TextEnum text) {
    m_msg = TextManager::GetText(text);
}

// The count runs 1, 2, 3, 0 and so on: after three dots, (3 + 1) % 4 gives 0 and the bare text is
// back.
void RankingMatchPopup::MoveDots() {
    constexpr int STEPS = 4;
    m_count = (m_count + 1) % STEPS;
    MessageLabel->SetText(m_msg + std::string(size_t(m_count), '.'));
}

// ---- The search

void RankingMatchPopup::SetNetLadder(Ref<NetComponent_Ladder> ladder) {
    // Stored before the popup is announced below, because a step reported at once already uses it.
    // The first text is set before that too, or it would overwrite the text of such a step.
    m_netLadder = ladder;
    m_netLadder->FailureCallback.Add(this, &RankingMatchPopup::CancelAnswered);
    ShowStatus(TextEnum::RankingMatch_SearchForUser);
    CallRepeating("MoveDots", DOT_SECONDS, DOT_SECONDS);
    m_netLadder->SetRankingMatchPopup(this);  // which may know of an opponent already
}

void RankingMatchPopup::CancelRankingMatch() {
    // A second tap does nothing until CancelAnswered clears the flag.
    if (std::exchange(m_clicked, true)) return;
    CancelCalls("MoveDots");
    m_netLadder->SetLadderInfoType(NetComponent_Ladder::CANCEL);
}

// The popup is still there afterwards only when the server doesn't know what to do about it.
void RankingMatchPopup::CancelAnswered() {
    // A failure may also arrive without a cancel. The dots are still running then, and must not be
    // started twice.
    if (std::exchange(m_clicked, false)) CallRepeating("MoveDots", DOT_SECONDS, DOT_SECONDS);
}

// ---- The master

void RankingMatchPopup::CreateRoom() {
    // From here on the button no longer offers a way out.
    CancelButton->SetActive(false);
    ShowStatus(TextEnum::RankingMatch_WaitForCreateRoom);
}

void RankingMatchPopup::ChangeRoomOption(const GameRoomOption& option) {
    m_waitForOther = BreakWhenLate();  // there may be no word of it, and nobody to invite before
    m_netRoomOption->ChangeOption(option);
}

void RankingMatchPopup::WaitForAnotherPlayer() {
    ChangeStatus(TextEnum::RankingMatch_WaitForAnswer);
    // The limit from ChangeRoomOption ends here, so that the guest's answer gets a full 30 seconds
    // of its own.
    m_waitForOther.Stop();
    m_waitForOther = BreakWhenLate();
    m_netLadder->SetLadderInfoType(NetComponent_Ladder::INVITE);
}

void RankingMatchPopup::EnterAnotherPlayer(std::shared_ptr<ABInfo> song) {
    // The guest has come. The sequence below has its own limits.
    m_waitForOther.Stop();
    m_sequence.Stop();
    m_sequence = StartAsMaster(std::move(song));
}

// The room's start is the sequence's end, and stops it.
Routine RankingMatchPopup::StartAsMaster(std::shared_ptr<ABInfo> song) {
    ChangeStatus(TextEnum::RankingMatch_WaitForMusic);
    if (!co_await HasSong(song)) co_return LeaveMatch(OWN_SONG_IS_LATE);
    ChangeStatus(TextEnum::RankingMatch_WaitForAnotherMusic);
    // Ready passes each player's state to the ladder request, which is asked here until all are
    // ready or the time is up.
    if (!co_await Within(Patience(), [this] { return m_netLadder->AllUserReadied(); }))
        co_return LeaveMatch(START_IS_LATE);
    // Set before Go, because StartGame hands it to the starter.
    m_isMaster = true;
    m_netReady->Go();
    // StartGame stops the sequence during this wait, and so does RecvGo on a refusal. Only silence
    // leads to the next line.
    co_await Seconds(Patience());
    LeaveMatch(START_IS_LATE);
}

// ---- The guest

void RankingMatchPopup::WaitForInvite() {
    CancelButton->SetActive(false);
    ShowStatus(TextEnum::RankingMatch_ReadyToPlay);
    // Replaces the stored text but not the label, so "ReadyToPlay" stays visible until the next
    // tick, up to half a second.
    ChangeStatus(TextEnum::RankingMatch_WaitForInvite);
    m_waitForOther = BreakWhenLate();
}

void RankingMatchPopup::StopWaitForInvite() {
    m_waitForOther.Stop();
}

void RankingMatchPopup::SetWaitForChannelShiftText() {
    ShowStatus(TextEnum::RankingMatch_WaitForChannelShift);
}

void RankingMatchPopup::EnterMatchingRoom(std::shared_ptr<ABInfo> song) {
    // The limit from WaitForInvite isn't stopped here. StopWaitForInvite has to do that, or the
    // match breaks off 30 seconds after that wait began.
    m_sequence.Stop();
    m_sequence = GetReadyAsGuest(std::move(song));
}

Routine RankingMatchPopup::GetReadyAsGuest(std::shared_ptr<ABInfo> song) {
    ChangeStatus(TextEnum::RankingMatch_WaitForMusic);
    if (!co_await HasSong(song)) co_return LeaveMatch(OWN_SONG_IS_LATE);
    ChangeStatus(TextEnum::RankingMatch_WaitForReady);
    // Added before the request, so that the answer can't be missed. The guest reports ready only
    // in ChangedRoomOption, once the room's options are known.
    EventHub::OnChangeGameRoomOption.Add(this, &RankingMatchPopup::ChangedRoomOption);
    m_netRoomOption->ReqRoomOption();
    co_await Seconds(Patience());
    LeaveMatch(START_IS_LATE);
}

void RankingMatchPopup::ChangedRoomOption(const std::shared_ptr<GameRoomOption>& option) {
    // Removed at once, so that a later change of the options doesn't report ready again.
    EventHub::OnChangeGameRoomOption.Remove(this, &RankingMatchPopup::ChangedRoomOption);
    Helper::SetGameRoomOption(option->m_Mode, option->m_Stage, option->m_MusicID());
    m_netReady->Ready(true);
}

// ---- The limits

// How long the song may take, and then the start.
double RankingMatchPopup::Patience() {
    // In seconds, and taken from the text table; 30 if that text is no number. Each wait gets the
    // whole time, so a song may take 30 seconds and the start another 30.
    return Culture::ParseDouble(TextManager::GetText(TextEnum::RankingMatch_ReloadTime)).value_or(30);
}

Awaitable<bool> RankingMatchPopup::HasSong(std::shared_ptr<ABInfo> song) {
    // The lambda holds its own pointer to the song, which keeps it alive while it is polled.
    return Within(Patience(), [song] { return MyAssetBundleManager::Inst()->CheckDownloaded(song); });
}

// A master who has waited in vain is in the room already.
Routine RankingMatchPopup::BreakWhenLate() {
    constexpr double LONGEST_WAIT_FOR_OTHER = 30;
    co_await Seconds(LONGEST_WAIT_FOR_OTHER);
    // The lambda holds the ladder and not this popup, so the message still gets through if the
    // popup is gone when the room has been left.
    Ref<NetComponent_Ladder> ladder = m_netLadder;
    auto tell = [ladder] { ladder->BreakMatching(TextEnum::RankingMatch_TimeOut); };
    if (Server::Inst()->m_RoomNum <= 0) co_return tell();
    RoomListUI::Inst()->LeaveRoom({ladder, [tell](bool) { tell(); }});
}

void RankingMatchPopup::LeaveMatch(int state) {
    // Stored before the disconnection, so that the reason is there when the match ends.
    Settings::SetInt(KeyStringDefine::RANKING_STATE_KEY, state);
    m_netLadder->DisconnectMatching();
}

// ---- The room's news

void RankingMatchPopup::AddUser(const std::shared_ptr<UserInfo>& info) {
    // Room events are heard from OnCreate on, but there is no ladder request until SetNetLadder.
    if (m_netLadder) m_netLadder->AddUser(info);
}

void RankingMatchPopup::RemoveUser(uint32_t uid) {
    if (m_netLadder) m_netLadder->RemoveUser(uid);
}

void RankingMatchPopup::Ready(uint32_t uid, bool isReady) {
    if (m_netLadder) m_netLadder->Ready(uid, isReady);
}

void RankingMatchPopup::RecvGo(bool isSuccess) {
    // Success needs nothing here, as OnGameStart brings the start. A refusal ends the match
    // without storing a reason.
    if (isSuccess) return;
    m_sequence.Stop();
    m_netLadder->DisconnectMatching();
}

void RankingMatchPopup::StartGame() {
    m_sequence.Stop();
    // Tells OnDestroy to leave the lobby's room list alone.
    m_isStarting = true;
    SceneManager::Inst()->IsEndIngame = false;
    auto& starter = Object().Add<IngameStarter>();
    // Must precede GameStart, which is given only the mode; the players and the master's role come
    // from here.
    starter.Init(m_netLadder->GetUserInfoList(), m_isMaster);
    starter.GameStart(PlayerInfo::Inst()->RankingMode);
}
