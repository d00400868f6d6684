/*
 * Starts the beat runner's games and leads back out of them. OnGotoGame checks coin and song and
 * puts one routine into m_start, which books the game through m_rooms and then opens its screen. A
 * GameAttempt lives inside that routine, so a return, a failure or a stop all pass through its
 * destructor, which undoes what was begun. Leaving runs in m_exit, and neither begins while the
 * other is at work, except that waiting for an opponent may be broken off. OnFrame notices when
 * the game's screen is gone and brings the menu back.
 */
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/lab/quavera_lab.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/menu/menu_scene_controller.h"
#include "games/ruradivove/menu/runner_rooms.h"
#include "games/ruradivove/menu/runner_visit.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/scene/scene.h"

// Nothing can be touched while a game is being started. Unless it has begun, nothing of it is left at the end, whatever
// that came by.
struct GameAttempt {
    GameAttempt(MenuSceneController& menu, RunnerScene scene) : menu(&menu), scene(scene) {
        menu.m_busy = Busy::SpinnerAndNoTouch();
    }
    // A copy would end the touch block and undo the start a second time.
    GameAttempt(const GameAttempt&) = delete;
    ~GameAttempt() {
        // The menu may have gone before its routine ends.
        if (!menu) return;
        menu->m_busy.End();
        if (!hasBegun && UIManager::Inst()) menu->NotBegun(scene);
    }

    Ref<MenuSceneController> menu;
    RunnerScene scene;
    // Set as the last step of a start, so every earlier end counts as a failure.
    bool hasBegun = false;
};

void MenuSceneController::SelectGameMode(int mode) {
    gameMode = mode;
    // Marks count from 0 and modes from 1: mode 3 lights mark 2.
    for (size_t i = 0; i < m_modeMarks.size(); ++i) m_modeMarks[i]->SetActive(int(i) + STORY == mode);
}

void MenuSceneController::OnGotoGame() {
    if (m_start.IsRunning() || m_exit.IsRunning()) return;
    // The lab sells coins. Who wants to play again may still have one that isn't counted here yet.
    if (PlayerInfo::Inst()->ArcadeCoin() < 1 && !ingameController) {
        // Without a coin and without an open game, the way leads out to the lab.
        m_exit = Leave(true);
        return;
    }
    if (!KeynoteData::Info) return UIManager::Inst()->Popup_OK(TextEnum::RuraDivove_MusicSelect);
    switch (gameMode) {
        case STORY:
            return GotoNextScene();
        case RAID:
            return GotoPortraitMode();
        case VERSUS:
            return GotoVersus();
        case VERSUS_AI:
            return GotoVersusAI();
    }
}

void MenuSceneController::GetCoins() {
    if (PlayerInfo::Inst()->ArcadeCoin() < 1) OnGotoGame();
}

void MenuSceneController::GotoNextScene() {
    // A song still on its way blocks the start: if its load fails, LoadSong clears the
    // KeynoteData::Info that PlayAlone reads.
    if (!m_load.IsRunning()) m_start = PlayAlone(RunnerScene::Ingame);
}

void MenuSceneController::GotoPortraitMode() {
    if (!m_load.IsRunning()) m_start = PlayAlone(RunnerScene::Ingame_Portrait);
}

void MenuSceneController::GotoVersusAI() {
    if (!m_load.IsRunning()) m_start = PlayAlone(RunnerScene::Ingame_VersusAI);
}

void MenuSceneController::GotoVersus() {
    if (!m_load.IsRunning()) m_start = PlayVersus();
}

// ---- Alone

Routine MenuSceneController::PlayAlone(RunnerScene scene) {
    // Has to stand before the first return, or an early end would leave nothing to undo it.
    GameAttempt attempt(*this, scene);
    if (!RuraDivoveSoundManager::Inst()->HasSong())
        co_return UIManager::Inst()->Popup_OK(TextEnum::RuraDivove_MusicSelect);
    // The count in the menu may be old. If the fetch fails the routine ends there, so the check
    // below works on a fresh number.
    co_await FetchCoins();
    if (PlayerInfo::Inst()->ArcadeCoin() <= 0) co_return UIManager::Inst()->Popup_OK(TextEnum::RuraDivove_CoinShortage);
    GAMEMODE mode = QVE_SceneManager::ModeOf(scene);
    // The order is fixed: the options are sent with the name and password that the room was
    // created with, and the start needs the song they name.
    co_await m_rooms->UseHiddenRoom(mode);
    co_await m_rooms->SetOptions(mode, KeynoteData::Info->m_ID);
    co_await m_rooms->Start();

    // No second player enters this room, so the opponent's data is filled in here, over what an
    // earlier duel may have left.
    QVE_SceneManager::EnumyName = "CPU";
    QVE_SceneManager::EnumyLevel = KeynoteData::Info->m_Level;
    QVE_SceneManager::UserSlot = 0;
    QVE_SceneManager::EnumySlot = 1;
    co_await OpenGame(scene);
    attempt.hasBegun = true;
}

