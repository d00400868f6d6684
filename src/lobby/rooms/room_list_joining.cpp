/*
 * Turns the player's choices in the room list into a room that is created or entered. Creation
 * goes through one kept request flow, whose result comes back to Created or NotCreated and from
 * there to the callback stored in m_whenCreated. Entry goes through RoomEntry, or first through a
 * popup for locked rooms. Meeting, rotation and ranking rooms share Gather, which looks for a
 * fitting room before it makes one. Many of the ways in return early on IsOnTheWay, so that a
 * second touch doesn't start a second journey.
 */
#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "data/tables/binary_data_reader.h"
#include "lobby/rooms/popup_password.h"
#include "lobby/rooms/room_list_ui.h"
#include "lobby/rooms/rotation_days.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "play/row/mode_room.h"
#include "requests/feedback.h"
#include "requests/quiz_event_info.h"
#include "requests/rooms/net_component_enter_room.h"
#include "requests/rooms/net_scenario_create_room.h"
#include "room/custom_function_rooms.h"
#include "shop/buying/buying_option_common.h"

// Every client knows these. They only keep out those who come by a room's number.
static constexpr const char *MEETING_PASSWORD = "QUORBLE", *ROTATION_PASSWORD = "VELDSPAN";

static bool PrefersClassic() {
    return PlayerInfo::GetGameMode() == GAMEMODE::RANK_CLASSIC;
}

static std::string GetRandomRoomName() {
    int index = Chance::Cosmetic().Int(0, 11);
    bool isQuiz = Server::Inst()->currentServer() == ServerType::Quiz;
    return isQuiz ? BinaryDataReader::GetWaitingRoomName_Quiz(index) : BinaryDataReader::GetWaitingRoomName(index);
}

bool RoomListUI::IsRefusedWithoutFam(GAMEMODE mode) {
    // This also shows the message, so a caller has nothing left to do but return.
    bool isRefused = CustomFunction::CheckFamMode(mode) && !PlayerInfo::Inst()->m_IsFam;
    if (isRefused) Feedback::Message(TextEnum::ModeError_NotFam);
    return isRefused;
}

// ---- A new room

void RoomListUI::Create(const std::string& title, const std::string& password, GAMEMODE mode, Ending then) {
    if (!m_Create) {
        // It must not end when this screen is hidden.
        SceneObject& object = Scene::Create("Create Room");
        SceneManager::Inst()->GameObject_AddScene(object);
        m_Create = object.Add<NetScenario_CreateRoom>();
        // The flow is made on first use and kept. Its callbacks are added here and not at each
        // creation, where they would pile up and run several times.
        m_Create->SuccessCallback.Add(this, &RoomListUI::Created);
        m_Create->FailureCallbackResult.Add(this, &RoomListUI::NotCreated);
    }
    m_Click = true;
    // Stored before the request starts, so that Created and NotCreated find it even if the answer
    // comes at once.
    m_whenCreated = std::move(then);
    m_Create->CreateRoom(title, password, mode);
}

void RoomListUI::CreateAndTell(const std::string& password, GAMEMODE mode, Ending then) {
    if (IsOnTheWay()) return;
    std::string title = GetRandomRoomName();
    PlayerPrefsManager::SetRoomName(title);
    // Asks NotCreated for a popup on failure. Gather calls Create directly and leaves this flag
    // alone.
    m_tellsWhyNotCreated = true;
    Create(title, password, mode, std::move(then));
}

void RoomListUI::Created() {
    m_Click = m_tellsWhyNotCreated = false;
    // The member is emptied before the callback runs, so a callback that starts another creation
    // doesn't have its own ending wiped afterwards.
    std::exchange(m_whenCreated, {})(true);
}

void RoomListUI::NotCreated(int result) {
    m_Click = false;
    std::exchange(m_whenCreated, {})(false);
    if (!std::exchange(m_tellsWhyNotCreated, false)) return;
    UIManager::Inst()->Popup_OK(result == NetScenario_CreateRoom::NOT_LEFT ? TextEnum::Popup_Room_Error_ExitRoom
                                                                           : TextEnum::Popup_Room_Error_CreateRoom);
}

static void OpenRoomSceneIf(bool isIn) {
    if (isIn) RoomJourney::OpenRoomScene();
}

