/*
 * Plays the shooter from the lobby and back through touches, keys and simulated time, and checks
 * what the screen shows, what the cat can do and what is stored. A ShooterWorld holds the cats a
 * walk begins with, its bench drives the input, and its servers and content can be made to fail. A
 * walk opens the game first, then starts a song, and waits until the cat can be controlled before
 * it steers or hurts it. Store numbers cats from 1, while the cards on screen begin at Slot0.
 */
#include "app/scene_manager.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/spectrum_define.h"
#include "games/shooter/play/spectrum_score.h"
#include "games/shooter/play/title_menus.h"
#include "platform/audio/audio_source.h"
#include "platform/device/device.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "support/shooter_world.h"
#include "support/song_world.h"
#include "support/wanderer.h"

using Store = Spectrum_Playerprefs;

TEST(ShooterWalk, TheFirstVisitLeadsToACatThatStays) {
    // No cats are passed in, so the game opens at the place where one is found and not at the
    // title. Passing by only brings another scene there; approaching leads on to the adoption.
    ShooterWorld world;
    Bench& bench = world.bench;
    world.Open();
    EXPECT_FALSE(Device::IsLandscape());
    bench.Look("games/shooter/place");
    bench.Touch("Place/Pass");
    bench.StepSeconds(1.2);
    EXPECT_TRUE(bench.Shows("Is that a tail behind the tree?"));
    bench.Touch("Place/Approach");
    bench.StepSeconds(0.6);
    bench.Look("games/shooter/adopt");
    // Taking the cat without a name has to end in the popup that asks for one, and leave the
    // adoption open for the second try.
    bench.Touch("Base/Take");
    bench.StepSeconds(0.5);
    ASSERT_TRUE(bench.Shows("이름을 입력해주세요."));
    bench.Look("games/shooter/no_name");
    bench.Touch("Popup_Ok/Close");
    bench.Step(10);
    bench.Touch("Base/Name");
    bench.Type("Momo");
    bench.Touch("Base/Take");
    bench.StepSeconds(1);
    bench.Look("games/shooter/greeting");
    bench.StepSeconds(2);
    EXPECT_EQ(Store::GetCatName(1), "Momo");
    bench.Look("games/shooter/title");
    bench.Touch("Menu/Manual");
    bench.StepSeconds(0.3);
    bench.Look("games/shooter/manual");
    for (const char* tab : {"Defense", "Skill", "Bonus"}) {
        bench.Touch(fmt::format("Manual/Window/Tabs/{}", tab));
        bench.StepSeconds(0.2);
        bench.Look(fmt::format("games/shooter/manual_{}", tab));
    }
    bench.Touch("Window/OrbsTab");
    bench.StepSeconds(0.2);
    bench.Look("games/shooter/manual_orbs");
    bench.Touch("Manual/Window/Close");
    bench.Step(5);
    bench.Touch("Menu/Leave");
    bench.StepSeconds(1.5);
    EXPECT_TRUE(world.IsLobbyAsBefore());

    // After a restart the cat can only come from what was stored, so the title with its start
    // button shows at once. This time the back key leaves, where the first visit used the button.
    world.RestartClient();
    world.Open();
    EXPECT_TRUE(bench.Shows("Menu/Start"));
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1.5);
    EXPECT_TRUE(world.IsLobbyAsBefore());
}

