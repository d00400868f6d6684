/*
 * Follows the lobby's notices from the banner to the window and the pages behind it. The first
 * test compares two ways into the window, by touching a banner and through the more menu, and
 * records the addresses that would go to a browser. The second turns a page of three pictures by
 * swipes of different lengths and reads the result from the dots and the two views that take
 * turns.
 */
#include <gmock/gmock.h>

#include "assets/address_records.h"
#include "core/screens/ui_manager.h"
#include "core/widgets/notice_list_ui.h"
#include "data/tables/binary_data_reader.h"
#include "lobby/login/login_text.h"
#include "platform/device/device.h"
#include "platform/ui/sprite.h"
#include "support/lobby_world.h"

namespace {

// Notes addresses instead of opening them. The list belongs to the test and is just referred to
// here, so it must outlive the host; the test declares it before the world for that reason.
// emplace_back returns the new entry, so the answer is true for any address that isn't empty.
struct NoticeBrowser : DeviceHost {
    explicit NoticeBrowser(std::vector<std::string>& opened) : opened(opened) {}
    bool OpenAddress(const std::string& address) override { return !opened.emplace_back(address).empty(); }
    std::vector<std::string>& opened;
};

TEST(NoticeWindow, OpensAtTheBannerThatWasTouchedAndLeadsToThePages) {
    std::vector<std::string> opened;
    LobbyWorld world;
    Device::Use(std::make_unique<NoticeBrowser>(opened));
    // Waits for the second banner, as an opening at 0 could not be told from a window that ignores
    // which banner was touched.
    world.bench.StepUntil([&] { return world.bench.Get<NoticeListUI>("Notices").CurrentIndex() == 1; });
    world.Touch("Notices/View");
    ASSERT_TRUE(world.Shows("NOTICE_UI"));
    world.bench.Look("lobby/notices/window");
    EXPECT_EQ(world.bench.Get<NoticeListUI>("NOTICE_UI/Window/Notices").CurrentIndex(), 1);
    world.Touch("Event page");
    world.Touch("Community");
    EXPECT_THAT(opened,
                testing::ElementsAre("http://127.0.0.1/notice/2", LoginText::GetText(LoginTextEnum::HomePageLink)));
    world.Touch("NOTICE_UI/Window/Close");
    EXPECT_FALSE(world.bench.Shows("NOTICE_UI"));

    BinaryDataReader::listNoticeLarge[1]->index = 100;
    world.Touch("MoreMenuButton");
    world.Touch("NoticeButton");
    ASSERT_TRUE(world.Shows("NOTICE_UI"));
    // Coming from the more menu there is no touched banner, so the window starts at the first
    // notice and not where it was left.
    EXPECT_EQ(world.bench.Get<NoticeListUI>("NOTICE_UI/Window/Notices").CurrentIndex(), 0);
    EXPECT_FALSE(world.bench.Shows("Event page"));
    world.bench.PressKey(Key::Escape);
    EXPECT_FALSE(world.bench.Shows("NOTICE_UI"));
}

TEST(NoticePage, TurnsBySwipesBetweenItsFirstAndLastPicture) {
    LobbyWorld world;
    Bench& bench = world.bench;
    world.Touch("MoreMenuButton");
    world.Touch("EventButton");
    ASSERT_TRUE(world.Shows("Window/Lessons"));
    // Makes room for the notice page, which shares the window with the lessons.
    bench.Find("Window/Lessons").SetActive(false);
    SceneObject& page = *bench.Find("EVENTUI/Window").FindChild("NoticePage");
    page.SetActive(true);
    bench.Look("lobby/notices/page");
    for (auto [dot, x] : {std::pair("Dots/0", -44), {"Dots/1", -20}, {"Dots/2", 4}})
        EXPECT_EQ(page.FindChild(dot)->LocalPosition().x, x);

    auto swipe = [&](float way) {
        bench.Drag(bench.PlaceOf("NoticePage"), bench.PlaceOf("NoticePage") + glm::vec2(way, 0), 0.02);
    };
    auto expectPage = [&](int number) {
        EXPECT_EQ(page.FindChild(fmt::format("Dots/{}", number))->Get<Sprite>()->SpriteName(),
                  "event_notice_scroll_active");
        // Two views serve three pictures: even numbers use First, odd ones Second, and the idle
        // view is parked at 6000. For picture 2, First is at 0 and Second at 6000.
        EXPECT_EQ(page.FindChild("View/First")->LocalPosition().x, number % 2 ? 6000 : 0) << number;
        EXPECT_EQ(page.FindChild("View/Second")->LocalPosition().x, number % 2 ? 0 : 6000) << number;
    };
    // A swipe of 23 is too short and one of 26 turns the page. The 90 at picture 0 and the second
    // -90 at picture 2 change nothing, since there is no wrapping around.
    for (auto [way, number] : {std::pair(90.f, 0), {-23.f, 0}, {-26.f, 1}, {-90.f, 2}, {-90.f, 2}, {26.f, 1}}) {
        swipe(way);
        bench.StepSeconds(0.5);
        expectPage(number);
    }
    // The second comes during the slide, which ends at once when the page is hidden.
    swipe(90);
    // From picture 1 the first swipe leads to 0. If this one counted too, the page would end at 1.
    swipe(-90);
    page.SetActive(false);
    expectPage(0);

    page.SetActive(true);
    world.Touch("Check in");
    EXPECT_TRUE(world.Shows("ATTENDANCE_REWORD/Window"));
}

}  // namespace
