/*
 * Drives the jelly cat screen without a server: the tests hand records to the event hub as the
 * channel would, then step the bench and read labels and sprites. A judgement carries the new hit
 * points at once, but the screen shows them only as cats and balloons arrive, so most tests look
 * both before and after some seconds. The cats that run come from the users of the record before;
 * the judgement itself only says who has made it. Field therefore tells a first record before any
 * test begins.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "modes/jelly_cat/field/jell_cat_play_panel.h"
#include "modes/jelly_cat/field/jelly_cat_units.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "modes/jelly_cat_types.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "support/heard.h"
#include "support/stage_bench.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using MISSION_TEAM_JUDGE::SUCCESS, MISSION_TEAM_JUDGE::FAIL, MISSION_TEAM_JUDGE::TEAM_SUCCESS;
using TEAM::TEAM_A, TEAM::TEAM_B;
using User = JellyCatStanding::User;

// The mode's screen over a stage. Slots 0 to 2 are red. The towers have 500 hit points, and a full gauge is 4.
struct Field : StageBench {
    // The order matters: the team is set before the screen loads, and the screen must be there to
    // hear the first record. That record holds what each user has at stake in the first judgement.
    explicit Field(std::vector<User> users = {}, GAMEMODE mode = TEAM_JELLY_CAT_CLASSIC)
        : StageBench({.mode = mode, .slots = {0, 1, 2, 3, 4, 5}}) {
        PlayerInfo::Inst()->NowTeam = TEAM_A;
        Load({UITYPE::JELLY_CAT_MODE_UI});
        Tell<JellyCatNetDataInit>({500, 500}, std::move(users), {4, 4});
        EventHub::RecvJellyCatEvent(JELLYCAT_MODESTATE::STARTGAME);
        bench.Step();
    }

    // Both kinds of standing are filled alike: tower 0 is red and tower 1 blue, each with its hit
    // points and its gauge.
    template <class Standing>
    static void Tell(std::array<int, 2> hp, std::vector<User> users, std::array<int, 2> gauge = {}) {
        auto standing = std::make_shared<Standing>();
        standing->towers = {{{hp[0], gauge[0]}, {hp[1], gauge[1]}}};
        standing->users = std::move(users);
        EventHub::RecvJellyCat(standing);
    }
    // A gauge that isn't given is told as zero, not left as it was.
    static void Judge(std::array<int, 2> hp, std::vector<User> users = {}, std::array<int, 2> gauge = {}) {
        Tell<JellyCatNetDatajudge>(hp, std::move(users), gauge);
    }
    static void Fire(TEAM team, int count) {
        auto fire = std::make_shared<JellyCatNetDataFire>();
        fire->team = team;
        fire->count = count;
        EventHub::RecvJellyCat(fire);
    }
    std::array<std::string, 2> Hp() {
        return {bench.Get<Label>("Field/Red/Hp").Text(), bench.Get<Label>("Field/Blue/Hp").Text()};
    }
    // Needs the screen to be loaded, as the panel is used without a check.
    static JellCat_PlayPanel& Panel() { return *Scene::FindFirst<JellCat_PlayPanel>(); }
    // Counts the cats still on their way; it must come back to zero.
    static size_t Cats() { return Scene::FindAll<JellyCat_Cat>().size(); }
};

// What a user may send at the next judgement. It doesn't count as a success itself.
User Had(uint32_t slot, uint32_t cats) {
    return {.slot = slot, .jellyCat = cats};
}
// Names no cats, as the number sent is taken from the record before.
User MadeIt(uint32_t slot) {
    return {.slot = slot, .sussecs = true};
}

TEST(JellyCatField, ATowerCountsDownAsCatsArrive) {
    struct Case {
        const char* what;
        std::vector<User> had, judged;
        std::array<int, 2> hp;
        std::array<std::string, 2> shown;
    };
    // In the first case 3 + 2 cats reach the blue tower, 500 - 5 = 495, and the nine of slot 3
    // stay at home. In the second, slot 4 is listed second, so its 4 cats must be found by slot
    // and not by position. With 2 against 6, four cats are left over and the red tower falls to
    // 496.
    const Case cases[] = {
        {"two of one team", {Had(0, 3), Had(1, 2), Had(3, 9)}, {MadeIt(0), MadeIt(1)}, {500, 495}, {"500", "500"}},
        {"in another order", {Had(5, 9), Had(4, 4), Had(0, 7)}, {MadeIt(4)}, {496, 500}, {"500", "500"}},
        {"as many on both sides", {Had(0, 4), Had(3, 4)}, {MadeIt(3), MadeIt(0)}, {500, 500}, {"500", "500"}},
        {"more on one side", {Had(0, 2), Had(3, 6)}, {MadeIt(3), MadeIt(0)}, {496, 500}, {"500", "500"}},
        {"nobody", {Had(0, 4)}, {{.slot = 0}}, {500, 500}, {"500", "500"}},
    };
    for (const Case& it : cases) {
        SCOPED_TRACE(it.what);
        Field field(it.had);
        field.Judge(it.hp, it.judged);
        // Right after the judgement the old numbers must still be there, as no cat has arrived
        // yet.
        EXPECT_EQ(field.Hp(), it.shown);
        field.bench.StepSeconds(6);
        EXPECT_THAT(field.Hp(), ElementsAre(std::to_string(it.hp[0]), std::to_string(it.hp[1])));
        EXPECT_EQ(field.Cats(), 0u);
    }
}

TEST(JellyCatField, ATowerLosesNoMoreThanItHas) {
    Field field({Had(0, 9)});
    // Nobody succeeds here, so no cats are needed and the label shows 2 straight away. Slot 0
    // again has nine cats for the next judgement.
    field.Judge({500, 2}, {Had(0, 9)});
    field.Judge({500, 0}, {MadeIt(0)});
    EXPECT_EQ(field.Hp()[1], "2");
    field.bench.StepSeconds(3);
    // Nine cats run at a tower that has 2 left, and the label must stop at 0 instead of going to
    // -7.
    EXPECT_EQ(field.Hp()[1], "0");
}

TEST(JellyCatField, WhoHasLeftSendsNoCats) {
    Field field({Had(3, 4), Had(4, 5)});
    // Slot 3 is still judged a success below, but only the five cats of slot 4 count: 500 - 5 =
    // 495.
    field.Leave(3);
    field.bench.Step(2);
    field.Judge({495, 500}, {MadeIt(3), MadeIt(4)});
    EXPECT_EQ(field.Hp()[0], "500");
    field.bench.StepSeconds(0.1);
    // The one in slot 4 is the first of the team now.
    EXPECT_EQ(field.bench.Get<Sprite>("Cat/Number").SpriteName(), "Jelly_cat_num1");
}

TEST(JellyCatField, ATowerFiresWhenItsGaugeIsFull) {
    Field field;
    Sprite& gauge = field.bench.Get<Sprite>("Info/Blue/Filled");
    field.Judge({500, 500}, {}, {0, 3});
    field.bench.StepSeconds(0.3);
    // Three of four, after a short time for the bar to fill.
    EXPECT_FLOAT_EQ(gauge.FillAmount(), 0.75f);
    field.Fire(TEAM_B, 3);
    // The hit points already include the three balloons, 500 - 3 * 50 = 350, while the label waits
    // for them to land.
    field.Judge({350, 500}, {}, {0, 1});
    EXPECT_EQ(field.Hp()[0], "500");
    // One after the other, each as much as a balloon does.
    std::vector<std::string> shown{field.Hp()[0]};
    field.bench.StepUntil(
        [&] {
            // Notes each change of the label. Two balloons landing in the same step would leave
            // one number out, and the comparison below would fail.
            if (field.Hp()[0] != shown.back()) shown.push_back(field.Hp()[0]);
            return shown.size() == 4;
        },
        3);
    EXPECT_THAT(shown, ElementsAre("500", "450", "400", "350"));
    EXPECT_FLOAT_EQ(gauge.FillAmount(), 0.25f);
}

TEST(JellyCatField, ATowerInDangerWarns) {
    struct Case {
        std::vector<int> hp;
        std::vector<std::string> warnings;
        const char* picture;
    };
    // With 500 hit points the limits are 250 and 150, and a tower must be below them: 250 is
    // quiet, 249 warns. 200 lies between the two and adds no warning. A tower at 0 gets its last
    // picture without a warning of its own.
    const Case cases[] = {
        {{250}, {}, "Jelly_blue_tower_01"},
        {{249}, {"TEAM_B|50"}, "Jelly_blue_tower_02"},
        {{249, 200, 149}, {"TEAM_B|50", "TEAM_B|30"}, "Jelly_blue_tower_03"},
        {{300, 100}, {"TEAM_B|50"}, "Jelly_blue_tower_02"},  // one step at a time
        {{249, 0}, {"TEAM_B|50"}, "Jelly_blue_tower_04"},
        {{300, 0}, {}, "Jelly_blue_tower_04"},
    };
    for (const Case& it : cases) {
        SCOPED_TRACE(it.hp.back());
        Field field;
        Heard notices(EventHub::OnRecvJellyCatParam);
        for (int hp : it.hp) field.Judge({500, hp});
        std::vector<std::string> warnings;
        // Other notices use the same event, so only the warnings are picked out.
        for (const auto& [kind, values] : notices.All())
            if (kind == "WARNING") warnings.push_back(values);
        EXPECT_EQ(warnings, it.warnings);
        EXPECT_EQ(field.bench.Get<Sprite>("Field/Blue/Picture").SpriteName(), it.picture);
    }
}

TEST(JellyCatField, TheAlertStaysBelowThirtyPercent) {
    Field field;
    Sprite& alert = field.bench.Get<Sprite>("JELLY_CAT_MODE_UI/Warning");
    auto isFlashing = [&] { return alert.Alpha() > 0; };
    EXPECT_FALSE(isFlashing());
    // 200 of 500 is 40 percent, which flashes for about two seconds and then stops.
    field.Judge({500, 200});
    field.bench.StepSeconds(1.9);
    EXPECT_TRUE(isFlashing());
    field.bench.StepSeconds(0.3);
    EXPECT_FALSE(isFlashing());
    field.Judge({500, 100});
    // The red tower now drops to 40 percent as well. Its short alert must not put out the lasting
    // one that the blue tower began at 20 percent.
    field.Judge({200, 100});
    field.bench.StepSeconds(9);
    EXPECT_TRUE(isFlashing());
    EventHub::RecvJellyCatParam("ENDPLAY", "NULL");
    EXPECT_FALSE(isFlashing());
}

TEST(JellyCatField, TheMoreCatsTheFasterTheyCome) {
    struct Case {
        uint32_t cats;
        float seconds, delay, run;
    };
    // Ten cats keep the usual delay of 0.1 s and run of 1 s. A hundred would need 100 * 0.1 + 1 =
    // 11 s, so both values are scaled by 6 / 11 to fit into six seconds. With no time at all they
    // stop at 0.02 and 0.2.
    for (Case it : {Case{10, 6, 0.1f, 1}, Case{100, 6, 0.6f / 11, 6.f / 11}, Case{200, 0, 0.02f, 0.2f}}) {
        Field field({Had(0, it.cats)});
        JellyCatNetDataInit before;
        before.users = {Had(0, it.cats)};
        JellyCatNetDatajudge judge;
        judge.users = {MadeIt(0)};
        field.Panel().SetData(before, judge, it.seconds);
        EXPECT_FLOAT_EQ(field.Panel().GetDelay(), it.delay);
        EXPECT_FLOAT_EQ(field.Panel().GetSpeed(), it.run);
    }
}

TEST(JellyCatField, TheTeamHearsWhetherItHasMadeIt) {
    struct Case {
        const char* what;
        std::vector<int> successes;
        std::array<int, 2> hp;
        std::vector<std::tuple<TEAM, MISSION_TEAM_JUDGE, bool>> heard;
    };
    // The flag tells whether the player, slot 0, has made it, and it is the same for both teams. A
    // team is a success only when all three make it; the other team isn't mentioned when some or
    // all of it fail. Falling from 400 to 249 passes the limit of 250 and silences the news, but
    // 251 doesn't.
    const Case cases[] = {
        {"all", {0, 1, 2, 3, 4, 5}, {400, 400}, {{TEAM_A, TEAM_SUCCESS, true}, {TEAM_B, TEAM_SUCCESS, true}}},
        {"the player alone", {0}, {400, 400}, {{TEAM_A, SUCCESS, true}}},
        {"all but the player", {1, 2, 3, 4, 5}, {400, 400}, {{TEAM_A, FAIL, false}, {TEAM_B, TEAM_SUCCESS, false}}},
        {"a tower in danger is greater news", {0, 1, 2}, {400, 249}, {}},
        {"within the same step it isn't", {0, 1, 2}, {400, 251}, {{TEAM_A, TEAM_SUCCESS, true}}},
    };
    for (const Case& it : cases) {
        SCOPED_TRACE(it.what);
        Field field;
        // Puts both towers at 400 before anyone listens, so this judgement isn't among the news
        // heard.
        field.Judge({400, 400});
        Heard teams(EventHub::OnMissionTeamJudge);
        std::vector<User> users;
        for (int slot = 0; slot < 6; ++slot)
            users.push_back({.slot = uint32_t(slot), .sussecs = std::ranges::count(it.successes, slot) > 0});
        field.Judge(it.hp, users);
        EXPECT_EQ(teams.All(), it.heard);
    }
}

TEST(JellyCatField, ThePlayerIsToldTheNextTarget) {
    struct Case {
        GAMEMODE mode;
        uint32_t target, grade;
        const char *text, *picture;
    };
    // The text follows the mission number and the picture the grade, counted backwards: grade 1
    // gives picture 04 and grade 4 gives 01.
    const Case cases[] = {
        {TEAM_JELLY_CAT_CLASSIC, 1, 1, "Bad 이상", "Jelly_mission_04"},
        {TEAM_JELLY_CAT_CLASSIC, 4, 4, "WOW 이상", "Jelly_mission_01"},
        {TEAM_JELLY_CAT_BUBBLE, 5, 2, "ALL Combo 이상", "Jelly_mission_03"},
        {TEAM_JELLY_CAT_BUBBLE, 7, 3, "ALL CRAZY 이상", "Jelly_mission_02"},
    };
    for (const Case& it : cases) {
        Field field({}, it.mode);
        // Another user comes first in the list, so the player's row must be found by its slot.
        field.Judge({500, 500}, {Had(4, 1), {.slot = 0, .mission = it.target, .reword = it.grade, .jellyCat = 12}});
        field.bench.StepSeconds(1.1);
        EXPECT_EQ(field.bench.Get<Label>("Info/Mission/Cats").Text(), "젤리 12개");
        EXPECT_EQ(field.bench.Get<Label>("Info/Mission/Target").Text(), it.text);
        EXPECT_EQ(field.bench.Get<Sprite>("Info/Mission/Grade").SpriteName(), it.picture);
        // What no table knows changes nothing.
        field.Judge({500, 500}, {{.slot = 0, .mission = 99, .reword = 99, .jellyCat = 12}});
        field.bench.StepSeconds(1.1);
        EXPECT_EQ(field.bench.Get<Label>("Info/Mission/Target").Text(), it.text);
    }
}

}  // namespace
