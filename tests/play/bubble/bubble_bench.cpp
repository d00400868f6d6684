/*
 * Drives a BubbleManager through a chart on a test bench and taps it at chosen places and times.
 * Start parses the chart into the shared KeyNoteInfo, readies the music and the UI and adds the
 * loop to the scene. StepTo, and TapAt through it, use the loop that Start leaves behind, so Start
 * comes first. Pixel turns places of the field into screen points, and Shown reads back what can
 * be seen.
 */
#include "bubble_bench.h"

#include <gtest/gtest.h>

#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "platform/render/camera.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/bubble/chart/key_note_info.h"

REFLECT(WatchedBubbleLoop, BubbleManager)

void WatchedBubbleLoop::ReportMission(const MissionReport& report) {
    reports.push_back(report);
    reportTimes.push_back(CurrentTime());
}

BubbleBench::BubbleBench(Bench::Options screen) : LoopBench(GAMEMODE::INDIVIDUAL_BUBBLE, screen) {}

WatchedBubbleLoop& BubbleBench::Start(const std::vector<uint8_t>& chart) {
    EXPECT_EQ(KeyNoteInfo::Inst().Parse(chart, SyncManager::SoundDelay()), 1);
    SoundManager::Inst()->SetBGM(SoundManager::MusicInfoTable()->GetMusicInfo(SONG, GAMEMODE::INDIVIDUAL_BUBBLE));
    bench.StepUntil([] { return SoundManager::Inst()->IsReadyToPlay(); });
    Load({UITYPE::WOW_EFFECT1, UITYPE::BUBBLE_UI, UITYPE::ICE_EFFECT1});
    loop = bench.Find("Bubble Manager").Add<WatchedBubbleLoop>();
    loop->SetParticles(UIManager::Inst()->UIObj(UITYPE::ICE_EFFECT1));
    loop->ReadyBubbleMode(nullptr, nullptr, nullptr, GAMEMODE::INDIVIDUAL_BUBBLE);
    loop->StartBubbleMode();
    return *loop;
}

void BubbleBench::StepTo(double time) {
    // Stops one frame of 1/60 s short of the time: for 4 s once PlayLength has reached about
    // 3.982, so that the next frame is the one that gets to 4. The 0.001 absorbs rounding.
    bench.StepUntil([&] { return loop->PlayLength() + 1.0 / 60 >= time - 0.001; }, 200);
}

glm::vec2 BubbleBench::Pixel(glm::vec2 place) {
    SceneObject& field = bench.Find("Bubble Manager");
    return field.GetInParents<Panel>()->GetCamera()->WorldToScreen(field.ToWorld({place, 0}));
}

void BubbleBench::TapAt(double time, glm::vec2 place) {
    StepTo(time);
    bench.Press(Pixel(place));
    bench.Release(Pixel(place));
}

std::vector<std::string> BubbleBench::Shown(std::string_view prefix) {
    std::vector<std::string> names;
    for (Ref<Sprite> sprite : Scene::FindAll<Sprite>())
        if (sprite->SpriteName().starts_with(prefix) && sprite->FinalAlpha() > 0 &&
            sprite->Object().WorldScale().x != 0)
            names.push_back(sprite->SpriteName());
    std::ranges::sort(names);
    return names;
}