void RoomListUI::CreateRoom() {
    CreateRoomFor(PlayerPrefsManager::GetSettingGameMode(), {this, OpenRoomSceneIf});
}

void RoomListUI::CreateRoomFor(GAMEMODE mode, Ending then) {
    CreateAndTell("", mode, std::move(then));
}

void RoomListUI::CreateRoom_Mode(GAMEMODE mode) {
    if (IsOnTheWay()) return;
    // This comes before the mode is saved, so a mode that can't be played yet doesn't become the
    // player's setting.
    if (!CustomFunction::PlayableThisMode(mode)) return void(OfferPass(mode));
    PlayerPrefsManager::SetSettingGameMode(mode);
    CreateRoomFor(mode, {this, OpenRoomSceneIf});
}

Routine RoomListUI::OfferPass(GAMEMODE mode) {
    std::shared_ptr<MODEINFO> info = TableManager::GetModeInfo(mode);
    if (!info) co_return;
    Feedback::Message(TextEnum::CannotStartGame_NoItem);
    // After a purchase the whole of CreateRoom_Mode runs again, with its checks, because things
    // may have changed while the offer was open.
    if (co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, ModeRoom::Of(mode).Ticket(info->isTest)))
        CreateRoom_Mode(mode);
}

// ---- A listed room

void RoomListUI::EnterRoomNumber() {
    OpenWindow(*this, {.type = UITYPE::POPUP_NUMBERJOIN, .life = ScreenLife::PopupOfScene});
}

void RoomListUI::EnterQuick() {
    OpenWindow(*this, {.type = UITYPE::POPUP_QUICKJOIN, .life = ScreenLife::PopupOfScene});
}

// The menus' entries have no open slot.
bool RoomListUI::IsQuickEnterableRoom(const RoomInfo& room, GAMEMODE mode) {
    bool hasOwnWayIn = ModeRoom::Of(mode).guests != ModeRoom::Guests::Anybody || CustomFunction::IsLabMode(mode);
    // Secrecy isn't tested here. EnterQuick_Mode turns secret rooms down itself, while
    // GatherInRotation accepts them because it sends a password along.
    return room.m_Mode == mode && !hasOwnWayIn && room.m_isWait && room.Entryable() && room.m_UserCount < 6;
}

void RoomListUI::EnterQuick_Mode(GAMEMODE mode) {
    if (IsOnTheWay()) return;
    // The list is sorted by SortValue, so among waiting, open rooms of one mode the first match is
    // the one with the lowest number. Rooms of other servers aren't searched; without a match here
    // a new room is made.
    for (const Info& room : m_RoomInfoDic)
        if (IsQuickEnterableRoom(*room, mode) && !room->m_isSecret) return RoomEntry::Enter({room->m_RoomID});
    CreateRoom_Mode(mode);
}

void RoomListUI::EnterListed(const RoomInfo& room) {
    // The Fam test stands last because it shows a message, which mustn't appear for a room that is
    // playing or during another entry.
    if (!room.m_isWait || IsOnTheWay() || IsRefusedWithoutFam(room.m_Mode)) return;
    // The lock is looked at before the server, so a secret room elsewhere also gets the password
    // popup and isn't entered with an empty password.
    if (room.m_isSecret || room.m_Mode == GAMEMODE::ROOM_PUNCHING)
        OpenLock(room);
    else if (room.m_ServerID != 0)
        RoomEntry::EnterElsewhere(room, "", true);
    else if (std::optional<ENTER_TYPE> role = room.FreeRole())
        RoomEntry::Enter({.room = room.m_RoomID, .type = *role});
    else
        Feedback::Message(TextEnum::Popup_Room_Error_Full);
}

// The room is taken by value, since the list may drop its entry while the screen loads. The
// spinner and the block on touches last until the routine ends. whenOpen also runs when the
// password popup couldn't be loaded, so it tells that the wait is over and not that a popup is
// there.
Routine RoomListUI::OpenLock(RoomInfo room, Callback<void()> whenOpen) {
    Busy busy = Busy::SpinnerAndNoTouch();
    if (room.m_Mode == GAMEMODE::ROOM_PUNCHING) {
        PlayerPrefsManager::SetRoomNumber(room.m_RoomID);
        co_await LoadScreen(UITYPE::ROOM_PUNCHING_GUEST, ScreenLife::PopupOfScene);
    } else if (auto popup = co_await LoadScreen<Popup_Password>(UITYPE::POPUP_PASSWORD, ScreenLife::PopupOfScene)) {
        popup->SetRoomNum(room.m_RoomID);
    }
    whenOpen();
}

