/*
 * Drives the client into the lobby against test servers, and checks which requests it sends, which
 * screen it ends on and how it recovers from a spoilt answer or a lost link. A test sets a rule of
 * the servers or a field of PlayerInfo first and then reloads or reconnects, because the build-up
 * is what reads them. The game server's watcher is the shared tool: RequestsDuring records through
 * it, and the bad-day test uses it to spoil one request. It refers to local variables, so it is
 * cleared again before they are gone.
 */
#include "app/scene_manager.h"
#include "app/server.h"
#include "app/update_info_define.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "net/request/net_loading.h"
#include "platform/device/date_time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "server/items/belongings.h"
#include "server/wardrobe/wardrobe.h"
#include "support/heard.h"
#include "support/lobby_world.h"
#include "support/sample_world.h"

namespace {

// As "305/2": the type, and the byte after the key. None for the session's own messages and those before the lobby.
std::optional<std::string> BuildUpRequest(uint16_t type, BodyReader body) {
    bool isOfSession = type == 301 || type == 343 || type == 354;
    // A body shorter than the eight-byte key is passed over before U64 reads it. The scene is
    // asked when the message arrives, so the same type counts only once the lobby is the current
    // scene.
    if (isOfSession || body.Left() < 8 || SceneManager::NowScene() != SCENE::LOBBY) return std::nullopt;
    body.U64();
    // Type 305 with a key and the byte 2 gives "305/2", and with the key alone "305". Whatever
    // follows that byte is ignored.
    return body.Left() == 0 ? std::to_string(type) : fmt::format("{}/{}", type, body.U8());
}

std::vector<std::string> RequestsDuring(LobbyWorld& world, const std::function<void()>& walk) {
    std::vector<std::string> requests;
    world.servers.Game.Watch([&](uint16_t type, BodyReader body) {
        if (auto request = BuildUpRequest(type, body)) requests.push_back(*request);
    });
    walk();
    // The watcher writes into the local list, so it has to go before this function returns; a
    // later request would reach a list that no longer exists.
    world.servers.Game.Watch({});
    return requests;
}

// Without those that the lobby's screens and the other managers send in between.
std::string OwnRequests(std::vector<std::string> requests) {
    static const std::set<std::string> OWN = {"305", "444", "424", "389", "400", "312"};
    // The types above all have three digits, so three characters are compared: "305/12" is kept
    // because of its "305".
    std::erase_if(requests, [](const std::string& request) { return !OWN.contains(request.substr(0, 3)); });
    return fmt::format("{}", fmt::join(requests, " "));
}

// Loads the lobby over whichever scene is current and walks in. The build-up reads what PlayerInfo
// and SceneManager hold at that time, so a test sets those fields before the call.
void ReloadLobby(LobbyWorld& world) {
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    world.bench.Step(2);
    world.GoToLobby();
}

// Being shown is not enough. The topmost object at that place must belong to the one asked for, so
// a button under a popup gives false, and touches must be open as a whole.
bool TakesTouch(Bench& bench, const char* what) {
    if (!bench.Shows(what)) return false;
    SceneObject* topmost = UiInput::ObjectAt(bench.PlaceOf(what)).object;
    return topmost && topmost->IsChildOf(bench.Find(what)) && TouchCtrl::IsOpen();
}

// One of the four is enough: the lobby's own menu, or the button of a message, a question or the
// lost-link window.
bool HasWayOn(Bench& bench) {
    return std::ranges::any_of(std::array{"MoreMenuButton", "Popup_Ok/Close", "Popup_YesOrNo/Yes", "Lost/Reconnect"},
                               [&](const char* what) { return TakesTouch(bench, what); });
}

}  // namespace

TEST(LobbyBuildUp, AsksForThePlayersDataInTheOrderThatServersExpect) {
    LobbyWorld world;
    std::vector<std::string> first = RequestsDuring(world, [&] { world.RestartClient(); });
    // Compared as one string, so a request that is moved, missing or doubled fails. 305/12 belongs
    // in it twice, the second time after 389/3.
    EXPECT_EQ(OwnRequests(first),
              "305/1 305/2 305/29 444/5 444/7 444/8 444/21 305/6 305/3 305/4 305/5 305/8 305/9 305/7 305/10 305/11 "
              "305/12 305/13 305/14 305/15 305/16 305/17 305/26 305/27 424/9 424/16 389/3 305/12 400/5 312/0");

    // Counting starts after the first build-up, so the one end expected below is that of the
    // reload.
    Heard ends(EventHub::OnEndSceneChange);
    std::vector<std::string> later = RequestsDuring(world, [&] { ReloadLobby(world); });
    EXPECT_EQ(OwnRequests(later), "305/12 400/5") << "the player is in the lobby's room already";
    EXPECT_EQ(ends.Count(), 1);
}

