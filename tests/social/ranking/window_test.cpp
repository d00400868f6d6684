/*
 * Plays the ranking window as a player would, by touches, typed text and the back key, and
 * compares what it shows with the tables of the local server. Each test builds a world of its own
 * and works through RankingEyes, which puts the window's path before the names it is given and
 * lets time pass after a touch. Most expected names are worked out from the server's data, so they
 * follow the regulars that MoveRegularsIn puts there. The steps of a test build on each other:
 * tabs, filters and chosen rows stay as the step before left them.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/character_window_loading.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/state/waitingroom_state.h"
#include "server/play/career.h"
#include "server/ranking/regulars.h"
#include "server/rooms/rooms.h"
#include "server/social/couples.h"
#include "server/social/fams.h"
#include "social/ranking/window/ranking_list_ui.h"
#include "support/lobby_world.h"
#include "support/room_world.h"
#include "support/wanderer.h"

namespace {

// Root of the window in the scene. RankingEyes joins it to a shorter path, so "Close" becomes
// "RANKING_LIST/Window/Close".
constexpr const char* WINDOW = "RANKING_LIST/Window";

// Given to a world as its prepare step. One test leaves it out on purpose, since it needs a song
// that nobody has a record of.
void MoveRegularsIn(LobbyWorld& world) {
    world.servers.Get<Local::Regulars>().MoveIn();
}

// The window as a player sees it, in whatever world it is open.
class RankingEyes {
public:
    explicit RankingEyes(LobbyWorld& world) : m_world(world) {}

    // Works wherever a RankingButton is in view, in the lobby as well as in a room. It returns
    // void because ASSERT_TRUE can only be used in such a function.
    void Open() {
        m_world.Touch("RankingButton");
        ASSERT_TRUE(m_world.bench.StepUntil(IsOpen, 15));
        m_world.bench.StepSeconds(1.5);
    }
    // Captures nothing, so StepUntil can take it by name. A window that still slides counts as not
    // open, because its parts have not reached the places where touches would look for them.
    // Without any window in the scene it is false too, which lets tests use it to see that the
    // window has gone.
    static bool IsOpen() {
        Ref<RankingListUI> window = Scene::FindFirst<RankingListUI>();
        return window && window->IsOpen() && !window->IsSliding();
    }
    // The wait is in seconds. Callers pass 0 when the touch leads to another scene and they watch
    // for that scene themselves.
    void Touch(const std::string& path, double wait = 1.5) {
        m_world.Touch(fmt::format("{}/{}", WINDOW, path));
        m_world.bench.StepSeconds(wait);
    }
    // Opens the drop-down list and touches the entry by its text. The entry is looked for without
    // the window's path, so the text has to be in view once the list is open.
    void Choose(const std::string& list, TextEnum item) {
        Touch(list, 0.5);
        m_world.Touch(TextManager::GetText(item));
        m_world.bench.StepSeconds(1.5);
    }
    std::string Text(const std::string& path) {
        return m_world.bench.Get<Label>(fmt::format("{}/{}", WINDOW, path)).Text();
    }
    // One part of each row in view, from the top.
    std::vector<std::string> Column(const std::string& page, const std::string& part) {
        // The order of the children says nothing about their place, so the map sorts them. Its key
        // is the negated height: rows at y 0, -80 and -160 get the keys 0, 80 and 160 and come out
        // from the top down. Inactive rows are left out, and no active row at all gives an empty
        // column.
        std::map<float, std::string> rows;
        for (Ref<SceneObject> row : m_world.bench.Find(fmt::format("{}/{}/List/View/Rows", WINDOW, page)).Children())
            if (row->IsActive()) rows[-row->LocalPosition().y] = row->FindChild(part)->GetInChildren<Label>()->Text();
        std::vector<std::string> column;
        for (const auto& [y, text] : rows) column.push_back(text);
        return column;
    }

private:
    // Only a reference, so the world has to be declared before the eyes and outlive them.
    LobbyWorld& m_world;
};

// Goes through the player, fam and couple tabs in one run and ends with a visit, because the later
// steps check what survives closing and opening the window again.
TEST(RankingWindow, ShowsEveryRankingAndWhoStandsThere) {
    LobbyWorld world({.prepare = MoveRegularsIn});
    Bench& bench = world.bench;
    RankingEyes window(world);
    window.Open();
    EXPECT_EQ(window.Text("NameBar/Name"), "Luna");
    bench.Look("social/ranking/window_group");
    // As the server ranks them: by points, prizes, experience and the rest.
    for (auto [kind, name] : {std::pair(TextEnum::Ranking_TypeList05_TopRanking, "top"),
                              {TextEnum::Ranking_TypeList13_Cash, "prizes"},
                              {TextEnum::Ranking_TypeList06_LevelRanking, "levels"},
                              {TextEnum::Ranking_TypeList11_IQRanking, "iqs"},
                              {TextEnum::Ranking_TypeList12_Explorer, "explorers"}}) {
        SCOPED_TRACE(name);
        window.Choose("Players/Kind", kind);
        std::string first = window.Column("Players", "NickName").front();
        // The explorers are the exception: there the name bar is expected to show the player,
        // Luna, and not whoever stands in the first row.
        bool isOwnFirst = kind == TextEnum::Ranking_TypeList12_Explorer;
        // Compared by its end, as the text of a row may have something in front of the name that
        // the bar shows alone.
        EXPECT_THAT(isOwnFirst ? "Luna" : first, testing::EndsWith(window.Text("NameBar/Name")));
        bench.Look(fmt::format("social/ranking/window_{}", name));
    }

    window.Touch("Tabs/Fams", 2);
    const auto& fams = world.servers.Shared<Local::Fams>().all;
    // The best fam is found from the points themselves and not from the order of the server's
    // list, so a wrong order in the window shows up here.
    const Local::Fam& best = *std::ranges::max_element(fams, {}, &Local::Fam::points);
    EXPECT_THAT(window.Column("Fams", "NickName").front(), testing::EndsWith(best.name));
    // For a fam the bar names its master, so the uid is turned into an account first.
    EXPECT_EQ(window.Text("NameBar/Name"), world.servers.FindByUid(best.masterUid)->name);
    bench.Look("social/ranking/window_fams");

    window.Touch("Tabs/Couples", 4);
    const auto& couples = world.servers.Shared<Local::Couples>().all;
    const Local::Couple& dearest = *std::ranges::max_element(couples, {}, &Local::Couple::Points);
    EXPECT_EQ(window.Text("Couple/User1"), world.servers.FindByUid(dearest.senderUid)->name);
    // The two figures are found by their own names and not below the window's path, so they can be
    // missing, or stay behind, independently of the window.
    EXPECT_TRUE(Scene::Find("Couple_Sender") && Scene::Find("Couple_Receiver"));
    bench.Look("social/ranking/window_couples");
    window.Touch("Couples/Help");
    bench.Look("social/ranking/window_help");
    bench.PressKey(Key::Escape);
    bench.StepSeconds(0.5);
    EXPECT_FALSE(bench.Shows("Help/Page")) << "the back key closes the help, not the window";

    window.Touch("Close");
    EXPECT_TRUE(bench.StepUntil([] { return !Scene::FindFirst<RankingListUI>(); }));
    // Closing the window has to take the figures along too.
    EXPECT_FALSE(Scene::Find("Couple_Sender"));
    window.Open();
    EXPECT_EQ(window.Text("Couple/User1"), world.servers.FindByUid(dearest.senderUid)->name) << "the tab is kept";

    // This relies on the kept tab: the couple chosen before the window was closed is still the one
    // to visit. The visit shows the couple's card and closes the ranking window.
    window.Touch("Buttons/VisitCouple", 4);
    EXPECT_EQ(bench.Get<Label>("COUPLE_UI/Slide/Card/Couple/User1").Text(),
              world.servers.FindByUid(dearest.senderUid)->name);
    EXPECT_FALSE(Scene::FindFirst<RankingListUI>());
}

TEST(RankingWindow, SongsComeByPagesAndAreFilteredSearchedAndSorted) {
    LobbyWorld world({.prepare = MoveRegularsIn});
    Bench& bench = world.bench;
    RankingEyes window(world);
    auto songs = Local::Career::Songs(world.servers, Local::Style::Bubble);
    window.Open();
    window.Touch("Tabs/Bubble", 3);
    bench.Look("social/ranking/window_bubble");
    // The window begins with the last song of the server's list, so the top row belongs to
    // songs.back().
    GameAccount& champion = *Local::Career::TopDancer(world.servers, Local::Style::Bubble, songs.back());
    EXPECT_EQ(window.Column("Bubble", "BestName").front(), champion.name);
    EXPECT_EQ(window.Text("NameBar/Name"), champion.name);

    // Counts all messages numbered 381 so far. Opening the tab has already sent some, so the test
    // compares with the count taken before the drag.
    auto requests = [&] { return world.servers.Game.Received(381).size(); };
    size_t before = requests();
    glm::vec2 list = bench.PlaceOf(fmt::format("{}/Bubble/List", WINDOW));
    bench.Drag(list, list + glm::vec2(0, 200));
    bench.StepSeconds(12);
    // Eight songs are there already and the next page brings at most eight more. With 20 songs, 12
    // are left and min gives 8, so 16 requests are expected; with 11 songs it is 3, so 6. The list
    // has to hold at least eight songs, as the subtraction is unsigned.
    EXPECT_EQ(requests(), before + 2 * std::min<size_t>(songs.size() - 8, 8)) << "two records for each song of a page";

    window.Choose("Filter/Order", TextEnum::Ranking_TypeList02_HighReward);
    EXPECT_EQ(window.Column("Bubble", "Reward").front(), "1,000");
    window.Touch("Filter/Narrow");
    // The panel with the choices is not a child of the window, so it is touched through the world
    // and not through RankingEyes.
    world.Touch("Choice/Panel/Window/Ticks/Level2");
    bench.Look("social/ranking/window_filter");
    world.Touch("Choice/Panel/Window/Confirm");
    bench.StepSeconds(2);
    EXPECT_THAT(window.Column("Bubble", "Difficult"), testing::Each("★X2"));

    // The short wait gives the field time to take the typed text. The filter for the level is
    // still set, so the search works on the narrowed list.
    window.Touch("Filter/Search", 0.2);
    bench.Type("nobody sings this");
    bench.PressKey(Key::Return);
    bench.StepSeconds(1);
    EXPECT_THAT(window.Column("Bubble", "Difficult"), testing::IsEmpty());
    // With no song left there is nobody to name, so the whole bar has to go, not just its text.
    EXPECT_FALSE(bench.Shows(fmt::format("{}/NameBar", WINDOW)));

    // The back key is pressed while the panel is open, and one press has to clear both panel and
    // window. The help page of the couples behaves differently: there the window stays.
    window.Touch("Filter/Narrow");
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);
    EXPECT_FALSE(window.IsOpen() || bench.Shows("Choice/Panel")) << "nothing of the window stays over the lobby";
}

// The world has no regulars, so the top song has no champion. The bar then shows the text for
// missing data and there is no profile to open, but the challenge still has to lead into a room.
TEST(RankingWindow, ASongThatNobodyHasARecordOfCanBeTakenUpToo) {
    LobbyWorld world;
    RankingEyes window(world);
    window.Open();
    window.Touch("Tabs/Classic", 3);
    EXPECT_EQ(window.Text("NameBar/Name"), TextManager::GetText(TextEnum::Ranking_NoneData));
    EXPECT_FALSE(world.bench.Shows(fmt::format("{}/Buttons/Profile", WINDOW)));
    window.Touch("Buttons/Challenge", 0);
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::WAITINGROOM; }, 30));
}

TEST(RankingWindow, OtherCouplesCanBeVisitedAndEachIsAskedForOnce) {
    // Makes the player the sender of the couple with the most points, so that the first row is the
    // player's own. The regulars have to move in first, because max_element needs a list with
    // somebody in it.
    auto findPartner = [](LobbyWorld& world) {
        MoveRegularsIn(world);
        auto& couples = world.servers.Shared<Local::Couples>().all;
        std::ranges::max_element(couples, {}, &Local::Couple::Points)->senderUid = world.Account().uid;
    };
    LobbyWorld world({.prepare = findPartner});
    Bench& bench = world.bench;
    RankingEyes window(world);
    // Counts the messages numbered 424. The test uses the growth since the window was opened.
    auto requests = [&] { return world.servers.Game.Received(424).size(); };
    auto canVisit = [&] { return bench.Shows(fmt::format("{}/Buttons/VisitCouple", WINDOW)); };
    window.Open();
    size_t before = requests();
    window.Touch("Tabs/Couples", 4);
    EXPECT_EQ(window.Text("Couple/User1"), "Luna");
    // The player's own couple stands first and is shown at once, but it offers no visit. Showing
    // it costs one request.
    EXPECT_FALSE(canVisit());
    EXPECT_EQ(requests(), before + 1);

    // Keeps the place and not the name, so the same spot can be touched again after the window has
    // been reopened.
    glm::vec2 second = bench.PlaceOf(window.Column("Couples", "User1Name").at(1));
    // The second touch on the same row must not ask again: one request for the own couple and one
    // for this one make before + 2.
    for (int touch = 0; touch < 2; ++touch) bench.Touch(second), bench.StepSeconds(2);
    EXPECT_TRUE(canVisit());
    EXPECT_EQ(requests(), before + 2);

    auto isDressing = [] { return CharacterWindowLoading::Inst()->Object().IsActive(); };
    // No fixed wait after this touch, since the test has to catch the moment in which the figures
    // are still loading.
    bench.Touch(window.Column("Couples", "User1Name").at(2));
    ASSERT_TRUE(bench.StepUntil(isDressing));
    // Closed directly, in the middle of loading. The loading sign does not belong to the window,
    // so it has to be seen to disappear as well.
    Scene::FindFirst<RankingListUI>()->Close();
    bench.StepSeconds(1);
    EXPECT_FALSE(isDressing());

    window.Open();
    // Read anew after opening, as the name is compared with the card at the end.
    std::string visited = window.Column("Couples", "User1Name").at(1);
    bench.Touch(second);
    bench.StepSeconds(2);
    Local::CoupleNews::TellChange(world.servers, world.Account().uid);  // the partner changes their own page
    bench.StepSeconds(1);
    window.Touch("Buttons/VisitCouple", 3);
    // The news concerned the player's own page while another couple was chosen, so it must not put
    // the own couple in place of the visited one.
    EXPECT_EQ(bench.Get<Label>("COUPLE_UI/Slide/Card/Couple/User1").Text(), visited);
    EXPECT_FALSE(window.IsOpen());
    bench.Look("social/ranking/visited_couple");
}

// Both buttons have to act on the player chosen in the list, here AdaPop, and not on the first
// row. The tooltip is closed with the back key in between, and the window must still be there for
// the try-on that leads to the shop.
TEST(RankingWindow, WhoIsShownIsLookedUpAndDressedLike) {
    LobbyWorld world({.prepare = MoveRegularsIn});
    RankingEyes window(world);
    window.Open();
    window.Choose("Players/Kind", TextEnum::Ranking_TypeList05_TopRanking);
    world.Touch("AdaPop");
    world.bench.StepSeconds(2);
    EXPECT_EQ(window.Text("NameBar/Name"), "AdaPop");
    window.Touch("Buttons/Profile");
    EXPECT_TRUE(world.Shows("POPUP_USERTOOLTIP"));
    world.bench.Look("social/ranking/window_tooltip");
    world.bench.PressKey(Key::Escape);
    world.bench.StepSeconds(1);
    window.Touch("Buttons/TryOn", 0);
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SHOP; }, 30));
}

TEST(RankingWindow, ARecordIsChallengedFromTheLobbyAndAsARoomsMaster) {
    LobbyWorld world({.prepare = MoveRegularsIn});
    RankingEyes window(world);
    // The newest song is the last of the list, which is also the one the window shows on top and
    // challenges when no other row was touched.
    auto newest = [&](Local::Style style) { return Local::Career::Songs(world.servers, style).back(); };
    window.Open();
    window.Touch("Tabs/Classic", 3);
    window.Touch("Buttons/Challenge", 0);
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::WAITINGROOM; }, 30));
    // Asked anew at each use, because the player has no room until the challenge has made one.
    // Callers have to expect a null pointer while they wait.
    auto room = [&] { return world.servers.Get<Local::Rooms>().RoomOf(world.Account()); };
    // Looks at the room on the server and not at the screen. The song has to be fixed as well: a
    // room set to random songs does not count, even if the number fits.
    auto plays = [&](uint32_t mode, uint32_t song) {
        return room() && room()->options.mode == mode && room()->options.song == song && !room()->options.isRandomSong;
    };
    EXPECT_TRUE(world.bench.StepUntil([&] { return plays(1, newest(Local::Style::Classic)); }, 30));
    // The scene changes before its loading picture has gone, and touches made too early would not
    // reach the room's buttons.
    ASSERT_TRUE(world.bench.StepUntil([&] { return !world.bench.Shows("LoadingScene"); }, 30));
    world.bench.StepSeconds(2);

    world.Touch("MoreMenuButton");
    window.Open();
    world.bench.Look("social/ranking/window_in_room");
    window.Touch("Tabs/Bubble", 3);
    // A copy, so that the options can be put back after the next line has changed them.
    Local::RoomOptions usual = room()->options;
    room()->SetOptions({.isSecret = true, .password = "1234", .mode = Local::Mode::PUNCHING});
    world.bench.StepSeconds(1);
    // In this mode the challenge has to be refused and the room left as it is.
    window.Touch("Buttons/Challenge", 0.5);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Error_CannotUseAtEvent), 3));
    EXPECT_EQ(room()->options.mode, Local::Mode::PUNCHING) << "which would cost its prize";
    room()->SetOptions(usual);
    // Leaves time for the first message to go before the next one is waited for.
    world.bench.StepSeconds(4);
    window.Touch("Buttons/Challenge", 0.5);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Ranking_Challage_MusicChange), 3));
    // The same room changes from mode 1 with a classic song to mode 2 with the newest bubble song;
    // no new room is needed.
    EXPECT_TRUE(world.bench.StepUntil([&] { return plays(2, newest(Local::Style::Bubble)); }, 10));
    EXPECT_FALSE(window.IsOpen());
}

TEST(RankingWindow, OpensWithoutListsWhenTheServerIsSilentOrRefuses) {
    for (Trouble trouble : {Trouble::Silent, Trouble::Deny}) {
        LobbyWorld world({.prepare = MoveRegularsIn});
        RankingEyes window(world);
        // Called after the world stands, so that entering the lobby works as usual and the trouble
        // meets the window's own requests.
        world.servers.Misbehave(trouble, 12);
        window.Open();
        while (world.bench.Shows("Popup_Ok/Close")) world.Touch("Popup_Ok/Close"), world.bench.StepSeconds(1);
        // Choosing another kind asks the server once more, so the list must also stay empty after
        // a change and not just on opening.
        window.Choose("Players/Kind", TextEnum::Ranking_TypeList06_LevelRanking);
        EXPECT_THAT(window.Column("Players", "NickName"), testing::IsEmpty());
        window.Touch("Close");
        EXPECT_TRUE(world.IsInLobby());
    }
}

// Both expressions speak of a variable called world, which the macro provides, so that name cannot
// be changed here alone.
WANDER(Rankings, LobbyWorld, MoveRegularsIn(world), RankingEyes(world).Open())

}  // namespace
