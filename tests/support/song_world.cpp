#include "support/song_world.h"

#include "app/scene_manager.h"
#include "play/result/game_result.h"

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
    Room().Start();
    Require(bench.StepUntil(SceneManager::InGameMode, 40), "the game is not launched");
}

void SongWorld::WaitForSong() {
    auto isBuilt = [this] { return SceneManager::InGameMode() && !bench.Shows("LoadingScene"); };
    Require(bench.StepUntil(isBuilt, 60), "the game's scene is not built");
}

bool SongWorld::ShowsResult() {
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
    WaitForRoom();
}

Local::SongGame& SongWorld::Game() {
    auto game = std::dynamic_pointer_cast<Local::SongGame>(Room().game);
    if (!game) throw Error("no song is running");
    return *game;
}