TEST(ShooterWalk, TheBackKeyClosesWhatLiesOverTheTitle) {
    ShooterWorld world({{.name = "Momo"}, {.name = "Nabi", .isDead = true}});
    Bench& bench = world.bench;
    world.Open();
    // True means that the title's menu is free again. Once the title itself is left, the result
    // says nothing, which is why the last call ignores it.
    auto goBack = [&] {
        bench.PressKey(Key::Escape);
        bench.StepSeconds(0.5);
        return bench.Shows("Menu/Manual");
    };
    for (const char* window : {"Menu/Start", "Menu/Modes", "Menu/Manual", "Menu/Cats"}) {
        bench.Touch(window);
        bench.StepSeconds(0.5);
        EXPECT_FALSE(bench.Shows("Menu/Manual")) << window;
        EXPECT_TRUE(goBack()) << window;
    }
    bench.Touch("Menu/Cats");
    bench.StepSeconds(0.5);
    bench.Touch("Row/Slot1/Card");
    bench.StepSeconds(1);
    bench.Touch("Info/Card/Delete");
    bench.Step(10);
    // Three layers lie here, and each press takes off one: the question, then the cats' window,
    // then the title. Both cats must still be there afterwards, since closing the question is not
    // a yes.
    EXPECT_FALSE(goBack()) << "only the question closes";
    EXPECT_TRUE(bench.Shows("Info/Card/Delete"));
    EXPECT_TRUE(goBack());
    EXPECT_EQ(Store::GetCatCount(), 2);
    goBack();
    bench.StepSeconds(1);
    EXPECT_TRUE(world.IsLobbyAsBefore());
}

// It lives through a song in which nobody looks after it.
static StoredCat SturdyCat(int level) {
    // Each pair is an item and its level. Item 6 at level 5 alone raises the maximum health from
    // 1000 to 2000.
    return {.name = "Momo", .level = level, .items = {{0, 2}, {6, 5}, {7, 5}, {8, 5}}};
}

// What the server hears of Momo: 1 is a start, 2 a song that was won, 3 a death.
static void NoteStates(ShooterWorld& world, std::string& states) {
    world.servers.Game.Watch([&states](uint16_t type, BodyReader body) {
        if (type != 444) return;
        // The reader moves on with each call, so the fields that aren't needed still have to be
        // read, in this order, to reach the name and the state behind it.
        body.U64();
        if (body.U8() != 23) return;
        EXPECT_EQ(body.Text(60).substr(0, 4), "Momo");
        body.Raw(8);
        states += std::to_string(body.U8());
    });
}

TEST(ShooterWalk, ASongIsFlownAndWon) {
    ShooterWorld world({SturdyCat(1)});
    Bench& bench = world.bench;
    std::string states;
    NoteStates(world, states);
    world.Open();
    bench.Touch("Menu/Start");
    bench.StepSeconds(0.5);
    bench.Look("games/shooter/songs");
    bench.Touch("Last Train Home");
    bench.StepSeconds(1);
    bench.Touch("Chosen/Play");
    bench.StepSeconds(2);
    bench.Look("games/shooter/intro");
    bench.StepSeconds(7);
    bench.Look("games/shooter/phase1");
    glm::vec3 before = world.Cat().GetPosition();
    // The drag goes 200 to the right and 200 up, so both coordinates have to grow.
    bench.Drag({300, 400}, {500, 600});
    EXPECT_GT(world.Cat().GetPosition().x, before.x);
    EXPECT_GT(world.Cat().GetPosition().y, before.y);
    bench.Touch("Hud/AutoMove");
    EXPECT_TRUE(world.Cat().IsAutoMoving());
    // Counts from the start of the song and not of the walk, so the pictures of the phases don't
    // depend on how long the menus and the intro took.
    auto flown = [&](double seconds) { return Time::RealSinceStart() > world.Player().GetStartTime() + seconds; };
    world.FlyUntil([&] { return flown(35); }, 60);
    bench.Look("games/shooter/phase2");
    world.FlyUntil([&] { return flown(66); }, 60);
    bench.Look("games/shooter/phase3");
    ASSERT_TRUE(world.FlyUntil([&] { return bench.Get<Sprite>("Result/Banner").Alpha() == 1; }, 60));
    bench.Look("games/shooter/clear");
    // 5000 is far above this cat's 2000, so only the victory can keep it alive.
    world.Cat().ReduceHP(5000);
    EXPECT_FALSE(world.Cat().IsDeath()) << "a song that is won can't be lost any more";
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Menu/Start"); }, 60));
    bench.Step(5);
    EXPECT_EQ(states, "12") << "the server hears of the start and of the end";
}

