/*
 * Opens the lobby's event window and checks its lessons and quests, both as rows on the screen and
 * as records on the server. Tests that change the client's quests do so before OpenQuests, so that
 * the rows are filled from them. After a later change they touch a tab or the filter, which fills
 * the rows again.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/quests/quests.h"
#include "server/social/post_office.h"
#include "social/quests/quest_manager.h"
#include "social/social_records.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

using testing::ElementsAre;

namespace {

// ASSERT_TRUE leaves just this function, so a caller goes on even when the window has not opened.
void OpenEvents(LobbyWorld& world) {
    world.Touch("MoreMenuButton");
    world.Touch("EventButton");
    ASSERT_TRUE(world.Shows("Lessons/Filter"));
    world.bench.StepSeconds(0.5);
}

class EventWindow : public testing::Test {
protected:
    // The pages share the same row paths, so the page that is active decides. An empty path gives
    // the row itself.
    static SceneObject& Part(int row, const std::string& path) {
        for (Ref<SceneObject> page : UIManager::Inst()->UIObj(UITYPE::EVENTUI)->FindChild("Window")->Children())
            if (Ref<SceneObject> part = page->FindChild(fmt::format("List/View/Rows/{}{}", row, path));
                part && page->IsActive())
                return *part;
        throw Error("no such row");
    }
    static std::string TextOf(int row, const char* path) { return Part(row, path).Get<Label>()->Text(); }
    static std::vector<std::string> Titles() {
        std::vector<std::string> titles;
        // Unused rows stay in the tree with an alpha of 0, so the first such row ends the list. At
        // most five rows are read, and a longer list is cut off there.
        for (int row = 0; row < 5 && Part(row, "").Get<Widget>()->Alpha() > 0; ++row)
            titles.push_back(TextOf(row, "/Title"));
        return titles;
    }
    static QuestInfo& Quest(int id) { return *QuestManager::Inst()->GetQuest(id); }

    void OpenQuests() {
        OpenEvents(world);
        world.Touch("QuestsTab");
        world.bench.Step(5);
    }

    // Quest 1 lacks one count of three. Quests 2 and 5 are already done, which gives the filter
    // something to hide.
    LobbyWorld world{{.prepare = [](LobbyWorld& world) {
        world.Own<Local::Quests>().Of(1).count = 2;
        for (uint32_t id : {2, 5}) world.Own<Local::Quests>().Of(id) = {id, 1, true};
    }}};
};

TEST_F(EventWindow, OpensOnTheLessonsAndKeepsThePageLastChosen) {
    OpenEvents(world);
    EXPECT_THAT(Titles(), ElementsAre("Bubble lesson", "Classic lesson", "Tune your device"));
    world.bench.Look("lobby/events/lessons");
    world.Touch("Lessons/Filter");
    EXPECT_THAT(Titles(), ElementsAre("Bubble lesson", "Classic lesson"));

    world.Touch("QuestsTab");
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(world.bench.Shows("EVENTUI"));
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
    // OpenEvents would fail here, since it expects the lessons' filter and the window now comes
    // back on the quests.
    world.Touch("MoreMenuButton");
    world.Touch("EventButton");
    world.bench.StepSeconds(0.5);
    EXPECT_THAT(Titles(), ElementsAre("Warm-up", "A crew of your own", "Full house", "Thank a friend", "Good company"));
    world.Touch("Quests/Filter");
    EXPECT_THAT(Titles(), ElementsAre("Warm-up", "A crew of your own", "Full house", "Thank a friend"));
}

TEST_F(EventWindow, AFullQuestIsClaimedOnce) {
    OpenQuests();
    EXPECT_EQ(TextOf(0, "/Progress/Text"), "2 / 3");
    EXPECT_FALSE(Part(0, "/Button").Get<Button>()->IsInteractive());
    // The server adds the third count. Going to the other tab and back fills the rows again, and
    // the button then answers.
    Local::CountForQuests(world.servers, world.Account(), "song");
    world.Touch("LessonsTab");
    world.Touch("QuestsTab");
    world.bench.Look("lobby/events/quests");
    world.Touch("Quests/List/View/Rows/0/Button");
    world.bench.StepSeconds(0.5);
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 3500);
    // A claimed quest sinks below the three open ones, from row 0 to row 3.
    EXPECT_EQ(Titles().at(3), "Warm-up");
    EXPECT_FALSE(Part(3, "/Button").Get<Button>()->IsInteractive());

    // Claims again past the disabled button. The money is read after a restart, so 3500 shows both
    // that the first claim was kept and that the second paid nothing.
    QuestManager::Inst()->CompleteQuest(1, Quest(1).Slot);
    world.RestartServers();
    EXPECT_TRUE(Quest(1).IsComplete);
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 3500u);
}

TEST_F(EventWindow, NamingAFriendCompletesItsQuest) {
    world.servers.AddAccount("phone-2", "Milo", GameAccount::MALE);
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
    OpenQuests();
    // Row 3 has to be scrolled into view before its button can be touched.
    world.bench.Drag(world.bench.PlaceOf("Quests/List/View/Rows/2/Title"),
                     world.bench.PlaceOf("Quests/List/View/Rows/0/Title"), 1);
    world.bench.StepSeconds(1);
    world.bench.Look("lobby/events/quests_scrolled");
    world.Touch("Quests/List/View/Rows/3/Button");
    ASSERT_TRUE(world.Shows("POPUP_INVITE"));
    world.bench.Get<InputField>("POPUP_INVITE/Window/Input").SetValue("Milo");
    world.Touch("Buttons/Confirm");
    EXPECT_TRUE(world.bench.StepUntil([] { return Quest(8).IsComplete; }));
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 4000);
    const auto& letters = world.servers.Of<Local::Mailbox>(*world.servers.FindByName("Milo")).letters;
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(std::tuple(letters[0].kind, letters[0].sender), std::tuple(Local::Letter::EVENT_INVITATION, "Luna"));
}

TEST_F(EventWindow, ARowShowsOddCounts) {
    Quest(1).NowCount = 1, Quest(1).MaxCount = 1000;
    // A count above its maximum is cut for display: 9 of 2 reads "2 / 2".
    Quest(3).NowCount = 9;
    Quest(8).NowCount = 1;
    OpenQuests();
    EXPECT_FLOAT_EQ(Part(0, "/Progress").Get<ProgressBar>()->Value(), 0.002f);
    EXPECT_EQ(TextOf(1, "/Progress/Text"), "2 / 2");
    EXPECT_EQ(Quest(8).Type, QUEST_TYPE::DEFAULT);
    EXPECT_EQ(Part(3, "/Button").Get<Button>()->NormalSprite(), "event_slot_btn_receive");
}

TEST_F(EventWindow, ACouponsBadgeGoesWithItsQuest) {
    // Coupon 3 is the free one and has no tens digit, while coupon 6 shows a 5 in its units. The
    // last number picks the expiry: 4 reads "Forever" and 2 reads "7 days".
    for (auto [id, coupon, day] : {std::tuple(1, 3, 4), {3, 6, 2}}) {
        Quest(id).Female_ItemType = eItemType::Item_Coupon;
        Quest(id).Female_ItemSeq = coupon, Quest(id).Female_Owner = day;
    }
    OpenQuests();
    world.bench.Look("lobby/events/coupons");
    auto digit = [](int row, const char* path) { return Part(row, path).Get<Sprite>()->SpriteName(); };
    EXPECT_TRUE(Part(0, "/Reward/Coupon/Free").IsActive());
    EXPECT_EQ(digit(0, "/Reward/Coupon/Tenth"), "");
    EXPECT_EQ(TextOf(0, "/Reward/Coupon/Category") + TextOf(0, "/Reward/Coupon/Expiration"), "TopsForever");
    EXPECT_EQ(digit(1, "/Reward/Coupon/Units"), "item_popup_coupon_slot_num5");
    EXPECT_EQ(TextOf(1, "/Reward/Coupon/Expiration"), "7 days");

    // The filter drops quest 1 and the rows move up, so row 1 goes from a quest with a coupon to
    // one without. The badge must not stay behind on the reused row.
    Quest(1).IsComplete = true;
    world.Touch("Quests/Filter");
    EXPECT_EQ(Part(1, "/Reward/Coupon").Get<Widget>()->Alpha(), 0);
}

}  // namespace

WANDER(EventWindow, LobbyWorld, OpenEvents(world))
