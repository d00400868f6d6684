// What a fam does together: its purse, its bell, its contests and its looks.
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "data/inventory/item_manager.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "net/request/net_loading.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "server/items/belongings.h"
#include "server/social/fam_calendar.h"
#include "server/social/fam_treasury.h"
#include "server/social/post_office.h"
#include "shop/closet/closet_world.h"
#include "social/fam/fam_event.h"
#include "social/fam/fam_event_tap.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_world.h"
#include "support/wanderer.h"

using Local::Belongings;
using Local::Fam;
using Local::FamMember;

namespace {

// Start of the path for touches on the window's purse buttons. The donation dialog is reached by a
// path of its own.
const std::string WINDOW = "FAM_WINDOW/Slide/";

// Moves the server's clock and then makes the client fetch the time, as it would otherwise go on
// counting from the old one. The seconds add up over several calls, and the wait at the end lets
// the screens follow.
void MoveClock(LobbyWorld& world, double seconds) {
    world.servers.Rules.clockAhead += seconds;
    TimeManager::ReloadTime();
    world.bench.StepSeconds(2);
}

// Money for everybody.
void MakeRich(FamWorld& world) {
    // Works on the servers' own data, and is handed to FamWorld as its setup. The player's sums
    // differ from the fam's, so a test that reads the wrong purse fails.
    world.Own<Belongings>().cash = 5000, world.Own<Belongings>().beat = 30'000;
    world.OwnFam()->cash = 400, world.OwnFam()->beat = 20'000;
}

}  // namespace

