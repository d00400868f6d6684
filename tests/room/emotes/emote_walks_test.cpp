/*
 * Plays emotes and shared rides in a room the way a player does, by touching avatars, tabs and
 * emotes, and checks what is played, what it costs and who sits where. EmoteRoom prepares the
 * player's belongings, waits until everybody is loaded and supplies the steps from which the tests
 * are built. Computer players answer through the local server, and where a case can't be reached
 * by touch a test sends the room's messages of type 368 itself. Animations, windows and messages
 * take time, so steps are separated by waits.
 */
#include "app/player_prefs_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/stage/animator.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/emotes/emotion_manager.h"
#include "room/emotes/picker/emotion_slot.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/room_records.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "room/walks/talking.h"
#include "server/items/belongings.h"
#include "server/rooms/room_messages.h"
#include "social/mail/mail_alert.h"
#include "support/heard.h"
#include "support/song_world.h"

namespace {

namespace Gesture = Local::Gesture;

// These and the worn ones are ids of items, the row after them holds ids of emotes. The two differ
// for the same thing: a high five is item 701 among the belongings and emote 21 in a proposal.
constexpr uint32_t HIGH_FIVE_ITEM = 701, MOONWALK_ITEM = 703, CIRCLE_DANCE_ITEM = 705, BLUE_HAT_ITEM = 106;
constexpr uint32_t WORN_TANDEM = 2033, WORN_WAND = 2038, WORN_BUS = 2044;
constexpr int BOW = 6, HIGH_FIVE = 21, CIRCLE_DANCE = 41, SIDE_BY_SIDE = 70, PARK_BENCH = 73;

struct Things {
    std::map<uint32_t, uint32_t> items;  // and how many
    // With 0 the player gets no accessory at all.
    uint32_t worn = 0;
};

struct EmoteRoom : RoomWorld {
    // The things are copied into the prepare step, which is handed the lobby, so they are owned
    // before the test's first touch. Settle runs in the body, when the base has built the room
    // that it waits for.
    explicit EmoteRoom(int computers, Things things = {})
        : RoomWorld({.computers = computers, .player = {.prepare = [things](LobbyWorld& world) {
                                                 Local::Belongings& own = world.Own<Local::Belongings>();
                                                 for (auto [id, count] : things.items)
                                                     own.Add(Local::ThingKind::GENERAL, id, count);
                                                 if (things.worn)
                                                     own.Add(Local::ThingKind::ACCESSORY, things.worn).isUsed = true;
                                             }}}) {
        Settle();
    }

    // The uid has to belong to somebody in the room, as the pointer is followed without a check.
    static CharInfo& Avatar(uint32_t uid) { return *Waitingroom_State::Inst()->GetCharInfo(uid); }
    static CharAni& Motions(uint32_t uid) { return *Avatar(uid).GetCharAni(); }
    // This name hides the Own template of the base, which is why Left has to write RoomWorld::Own.
    uint32_t Own() { return Me().Uid(); }
    uint32_t Other(int index = 0) { return Computer(index).Uid(); }

