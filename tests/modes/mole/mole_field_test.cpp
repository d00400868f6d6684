/*
 * Tests the mole game from the draw to the messages: which moles a mission gets, what a tap is
 * worth at its moment, what the field reports, and how taps and scores travel. The field reads the
 * time and tells its results through two lambdas given to Play. A test therefore sets a moment
 * with GoTo, taps, and takes what was told. The numbers told are the values of MoleTap: 90 for
 * Best, 70 for Good, 0 for Miss.
 */
#include "modes/mole/mole_field.h"

#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "modes/mole/mole_channel.h"
#include "modes/mole/mole_list.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "support/game_channel.h"
#include "support/loop_bench.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using enum MoleType;

int CountOf(MoleType type, const std::vector<MoleType>& moles) {
    return int(std::ranges::count(moles, type));
}

TEST(MoleDraw, MasksComeInTheSecondThirdAndHelmetsInTheLast) {
    ChanceSequence chance(5);
    MoleDraw draw(30);
    std::vector<std::pair<int, int>> sets;  // masks and helmets
    for (int mission = 0; mission < 30; ++mission) {
        std::vector<MoleType> moles = draw.NextMission(false, chance);
        EXPECT_EQ(moles.size(), 4u);
        sets.emplace_back(CountOf(Mask, moles), CountOf(Hat, moles));
    }
    for (size_t mission = 0; mission < sets.size(); ++mission) {
        bool isSecond = mission % 2 == 1;
        // Of 30 missions each third has 10. Mission 11 is the first with a mask, from 20 on each
        // mission has a helmet, and 21 has both.
        std::pair<int, int> expected = mission < 10   ? std::pair(0, 0)
                                       : mission < 20 ? std::pair(int(isSecond), 0)
                                                      : std::pair(int(isSecond), 1);
        EXPECT_EQ(sets[mission], expected) << mission;
    }
}

// The turns go on within a doubled mission. A song of two missions has no first third.
TEST(MoleDraw, DoubledMissionsAndShortSongs) {
    ChanceSequence chance(5);
    MoleDraw draw(2);
    std::vector<MoleType> doubled = draw.NextMission(true, chance);
    EXPECT_EQ(doubled.size(), 8u);
    // A doubled mission takes two turns: each brings a helmet, and the second brings the mask. The
    // next mission is the third turn and so has no mask.
    EXPECT_EQ(std::pair(CountOf(Mask, doubled), CountOf(Hat, doubled)), std::pair(1, 2));
    EXPECT_EQ(CountOf(Mask, draw.NextMission(false, chance)), 0);
}

// At 120 beats a minute a mole rises for 1.25 s.
TEST(MoleTiming, ATapIsWorthWhatItsMomentSays) {
    constexpr double BEAT = 10, RISE = 1.25;
    MoleTiming timing{BEAT - RISE, RISE};
    struct Tap {
        double late;
        MoleTap worth;
    };
    // Late taps are treated more kindly than early ones: Best reaches from 0.12 s before the beat
    // to 0.68 s after it, Good from 0.37 s before to 0.81 s after.
    for (auto [late, worth] : {Tap{-1.2, MoleTap::Miss},
                               {-0.38, MoleTap::Miss},
                               {-0.37, MoleTap::Good},
                               {-0.13, MoleTap::Good},
                               {-0.12, MoleTap::Best},
                               {0.68, MoleTap::Best},
                               {0.69, MoleTap::Good},
                               {0.81, MoleTap::Good},
                               {0.82, MoleTap::Miss},
                               {1.24, MoleTap::Miss}}) {
        std::optional<float> depth = timing.DepthAt(BEAT + late);
        ASSERT_TRUE(depth) << late;
        EXPECT_EQ(GradeTap(Normal, *depth), worth) << late;
        EXPECT_EQ(GradeTap(Mask, *depth), MoleTap::Masked);
    }
    // The end of the sinking is already outside: at 1.24 s there was still a depth, at 1.25 s
    // there is none.
    EXPECT_FALSE(timing.DepthAt(BEAT + 1.25));
}

// ---- The field

class MoleField : public testing::Test {
protected:
    MoleField() {
        bench.Load({UITYPE::MOLE_UI});
        field = Ingame_MoleManager::Find();
        field->Play(0.5f, {&life, [this] { return time; }},
                    {&life, [this](MoleResult result) { told.emplace_back(result.mission, int(result.tap)); }});
    }
    void GoTo(double moment) {
        time = moment;
        bench.bench.Step();
    }
    // Clicks the empty holes too, which must report nothing.
    void TapAll() {
        for (const Ref<MoleComponent>& hole : Scene::FindAll<MoleComponent>()) hole->OnClick();
    }
    std::vector<std::pair<uint32_t, int>> TakeTold() { return std::exchange(told, {}); }

    LoopBench bench{GAMEMODE::MOLE_CLASSIC, {}};
    Lifetime life;
    Ref<Ingame_MoleManager> field;
    double time = 0;
    std::vector<std::pair<uint32_t, int>> told;
};

