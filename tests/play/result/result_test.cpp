/*
 * Opens the result screen over a lobby and reads back what it shows in various modes. Open
 * replaces an earlier screen and sets the mode, Setting hands over rows and tally, Settle lets the
 * waiting and the animations run out, and the At helpers read labels, sprites and digits by their
 * path under Content. Checks placed before Settle look at the screen while it may still be busy,
 * so their order matters. Some tests try single rules or the score-gain label without the whole
 * screen.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/device/settings.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "play/result/game_result.h"
#include "play/result/result_bar.h"
#include "play/result/result_judge_gauge.h"
#include "play/result/score_slot.h"
#include "play/result/sprite_tweens.h"
#include "support/heard.h"
#include "support/lobby_world.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
// Eight judgements in all, which makes the first grade 5/8 = 62.5% and the fifth 1/8 = 12.5%; both
// lie on an exact half and so pin the rounding.
constexpr PlayTally FAIR_TALLY{{5, 2, 0, 0, 1}, 30};
const std::string TROPHY = "result_rank_board_tag_trophy";

std::shared_ptr<ResultSlot> RowOf(std::string name, int rank, uint32_t score, TEAM team = TEAM::NONE) {
    auto row = std::make_shared<ResultSlot>();
    // Compared here because the next line moves the name away.
    row->IsPlayer = name == "Luna";
    row->Name = std::move(name);
    row->Rank = rank;
    row->Score = score;
    row->Level = 1;
    // Better ranks earn more: rank 1 gives 300 experience and 1200 beat, rank 3 gives 200 and 800.
    row->Exp = 50 * (7 - rank);
    row->Beat = 200 * (7 - rank);
    row->Team = team;
    return row;
}

// The screen alone, over the lobby.
class ResultScreen : public testing::Test {
protected:
    GameResult& Open(GAMEMODE mode) {
        UIManager::Inst()->Remove(UITYPE::GAMERESULT);
        // The old screen gets a step to go; if it were still there, the wait below could end at
        // once with the wrong one.
        world.bench.Step();
        Settings::SetInt("GameMode", int(mode));
        Settings::SetInt("MusicID", 4);
        Settings::SetInt("MusicID_Bubble", 4);
        UIManager::Inst()->CreateUI(UITYPE::GAMERESULT);
        world.bench.StepUntil([] { return bool(GameResult::Shown()); });
        screen = GameResult::Shown();
        screen->SetMode(mode);
        world.bench.StepUntil([this] { return screen->IsActive(); });
        return *screen;
    }
    void Settle() {
        world.bench.StepUntil([this] { return !screen->m_Wait(); }, 20);
        world.bench.StepSeconds(3);
    }

    SceneObject& At(const std::string& path) { return *screen->Object().FindChild("Content/" + path); }
    std::string TextAt(const std::string& path) { return At(path).Get<Label>()->Text(); }
    std::string SpriteAt(const std::string& path) {
        Ref<Sprite> sprite = At(path).Get<Sprite>();
        // Empty text means that nothing can be seen: a disabled sprite and one faded to alpha 0
        // count the same as one without a name.
        return sprite->IsEnabled() && sprite->Alpha() > 0 ? sprite->SpriteName() : "";
    }
    float AlphaAt(const std::string& path) { return At(path).Get<UiArea>()->Alpha(); }
    // The digits as they stand from left to right.
    std::string DigitsAt(const std::string& path) {
        // Keyed by x, so the map puts the digits in reading order whatever order the children come
        // in; two sprites at the same x would leave one character.
        std::map<float, char> shown;
        for (Ref<Sprite> sprite : At(path).GetAllInChildren<Sprite>()) {
            const std::string& name = sprite->SpriteName();
            if (!sprite->IsEnabled() || name.empty()) continue;
            // The character comes from the sprite's name: an ending _k is the thousands comma, an
            // ending minus the sign, and another name gives its last character, the digit.
            shown[sprite->Object().LocalPosition().x] = name.ends_with("_k")      ? ','
                                                        : name.ends_with("minus") ? '-'
                                                                                  : name.back();
        }
        std::string text;
        for (auto [x, digit] : shown) text += digit;
        return text;
    }
    // Each row's name, with a star for the trophy and an A for the ace.
    std::vector<std::string> Rows() {
        std::vector<std::string> rows;
        for (int i = 0; i < 6; ++i) {
            std::string row = fmt::format("Row{}/", i), name = TextAt(row + "Nickname");
            // Drops the level in front: "Lv.1  Pip" becomes "Pip". Without a space rfind gives
            // npos, and npos + 1 wraps to 0, so the whole name stays.
            rows.push_back(name.substr(name.empty() ? 0 : name.rfind(' ') + 1) +
                           (SpriteAt(row + "Rank") == TROPHY ? "*" : "") + (SpriteAt(row + "Ace").empty() ? "" : "A"));
        }
        return rows;
    }

    LobbyWorld world;
    Ref<GameResult> screen;
};

TEST_F(ResultScreen, ShowsEverybodysRowAndThePlayersOwnDance) {
    ResultRows rows{RowOf("Luna", 1, 1234567), RowOf("Pip", 1, 1000), RowOf("Momo", 3, 999), RowOf("Rex", 4, 0)};
    rows[0]->Exp = 110;
    rows[0]->MagicGauge = 250;
    for (int bit : {1, 2, 4, 12}) rows[0]->Flag[bit] = true;
    for (int bit = 3; bit < 15; ++bit) rows[1]->Flag[bit] = true;
    Open(INDIVIDUAL_CLASSIC).Setting(rows, FAIR_TALLY);
    EXPECT_TRUE(screen->m_Wait());
    Settle();
    world.bench.Look("play/result/individual");

    EXPECT_THAT(Rows(), ElementsAre("Luna*", "Pip*", "Momo", "Rex", "", ""));
    EXPECT_EQ(DigitsAt("Player/Score"), "1,234,567");
    EXPECT_EQ(DigitsAt("Row1/Score"), "1,000");
    EXPECT_EQ(DigitsAt("Row2/Score"), "999");
    EXPECT_EQ(DigitsAt("Row3/Score"), "0");
    EXPECT_EQ(TextAt("Row1/Beat"), "1,200");
    EXPECT_EQ(TextAt("Player/Nickname"), "Lv. 1 Luna");
    EXPECT_EQ(TextAt("Player/Exp/Now") + "/" + TextAt("Player/Exp/Next"), "110/240");
    // The gauge counts in thousandths: 250 fills a quarter.
    EXPECT_FLOAT_EQ(At("Player/Magic").Get<ProgressBar>()->Value(), 0.25f);
    EXPECT_EQ(TextAt("Player/Grades/First/Text"), "62%");  // 62.5, to the even side
    EXPECT_EQ(TextAt("Player/Grades/Fifth/Text"), "12%");
    EXPECT_FLOAT_EQ(At("Player/Grades/First").Get<ProgressBar>()->Value(), 0.625f);
    EXPECT_EQ(SpriteAt("Player/RecordTag"), "result_score_graph_tag_top");
    EXPECT_EQ(SpriteAt("Player/Bonus/Exp"), "result_stag_01exp_on");
    EXPECT_EQ(SpriteAt("Player/Bonus/Beat"), "result_stag_02beat");
    EXPECT_EQ(SpriteAt("Row0/Badge/Premium"), "result_badge7");
    EXPECT_EQ(SpriteAt("Row0/Badge/Magic"), "");
    EXPECT_EQ(At("Player/Records/Star2/Full").LocalScale(), glm::vec3(1));
    EXPECT_TRUE(PlayerInfo::Inst()->isGameWin);
}

TEST_F(ResultScreen, EvenALittleExperienceClimbsInTwentySteps) {
    auto row = RowOf("Luna", 1, 1000);
    row->Exp = 10;
    Open(INDIVIDUAL_CLASSIC).Setting({row}, FAIR_TALLY);
    std::vector<std::string> shown;
    world.bench.StepUntil([&] {
        std::string now = TextAt("Player/Exp/Now");
        // Notes a number only when it changes. Ten points in twenty steps is half a point a step,
        // and 0.5, 1, 1.5, 2, 2.5 read 0, 1, 2, 2, 2, so no more than eleven different numbers
        // from 0 to 10 can turn up.
        if (shown.empty() || shown.back() != now) shown.push_back(now);
        return now == "10";
    });
    EXPECT_GE(shown.size(), 10u);  // halves are rounded to the even side
}

TEST_F(ResultScreen, CelebratesTheLevelThenThePrizeThenLetsThePlayerGo) {
    auto row = RowOf("Luna", 2, 40000);
    // 300 experience against the 240 that level 1 asks for: the level goes up and 60 remain, out
    // of 390 for the next.
    row->ItemType = 51, row->ItemID = 2, row->Exp = 300;
    for (int bit : {0, 3, 13}) row->Flag[bit] = true;
    PlayerInfo::Inst()->m_Level = 2;
    Heard messages(EventHub::OnSystemMessage);
    Open(INDIVIDUAL_BUBBLE).Setting({RowOf("Pip", 1, 50000), row}, {{9, 1, 0, 0, 0}, 10});

    world.bench.StepSeconds(1.5);
    world.bench.Look("play/result/level_up");
    EXPECT_EQ(SpriteAt("LevelUp/Digit0"), "result_recieve_levelup_num2");
    EXPECT_EQ(SpriteAt("LevelUp/Digit1"), "");
    EXPECT_EQ(TextAt("Player/Nickname"), "Lv. 2. Luna");
    EXPECT_EQ(TextAt("Player/Exp/Now") + "/" + TextAt("Player/Exp/Next"), "60/390");
    // The prize stays hidden while the level is celebrated; the wait below ends when it is fully
    // in, and by then the level must be gone.
    EXPECT_EQ(AlphaAt("GetItem"), 0);

    world.bench.StepUntil([&] { return AlphaAt("GetItem") == 1; });
    EXPECT_EQ(AlphaAt("LevelUp"), 0);
    world.bench.StepSeconds(0.5);
    world.bench.Look("play/result/prize");
    EXPECT_EQ(SpriteAt("GetItem/Slot"), "result_receive_magic_slot");
    EXPECT_EQ(AlphaAt("Row1/Prize/Item"), 0);
    EXPECT_TRUE(screen->m_Wait());

    Settle();
    world.bench.Look("play/result/waiting");
    EXPECT_EQ(AlphaAt("Row1/Prize/Item"), 1);
    EXPECT_EQ(TextAt("Row1/Nickname"), "Lv.2  Luna");
    EXPECT_EQ(SpriteAt("Player/Grades/All"), "result_judge_resutl_wow");
    EXPECT_EQ(messages.Count(), 1);
    EXPECT_FALSE(At("Loading/Bar/Close").IsActive());

    EventHub::EndSceneChange();
    world.bench.StepSeconds(1);
    world.bench.Touch("OK");
    world.bench.Step();
    EXPECT_FALSE(GameResult::Shown());
}

TEST_F(ResultScreen, WaitsForNoPrizeThatCannotBeShown) {
    // A type of 255, an item id of 0 and an id with nothing to show: waiting for such a prize
    // would hold the player for nothing.
    for (auto [type, id] : {std::pair{255, 7u}, {51, 0u}, {51, 987654u}}) {
        auto row = RowOf("Luna", 1, 10);
        row->ItemType = type, row->ItemID = id;
        Open(INDIVIDUAL_CLASSIC).Setting({row}, {});
        EXPECT_FALSE(screen->m_Wait()) << type << " " << id;
        // An empty tally has no judgements to divide by and must still read 0%.
        EXPECT_EQ(TextAt("Player/Grades/First/Text"), "0%");
    }
}

TEST_F(ResultScreen, ASpectatorSeesTheirOwnDanceAndIsNotKeptWaiting) {
    PlayerInfo::Inst()->m_EnterType = ENTER_TYPE::OBSERVER;
    // No row belongs to the player here, so the big score comes from ObserverScore and not from
    // Pip's 5000.
    PlayerInfo::Inst()->ObserverScore = 4321;
    Open(INDIVIDUAL_CLASSIC).Setting({RowOf("Pip", 1, 5000)}, FAIR_TALLY);
    Settle();
    world.bench.Look("play/result/spectator");
    EXPECT_EQ(DigitsAt("Player/Score"), "4,321");
    EXPECT_EQ(SpriteAt("Player/Rank"), "result_cha_place00");
}

TEST_F(ResultScreen, TheLastLevelShowsMax) {
    auto row = RowOf("Luna", 1, 10);
    row->Level = 999;
    Open(INDIVIDUAL_CLASSIC).Setting({row}, {});
    EXPECT_EQ(TextAt("Player/Exp/Now") + TextAt("Player/Exp/Next"), "MaxMax");
}

TEST_F(ResultScreen, ARankingRoomShowsLadderPointsInPlaceOfBadges) {
    PlayerInfo::Inst()->InRankingMatchRoom = true;
    auto row = RowOf("Luna", 1, 90000);
    row->LadderScore = 120, row->AddLadderScore = 15;
    Open(RANK_INDIVIDUAL_BUBBLE).Setting({row}, FAIR_TALLY);
    Settle();
    world.bench.Look("play/result/ladder");
    // The bracketed colour is part of the label's raw text, between the ladder score of 120 and
    // the 15 added to it.
    EXPECT_EQ(TextAt("Row0/RankingMatch"), "120[f4ff3d] (+15)");
    EXPECT_FALSE(At("Row0/Badge").IsActive());
}

TEST_F(ResultScreen, TwoTeams) {
    ResultRows red{RowOf("Luna", 2, 500), RowOf("Pip", 2, 400)};
    ResultRows blue{RowOf("Momo", 1, 900), RowOf("Rex", 1, 100), RowOf("Ida", 1, 900)};
    Open(TEAM_JELLY_CAT_CLASSIC).Setting(red, blue, FAIR_TALLY, TEAM::TEAM_B);
    Settle();
    world.bench.Look("play/result/two_teams");
    // Each team owns three fixed rows, so red's third stays empty. The whole winning team gets
    // trophies, even Rex with 100, and both scores of 900 are aces while Luna's 500, the best of
    // red, is not.
    EXPECT_THAT(Rows(), ElementsAre("Luna", "Pip", "", "Momo*A", "Rex*", "Ida*A"));
    EXPECT_EQ(SpriteAt("Player/WinnerTeam"), "result_score_win_blue");

    Open(TEAM_CLASSIC).Setting({}, red, FAIR_TALLY, TEAM::TEAM_A);
    // An empty side leaves its three rows blank, and the other side gets trophies although its
    // rows carry rank 2.
    EXPECT_THAT(Rows(), ElementsAre("", "", "", "Luna*", "Pip*", ""));

    Open(TEAM_JELLY_CAT_BUBBLE).Setting({RowOf("Pip", 1, 0)}, {}, FAIR_TALLY, TEAM::NONE);
    EXPECT_THAT(Rows(), ElementsAre("Pip*", "", "", "", "", ""));
}

TEST_F(ResultScreen, ThreeTeams) {
    Open(SMTB_BUBBLE)
        .Setting({RowOf("Luna", 2, 500)}, {RowOf("Pip", 3, 400)}, {RowOf("Momo", 1, 900)}, FAIR_TALLY,
                 {{TEAM::TEAM_A, 2}, {TEAM::TEAM_B, 3}, {TEAM::TEAM_C, 1}});
    Settle();
    world.bench.Look("play/result/three_teams");
    // With three teams each has two rows, starting at 0, 2 and 4.
    EXPECT_THAT(Rows(), ElementsAre("Luna", "", "Pip", "", "Momo*", ""));
}

TEST_F(ResultScreen, PartyGames) {
    using enum TEAM;
    ResultRows rows{RowOf("Luna", 3, 300, TEAM_A), RowOf("Pip", 1, 900, TEAM_C), RowOf("Momo", 2, 500, TEAM_A),
                    RowOf("Rex", 4, 200, TEAM_C)};
    // The score itself is given as a positive 200; this flag makes it read -200.
    rows[3]->isScoreNegative = true;
    Open(QUIZ_YUT_GOLD).Setting(rows, QuizResultData{.goodsType = DiceGoodsType::Gold}, true);
    EXPECT_FALSE(screen->m_Wait());
    world.bench.Look("play/result/yut");
    // Teams stay together, with the team of the best rank first, and inside a team the better rank
    // leads: Pip 1 and Rex 4, then Momo 2 and Luna 3.
    EXPECT_THAT(Rows(), ElementsAre("Pip*", "Rex", "Momo", "Luna", "", ""));
    EXPECT_EQ(SpriteAt("Row1/Rank"), "");
    EXPECT_EQ(SpriteAt("Row1/GoodsIcon"), "result_tag_gold");
    EXPECT_EQ(DigitsAt("Row1/Score"), "-200");
    EXPECT_FALSE(At("Player").IsActive());

    Open(QUIZ_TEAM).Setting(rows, QuizResultData{}, true);
    // Here each team has a fixed pair of rows, the middle pair empty without TEAM_B, and inside a
    // team the given order stays: Luna with rank 3 before Momo with 2.
    EXPECT_THAT(Rows(), ElementsAre("Luna", "Momo", "", "", "Pip*", "Rex"));

    rows[0]->Gold = -40;
    Open(QUIZ_LIAR_GOLD);
    // Before Setting the rows lie on a layer other than the screen's; Setting brings them onto it.
    EXPECT_NE(At("Row0").Layer(), screen->Object().Layer());
    screen->Setting(rows, QuizResultData{}, false);
    EXPECT_EQ(At("Row0").Layer(), screen->Object().Layer());
    EXPECT_EQ(TextAt("Row0/Score/Text"), "-40");
}

// The player's half of quizzes, board and party games.
TEST_F(ResultScreen, TheOwnGame) {
    auto own = RowOf("Luna", 1, 900), other = RowOf("Pip", 2, 400);
    own->MagicGauge = 250;
    own->IsPlayer = true;
    auto show = [&](const QuizResultData& result) {
        Open(result.nowGameMode).Setting({own, other}, result, false);
        Settle();
    };

    // Three of eight typed answers, 4 s and 6 s of four choices; an exact half goes to the even neighbour.
    QuizResultData quiz = QuizResultData::OfQuiz(QUIZ_KING, 12);
    for (int question = 1; question <= 12; ++question) {
        // The time is set first because SetQuizState takes it along with the answer. Times of 4,
        // 6, 0 and 0 give the average of 2.5 seconds.
        quiz.currentTime = question == 1 ? 4 : question == 2 ? 6 : 0;
        bool isTyped = question > 4;
        quiz.SetQuizState(question, isTyped ? question < 8 : question < 3,
                          isTyped ? EQuizType::SUBJECTIVE : EQuizType::OBJECTIVE);
    }
    show(quiz);
    world.bench.Look("play/result/quiz_king");
    EXPECT_FLOAT_EQ(At("Quiz/Magic").Get<ProgressBar>()->Value(), 0.25f);
    EXPECT_EQ(SpriteAt("Quiz/Upper0") + SpriteAt("Quiz/Upper2") + SpriteAt("Quiz/Lower5"),
              "result_tag_oresult_tag_xresult_tag_x");
    // Kind 0 had no questions and reads zero. Kind 1 has 2 of 4 right, and kind 2 has 3 of 8, or
    // 37.5, which goes up to the even 38.
    for (auto [label, text] :
         {std::pair{"Right0", "0%"}, {"Time0", "0sec"}, {"Right1", "50%"}, {"Time1", "2.5sec"}, {"Right2", "38%"}})
        EXPECT_EQ(TextAt(std::string("Quiz/Statistics/") + label), text) << label;

    QuizResultData bridge = QuizResultData::OfRounds(QUIZ_RUDEVABRIDGE, 6);
    bridge.SetQuizState(2, true);
    bridge.SetQuizState(7, true);  // there is no seventh round
    bridge.maxLevel = 9, bridge.roundLevel = 4;
    show(bridge);
    world.bench.Look("play/result/bridge");
    EXPECT_EQ(TextAt("Quiz/Bridge/Best") + TextAt("Quiz/Bridge/Round"), "9단계4단계");
    // Lower0 would be round 7, so it shows the bar instead of a right mark.
    EXPECT_EQ(SpriteAt("Quiz/Upper1") + SpriteAt("Quiz/Lower0"), "result_tag_oresult_bridge_bar");

    // Stakes are written as prize, entry and total, a plain win being 500 + 300 = 800.
    // QUIZ_LIAR_GOLD has its prize group switched off, so the total stands alone.
    struct {
        GAMEMODE mode;
        int rank;
        const char* stakes;
    } cases[] = {{QUIZ_DICE_BEAT, 1, "500|300|800"},  {QUIZ_YUT_GOLD, 1, "500|300|800"},
                 {QUIZ_YUT_GOLD, 2, "500|-800|-800"}, {QUIZ_ZOO_GOLD, 1, "500|300|800"},
                 {QUIZ_LIAR_GOLD, 1, "800"},          {QUIZ_SUIKA_GOLD, 1, "500|-500|800"}};
    for (const auto& [mode, rank, stakes] : cases) {
        // The row is shared, so the new rank reaches the screen through the pointer that show
        // passes on.
        own->Rank = rank;
        show({.nowGameMode = mode, .dicePrize = 500, .diceTotal = 800, .goodsType = DiceGoodsType::Gold});
        std::string shown = TextAt("Quiz/Stakes/Total");
        if (At("Quiz/Stakes/Prize").IsActive())
            shown = TextAt("Quiz/Stakes/Prize/Value") + "|" + TextAt("Quiz/Stakes/Entry/Value") + "|" + shown;
        EXPECT_EQ(shown, stakes) << EnumName(mode);
    }
    world.bench.Look("play/result/stakes");
}

TEST_F(ResultScreen, BoardsOfOtherModes) {
    for (auto [level, kind] : {std::pair{19, "easy"}, {24, "normal"}, {25, "hard"}, {28, "extreme"}}) {
        PlayerPrefsManager::SetExplorerModeLevel(level);
        Open(EXPLORER_CLASSIC).Setting({RowOf("Luna", 1, 500)}, {});
        EXPECT_EQ(SpriteAt("Explorer/Star"), std::string("stargauge_star_") + kind);
        EXPECT_EQ(SpriteAt("Player/Rank"), "");
    }
    Settle();
    world.bench.Look("play/result/explorer");

    auto row = RowOf("Luna", 1, 500);
    row->GainBeat = -30;
    Open(WINTER_SURVIVAL_BUBBLE).Setting({row}, {});
    Settle();
    world.bench.Look("play/result/points");
    EXPECT_EQ(TextAt("Points/Point0") + "|" + TextAt("Points/Point1"), "-30|");

    Open(EXPLORER_ZODARAZO_BUBBLE).Setting({RowOf("Luna", 1, 12)}, {});
    EXPECT_EQ(TextAt("Player/Score/Text"), "+12초");
}

TEST_F(ResultScreen, GoesWhenTheLinkComesBack) {
    Open(INDIVIDUAL_CLASSIC);
    // No Setting before and no step after: the event itself takes the screen away.
    EventHub::Reconnect();
    EXPECT_FALSE(GameResult::Shown());
}

TEST(ResultRules, TheMarkOfAFaultlessSong) {
    using enum Result_JudgeGauge::AllType;
    struct Case {
        GAMEMODE mode;
        PlayTally tally;
        int classicAllCombo;
        Result_JudgeGauge::AllType mark;
    };
    Bench bench;
    // The classic rows depend on the setting: 3 and 1 give ALLCOMBO at 1 but NONE at 0. The bubble
    // rows earn their marks with it at 0: with a second figure of 4 for four judgements, all in
    // the first place is CRAZY, the first two places WOW, and one in the third ALLCOMBO. A
    // judgement in the last place or an empty tally earns nothing.
    const Case cases[] = {
        {INDIVIDUAL_CLASSIC, {{0, 0, 0, 0, 0}, 0}, 1, NONE},     {INDIVIDUAL_CLASSIC, {{4, 0, 0, 0, 0}, 0}, 1, WOW},
        {INDIVIDUAL_CLASSIC, {{3, 1, 0, 0, 0}, 0}, 1, ALLCOMBO}, {INDIVIDUAL_CLASSIC, {{3, 1, 0, 0, 0}, 4}, 0, NONE},
        {INDIVIDUAL_BUBBLE, {{4, 0, 0, 0, 0}, 4}, 0, CRAZY},     {INDIVIDUAL_BUBBLE, {{3, 1, 0, 0, 0}, 4}, 0, WOW},
        {INDIVIDUAL_BUBBLE, {{3, 0, 1, 0, 0}, 4}, 0, ALLCOMBO},  {INDIVIDUAL_BUBBLE, {{3, 0, 0, 0, 1}, 3}, 1, NONE},
    };
    for (const Case& one : cases) {
        Settings::SetInt("AllCombo_Classic", one.classicAllCombo);
        EXPECT_EQ(Result_JudgeGauge::MarkOf(one.mode, one.tally), one.mark) << &one - cases;
    }
}

TEST(ResultRules, NamesInRows) {
    ResultSlot row{.Name = "Pip", .Level = 7};
    EXPECT_EQ(Result_Bar::NameOf(row), "Lv.7  Pip");
    row.Level = 0;
    EXPECT_EQ(Result_Bar::NameOf(row), "Pip");
    row.Level = ResultSlot::NPC_LEVEL;
    EXPECT_EQ(Result_Bar::NameOf(row), "NPC. Pip");
}

TEST(ScoreSlotGain, PopsStaysAndFades) {
    Bench bench;
    SceneObject& object = Scene::Create("Score");
    Label& gain = Scene::Create("Add Score Label", object).Add<Label>();
    ScoreSlot& slot = object.Add<ScoreSlot>();
    bench.Step();
    slot.AddScore(0);
    EXPECT_EQ(gain.Text(), "");

    slot.AddScore(250);
    EXPECT_EQ(gain.Text(), "+250");
    EXPECT_EQ(gain.Object().LocalScale(), glm::vec3(2));
    bench.StepSeconds(1);
    EXPECT_EQ(gain.Object().LocalScale(), glm::vec3(1));
    EXPECT_EQ(gain.Alpha(), 1);
    // The fade begins after the first second: full then, about half 15 steps later, and gone 12
    // steps after that.
    bench.Step(15);
    EXPECT_NEAR(gain.Alpha(), 0.5, 0.06);
    bench.Step(12);
    EXPECT_EQ(gain.Alpha(), 0);
}

TEST_F(ResultScreen, TheTuningButtonPlaysTheStarsAndThenTheCoin) {
    Open(INDIVIDUAL_CLASSIC);
    SceneObject &star = At("Player/Records/Star2/Full"), &coin = At("Player/Records/Coin");
    float ground = coin.LocalPosition().y;
    At("Player").Parent()->Add<J5W_GuiController>();
    world.bench.Step();
    world.bench.Touch("Run");
    world.bench.StepSeconds(0.5);
    // Still at 0 half a second in, so the wait that follows catches the star growing in this run.
    EXPECT_EQ(star.LocalScale(), glm::vec3(0));
    world.bench.StepUntil([&] { return star.LocalScale() == glm::vec3(1); });
    world.bench.StepSeconds(1.5);
    EXPECT_EQ(coin.LocalScale(), glm::vec3(1));
    // The coin comes to rest 16 above where it stood before the run.
    EXPECT_FLOAT_EQ(coin.LocalPosition().y, ground + 16);
}

}  // namespace
