/*
 * Checks the rules for adding, removing and raising EventHub's events. Listeners write what they
 * hear into one static list of notes, and Notes hands it over and empties it, so each check sees
 * only what came since the last one. Destroyed objects live until the frame ends, which is why
 * tests step the engine between a Destroy and its effect. The lists of handlers are static as
 * well: they stay when a hub goes, and a new hub empties them.
 */
#include "events/event_hub.h"

#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "social/chat_types.h"
#include "support/heard.h"

static std::vector<std::string> g_listenerNotes;

class Listener : public Component {
    COMPONENT(Listener)
public:
    void Cash(int amount) { g_listenerNotes.push_back(fmt::format("{} {}", Name(), amount)); }
    void CashToo(int amount) { g_listenerNotes.push_back(fmt::format("{} too {}", Name(), amount)); }
    void Once(int amount) {
        // Takes itself out while the event is still being raised, which must not disturb the
        // handlers after it.
        EventHub::OnChangeCash.Remove(this, &Listener::Once);
        Cash(amount);
    }
    void Recruit(int amount) {
        EventHub::OnChangeCash.Remove(this, &Listener::Recruit);
        EventHub::OnChangeCash.Add(this, &Listener::CashToo);
    }
    void Fail(int amount) { throw Error("no"); }
    void Keep(std::string notice) { g_listenerNotes.push_back(notice); }
    // A handler that goes on in the next frame. The text is taken by value, so the routine has its
    // own copy when the raise is long over.
    Routine KeepLater(std::string notice) {
        co_await NextFrame();
        Keep(notice);
    }
    // Raises an event in the middle of being destroyed, to show who can still hear it then.
    void OnDestroy() override { EventHub::ChangeCash(0); }
};
REFLECT(Listener, Component)

static void NoteCash(int amount) {
    g_listenerNotes.push_back(fmt::format("function {}", amount));
}

class EventHubTest : public testing::Test {
protected:
    EventHubTest() {
        Engine::Clear();
        Time::UseManualClock(0);
        g_listenerNotes.clear();
        // Comes last: the engine is clear and the notes are empty before the new hub is made.
        MakeHub();
    }
    ~EventHubTest() override { Engine::Clear(); }

    static EventHub& MakeHub() { return Scene::Create("EventHub").Add<EventHub>(); }
    static Listener* Make(const char* name) { return &Scene::Create(name).Add<Listener>(); }
    static std::vector<std::string> Notes() { return std::exchange(g_listenerNotes, {}); }
    using List = std::vector<std::string>;
};

TEST_F(EventHubTest, HandlersRunInTheOrderAddedAsOftenAsAdded) {
    Listener *a = Make("a"), *b = Make("b");
    EventHub::OnChangeCash.Add(b, &Listener::Cash);
    EventHub::OnChangeCash.Add(a, &Listener::Cash);
    // A plain function has no object of its own, so it is added in the name of an owner, here b.
    EventHub::OnChangeCash.Add(b, &NoteCash);
    EventHub::OnChangeCash.Add(b, &Listener::Cash);
    EventHub::ChangeCash(1);
    EXPECT_EQ(Notes(), (List{"b 1", "a 1", "function 1", "b 1"}));

    // The last equal handler goes, and one that isn't there changes nothing.
    EventHub::OnChangeCash.Remove(b, &Listener::Cash);
    EventHub::OnChangeCash.Remove(a, &Listener::CashToo);
    // The function belongs to b, so removing it in the name of a finds nothing. Owner and function
    // must both match.
    EventHub::OnChangeCash.Remove(a, &NoteCash);
    EventHub::ChangeCash(2);
    EXPECT_EQ(Notes(), (List{"b 2", "a 2", "function 2"}));

    EventHub::OnChangeCash.Remove(b, &NoteCash);
    EventHub::OnChangeCash.Remove(b, &Listener::Cash);
    EventHub::OnChangeCash.Remove(a, &Listener::Cash);
    EventHub::ChangeCash(3);
    EXPECT_EQ(Notes(), List{});
    EXPECT_TRUE(EventHub::OnChangeCash.IsEmpty());
}