    // Loading has no fixed length and is waited for; the 2.5 seconds after it let the avatars come
    // to rest.
    void Settle() {
        bench.StepUntil([] { return UserInfo_Room::Inst()->IsLoadingComplete(); });
        bench.StepSeconds(2.5);
    }
    // Projects the avatar's present position onto the screen, so it hits wherever the avatar
    // stands, provided the camera sees it and nothing lies on top. Waits for up to a second until
    // the window is open.
    void Tap(uint32_t uid) {
        bench.Touch(glm::vec2(Camera::Main()->WorldToScreen(Avatar(uid).GetCharRnd()->GetBip()->Position())));
        bench.StepUntil([] { return EmotionUI::Loaded()->IsOpen(); }, 1);
    }
    void Choose(uint32_t target, const std::string& tab, const std::string& emote) {
        Tap(target);
        bench.Touch("Tabs/" + tab);
        // A tab doesn't react at once after another has been chosen, and the emote can be touched
        // by its name when its tab is showing.
        bench.StepSeconds(1.6);
        bench.Touch(emote);
    }
    // Waits for the emote to begin and returns false if it doesn't within the usual limit. The
    // name alone wouldn't do, as it doesn't say whether the emote is still running.
    bool Plays(uint32_t uid, const std::string& name) {
        return bench.StepUntil([&] { return Motions(uid).IsPlayEmotion && Motions(uid).currentEmotionName == name; });
    }
    void WaitForEnd(uint32_t uid) {
        bench.StepUntil([&] { return Motions(uid).isEndEmotion; }, 15);
    }
    static std::vector<int> Offered() {
        std::vector<Ref<EmotionSlot>> slots = Scene::FindAll<EmotionSlot>();
        // The order in which the scene finds the slots says nothing about the screen, so they are
        // sorted by x and the ids read from left to right.
        std::ranges::sort(slots, {}, [](Ref<EmotionSlot> slot) { return slot->Object().LocalPosition().x; });
        std::vector<int> ids;
        for (Ref<EmotionSlot> slot : slots) ids.push_back(slot->GetInfo()->ID);
        return ids;
    }
    uint32_t Left(uint32_t item) {
        Local::OwnedThing* thing = RoomWorld::Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, item);
        // A thing whose last piece is spent is no longer found, which counts as 0.
        return thing ? thing->count : 0;
    }
    // Asks whether the passenger's body hangs below the owner's ride in the scene. The owner must
    // have a ride, since m_Ride is dereferenced.
    bool IsAboard(uint32_t passenger, uint32_t owner) {
        return Avatar(passenger).GetCharRnd()->GetBody()->IsChildOf(*Avatar(owner).GetCharRnd()->m_Ride());
    }
};

}  // namespace

TEST(EmoteWalk, AloneAtSomebodyAndSpent) {
    EmoteRoom room(1, {.items = {{MOONWALK_ITEM, 1}}});
    std::string other = room.Computer(0).account.name;
    // Records from here on, so it has to stand before the first emote.
    Heard lines(EventHub::OnSystemMessage);
    room.Tap(room.Own());
    room.bench.Look("room/emotes/picker", {"runs into"});
    room.bench.Touch("Hello");
    EXPECT_TRUE(room.Plays(room.Own(), "Hello"));
    room.WaitForEnd(room.Own());
    room.Choose(room.Other(), "General", "Laugh");
    EXPECT_TRUE(room.Plays(room.Own(), "Laugh"));
    // The same kind of emote is told in two ways: chosen on oneself it names no partner, chosen on
    // another player it does.
    EXPECT_EQ(lines.All(),
              (std::vector<std::tuple<std::string>>{"Luna says hello.", "Luna laughs with " + other + "."}));

    room.Tap(room.Other());
    // 31 is the moonwalk, offered as long as its item is there.
    EXPECT_TRUE(std::ranges::count(room.Offered(), 31));
    // The emote lies further right in the list and must be in view to be touched; each swipe pulls
    // the list 650 points to the left.
    for (int swipe = 0; swipe < 3; ++swipe) room.bench.Drag({1150, 150}, {500, 150});
    room.bench.StepSeconds(2);
    EXPECT_TRUE(room.bench.Shows("1 use"));
    room.bench.Touch("Moonwalk");
    EXPECT_TRUE(room.Plays(room.Own(), "Moonwalk"));
    EXPECT_EQ(room.Left(MOONWALK_ITEM), 0u);

    room.Tap(room.Other());
    EXPECT_FALSE(std::ranges::count(room.Offered(), 31));
    room.bench.Touch("Tabs/Use");
    // Hello, Laugh and Moonwalk were played in this order. Moonwalk would come first, but its
    // single use is gone, which leaves Laugh (2) before Hello (1).
    EXPECT_EQ(room.Offered(), (std::vector{2, 1})) << "the last first, and none that is used up";
    room.bench.Touch("Tabs/Shop");
    room.bench.Look("room/emotes/shop", {"runs into"});
    room.bench.PressKey(Key::Escape);
    EXPECT_FALSE(EmotionUI::Loaded()->IsOpen());
}

TEST(EmoteWalk, NoneIsSpentOnWhoHasLeft) {
    EmoteRoom room(1, {.items = {{MOONWALK_ITEM, 1}}});
    room.Tap(room.Other());
    // The window is still open on this player when he goes. It has to close by itself, or the next
    // touch would spend the item on nobody.
    room.Room().Kick(room.Computer(0));
    room.bench.StepSeconds(1);
    EXPECT_FALSE(EmotionUI::Loaded()->IsOpen());
    EXPECT_EQ(room.Left(MOONWALK_ITEM), 1u);
}

