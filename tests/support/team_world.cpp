#include "support/team_world.h"

#include "avatar/model/player_info.h"
#include "core/stage/stage_loader.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/rooms/rooms.h"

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

void TeamWorld::Pause(double seconds) {
    Engine::SetPaused(true);
    Time::Advance(seconds);
    Engine::SetPaused(false);
}

void TeamWorld::TeamLeaves(uint8_t team) {
    std::vector<GameAccount*> leavers;
    for (Local::Member& member : Room().members)
        if (member.IsComputer() && member.role == Local::Role::Player && member.team == team)
            leavers.push_back(&member.account);
    for (GameAccount* account : leavers) servers.Get<Local::Rooms>().Leave(*account);
}

Ref<CharCtrl_TS> TeamWorld::DancerIn(int slot) const {
    return CharManager_Ingame::Find()->GetCharCtrl(slot).As<CharCtrl_TS>();
}

void TeamWorld::DanceWithoutTheShow(const std::string& picture, const std::vector<std::string>& meant) {
    DanceTo(20);
    EXPECT_FALSE(StageLoader::Inst()->m_Obj);
    bench.Look(picture, meant);
    DanceToResult();
    CloseResult();
}

void SwitchOffTheShow(RoomWorld&) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_OnCamera = player.m_OnBackground = player.m_OnEffect = false;
}