TEST(ShooterWalk, ACatThatDiesStaysDeadAndTheNextOneIsItself) {
    // The two cats share no item, so anything of Momo's that stays behind after the change is seen
    // in Nabi's list.
    ShooterWorld world(
        {{.name = "Momo", .level = 3, .items = {{0, 2}, {9, 1}}}, {.name = "Nabi", .level = 7, .items = {{6, 2}}}});
    Bench& bench = world.bench;
    world.Open();
    world.StartSong("Last Train Home");
    ASSERT_TRUE(bench.StepUntil([&] { return world.Cat().IsControllable(); }, 20));
    bench.StepSeconds(3);
    // A hit during the blinking costs nothing, so the walk waits for its end before it measures
    // one.
    bench.StepUntil([&] { return !world.Cat().IsUnbeatable(); });
    int health = world.Cat().CurrentHP();
    world.Hit(300);
    bench.StepSeconds(0.2);
    bench.Look("games/shooter/hit");
    EXPECT_EQ(world.Cat().CurrentHP(), health - 300);
    world.Cat().ReduceHP(300);
    EXPECT_EQ(world.Cat().CurrentHP(), health - 300) << "it still blinks";
    world.Hit(5000);
    bench.StepSeconds(2.5);
    bench.Look("games/shooter/game_over");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Menu/Start"); }, 20));
    EXPECT_TRUE(Store::GetCatDead(1));
    EXPECT_FALSE(Store::GetCatDead(2));
    // With the first cat dead, the choice passes to the living one by itself. Nabi's health is
    // 1000 and twice 200 for the two levels of item 6.
    EXPECT_EQ(Spectrum_Define::selectedCatIndex, 2);
    EXPECT_EQ(world.Cat().GetItems(), std::vector<int>{6});
    EXPECT_EQ(world.Cat().MaxHP(), 1400);
    EXPECT_EQ(Store::GetCatLevel(2), 7);

    bench.Touch("Menu/Cats");
    bench.StepSeconds(0.5);
    EXPECT_TRUE(bench.Shows("Nabi"));
    bench.Look("games/shooter/cats");
    bench.Touch("Row/Slot0/Card");
    bench.StepSeconds(1);
    bench.Look("games/shooter/dead_cat");
    bench.Touch("Info/Card/Delete");
    bench.Step(10);
    bench.Look("games/shooter/goodbye");
    bench.Touch("Question/Card/Confirm");
    bench.StepSeconds(0.5);
    // Momo's slot closes up: Nabi moves from 2 to 1, and the selection goes with her.
    EXPECT_EQ(Store::GetCatCount(), 1);
    EXPECT_EQ(Spectrum_Define::selectedCatIndex, 1);
    EXPECT_EQ(Store::GetCatName(1), "Nabi");
    bench.Touch("Info/AdoptMore");
    bench.StepSeconds(0.3);
    bench.Touch("Place/Approach");
    bench.StepSeconds(1);
    bench.Touch("Base/Name");
    // It differs from the stored name only in its first letter's case, and still counts as taken.
    bench.Type("nabi");
    bench.Touch("Base/Take");
    bench.StepSeconds(0.5);
    ASSERT_TRUE(bench.Shows("이미 존재하는 이름입니다."));
    bench.Touch("Popup_Ok/Close");
    bench.Step(10);
    bench.Touch("Base/Name");
    // The refused name stays in the field, so one more character makes nabi2 of it.
    bench.Type("2");
    bench.Touch("Base/Take");
    bench.StepSeconds(3);
    EXPECT_EQ(Store::GetCatName(2), "nabi2");
    bench.Touch("Row/Slot0/Card");
    bench.StepSeconds(1);
    bench.Touch("Info/Card/Select");
    bench.Touch("Main/Back");
    bench.Step(5);
    EXPECT_EQ(world.Cat().MaxHP(), 1400) << "the title shows the chosen cat's health";
}

