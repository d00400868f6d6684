/*
 * Plays through the quest books: getting them, equipping one, filling its quests, taking the
 * reward, paying to complete it, throwing it away, and sailing the map. Progress is made by
 * telling the servers of a deed through CountForBook instead of dancing, and the window or map is
 * then touched by name. Results are read from both sides, the widgets and ItemManager on the
 * client and the belongings and QuestBooks on the server. A test that changes a server record by
 * hand restarts the client before it looks, so that the client loads the new state.
 */
#include <gmock/gmock.h>

#include "core/screens/ui_manager.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/quests/presents.h"
#include "server/quests/quest_books.h"
#include "server/social/post_office.h"
#include "social/quest_book.h"
#include "social/quests/books/quest_book_item.h"
#include "social/quests/books/quest_book_reward.h"
#include "social/quests/map/quest_map_ui.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

using Local::CountForBook;

namespace {

// The number of a given book is 100 plus its id, so book 1 becomes 101. Giving the same book twice
// would repeat the number, so a second copy is given only after the first is gone.
void Give(LobbyWorld& world, std::initializer_list<uint32_t> books) {
    for (uint32_t id : books) world.Own<Local::QuestBooks>().Add(world.servers, id, 100 + id);
}

struct QuestBookWalk : testing::Test {
    // An initializer_list doesn't own its elements, so the ids are copied into a vector that the
    // lambda keeps. The default of 3000 beat is what the map tests count from.
    static LobbyWorld::Options With(std::initializer_list<uint32_t> books, uint32_t beat = 3000) {
        return {.prepare = [books = std::vector(books), beat](LobbyWorld& world) {
            for (uint32_t id : books) Give(world, {id});
            world.Own<Local::Belongings>().beat = beat;
        }};
    }
    static void Touch(LobbyWorld& world, const std::string& what) {
        world.Touch(what);
        world.bench.StepSeconds(0.6);
    }
    // The button in the row of the book, which is in the list.
    static void TouchAction(LobbyWorld& world, const std::string& name) {
        // Each row has a button called Action, so the row is found by the name of its book and the
        // button by the row's full path. Rows without a book are skipped. FAIL ends only this
        // helper, and the test goes on after it.
        for (const Ref<QuestBookItem>& row :
             Scene::FindFirst<QuestBookItemWrap>()->Object().GetAllInChildren<QuestBookItem>(true))
            if (row->GetQuestBook() && row->GetQuestBook()->info->ItemName == name)
                return Touch(world, row->Object().Path() + "/Action");
        FAIL() << name << " is not in the list";
    }
    // The window's small map has them too.
    static std::string Point(int number) {
        // The path begins at the large map's object, so the points of the small map aren't touched
        // by mistake. The large map must be open when this is called.
        return fmt::format("{}/Point{}", QuestMap_UI::LoadQuestMapObject->Path(), number);
    }
    static bool IsOpen() { return UIManager::Inst()->State() == MenuState::QUESTBOOK_UI; }
};

TEST_F(QuestBookWalk, BooksThatAreGivenAreAmongTheOthers) {
    LobbyWorld world;
    // A book can arrive directly or in a letter, and both ways must reach the client's list
    // without a restart.
    Local::GivePresent(world.servers, world.Account(), Local::ThingKind::QUEST_BOOK, 1);
    EXPECT_TRUE(world.bench.StepUntil([] { return ItemManager::Func()->GetQuestBookList().size() == 1; }));
    Local::Letter gift{Local::Letter::GIFT, "Jasper", "Read this!", Local::ThingKind::QUEST_BOOK, 2};
    world.servers.Get<Local::PostOffice>().Deliver(world.Account(), gift);
    Touch(world, "MailButton");
    Touch(world, "TakeAll");
    EXPECT_TRUE(world.bench.StepUntil([] { return ItemManager::Func()->GetQuestBookList().size() == 2; }));
    EXPECT_EQ(world.Own<Local::QuestBooks>().books.size(), 2u);
}

TEST_F(QuestBookWalk, ABookIsStartedFilledByDancesAndPaysItsRewardOnce) {
    LobbyWorld world(With({1, 2, 3}));
    Touch(world, "QuestBookButton");
    EXPECT_EQ(world.bench.Get<Label>("Window/Name").Text(), "Summer Postcards") << "nothing is equipped: the first";
    world.bench.Look("social/quests/books");
    Touch(world, "Diary of a Beginner");
    Touch(world, Scene::FindFirst<QuestBookReward>()->Object().Path());
    world.bench.Look("social/quests/reward");
    Touch(world, "RewardPopup/Ground");
    EXPECT_FALSE(world.bench.Shows("RewardPopup"));
    TouchAction(world, "Diary of a Beginner");
    ASSERT_TRUE(ItemManager::Func()->GetEquipQuestBook());
    EXPECT_EQ(ItemManager::Func()->GetEquipQuestBook()->idNumber, 101u);
    EXPECT_FALSE(world.bench.Get<Button>("Window/Receive").IsInteractive());

    // The first quest is done and the second is half done, which gives 25%: one quest of four. A
    // quest that is only begun adds nothing to the rate.
    CountForBook(world.servers, world.Account(), "classic");
    CountForBook(world.servers, world.Account(), "bubble");
    // The window is still open, so this touch closes it and the next one opens it with the new
    // counts.
    Touch(world, "QuestBookButton");
    EXPECT_FALSE(IsOpen());
    Touch(world, "QuestBookButton");
    EXPECT_THAT(world.bench.Get<Label>("Quests/View/Text").Text(),
                testing::AllOf(testing::HasSubstr("① Dance to a Classic song\n[-][00A4B2](1/1)[Done]"),
                               testing::HasSubstr("② Dance to a Bubble song\n[-][D92B82](1/2)[Open]")));
    EXPECT_TRUE(world.bench.Shows("25%"));
    world.bench.Look("social/quests/equipped");

    // More deeds are counted than the quest needs: one of two is done and five are added. The
    // restart then checks that the progress is stored before the reward is taken.
    CountForBook(world.servers, world.Account(), "bubble", 5);
    CountForBook(world.servers, world.Account(), "win");
    CountForBook(world.servers, world.Account(), "perfect", 10);
    world.RestartServers();
    Touch(world, "QuestBookButton");
    Touch(world, "Window/Receive");
    Touch(world, "Popup_YesOrNo/Yes");
    // The reward goes to the belongings and the book leaves with it, so two of the three remain
    // and none is equipped. It can't be taken a second time.
    EXPECT_NE(world.Own<Local::Belongings>().Find(Local::ThingKind::ACCESSORY, 2014), nullptr);
    EXPECT_EQ(world.Own<Local::QuestBooks>().books.size(), 2u);
    EXPECT_FALSE(ItemManager::Func()->GetEquipQuestBook());
}

TEST_F(QuestBookWalk, ABookIsCompletedForMoneyOnlyByWhoHasIt) {
    // Completing this book costs 5000, so 5200 leaves 200. That is too little for the second copy
    // further down.
    LobbyWorld world(With({2}, 5200));
    world.Own<Local::QuestBooks>().books[0].until = "2020/01/01-00:00:00:000";  // even when its hour is over
    world.RestartClient();
    Touch(world, "QuestBookButton");
    world.bench.Look("social/quests/clear");
    Touch(world, "Window/Clear");
    Touch(world, "Popup_YesOrNo/Yes");
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 200u);
    EXPECT_TRUE(world.bench.Shows("100%"));
    EXPECT_FALSE(world.bench.Shows("Window/Clear"));
    EXPECT_TRUE(world.bench.Get<Button>("Window/Receive").IsInteractive());