TEST(EmoteWalk, BookmarksAreKeptInTheOrderIntoWhichTheyAreDragged) {
    EmoteRoom room(0);
    room.Tap(room.Own());
    room.bench.Touch("Tabs/Group");
    room.bench.Look("room/emotes/empty_tab", {"runs into"});
    room.bench.Touch("Tabs/General");
    constexpr int USED_UP = 31;
    // The player doesn't own the item for this one, so the tab leaves it out while the stored list
    // keeps it.
    PlayerPrefsManager::BookMarkEmotionList(std::vector{USED_UP});
    // A new bookmark goes to the front and a second touch takes it away: 1, then 2 1, 3 2 1 and 4
    // 3 2 1, and the last touch on A1 removes the 2.
    for (const char* star : {"A0/Star", "A1/Star", "A2/Star", "A3/Star", "A1/Star"}) room.bench.Touch(star);
    room.bench.Touch("Tabs/Bookmark");
    EXPECT_EQ(room.Offered(), (std::vector{4, 3, 1}));
    room.bench.Touch("Tabs/General");
    EXPECT_EQ(room.Offered(), (std::vector{4, 3, 1})) << "the tabs wait for half a second";

    room.bench.StepSeconds(1.5);
    glm::vec2 third = room.bench.PlaceOf("A2/Icon"), farLeft = third - glm::vec2(360, 0);
    room.bench.Press(third);
    // Holding still for this long picks the slot up; a drag without it would swipe the list.
    room.bench.StepSeconds(1.2);
    for (float share = 0; share <= 1; share += 0.1f) room.bench.Move(glm::mix(third, farLeft, share));
    // Adding up 0.1f needn't end exactly at 1, so the release names the end point itself.
    room.bench.Release(farLeft);
    room.bench.StepSeconds(0.5);
    // Called with an empty list it returns the stored one. The 1 has moved to the front, and the
    // hidden 31 has kept its place at the end, although the drag knew nothing of it.
    EXPECT_EQ(PlayerPrefsManager::BookMarkEmotionList({}), (std::vector{1, 4, 3, USED_UP}));
    EXPECT_EQ(room.Offered(), (std::vector{1, 4, 3}));
    room.bench.Look("room/emotes/bookmarks", {"runs into"});
}

TEST(EmoteWalk, ForTwoItIsAskedAndSpentOnlyAfterAYes) {
    EmoteRoom room(1, {.items = {{HIGH_FIVE_ITEM, 2}}});
    // On the own avatar there is nobody to ask, so a hint appears and no proposal goes out.
    room.Choose(room.Own(), "Special", "High five");
    EXPECT_TRUE(room.Shows("Choose your partner for this."));

    room.bench.StepSeconds(4);
    // A reference into the server, so changing it later in the test changes how the computer
    // player answers from then on.
    Local::Manners& manners = room.servers.Get<Local::ComputerPlayers>().MannersOf(room.Computer(0));
    manners.accepts = false;
    Heard lines(EventHub::OnSystemMessage);
    room.Choose(room.Other(), "Special", "High five");
    room.bench.StepSeconds(2);
    EXPECT_EQ(std::get<0>(lines.Last()), room.Computer(0).account.name + " doesn't want to join in.");
    // Both are left after the refusal: asking costs nothing.
    EXPECT_EQ(room.Left(HIGH_FIVE_ITEM), 2u);

    manners.accepts = true;
    room.bench.StepSeconds(30);  // the proposal's box closes by itself
    room.Choose(room.Other(), "Special", "High five");
    EXPECT_TRUE(room.Plays(room.Own(), "HighFive"));
    // The partner plays a counterpart of its own, marked by the _t.
    EXPECT_TRUE(room.Plays(room.Other(), "HighFive_t"));
    // Touch is off while the two play and comes back after the end, which is waited for below.
    EXPECT_FALSE(TouchCtrl::EnableUI());
    EXPECT_EQ(room.Left(HIGH_FIVE_ITEM), 1u);
    room.bench.StepSeconds(1);
    room.bench.SavePicture("screens/room/emotes/high_five");
    room.WaitForEnd(room.Own());
    room.bench.StepUntil(TouchCtrl::EnableUI);
}

