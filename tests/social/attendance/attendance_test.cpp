/*
 * Plays the weekly attendance card through the lobby and compares what its window shows with what
 * the local servers hold and received. AttendanceWorld prepares the server side first, moving the
 * clock to a chosen weekday and filling in stamped days and stamp count, and then the client
 * enters the lobby. The tests touch buttons, let time pass and read the card back as a short
 * string through Week. Client and server keep their own idea of the player's money, and some tests
 * set the two apart on purpose.
 */
#include "server/quests/attendance.h"

#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/date_time.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/quests/quests.h"
#include "social/attendance/attendance_slot.h"
#include "social/social_records.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

namespace {

// These follow DayOfWeek, where the week starts at Sunday with 0, while the card itself runs from
// Monday to Sunday.
constexpr int SUNDAY = 0, MONDAY = 1, THURSDAY = 4;

// A player who has had the lessons comes into the lobby at noon of that day, and is shown the card.
class AttendanceWorld : public LobbyWorld {
public:
    explicit AttendanceWorld(int today = THURSDAY, std::vector<uint32_t> stamped = {}, uint32_t stamps = 0)
        : LobbyWorld({.isNew = true, .prepare = [=](LobbyWorld& world) {
                          DateTime now = DateTime::Now();
                          // The extra 7 keeps the target in the future whatever the real day is.
                          // On a real Wednesday (3), Thursday (4) gives 4 - 3 + 7 = 8 days ahead;
                          // on a real Saturday (6), Sunday (0) still gives 1.
                          DateTime noon = now.Date().AddDays(today - now.DayOfWeek() + 7).AddSeconds(12 * 3600);
                          world.servers.Rules.clockAhead = (noon - now).TotalSeconds();
                          world.Own<Local::Quests>().Of(6).isComplete = true;
                          world.Own<Local::Belongings>().stamps = stamps;
                          // The clock has been moved by now, so these days belong to the card of
                          // the shifted week. Day 1 is Monday.
                          Local::AttendanceCard::OfThisWeek(world.servers, world.Account()).days = stamped;
                      }}) {
        EXPECT_TRUE(Shows("ATTENDANCE_REWORD/Window"));
    }

    // From Monday to the bonus: stamped, missed, or neither.
    std::string Week() {
        std::string week;
        // The stamp is looked for first, so a day that shows one counts as stamped whatever else
        // is visible. Thursday with days 1 and 3 stamped reads "x?x.....": Tuesday is missed, and
        // Thursday has not been stamped yet.
        for (std::string day : {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday", "Bonus"})
            week += bench.Shows(day + "/Stamp") ? 'x' : bench.Shows(day + "/Check") ? '?' : '.';
        return week;
    }
    std::string Stamps() { return bench.Get<Label>("Stamps/Count").Text(); }
    void Answer(const char* button, const std::string& answer) {
        Touch(button);
        Touch("Popup_YesOrNo/" + answer);
        bench.StepSeconds(1);
    }
    bool Says(TextEnum text) { return Shows(TextManager::GetText(text), 2); }
};

TEST(Attendance, TheDaysFirstLobbyStampsTheCardAndARestartDoesNot) {
    AttendanceWorld world(THURSDAY, {1, 3});
    EXPECT_EQ(world.Week(), "x?x.....");
    EXPECT_NEAR(world.bench.PlaceOf("Focus").x, world.bench.PlaceOf("Thursday/Reward").x, 1);
    world.bench.SavePicture("screens/social/attendance/before");
    world.bench.StepSeconds(1.5);
    // Thursday's stamp lands only after the card has been open for a moment, and the focus frame
    // that marked the day goes with it.
    EXPECT_EQ(world.Week(), "x?xx....");
    EXPECT_FALSE(world.bench.Shows("Focus"));
    EXPECT_EQ(world.Stamps(), "1");
    EXPECT_EQ(ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, 21), 1);
    world.bench.Look("social/attendance/card");
    world.Touch("HelpButton");
    world.bench.Look("social/attendance/help");
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(world.bench.Shows("Help/Box")) << "the back key closes the help, not the card";
    world.Touch("AttendanceFam");
    EXPECT_TRUE(world.Says(TextEnum::Attendance_Click_Fail));

    world.RestartServers();
    // Today is already stamped, so the lobby does not bring up the card by itself and the player
    // has to open it from the menu.
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ATTENDANCE_REWORD));
    // The record is emptied so that the count below covers only what opening the card again sends.
    world.servers.Game.Forget();
    world.Touch("MoreMenuButton");
    world.Touch("AttendanceButton");
    world.bench.StepSeconds(2);
    EXPECT_EQ(world.Week(), "x?xx....");
    EXPECT_EQ(world.servers.Game.Received(383).size(), 1u);

    // Next Monday the card is blank again.
    world.servers.Rules.clockAhead += 4 * 86400;
    world.RestartClient();
    world.bench.StepSeconds(2);
    // Thursday plus 4 days is Monday, and the new login earns that day's stamp at once, which
    // takes the count from 1 to 2.
    EXPECT_EQ(world.Week(), "x.......");
    EXPECT_EQ(world.Stamps(), "2");
}

