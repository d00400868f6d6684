/*
 * Tests the loading screen: which background it shows, how it counts, and that a slow or failing
 * content server doesn't hold the player up. The tests put rows and news into the static tables of
 * `BinaryDataReader`, let the server misbehave where needed, and then switch the screen on and off
 * through `UIManager`. Results are read from the widgets, and backgrounds are told apart by one
 * pixel, as each test picture has a colour of its own.
 */
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/screens/loading_process.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "data/tables/binary_data_reader.h"
#include "net/request/net_loading.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "social/ranking/ranking_manager.h"
#include "support/game_bench.h"

class LoadingScreenTest : public testing::Test {
protected:
    // Static, because it is called to construct `world`, before the fixture itself is complete.
    static GameBench::Options Pictures() {
        GameBench::Options options;
        options.pictures = {{"news1", Color::Hex(0xFF0000FF)},
                            {"liar", Color::Hex(0x00FF00FF)},
                            {"bubble", Color::Hex(0x0000FFFF)},
                            {"classic", Color::Hex(0xFFFF00FF)}};
        return options;
    }
    // The key is the current number of rows, so rows are numbered 0, 1, 2 in the order they are
    // added. That order matters: of several rows that fit, the last one is shown.
    void AddRow(BGType mode, const std::string& picture, GAMEMODE condition = GAMEMODE::NONE) {
        auto row = std::make_shared<BGTextureInfo>();
        row->mode = mode;
        row->condition = condition;
        row->assetname = picture;
        row->path = world.Picture(picture)->Path;
        auto& rows = BinaryDataReader::dicBGTextureInfo;
        rows[int(rows.size())] = row;
    }
    void AddNews(const std::string& picture) {
        BinaryDataReader::listNoticeLarge.push_back(
            std::make_shared<ABInfo_Notice>(picture, 1, world.Picture(picture)->Path, "", 0));
    }
    // The first `Loading(true)` also deals with the news picture, so this waits until that is
    // settled, whether the picture came or not. News must be added before it. The tests call it
    // first to get this wait out of the way of what they measure.
    LoadingProcess& First() {
        ui.Loading(true);
        bench.StepUntil([&] { return ui.LoadingProgress() && ui.LoadingProgress()->CompleteNoticeTexture(); });
        return *ui.LoadingProgress();
    }
    void Show(BGType background) {
        ui.SetLoadingBg(background);
        ui.Loading(true);
        bench.StepUntil([&] { return !ui.IsTextureLoading(); });
    }
    // Without a texture this gives `Hex(0)`, which none of the test pictures has, so a missing
    // background can't pass for one of them.
    Color Background() {
        auto texture = bench.Get<TextureWidget>("LoadingScene/Background").MainTexture();
        return texture ? texture->Read().Get(1, 1) : Color::Hex(0);
    }
    // A digit that isn't needed is transparent and is skipped, so 7 reads as "7" and not as "007".
    // The figure is the last character of the sprite's name.
    std::string Digits() {
        std::string digits;
        for (const char* name : {"LoadingScene/Hundreds", "LoadingScene/Tens", "LoadingScene/Units"}) {
            Sprite& digit = bench.Get<Sprite>(name);
            if (digit.Alpha() > 0) digits += digit.SpriteName().back();
        }
        return digits;
    }

    // The order counts: `bench` refers into `world`, and the manager is fetched only once the
    // world stands.
    GameBench world{Pictures()};
    Bench& bench = world.bench;
    UIManager& ui = *UIManager::Inst();
};

TEST_F(LoadingScreenTest, ASilentContentServerHoldsNoSceneChangeForItsBackground) {
    First();
    AddRow(BGType::Liar, "liar");
    world.server.Misbehave("/liar", {.isSilent = true});
    ui.SetLoadingBg(BGType::Liar);
    ui.Loading(true);
    bench.Step(5);
    EXPECT_TRUE(NetLoading::m_isNowLoading) << "something moves";
    // The silent server never answers, so the wait can only end because the screen gives the
    // picture up. The screen itself stays.
    EXPECT_TRUE(bench.StepUntil([&] { return !ui.IsTextureLoading(); }, 6));
    EXPECT_TRUE(bench.Shows("LoadingScene"));
}