// ---- Against another player

Routine MenuSceneController::PlayVersus() {
    constexpr RunnerScene SCREEN = RunnerScene::Ingame_Versus;
    GameAttempt attempt(*this, SCREEN);
    // The search comes before the old room is left. Its result stays in m_rooms, and decides below
    // between joining and opening.
    co_await m_rooms->LookForDuels();
    co_await m_rooms->LeaveForDuel();
    if (m_rooms->WaitingDuel())
        co_await JoinDuel();
    else
        co_await OpenDuel();
    co_await OpenGame(SCREEN);
    attempt.hasBegun = true;
}

Routine MenuSceneController::JoinDuel() {
    if (!co_await m_rooms->JoinDuel()) {
        co_await TellAndWait(TextEnum::Popup_Room_Error_EnterRoom);
        // Leaving runs in m_exit, so it goes on after this routine has ended. It must be started
        // before Abandon, as nothing after that is reached.
        m_exit = Leave(false);
        co_await Abandon();
    }
    co_await m_rooms->AskForSong();
    co_await TakeSongOfRoom();
    // Ready is told only when the song is loaded, because the master starts the game on it.
    m_rooms->GetReady();
    co_await m_rooms->AwaitStart();
    // The master may have changed the song in the meantime. If not, the loop ends without loading
    // anything.
    co_await TakeSongOfRoom();
}

// The master of a room that has just been opened may still be about to name it.
Routine MenuSceneController::TakeSongOfRoom() {
    // Each round asks the room again, so a change during the load brings another round. A song
    // that the list doesn't know is null, and TakeSong gives up on it.
    while (!KeynoteData::Info || KeynoteData::Info->m_ID != m_rooms->SongOfRoom())
        co_await TakeSong(m_songs->Find(m_rooms->SongOfRoom()));
}

Routine MenuSceneController::OpenDuel() {
    // The opener plays a song drawn from those shown, not the one chosen in the menu. It is loaded
    // before the room opens, so a failed load leaves no room behind for others to find.
    Song song = m_songs->PickRandomMusicData();
    co_await TakeSong(song);
    co_await m_rooms->OpenDuel();
    co_await m_rooms->SetOptions(GAMEMODE::QVE_VERSUS, song->m_ID);
    // The wait has no time limit, so touch is given back for as long as it lasts. The block
    // returns before the start.
    m_busy.End();
    ShowWaiting(true);
    co_await Until([this] { return m_rooms->IsOpponentReady(); });
    ShowWaiting(false);
    m_busy = Busy::SpinnerAndNoTouch();
    co_await m_rooms->Start();
}

Routine MenuSceneController::TakeSong(Song song) {
    if (!song) {
        UIManager::Inst()->Popup_OK(TextEnum::RuraDivove_MusicNone);
        co_await Abandon();
    }
    SetSelectMusic(song, false);
    // SetSelectMusic has put the load into m_load. It reports no result, so HasSong is asked
    // afterwards.
    co_await m_load;
    if (!RuraDivoveSoundManager::Inst()->HasSong()) co_await Abandon();
}

void MenuSceneController::ShowWaiting(bool isWaiting) {
    m_isWaiting = isWaiting;
    m_waitingSign->SetActive(isWaiting);
}

void MenuSceneController::StopWaiting() {
    // Stopping destroys the GameAttempt, which hides the sign and gives up the room. At other
    // moments of a start this does nothing.
    if (m_isWaiting) m_start.Stop();
}

// Others would find its room, and wait there for somebody who is here.
void MenuSceneController::LeaveDuelThatIsOver() {
    // Asked in every frame. The leaving itself runs in m_exit, which keeps the next frame from
    // starting it again.
    bool isBusy = m_isInGame || m_isLost || m_start.IsRunning() || m_exit.IsRunning();
    if (!isBusy && m_rooms->IsInDuel()) m_exit = LeaveDuel();
}

Routine MenuSceneController::LeaveDuel() {
    Busy busy = Busy::NoTouch();
    co_await m_rooms->LeaveRoom();
}

// ---- The game's screen

