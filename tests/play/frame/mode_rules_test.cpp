/*
 * Checks the rules that a mode may bend in the shared play frame: showing the scene before the
 * music, ending later than the dance, and hit times. TappingLoop adds the same behaviour and a few
 * recorded times to the Classic and the Bubble loop, and the tests read these back through OfLoop.
 * ModeRulesTest swaps the row of the style's plain mode for its own while a test runs.
 */
#include <gtest/gtest.h>

#include "core/rules/game_mode.h"
#include "modes/hit_time/hit_time_loops.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/row/mode_row.h"
#include "support/song_world.h"

// ---- A mode of the plain dance that begins early, ends late and has hit times

template <class Base>
class TappingLoop : public Base {
public:
    std::vector<float> hitTimes;
    // Both are in real time since the start, not on the song's clock, and stay 0 until the moment
    // has come.
    double musicAt = 0, endedAt = 0;

protected:
    // Ends each hit time halfway: one of 4 s is given up after 2 s. Tire is called by its name, so
    // it has to be among the reflected METHODS.
    void OnHitTime(float seconds) override {
        hitTimes.push_back(seconds);
        this->CallLater("Tire", seconds / 2);
    }
    void Tire() { this->EndHitTime(0.5f); }
    void BeforeMusic() override {
        Base::BeforeMusic();
        musicAt = Time::RealSinceStart();
    }
    void EndGame() override {
        // EndGame may be called again once the play has ended. Without this check endedAt would
        // move on and a second end packet would be planned.
        if (this->m_EndGame) return;
        endedAt = Time::RealSinceStart();
        this->EndPlay(PlayLoop::Music::PlaysOn, GameLoop::EndRequest::Later);
        this->SendEndPacketIn(3);
    }
};

class TappingClassic : public TappingLoop<ClassicHitTimeLoop> {
    COMPONENT(TappingClassic)
public:
    // The template's Tire is protected and belongs to the template; this makes it a public method
    // of the class itself, for METHODS(Tire).
    void Tire() { TappingLoop::Tire(); }
};
class TappingBubble : public TappingLoop<BubbleHitTimeLoop> {
    COMPONENT(TappingBubble)
public:
    void Tire() { TappingLoop::Tire(); }
};
REFLECT(TappingClassic, ClassicHitTimeLoop, METHODS(Tire))
REFLECT(TappingBubble, BubbleHitTimeLoop, METHODS(Tire))

namespace {

using enum GAMEMODE;

// The server of the plain Classic dance expects the fever, too.
class ClassicChannel : public HitTimeChannel {
public:
    // The additional zero byte stands between the judge and the combo. The server reads by
    // position, so it can't be moved or left out.
    void SendScore(const MissionReport& report) override {
        Send(1, report.mission, report.score, uint8_t(report.judge), uint8_t(0), report.combo);
    }
};

ModeRow Tapping(ModeRow row, const char* loop) {
    row.buildUp.loop = loop;
    row.buildUp.lastPause = 0;
    row.rules.showsSceneEarly = true;
    row.channel = MakeChannel<HitTimeChannel>;
    return row;
}
ModeRow ClassicRow() {
    ModeRow row = Tapping(ModeRow::PlainClassic(), "TappingClassic");
    // Must come after Tapping, which sets the plain HitTimeChannel.
    row.channel = MakeChannel<ClassicChannel>;
    return row;
}
ModeRow BubbleRow() {
    return Tapping(ModeRow::PlainBubble(), "TappingBubble");
}

class ModeRulesTest : public testing::TestWithParam<GAMEMODE> {
protected:
    // The row is in place before the test's body builds its world, and is cleared only after that
    // world is gone.
    ModeRulesTest() { ModeRow::Use(GetParam(), IsClassic() ? ClassicRow : BubbleRow); }
    ~ModeRulesTest() override { ModeRow::Use(GetParam(), nullptr); }
    static bool IsClassic() { return GetParam() == INDIVIDUAL_CLASSIC; }
    // The two loops share no type that has the recorded times, so read has to be a generic lambda
    // that gives the same type for both.
    template <class Read>
    static auto OfLoop(Read read) {
        return IsClassic() ? read(*Scene::FindFirst<TappingClassic>()) : read(*Scene::FindFirst<TappingBubble>());
    }
};
INSTANTIATE_TEST_SUITE_P(, ModeRulesTest, testing::Values(INDIVIDUAL_CLASSIC, INDIVIDUAL_BUBBLE),
                         [](const auto& style) { return style.index == 0 ? "Classic" : "Bubble"; });

TEST_P(ModeRulesTest, ItBeginsEarlyEndsLateAndHasHitTimes) {
    SongWorld world({.mode = GetParam()}, SongWorld::Start::Later);
    world.Launch();
    ASSERT_TRUE(world.bench.StepUntil([&] { return !world.bench.Shows("LoadingScene"); }, 60));
    // The server names a start 2.5 s ahead; the music follows 2 s after that.
    double shownAt = Time::RealSinceStart();
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    EXPECT_FALSE(loop->HasStarted());
    ASSERT_TRUE(world.bench.StepUntil([&] { return loop->HasStarted(); }, 10));
    EXPECT_NEAR(OfLoop([](auto& own) { return own.musicAt; }) - shownAt, 4.5, 0.7);

    ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return loop->HasEnded(); }));
    EXPECT_GE(OfLoop([](auto& own) { return own.hitTimes.size(); }), 1u);
    EXPECT_TRUE(world.servers.Game.Received(323).empty());
    // The end and its packet are apart on purpose: nothing has been sent when the loop ends, and
    // the packet follows 3 s later, within a tenth.
    ASSERT_TRUE(world.bench.StepUntil([&] { return !world.servers.Game.Received(323).empty(); }, 5));
    EXPECT_NEAR(Time::RealSinceStart() - OfLoop([](auto& own) { return own.endedAt; }), 3, 0.1);
    world.WaitForResult();
    world.CloseResult();
}

// The clock of the lead-in runs on while the phone is away.
TEST_P(ModeRulesTest, APauseBeforeTheMusicKeepsItWithTheOthers) {
    SongWorld world({.mode = GetParam()}, SongWorld::Start::Later);
    world.Launch();
    ASSERT_TRUE(world.bench.StepUntil([&] { return !world.bench.Shows("LoadingScene"); }, 60));
    double shownAt = Time::RealSinceStart();
    Engine::SetPaused(true);
    // Longer than the lead-in of 4.5 s, so the music should have begun during the pause. Half a
    // second later the song must stand near 6 + 0.5 - 4.5 = 2 s and not at its beginning.
    Time::Advance(6);
    Engine::SetPaused(false);
    world.bench.StepSeconds(0.5);
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    ASSERT_TRUE(loop->HasStarted());
    EXPECT_NEAR(loop->PlayLength(), Time::RealSinceStart() - shownAt - 4.5, 0.7);
}

}  // namespace