TEST_F(EventHubTest, ARaiseWorksOnTheListAsItStood) {
    Listener *a = Make("a"), *b = Make("b");
    EventHub::OnChangeCash.Add(a, &Listener::Once);
    EventHub::OnChangeCash.Add(a, &Listener::Recruit);
    EventHub::OnChangeCash.Add(b, &Listener::Cash);
    EventHub::ChangeCash(1);
    // Once and Recruit both leave during this raise, yet b is still called. The handler that
    // Recruit adds is not, as it was not in the list when the raise began.
    EXPECT_EQ(Notes(), (List{"a 1", "b 1"}));
    EventHub::ChangeCash(2);
    // The newcomer stands at the end, so b comes before it now.
    EXPECT_EQ(Notes(), (List{"b 2", "a too 2"}));
}

TEST_F(EventHubTest, AnErrorLeavesTheRaise) {
    Listener *a = Make("a"), *b = Make("b");
    EventHub::OnChangeCash.Add(a, &Listener::Cash);
    EventHub::OnChangeCash.Add(a, &Listener::Fail);
    EventHub::OnChangeCash.Add(b, &Listener::Cash);
    // The error reaches whoever raised the event, and the handlers after the failing one are
    // skipped: b hears nothing.
    EXPECT_THROW(EventHub::ChangeCash(1), Error);
    EXPECT_EQ(Notes(), List{"a 1"});
}

TEST_F(EventHubTest, AHandlerEndsWithItsOwner) {
    Listener* a = Make("a");
    EventHub::OnChangeCash.Add(a, &Listener::CashToo);
    EventHub::OnChangeCash.Add(a, &NoteCash);
    // The rule holds for a method inherited from the base class and for other events too.
    EventHub::OnYesOrNoSquence.Add(a, &Listener::SetEnabled);
    Scene::Destroy(&a->Object());
    EventHub::ChangeCash(1);  // the object runs on until the frame ends
    EXPECT_EQ(Notes(), (List{"a too 1", "function 1"}));
    EXPECT_EQ(EventHub::GetYesOrSquenceCount(), 1);

    Engine::Step(0.02);
    EventHub::ChangeCash(2);
    // This also covers the goodbye: a raised the event with 0 while it was destroyed, but its own
    // handlers were gone by then.
    EXPECT_EQ(Notes(), List{});
    EXPECT_EQ(EventHub::GetYesOrSquenceCount(), 0);
}

TEST_F(EventHubTest, WhoeverHasSaidGoodbyeHearsNoneOfTheOthersGoodbyes) {
    Listener* parent = Make("parent");
    Listener* child = &Scene::Create("child", &parent->Object()).Add<Listener>();
    Listener* stranger = Make("stranger");
    for (Listener* one : {parent, child, stranger}) EventHub::OnChangeCash.Add(one, &Listener::Cash);
    Scene::Destroy(&parent->Object());
    Engine::Step(0.02);
    // The parent goes first and is heard by child and stranger. Then the child goes, and only the
    // stranger is left to hear it.
    EXPECT_EQ(Notes(), (List{"child 0", "stranger 0", "stranger 0"}));
}

TEST_F(EventHubTest, ListsOutliveTheHubAndANewHubStartsEmpty) {
    Listener* a = Make("a");
    Listener* b = Make("b");
    EventHub::OnChangeCash.Add(a, &Listener::Cash);
    EventHub::OnChangeCash.Add(b, &Listener::CashToo);
    Scene::Destroy(&EventHub::Inst()->Object());
    Engine::Step(0.02);
    EXPECT_EQ(EventHub::Inst(), nullptr);
    EventHub::ChangeCash(1);
    // Without a hub a raise reaches nobody, though both handlers are still in their list.
    EXPECT_EQ(Notes(), List{});
    EXPECT_FALSE(EventHub::Squence_PopupOK_HaveEvent());
    EventHub::OnChangeCash.Remove(a, &Listener::Cash);
    // Handlers can be removed without a hub: of the two, b's is left. The new hub then drops it,
    // so the next raise is silent too.
    EXPECT_EQ(EventHub::OnChangeCash.Count(), 1);

    MakeHub();
    EventHub::ChangeCash(2);
    EXPECT_EQ(Notes(), List{});

    // The developer's test scene keeps a hub of its own: the last one made counts, and its end silences all.
    EventHub& first = *EventHub::Inst();
    EventHub& second = MakeHub();
    EXPECT_EQ(EventHub::Inst(), &second);
    EventHub::OnChangeCash.Add(a, &Listener::Cash);
    Scene::Destroy(&first.Object());
    Engine::Step(0.02);
    EventHub::ChangeCash(3);
    // The first hub was no longer the current one, so its end leaves the handlers added since in
    // place.
    EXPECT_EQ(Notes(), List{"a 3"});
}