TEST(FamWalk, MembersGiveToThePurse) {
    FamWorld world(3, MakeRich);
    Bench& bench = world.bench;
    world.OpenWindow();
    bench.StepSeconds(3);
    EXPECT_EQ(world.Text("Beside/Purse/Beat/Text"), "20,000");
    bench.Look("social/fam/own_purse");

    // Opens the dialog and types, but doesn't confirm, so that the caller can look at the amount,
    // give it or leave. An empty amount leaves the field as it was opened.
    auto give = [&](const std::string& currency, const std::string& amount) {
        world.TouchAndWait(WINDOW + "Beside/Purse/" + currency);
        world.TouchAndWait("Donation/Amount");
        bench.Type(amount);
        bench.Step();
    };
    give("Beat", "12500");
    // The server's sum is raised together with the news about it, so that both sides agree when
    // the player's own gift is added later.
    world.OwnFam()->beat += 500;
    world.servers.Game.SendAll(388, BodyWriter().U8(29).U8(1).Text("Bo", 60).U32(500));
    bench.StepSeconds(0.5);
    EXPECT_EQ(world.Text("Beside/Purse/Beat/Text"), "20,500");
    EXPECT_EQ(bench.Get<InputField>("Donation/Amount").Value(), "12,500") << "another member's gift leaves it open";
    bench.Look("social/fam/donation");
    world.TouchAndWait("Donation/Buttons/Give");
    EXPECT_TRUE(bench.Shows("Give 12,500 beat to your fam?"));
    world.TouchAndWait("Popup_YesOrNo/Yes", 1);
    // The purse had 20,000, Bo gave 500 and the player 12,500, which makes 33,000. The player
    // keeps 17,500 of 30,000.
    EXPECT_EQ(world.OwnFam()->beat, 33'000u);
    EXPECT_EQ(world.Own<Belongings>().beat, 17'500u);
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 17'500);
    EXPECT_EQ(world.Text("Beside/Purse/Beat/Text"), "33,000");

    world.Own<Belongings>().bonusCash = 9000;  // stays with whom it was given to
    // With the bonus the player would have 14,000 and could pay. The refusal shows that only the
    // 5,000 of plain cash count for a gift.
    give("Cash", "9000");
    world.TouchAndWait("Donation/Buttons/Give");
    world.TouchAndWait("Popup_YesOrNo/Yes");
    EXPECT_TRUE(bench.Shows("You don't have enough money."));
    EXPECT_EQ(world.OwnFam()->cash, 400u);
    bench.StepSeconds(3);

    give("Cash", "");
    world.TouchAndWait("Donation/Buttons/Give");
    EXPECT_TRUE(bench.Shows("How much will you give your fam?")) << "nothing is asked";
    EXPECT_FALSE(UIManager::Inst()->IsShowing(UITYPE::POPUP_YESORNO));
    bench.StepSeconds(3);

    // Escape and Cancel are both tried as ways out. The first Escape may close the dialog only;
    // after Cancel the next one has to reach the window, so a dialog that went on taking the key
    // would show up here.
    world.TouchAndWait(WINDOW + "Beside/Purse/Cash");
    bench.PressKey(Key::Escape);
    bench.StepSeconds(0.5);
    EXPECT_FALSE(bench.Shows("Donation/Amount"));
    EXPECT_TRUE(Fam_UI::Opened());
    world.TouchAndWait(WINDOW + "Beside/Purse/Cash");
    world.TouchAndWait("Donation/Buttons/Cancel");
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);
    EXPECT_FALSE(Fam_UI::Opened()) << "the press is for the window now";
}

// Another member's gift shows at once, and a visited fam's purse is none of one's own.
TEST(FamWalk, AnothersGiftShowsInTheOpenWindow) {
    FamWorld world(1, MakeRich);
    // The packet speaks of 50 cash, but the server's purse stays at 400. That tells the two ways
    // apart: fetching the sum gives 400, adding the gift to the shown sum gives 450.
    auto tell = [&] {
        world.servers.Game.SendAll(388, BodyWriter().U8(30).U8(1).Text("Jasper", 60).U32(50));
        world.bench.StepSeconds(0.5);
    };
    tell();
    EXPECT_EQ(FamManager::Inst()->m_FamInfo.FamCash, 400) << "with the window closed it is fetched anyway";
    world.OpenWindow();
    tell();
    // 450 can only come from the packet's amount, since the server would still say 400.
    EXPECT_EQ(world.Text("Beside/Purse/Cash/Text"), "450");
}

TEST(FamWalk, TheGoldenBellRings) {
    FamWorld world(2, MakeRich);
    Bench& bench = world.bench;
    world.OpenWindow();
    bench.StepSeconds(3);
    EXPECT_FALSE(bench.Shows("Fam/BellUntil"));
    world.TouchAndWait("Bell/Button", 1);  // there is none yet
    world.TouchAndWait("BUYINGOPTION_COMMON/Window/Buy", 3);
    EXPECT_NE(world.OwnFam()->bellUntil, 0);
    // Buying from this button also rings the bell: the time is set on the server and no bell is
    // left among the belongings.
    EXPECT_EQ(world.Own<Belongings>().Find(Local::ThingKind::GENERAL, Local::FamTreasury::BELL), nullptr);
    EXPECT_TRUE(bench.Shows("Fam/BellUntil"));
    bench.StepSeconds(3);
    bench.Look("social/fam/bell");
    // Closing and opening again shows that the time isn't lost with the window in which the bell
    // was rung.
    world.TouchAndWait("FAM_WINDOW/Slide/Close", 1);
    world.OpenWindow();
    EXPECT_TRUE(bench.Shows("Fam/BellUntil"));

    uint32_t before = world.OwnFam()->points;
    world.Office().Earn(world.Account(), 30);
    // While the bell rings, the fam's points count double: 30 earned by a member add 60.
    EXPECT_EQ(world.OwnFam()->points, before + 60);

    // A second bell has to lengthen the running time by a day. Counting the day from now instead
    // would throw away what is left of the first.
    int64_t until = world.OwnFam()->bellUntil;
    world.Own<Belongings>().Add(Local::ThingKind::GENERAL, Local::FamTreasury::BELL);
    // The bell was put straight into the server's belongings, so the client has to load its
    // inventory again. Only then does the button ask whether to use a bell instead of offering one
    // for sale.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, false);
    bench.StepSeconds(1);
    world.TouchAndWait("Bell/Button");
    world.TouchAndWait("Popup_YesOrNo/Yes", 2);
    EXPECT_EQ(world.OwnFam()->bellUntil, until + TimeSpan::FromDays(1).Ticks);
}

TEST(FamWalk, TheBellRingsFromTheClosetToo) {
    // The player owns one bell but starts without a fam, so the test founds one on the server by
    // hand, with the player as its master.
    ClosetWorld world([](Belongings& own, int64_t) { own.Add(Local::ThingKind::GENERAL, Local::FamTreasury::BELL); });
    Fam& fam = world.servers.Shared<Local::Fams>().all.emplace_back(
        Fam{.uid = 7, .name = "Wrens", .masterUid = world.Account().uid});
    world.servers.Get<Local::FamOffice>().Join(world.Account(), fam);
    // Join changed the server only. The client must ask again to know of its fam before the bell
    // is used.
    FamManager::Inst()->UpdatePlayerFam();
    world.bench.StepSeconds(1);
    world.Use("Golden Bell");
    world.Touch("Popup_YesOrNo/Yes");
    world.bench.StepSeconds(4);
    EXPECT_NE(fam.bellUntil, 0);
    EXPECT_TRUE(world.Listed().empty()) << "it was the only one";
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

TEST(FamWalk, ABellWithoutAFamTellsWhy) {
    FamWorld world(2, [](FamWorld& made) {
        MakeRich(made);
        made.Own<Belongings>().Add(Local::ThingKind::GENERAL, Local::FamTreasury::BELL);
    });
    world.OpenWindow();
    world.TouchAndWait("Bell/Button", 1);
    // The player leaves while the question is still open, so the Yes comes from somebody without a
    // fam. The bell was given at the start so that the button leads to this question and not to
    // the shop.
    world.Office().Leave(world.Account());
    FamManager::Inst()->UpdatePlayerFam();
    world.bench.StepSeconds(1);
    world.TouchAndWait("Popup_YesOrNo/Yes", 1);
    EXPECT_TRUE(world.bench.Shows("You aren't in a fam."));
}

TEST(FamWalk, AnEventIsOpenedAndSettled) {
    FamWorld world(3, MakeRich);
    Bench& bench = world.bench;
    world.OpenWindow();
    world.TouchAndWait("Tabs/Event", 3);
    bench.Look("social/fam/event_none");
    world.TouchAndWait("Event/Open", 1);
    // The title is still empty, so Next only shows a message, and the same form is filled in
    // further below.
    world.TouchAndWait("Option/Next");
    EXPECT_TRUE(bench.Shows("Give your event a title."));
    bench.StepSeconds(3);
    bench.Get<InputField>("Option/TitleInput").SetValue("Winter Cup");
    auto type = [&](const std::string& rank, const std::string& amount) {
        world.TouchAndWait("Option/" + rank + "/Amount", 0.2);
        bench.Type(amount);
        bench.Step();
    };
    // The limit belongs to the form and not to the purse: 10,000 is accepted here although the fam
    // has only 400 cash. The amount is lowered to 300 afterwards so that the event can be paid.
    type("First", "20000");
    EXPECT_EQ(bench.Get<InputField>("Option/First/Amount").Value(), "10,000") << "the most for one prize";
    EXPECT_EQ(world.Text("EventPopup/Option/Costs/Cash"), "10,000");
    bench.Look("social/fam/event_form");
    bench.Get<InputField>("Option/First/Amount").SetValue("300");
    type("Second", "50");
    EXPECT_EQ(world.Text("EventPopup/Option/Costs/Cash"), "350");
    // Changing the currency also empties the amount. The cash falls from 350 to 300, but the beat
    // shows 0 and not 50, which is why the second prize is typed again below.
    world.TouchAndWait("Option/Second/Currency");
    bench.Look("social/fam/event_currency");
    world.TouchAndWait("Drop-down List/1/Currency/Text");
    EXPECT_EQ(world.Text("EventPopup/Option/Costs/Cash"), "300") << "it was cash";
    EXPECT_EQ(world.Text("EventPopup/Option/Costs/Beat"), "0");
    type("Second", "5000");
    world.TouchAndWait("Option/Next");
    bench.Look("social/fam/event_check");
    world.TouchAndWait("Check/Buttons/Begin", 1.5);
    const Local::FamEvent& event = world.OwnFam()->event;
    EXPECT_EQ(event.title, "Winter Cup");
    EXPECT_EQ(event.end - event.start, TimeSpan::FromDays(1).Ticks);
    // The prizes are paid when the event opens, not when it ends: 400 cash less 300, and 20,000
    // beat less 5,000.
    EXPECT_EQ(world.OwnFam()->cash, 100u);
    EXPECT_EQ(world.OwnFam()->beat, 15'000u);

    // Puts the player well ahead, so that the first row is certain even though other members score
    // during the wait.
    world.Office().Earn(world.Account(), 5000);
    bench.StepSeconds(45);  // in which the others dance, too
    world.TouchAndWait("Tabs/Board", 1);
    EXPECT_TRUE(bench.Shows("Tabs/Event"));
    world.TouchAndWait("Tabs/Members", 1.5);
    world.TouchAndWait("Tabs/Event", 3);
    EXPECT_EQ(world.Text("Card/Event/List/View/Rows/0/Name"), "Luna");
    EXPECT_EQ(world.Text("Card/Event/List/View/Rows/0/Score"), "5,000");
    // The event lasts a day, and about a minute of it has gone by, so the hours left are cut down
    // to 23.
    EXPECT_EQ(world.Text("Card/Event/Date/Text"), "23 hours left");
    EXPECT_FALSE(bench.Shows("Event/Calculate"));
    bench.Look("social/fam/event_running");

    // 86,400 seconds are the whole length of the event, so its end now lies in the past and the
    // master may settle it.
    MoveClock(world, 86400);
    EXPECT_EQ(FamManager::Inst()->m_FamEventInfo->eventState, FAM_EVENT_STATE::CALCULATE);
    bench.Look("social/fam/event_over");
    world.TouchAndWait("Event/Calculate");
    world.TouchAndWait("Popup_YesOrNo/Yes", 1);
    EXPECT_TRUE(bench.Shows("The event is over. The prizes are in the mail."));
    const std::vector<Local::Letter>& letters = world.Own<Local::Mailbox>().letters;
    // Ends the test here if no letter came, because back on an empty list is undefined.
    ASSERT_FALSE(letters.empty());
    EXPECT_EQ(letters.back().thing, Local::Currency::CASH);
    // The letter names the currency as its thing and carries the amount as its id, so the first
    // prize of 300 cash arrives as 300.
    EXPECT_EQ(letters.back().id, 300u);
    // An end of 0 means that there is no event, and so the button for opening one comes back.
    EXPECT_EQ(world.OwnFam()->event.end, 0);
    bench.StepSeconds(3);
    EXPECT_TRUE(bench.Shows("Event/Open"));
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

// Who gives as much shares the rank and its prize.
TEST(FamEvents, RanksAndPrizesAreShared) {
    // Sorted, the gifts are 500, 300, 300 and 0. The two equal ones share rank 2, and the next
    // member gets rank 3, not 4: no rank is skipped after a tie.
    std::vector<FamMemberInfo> members(4);
    for (size_t i = 0; uint32_t given : {300u, 0u, 500u, 300u}) members[i++].eventContribution = given;
    std::vector<int> ranks;
    for (const auto& place : FamEventRankList::Ranking(members)) ranks.push_back(place.rank);
    EXPECT_EQ(ranks, (std::vector{1, 2, 2, 3}));

    FamWorld world(2, [](FamWorld& world) {
        Fam& fam = *world.OwnFam();
        // Start and end are ticks from the very beginning of the calendar, so this event is long
        // over and can be settled without moving the clock.
        fam.event = {.title = "Cup", .start = 1, .end = 2, .prizes = {{105, 100}, {105, 31}, {0, 500}, {0, 0}}};
        // 90 against twice 40 makes one winner of the first prize and two who share the second.
        // Nobody is left for the third.
        world.Own<FamMember>().contribution = 90;
        for (int i = 0; i < 2; ++i) world.servers.Of<FamMember>(world.Computer(i)).contribution = 40;
    });
    world.OpenWindow();
    FamManager::Inst()->SendFamEventCalculate();
    world.bench.StepSeconds(1);
    auto prizeOf = [&](GameAccount& account) { return world.servers.Of<Local::Mailbox>(account).letters.back().id; };
    EXPECT_EQ(prizeOf(world.Account()), 100u);
    // The second prize of 31 is divided by two and rounded down, which gives 15 each. The odd 1
    // goes back to the fam, as does the third prize of 500.
    EXPECT_EQ(prizeOf(world.Computer(0)), 15u);
    EXPECT_EQ(prizeOf(world.Computer(1)), 15u);
    EXPECT_EQ(world.OwnFam()->cash, 1u) << "what can't be shared stays with the fam";
    EXPECT_EQ(world.OwnFam()->beat, 500u) << "and so does what nobody has won";
}

TEST(FamWalk, TheMasterDecoratesTheFam) {
    constexpr uint32_t CASTLE = 4, GOLDEN_BANNER = 5;
    FamWorld world(2, [](FamWorld& world) {
        MakeRich(world);
        // The castle that is put on below takes a fam of level 2.
        world.OwnFam()->level = 2;
        world.OwnFam()->points = 2500;
    });
    Bench& bench = world.bench;
    world.OpenWindow();
    bench.StepSeconds(3);
    world.TouchAndWait("Beside/Decorate", 1);
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);
    EXPECT_FALSE(bench.Shows("Decorations/Window"));
    EXPECT_TRUE(Fam_UI::Opened()) << "the key closes what is on top";
    // Two quick touches must still leave the decorations open, since the touches that follow need
    // their cards.
    bench.TouchTwice("Beside/Decorate");
    bench.StepSeconds(1);
    bench.Look("social/fam/decorate_period");
    world.TouchAndWait("Cards/One/Review", 3);
    bench.Look("social/fam/review");
    world.TouchAndWait("ATTENDANCE_FAM_REWARD/Window/Close", 2);
    bench.Look("social/fam/after_review");
    world.TouchAndWait("Cards/One/Button", 1);
    bench.Look("social/fam/buy_period");
    world.TouchAndWait("BUYINGOPTION_COMMON/Window/Buy", 3);
    // The period costs 100 and is paid from the fam's 400 cash, unlike the skin and the background
    // below, which the player pays for.
    EXPECT_EQ(world.OwnFam()->cash, 300u);
    EXPECT_NE(world.servers.Get<Local::FamCalendar>().Running(*world.OwnFam()), nullptr);
    EXPECT_FALSE(bench.Shows("Cards/One/Review")) << "one is running";
    EXPECT_TRUE(bench.Shows("28 days"));

    // Buys what the next card offers in the given tab and puts it on. Both steps use the same
    // button: the first touch opens the purchase, and once that is done the second one wears the
    // thing.
    auto wear = [&](const std::string& tab) {
        world.TouchAndWait("Decorations/Window/" + tab, 1);
        world.TouchAndWait("Decorations/Window/Next", 2);
        bench.Look("social/fam/decorate_" + tab);
        // After paging, either of the two cards can be the one in view. The one whose name lies
        // between 0 and 1280 across is on the screen, and touching the other would miss.
        std::string card =
            bench.PlaceOf("Cards/One/Name").x > 0 && bench.PlaceOf("Cards/One/Name").x < 1280 ? "One" : "Two";
        world.TouchAndWait("Cards/" + card + "/Button", 1);
        world.TouchAndWait("BUYINGOPTION_COMMON/Window/Buy", 3);
        world.TouchAndWait("Cards/" + card + "/Button", 2);  // which puts it on now
    };
    wear("Skin");
    EXPECT_EQ(world.OwnFam()->skin, GOLDEN_BANNER);
    wear("Background");
    EXPECT_EQ(world.OwnFam()->background, CASTLE);
    // The name of the stage shown in the window tells which background is on, even when it is only
    // being tried.
    auto place = [] { return Scene::FindFirst<CharacterWindowUI_Slide>()->Stage->Name(); };
    std::string worn = place();
    world.TouchAndWait("Decorations/Window/Next", 2);
    EXPECT_NE(place(), worn) << "another one is tried on";
    // Leaving the decorations ends the trial: the stage goes back to what is worn, and the server
    // has never heard of the other one.
    world.TouchAndWait("Beside/Decorate", 2);
    EXPECT_EQ(place(), worn);
    EXPECT_EQ(world.OwnFam()->skin, GOLDEN_BANNER);
    // The skin and the background took 180 of the player's own 5,000 cash together.
    EXPECT_EQ(world.Own<Belongings>().cash, 4820u);
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);

    // After a restart the looks have to come from what the servers saved, so this shows that both
    // choices were stored and are sent again at login.
    world.RestartServers();
    world.OpenWindow();
    bench.StepSeconds(4);
    EXPECT_EQ(FamManager::Inst()->m_FamInfo.BackgroundID, int(CASTLE));
    EXPECT_EQ(FamManager::Inst()->m_FamInfo.SkinID, int(GOLDEN_BANNER));
    bench.Look("social/fam/decorated");
}

// Members look, and the master's level counts.
TEST(FamWalk, OnlyTheMasterBuysDecorations) {
    // Another member is made the master, which leaves the player an ordinary member who may look
    // at the cards but not buy.
    FamWorld world(2, [](FamWorld& world) { world.OwnFam()->masterUid = world.Computer(0).uid; });
    world.OpenWindow();
    world.bench.StepSeconds(3);
    world.TouchAndWait("Beside/Decorate", 1);
    world.TouchAndWait("Cards/One/Button", 0.5);
    // The refusal comes on the first touch, before any purchase window opens.
    EXPECT_TRUE(world.bench.Shows("Only the fam's master can buy this."));
    world.bench.StepSeconds(3);
    world.TouchAndWait("Decorations/Window/Background", 1);
    world.TouchAndWait("Decorations/Window/Next", 2);
    EXPECT_TRUE(world.bench.Shows("Cards/Two/Level")) << "the castle takes a fam of level 2";
    world.bench.Look("social/fam/decorate_locked");
}

// Each wait ends with a word to the player, and nothing stays locked.
TEST(FamWalk, LateAnswersLeaveNothingLocked) {
    FamWorld world(3, MakeRich);
    world.OpenWindow();
    world.bench.StepSeconds(3);
    FamManager& fams = *FamManager::Inst();
    FamEvent_RewardInfo prizes;
    // Fills both slots of each rank with the same small prize, so that the event goes out with no
    // rank empty.
    for (FamEvent_SlotInfo& rank : prizes.rankInfo) rank.maleInfo = rank.femaleInfo = {eItemType::Item_Cash, 1};
    for (const std::function<void()>& ask : std::vector<std::function<void()>>{
             [&] { fams.SendDonation(PRICE_TYPE::CASH, 10); },
             [&] { fams.EventOpen(FAM_EVENT_TYPE::CONTRIBUTION, "Cup", 1, prizes); },
             [&] { fams.WearFamItem(COUPLE_TYPE::Skin, 5); }, [&] { fams.UseGoldenBell_Direct(); }}) {
        // The answer takes 18 seconds, which is longer than the client waits. The popup is looked
        // for after 16 seconds, before the answer is due, and the loading count after 26, when it
        // has come.
        world.servers.Misbehave(Trouble::Delay, 18);
        ask();
        world.bench.StepSeconds(1);
        // The trouble ends after a second, so it is meant for the request just made and not for
        // what the client sends later.
        world.servers.Misbehave(Trouble::None);
        world.bench.StepSeconds(15);
        EXPECT_TRUE(UIManager::Inst()->IsShowing(UITYPE::POPUP_OK));
        world.bench.StepSeconds(10);
        // The count has to be exactly 0: a wait that was given up must release its lock, and the
        // late answer mustn't release it a second time.
        EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
        if (world.bench.Shows("Popup_Ok")) world.TouchAndWait("Popup_Ok/Close", 1);  // it was refused
    }
    EXPECT_TRUE(Fam_UI::Opened());
}

// The statements in the third argument run first and bring the world to the open event form, where
// the wandering begins. Their commas stand inside parentheses, so the preprocessor takes them as
// one argument; a bare comma would split it.
WANDER(FamEvent, FamWorld, world.OpenWindow(); world.TouchAndWait("Tabs/Event", 1); world.Touch("Event/Open"))