TEST(ShooterWalk, ASecondGameBeginsAfresh) {
    // The first game ends in a death, so a second living cat is needed to play the next one.
    ShooterWorld world({{.name = "Momo"}, {.name = "Nabi", .items = {{0, 1}}}});
    Bench& bench = world.bench;
    world.Open();
    world.StartSong("Last Train Home");
    auto isPlayed = [&] { return world.Player().Music()->IsPlaying(); };
    ASSERT_TRUE(bench.StepUntil(isPlayed, 20));
    bench.StepSeconds(12);
    // Flight, score and lost health are all set before the death, so that each would show if the
    // next game took it over.
    bench.Touch("Hud/AutoMove");
    world.Cat().ScoreUp(700);
    world.Hit(5000);
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Menu/Start"); }, 20));
    double first = world.Player().GetStartTime();
    bench.Touch("Menu/Start");
    bench.StepSeconds(0.5);
    bench.Touch("Chosen/Play");
    ASSERT_TRUE(bench.StepUntil(isPlayed, 20)) << "the song is still the chosen one";
    // The first game lasted at least the 12 seconds above and then its ending, so a start time
    // left over from it can't pass. The music's own clock has to be near zero as well.
    EXPECT_GT(world.Player().GetStartTime(), first + 15);
    EXPECT_LT(world.Player().Music()->Time(), 0.2f);
    EXPECT_TRUE(world.Cat().IsControllable());
    EXPECT_FALSE(world.Cat().IsAutoMoving());
    EXPECT_EQ(world.Cat().GetPosition(), glm::vec3(0, -400, 0));
    EXPECT_EQ(world.Cat().CurrentHP(), 1000);
    EXPECT_EQ(Scene::FindFirst<Spectrum_Score>()->Score(), 0);
    bench.StepSeconds(8);
    bench.Look("games/shooter/second_game");
}

TEST(ShooterWalk, WithoutALivingCatNothingIsFlown) {
    ShooterWorld world({{.name = "Momo", .isDead = true}});
    Bench& bench = world.bench;
    world.Open();
    // 0 stands for no cat at all: one that is dead can't be selected, though it still has its
    // card.
    EXPECT_EQ(Spectrum_Define::selectedCatIndex, 0);
    bench.Look("games/shooter/no_cat");
    bench.Touch("Menu/Modes");
    bench.Step(10);
    EXPECT_FALSE(bench.Shows("Modes/Menu/Song"));
    bench.Touch("Menu/Cats");
    bench.StepSeconds(0.5);
    // No card is touched before this: the window opens with the dead cat already shown.
    EXPECT_TRUE(bench.Shows("Info/Card/Delete"));
    bench.Touch("Info/Card/Delete");
    bench.Step(10);
    bench.Touch("Question/Card/Confirm");
    bench.StepSeconds(0.5);
    EXPECT_EQ(Store::GetCatCount(), 0);
    bench.Touch("Menu/Adopt");
    bench.Step(10);
    bench.Touch("Place/Approach");
    bench.StepSeconds(1);
    bench.Touch("Adopt/Return");
    bench.Step(10);
    EXPECT_TRUE(bench.Shows("Menu/Adopt")) << "nobody has to take the cat that shows up";
}

TEST(ShooterWalk, ThereIsNoRoomForA21stCat) {
    std::vector<StoredCat> cats;
    // Cats 5, 10, 15 and 20 are dead. They take up room like the others, so the limit is reached
    // with 16 alive.
    for (int i = 1; i <= 20; ++i) cats.push_back({.name = fmt::format("Cat {}", i), .isDead = i % 5 == 0});
    ShooterWorld world(cats);
    Bench& bench = world.bench;
    world.Open();
    bench.Touch("Menu/Cats");
    bench.StepSeconds(0.5);
    bench.Look("games/shooter/many_cats");
    bench.Drag(bench.PlaceOf("Row/Slot1/Card"), bench.PlaceOf("Row/Slot1/Card") - glm::vec2(300, 0));
    bench.StepSeconds(2);
    bench.Look("games/shooter/many_cats_later");
    bench.Touch("Info/AdoptMore");
    bench.StepSeconds(0.5);
    EXPECT_TRUE(bench.Shows("입양 가능한 고양이 수를\n초과했습니다."));
}