TEST_F(EventHubTest, AHandlerMayTakeItsArgumentsByValueAndTakeTime) {
    Listener* a = Make("a");
    EventHub::OnFamNoticeUpdate.Add(a, &Listener::Keep);
    EventHub::OnFamNoticeUpdate.Add(a, &Listener::KeepLater);
    EventHub::FamNoticeUpdate("공지");
    // The routine has started but waits for the next frame, so there is one note so far; the step
    // below brings the second.
    EXPECT_EQ(Notes(), List{"공지"});
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), List{"공지"});
}

TEST_F(EventHubTest, ChatPassesInGamesOnlyIfThePlayerWantsIt) {
    Heard chat(EventHub::OnChat);
    Heard system(EventHub::OnSystemMessage);
    // Outside a game both kinds of message pass, even with no PlayerInfo in the scene.
    EventHub::Chat("누리", "안녕", ChatType::Fam);
    EventHub::SystemMessage("입장");
    ASSERT_EQ(chat.Count(), 1);
    EXPECT_EQ(chat.Last(), std::tuple(std::string("누리"), std::string("안녕"), ChatType::Fam));
    EXPECT_EQ(system.Count(), 1);

    // In a game the player decides.
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    SceneManager::SetNowScene(SCENE::INGAME_CLASSIC);
    for (bool isChatOn : {false, true}) {
        player.m_IsIngameChatting = isChatOn;
        EventHub::Chat("누리", "안녕", ChatType::Fam);
        EventHub::SystemMessage("입장");
        // The bool counts as 0 or 1: with chat off the count stays at 1, with chat on it becomes
        // 2.
        EXPECT_EQ(chat.Count(), 1 + isChatOn);
        EXPECT_EQ(system.Count(), 1 + isChatOn);
    }
    // The current scene is static and would otherwise still be a game for the next test.
    SceneManager::SetNowScene(SCENE::NONE);
}

TEST_F(EventHubTest, AResultCameraIsAnnouncedToBothOnlyIfSomebodySorts) {
    SceneObject& camera = Scene::Create("camera");
    Heard plain(EventHub::OnChangeCamera);
    EventHub::ChangeCameraWithRenderQueue(&camera, 3001);
    // With nobody listening to the event that carries the render queue, the plain event is not
    // raised either.
    EXPECT_EQ(plain.Count(), 0);

    Heard sorting(EventHub::OnChangeCameraWithRenderQueue);
    EventHub::ChangeCameraWithRenderQueue(&camera, 3001);
    EXPECT_EQ(plain.Count(), 1);
    EXPECT_EQ(sorting.Last(), std::tuple(&camera, 3001));
}

TEST_F(EventHubTest, TheQueriesCountAndClear) {
    Listener *a = Make("a"), *b = Make("b");
    Heard answers(EventHub::OnYesOrNoSquence);
    // A Heard counts as a handler like any other, so there is one before the event is cleared.
    EXPECT_EQ(EventHub::GetYesOrSquenceCount(), 1);
    EventHub::ClearYesOrNoSquence();
    EventHub::YesOrNoSquence(true);
    EXPECT_EQ(answers.Count(), 0);

    EXPECT_FALSE(EventHub::Squence_PopupOK_HaveEvent());
    Heard confirmed(EventHub::OnSquence_PopupOK);
    EXPECT_TRUE(EventHub::Squence_PopupOK_HaveEvent());
    EXPECT_FALSE(EventHub::AddedNetStrength());
    EXPECT_FALSE(EventHub::IsAddedReceiveRequestRankingRoomTimeMethod());

    // Of every object, and no other operation.
    EventHub::OnChangeCash.Add(a, &Listener::Cash);
    EventHub::OnChangeCash.Add(b, &Listener::CashToo);
    EventHub::OnChangeCash.Add(b, &Listener::Cash);
    // Takes Cash away from a and b alike, without naming an owner, and leaves b's CashToo.
    EventHub::OnChangeCash.RemoveAll(&Listener::Cash);
    EventHub::ChangeCash(1);
    EXPECT_EQ(Notes(), List{"b too 1"});
}
