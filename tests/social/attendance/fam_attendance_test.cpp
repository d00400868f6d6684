/*
 * Follows a fam's roll call of 28 days from the server's calendar to the client's windows, the
 * stamps, the presents in the mailbox and the avatar that models the rewards. FamMember puts the
 * player in charge of a fam whose period began a given number of days ago, and the world class
 * adds the way to the windows and reads them back. The fam's view is reached through the player's
 * own attendance card, except where a test opens it directly as a shop sample. The countdown reads
 * 29 minus the current day, so day 10 shows D-19.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/device/settings.h"
#include "platform/ui/label.h"
#include "server/social/fam_calendar.h"
#include "server/social/fam_office.h"
#include "server/social/post_office.h"
#include "shop/buying/buying_option_common.h"
#include "shop/shop_world.h"
#include "social/attendance/attendance_fam_reward_ui.h"
#include "social/fam/fam_manager.h"
#include "support/room_world.h"
#include "support/wanderer.h"

namespace {

// A player whose fam has been at it for so many days.
LobbyWorld::Options FamMember(int today) {
    return {.prepare = [=](LobbyWorld& world) {
        std::vector<Local::Fam>& fams = world.servers.Shared<Local::Fams>().all;
        fams.push_back({.uid = 7, .name = "Owls", .level = 4, .masterUid = world.Account().uid, .cash = 150});
        world.servers.Get<Local::FamOffice>().Join(world.Account(), fams.back());
        // Begin gets the days already gone, so 9 makes today the tenth day. With 0 no period is
        // begun at all.
        if (today > 0) world.servers.Get<Local::FamCalendar>().Begin(fams.back(), today - 1);
    }};
}

class FamAttendanceWorld : public LobbyWorld {
public:
    explicit FamAttendanceWorld(int today = 10, int lastSeen = 9) : LobbyWorld(FamMember(today)) {
        // The last day the player has seen is kept in the settings under the account's uid. With 9
        // seen and 10 reached, exactly one stamp is new.
        Settings::SetInt(fmt::format("{}AttendanceFamDay", Account().uid), lastSeen);
    }

    void OpenCard() {
        Touch("MoreMenuButton");
        Touch("AttendanceButton");
        bench.StepSeconds(2);
    }
    void OpenFamView() {
        OpenCard();
        Touch("AttendanceFam");
        EXPECT_TRUE(Shows("ATTENDANCE_FAM_REWARD/Window"));
    }
    // Counts only the stamps visible at this moment, so a stamp still to come in is missing from
    // the sum.
    int Stamps() {
        int count = 0;
        for (int week = 0; week < 4; ++week)
            for (int day = 0; day < 7; ++day) count += bench.Shows(fmt::format("Week{}/Day{}/Stamp", week, day));
        return count;
    }
    const CharInfo& Avatar() {
        return *bench.Get<CharacterWindowUI_Slide>("ATTENDANCE_FAM_REWARD/Window/View").CurrentCharInfo();
    }
    // The avatar is loaded over several frames. Reading its figure or set before that has ended
    // could give the previous one.
    void WaitForAvatar() {
        bench.StepUntil([this] { return !bench.Get<AttendanceFamRewardUI>("ATTENDANCE_FAM_REWARD").CharLoading(); });
    }
};

TEST(FamAttendance, ANewStampMovesOnceAndBringsItsPresent) {
    FamAttendanceWorld world;
    world.OpenCard();
    EXPECT_TRUE(world.bench.Shows("AttendanceFam/Notify"));
    world.Touch("AttendanceFam");
    // After 0.3 seconds only the nine stamps seen before are there. The tenth comes in during the
    // next second.
    world.bench.StepSeconds(0.3);
    EXPECT_EQ(world.Stamps(), 9);
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Stamps(), 10);
    EXPECT_TRUE(world.bench.Shows("Owls"));
    EXPECT_TRUE(world.bench.Shows("D-19"));
    world.WaitForAvatar();
    world.bench.StepSeconds(1);
    world.bench.Look("social/attendance/fam");
    world.Touch("ATTENDANCE_FAM_REWARD/Window/HelpButton");
    world.bench.Look("social/attendance/fam_help");
    world.Touch("Help/Box/Close");

    // To the card and back: nothing is stamped again.
    world.Touch("Tabs/Attendance");
    EXPECT_TRUE(world.Shows("ATTENDANCE_REWORD/Window"));
    EXPECT_FALSE(world.bench.Shows("AttendanceFam/Notify"));
    world.Touch("AttendanceFam");
    world.bench.StepSeconds(0.1);
    // A tenth of a second is too short for the new stamp's entrance, so ten here means that the
    // day is already remembered as seen.
    EXPECT_EQ(world.Stamps(), 10);
    world.Touch("ATTENDANCE_FAM_REWARD/Window/Close");
    world.bench.StepSeconds(0.5);
    // Closing the fam's view also takes away the card it was opened from.
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ATTENDANCE_REWORD));
    world.OpenFamView();
    EXPECT_EQ(world.Stamps(), 10);

    const auto& letters = world.Own<Local::Mailbox>().letters;
    // Opening the views several times must not send the present again. The check stops the test
    // here because the lines below read the first letter.
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(letters[0].thing, 8) << "the tenth day's";
    EXPECT_EQ(letters[0].id, 13u);
    EXPECT_TRUE(TextManager::CheckCreate(letters[0].sender)) << "nobody can answer it, or take its name";
}

TEST(FamAttendance, BannersTurnAndTheBodyChanges) {
    FamAttendanceWorld world;
    world.OpenFamView();
    world.WaitForAvatar();
    EXPECT_EQ(world.Avatar().m_Figure, FIGURE::F2);
    int first = world.Avatar().m_Set;
    // Runs one way of turning the banner and returns the set the avatar wears once it has been
    // loaded again.
    auto turned = [&](auto turn) {
        turn();
        world.WaitForAvatar();
        world.bench.StepSeconds(1);
        return world.Avatar().m_Set;
    };
    EXPECT_EQ(first, 4001);
    EXPECT_EQ(turned([&] { world.Touch("Banners/Right"); }), 4002);
    EXPECT_EQ(turned([&] { world.Touch("Banners/Right"); }), 4001) << "after the last comes the first";
    EXPECT_EQ(turned([&] { world.Touch("Banners/Left"); }), 4002);
    EXPECT_EQ(turned([&] { world.bench.StepSeconds(30); }), 4001) << "by itself";
    // The body goes from F2 to F3, F4 and back to F2. The banner stands at the first one by now,
    // so each figure shows its own first set.
    for (auto [figure, set] : {std::pair(FIGURE::F3, 6001), {FIGURE::F4, 8001}, {FIGURE::F2, 4001}}) {
        EXPECT_EQ(turned([&] { world.Touch("ChangeBody"); }), set);
        EXPECT_EQ(world.Avatar().m_Figure, figure);
    }
}

TEST(FamAttendance, TheMasterBuysAPeriodForTheFam) {
    // Without a period the fam's tab only gives a message, and the card stays open.
    FamAttendanceWorld world(0);
    world.OpenCard();
    world.Touch("AttendanceFam");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Attendance_Click_Fail), 2));
    world.Touch("ATTENDANCE_REWORD/Window/Close");
    world.bench.StepSeconds(4);

    (void)BuyingOptionCommon::Offer(TABLE_TYPE::FAMPROFILEITEM, Local::FamCalendar::ROLL_CALL);
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    world.bench.Look("social/attendance/fam_purchase");
    world.Touch("BUYINGOPTION_COMMON/Window/Buy");
    world.bench.StepSeconds(5);
    // The price of 100 is taken from the fam's 150. The server's fam and the client's copy must
    // both come to 50.
    EXPECT_EQ(world.servers.Shared<Local::Fams>().all[0].cash, 50u);
    EXPECT_EQ(FamManager::Inst()->m_FamInfo.FamCash, 50);
    world.OpenFamView();
    world.bench.StepSeconds(1);
    // The day of purchase counts as the first day, so one stamp is there at once and 29 - 1 = 28
    // days remain.
    EXPECT_EQ(world.Stamps(), 1);
    EXPECT_TRUE(world.bench.Shows("D-28"));
}

TEST(FamAttendance, OpensInAWaitingRoomAndInTheShop) {
    RoomWorld world({.player = FamMember(10)});
    // The same walk is used in both places. It ends with the windows closed, so the next scene
    // starts without them.
    auto walk = [&](const char* look) {
        world.Touch("MoreMenuButton");
        world.Touch("AttendanceButton");
        world.bench.StepSeconds(2);
        world.Touch("AttendanceFam");
        EXPECT_TRUE(world.Shows("D-19"));
        world.bench.StepSeconds(3);
        world.bench.Look(look);
        world.Touch("ATTENDANCE_FAM_REWARD/Window/Close");
        world.bench.StepSeconds(0.5);
        EXPECT_FALSE(world.bench.Shows("ATTENDANCE_FAM_REWARD"));
    };
    walk("social/attendance/fam_room");
    SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
    WaitForShop(world);
    walk("social/attendance/fam_shop");
}

TEST(FamAttendance, AnOldBoardIsFetchedAgainAndWithoutOneTheWindowsClose) {
    FamAttendanceWorld world;
    world.OpenCard();
    // An end day in the past makes the client's board out of date. D-19 can then only come from a
    // board fetched anew.
    FamManager::Inst()->m_infoData->endDay = "2020/01/01-00:00:00:000";
    world.Touch("AttendanceFam");
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.bench.Shows("D-19"));
    world.Touch("ATTENDANCE_FAM_REWARD/Window/Close");
    world.bench.StepSeconds(1);

    world.OpenCard();
    FamManager::Inst()->m_infoData = nullptr;
    // The server stays silent for 20 seconds and the message must come within 15, so the client
    // has to give up by itself rather than get a late answer.
    world.servers.Misbehave(Trouble::Silent, 20);
    world.Touch("AttendanceFam");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Attendance_Click_Fail), 15));
    EXPECT_FALSE(world.bench.Shows("ATTENDANCE_FAM_REWARD"));
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ATTENDANCE_REWORD));
}

TEST(FamAttendance, TheFamsShopShowsWhatTheItemBrings) {
    FamAttendanceWorld world(0);
    SceneManager::Inst()->CreateUI_AddScene(UITYPE::ATTENDANCE_FAM_REWARD);
    // Init needs the loaded window, and the scene is added over some frames.
    world.bench.StepUntil([] { return UIManager::Inst()->Loaded(UITYPE::ATTENDANCE_FAM_REWARD); });
    world.bench.Get<AttendanceFamRewardUI>("ATTENDANCE_FAM_REWARD").Init(Local::FamCalendar::ROLL_CALL);
    world.WaitForAvatar();
    world.bench.StepSeconds(1);
    world.bench.Look("social/attendance/fam_sample");
    // A sample belongs to no running period, so it shows the item's full 30 days, rewards up to
    // the last day of the fourth week, and no stamps.
    EXPECT_TRUE(world.bench.Shows("D-30"));
    EXPECT_TRUE(world.bench.Shows("Week3/Day6/Reward"));
    EXPECT_EQ(world.Stamps(), 0);
    EXPECT_FALSE(world.bench.Shows("ATTENDANCE_FAM_REWARD/Window/Tabs"));
    world.Touch("ATTENDANCE_FAM_REWARD/Window/Close");
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(world.bench.Shows("ATTENDANCE_FAM_REWARD"));
}

TEST(FamAttendance, AShortBoardHasBlankDaysAndClosesWithTheBackKey) {
    FamAttendanceWorld world;
    world.OpenCard();
    // Three entries fill Day0 to Day2. Day3 is the first place without data and must stay empty
    // instead of reading past the end.
    FamManager::Inst()->m_infoData->listData.resize(3);
    world.Touch("AttendanceFam");
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.bench.Shows("Week0/Day2/Reward"));
    EXPECT_FALSE(world.bench.Shows("Week0/Day3/Reward"));
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ATTENDANCE_FAM_REWARD));
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ATTENDANCE_REWORD));
}

}  // namespace

TEST(FamAttendance, TheMembersHearOfItsEnd) {
    FamAttendanceWorld world(28);
    // Day 28 is the last, so one more day ends the period. The news arrives some time later, hence
    // the wait of up to 70 seconds.
    world.servers.Rules.clockAhead += 24 * 3600;
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Owls has finished its roll call!"); }, 70));
}

TEST(FamAttendance, WhoStaysOverMidnightGetsTheNextStampAndSeesItsEnd) {
    // Day 27 has brought its letter. The first midnight leads to day 28 and a second letter, and
    // the next one ends the period, so no third letter comes and the client's flag is cleared.
    FamAttendanceWorld world(27);
    world.OpenCard();
    world.Touch("ATTENDANCE_REWORD/Window/Close");
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.size(), 1u);
    world.PassMidnight();
    world.bench.StepSeconds(60);  // not everybody asks at once
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.size(), 2u);
    EXPECT_TRUE(FamManager::Inst()->m_FamInfo.m_isAttendance);
    world.PassMidnight();
    world.bench.StepSeconds(60);
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.size(), 2u);
    EXPECT_FALSE(FamManager::Inst()->m_FamInfo.m_isAttendance);
}

WANDER(FamAttendance, FamAttendanceWorld, world.OpenFamView())