TEST(LobbyBuildUp, TellsWhyThePlayerIsBack) {
    LobbyWorld world;
    // Reason 1 has a message of its own, while 7 gets the one for an unknown error.
    for (auto [reason, text] : {std::pair(1, TextEnum::WaitingRoom_Msg_Kicked), {7, TextEnum::UnKnown_Error}}) {
        PlayerInfo::Inst()->WaitingRoomExit = reason;
        PlayerInfo::Inst()->InMeetingRoom = true;
        ReloadLobby(world);
        EXPECT_TRUE(world.Shows(TextManager::GetText(text), 2));
        // The build-up has to reset both fields, or the next visit to the lobby would tell the
        // same reason again.
        EXPECT_EQ(PlayerInfo::Inst()->WaitingRoomExit, 0);
        EXPECT_FALSE(PlayerInfo::Inst()->InMeetingRoom);
    }
}

TEST(LobbyBuildUp, TheJukeboxStaysOffOnlyAfterTheShop) {
    LobbyWorld world;
    JukeBox& box = *SoundManager::JukeBox();
    EXPECT_TRUE(box.IsTurnOn());
    struct Case {
        SCENE from;
        int exitReason;
        bool plays;
    };
    // The scene alone doesn't decide: from the shop the box stays off with exit reason 0 but comes
    // on with 1.
    for (Case visit : {Case{SCENE::SHOP, 0, false}, {SCENE::SHOP, 1, true}, {SCENE::WAITINGROOM, 0, true}}) {
        // The box outlives each reload, so it is turned off for every case. Left on by the case
        // before, it would prove nothing.
        box.TurnOff();
        // Only the record of the current scene changes and no shop is loaded; the lobby takes it
        // for the place that the player comes from.
        SceneManager::SetNowScene(visit.from);
        PlayerInfo::Inst()->WaitingRoomExit = visit.exitReason;
        ReloadLobby(world);
        EXPECT_EQ(box.IsTurnOn(), visit.plays) << EnumName(visit.from) << visit.exitReason;
    }
}

TEST(LobbyBuildUp, AnEventDayHasItsOwnLook) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        DateTime now = DateTime::FromTicks(world.servers.Now());
        // The offset runs to 24 December of next year, which keeps it positive on whichever day
        // the test runs: from 31 December it is still about 358 days.
        world.servers.Rules.clockAhead = (DateTime(now.Year() + 1, 12, 24) - now).TotalSeconds();
    }});
    EXPECT_TRUE(world.bench.Shows("MENU_BAR_LOBBY_Event"));
    EXPECT_TRUE(world.bench.Shows("LOBBY_TAG_Event"));
    world.bench.Look("lobby/event_day");
}

TEST(LobbyBuildUp, AFacebookAccountIsHeldUntilItHasMoved) {
    LobbyWorld world;
    Heard ends(EventHub::OnEndSceneChange);
    PlayerInfo::Inst()->m_LoginPlatform = "Facebook";
    ReloadLobby(world);
    world.bench.StepSeconds(5);
    EXPECT_TRUE(world.bench.Shows("LoginWarningWindow"));
    EXPECT_EQ(ends.Count(), 0);
    // No new load is asked for. The build-up that was held has to end by itself once the platform
    // reads otherwise.
    PlayerInfo::Inst()->m_LoginPlatform = "Google";
    world.bench.StepUntil([&] { return ends.Count() == 1; });
}

TEST(LobbyBuildUp, AGenerousServerGivesEnoughOfEveryCurrency) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.servers.Rules.isGenerous = true; }});
    const PlayerInfo& player = *PlayerInfo::Inst();
    for (int64_t amount : std::initializer_list<int64_t>{player.Cash(), player.SubCash(), player.GameMoney(),
                                                         player.Gold(), player.Mileage()})
        EXPECT_GE(amount, 1000);
    world.RestartServers();
    // This counts the server's own record after its restart, not the client's: six entries, one
    // more than the five amounts read above.
    EXPECT_EQ(world.Own<Local::Belongings>().coins.size(), 6u);
}

// ---- Bad days: each request in turn, a third of them in each case

class LobbyOnABadDay : public testing::TestWithParam<std::tuple<Trouble, int>> {};

