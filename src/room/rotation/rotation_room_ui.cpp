/*
 * Runs a room that gets ready and starts by itself. Each frame, a player who isn't the master
 * takes the team of their slot and presses the start button once their download is complete; the
 * master presses it once there are enough players, all of them ready and downloaded. m_sendReady
 * and m_sendStart keep the following frames from pressing again. Users who come or go are reported
 * by EventHub, which changes the counts and may free the start again. The ranking match and the
 * meeting override what is enough and how users are counted.
 */
#include "room/rotation/rotation_room_ui.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/open_window.h"
#include "core/widgets/texture_asset.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_room.h"
#include "requests/ladder/net_component_ladder.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/rotation/room_time_watch_ui.h"
#include "room/slots/player_slot_down_icon.h"
#include "room/start/start_button_ui.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "social/chat/chat_buttons.h"

REFLECT(RotationRoomUI, Component)
REFLECT(RankingMatchRoomUI, RotationRoomUI)
REFLECT(MeetingRoomUI, RotationRoomUI)

// ---- What it shows

void RotationRoomUI::OnCreate() {
    // Parts are found by the names of their objects, not through reflected fields, so these
    // strings have to match the scene. The lookups come first because everything below uses them.
    m_leftCountLabel = Part<Label>("LeftCount");
    m_rightCountLabel = Part<Label>("RightCount");
    m_download = Part<PlayerSlot_DownIcon>("Downloading");
    m_timeWatchUI = Part<RoomTimeWatchUI>("TimeWatch");
    m_objRanking = Object().FindDeep("RankingLimit");
    m_helpTexture = Part<TextureAsset>("Texture");
    m_macroToggleButton = Part<Button>("Macro Toggle");
    m_macroToggleButton->ClickHandlers().Add(this, [this] { OnMacroToggleButton(); });
    Part<Button>("Chatting Toggle")->ClickHandlers().Add(this, [this] { OnChattingToggleButton(); });
    Part<Button>("Exit Button")->ClickHandlers().Add(this, [this] { OnExitButton(); });
    Part<Button>("HelpBtn")->ClickHandlers().Add(this, [this] { Help(); });
    Part<Button>("Texture")->ClickHandlers().Add(this, [this] { CloseHelp(); });
    CloseHelp();

    if (PlayerInfo::Inst()->InRankingMatchRoom) {
        UpdateRank();
        RefreshRankHourly();
    } else {
        m_timeWatchUI->DisableTimeWatch();
        m_objRanking->SetActive(false);
    }
    ShowTitle(PlayerPrefsManager::GetRotationRoomGameMode());
    // Virtual: in a meeting this already fills both labels, although the rest of its own
    // OnCreate() hasn't run yet.
    SetUserCount();

    EventHub::OnAddRotationRoomUser.Add(this, &RotationRoomUI::UserCame);
    EventHub::OnRemoveRotationRoomUser.Add(this, &RotationRoomUI::UserLeft);
    EventHub::OnGo.Add(this, &RotationRoomUI::OnGo);
}

void RotationRoomUI::ShowTitle(GAMEMODE mode) {
    Ref<Sprite> title = Part<Sprite>("RoomTitle");
    const ModeRoom& room = ModeRoom::Of(mode);
    // A mode without a title keeps the sprite and the place that the scene gave it.
    if (room.title) {
        bool isMeeting = room.guests == ModeRoom::Guests::MenAndWomen;
        title->SetSpriteName(room.title);
        title->Object().SetLocalPosition(isMeeting ? glm::vec3(-538, 312, 0) : glm::vec3(-510, 313, 0));
    }
    title->MakePixelPerfect();
}

void RotationRoomUI::ShowCount(Label& label, int count) {
    label.SetText(fmt::format("x {}", count));
}

void RotationRoomUI::SetUserCount() {
    ShowCount(*m_rightCountLabel, m_userCount);
}

void RotationRoomUI::OnAddUser(int, uint32_t) {
    ++m_userCount;
    SetUserCount();
    DownloadingAnimation();
}

void RotationRoomUI::OnRemoveUser(int) {
    --m_userCount;
    SetUserCount();
}

