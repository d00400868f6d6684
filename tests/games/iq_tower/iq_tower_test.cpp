/*
 * Climbs a tower of quiz floors through the client's interface and compares what is shown with the
 * server's record. TowerWorld sets floor, best floor and gold, then enters the tower. A turn is
 * Ask, which pays for a question, Answer, which looks up the server's open question to be right or
 * wrong on purpose, and Ride, which waits until the next challenge is possible. Tests that need a
 * certain outcome of a wrong answer set the server's fate before they answer.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "games/game_records.h"
#include "games/iq_tower/hud/iq_tower_ui.h"
#include "games/iq_tower/iq_tower_manager.h"
#include "platform/scene/scene.h"
#include "platform/stage/camera_effect.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/iq_tower/iq_tower.h"
#include "server/items/belongings.h"
#include "server/rooms/badges.h"
#include "server/rooms/rooms.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

using testing::StartsWith;

namespace {

// In the tower, by its tile in the quiz server's lobby.
struct TowerWorld : LobbyWorld {
    explicit TowerWorld(uint32_t floor = 4, uint32_t best = 4, uint32_t gold = 1000)
        : LobbyWorld({.prepare = [=](LobbyWorld& world) {
              world.Own<Local::Badges>().iq = floor;
              world.Own<Local::Climb>().best = best;
              world.Own<Local::Belongings>().gold = gold;
          }}) {
        ChangeServer(Local::Rooms::QUIZ_SERVER);
        Enter();
    }
    void Enter() {
        Touch("QuizMenu/IQTower");
        // Being the current scene isn't enough: loading must be over and its screen gone before a
        // touch can be meant for the tower.
        auto isThere = [this] {
            bool isBuilt = SceneManager::NowScene() == SCENE::QUIZ_IQTOWER && !SceneManager::Inst()->Loading();
            return isBuilt && !bench.Shows("LoadingScene");
        };
        // This throws because ASSERT_TRUE would merely leave Enter, and the constructor and the
        // test would go on outside the tower.
        if (!bench.StepUntil(isThere, 60)) throw Error("the tower isn't built");
    }

    Local::IqTower& Tower() { return servers.Get<Local::IqTower>(); }
    uint32_t Floor() { return Own<Local::Badges>().iq; }
    uint32_t Gold() { return Own<Local::Belongings>().gold; }

    // Returns once the O button is shown, so an Answer may follow directly.
    void Ask() {
        Touch("Card/Challenge");
        ASSERT_TRUE(bench.StepUntil([this] { return bench.Shows("Challenge/O"); }, 15));
    }
    void Answer(bool isRight) {
        std::shared_ptr<QUIZDATA> question = TableManager::m_QuizTable.get(int(Tower().QuestionOf(Account())));
        // Despite its name, the first entry of Wrongs is taken as the right choice here. If it is
        // "O", a right answer touches O and a wrong one X; if it is anything else, the two are
        // swapped.
        bool isO = (question->Wrongs.at(0) == "O") == isRight;
        Touch(isO ? "Challenge/O" : "Challenge/X");
    }
    // Until the next question may be asked.
    void Ride(double limit = 90) {
        ASSERT_TRUE(bench.StepUntil([this] { return bench.Shows("Card/Challenge"); }, limit));
        // Gold is noted before the touch, because a second tap on the place of the answer must not
        // buy another question. The 0.6 seconds leave time for a charge to show.
        uint32_t gold = Gold();
        bench.Touch(bench.PlaceOf("Card/Challenge"));  // it comes up where the answer was, and pays
        bench.StepSeconds(0.6);
        EXPECT_EQ(Gold(), gold);
        // Both signs are compared with the server's floor, so a ride that ends on another floor
        // than the server's fails here, whatever the test itself expects.
        EXPECT_EQ(bench.Get<Label>("Card/Floor").Text(), fmt::format("{}F", Floor()));
        EXPECT_EQ(bench.Get<Label>("Floor/Sign/Text").Text(), fmt::format("IQ {}F", Floor()));
    }
};

}  // namespace

TEST(IQTower, UpAndDown) {
    TowerWorld world;
    world.bench.StepSeconds(1);
    world.bench.Look("games/iq_tower/lobby", {"NameTag"});
    EXPECT_EQ(world.bench.Get<Button>("Card/Challenge").NormalSprite(), "iq_btn_challenge");
    EXPECT_EQ(world.bench.Get<Label>("Challenge/Gold").Text(), "25");  // the fifth floor's
    world.Ask();
    EXPECT_EQ(world.Gold(), 975u);
    world.bench.Look("games/iq_tower/question", {"NameTag"});
    world.Answer(true);
    world.bench.StepSeconds(7);
    world.bench.Look("games/iq_tower/elevator", {"NameTag"});
    world.Ride();
    EXPECT_EQ(world.Floor(), 5u);

    // With both chances at zero a wrong answer costs exactly one floor, here from 5 to 4.
    world.Tower().fate = {.helpPercent = 0, .bigFallPercent = 0};
    world.Ask();
    world.Answer(false);
    Sprite& verdict = world.bench.Get<Sprite>("IQTOWER_UI/Verdict");
    ASSERT_TRUE(world.bench.StepUntil([&] { return verdict.Alpha() == 1; }, 60));
    EXPECT_EQ(verdict.SpriteName(), "iq_result_wrong");
    world.bench.Look("games/iq_tower/wrong", {"NameTag"});
    world.Ride();
    EXPECT_EQ(verdict.Alpha(), 0);
    EXPECT_EQ(world.Floor(), 4u);
    EXPECT_EQ(world.bench.Get<Button>("Card/Challenge").NormalSprite(), "iq_btn_retry");
    EXPECT_EQ(world.bench.Get<Label>("Challenge/Gold").Text(), "13");  // half of 25, rounded up
    // The best floor stays at 5 although the player has fallen.
    EXPECT_EQ(world.bench.Get<Label>("Card/Best").Text(), "5F");

    world.Tower().fate = {.helpPercent = 0, .bigFallPercent = 100};
    uint32_t before = world.Gold();
    world.Ask();
    EXPECT_EQ(world.Gold(), before - 13);
    world.Answer(false);
    world.Ride();
    // The depth of a big fall isn't pinned down, but from floor 4 it must be at least two floors.
    EXPECT_LE(world.Floor(), 2u);

    uint32_t floor = world.Floor(), gold = world.Gold();
    world.RestartServers();
    // Floor, best and gold have to survive the restart. The best is still 5, after both falls.
    EXPECT_EQ(std::tuple(world.Floor(), world.Own<Local::Climb>().best, world.Gold()), std::tuple(floor, 5u, gold));
}

// The question is paid for, so its verdict is still heard after the time that a request has.
TEST(IQTower, ALateVerdictCounts) {
    TowerWorld world;
    world.Ask();
    // The delay begins after Ask, so the question itself comes in time and what follows the answer
    // is held back.
    world.servers.Misbehave(Trouble::Delay, 20);
    world.Answer(true);
    world.bench.StepSeconds(17);
    world.servers.Misbehave(Trouble::None);
    Sprite& verdict = world.bench.Get<Sprite>("IQTOWER_UI/Verdict");
    ASSERT_TRUE(world.bench.StepUntil([&] { return verdict.Alpha() == 1; }, 60));
    EXPECT_EQ(verdict.SpriteName(), "iq_result_right");
    world.Ride();
    EXPECT_EQ(world.Floor(), 5u);
}

// Nobody has chosen in time: the player takes one of the doors. Floor 9 asks a question of chance.
TEST(IQTower, TimeRunsOutOnAFloorOfChance) {
    // Floor and best are both 9, so that the next question is one of chance.
    TowerWorld world(9, 9);
    EXPECT_EQ(world.bench.Get<Sprite>("Floor/Sign/Ground").SpriteName(), "iq_stair_type2");
    world.Ask();
    EXPECT_EQ(TableManager::m_QuizTable.get(int(world.Tower().QuestionOf(world.Account())))->Type,
              EQuizType::IQTOWER_Random);
    EXPECT_EQ(world.bench.Get<Sprite>("Challenge/Sheet/Level").SpriteName(), "iq_dialogue_difficulty_random");
    world.bench.Look("games/iq_tower/chance", {"NameTag"});
    EXPECT_THAT(world.bench.Get<Sprite>("Challenge/Count").SpriteName(), StartsWith("iq_dialogue2_num"));
    // QuestionOf gives 0 once no question is open. Nothing was touched, so it is the time limit
    // that closes it.
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Tower().QuestionOf(world.Account()) == 0; }, 12));
    // No floor is expected afterwards, since the door is a matter of luck. Ride still checks that
    // client and server agree on it.
    world.Ride();
}

TEST(IQTower, HeavenHelps) {
    TowerWorld world;
    world.Tower().fate.helpPercent = 100;
    Ref<SoundManager> sounds = SoundManager::Inst();
    // Noted before the help begins, which turns the music down; both volumes must return to
    // exactly these values.
    const float music = sounds->BGMVolume(), effects = sounds->SoundEffectVolume();
    auto isGrey = [] {
        // Looked up at each call, because the effect may not exist; a missing one counts as not
        // grey.
        Ref<GrayscaleEffect> grey = Scene::FindFirst<GrayscaleEffect>();
        return grey && grey->IsEnabled();
    };
    world.Ask();
    world.Answer(false);
    // The quiet music is the sign that the help is under way.
    ASSERT_TRUE(world.bench.StepUntil([&] { return sounds->BGMVolume() < 0.15f; }, 40));
    EXPECT_TRUE(isGrey());
    world.bench.Look("games/iq_tower/heaven", {"NameTag"});
    world.Ride();
    // The answer was wrong, yet the floor is kept: 4 before and after.
    EXPECT_EQ(world.Floor(), 4u);
    EXPECT_FALSE(isGrey());
    EXPECT_FLOAT_EQ(sounds->BGMVolume(), music);
    EXPECT_FLOAT_EQ(sounds->SoundEffectVolume(), effects);

    // Who leaves in the middle of it hears and sees the lobby as before.
    world.Ask();
    world.Answer(false);
    ASSERT_TRUE(world.bench.StepUntil([&] { return sounds->BGMVolume() < 0.15f; }, 40));
    // Leaving now cuts the help short, so the volumes must be restored by another way than its
    // normal end.
    world.bench.PressKey(Key::Escape);
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    EXPECT_FALSE(Scene::FindFirst<GrayscaleEffect>() || Scene::FindFirst<IQTowerManager>());
    EXPECT_FLOAT_EQ(sounds->SoundEffectVolume(), effects);
    EXPECT_FLOAT_EQ(sounds->BGMVolume(), music);
}

TEST(IQTower, SomeCanGoNoFurther) {
    TowerWorld world(3, 3, 19);  // the fourth floor costs 20
    world.Touch("Card/Challenge");
    EXPECT_TRUE(world.Shows("You don't have enough gold."));
    EXPECT_EQ(world.Gold(), 19u);
    world.bench.StepSeconds(4);  // the message would take the key
    world.Touch("JukeBox/PlayList");
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("PLAYLIST_UI"); }, 5));
    // The first Escape closes the playlist and nothing else. The second brings up the question
    // whether to leave, and No keeps the player in the tower.
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(world.bench.Shows("PLAYLIST_UI"));
    world.bench.PressKey(Key::Escape);
    world.Touch("No");
    world.bench.StepSeconds(1);
    EXPECT_EQ(SceneManager::NowScene(), SCENE::QUIZ_IQTOWER);
    world.Touch("IQTOWER_UI/Exit");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());

    // Two presses are one challenge, and at the top there is none.
    world.Own<Local::Belongings>().gold = 1000;
    world.Own<Local::Badges>().iq = world.Own<Local::Climb>().best = 29;
    // The record was changed directly on the server, so the client's own copy is set to match
    // before the tower is entered again.
    PlayerInfo::Inst()->m_currntIQ = PlayerInfo::Inst()->m_maxIQ = 29;
    world.Enter();
    // Forgets the messages received so far, so that the counts of 434 below start here.
    world.servers.Game.Forget();
    // Both calls come without a step between them, so the second arrives before any reply to the
    // first.
    for (int i = 0; i < 2; ++i) Scene::FindFirst<IQTowerUI>()->OnClickChallenge();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Challenge/O"); }, 15));
    EXPECT_EQ(world.servers.Game.Received(434).size(), 1u);
    world.Answer(true);
    world.Ride();
    EXPECT_EQ(world.Floor(), 30u);
    world.Touch("Card/Challenge");
    EXPECT_TRUE(world.Shows("You are at the top of the tower!"));
    EXPECT_EQ(world.servers.Game.Received(434).size(), 2u);
}

WANDER(IQTower, TowerWorld, )