TEST(ShooterWalk, ItemsAreChangedByHand) {
    ShooterWorld world({{.name = "Momo", .level = 5}});
    Bench& bench = world.bench;
    world.Open();
    bench.Touch("Menu/Modes");
    bench.Step(10);
    EXPECT_FALSE(bench.Shows("Change items"));
    bench.Look("games/shooter/modes");
    bench.Touch("Modes/Menu/Back");
    // The switch is thrown between two openings of the window, which has to show the extra entry
    // the second time.
    Scene::FindFirst<Spectrum_MenuSelection>()->SetDebugMode(true);
    bench.Touch("Menu/Modes");
    bench.Step(10);
    bench.Touch("Modes/Menu/Debug");
    bench.Step(10);
    bench.Look("games/shooter/debug");
    // One touch more than the item has levels. The sixth does nothing: the item stops at 5, and
    // the cat, which gains a level with each step, goes from 5 to 10 and not to 11.
    for (int i = 0; i < 6; ++i) bench.Touch("Item6/More");
    EXPECT_EQ(world.Cat().MaxHP(), 2000);
    // The store counts items from 1, so 7 is the item that the window calls 6.
    EXPECT_EQ(Store::GetCatBulletLevel(1, 7), 5);
    EXPECT_EQ(Store::GetCatLevel(1), 10);
    auto offered = [&] { return world.Cat().GetPowerupItemTypes(); };
    EXPECT_EQ(offered(), (std::vector<int>{0, 1, 2, 3, 4, 5})) << "a young cat finds only what strengthens its shots";
    bench.Touch("Item7/More");
    // One more step brings the other kinds into the offer. Item 6 is missing since it is at its
    // highest level.
    EXPECT_EQ(offered(), (std::vector<int>{0, 1, 2, 3, 4, 5, 7, 8, 9, 10, 11}));
    bench.Touch("Item7/Less");
    bench.Touch("Item6/Less");
    EXPECT_EQ(Store::GetCatBulletLevel(1, 7), 4);
    // Both steps back cost the cat a level too, from 11 to 9.
    EXPECT_EQ(Store::GetCatLevel(1), 9);
    bench.Touch("Debug/Window/Reset");
    EXPECT_EQ(world.Cat().GetTotalItemLevel(), 1);
    EXPECT_EQ(Store::GetCatLevel(1), 1);
}

// One mission is played well, the next one badly.
TEST(ShooterWalk, TheBonusWindowStakesAnItem) {
    // Two items are the least that lets the walk see one lost and the other kept.
    ShooterWorld world({{.name = "Momo", .level = 16, .items = {{0, 4}, {6, 2}}}});
    Bench& bench = world.bench;
    world.Open();
    world.StartSong("Nine Lives");
    auto isAsked = [&] { return bench.Shows("Bonus/Notes/Play1"); };
    ASSERT_TRUE(world.FlyUntil(isAsked, 120));
    EXPECT_FALSE(world.Cat().IsControllable());
    bench.Look("games/shooter/bonus");
    // The stun lasts 0.1 seconds and runs out within the 0.2 that follow, while the window is
    // open. Neither its end nor the request to fly may hand back control or move the cat from its
    // place.
    world.Cat().ShootingDown(0.1f);
    world.Cat().OnAutoMoving();
    bench.StepSeconds(0.2);
    EXPECT_FALSE(world.Cat().IsControllable()) << "a stun that ends gives nothing back here";
    EXPECT_EQ(world.Cat().GetPosition(), glm::vec3(0, -200, 0)) << "nor does it fly on by itself";
    auto play = [&](int place, int shift) {
        // The sprite's name ends in a digit from 1, made into a kind from 0. With a shift of 0 the
        // matching button is pressed; with 1 it is the next, and after 5 comes 1: (4 + 1) % 5 + 1
        // = 1.
        int kind = bench.Get<Sprite>(fmt::format("Bonus/Notes/Note{}", place)).SpriteName().back() - '1';
        bench.Touch(fmt::format("Bonus/Notes/Play{}", (kind + shift) % 5 + 1));
    };
    for (int place = 0; place < 5; ++place) play(place, 0);
    bench.StepSeconds(0.8);
    bench.Look("games/shooter/bonus_passed");
    EXPECT_EQ(world.Cat().GetItems().size(), 2u);
    ASSERT_TRUE(bench.StepUntil(isAsked, 8));
    play(0, 0);
    // A single wrong note after a right one is enough to fail.
    play(1, 1);
    bench.StepSeconds(0.9);
    bench.Look("games/shooter/bonus_failed");
    ASSERT_EQ(world.Cat().GetItems().size(), 1u);
    int kept = world.Cat().GetItems()[0];
    // Either item may be the one that goes, so the lost one is found from the one kept: if 0 stays
    // it was 6, stored as 7, and otherwise it was 0, stored as 1.
    EXPECT_EQ(Store::GetCatBulletLevel(1, (kept == 0 ? 6 : 0) + 1), 0) << "it is lost for good";
    EXPECT_TRUE(bench.StepUntil([&] { return world.Cat().IsControllable(); }, 5));
    bench.PressKey(Key::Escape);
    world.Touch("Popup_YesOrNo/Yes");
    bench.Step(20);
    bench.Look("games/shooter/given_up");
    bench.PressKey(Key::Escape);
    bench.Step(20);
    // The game has been given up by now, so even this much damage must not reach the stored cat.
    world.Cat().ReduceHP(50000);  // while the display turns
    bench.StepSeconds(1.5);
    EXPECT_TRUE(world.IsLobbyAsBefore());
    EXPECT_FALSE(Store::GetCatDead(1));
}