TEST_F(LoadingScreenTest, ThePlainFaceCountsInDigits) {
    AddNews("news1");
    First();
    EXPECT_TRUE(TouchCtrl::EnableUI());
    EXPECT_EQ(Background(), Color::Hex(0xFF0000FF));
    struct {
        int steps, all;
        std::string digits;
    } cases[] = {{0, 20, "0"}, {5, 20, "25"}, {3, 3, "100"}, {1, 14, "7"}};
    // Each `SetProgressCount` starts the count anew, otherwise 1 of 14 couldn't follow 3 of 3. It
    // is 7.14 percent, shown as 7.
    for (const auto& [steps, all, digits] : cases) {
        ui.SetProgressCount(all);
        ui.IncreaseProgress(steps);
        EXPECT_EQ(Digits(), digits);
    }
    ui.SetProgressCount(3);
    ui.IncreaseProgress(3);
    ui.IncreaseProgress();  // one too many
    EXPECT_EQ(Digits(), "100");
}

TEST_F(LoadingScreenTest, AGameShowsItsPictureAndATip) {
    AddRow(BGType::Liar, "news1");
    AddRow(BGType::Liar, "liar");
    First();
    Show(BGType::Liar);
    EXPECT_EQ(Background(), Color::Hex(0x00FF00FF)) << "the last row counts";
    ui.SetProgressCount(20);
    ui.IncreaseProgress(5);
    EXPECT_FLOAT_EQ(bench.Get<ProgressBar>("LoadingScene/Bar").Value(), 0.25f);
    EXPECT_TRUE(bench.Shows("테스트 메시지1") || bench.Shows("메시지 테스트2") || bench.Shows("3 테스트 메시지"));
    bench.Look("core/screens/loading_game");
    ui.Loading(false);
    EXPECT_FALSE(bench.Shows("LoadingScene"));
}

TEST_F(LoadingScreenTest, TheRankingRoomsPictureFollowsTheMode) {
    // The bubble row comes last and would win by order alone, so yellow proves that the row's
    // condition is compared with `RankingMode`.
    AddRow(BGType::RankingMatch_Room, "classic", GAMEMODE::RANK_CLASSIC);
    AddRow(BGType::RankingMatch_Room, "bubble", GAMEMODE::RANK_BUBBLE);
    First();
    Scene::Create("Rankings").Add<RankingManager>();
    PlayerInfo::Inst()->RankingMode = GAMEMODE::RANK_CLASSIC;
    Show(BGType::RankingMatch_Room);
    EXPECT_EQ(Background(), Color::Hex(0xFFFF00FF));
    EXPECT_TRUE(bench.Shows("RankingMatchRoomLoading"));
    bench.Look("core/screens/loading_ranking_room");
    ui.Loading(false);
    bench.Step();
    EXPECT_FALSE(bench.Shows("RankingMatchRoomLoading"));
}

TEST_F(LoadingScreenTest, ALatePictureDoesntBringTheScreenBack) {
    AddRow(BGType::Liar, "liar");
    First();
    ui.Loading(false);
    world.server.Misbehave("/liar", {.seconds = 0.3});
    ui.SetLoadingBg(BGType::Liar);
    ui.Loading(true);
    EXPECT_TRUE(ui.IsTextureLoading());
    ui.SetLoadingBg(BGType::Standard);
    ui.Loading(false);
    EXPECT_FALSE(ui.IsTextureLoading());
    // The picture arrives after 0.3 seconds, when the screen is already off, and must not switch
    // it on again.
    bench.StepSeconds(0.6);
    EXPECT_FALSE(bench.Shows("LoadingScene"));
}

TEST_F(LoadingScreenTest, NewsThatCantBeHadHoldNobodyUp) {
    AddNews("news1");
    world.server.Misbehave("/news1", {.status = 404});
    bench.ExpectError("can't be had");
    First();
    EXPECT_TRUE(TouchCtrl::EnableUI());
    EXPECT_TRUE(bench.Shows("LoadingScene"));
}

TEST_F(LoadingScreenTest, NewsThatComeLateAreForTheNextTime) {
    AddNews("news1");
    world.server.Misbehave("/news1", {.seconds = 8});
    double start = Time::RealSinceStart();
    First();
    // The screen waits about 5 seconds for news that takes 8.
    EXPECT_NEAR(Time::RealSinceStart() - start, 5, 0.5);
    EXPECT_TRUE(TouchCtrl::EnableUI());
    EXPECT_TRUE(bench.Shows("LoadingScene"));
    // By now about 11 seconds have passed, so the picture has arrived and the next loading screen
    // can use it.
    bench.StepSeconds(6);
    ui.Loading(false);
    Show(BGType::Standard);
    EXPECT_EQ(Background(), Color::Hex(0xFF0000FF));
}