    world.RestartClient();
    Touch(world, "QuestBookButton");
    // The action of a completed book takes its reward, even though its time is over. In the next
    // test the same button on an unfinished book offers to throw it away.
    TouchAction(world, "One Busy Hour");
    Touch(world, "Popup_YesOrNo/Yes");
    EXPECT_TRUE(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, 601));

    Give(world, {2});
    world.RestartClient();
    Touch(world, "QuestBookButton");
    // The new copy is picked by its rate. With 200 left, the touch on Clear must bring no question
    // and take nothing.
    Touch(world, "0%");
    Touch(world, "Window/Clear");
    EXPECT_FALSE(world.bench.Shows("Popup_YesOrNo"));
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 200u);
}

TEST_F(QuestBookWalk, AnExpiredBookIsThrownAwayAndTheLastOneClosesTheWindow) {
    // A single book, so that throwing it away leaves the list empty and the window has nothing
    // more to show.
    LobbyWorld world(With({2}));
    world.Own<Local::QuestBooks>().books[0].until = "2020/01/01-00:00:00:000";
    world.RestartClient();
    Touch(world, "QuestBookButton");
    EXPECT_TRUE(world.bench.Shows("Time is up"));
    TouchAction(world, "One Busy Hour");
    EXPECT_TRUE(world.bench.Shows("Throw away One Busy Hour?"));
    Touch(world, "Popup_YesOrNo/Yes");
    EXPECT_TRUE(world.Own<Local::QuestBooks>().books.empty());
    EXPECT_FALSE(IsOpen());
}

