/*
 * Checks the ghost one dances against and the display that tells how far one is ahead or behind.
 * The first test feeds ShadowPlayer a short record and reads its reports as events, without a
 * song. The next two drive the SoloRank display alone and read sprites and brightness. The last
 * one plays whole songs in both styles: first against the best dancer's record, then against one's
 * own, and at last looks for the new record in the rankings.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "server/ranking/regulars.h"
#include "social/challenge/shadow_player.h"
#include "social/challenge/solo_rank.h"
#include "social/ranking/play_data.h"
#include "support/achievement_log.h"
#include "support/game_bench.h"
#include "support/heard.h"
#include "support/song_world.h"

namespace {

using enum MISSION_JUDGE;

// A hidden part gives an empty name, so a sprite that is set but not shown can't pass for a
// visible one. The display has to be loaded already.
std::string SpriteOf(const std::string& path) {
    Ref<SceneObject> part = UIManager::Inst()->UIObj(UITYPE::SOLO_RANK)->FindChild("Gap/" + path);
    return part->IsActive() ? part->Get<Sprite>()->SpriteName() : "";
}

// As the player reads it, such as "-1,234".
std::string ShownGap() {
    // Sorted by x, so the order of the children doesn't matter. Two visible signs at the same x
    // would leave only one of them.
    std::map<float, std::string> fromLeft;
    for (Ref<SceneObject> part : UIManager::Inst()->UIObj(UITYPE::SOLO_RANK)->FindChild("Gap/Score")->Children()) {
        if (!part->IsActive()) continue;
        // The name without its first 13 letters is the sign: "solorank_num_7" gives "7", and
        // "solorank_num_k" the comma. A shorter name would throw, so every visible child must be
        // such a sign.
        std::string name = part->Get<Sprite>()->SpriteName().substr(std::string("solorank_num_").size());
        fromLeft[part->LocalPosition().x] = name == "k" ? "," : name == "plus" ? "+" : name == "minus" ? "-" : name;
    }
    std::string text;
    for (const auto& [x, letter] : fromLeft) text += letter;
    return text;
}

TEST(Ghost, RepeatsItsRecordReportByReport) {
    GameBench world;
    Heard reports(EventHub::OnRecvScore);
    // Expects the answer within the call, for no frame is stepped in between. If the ghost kept
    // silent, Last would still hold the report before; the mission numbers change from call to
    // call, so that would be noticed.
    auto told = [&](uint32_t mission, uint32_t score) {
        EventHub::ReqShadowPlayerScore(mission, score);
        auto [number, total, slot, judge, fever, combo] = reports.Last();
        return std::tuple(number, total, slot, judge, fever, combo);
    };
    ShadowPlayer& ghost = Scene::Create("ShadowPlayer").Add<ShadowPlayer>();
    ghost.Slot = 3;
    auto record = std::make_shared<PlayData>(PlayData{.IsTopRecord = true});
    record->PlayDataArray = {{.Score = 100, .Judge = WOW, .Combo = 4, .Fever = 2},
                             {.Score = 250, .Judge = BAD, .Fever = 5}};
    ghost.SetData(record);
    EXPECT_EQ(Settings::GetInt("TopPlayer"), 1);
    // The entries follow one another whatever the mission number is: mission 1 gets the first
    // entry with 100, mission 0 the second with 250. The score that is handed over doesn't show in
    // the report.
    EXPECT_EQ(told(1, 90), std::tuple(1, 100, 3, WOW, 2, 4));
    EXPECT_EQ(told(0, 95), std::tuple(0, 250, 3, BAD, 5, 0));
    // Past the end the total and the fever stay at their last values, while the judgement is a
    // miss and the combo zero.
    EXPECT_EQ(told(2, 400), std::tuple(2, 250, 3, MISS, 5, 0)) << "the record is over";

    // A new record starts from nothing: the 250 of the last one is forgotten, and the setting for
    // a top record goes back to 0.
    ghost.SetData(std::make_shared<PlayData>());
    EXPECT_EQ(Settings::GetInt("TopPlayer"), 0);
    EXPECT_EQ(told(3, 400), std::tuple(3, 0, 3, MISS, 0, 0)) << "there is no record";

    Settings::SetInt("ShadowPlayer", 1);
    EventHub::RecvIngameQuit();
    // The setting and the object are looked at only after a frame, in which the ghost goes away.
    world.bench.Step();
    EXPECT_EQ(Settings::GetInt("ShadowPlayer"), 0);
    EXPECT_FALSE(Scene::Find("ShadowPlayer"));
}

TEST(SoloRankDisplay, ShowsTheGapWithItsSignAndSeparators) {
    GameBench world;
    Bench& bench = world.bench;
    UIManager::Inst()->CreateUI(UITYPE::SOLO_RANK);
    ASSERT_TRUE(world.WaitFor(UITYPE::SOLO_RANK));
    bench.Step();
    EXPECT_EQ(ShownGap(), "0");
    EXPECT_EQ(SpriteOf("Plate"), "solorank_notice_normal");
    // 999 is the last number without a comma and 1000 the first with one; the longest case needs
    // two. Zero was checked above, as it has neither a sign nor the plate of a winner or loser.
    for (auto [gap, text] : {std::pair(-7, "-7"), {999, "+999"}, {1000, "+1,000"}, {-1234567, "-1,234,567"}}) {
        SoloRank::Find()->SetScore(gap);
        EXPECT_EQ(ShownGap(), text);
        EXPECT_EQ(SpriteOf("Plate"), gap < 0 ? "solorank_notice_lose" : "solorank_notice_win");
        bench.Look(fmt::format("social/challenge/gap_{}", gap));
    }
}

TEST(SoloRankDisplay, ShinesForTwoSecondsAfterTheLastChange) {
    GameBench world;
    Bench& bench = world.bench;
    UIManager::Inst()->CreateUI(UITYPE::SOLO_RANK);
    ASSERT_TRUE(world.WaitFor(UITYPE::SOLO_RANK));
    Ref<Sprite> glow = UIManager::Inst()->UIObj(UITYPE::SOLO_RANK)->FindChild("Gap/Glow")->Get<Sprite>();
    // Steps 60 frames for each second and returns the greatest brightness seen on the way, so a
    // glow that comes and goes in between isn't missed.
    auto brightest = [&](double seconds) {
        float alpha = 0;
        for (int frame = 0; frame < seconds * 60; ++frame) bench.Step(), alpha = std::max(alpha, glow->Alpha());
        return alpha;
    };
    brightest(1);
    SoloRank::Find()->SetScore(5);
    // Counted from the change: full brightness is reached within 1.5 s, and something is still
    // seen up to 1.9 s. The stretch to 2.1 s is left out, as the glow may end a frame sooner or
    // later, and from there to 3.1 s it has to be dark.
    EXPECT_EQ(brightest(1.5), 1);
    EXPECT_GT(brightest(0.4), 0);
    brightest(0.2);
    EXPECT_EQ(brightest(1), 0);
}

// ---- Alone in a room

class GhostWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == GAMEMODE::INDIVIDUAL_CLASSIC; }
    static std::string Picture(const char* name) {
        return fmt::format("social/challenge/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
INSTANTIATE_TEST_SUITE_P(, GhostWalk, testing::Values(GAMEMODE::INDIVIDUAL_CLASSIC, GAMEMODE::INDIVIDUAL_BUBBLE),
                         [](const auto& style) { return style.index == 0 ? "Classic" : "Bubble"; });

TEST_P(GhostWalk, FirstTheTopRecordThenOnesOwnBestWithTheGapShown) {
    constexpr uint32_t SHORT_SONG = 4;
    SongWorld::Options options{.mode = GetParam()};
    options.choose = [](Local::RoomOptions& room) { room.song = SHORT_SONG; };
    options.player.prepare = [](LobbyWorld& world) { world.servers.Get<Local::Regulars>().MoveIn(); };
    // Stops short of the song, because danceHalf touches the start button itself, both times.
    SongWorld world(options, SongWorld::Start::Later);
    world.servers.Habits.answersAsKindOne = true;
    Bench& bench = world.bench;
    AchievementLog& achievements = AchievementLog::Use();
    auto style = IsClassic() ? Local::Style::Classic : Local::Style::Bubble;
    // Taken without a test for null: it relies on the dancers that moved in while the world was
    // prepared.
    GameAccount& champion = *Local::Career::TopDancer(world.servers, style, SHORT_SONG);
    uint32_t top = Local::Career::BestScore(world.servers, champion, style, SHORT_SONG);

    // Note numbers that 4 divides, such as 0, 4 and 8, get no value; all others are off by 0.08.
    // As nothing is left to chance, the same manner gives the same score again, which the second
    // song needs.
    Dancer::Manner clumsy{.errorOf = [](int note) { return note % 4 ? std::optional(0.08) : std::nullopt; }};
    auto danceHalf = [&] {
        world.Touch("START_BUTTON/Start");
        world.WaitForSong();
        // Stops in the middle of the song, while the gap is still shown. DanceToResult then goes
        // on from there.
        Dancer(bench, clumsy).DanceUntil([] { return Scene::FindFirst<PlayLoop>()->PlayLength() > 30; });
    };
    danceHalf();
    bench.Look(Picture("top_record"), {"NameTag"});
    EXPECT_EQ(SpriteOf("Opponent"), "solorank_start_topplayer");
    EXPECT_EQ(SpriteOf("Plate"), "solorank_notice_lose");
    world.DanceToResult(clumsy);
    uint32_t own = Local::Career::BestScore(world.servers, world.Account(), style, SHORT_SONG);
    // What follows makes sense only if the own score is above zero, so that there is a record, and
    // well below the top one, so that the two can be told apart.
    ASSERT_LT(own, 0.9 * top);
    ASSERT_GT(own, 0u);
    bench.Look(Picture("result"));
    EXPECT_FALSE(SoloRank::Find() || Scene::Find("ShadowPlayer"));
    world.CloseResult();

    // The same clumsy dance against one's own record has to keep level with it, so the gap is
    // exactly zero.
    danceHalf();
    EXPECT_EQ(SpriteOf("Opponent"), "solorank_start_mybest");
    EXPECT_EQ(ShownGap(), "0") << "the same dance again";
    // Dances the rest without the clumsy manner and so beats the first score.
    world.DanceToResult();
    uint32_t best = Local::Career::BestScore(world.servers, world.Account(), style, SHORT_SONG);
    EXPECT_GT(best, own);
    // One for both songs together, not one for each.
    EXPECT_EQ(achievements.reported.size(), 1u);
    world.CloseResult();

    world.Touch("MoreMenuButton");
    world.Touch("RankingButton");
    ASSERT_TRUE(world.Shows("RANKING_LIST/Window/Tabs"));
    bench.StepSeconds(1.5);
    world.Touch(IsClassic() ? "RANKING_LIST/Window/Tabs/Classic" : "RANKING_LIST/Window/Tabs/Bubble");
    world.Touch("RANKING_LIST/Window/Filter/Search");
    // Searches by the title in the mode that is played, as the player would type it. The record is
    // looked for with its separators, for so the list writes it.
    bench.Type(SoundManager::MusicInfoTable()->GetMusicInfo(SHORT_SONG, GetParam())->Title());
    bench.PressKey(Key::Return);
    EXPECT_TRUE(world.Shows(Culture::Grouped(int64_t(best)), 10));
    bench.Look(Picture("new_record"));
}

}  // namespace