void RotationRoomUI::DownloadingAnimation() {
    m_nowDownloading = true;
    m_download->DownStart();
}

void RotationRoomUI::ShowDownloads(const Waitingroom_State& room) {
    // The animation starts as soon as somebody isn't done, but ends only when all are downloaded
    // and ready too. In between it runs on, and the exchange lets DownEnd() be called once per
    // run.
    if (!room.AllDown()) {
        if (!m_nowDownloading) DownloadingAnimation();
    } else if (room.AllReady() && std::exchange(m_nowDownloading, false)) {
        m_download->DownEnd();
    }
}

// Which rank is the highest may change with the hour. The request ends with this routine, and so with the screen.
Routine RotationRoomUI::RefreshRankHourly() {
    constexpr double CHECK_SECONDS = 10;
    Request<NetComponent_Ladder> ladder = MakeRequest<NetComponent_Ladder>();
    ladder->SuccessCallback.Add(this, &RotationRoomUI::UpdateRank);
    for (int hour = TimeManager::GetDateTime().Hour();;) {
        co_await Seconds(CHECK_SECONDS);
        int now = TimeManager::GetDateTime().Hour();
        // Stores the new hour while comparing it with the old one, so a change is asked about
        // once. If the checks fall at 13:59:55 and 14:00:05, the second sees 14 after 13 and asks;
        // the third sees 14 after 14 and doesn't.
        if (std::exchange(hour, now) != now) ladder->SetLadderInfoType(NetComponent_Ladder::HOURS);
    }
}

// Called at the start and again whenever the hourly request succeeds. A rank without a badge hides
// the whole display, and a later one with a badge brings it back.
void RotationRoomUI::UpdateRank() {
    std::string badge = CustomFunction::GetRankIconName(PlayerInfo::Inst()->RankMax);
    m_objRanking->SetActive(!badge.empty());
    if (badge.empty()) return;
    CloseHelp();
    m_objRanking->FindChild("Icon")->Get<Sprite>()->SetSpriteName(badge);
}

// ---- Its buttons

void RotationRoomUI::Help() {
    constexpr int HELP_PICTURE = 27;
    auto picture = TableManager::m_TextureTable.get(HELP_PICTURE);
    // Without the picture the help stays closed, so no empty sheet covers the room.
    if (!picture) return;
    m_helpTexture->Object().SetActive(true);
    m_helpTexture->SetTexture(picture);
}

// Also runs while no help is open, from OnCreate() and UpdateRank().
void RotationRoomUI::CloseHelp() {
    m_helpTexture->Remove();
    m_helpTexture->Object().SetActive(false);
}

void RotationRoomUI::OnChattingToggleButton() {
    ChatWindows::OpenFullChat(*this);
}

void RotationRoomUI::OnMacroToggleButton() {
    ChatWindows::ToggleMacros(*this);
}

void RotationRoomUI::OnExitButton() {
    if (m_menuBar) m_menuBar->ExitButton();
}

// ---- Getting ready and starting

void RotationRoomUI::OnFrame() {
    // Asked each frame instead of being switched by the tap, so the button stays right however the
    // macro window was opened or closed.
    bool hasMacros = UIManager::Inst()->Loaded(UITYPE::MACRO_WINDOW);
    m_macroToggleButton->SetNormalSprite(hasMacros ? "option_macro_on" : "option_macro_off");
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    if (!room) return;
    ShowDownloads(*room);
    if (SceneManager::Inst()->Loading() || !m_startButton) return;
    // The role is read anew each frame, so a player who becomes master changes from getting ready
    // to starting without further ado.
    if (room->IsMaster())
        StartWhenFull(*room);
    else
        GetReady(*room);
}

bool RotationRoomUI::HasEnoughPlayers(const Waitingroom_State& room) const {
    return room.UserCount() == UserInfo_Room::SLOTS;
}

void RotationRoomUI::StartWhenFull(Waitingroom_State& room) {
    if (m_sendStart || !room.m_pRoomOption) return;
    // The exchange marks the request as made, so the option is reloaded once and this frame ends
    // there. Later frames go on to the checks below even if the music ID is still not set.
    if (room.IsNotInitializeMusicID && !std::exchange(m_refreshRoomOption, true)) return room.ReloadRoomOption();
    // A master who later loses the role must be able to get ready like the others, so the guard is
    // lifted here.
    m_sendReady = false;
    if (!HasEnoughPlayers(room) || !room.AllReady() || !room.AllDown()) return;
    // Set before the press, since the conditions above will still hold in the next frame.
    m_sendStart = true;
    m_startButton->OnStartButton();
}