TEST(EmoteWalk, AnEmoteWhileTheProposalWaitsDoesNotTakeItsPlace) {
    EmoteRoom room(1, {.items = {{HIGH_FIVE_ITEM, 1}}});
    // Keeps the computer player from agreeing by itself, so that the test can give the yes at a
    // moment of its choosing.
    room.servers.Get<Local::ComputerPlayers>().MannersOf(room.Computer(0)).accepts = false;
    room.Choose(room.Other(), "Special", "High five");
    room.Tap(room.Own());
    room.bench.StepSeconds(1.6);  // it opens on the special tab, which makes the others wait
    room.bench.Touch("Tabs/General");
    room.bench.Touch("Hello");
    EXPECT_TRUE(room.Plays(room.Own(), "Hello"));
    room.WaitForEnd(room.Own());

    // The yes comes after Hello has ended. The high five must still be known as the emote that was
    // proposed, and is paid for now.
    room.Room().AnswerProposal(room.Computer(0), HIGH_FIVE, room.Own(), true);
    EXPECT_TRUE(room.Plays(room.Own(), "HighFive"));
    EXPECT_EQ(room.Left(HIGH_FIVE_ITEM), 0u);
}

TEST(EmoteWalk, APlayerStandsInOneProposalAtMostAndPosesWithItsProposer) {
    EmoteRoom room(2);
    std::vector<std::vector<uint8_t>> answers;
    for (int asker : {0, 1}) {
        room.Computer(asker).ear = [&](uint16_t type, BodyReader body) {
            // The ear hears every message to this member, and those of other types would spoil the
            // comparison.
            if (type != 368) return;
            auto bytes = body.Raw(body.Left());
            // Copied, because the answers are compared long after the message has gone.
            answers.emplace_back(bytes.begin(), bytes.end());
        };
        room.Room().Propose(room.Computer(asker), PARK_BENCH, room.Own());
        room.Touch("Accept");
        room.bench.StepSeconds(0.5);
    }
    auto answer = [&](uint32_t emote, uint8_t yesOrNo) {
        BodyWriter body = BodyWriter().U8(Gesture::PROPOSAL_ANSWER).U32(emote).U32(room.Own()).U8(yesOrNo);
        // The span points into body, so body needs a name and the bytes are copied before it goes
        // out of scope.
        std::span<const uint8_t> bytes = body;
        return std::vector(bytes.begin(), bytes.end());
    };
    // The first acceptance gives one yes. The second gives a 0 with a 2 and then a yes, so the
    // earlier promise is withdrawn before the new one is made. Both ears share the list, which
    // shows the order but not who heard what.
    EXPECT_EQ(answers, (std::vector{answer(PARK_BENCH, 1), answer(0, 2), answer(PARK_BENCH, 1)}));

    // Two members on board 0, with the proposer, computer player 1, in front of the one who
    // agreed.
    room.Room().TellAll(
        368, BodyWriter().U8(Gesture::GROUP_EMOTE).U32(PARK_BENCH).U32(0).U8(2).U32(room.Other(1)).U32(room.Own()));
    // While posing, the body is taken out of its own avatar and hung elsewhere. Once the emote is
    // over it has to be back, or it would no longer move with the avatar.
    auto isOnBench = [&](uint32_t uid) {
        return !room.Avatar(uid).GetCharRnd()->GetBody()->IsChildOf(room.Avatar(uid).Object());
    };
    room.bench.StepUntil([&] { return room.Motions(room.Own()).IsPlayEmotion && isOnBench(room.Own()); });
    room.bench.StepSeconds(1);
    room.bench.SavePicture("screens/room/emotes/bench");
    room.WaitForEnd(room.Own());
    EXPECT_FALSE(isOnBench(room.Own()));
    room.bench.StepUntil(TouchCtrl::EnableUI);
}