void RoomListUI::AskForPassword(int id) {
    // This finds rooms of the client's own server only; for an unknown number nothing happens.
    Info room = GetRoomInfo(id);
    if (!room) return;
    if (!CustomFunction::IsEnterableMode(room->m_Mode)) return Feedback::Message(TextEnum::Error_CannotEnterRoom);
    if (std::optional<TextEnum> why = ModeRoom::Of(room->m_Mode).whyClosed) return Feedback::Message(*why);
    OpenLock(*room);
}

void RoomListUI::EnterQuizEvent() {
    if (!m_Info) return UIManager::Inst()->Popup_OK(TextEnum::Popup_Room_Error_EnterRoom);
    if (!IsDeclared(m_Info->State)) return;
    if (m_Info->State != EventRoomState::Enter) return Feedback::Message(TextEnum::QuizEvent_StatePopup01);
    // The event has a fixed room number, so no list entry is needed. leavesFirst keeps its default
    // of true, without which specialMode would not be passed on.
    RoomEntry::Enter({.room = NetComponent_EnterRoom::QUIZ_SURVIVAL_ROOM, .specialMode = GAMEMODE::QUIZ_SURVIVAL});
}

// ---- Meeting, rotation and ranking rooms

void RoomListUI::Gather(const Gathering& wanted) {
    auto fits = [&](const Info& room) { return wanted.fits(*room); };
    // Rooms on this server come first, then those of other servers, which cost a change of
    // connection. A room is created only when neither list has a match.
    if (auto here = std::ranges::find_if(m_RoomInfoDic, fits); here != m_RoomInfoDic.end()) {
        if (wanted.password == MEETING_PASSWORD) PlayerPrefsManager::SetRoomName((*here)->m_RoomName);
        // The scene isn't changed by the entry itself. That is left to the callback, which first
        // records in PlayerInfo what kind of room this is.
        return RoomEntry::Enter(
            {.room = (*here)->m_RoomID, .password = wanted.password, .changesScene = false, .then = wanted.then});
    }
    if (auto there = std::ranges::find_if(m_anotherRoomInfoDic, fits); there != m_anotherRoomInfoDic.end())
        return RoomEntry::EnterElsewhere(**there, wanted.password, false, wanted.then, wanted.onOtherServer);
    if (wanted.password == MEETING_PASSWORD) PlayerPrefsManager::SetRoomName(wanted.title);
    Create(wanted.title, wanted.password, wanted.mode, wanted.then);
}

static bool HasPlaceAtMeeting(const RoomInfo& room, GAMEMODE mode, bool isMale) {
    constexpr int HALF = 3;
    auto count = [&](SlotGender gender) { return std::ranges::count(room.m_SlotGender, gender); };
    // Each gender has three places. With three men and two women inside, another woman fits (2 <
    // 3) but another man doesn't (3 < 3 fails). One slot with gender None is enough to rule the
    // room out.
    return room.m_Mode == mode && room.m_WRType == 0 && room.m_isWait && room.Entryable() &&
           count(SlotGender::None) == 0 && count(SlotGender::Male) <= HALF && count(SlotGender::Female) <= HALF &&
           count(isMale ? SlotGender::Male : SlotGender::Female) < HALF;
}