static std::string Clock(Bench& bench) {
    // Minutes and seconds have two digits each, so the texts can be compared as they are: "00:09"
    // comes before "01:10".
    return bench.Get<Label>("Hud/Time/Place/Clock").Text();
}

TEST(ShooterWalk, AnExperiencedCatFightsWithoutAnEnd) {
    enum Fate { ALL_SONGS, A_SONG_IS_MISSING, DEATH };
    // The fight can end in three ways: all songs are through, a song can't be loaded, or the cat
    // dies. Each gets a world of its own, as the stored cat and the failing content would spoil
    // the next run.
    for (Fate fate : {ALL_SONGS, A_SONG_IS_MISSING, DEATH}) {
        ShooterWorld world({SturdyCat(20)});
        Bench& bench = world.bench;
        bench.AllowErrors("song_17");
        if (fate == A_SONG_IS_MISSING) world.content->Misbehave("song_17", {.status = 404});
        world.Open();
        bench.Touch("Menu/Modes");
        bench.Step(10);
        bench.Look("games/shooter/modes_endure");
        bench.Touch("Modes/Menu/Endure");
        ASSERT_TRUE(bench.StepUntil([&] { return world.Player().Music()->IsPlaying(); }, 20));
        bench.StepSeconds(12);
        EXPECT_FALSE(bench.Shows("Hud/AutoMove")) << "here the player steers alone";
        bench.Look("games/shooter/endure");
        if (fate == DEATH) {
            ASSERT_TRUE(world.FlyUntil([&] { return Clock(bench) > "01:10"; }, 100));
            // Falling below ten seconds after more than a minute means that the next song has
            // begun. The cat dies early in that song, so a final time above 01:10 can only be a
            // sum.
            ASSERT_TRUE(world.FlyUntil([&] { return Clock(bench) < "00:10"; }, 100)) << "each song has its own time";
            bench.StepSeconds(12);
            world.Hit(50000);
            bench.StepSeconds(3);
            bench.Look("games/shooter/endure_time");
            EXPECT_GT(Clock(bench), "01:10") << "the songs' times add up";
        }
        double start = Time::RealSinceStart();
        // The pause shows that the songs after the current one are still played when time has
        // jumped ahead.
        if (fate == ALL_SONGS) SongWorld::Pause(60);  // it goes on meanwhile
        ASSERT_TRUE(world.FlyUntil([&] { return bench.Shows("Menu/Leave"); }, 400));
        EXPECT_EQ(Store::GetCatDead(1), fate == DEATH);
        // Only the full run still has more than 150 seconds before it. The missing song cuts the
        // fight short, and after a death the clock here starts when the cat is already gone.
        EXPECT_EQ(Time::RealSinceStart() - start > 150, fate == ALL_SONGS);
        if (fate != A_SONG_IS_MISSING) continue;
        bench.Touch("Menu/Start");
        bench.StepSeconds(0.5);
        bench.Touch("Chosen/Play");
        bench.StepSeconds(0.5);
        EXPECT_TRUE(bench.Shows("음원을 선택해 주세요.")) << "the fight's songs were not chosen here";
    }
}