TEST(EmoteWalk, AGroupBeginsTogetherWhenTheSixthHasAgreed) {
    EmoteRoom room(5, {.items = {{CIRCLE_DANCE_ITEM, 1}}});
    // With the player and four who agree, five of the six are together, and the dance waits for
    // this one.
    room.servers.Get<Local::ComputerPlayers>().MannersOf(room.Computer(4)).accepts = false;
    room.Choose(room.Own(), "Group", "Circle dance");
    room.bench.StepSeconds(3);
    room.bench.Look("room/emotes/waiting_for_six", {"runs into"});
    // Five have agreed so far; counted twice, this answer would make a false sixth and start the
    // dance, so the item must still be there afterwards.
    room.Room().AnswerProposal(room.Computer(0), CIRCLE_DANCE, room.Own(), true);  // a second time
    room.bench.StepSeconds(1);
    EXPECT_EQ(room.Left(CIRCLE_DANCE_ITEM), 1u);

    room.Room().AnswerProposal(room.Computer(4), CIRCLE_DANCE, room.Own(), true);
    EXPECT_TRUE(room.Plays(room.Own(), "CircleDance1"));
    room.bench.Step();
    // A set drops equal names, so a size of five means that each of the others dances a part of
    // his own.
    std::set<std::string> parts;
    for (int other = 0; other < 5; ++other) {
        EXPECT_TRUE(room.Motions(room.Other(other)).IsPlayEmotion) << other;
        parts.insert(room.Motions(room.Other(other)).currentEmotionName);
    }
    EXPECT_EQ(parts.size(), 5u);
    EXPECT_EQ(room.Left(CIRCLE_DANCE_ITEM), 0u);
    room.bench.StepSeconds(2);
    room.bench.SavePicture("screens/room/emotes/circle_dance");
    room.WaitForEnd(room.Own());
    room.bench.StepUntil(TouchCtrl::EnableUI);
    // The board that held the group is gone once the dance is over.
    EXPECT_FALSE(EmotionManager::Inst()->GroupAniBoard);
}

TEST(EmoteWalk, WhatNobodyPlaysLeavesTheTouchOn) {
    EmoteRoom room(2);
    // Announced before the message that causes it, as the second case asks for a board that
    // doesn't exist.
    room.bench.ExpectError("존재하지 않는 그룹에니메이션 아이디 : 99");
    struct Play {
        uint32_t emote, board;
        std::vector<uint32_t> members;
    };
    // In turn: three dancers for a dance of six, an unknown board, the same player 40 times, a
    // high five for one, a partner who isn't in the room and an unknown emote. None may start, and
    // above all none may switch the touch off for good.
    for (const Play& play :
         {Play{CIRCLE_DANCE, 11, {room.Own(), room.Other(0), room.Other(1)}},
          Play{CIRCLE_DANCE, 99, {room.Own(), room.Other()}},
          Play{CIRCLE_DANCE, 11, std::vector<uint32_t>(40, room.Own())}, Play{HIGH_FIVE, 0, {room.Own()}},
          Play{SIDE_BY_SIDE, 0, {room.Own(), 4711}}, Play{4711, 0, {room.Own(), room.Other()}}}) {
        BodyWriter body = BodyWriter().U8(Gesture::GROUP_EMOTE).U32(play.emote).U32(play.board).U8(play.members.size());
        for (uint32_t uid : play.members) body.U32(uid);
        room.Room().TellAll(368, body);
        room.bench.StepSeconds(1);
        EXPECT_TRUE(TouchCtrl::EnableUI()) << play.emote << " for " << play.members.size();
        EXPECT_TRUE(room.Motions(room.Own()).isEndEmotion);
    }
}

TEST(EmoteWalk, FunctionsSayWhatIsMissingAndTheBlueHatBringsAGuest) {
    EmoteRoom room(0, {.items = {{BLUE_HAT_ITEM, 1}}});
    room.Choose(room.Own(), "Function", "My brooch");
    EXPECT_TRUE(room.Shows("You aren't wearing a brooch."));
    room.bench.StepSeconds(4);
    room.Choose(room.Own(), "Function", "Collection");
    EXPECT_TRUE(room.Shows("You have no complete collection."));
    room.bench.StepSeconds(4);

    // Set by hand, as the room itself is an ordinary one. It is put back before the hat is tried
    // again, which then works.
    PlayerInfo::Inst()->InRankingMatchRoom = true;
    room.Choose(room.Own(), "Function", "Blue hat");
    EXPECT_TRUE(room.Shows("You can't do this in this mode."));
    PlayerInfo::Inst()->InRankingMatchRoom = false;
    room.bench.StepSeconds(4);
    room.Choose(room.Own(), "Function", "Blue hat");
    EXPECT_TRUE(room.Plays(room.Own(), "BlueGoblin"));
    EXPECT_EQ(room.Left(BLUE_HAT_ITEM), 0u);
    // The room had no computer players, so the second user is the guest whom the hat has brought.
    EXPECT_EQ(Waitingroom_State::Inst()->UserCount(), 2);
}