TEST_P(LobbyOnABadDay, ThePlayerReachesTheLobbyOrAMessageWithAButton) {
    auto [trouble, third] = GetParam();
    LobbyWorld world;
    // An undisturbed run comes first, to learn how many requests there are and what to call each
    // in a failure's trace.
    std::vector<std::string> requests = RequestsDuring(world, [&] { world.RestartClient(); });
    // With 8 requests, third 1 spoils those at 1, 4 and 7; the three thirds together reach each
    // index once. The loop ends at the first failure.
    for (size_t spoilt = size_t(third); spoilt < requests.size() && !HasFailure(); spoilt += 3) {
        SCOPED_TRACE(requests[spoilt]);
        world.Kill();
        size_t seen = 0;
        world.servers.Game.Watch([&, trouble = trouble](uint16_t type, BodyReader body) {
            // The count goes up only for requests of the build-up, because && skips it for the
            // others. With spoilt at 4, the fifth one is hit.
            bool isItsTurn = BuildUpRequest(type, body) && seen++ == spoilt;
            // Set anew for each message, so the trouble ends with the next one and the rest of the
            // build-up is served as usual.
            world.servers.Game.Misbehave(isItsTurn ? trouble : Trouble::None);
        });
        world.Start();
        // A way on that is found before the spoilt request has arrived would say nothing about the
        // trouble, so its arrival is awaited first.
        world.bench.StepUntil([&] { return seen > spoilt; }, 30);
        world.bench.Step(2);
        if (!world.bench.StepUntil([&] { return HasWayOn(world.bench); }, 60)) world.bench.SavePicture("stranded");
        world.servers.Game.Watch({});
        world.servers.Game.Misbehave(Trouble::None);
    }
}

// Five troubles times three thirds make 15 tests, which can run apart from each other.
INSTANTIATE_TEST_SUITE_P(Each, LobbyOnABadDay,
                         testing::Combine(testing::Values(Trouble::Silent, Trouble::Deny, Trouble::Repeat,
                                                          Trouble::CutShort, Trouble::CloseMidMessage),
                                          testing::Range(0, 3)));

TEST(LobbyBuildUp, OneThatFailsInSilenceStillOffersAWayOn) {
    LobbyWorld world;
    // The client cuts the link itself, so this build-up begins without a server that could answer
    // it.
    NetworkManager::Inst()->Disconnect();
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    world.Touch("Popup_Ok/Close");
    world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOGIN; });
}

// ---- The link is lost

static void LoseLink(LobbyWorld& world) {
    world.servers.Game.DropAll();
    // ASSERT_TRUE leaves only this helper, so a calling test goes on even when the window has not
    // come.
    ASSERT_TRUE(world.Shows("Lost/Reconnect"));
}

TEST(LostLink, ThePlayerIsToldAndGetsBackIntoTheLobby) {
    LobbyWorld world;
    LoseLink(world);
    world.bench.Look("lobby/link_lost");
    // Changed on the server alone while the link is down, so the 777 looked for below can't come
    // from what the client had kept.
    world.Own<Local::Belongings>().beat = 777;
    std::vector<std::string> requests = RequestsDuring(world, [&] {
        world.Touch("Lost/Reconnect");
        // The load has to begin before GoToLobby is called, which could otherwise take the lobby
        // from before the loss for the new one.
        world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); });
        world.GoToLobby();
    });
    EXPECT_TRUE(world.bench.Shows("777")) << "everything is fetched again";
    EXPECT_EQ(std::ranges::count(requests, "312/0"), 1);
    EXPECT_EQ(Scene::FindAll<ItemTable>().size(), 1u) << "and no manager is made twice";
    EXPECT_FALSE(SceneManager::Inst()->IsDisconneted);
    world.bench.StepUntil([&] { return TakesTouch(world.bench, "MoreMenuButton"); });

    // The same client loses its link a second time, which shows that the first recovery left
    // nothing behind that blocks the next.
    LoseLink(world);
    world.Touch("Lost/Reconnect");
    world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); });
}

TEST(LostLink, WhatAnotherDeviceHasSavedOrDeletedMeanwhileCounts) {
    LobbyWorld world;
    LoseLink(world);
    const std::string look = "302,4201,4101,4301,4401,4501,-1,0,";
    // Written on the server after the client has loaded its own looks. A client that went on with
    // its old list could write over this slot with Keep.
    world.Own<Local::SavedLooks>().bySlot[1] = look;
    world.Touch("Lost/Reconnect");
    world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); });
    world.GoToLobby();
    world.Touch("Looks");
    world.bench.StepSeconds(1);
    world.Touch("Keep");
    world.bench.StepSeconds(5);
    EXPECT_EQ(world.Own<Local::SavedLooks>().bySlot.at(1), look);
    EXPECT_EQ(world.Own<Local::SavedLooks>().bySlot.size(), 2u);

    LoseLink(world);
    // The server's account no longer carries the identifier that the client sends, so the log-in
    // finds none and leads to the choice of gender.
    world.Account().identity = "";
    world.Touch("Lost/Reconnect");
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SELECTGENDER; }, 60));
}