// One that rests keeps it going, up to the edge of the field.
TEST(ShooterWalk, TheCatFollowsTheFinger) {
    ShooterWorld world({{.name = "Momo"}});
    Bench& bench = world.bench;
    world.Open();
    world.StartSong("Last Train Home");
    ASSERT_TRUE(bench.StepUntil([&] { return world.Cat().IsControllable(); }, 20));
    glm::vec3 start = world.Cat().GetPosition();
    bench.Press({300, 300});
    bench.Step(3);
    EXPECT_EQ(world.Cat().GetPosition(), start);
    bench.Move({310, 300});
    bench.Step(4);
    float x = world.Cat().GetPosition().x;
    // The finger moved by 10 only, so more than 13 shows that the cat keeps going while it rests.
    EXPECT_GT(x, start.x + 13);
    bench.StepSeconds(1);
    EXPECT_EQ(world.Cat().GetPosition(), glm::vec3(320, start.y, 0));
    bench.Move({300, 300});
    bench.Step(3);
    bench.Release({300, 300});
    bench.Step(2);
    // Taken after the finger is up; the cat has to stay at this very place from then on.
    x = world.Cat().GetPosition().x;
    EXPECT_LT(x, 320);
    bench.StepSeconds(0.2);
    EXPECT_EQ(world.Cat().GetPosition().x, x);
    for (bool flies : {true, false}) {
        bench.StepSeconds(1);
        bench.Touch("Hud/AutoMove");
        EXPECT_EQ(world.Cat().IsAutoMoving(), flies);
    }

    bench.StepSeconds(1);
    bench.Touch("Hud/AutoMove");
    // A finger on the field ends the automatic flight and stays down. The button is then pressed
    // with finger 1, to show that it works while finger 0 still rests.
    bench.Press({300, 300});
    bench.StepSeconds(1);
    EXPECT_FALSE(world.Cat().IsAutoMoving());
    glm::vec2 button = bench.PlaceOf("Hud/AutoMove");
    bench.Press(button, 1);
    bench.Release(button, 1);
    EXPECT_TRUE(world.Cat().IsAutoMoving()) << "another finger has ended the flight";
}

// After a pause the music is where the notes are. A song that went on without the player is over, but not won.
TEST(ShooterWalk, TheMusicCatchesUpAfterAPause) {
    ShooterWorld world({{.name = "Momo"}});
    Bench& bench = world.bench;
    std::string states;
    NoteStates(world, states);
    world.Open();
    world.StartSong("Last Train Home");
    ASSERT_TRUE(bench.StepUntil([&] { return world.Cat().IsControllable(); }, 20));
    bench.StepSeconds(4);
    auto gap = [&] {
        // Zero when the music plays exactly the moment that has passed since the start, and
        // positive when it lags behind the notes.
        return Time::RealSinceStart() - double(world.Player().GetStartTime() + world.Player().Music()->Time());
    };
    EXPECT_NEAR(gap(), 0, 0.1);
    SongWorld::Pause(7);
    bench.StepSeconds(0.5);
    EXPECT_NEAR(gap(), 0, 0.1);
    SongWorld::Pause(200);
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Menu/Start"); }, 20));
    // The song ended during the long pause, so the server hears of neither a victory nor a death,
    // only of the start.
    EXPECT_EQ(states, "1");
    EXPECT_FALSE(Store::GetCatDead(1));
}

