/*
 * Drives pets through a simulated game: worlds with in-process servers and computer players, where
 * tests set server state, step time and then check what the scene shows or what the server holds.
 * PetLife brings up a room with two pets already loaded, and most of its tests go from there by
 * touches and by alerts sent through EventHub. A value written straight into the kennel is unknown
 * to the client until it asks again, so such writes are followed by Refresh or by opening
 * something that reads them. The later tests build their own worlds for a whole journey, a silent
 * server and particle timing, and RoomWithPets hands a richly supplied room to the wanderer.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/user_info_types.h"
#include "room/state/waitingroom_state.h"
#include "server/items/belongings.h"
#include "server/social/couples.h"
#include "server/social/kennel.h"
#include "social/couple/couple_manager.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_system.h"
#include "social/pets/room/char_name_tag_pet.h"
#include "social/pets/room/pet_animation_controller.h"
#include "social/pets/room/pet_particle_controller.h"
#include "social/profile/character_info_ui.h"
#include "support/heard.h"
#include "support/song_world.h"
#include "support/wanderer.h"

using Local::ThingKind::GENERAL;

namespace {

constexpr uint32_t MY_DOG = 7012, THEIR_KITTEN = 7002;

// A room in which the player and a computer player have their pets out. The others write down what they are told of
// pets.
class PetLife : public testing::Test {
protected:
    // One pet alert as a computer player received it, with the fields in the order in which Write
    // reads them.
    struct Told {
        uint32_t kind, sender;
        uint64_t data, data2;
        std::string text;
    };

    // The kitten and the listening ear must be in place before the scene starts, because pets load
    // and announce themselves while the world is still being built. The player's own pet is
    // prepared earlier still, in the lobby stage.
    PetLife()
        : world({.computers = 1,
                 .beforeScene =
                     [this](RoomWorld& world) {
                         world.servers.Get<Local::Kennel>()
                             .GiveTo(world.Computer(0).account, THEIR_KITTEN, "Pumpkin")
                             .hunger = 25;
                         auto& ear = world.servers.Get<Local::ComputerPlayers>().Ears[Local::Kennel::TOLD];
                         // The handler that was there is kept and called after Write, so the
                         // computer players go on hearing the news as usual. The reader is passed
                         // by value, so what Write consumes is still there for the old handler.
                         ear = [this, before = ear](uint32_t uid, BodyReader news) {
                             Write(news);
                             before(uid, news);
                         };
                     },
                 .player = {.prepare = [](LobbyWorld& world) {
                     Local::Pet& own = world.servers.Get<Local::Kennel>().GiveTo(world.Account(), MY_DOG, "Rex");
                     own.level = 19, own.love = 17900, own.progress = 1 << 2;
                     // The tests show when a line is spoken: 1 after a bath, 2 after a victory, 3
                     // after play, 4 as a greeting in the lobby. Index 10, set in the wish test,
                     // is for a wish that ran out.
                     own.lines[0] = "Yummy!", own.lines[1] = "So fresh!", own.lines[2] = "We won!";
                     own.lines[3] = "Again!", own.lines[4] = "Hello, you!";
                     for (uint32_t item : {1421, 1423}) world.Own<Local::Belongings>().Add(GENERAL, item, 3);
                 }}}) {
        // Either pet can be missing at first, so each is checked for existence before it is asked
        // whether it has loaded. The further second lets both settle in their places before a test
        // measures anything.
        bench.StepUntil([&] { return Own() && Own()->IsLoad() && Others() && Others()->IsLoad(); });
        bench.StepSeconds(1);
    }

    // Takes only messages whose first byte is 15 and leaves the rest alone. The reads have to stay
    // in this order, as each one moves the reader on: two 32-bit values, two 64-bit values, then
    // the text.
    void Write(BodyReader news) {
        if (news.U8() != 15) return;
        uint32_t kind = news.U32(), sender = news.U32();
        uint64_t data = news.U64(), data2 = news.U64();
        told.push_back({kind, sender, data, data2, news.Text(200)});
    }
    // Where the room's camera shows it.
    void TouchInRoom(SceneObject& object, glm::vec3 offset = {}) {
        // Touches are given in screen coordinates, so the place is projected anew at each call and
        // follows an object that has moved since.
        bench.Touch(glm::vec2(Camera::Main()->WorldToScreen(object.Position() + offset)));
    }

    uint32_t Host() { return world.Computer(0).Uid(); }
    Ref<PetAnimationController> Own() { return PetAnimationController::OfMember(world.Account().uid); }
    Ref<PetAnimationController> Others() { return PetAnimationController::OfMember(Host()); }
    static std::string NameOf(Ref<PetAnimationController> pet) {
        return pet->NameTag()->Object().FindDeep("Name")->Get<Label>()->Text();
    }
    static Sprite& SignOf(Ref<PetAnimationController> pet) {
        return *pet->NameTag()->Object().FindDeep("Need")->Get<Sprite>();
    }
    // The spot where a pet belongs: half a unit from its owner, against the owner's right-hand
    // direction. It turns with the owner, so it has to be asked for again after any movement.
    glm::vec3 Left(uint32_t uid) {
        SceneObject& owner = Waitingroom_State::Inst()->GetCharInfo(uid)->Object();
        return owner.Position() - 0.5f * owner.Right();
    }
    static bool FlashShows(const std::string& sprite) {
        return std::ranges::any_of(Scene::FindAll<Sprite>(), [&](auto it) { return it->SpriteName() == sprite; });
    }
    // Makes the client fetch its pets again and returns once the reply is in. Needed after a test
    // has changed the kennel directly.
    void Refresh() {
        Reply listing = NetComponent_Pet::OfPlayer()->ReqInfo(0);
        bench.StepUntil([&] { return !listing.IsWaiting(); });
    }
    // Has the server make the worn pet wish for something for the given number of seconds, and
    // returns when the sign stands over it. The client's list must hold the real wish before the
    // false one is added and the pet is told to look.
    void Wish(uint8_t wish, double seconds) {
        kennel.Wish(world.Account(), *kennel.Worn(world.Account()), wish, seconds);
        std::vector<Pet_AlramData>& wishes = NetComponent_Pet::OfPlayer()->listPetster;
        bench.StepUntil([&] { return !wishes.empty(); });
        // The foreign entry goes to the front, so a pet that simply took the first wish in the
        // list would take the wrong one.
        wishes.insert(wishes.begin(), Pet_AlramData{.data = wish, .data2 = 1});  // another pet's, which isn't here
        EventHub::PetAlret(int(ePet_ALRAM_PLUG::REFLASH_STATE), world.Account().uid, 0, 0, "");
        bench.StepUntil([&] { return SignOf(Own()).Object().IsActive(); });
    }
    bool Shows(const std::string& text) {
        return bench.StepUntil([&] { return bench.Shows(text); });
    }

    // Must be declared before world: the ear set up in the constructor may write here while world
    // is still being constructed, and members are built in this order and destroyed in reverse.
    std::vector<Told> told;
    RoomWorld world;
    // Both references point into world and so have to come after it.
    Bench& bench = world.bench;
    Local::Kennel& kennel = world.servers.Get<Local::Kennel>();
};

}  // namespace

TEST_F(PetLife, ItStandsBesideItsOwnerAndWalksAfter) {
    EXPECT_EQ(NameOf(Own()), "Lv.19 Rex");
    EXPECT_EQ(NameOf(Others()), "Lv.1 Pumpkin");
    EXPECT_LT(glm::distance(Own()->Object().Position(), Left(world.Account().uid)), 0.11f);
    bench.Look("social/pets/room");

    glm::vec3 before = Own()->Object().Position();
    glm::vec2 stick = bench.PlaceOf("Joystick/Out");
    bench.Press(stick);
    bench.Move(stick + glm::vec2(60, 0));
    bench.StepSeconds(1.5);
    bench.Release(stick);
    // Compares the owner's side now with where the pet stood before. The pet began within 0.11 of
    // that side, so more than 0.6 here means the owner really walked about half a unit, and the
    // check below can't pass by standing still.
    EXPECT_GT(glm::distance(Left(world.Account().uid), before), 0.6f);
    bench.SavePicture("screens/social/pets/walking");
    EXPECT_TRUE(
        bench.StepUntil([&] { return glm::distance(Own()->Object().Position(), Left(world.Account().uid)) < 0.11f; }));
}

TEST_F(PetLife, OthersLearnWhatItIsAndWhatItNeeds) {
    // Finds the newest alert of a kind that the player sent, searching from the back. When there
    // is none it returns a Told of zeros with empty text.
    auto last = [this](uint32_t kind) {
        auto isIt = [&](const Told& alert) { return alert.kind == kind && alert.sender == world.Account().uid; };
        auto alert = std::find_if(told.rbegin(), told.rend(), isIt);
        return alert == told.rend() ? Told{} : *alert;
    };
    EXPECT_EQ(std::tuple(last(5).data, last(5).text), std::tuple(19u, std::string("Rex")));
    EXPECT_EQ(last(4).data, kennel.Worn(world.Account())->uid);
    EXPECT_EQ(last(1).data, 0u) << "it needs nothing";

    // Below the 30 in the name of the expected icon, as the kitten's hunger of 25 is in the
    // feeding test.
    kennel.Worn(world.Account())->clean = 28;
    Refresh();
    EventHub::PetAlret(int(ePet_ALRAM_PLUG::REFLASH_STATE), world.Account().uid, 0, 0, "");
    bench.StepSeconds(1);
    EXPECT_EQ(last(1).data2, 3u);
    EXPECT_EQ(SignOf(Own()).SpriteName(), "Pet_alarm_bath30_icon");

    // Somebody comes in with a pet.
    told.clear();
    // The record was emptied just before, so the two checks below can only be met by alerts sent
    // again in answer to this one.
    EventHub::PetAlret(int(ePet_ALRAM_PLUG::RECV_PET_UID), Host(), 77, 0, "");
    bench.StepSeconds(0.5);
    EXPECT_EQ(last(5).text, "Rex");
    EXPECT_EQ(last(1).data2, 3u);

    // Somebody else bathes it.
    kennel.Worn(world.Account())->clean = 100;
    uint64_t pet = kennel.Worn(world.Account())->uid;
    // The kennel already says 100 when this goes out, so a client that asks again gets an answer
    // that agrees with the news. The uid of the one who bathes comes before the owner's.
    world.Room().TellAll(463, BodyWriter().U8(6).U8(1).U64(pet).U32(Host()).U32(world.Account().uid).U32(1426));
    ASSERT_TRUE(Shows("[F9FF00]+100"));
    EXPECT_TRUE(bench.StepUntil([&] { return !SignOf(Own()).Object().IsActive(); }));
    EXPECT_TRUE(Shows("So fresh!"));
}

TEST_F(PetLife, ATouchOnASignFeedsAStrangersPet) {
    EXPECT_EQ(SignOf(Others()).SpriteName(), "Pet_alarm_snack30_icon");
    TouchInRoom(SignOf(Others()).Object());
    ASSERT_TRUE(Shows("Pet Feast"));
    // Only the feast is offered for somebody else's pet, although the player was given two kinds
    // of item.
    EXPECT_FALSE(bench.Shows("Pet Biscuit"));
    bench.Look("social/pets/feeding_a_strangers_pet");
    bench.Touch("Use");
    ASSERT_TRUE(Shows("[F9FF00]+100"));
    bench.SavePicture("screens/social/pets/strangers_pet_fed");
    EXPECT_TRUE(bench.StepUntil([&] { return !SignOf(Others()).Object().IsActive(); }));
    // The number shown is +100 and the kitten began at 25, yet it ends at 100 and not at 125.
    EXPECT_EQ(kennel.Worn(world.Computer(0).account)->hunger, 100);
}

TEST_F(PetLife, PlayEarnsALevelAndALine) {
    // Near enough to the next level that a single round of play takes the name tag from Lv.19 to
    // Lv.20.
    kennel.Worn(world.Account())->love = 18990;
    // Aims 0.3 above the pet's position, to hit its body and not the point it stands on.
    TouchInRoom(Own()->Object(), {0, 0.3f, 0});
    world.Touch("Main/Page/Play");
    EXPECT_TRUE(bench.StepUntil([&] { return !PetSystem::IsOpenPetSystem(); }));
    // From here each wait begins where the last one ended. Numbers, speech and flash are
    // short-lived, so the waits follow the order in which they appear, and a swapped pair could
    // miss one.
    ASSERT_TRUE(Shows("[00A4FF]+100"));
    bench.SavePicture("screens/social/pets/played");
    ASSERT_TRUE(Shows("Again!"));
    bench.StepSeconds(0.3);
    bench.SavePicture("screens/social/pets/speaking");
    EXPECT_TRUE(bench.StepUntil([&] { return NameOf(Own()) == "Lv.20 Rex"; }));
    ASSERT_TRUE(bench.StepUntil([&] { return FlashShows("Effect5"); }));
    bench.SavePicture("screens/social/pets/flash");
    ASSERT_TRUE(Shows("[F9FF00]+1P"));
    bench.SavePicture("screens/social/pets/level_up");
}

TEST_F(PetLife, AWishIsGrantedOrRunsOut) {
    // A stranger's wish that is over is no failure of one's own pet.
    Heard results(EventHub::OnPetResult);
    EventHub::PetAlret(int(ePet_ALRAM_PLUG::RECV_EVENT_STATE), Host(), 0, uint64_t(ePET_ALRAM_STATE::PETSTER_PLAYING),
                       "");
    bench.StepSeconds(0.5);
    EXPECT_EQ(results.Count(), 0);

    Wish(Local::PetWish::PLAYING, 20);
    EXPECT_EQ(SignOf(Own()).SpriteName(), "Pet_need_play_icon");
    bench.StepSeconds(5);
    bench.Look("social/pets/wish");
    // Somebody comes in and asks for its needs: that is no reason to stop.
    EventHub::PetAlret(int(ePet_ALRAM_PLUG::GIVE_EVENT_STATE), Host(), 0, 0, "");
    bench.StepSeconds(1);
    TouchInRoom(SignOf(Own()).Object());
    EXPECT_TRUE(bench.StepUntil([&] { return kennel.Worn(world.Account())->wish == 0; }));
    EXPECT_TRUE(bench.StepUntil([&] { return !SignOf(Own()).Object().IsActive(); }));
    // That something stays away can't be waited for, so six seconds are looked through in steps of
    // 0.1, short enough not to step over a passing number.
    for (int i = 0; i < 60; ++i) {
        bench.StepSeconds(0.1);
        EXPECT_FALSE(bench.Shows("[F9FF00]+30P")) << "a single has no couple to bring points to";
    }
    // The couple is entered on the server only, so the client has to request it before the same
    // wish is granted again, this time with points.
    world.servers.Shared<Local::Couples>().all.push_back(
        {.uid = 1, .senderUid = world.Account().uid, .receiverUid = world.Computer(0).Uid()});
    CoupleManager::Inst()->ReqCoupleData(world.Account().uid);
    Wish(Local::PetWish::PLAYING, 20);
    bench.StepSeconds(1);
    TouchInRoom(SignOf(Own()).Object());
    EXPECT_TRUE(Shows("[F9FF00]+30P"));
    EXPECT_TRUE(bench.StepUntil([&] { return !SignOf(Own()).Object().IsActive(); }));

    kennel.Worn(world.Account())->lines[10] = "Oh no";
    Refresh();
    Wish(Local::PetWish::PRAISE, 24);
    EXPECT_EQ(SignOf(Own()).SpriteName(), "Pet_need_compliment_icon");
    Engine::SetPaused(true);  // the pet doesn't sleep with the phone
    // Of the 24 seconds 20 go by during the pause, which leaves at most 4. Were paused time not
    // counted, nearly the whole wish would still be ahead.
    Time::Advance(20);
    Engine::SetPaused(false);
    EXPECT_TRUE(Shows("Oh no"));
    EXPECT_TRUE(bench.StepUntil([&] { return !SignOf(Own()).Object().IsActive(); }));
}

TEST_F(PetLife, ItGrowsUpBeforeEverybodysEyes) {
    Local::Pet& rex = *kennel.Worn(world.Account());
    rex.level = 20, rex.love = 19500;
    world.Own<Local::Belongings>().Add(GENERAL, 1429);
    // The item was put into the server's belongings directly. The client must learn of it as well
    // as of the new level and love before the alert makes the pet look at its needs again.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, true);
    Refresh();
    EventHub::PetAlret(int(ePet_ALRAM_PLUG::REFLASH_STATE), world.Account().uid, 0, 0, "");
    ASSERT_TRUE(bench.StepUntil([&] { return SignOf(Own()).SpriteName() == "Pet_alarm_evolution_icon"; }));
    TouchInRoom(SignOf(Own()).Object());
    ASSERT_TRUE(bench.StepUntil([&] { return FlashShows("Effect5"); }));
    bench.SavePicture("screens/social/pets/growing");
    // Growing up replaces the model, so Own() is asked anew at each step and may be empty in
    // between. A reference kept from before would not lead to the grown pet.
    EXPECT_TRUE(bench.StepUntil(
        [&] { return Own() && Own()->Object().Name().find("young") != std::string::npos && Own()->IsLoad(); }, 20));
    EXPECT_TRUE(bench.StepUntil([&] { return !PetSystem::IsOpenPetSystem(); }));
    bench.StepSeconds(1);
    EXPECT_EQ(NameOf(Own()), "Lv.20 Rex");
    bench.Look("social/pets/grown");
}

TEST_F(PetLife, WhoeverLeavesTakesThePetAlong) {
    // Taken while the pet is still there, since it can't be looked up by its owner afterwards. A
    // Ref turns false once its object is gone, which is what the wait below relies on.
    Ref<SceneObject> model = Others()->Object();
    Ref<CharNameTagPet> tag = Others()->NameTag();
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    EXPECT_TRUE(bench.StepUntil([&] { return !model && !tag; }));
}

TEST_F(PetLife, ItJoinsItsOwnersEmotesAndStandsStillWhileItsCardIsOpen) {
    // Listens to the player's pet alone. Of the three emotes one is meant for it and has a clip:
    // 60 goes to the other player's pet, and 5 is an emote that pets don't join.
    Heard clips(Own()->AniMethod);
    EventHub::PetEmotion(world.Account().uid, 61);
    EventHub::PetEmotion(Host(), 60);
    EventHub::PetEmotion(world.Account().uid, 5);
    ASSERT_EQ(clips.Count(), 1);
    EXPECT_EQ(std::get<0>(clips.Last()), "Pair_Emotion1");

    TouchInRoom(Own()->Object(), {0, 0.3f, 0});
    ASSERT_TRUE(bench.StepUntil([] { return PetSystem::IsOpenPetSystem(); }));
    bench.StepSeconds(1);
    glm::vec3 place = Own()->Object().Position();
    SceneObject& owner = Waitingroom_State::Inst()->GetCharInfo(world.Account().uid)->Object();
    owner.SetPosition(owner.Position() + glm::vec3(2, 0, 0));
    bench.StepSeconds(2);
    // Exact equality is intended: the pet may not move at all, though its owner is now two units
    // further on.
    EXPECT_EQ(Own()->Object().Position(), place);
}

TEST_F(PetLife, ItStandsBesideItsOwnerOnAProfileToo) {
    CharacterInfo_UI::Inst()->Open(Host());
    ASSERT_TRUE(bench.StepUntil([] { return CharacterInfo_UI::Inst()->IsOpen(); }));
    auto isOnProfile = [](auto pet) { return pet->SceneMode() == PetSceneModeState::profile_UI; };
    EXPECT_TRUE(
        bench.StepUntil([&] { return std::ranges::any_of(Scene::FindAll<PetAnimationController>(), isOnProfile); }));
    bench.StepSeconds(1);
    bench.SavePicture("screens/social/pets/profile");
    // The profile shows a pet of its own, and looking up the player's pet must still lead to the
    // one in the room.
    EXPECT_TRUE(Own()->IsInRoom());
}

TEST_F(PetLife, AFeedingAsksTheServerForLittle) {
    kennel.Worn(world.Account())->hunger = 40;
    Refresh();
    TouchInRoom(Own()->Object(), {0, 0.3f, 0});
    world.Touch("Main/Page/Feed");
    ASSERT_TRUE(Shows("Pet Feast"));
    bench.StepSeconds(2);
    // Forgets what opening the card and the list has asked for, so that the count at the end
    // covers the feeding alone.
    world.servers.Game.Forget();
    bench.Touch("Use");
    SceneObject& numbers = *Own()->NameTag()->Object().FindDeep("Gains");
    EXPECT_TRUE(bench.StepUntil([&] { return numbers.ChildCount() > 1; }));
    EXPECT_EQ(numbers.ChildCount(), 2u) << "the one to copy, and a single copy, whatever else shows the pet";
    // Leaves time for late requests that follow the feeding, so they are counted too.
    bench.StepSeconds(8);
    EXPECT_EQ(kennel.Worn(world.Account())->hunger, 50);
    constexpr uint16_t OF_PETS = 462, OF_BELONGINGS = 305;
    EXPECT_LE(world.servers.Game.Received(OF_PETS).size() + world.servers.Game.Received(OF_BELONGINGS).size(), 12u);
}

// Through lobby, shop and a song, and back into the room.
TEST(PetJourney, ItComesAlongAndIsProudOfAVictory) {
    LobbyWorld::Options owner{.prepare = [](LobbyWorld& world) {
        Local::Pet& own = world.servers.Get<Local::Kennel>().GiveTo(world.Account(), 7014, "Rex");
        own.level = 30, own.love = 44000, own.progress = 7 << 2, own.hunger = 20;
        own.lines[2] = "We won!", own.lines[4] = "Hello, you!";
    }};
    // The song is held back until Launch, because the greeting has to be seen in the lobby first.
    SongWorld world({.computers = 1, .player = owner}, SongWorld::Start::Later);
    Bench& bench = world.bench;
    EXPECT_TRUE(world.Shows("Hello, you!"));
    bench.SavePicture("screens/social/pets/greeting");
    world.Launch();
    world.WaitForSong();
    bench.StepSeconds(3);
    bench.SavePicture("screens/social/pets/song");
    world.DanceToResult();
    world.CloseResult();
    EXPECT_TRUE(world.Shows("We won!"));
    bench.SavePicture("screens/social/pets/victory");

    world.Touch("ExitButton");
    world.Touch("Yes");
    bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY && !SceneManager::Inst()->Loading(); }, 30);
    bench.StepSeconds(4);
    bench.SavePicture("screens/social/pets/lobby");
}

TEST(PetJourney, ASilentServerKeepsNoPetFromFollowing) {
    // The empty handler swallows pet requests without a reply. The pet must load and follow all
    // the same, so neither may wait for an answer.
    RoomWorld world(
        {.beforeScene = [](RoomWorld& world) { world.servers.Game.On(462, [](ServerSession&, BodyReader) {}); },
         .player = {.prepare = [](LobbyWorld& world) {
             world.servers.Get<Local::Kennel>().GiveTo(world.Account(), 7012, "Rex");
         }}});
    auto pet = [&] { return PetAnimationController::OfMember(world.Account().uid); };
    ASSERT_TRUE(world.bench.StepUntil([&] { return pet() && pet()->IsLoad(); }, 20));
    glm::vec3 before = pet()->Object().Position();
    Waitingroom_State::Inst()->GetCharInfo(world.Account().uid)->Object().Translate({2, 0, 0}, false);
    // The owner was moved by 2, and 1.5 leaves room for a pet that stops a little short or had not
    // quite settled when it was measured.
    EXPECT_TRUE(world.bench.StepUntil([&] { return glm::distance(pet()->Object().Position(), before) > 1.5f; }));
}

// Effects belong to moments of a clip, and end with it.
TEST(PetParticles, TheyComeWithTheirClip) {
    Bench bench;
    SceneObject& pet = Scene::Create("Pet");
    ParticleSystem& sparks = Scene::Create("Sparks", &pet).Add<ParticleSystem>();
    sparks.main.playsOnAwake = false;
    // Looping sparks never end by themselves, and they don't start by themselves either, so both
    // beginning and end seen below are the controller's doing.
    sparks.main.isLooping = true;
    PetParticleController& controller = pet.Add<PetParticleController>();
    controller.m_aniParticle = {{"Play", 0.5f, sparks}};
    bench.Step(2);
    controller.Play("Feed", 2);
    bench.StepSeconds(1);
    EXPECT_FALSE(sparks.IsPlaying());
    // The clip lasts 1 and its sparks are due at 0.5. The checks fall at 0.4, before them, at 0.6,
    // while they fly, and at 1.1, when the clip is over.
    controller.Play("Play", 1);
    bench.StepSeconds(0.4);
    EXPECT_FALSE(sparks.IsPlaying());
    bench.StepSeconds(0.2);
    EXPECT_TRUE(sparks.IsPlaying());
    bench.StepSeconds(0.5);
    EXPECT_FALSE(sparks.IsPlaying());
}

namespace {

struct RoomWithPets : RoomWorld {
    RoomWithPets()
        : RoomWorld({.computers = 2,
                     .beforeScene = [](RoomWorld& world) { Give(world, world.Computer(0).account); },
                     .player = {.prepare = [](LobbyWorld& world) { Give(world, world.Account()); }}}) {}
    // Static because it runs from within the base class's construction, before this struct exists.
    // Level, love and item 1429 match the test in which the pet grows up, and hunger of 25 is low
    // enough for a feeding sign, so a wanderer can come upon both.
    static void Give(LobbyWorld& world, GameAccount& account) {
        Local::Pet& pet = world.servers.Get<Local::Kennel>().GiveTo(account, 7012, "Rex");
        pet.level = 20, pet.love = 19500, pet.progress = 1 << 2, pet.hunger = 25;
        for (uint32_t item : {1421, 1423, 1426, 1429})
            world.servers.Of<Local::Belongings>(account).Add(GENERAL, item, 9);
    }
};

}  // namespace

WANDER(RoomWithPets, RoomWithPets, )
