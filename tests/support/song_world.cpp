/*
 * Takes a test player from a room into a song, through it and out again. The constructor starts
 * the game and waits until the loading screen is gone, unless it is told to stay in the room.
 * After that the dancing and waiting methods step the bench until a play length or the result is
 * reached. Steps that must succeed go through Require, which turns a timeout into a picture and an
 * exception; DanceTo and IdleTo drop the outcome, so a test has to check for itself how far the
 * song got.
 */
#include "support/song_world.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/row/missing_rows.h"
#include "play/stage/dancers/char_manager_ingame.h"

SongWorld::SongWorld(const Options& options, Start start) : RoomWorld(options) {
    if (start == Start::Later) return;
    Launch();
    WaitForSong();
}

void SongWorld::Require(bool hasHappened, const char* what) {
    if (hasHappened) return;
    bench.SavePicture("song_world");
    throw Error(fmt::format("{}: see run/song_world.png", what));
}

void SongWorld::Launch() {
    // A mode that lacks one would keep the test waiting for a game that can't come.
    if (std::vector<std::string> missing = MissingRows(); !missing.empty())
        throw Error(fmt::format("{}", fmt::join(missing, "\n")));
    Room().Start();
    Require(bench.StepUntil(SceneManager::InGameMode, 40), "the game is not launched");
}

void SongWorld::WaitForSong() {
    // InGameMode already holds when Launch returns, so the loading screen has to be gone as well.
    auto isBuilt = [this] { return SceneManager::InGameMode() && !bench.Shows("LoadingScene"); };
    Require(bench.StepUntil(isBuilt, 60), "the game's scene is not built");
}

bool SongWorld::ShowsResult() {
    // A result that is on the screen but not yet filled in counts as none, so nobody reads its
    // numbers too early.
    Ref<GameResult> result = GameResult::Shown();
    return result && result->IsFilled();
}

void SongWorld::DanceToResult(Dancer::Manner manner) {
    Require(Dancer(bench, std::move(manner)).DanceUntil(ShowsResult), "no result comes");
}

void SongWorld::WaitForResult() {
    Require(bench.StepUntil(ShowsResult, 150), "no result comes");
}

void SongWorld::CloseResult() {
    const char* button = "GAMERESULT/Content/Loading/Bar/Close";
    Require(Shows(button), "the result can't be closed");
    bench.StepSeconds(0.5);  // it slides in
    bench.Touch(button);
    WaitForWayOut();
}

void SongWorld::WaitForWayOut() {
    if (CustomFunction::IsGotoLobbyGameMode(GAMEMODE(SceneManager::GameMode())))
        Require(IsInLobby(), "the lobby doesn't come");
    else
        WaitForRoom();
}

double SongWorld::PlayLength() {
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    // With 0 for a missing loop, a wait for a positive length simply goes on until the loop is
    // there.
    return loop ? loop->PlayLength() : 0;
}

void SongWorld::DanceTo(double playLength, Dancer::Manner manner) {
    Dancer(bench, std::move(manner)).DanceUntil([playLength] { return PlayLength() >= playLength; });
}

void SongWorld::IdleTo(double playLength) {
    bench.StepUntil([playLength] { return PlayLength() >= playLength; }, 150);
}

void SongWorld::Pause(double seconds) {
    Engine::SetPaused(true);
    // The bench takes no step between pausing and resuming, so the time passes in one jump.
    Time::Advance(seconds);
    Engine::SetPaused(false);
}

void SongWorld::ExpectNothingLeft(const std::vector<std::string>& ofItsOwn) {
    EXPECT_FALSE(Scene::FindFirst<NetScenario_Ingame>() || Scene::FindFirst<GameLoop>() || CharManager_Ingame::Find());
    for (const std::string& name : ofItsOwn) EXPECT_FALSE(Scene::Find(name)) << name;
}

Local::SongGame& SongWorld::Game() {
    // The cast gives null both for a room without a game and for a game of another kind; either
    // one throws.
    auto game = std::dynamic_pointer_cast<Local::SongGame>(Room().game);
    if (!game) throw Error("no song is running");
    return *game;
}

void SwitchOffTheShow(RoomWorld&) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_OnCamera = player.m_OnBackground = player.m_OnEffect = false;
}