TEST(QuestBookOrder, GoesByRateGradeOrTimeAndThenTheNewestFirst) {
    QuestBookInfo infos[4];
    std::vector<std::shared_ptr<QuestBook>> books;
    struct {
        uint8_t rate;
        RATING_TYPE grade;
        int64_t time;
    } rows[] = {{50, RATING_TYPE::NORMAL, 7},
                {0, RATING_TYPE::JEWEL, INT64_MAX},
                {50, RATING_TYPE::MAGIC, 3},
                {100, RATING_TYPE::NORMAL, INT64_MAX}};
    // The books point into infos without owning it, so the array has to outlive them. INT64_MAX
    // stands for a book without a time limit.
    for (int i = 0; i < 4; ++i) {
        infos[i].ID = i + 1;
        infos[i].RatingType = rows[i].grade;
        books.push_back(std::make_shared<QuestBook>());
        books[size_t(i)]->info = &infos[i];
        books[size_t(i)]->achivementRate = rows[i].rate;
        books[size_t(i)]->timeValue = rows[i].time;
    }
    // The types come in pairs, falling and then rising: 0 and 1 by rate, 2 and 3 by grade, 4 and 5
    // by time. Equal books go by the higher ID in both directions: with rate 50, book 3 stands
    // before book 1 in type 0 and in type 1. Each sort starts from the order the last one left, so
    // ties can't rest on the order of the input.
    const std::vector<int> orders[] = {{4, 3, 1, 2}, {2, 3, 1, 4}, {2, 3, 4, 1},
                                       {4, 1, 3, 2}, {4, 2, 1, 3}, {3, 1, 4, 2}};
    for (int type = 0; type < 6; ++type) {
        QuestBookItemWrap::Sort(books, type);
        std::vector<int> ids;
        for (const auto& book : books) ids.push_back(book->info->ID);
        EXPECT_EQ(ids, orders[type]) << type;
    }
}