TEST(Attendance, MakingUpTheLastMissedDayFillsTheWeek) {
    AttendanceWorld world(SUNDAY, {1, 3, 4, 5, 6});
    world.bench.StepSeconds(1.5);
    EXPECT_EQ(world.Week(), "x?xxxxx.");
    world.Answer("Tuesday/Check", "No");
    // One request fetched the week and one stamped Sunday. Answering No adds none.
    EXPECT_EQ(world.servers.Game.Received(383).size(), 2u);

    // Only the server's balance drops below the price of 300. The client still believes it can
    // pay, so it asks the question and the refusal has to come from the server.
    uint32_t beat = std::exchange(world.Own<Local::Belongings>().beat, 299);
    world.Answer("Tuesday/Check", "Yes");
    EXPECT_TRUE(world.Says(TextEnum::Attendance_Error01));
    EXPECT_EQ(world.Week(), "x?xxxxx.");
    world.bench.StepSeconds(4);

    // Now the client's own balance is one short, so it must refuse before asking anything.
    int known = PlayerInfo::Inst()->GameMoney();
    PlayerInfo::Inst()->SetGameMoney(299);
    world.Touch("Tuesday/Check");
    EXPECT_TRUE(world.Shows("You don't have enough money."));
    EXPECT_FALSE(UIManager::Inst()->IsShowing(UITYPE::POPUP_YESORNO)) << "nothing is asked";
    world.bench.StepSeconds(4);

    // Both sides need their balance back, or one of them would refuse again. From 3300 the price
    // leaves 3000, and Tuesday's 400 makes 3400.
    PlayerInfo::Inst()->SetGameMoney(known);
    world.Own<Local::Belongings>().beat = beat;
    world.Touch("Tuesday/Check");
    EXPECT_TRUE(world.Shows("Make up this day for 300 beat?"));
    world.Touch("Popup_YesOrNo/Yes");
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Week(), "xxxxxxxx");
    // Sunday's 300 and Tuesday's 400 for the price of 300, and the week's cash.
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 3400);
    EXPECT_EQ(PlayerInfo::Inst()->Cash(), 10);
}

TEST(Attendance, ACouponWithoutAPeriodStillHasItsBadge) {
    AttendanceWorld world;
    auto shows = [&](eItemType type) {
        // The slot is filled directly with no period given, so only the item type can decide about
        // the badge.
        world.bench.Get<AttendanceDaySlot>("Saturday").SetInfo({.Male_ItemType = type, .Male_ItemSeq = 3});
        return world.bench.Get<Widget>("Saturday/Reward/Coupon").Alpha() > 0;
    };
    EXPECT_TRUE(shows(eItemType::Item_Coupon));
    EXPECT_FALSE(shows(eItemType::Item_Beat));
}

TEST(Attendance, StampsAreTradedWhileThereAreEnough) {
    // Monday is stamped beforehand, so no new stamp disturbs the count: 25 - 20 leaves 5, too few
    // for the trade of ten.
    AttendanceWorld world(MONDAY, {1}, 25);
    world.Answer("Twenty/Trade", "No");
    EXPECT_EQ(world.Stamps(), "25");
    world.Answer("Twenty/Trade", "Yes");
    EXPECT_EQ(world.Stamps(), "5");
    EXPECT_EQ(ItemManager::Inventory()->GetItemCount(TABLE_TYPE::ACCESSORY, 2001), 1);
    world.bench.StepSeconds(4);
    world.Touch("Ten/Trade");
    EXPECT_TRUE(world.Says(TextEnum::Attendance_Stamp02));
    // Fetching the week and the accepted trade make two. The declined trade and the one without
    // enough stamps send nothing.
    EXPECT_EQ(world.servers.Game.Received(383).size(), 2u);
}

TEST(Attendance, AQuestionThatOutlivesTheCardSendsNothing) {
    // Thursday is stamped already, so opening the card sends a single request, and one more would
    // have to come from the question.
    AttendanceWorld world(THURSDAY, {4});
    world.Touch("Monday/Check");
    EventHub::Reconnect();
    world.bench.Step();
    EXPECT_FALSE(world.bench.Shows("ATTENDANCE_REWORD"));
    // The question may close together with the card or stay behind. Either is accepted, as long as
    // a Yes sends nothing.
    if (world.bench.Shows("Popup_YesOrNo/Yes")) world.Touch("Popup_YesOrNo/Yes");
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.servers.Game.Received(383).size(), 1u);
}

TEST(Attendance, ACardWithoutItsWeekGoesAway) {
    LobbyWorld world;
    // This handler takes the request and never replies, so the card waits for its week until it
    // gives up.
    world.servers.Game.On(383, [](ServerSession&, BodyReader) {});
    world.Touch("MoreMenuButton");
    world.Touch("AttendanceButton");
    world.bench.StepSeconds(18);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ATTENDANCE_REWORD));
    EXPECT_TRUE(UIManager::Inst()->IsAsking());
}

}  // namespace

WANDER(Attendance, AttendanceWorld)