TEST_F(MoleField, WhatSinksOwesAMissForEachTap) {
    field->ShowMole(Hat, 3, {0, 1});
    field->ShowMole(Mask, 3, {0, 1});
    field->ShowMole(Normal, 3, {0, 1});
    GoTo(1.9);
    EXPECT_THAT(told, IsEmpty());
    GoTo(2);
    // A mole of {0, 1} is at its top at 1 and gone at 2. The helmet then owes two misses, the mask
    // and the plain mole one each.
    EXPECT_EQ(TakeTold(), (std::vector(4, std::pair(3u, 0))));
    TapAll();
    EXPECT_THAT(told, IsEmpty());
}

TEST_F(MoleField, AHelmetTakesTwoTaps) {
    field->ShowMole(Hat, 0, {0, 1});
    GoTo(1);
    bench.bench.Look("modes/mole/helmet");
    TapAll();
    TapAll();
    TapAll();
    EXPECT_THAT(TakeTold(), ElementsAre(std::pair(0u, 90), std::pair(0u, 90)));
    // This one is at its top at 2, so a tap at 1.8 is a little early and gets 70. The second tap
    // is still owed when the mole has sunk, and is told as 0.
    field->ShowMole(Hat, 1, {1, 1});
    GoTo(1.8);
    TapAll();
    GoTo(4);
    EXPECT_THAT(TakeTold(), ElementsAre(std::pair(1u, 70), std::pair(1u, 0)));
}

TEST_F(MoleField, TheLightMarksTheBestMomentForEveryTapThatIsStillOwed) {
    auto lights = [] {
        return std::ranges::count_if(Scene::FindAll<MoleComponent>(), [](const auto& hole) {
            return hole->Object().FindChild("Light")->template Get<Sprite>()->Alpha() > 0;
        });
    };
    field->ShowMole(Hat, 0, {0, 1});
    GoTo(0.5);
    EXPECT_EQ(lights(), 0);
    TapAll();  // too early
    GoTo(0.95);
    EXPECT_EQ(lights(), 1);
    TapAll();
    // At 1.2 a tap would still be Best. The light goes out because both taps of the helmet are
    // used up, the early one included.
    GoTo(1.2);
    EXPECT_EQ(lights(), 0);
}

// A late mole of one mission may still be out when the next one's come, and counts for its own.
TEST_F(MoleField, AResultBelongsToTheMolesMission) {
    // Nine moles fill the holes and OnReset doesn't remove them, so the next mole has to take a
    // hole, and the one it drives out is told as a miss. At 1 the eight others are at their top
    // and worth 90, while the new one has only begun to rise and gets 0 for mission 2.
    for (int i = 0; i < 9; ++i) field->ShowMole(Normal, 1, {0, 1});
    GoTo(1);
    field->OnReset();
    field->ShowMole(Normal, 2, {1, 1});
    EXPECT_THAT(TakeTold(), ElementsAre(std::pair(1u, 0)));  // whose hole it has taken
    TapAll();
    std::vector<std::pair<uint32_t, int>> expected(8, {1, 90});
    expected.emplace_back(2, 0);
    EXPECT_THAT(TakeTold(), testing::UnorderedElementsAreArray(expected));
}

TEST_F(MoleField, TheScoreHasADigitForEachPlace) {
    auto shown = [&] {
        std::string digits;
        for (int i = 0; i < 4; ++i)
            digits += bench.bench.Get<Sprite>(fmt::format("MOLE_UI/Score/Digit{}", i)).SpriteName().back();
        return digits;
    };
    for (auto [score, digits] :
         {std::pair(7u, "0007"), {120u, "0120"}, {9999u, "9999"}, {10'000u, "9999"}, {0u, "0000"}}) {
        field->SetScore(score);
        EXPECT_EQ(shown(), digits);
    }
}

// ---- Messages

using MoleMessages = GameChannel;

TEST_F(MoleMessages, TapsGoOutAndScoresComeBack) {
    Begin(GAMEMODE::MOLE_CLASSIC);
    net->Channel<MoleChannel>().ReqSendScoreMole(2, {MoleTap::Best, MoleTap::Masked, MoleTap::Miss});
    // The mode 56 takes two bytes, then come the sub type 1, the mission in four bytes, the count
    // of taps and one byte for each tap.
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{56, 0, 1, 2, 0, 0, 0, 3, 90, 1, 0}));
    Heard heard(EventHub::OnRecvScoreMole);
    for (uint8_t subType : {1, 2, 3}) Tell(346, BodyWriter().U16(56).U8(subType).U8(4).U32(2).U32(17u + subType));
    using Score = std::tuple<uint8_t, uint32_t, uint32_t>;
    // Sub type 2 raises no event here: of the values 18, 19 and 20 the middle one is left out.
    EXPECT_THAT(heard.All(), ElementsAre(Score(4, 2, 18), Score(4, 2, 20)));
}

}  // namespace