TEST(EmoteWalk, WhoIsCalledByAHatMayGoThere) {
    LobbyWorld world;
    Local::Room& party = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Goblins"}, 2);
    // Sends the news of a hat as the server would, with the server and number of the room to go
    // to.
    auto call = [&](uint32_t hat) {
        BodyWriter news = BodyWriter().U8(3).U32(hat).Text("Jasper", 60).U32(party.server).U32(party.number);
        world.servers.Tell(world.Account(), 386, news.Text("", 20));
        world.bench.StepSeconds(0.5);
    };
    call(BLUE_HAT_ITEM);
    world.bench.Look("room/emotes/goblin_call");
    world.Touch("MAIL_ALERT/1");
    world.Touch("Popup_YesOrNo/No");
    // The party began with two members; a no leaves it at that.
    EXPECT_EQ(party.members.size(), 2u);

    call(BLUE_HAT_ITEM);
    call(BLUE_HAT_ITEM);  // replaces the first
    EXPECT_EQ(MailAlert::Inst()->Object().GetAllInChildren<AlertButton>().size(), 1u);
    // The path is taken from the button that is there, so the test doesn't depend on the name
    // given to the second alert.
    world.Touch(MailAlert::Inst()->Object().GetInChildren<AlertButton>()->Object().Path());
    world.bench.StepSeconds(0.5);
    world.bench.Look("room/emotes/goblin_question");
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("Joystick"));
    EXPECT_EQ(party.members.size(), 3u);
    EXPECT_TRUE(ChatComesToShow(world, "Jasper's goblin hat has brought Luna here!"));
}

TEST(EmoteWalk, AWordOfAnEventTransformsWhoSaysIt) {
    constexpr int NONE = -1, BEAR_COSTUME = 4002;
    EmoteRoom room(1);
    // Waits for the set instead of reading it once, as the word goes to the server and the costume
    // has to load.
    auto wears = [&](int set) { return room.bench.StepUntil([&] { return room.Avatar(room.Own()).Set() == set; }); };
    EXPECT_TRUE(wears(NONE));
    SayInRoom(room, "boo!");
    EXPECT_TRUE(wears(BEAR_COSTUME));
    room.Settle();
    room.bench.Look("room/transformed", {"runs into"});
    // Anything from 0.02 to 0.12 passes. A costume with the wrong height would float or sink into
    // the floor.
    EXPECT_NEAR(room.Avatar(room.Own()).ShoesHeight(), 0.07, 0.05) << "it stands on its feet";

    room.AddComputer();  // asks what everybody wears
    room.Settle();
    EXPECT_TRUE(wears(BEAR_COSTUME));
}

TEST(EmoteWalk, AnActionItemIsSwitchedByItsEmoteAndToldToNewcomers) {
    constexpr int CAST = 93, PUT_AWAY = 94;
    EmoteRoom room(1, {.worn = WORN_WAND});
    Heard notices(EventHub::OnActionItem);
    room.Choose(room.Own(), "Special", "Cast a spell");
    EXPECT_TRUE(room.Plays(room.Own(), "wand_SpecialEmotion"));
    room.WaitForEnd(room.Own());
    room.bench.StepSeconds(0.5);
    // The emote is over, but the avatar now rests in another standing pose, which shows that the
    // item stays switched on.
    EXPECT_TRUE(room.Avatar(room.Own())
                    .GetCharRnd()
                    ->GetBody()
                    ->Get<Animator>()
                    ->CurrentState()
                    .name.starts_with("ActionStand"));

    room.AddComputer();
    room.Settle();
    // A notice is the emote plus a band: casting is 300093. What is reported as on is 100094, with
    // the emote that can end it.
    std::tuple played(room.Own(), 300000 + CAST), isOn(room.Own(), 100000 + PUT_AWAY);
    EXPECT_EQ(notices.All(), (std::vector{played, isOn, isOn, isOn})) << "once for each of the three";

    room.Tap(room.Own());
    // While the item is on, the emote that puts it away is the one thing offered.
    EXPECT_EQ(room.Offered(), std::vector{PUT_AWAY});
    EXPECT_TRUE(room.bench.Shows("A0/Action"));
    room.bench.Look("room/emotes/action_item", {"runs into"});
    room.bench.Touch("Wand away");
    EXPECT_TRUE(room.Plays(room.Own(), "wand_ActionSpecialEmotion"));
    EXPECT_EQ(std::get<1>(notices.Last()), 400000 + PUT_AWAY);
    room.WaitForEnd(room.Own());
    EXPECT_TRUE(ActionItemManager::GetChar(room.Own())->useActionItem.empty());
}