// The messenger tells of it, and the client logs in once more.
TEST(LostLink, ASecondLogInWithoutAnAnswerEndsInAPopupThatRestarts) {
    for (Trouble trouble : {Trouble::Refuse, Trouble::Silent}) {
        LobbyWorld world;
        world.servers.Game.SendAll(349, BodyWriter().U8(1).Text("Luna", 60).U8(2));
        world.bench.Step();
        // The trouble starts a frame after the message has gone out, so it meets the second log-in
        // and not the message.
        world.servers.Game.Misbehave(trouble);
        ASSERT_TRUE(world.Shows("Popup_Ok/Close"));
        world.servers.Game.Misbehave(Trouble::None);
        world.Touch("Popup_Ok/Close");
        EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOGIN; }));
    }
}

TEST(LostLink, TheLogInServerHasThirtySecondsAndHalfAsManyForTheContentServersAddresses) {
    // The two delays lie on either side of the 30 seconds that the log-in has.
    for (auto [delay, scene] : {std::pair(29., SCENE::LOBBY), {31., SCENE::LOGIN}}) {
        LobbyWorld world;
        world.servers.Habits.isCrowded = false;
        LoseLink(world);
        world.servers.Login.Watch([&world, delay = delay](uint16_t type, BodyReader) {
            Trouble trouble = type == 101 ? Trouble::Delay : type == 107 ? Trouble::Silent : Trouble::None;
            world.servers.Login.Misbehave(trouble, delay);
        });
        world.Touch("Lost/Reconnect");
        // In the first case 29 s for the log-in and 15 s for the unanswered addresses make 44,
        // which leaves 9 s for the way into the lobby.
        world.bench.StepSeconds(53);
        EXPECT_EQ(SceneManager::NowScene(), scene);
        EXPECT_EQ(TakesTouch(world.bench, "MoreMenuButton"), scene == SCENE::LOBBY);
    }
}

TEST(LostLink, ARefusedConnectionIsTriedAgainAndTheContentMayHaveMoved) {
    LobbyWorld world;
    world.servers.Habits.isCrowded = false;
    LoseLink(world);
    // The new content server is made while the old one still runs, so it gets an address of its
    // own for the same files.
    world.content = std::make_unique<FileServer>(SampleWorld::Folder());
    world.servers.Rules.contentServers = world.content->Url();
    world.servers.Login.Misbehave(Trouble::Refuse);
    world.Touch("Lost/Reconnect");
    world.bench.StepSeconds(10);
    EXPECT_TRUE(world.bench.Shows("Connecting to the game server"));
    world.bench.Look("lobby/reconnecting");
    world.servers.Login.Misbehave(Trouble::None);
    // Nothing is touched after the server is back, so the load can begin only because the client
    // keeps trying by itself.
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); }, 5));
    world.GoToLobby();
    EXPECT_EQ(Server::Inst()->GetMainAssetURL(), world.content->Url());
}

TEST(LostLink, AGameServerThatStaysAwayEndsInOnePopupThatRestarts) {
    for (Trouble trouble : {Trouble::Refuse, Trouble::Silent}) {
        LobbyWorld world;
        LoseLink(world);
        world.servers.Game.Misbehave(trouble);
        world.Touch("Lost/Reconnect");
        ASSERT_TRUE(world.Shows(TextManager::GetText(TextEnum::Network_Diconnect)));
        // The server stays away for 20 s more while the popup stands, time enough for a second one
        // to appear. One touch must still lead out.
        world.bench.StepSeconds(20);
        world.servers.Game.Misbehave(Trouble::None);
        world.Touch("Popup_Ok/Close");
        world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOGIN; });
    }
}

TEST(LostLink, ASlowOneShowsItsSignOnTestServers) {
    LobbyWorld world;
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::PING));
    // Both fields are set before the reload because the build-up brings in the PING screen, which
    // was not loaded the first time.
    UpdateInfoDefine::TYPE = UpdateInfoDefine::ServerType::RC;
    PlayerInfo::Inst()->m_isInit = false;
    ReloadLobby(world);
    // The delay begins after the lobby is built, so it slows the running link and not the
    // build-up.
    world.servers.Game.Misbehave(Trouble::Delay, 3);
    world.bench.StepUntil([&] { return world.bench.Get<Sprite>("PING/Sign").IsEnabled(); }, 30);
    world.bench.Look("lobby/slow_link");
}