void RoomListUI::CheckMeetingRoom(bool isMale) {
    if (IsOnTheWay()) return;
    GAMEMODE mode = PrefersClassic() ? GAMEMODE::MEETING_CLASSIC : GAMEMODE::MEETING_BUBBLE;
    Callback<void()> tellGender{this, [isMale] { PlayerInfo::Inst()->SendSelectedGender(isMale); }};
    // Sent now for a room on this server, and handed to Gather as onOtherServer, so that it is
    // sent again from the other server's lobby if the way leads there.
    tellGender();
    PlayerPrefsManager::SetRotationRoomGameMode(mode);
    Gather({.mode = mode,
            .password = MEETING_PASSWORD,
            .title = TextManager::GetText(PrefersClassic() ? TextEnum::Meeting_Classic : TextEnum::Meeting_Bubble),
            .fits = [=](const RoomInfo& room) { return HasPlaceAtMeeting(room, mode, isMale); },
            .onOtherServer = tellGender,
            .then = {this, [](bool isIn) {
                         // Set before the room scene opens, so that it already holds when the
                         // scene starts.
                         if (isIn) PlayerInfo::Inst()->InMeetingRoom = true;
                         OpenRoomSceneIf(isIn);
                     }}});
}

void RoomListUI::GatherInRotation(GAMEMODE mode, Ending then) {
    Gather({.mode = mode,
            .password = ROTATION_PASSWORD,
            .title = GetRandomRoomName(),
            .fits = [=](const RoomInfo& room) { return IsQuickEnterableRoom(room, mode); },
            .then = std::move(then)});
}

void RoomListUI::EnterRotationMode() {
    RotationDay today = RotationDay::Of(m_todaysGameMode);
    std::optional<int> stake = today.SmallestStake();
    // On a day that is played for stakes but has no smallest stake to show, the touch does
    // nothing.
    if (IsOnTheWay() || (today.IsForStakes() && !stake)) return;
    // Having exactly the smallest stake is enough.
    if (stake && PlayerInfo::Inst()->GameMoney() < *stake)
        return Feedback::Message(TextManager::GetText(TextEnum::Dice_Lobby_BeatMode_Warning, *stake));
    GAMEMODE mode = PrefersClassic() ? today.classic : today.bubble;
    PlayerPrefsManager::SetRotationRoomGameMode(mode);
    GatherInRotation(mode, {this, [this](bool isIn) {
                                if (!isIn) return;
                                PlayerInfo::Inst()->InRotationRoom = true;
                                // m_todaysGameMode is read when the entry ends and not when it
                                // began, so a change of day in between shows here, while the mode
                                // of the room stays the one chosen above.
                                PlayerInfo::Inst()->nowRotationMode = m_todaysGameMode;
                                RoomJourney::OpenRoomScene();
                            }});
}

void RoomListUI::EnterRankingMatchRoom() {
    if (IsOnTheWay()) return;
    GAMEMODE mode = PrefersClassic() ? GAMEMODE::RANK_INDIVIDUAL_CLASSIC : GAMEMODE::RANK_INDIVIDUAL_BUBBLE;
    GatherInRotation(mode, {this, [](bool isIn) {
                                if (!isIn) return;
                                PlayerInfo::Inst()->InRankingMatchRoom = true;
                                UIManager::Inst()->SetLoadingBg(BGType::RankingMatch_Room);
                                RoomJourney::OpenRoomScene();
                            }});
}

// ---- Ranking duels

void RoomListUI::CreateRoom_FromLadder(const std::string& password, Ending then) {
    CreateAndTell(password, PlayerInfo::Inst()->RankingMode, std::move(then));
}

void RoomListUI::SetRoom(int room, const std::string& password, ENTER_TYPE type, Ending then) {
    // SetRoom and EnterRoom differ in one flag: here leavesFirst is true, there it is false.
    // Neither changes the scene nor shows a spinner, so both are up to the caller.
    RoomEntry::Enter({room, password, type, false, false, true, GAMEMODE::NONE, std::move(then)});
}

void RoomListUI::EnterRoom(int room, const std::string& password, ENTER_TYPE type, Ending then) {
    RoomEntry::Enter({room, password, type, false, false, false, GAMEMODE::NONE, std::move(then)});
}

void RoomListUI::LeaveRoom(Ending then) {
    // The lobby counts as a room here: leaving means entering it by its number.
    SetRoom(NetComponent_EnterRoom::LOBBY, "", ENTER_TYPE::PLAYER, std::move(then));
}

// Password and callback are taken by value because the routine is suspended during the update,
// when references to the caller's variables could be dead.
Routine RoomListUI::UpdateAndEnterRoom(int room, std::string password, ENTER_TYPE type, Ending then) {
    co_await CustomFunction::IUpdateServerAndEnterRoom(Object());
    EnterRoom(room, password, type, then);
}