TEST(ActionItems, ANoticeIsAnEmoteInABand) {
    using enum ActionItemManager::HEAD_TYPE;
    // A band begins one above the round number: 200000 is still the first band with emote 100000,
    // and 200001 is the second with emote 1. 100000 and below belong to no band and come back
    // unchanged.
    const std::tuple<int, ActionItemManager::HEAD_TYPE, int> cases[] = {{7, NONE, 7},
                                                                        {100000, NONE, 100000},
                                                                        {100001, ADD_ACTION_ON, 1},
                                                                        {200000, ADD_ACTION_ON, 100000},
                                                                        {200001, ADD_ACTION_OFF, 1},
                                                                        {300093, PLAY_ACTION_ON, 93},
                                                                        {400001, PLAY_ACTION_OFF, 1}};
    for (auto [notice, band, emote] : cases) {
        EXPECT_EQ(ActionItemManager::GetType(notice), band) << notice;
        EXPECT_EQ(ActionItemManager::ConvertEmotionID(notice), emote) << notice;
    }
}

TEST(RideWalk, ATandemTakesOnePassengerAndSetsHimDown) {
    EmoteRoom room(2, {.worn = WORN_TANDEM});
    room.Tap(room.Own());
    // The own avatar is no passenger, so the offer is missing there.
    EXPECT_FALSE(room.bench.Shows("Target/Ride"));
    room.bench.PressKey(Key::Escape);
    room.Tap(room.Other());
    room.bench.Look("room/emotes/ride_offer", {"runs into"});
    room.bench.Touch("Target/Ride");
    room.bench.StepUntil([&] { return room.IsAboard(room.Other(), room.Own()); });
    room.Settle();

    room.Tap(room.Other(1));
    // The tandem's one place is taken, so the second computer player gets no offer.
    EXPECT_FALSE(room.bench.Shows("Target/Ride"));
    room.bench.Touch("Hello");
    EXPECT_TRUE(room.Shows("You can't do this on a shared ride."));
    room.bench.PressKey(Key::Escape);

    // Where the rules ask for an emote all the same, everybody gets off first.
    EmotionManager::Inst()->PlayEmotion(room.Own(), BOW);
    EXPECT_TRUE(room.Plays(room.Own(), "Bow"));
    EXPECT_FALSE(PlayerInfo::Inst()->m_isDualRide());
    // Both sides have to forget the ride; a passenger still marked as one would stay bound to a
    // ride that is over.
    EXPECT_FALSE(room.Avatar(room.Other()).m_isDualRideSlave);
    EXPECT_TRUE(TouchCtrl::EnableUI());
}

TEST(RideWalk, ABusFillsItsFreeSeatsAndTellsNewcomers) {
    EmoteRoom room(3, {.worn = WORN_BUS});
    auto pressRideButton = [&](int other) {
        // Opened by uid and not by a tap, so it works for somebody who already sits on the bus or
        // is hidden by it.
        UIManager::Inst()->OpenEmotionWindow("Guest", room.Other(other), FIGURE::M1);
        room.bench.Touch("Target/Ride");
        room.bench.StepSeconds(4);
    };
    // The second press on player 1 sets him down again, which leaves a gap between the other two.
    for (int other : {0, 1, 2, 1}) pressRideButton(other);
    using Seats = std::array<uint32_t, 6>;
    EXPECT_EQ(PlayerInfo::Inst()->GetMultiRideUserUID(), (Seats{0, room.Other(0), 0, room.Other(2), 0, 0}));
    EXPECT_TRUE(room.IsAboard(room.Other(2), room.Own()));
    EXPECT_FALSE(room.IsAboard(room.Other(1), room.Own()));

    // Created after the boarding, so it holds nothing but the answer to the question below.
    Heard told(EventHub::OnDualRide);
    room.Room().TellAll(368, BodyWriter().U8(Gesture::WHO_RIDES).U32(room.Other(1)));
    room.bench.StepSeconds(1);
    // The event counts seats from 1 and the array from 0: index 1 is told as seat 2, index 3 as
    // seat 4.
    EXPECT_EQ(told.All(), (std::vector{std::tuple(room.Own(), room.Other(0), true, 2u),
                                       std::tuple(room.Own(), room.Other(2), true, 4u)}));

    pressRideButton(1);
    EXPECT_EQ(PlayerInfo::Inst()->GetMultiRideUserUID()[2], room.Other(1)) << "the first free seat";
    // With 0 for the passenger everybody gets off.
    EmotionManager::Inst()->SendDualRide_Unload(0);
    room.bench.StepSeconds(3);
    EXPECT_EQ(PlayerInfo::Inst()->GetMultiRideUserUID(), Seats{});
}