TEST_F(QuestBookWalk, AMapIsSailedToItsLastPoint) {
    LobbyWorld world(With({4}));
    Touch(world, "QuestBookButton");
    Touch(world, "Window/Map");
    world.bench.Look("social/quests/small_map");
    EXPECT_FALSE(world.bench.Shows("Window/OpenMap")) << "it isn't equipped";
    TouchAction(world, "Treasure Map");
    // This fills the quest of point 4 while the earlier ones are open. It must not give out the
    // treasure, neither when the book is taken off nor when the point is touched.
    CountForBook(world.servers, world.Account(), "perfect", 10);  // the last quest is done first
    world.bench.StepSeconds(0.2);
    Touch(world, "Window/Equipped/Action");
    EXPECT_FALSE(world.Own<Local::QuestBooks>().books[0].isEquipped) << "its treasure waits for the others";
    TouchAction(world, "Treasure Map");
    CountForBook(world.servers, world.Account(), "classic");
    world.bench.StepSeconds(0.2);
    Touch(world, "Window/OpenMap");
    world.bench.Look("social/quests/map");

    Touch(world, Point(2));  // not its turn
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 3000u);
    // Only the point whose turn it is pays. It gives 200 and the ship moves to it; another touch
    // on the same point gives nothing more.
    Touch(world, Point(1));
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 3200u);
    EXPECT_EQ(QuestMap_UI::LoadQuestMapObject->FindChild("Ship")->LocalPosition(),
              world.bench.Find(Point(1)).LocalPosition());
    Touch(world, Point(1));
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 3200u);
    Touch(world, Point(4));
    EXPECT_FALSE(world.bench.Shows("Popup_YesOrNo")) << "two quests are missing";

    // The key closes the map and leaves the window of the books, from which the map is opened
    // again below.
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(0.2);
    EXPECT_FALSE(QuestMap_UI::LoadQuestMapObject);
    for (const char* deed : {"bubble", "win"}) CountForBook(world.servers, world.Account(), deed, 10);
    world.bench.StepSeconds(0.2);
    Touch(world, "Window/OpenMap");
    // The points are taken in order, with time for the ship to arrive before the next touch.
    // Together they add 400, from 3200 to 3600.
    for (int point : {2, 3}) {
        Touch(world, Point(point));
        world.bench.StepSeconds(1.5);
    }
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 3600u);
    // Answering No leaves the treasure where it is, so the same point asks again. Yes gives it
    // out, removes the book, and closes the map and the window, as this was the only book.
    Touch(world, Point(4));
    Touch(world, "Popup_YesOrNo/No");
    Touch(world, Point(4));
    Touch(world, "Popup_YesOrNo/Yes");
    world.bench.StepSeconds(2.5);
    EXPECT_NE(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, 606), nullptr);
    EXPECT_TRUE(world.Own<Local::QuestBooks>().books.empty());
    EXPECT_FALSE(QuestMap_UI::LoadQuestMapObject);
    EXPECT_FALSE(IsOpen());
}

TEST_F(QuestBookWalk, ARefusedRewardStaysAndOneWhoseAnswerIsLateIsTaken) {
    LobbyWorld world(With({4}));
    // The book is equipped in the server's record and not by a touch, so the client has to be
    // restarted to learn of it.
    world.Own<Local::QuestBooks>().books[0].isEquipped = true;
    CountForBook(world.servers, world.Account(), "classic");
    world.RestartClient();
    Touch(world, "BeatInTreasure");
    ASSERT_TRUE(world.bench.StepUntil([] { return bool(QuestMap_UI::LoadQuestMapObject); }));
    // A refused reward is not paid, so the beat stays at 3000. A delayed one is paid at once on
    // the server, 3200, but the answer takes 18 seconds. After about 16.6 the client still stands
    // at the first quest in both cases.
    for (Trouble trouble : {Trouble::Deny, Trouble::Delay}) {
        world.servers.Game.Misbehave(trouble, 18);
        Touch(world, Point(1));
        world.bench.StepSeconds(16);  // the player has been told by then
        EXPECT_EQ(QuestMap_UI::LoadQuestMapObject->Get<QuestMap_UI>()->GetNowReward()->QuestOrder, 1);
        EXPECT_EQ(world.Own<Local::Belongings>().beat, trouble == Trouble::Deny ? 3000u : 3200u);
    }
    world.servers.Game.Misbehave(Trouble::None);
    // The late answer still has to be taken when it comes, after the player was told of the
    // trouble. It moves the map on to the second quest, and nothing is touched again for it.
    EXPECT_TRUE(world.bench.StepUntil(
        [] { return QuestMap_UI::LoadQuestMapObject->Get<QuestMap_UI>()->GetNowReward()->QuestOrder == 2; }, 20));
}

// WANDER is given a type and not an object, so the four books have to come in through the default
// constructor. The wandering then begins with a touch on the button of the books.
struct QuestBookWorld : LobbyWorld {
    QuestBookWorld() : LobbyWorld({.prepare = [](LobbyWorld& world) { Give(world, {1, 2, 3, 4}); }}) {}
};
WANDER(QuestBooks, QuestBookWorld, world.Touch("QuestBookButton"))

}  // namespace