// A start that was refused may succeed with other players.
void RotationRoomUI::UserCame(int gender, uint32_t uid) {
    OnAddUser(gender, uid);
    // While m_isStartAccepted is false this lets StartWhenFull() press again; once it is true the
    // start stays locked, whoever comes.
    m_sendStart = m_isStartAccepted;
}

void RotationRoomUI::UserLeft(int gender) {
    OnRemoveUser(gender);
    m_sendStart = m_isStartAccepted;
}

void RotationRoomUI::GetReady(const Waitingroom_State& room) {
    Waitingroom_State::User player = room.GetPlayerInfo();
    // m_isReady may take a while to change after the press; until then m_sendReady alone prevents
    // another. A player whose own download is still running waits here.
    if (m_sendReady || !player || player->m_isReady || !player->m_isDownComplete) return;
    m_sendReady = true;
    SetTeam(room.m_SelectMode(), player->m_SlotNum);
    m_startButton->OnStartButton();
}

// The letter at the slot's place names the team. With "AABB", slot 2 gives B, while slot 4 lies
// past the end and chooses none. A negative slot turns into a huge size_t and is left out in the
// same way. Letters other than A and B mean team C.
void RotationRoomUI::SetTeam(GAMEMODE mode, int slot) {
    std::string_view teams = ModeRoom::Of(mode).teamOfSlot;
    if (size_t(slot) >= teams.size()) return;
    char team = teams[size_t(slot)];
    team == 'A' ? m_menuBar->SelectTeamA() : team == 'B' ? m_menuBar->SelectTeamB() : m_menuBar->SelectTeamC();
}

// ---- A ranking match

void RankingMatchRoomUI::OnCreate() {
    // Has to come first: it finds m_timeWatchUI, which the next line uses. The title it sets from
    // the saved mode is then replaced by that of the player's present mode.
    RotationRoomUI::OnCreate();
    m_timeWatchUI->RunTimeWatch();
    ShowTitle(PlayerInfo::GetGameMode());
}

bool RankingMatchRoomUI::HasEnoughPlayers(const Waitingroom_State& room) const {
    // A full room may start at any time. Once the time is over two players are enough, but one
    // alone keeps waiting.
    return RotationRoomUI::HasEnoughPlayers(room) || (m_timeWatchUI->IsTimeOver && room.UserCount() > 1);
}

// ---- A meeting

void MeetingRoomUI::OnCreate() {
    RotationRoomUI::OnCreate();
    Part<Sprite>("Background")->SetSpriteName("wait_meeting_board_base");
}

void MeetingRoomUI::OnAddUser(int gender, uint32_t uid) {
    // Gender 0 is removed from the room and never counted. When that user leaves, Count() matches
    // neither group, so the numbers stay right.
    if (gender == 0) return void(iKickUser(uid));
    Count(gender, 1);
    DownloadingAnimation();
}

void MeetingRoomUI::OnRemoveUser(int gender) {
    Count(gender, -1);
}

// Keeps two counts of its own in place of the base's m_userCount, which a meeting leaves
// untouched.
void MeetingRoomUI::Count(int gender, int change) {
    constexpr int MAN = 1, WOMAN = 2;
    if (gender == MAN) m_maleCount += change;
    if (gender == WOMAN) m_femaleCount += change;
    SetUserCount();
}

void MeetingRoomUI::SetUserCount() {
    ShowCount(*m_leftCountLabel, m_maleCount);
    ShowCount(*m_rightCountLabel, m_femaleCount);
}

Routine MeetingRoomUI::iKickUser(uint32_t uid) {
    while (SceneManager::Inst()->Loading()) co_await EndOfFrame();
    // Looked up only after the wait, during which the room state may have come or gone.
    if (Waitingroom_State::Inst()) Waitingroom_State::Inst()->KickUser(uid);
}
