/*
 * Leads the player through a stage from the request to the launch: leave the old room, open a new
 * one, agree on the song, find the player in the room, get ready and go. The routines send
 * requests and then wait on fields that the event handlers fill, such as m_told, m_player and
 * m_isStarting. Each of these is cleared before the request that should fill it, so that an old
 * value isn't taken for the answer. A step that fails sends the player to the lobby and keeps its
 * caller from going on.
 */
#include "social/challenge/net_scenario_daily_challenge_play.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/asset_bundle_loader.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "play/launch/ingame_starter.h"
#include "play/loop/play_loop.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_create_room.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"
#include "requests/rooms/net_scenario_enter_room.h"
#include "social/challenge/daily_challenge_info.h"
#include "social/challenge/shadow_player.h"

REFLECT(NetScenario_DailyChallenge_Play, RoomJourney)

static constexpr int TRIES = 3;

// The handlers are in place before the first request goes out, since the routines learn the
// answers only through the fields that these set.
void NetScenario_DailyChallenge_Play::OnCreate() {
    m_Option = MakeRequest<NetComponent_GameRoomOptionChange>();
    m_User = MakeRequest<NetComponent_NotifyUserList>();
    m_Ready = MakeRequest<NetComponent_Ready>();
    m_User->OnAddUser.Add(this, &NetScenario_DailyChallenge_Play::AddUser);
    EventHub::OnChangeGameRoomOption.Add(this, &NetScenario_DailyChallenge_Play::ChangeGameRoomOption);
    EventHub::OnReady.Add(this, &NetScenario_DailyChallenge_Play::Ready);
    EventHub::OnGo.Add(this, &NetScenario_DailyChallenge_Play::Go);
    EventHub::OnGameStart.Add(this, &NetScenario_DailyChallenge_Play::GameStart);
}

Routine NetScenario_DailyChallenge_Play::PlayChallenge(std::shared_ptr<DailyChallengeInfo> info) {
    // It is held by the routine itself, so it lasts until the routine ends or is stopped.
    Busy busy = Busy::Spinner();
    bool hasLeft = co_await LeaveRoom();
    // If LeaveRoom gives false, the room is made with mode NONE. ChooseSong sets the real mode
    // afterwards in either case.
    co_await OpenRoom(hasLeft ? info->Mode() : GAMEMODE::NONE);
    co_await Play(info);
}

Routine NetScenario_DailyChallenge_Play::PlayChallenge_Continue(std::shared_ptr<DailyChallengeInfo> info) {
    Busy busy = Busy::Spinner();
    co_await Play(info);
}

// ---- The room

Routine NetScenario_DailyChallenge_Play::OpenRoom(GAMEMODE mode) {
    Server& server = *Server::Inst();
    server.m_RoomName = "도전장 진행중";
    server.m_RoomPassword = std::to_string(Chance::Cosmetic().Int(10000, 99999));
    auto create = MakeRequest<NetComponent_CreateRoom>();
    create->SetRoom(server.m_RoomName, server.m_RoomPassword, mode);
    bool isCreated = co_await create->WaitComplete();
    if (isCreated) {
        PlayerInfo::Inst()->m_isEnterRoom = true;
        co_return;
    }
    UIManager::Inst()->Popup_Message(TextEnum::DailyChallenge_Error01);
    // The old room has been left and there is no new one, so the lobby is the only place to go. If
    // that fails too, the player is told and the game restarts, except when the link was lost.
    if (!co_await EnterLobby() && EntryResult() != Outcome::LINK_LOST)
        TellAndRestart(TextEnum::EnterRoom_Error_ToLobby);
    // OpenRoom returns no result, so PlayChallenge would go on to Play if this wait came back. The
    // same holds for ChooseSong and Start, which end their failing ways alike.
    co_await Abandon();
}

void NetScenario_DailyChallenge_Play::GiveUp(TextEnum why) {
    UIManager::Inst()->Popup_Message(why);
    GoToLobby();
}