// The song has ended the ride, and its owner is back where it stood.
TEST(RideWalk, AfterASongAPassengerStandsBesideTheRide) {
    SongWorld world({.computers = 1}, SongWorld::Start::Later);
    Local::Member& owner = world.Computer(0);
    // Changed on the server after the room was built, so the others have to be told about the
    // owner before the ride can appear.
    world.servers.Of<Local::Belongings>(owner.account).Add(Local::ThingKind::ACCESSORY, WORN_TANDEM).isUsed = true;
    world.Room().TellAbout(owner);
    world.bench.StepSeconds(3);
    auto placeOf = [](uint32_t uid) { return Waitingroom_State::Inst()->GetCharInfo(uid)->Object().Position(); };
    auto distance = [&] { return glm::distance(placeOf(world.Me().Uid()), placeOf(owner.Uid())); };
    world.Room().OfferRide(owner, world.Me().Uid());
    world.Touch("Accept");
    world.Room().TellAll(368, BodyWriter().U8(Gesture::MOUNT).U32(owner.Uid()).U32(world.Me().Uid()).U8(2));
    // On the ride both avatars stand at practically the same place; that is the state from which
    // the song starts.
    ASSERT_TRUE(world.bench.StepUntil([&] { return distance() < 0.1f; }));

    world.Launch();
    world.WaitForSong();
    world.DanceToResult();
    world.CloseResult();
    world.bench.StepSeconds(1);
    world.bench.Look("room/after_a_ride", {"runs into"});
    // Had the passenger been left where the ride was, he would stand inside its owner.
    EXPECT_GT(distance(), 0.5f);
}

TEST(RideWalk, APassengerGetsOffByWalking) {
    // A new room for each kind of ride, so that nothing of the first is left for the second.
    for (uint32_t ride : {WORN_TANDEM, WORN_BUS}) {
        EmoteRoom room(1);
        Local::Member& owner = room.Computer(0);
        room.servers.Of<Local::Belongings>(owner.account).Add(Local::ThingKind::ACCESSORY, ride).isUsed = true;
        room.Room().TellAbout(owner);
        room.Settle();
        room.Room().OfferRide(owner, room.Own());
        room.Touch("Accept");
        // The last seat of the bus, or the one behind the driver of the tandem.
        uint8_t seat = ride == WORN_BUS ? 6 : 2;
        room.Room().TellAll(368, BodyWriter().U8(Gesture::MOUNT).U32(owner.Uid()).U32(room.Own()).U8(seat));
        room.bench.StepUntil([&] { return room.IsAboard(room.Own(), owner.Uid()); });
        room.Settle();

        Heard told(EventHub::OnDualRide);
        glm::vec2 stick = room.bench.PlaceOf("Joystick/Out");
        room.bench.Drag(stick, stick + glm::vec2(60, 0));
        room.Settle();
        // On the bus the seat is told as it was taken, 6; getting off the tandem is told with 1,
        // although the mount had 2.
        EXPECT_EQ(told.Last(), std::tuple(owner.Uid(), room.Own(), false, ride == WORN_BUS ? 6u : 1u));
        EXPECT_FALSE(room.IsAboard(room.Own(), owner.Uid()));
        // A passenger's own list of seats stays empty, since the ride belongs to somebody else.
        EXPECT_EQ(PlayerInfo::Inst()->GetMultiRideUserUID(), (std::array<uint32_t, 6>{}));
    }
}