TEST(ShooterWalk, WhatDoesNotComeStartsNoGame) {
    ShooterWorld world({{.name = "Momo"}});
    Bench& bench = world.bench;
    bench.AllowErrors("song_10");
    bench.AllowErrors("can't be had");
    // Two failures with different outcomes: without the chart download the game still opens, but
    // without the song's audio its choice ends in a popup, and the play button leaves the window
    // as it is.
    world.content->Misbehave("keynote2", {.status = 404});
    world.content->Misbehave("song_10", {.status = 404});
    world.Open();
    EXPECT_TRUE(bench.Shows("Menu/Start")) << "the stored charts serve";
    bench.Touch("Menu/Start");
    bench.StepSeconds(0.5);
    bench.Touch("Last Train Home");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Popup_Ok"); }, 20));
    bench.Look("games/shooter/no_song");
    bench.Touch("Popup_Ok/Close");
    bench.Step(10);
    bench.Touch("Chosen/Play");
    bench.StepSeconds(0.5);
    EXPECT_TRUE(bench.Shows("Chosen/Play"));
    bench.Touch("Songs/Window/Close");
    bench.Step(5);
    bench.Touch("Menu/Leave");
    bench.StepSeconds(1.5);
    EXPECT_TRUE(world.IsLobbyAsBefore());
}

TEST(ShooterWalk, WithoutItsTablesTheLabSaysSo) {
    ShooterWorld world({{.name = "Momo"}});
    Bench& bench = world.bench;
    world.content->Misbehave("binarytable", {.status = 404});
    // The game can't open here, so the walk only touches its entry and waits for the popup.
    world.TouchGame();
    EXPECT_TRUE(bench.StepUntil([&] { return bench.Shows("Popup_Ok"); }, 60));
    bench.Touch("Popup_Ok/Close");
    bench.Step(10);
    EXPECT_TRUE(world.IsLobbyAsBefore());
}

// The loss shows above the game, and leads back to a lobby that is as before.
TEST(ShooterWalk, ALostLinkTakesNothingOfTheCat) {
    ShooterWorld world({{.name = "Momo", .level = 6}});
    Bench& bench = world.bench;
    world.Open();
    world.StartSong("Last Train Home");
    ASSERT_TRUE(bench.StepUntil([&] { return world.Cat().IsControllable(); }, 20));
    bench.StepSeconds(5);
    world.Cat().UpgradeItem(6);
    SongWorld::Pause(0.3);
    // A won item is written when the game ends and not before, so the store still has none here.
    EXPECT_EQ(Store::GetCatBulletLevel(1, 7), 0) << "the game isn't over";
    bench.Step(2);
    world.servers.Game.DropAll();
    ASSERT_TRUE(world.Shows("Popup_Ok"));
    bench.Look("games/shooter/lost_link");
    // The link is gone and the popup is open, so a deadly blow must no longer count.
    world.Cat().ReduceHP(5000);
    bench.Touch("Popup_Ok/Close");
    ASSERT_TRUE(bench.StepUntil([] { return !LabGame::Playing(); }, 60));
    bench.StepUntil([] { return SceneManager::Inst() && SceneManager::NowScene() == SCENE::LOGIN; }, 30);
    world.GoToLobby();
    EXPECT_TRUE(world.IsLobbyAsBefore());
    EXPECT_FALSE(Store::GetCatDead(1));
    EXPECT_EQ(Store::GetCatLevel(1), 6);
    // The item gained before the loss is kept, while the stored level is still the 6 it began
    // with.
    EXPECT_EQ(Store::GetCatBulletLevel(1, 7), 1);
}

struct FlyingCatWorld : ShooterWorld {
    // WANDER takes a type and no arguments for it, so the cats are set in a default constructor.
    // The second cat is there in case the first one dies.
    FlyingCatWorld() : ShooterWorld({SturdyCat(12), {.name = "Nabi", .level = 20}}) {}
};
// The last argument is run before the wandering starts: the first one sets out with no cat at all,
// the second in the middle of a song.
WANDER(CatShooter, ShooterWorld, world.Open())
WANDER(FlyingCat, FlyingCatWorld, world.Open(); world.StartSong("Last Train Home"))