// The game may be left in the middle of its song.
static void ShowLobby() {
    // The challenge may have changed the player's place, record and cash, so all three are asked
    // for again.
    for (USERINFO_TYPE type : {USERINFO_TYPE::DAILY_INFO, USERINFO_TYPE::BASE_INFO, USERINFO_TYPE::CASH_INFO})
        ItemManager::UpdateUserInfo(type, true);
    UIManager::IngamePlaying = false;
    SceneManager::Inst()->IsEndIngame = true;
    SceneManager::Inst()->DestroyAllTempList();
    // The flags above are set even if the player is still in the lobby's scene. Only the loading
    // and the removal of the stage are left out.
    if (SceneManager::NowScene() == SCENE::LOBBY) return;
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    StageLoader::Inst()->DestroyStage();
}

// The way back runs on an object of its own, found by its name, and not on the caller's, which may
// go with its scene. Several failures can call this one after another; the first starts the
// journey and the others find it there.
void NetScenario_DailyChallenge_Play::GoToLobby() {
    constexpr const char* JOURNEY = "NetScenario_WaitingroomToLobby";
    Ref<SceneObject> object = Scene::Find(JOURNEY);
    if (object && object->Get<NetScenario_EnterRoom>()) return;  // under way already
    if (Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>())
        loop->EndPlay(PlayLoop::Music::Stops, PlayLoop::EndRequest::Later);
    if (!object) {
        object = Scene::Create(JOURNEY);
        SceneManager::Inst()->GameObject_AddScene(object);
    }
    // The callbacks are added before SetRoom sets the journey going, so that its end can't be
    // missed.
    auto& way = object->Add<NetScenario_EnterRoom>();
    way.SuccessCallback.Add(SceneManager::Inst().Get(), &ShowLobby);
    way.FailureCallback.Add(SceneManager::Inst().Get(), &CustomFunction::GotoLogo);
    way.SetRoom(0, "", ENTER_TYPE::PLAYER, false, true, GAMEMODE::NONE);
}

// ---- The stage

Routine NetScenario_DailyChallenge_Play::Play(std::shared_ptr<DailyChallengeInfo> info) {
    co_await ChooseSong(info);
    // Cleared before the list is asked for, so only an AddUser that comes after this point ends
    // the wait.
    m_player = nullptr;
    m_User->Reload();
    bool isThere = co_await Needed([this] { return m_player != nullptr; });
    if (!isThere) co_return GoToLobby();
    co_await Start();
    Launch(*info);
    // This goes with the scene that it was begun in. Until then there is no second start; and if the song's scene never
    // comes, that isn't the end.
    co_await Needed([] { return false; });
    GoToLobby();
}

Routine NetScenario_DailyChallenge_Play::ChooseSong(std::shared_ptr<DailyChallengeInfo> info) {
    GAMEMODE mode = info->Mode();
    if (!SoundManager::MusicInfoTable()->CheckMusicList(info->MusicID, mode)) {
        GiveUp(TextEnum::DailyChallenge_Error01);
        co_await Abandon();
    }
    // Cleared so that the wait below ends with this room's options and not with those of an
    // earlier one.
    m_told = nullptr;
    m_Option->ReqRoomOption();
    bool hasCome = co_await Needed([this] { return m_told != nullptr; });
    if (hasCome) {
        // A copy is changed because m_told is shared with whoever sent it, and it should go on
        // holding only what the server has said.
        GameRoomOption wish = *m_told;
        wish.m_Mode = mode;
        wish.SetMusicID(info->MusicID);
        wish.m_Stage = StageLoader::Inst()->GetRandomStage();
        // With random choice left on, the song and stage set above wouldn't be binding.
        wish.m_isRandomMusic = wish.m_isRandomStage = false;
        m_Option->ChangeOption(wish);
        // The room may first tell once more what it was created with.
        int song = info->MusicID;
        // m_told isn't cleared here, so the mode and song are compared instead. An answer with the
        // old song keeps the wait going.
        hasCome = co_await Needed([this, mode, song] { return m_told->m_Mode == mode && m_told->m_MusicID() == song; });
    }
    if (!hasCome) {
        GoToLobby();
        co_await Abandon();
    }

    auto song = SoundManager::MusicInfoTable()->GetMusicInfo(info->MusicID, mode);
    auto isDownloaded = [song] { return MyAssetBundleManager::Inst()->CheckDownloaded(song->ABInfo()); };
    if (isDownloaded()) co_return;
    // The flag is shared because the loader may report a failure after this routine, with its
    // locals, is gone.
    auto hasFailed = std::make_shared<bool>(false);
    AssetBundleLoader::Inst()->LoadAudioClip(song, nullptr, {this, [hasFailed] { *hasFailed = true; }});
    auto isOver = [isDownloaded, hasFailed] { return *hasFailed || isDownloaded(); };
    bool stays = co_await AsLongAsItTakes(isOver, TextEnum::Ingame_MSG_ChallengeExit);
    // Asked before anything else: a song that is there counts, even if a failure was reported or
    // the player wished to leave.
    if (isDownloaded()) co_return;
    // Staying without a song means that the download failed, which is told. A player who chose to
    // leave needs no message.
    stays ? GiveUp(TextEnum::Ingame_SongFailed) : GoToLobby();
    co_await Abandon();
}