Routine MenuSceneController::OpenGame(RunnerScene scene) {
    RuraDivoveSoundManager::Inst()->PauseBGM();
    QVE_SceneManager::ChangeScene(scene);
    UITYPE screen = QVE_SceneManager::ScreenOf(scene);
    if (UIManager::Inst()->Loaded(screen)) co_return;  // it is played again

    ingameController = co_await LoadScreen<IngameSceneController>(screen, ScreenLife::Independent);
    if (!ingameController) co_await Abandon();
    // Hidden only when the game's screen is there, so a failed load never empties the menu.
    m_content->SetActive(false);
    if (scene == RunnerScene::Ingame_Versus) {
        co_await Seconds(1);
    } else {
        // The coin is paid by now, and the runners may have to be downloaded.
        auto isOver = [this] { return !ingameController || ingameController->LoadingComplete; };
        bool stays = co_await AsLongAsItTakes(isOver, TextEnum::Ingame_MSG_SingleModeExit);
        if (!stays || !ingameController) co_await Abandon();
    }
    // Comes last: OnFrame takes this flag without a screen for the end of a game.
    m_isInGame = true;
}

void MenuSceneController::NotBegun(RunnerScene scene) {
    ShowWaiting(false);
    m_rooms->GiveUpRoom();
    // A replay that fails still has its old screen, which is told to move on. Only a first start
    // is undone below.
    if (m_isInGame && ingameController) return ingameController->GotoNextScene();
    UIManager::Inst()->Remove(QVE_SceneManager::ScreenOf(scene));
    QVE_SceneManager::ChangeScene(RunnerScene::Menu);
    m_content->SetActive(true);
    m_songs->Draw();
    if (Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst(); sound && sound->HasSong())
        sound->ResumeBGM();
}

void MenuSceneController::BackFromGame() {
    // Cleared first, or OnFrame would come here again in every frame.
    m_isInGame = false;
    m_content->SetActive(true);
    m_songs->DataUpdate();
    m_songs->Draw();  // it may have been on its way
    // After the link is lost, fetching the coins could only fail.
    if (!m_isLost) RefreshMenu();
}

// ---- The way out

void MenuSceneController::GoBack() {
    // Waiting is part of m_start, so it must be asked first; the next line would swallow the step
    // back.
    if (m_isWaiting) return StopWaiting();
    if (m_start.IsRunning()) return;
    if (m_isInGame && ingameController) return ingameController->GoBack();
    if (musicRandomPanel->IsActive()) return DeactiveRandomPanel();
    OnExitScene();
}

void MenuSceneController::OnExitScene() {
    if (m_exit.IsRunning() || (m_start.IsRunning() && !m_isWaiting)) return;
    // Ends a wait for an opponent before leaving, so that its room is given up first.
    m_start.Stop();
    m_exit = Leave(false);
}

Routine MenuSceneController::Leave(bool buysCoin) {
    Busy busy = Busy::SpinnerAndNoTouch();
    co_await m_rooms->GoBack();
    Object().GetInChildren<RunnerVisit>(true)->End();
    if (Ref<QuaveraLab> lab = buysCoin ? Scene::FindFirst<QuaveraLab>() : nullptr) lab->Start(UITYPE::BEAT_RUNNER_MENU);
}

// Told once, by a popup that is the only way on: nothing that fails for want of the link may take its place.
void MenuSceneController::OnNetConnect(bool isConnected) {
    // Only the first loss passes. A connection doesn't touch the flag, because the condition ends
    // before the exchange.
    if (isConnected || std::exchange(m_isLost, true)) return;
    // Stopping m_start may already bring the scene back to the menu through NotBegun, so the scene
    // is looked at only afterwards.
    for (Routine* routine : {&m_start, &m_exit, &m_load, &m_coins}) routine->Stop();
    if (QVE_SceneManager::Scene != RunnerScene::Menu) {
        UIManager::Inst()->Remove(QVE_SceneManager::ScreenOf(QVE_SceneManager::Scene));
        RuraDivoveSoundManager::Inst()->StopSoundEffect();
        RuraDivoveSoundManager::Inst()->StopBGM();
    }
    // A link that has failed for good is told by the network itself, whose popup leads to the logo.
    if (UIManager::Inst()->IsShowing(UITYPE::POPUP_OK) && EventHub::Squence_PopupOK_HaveEvent()) return;
    auto goBack = [this] {
        m_busy = Busy::SpinnerAndNoTouch();
        CustomFunction::GotoLobby();
    };
    UIManager::Inst()->Popup_OK(TextEnum::Network_Diconnect, {this, goBack});
}
