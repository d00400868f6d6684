#include "support/team_world.h"

#include "platform/scene/scene.h"
#include "play/loop/play_loop.h"

static SongWorld::Options WithShortSong(SongWorld::Options options) {
    constexpr uint32_t SHORT_SONG = 4;
    auto chosen = options.choose;
    options.choose = [chosen](Local::RoomOptions& room) {
        room.song = SHORT_SONG;
        if (chosen) chosen(room);
    };
    return options;
}

TeamWorld::TeamWorld(Options options, Start start) : SongWorld(WithShortSong(std::move(options)), start) {}

double TeamWorld::PlayLength() {
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    return loop ? loop->PlayLength() : 0;
}

void TeamWorld::DanceTo(double playLength, Dancer::Manner manner) {
    Dancer(bench, std::move(manner)).DanceUntil([playLength] { return PlayLength() >= playLength; });
}

void TeamWorld::IdleTo(double playLength) {
    bench.StepUntil([playLength] { return PlayLength() >= playLength; }, 150);
}