// Ready, then go, and the server's start. A refusal of either counts as a try.
Routine NetScenario_DailyChallenge_Play::Start() {
    // The count and the flag are reset before Ready is sent, because the answers change them.
    m_refusals = 0;
    m_isStarting = false;
    m_Ready->Reset();
    m_Ready->Ready(true);
    bool isOver = co_await Needed([this] { return m_isStarting || m_refusals >= TRIES; });
    if (isOver && m_isStarting) co_return;
    if (isOver) UIManager::Inst()->Popup_Message(TextEnum::DailyChallenge_Error01);
    // If the wait ran out, there may be tries left. Using them up here keeps a late refusal from
    // sending another ready or go after the player has been sent away.
    m_refusals = TRIES;
    GoToLobby();
    co_await Abandon();
}

void NetScenario_DailyChallenge_Play::AddUser(const std::shared_ptr<UserInfo>& user) {
    if (user->IsPlayer()) m_player = user;
}

// Only the player's own ready leads on to go; any other event counts as a refusal. The count is
// shared with Go: after one refused ready and two refused goes it stands at 3, nothing more is
// sent, and the wait in Start ends.
void NetScenario_DailyChallenge_Play::Ready(uint32_t uid, bool isReady) {
    if (m_isStarting || m_refusals >= TRIES) return;
    if (isReady && uid == PlayerInfo::Inst()->m_UID) return m_Ready->Go();
    if (++m_refusals < TRIES) m_Ready->Ready(true);
}

void NetScenario_DailyChallenge_Play::Go(bool isSuccess) {
    // A success needs nothing here, since the start itself comes through GameStart.
    if (!isSuccess && ++m_refusals < TRIES) m_Ready->Go();
}

void NetScenario_DailyChallenge_Play::Launch(const DailyChallengeInfo& info) {
    std::shared_ptr<UserInfo> opponent = info.Opponent();
    // The shadow gets the slot number of the opponent who is handed to the starter below, so the
    // record plays in that one's place.
    ShadowPlayer::Create(info.Record, opponent->m_SlotNum).IsChallengeMode = true;
    // The stage comes from the server's last word on the room and not from the wish that was sent.
    Helper::SetGameRoomOption(info.Mode(), m_told->m_Stage, info.MusicID);
    Settings::SetInt("SingleGame", 1);
    Settings::SetInt("ShadowPlayer", 1);
    SceneManager::Inst()->IsEndIngame = false;
    auto& starter = Object().GetOrAdd<IngameStarter>();
    starter.Init({{m_player->m_UID, m_player}, {opponent->m_UID, opponent}}, true);
    starter.GameStart(info.Mode());
    // A starter that isn't launching right after GameStart has failed, so the player goes back at
    // once and not only when the wait in Play ends.
    if (!starter.IsLaunching()) GoToLobby();
}
