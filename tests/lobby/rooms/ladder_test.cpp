/*
 * Drives the ranked queue and its tile in the room list against local servers. In the queue tests
 * a recording screen takes the tile's place: notices sent to the account reach its ladder
 * component, which calls the screen back, and the screen writes down one word per call. Tests
 * compare the whole string of words, then look at the room, the shared user list or the bytes the
 * game server received. The tile tests keep the ordinary tile and replace the server's answers to
 * message 402 instead.
 */
#include "app/game_define.h"
#include "app/player_prefs_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "requests/ladder/matching_screen.h"
#include "requests/ladder/net_component_ladder.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"
#include "room_list_fixture.h"
#include "social/ranking/ranking_rows.h"

// Passes the room's news on as the popup does, and notes what it is told.
class NotingMatchingScreen : public MatchingScreen {
    COMPONENT(NotingMatchingScreen)
public:
    // The ladder hears of people only through these three links. Joining comes from this screen's
    // own member list, while leaving and getting ready come over the shared EventHub. Without them
    // the pair would be announced, but "guest" and AllUserReadied would have nothing to go by.
    void OnCreate() override {
        ladder->SetRankingMatchPopup(this);
        m_members->OnAddUser.Add(ladder.get(), &NetComponent_Ladder::AddUser);
        EventHub::OnRemoveUser.Add(ladder.get(), &NetComponent_Ladder::RemoveUser);
        EventHub::OnReady.Add(ladder.get(), &NetComponent_Ladder::Ready);
    }
    // The word is noted before the ladder's type changes, so whatever that change sets off is
    // written after it. WaitForAnotherPlayer keeps the same order.
    void CancelRankingMatch() override { Note("cancel"), ladder->SetLadderInfoType(NetComponent_Ladder::CANCEL); }
    void CreateRoom() override { Note("create"); }
    // Besides noting the call, this hands the option on for real, which is why a test can read
    // mode, song and password from the server's room afterwards.
    void ChangeRoomOption(const GameRoomOption& option) override { Note("option"), m_options->ChangeOption(option); }
    void WaitForAnotherPlayer() override { Note("invite"), ladder->SetLadderInfoType(NetComponent_Ladder::INVITE); }
    void EnterAnotherPlayer(std::shared_ptr<ABInfo>) override { Note("guest"); }
    void WaitForInvite() override { Note("wait"); }
    void StopWaitForInvite() override { Note("invited"); }
    void SetWaitForChannelShiftText() override { Note("shift"); }
    void EnterMatchingRoom(std::shared_ptr<ABInfo>) override { Note("in"); }

    Request<NetComponent_Ladder> ladder = MakeRequest<NetComponent_Ladder>();
    // Words in the order of the calls, parted by single spaces and never cleared. Expectations are
    // therefore cumulative: "create option invite" later becomes "create option invite guest".
    std::string steps;

private:
    void Note(const std::string& step) { steps += steps.empty() ? step : " " + step; }
    Request<NetComponent_NotifyUserList> m_members = MakeRequest<NetComponent_NotifyUserList>();
    Request<NetComponent_GameRoomOptionChange> m_options = MakeRequest<NetComponent_GameRoomOptionChange>();
    Request<NetComponent_Ready> m_ready = MakeRequest<NetComponent_Ready>();
};
REFLECT(NotingMatchingScreen, Component)

namespace {

// A room list whose ranking tile has been swapped for the noting screen, with a search already
// begun. Tests play the matching server through TellPair and Invite, or stay silent and let the
// local servers act.
class QueueWorld : public RoomListWorld {
public:
    QueueWorld() {
        Scene::Destroy(Scene::Find("RankingMatch"));  // with its own request component, which is not in the queue
        bench.Step();
        screen = Scene::Create("Matching").Add<NotingMatchingScreen>();
        // Setting REGISTER begins the search. It comes after Add has returned the screen, because
        // the ladder belongs to that screen and has to exist first.
        screen->ladder->SetLadderInfoType(NetComponent_Ladder::REGISTER);
        bench.Step(3);
    }
    // The list is global and outlives the world, so it is emptied here. Otherwise the next test
    // would begin with this one's opponents, and the checks on its size would mean nothing.
    ~QueueWorld() { Helper::g_LadderUserInfoList.clear(); }

    // Announces a pair in a notice of kind 2. The account's place decides its part: named as
    // master it goes on to create a room, named as guest it waits to be invited. Both users get
    // the same made-up details and differ only by uid.
    void TellPair(uint32_t master, uint32_t guest, uint32_t song = 4) {
        BodyWriter notice = BodyWriter().U8(2).U32(master).U32(0).U32(song).U8(2);
        for (uint32_t uid : {master, guest}) notice.U32(uid).U32(10).U32(500).U8(2).Text("Somebody", 60);
        servers.Tell(Account(), 403, notice);
    }
    // Sends an invitation of kind 3. The two zeros stand where a master's own invitation carries
    // the uids of master and guest, so the guest is led by server, room and password alone.
    void Invite(uint32_t server, uint32_t room, const std::string& password) {
        servers.Tell(Account(), 403, BodyWriter().U8(3).U32(0).U32(0).U32(server).U32(room).Text(password, 20));
    }
    // Stops at the first moment the whole string matches, so an extra or missing word before that
    // fails. Words that come later go unnoticed unless the test steps on and looks again. The
    // second comparison prints both strings when the wait runs out.
    void ExpectSteps(const std::string& steps) {
        bench.StepUntil([&] { return screen->steps == steps; }, 20);
        EXPECT_EQ(screen->steps, steps);
    }

    Ref<NotingMatchingScreen> screen;
};

// The test tells of no pair here, so the opponent comes from the local servers. The player takes
// the guest's part, as "wait invited in" shows.
TEST(LadderQueue, WhoStaysAloneIsTheGuestOfAComputerPlayer) {
    QueueWorld world;
    world.ExpectSteps("wait invited in");
    ASSERT_TRUE(world.OwnRoom());
    EXPECT_EQ(world.OwnRoom()->options.mode, 5u);
    EXPECT_EQ(world.screen->ladder->GetUserInfoList().size(), 2u);
    ASSERT_EQ(Helper::g_LadderUserInfoList.size(), 2u);
    EXPECT_EQ(Helper::g_LadderUserInfoList[1]->NickName, "Luna");

    // The player is the guest, so the first member is the opponent. When they leave, the match
    // ends with a message, a return to the lobby and an emptied user list.
    world.Rooms().Leave(world.OwnRoom()->members.front().account);
    EXPECT_TRUE(world.Says(TextEnum::RankingMatch_DisconnectPlayer));
    EXPECT_TRUE(world.IsInServersLobby());
    EXPECT_TRUE(Helper::g_LadderUserInfoList.empty());
}

TEST(LadderQueue, TheMasterCreatesASecretRoomAndInvites) {
    QueueWorld world;
    // A room is opened only to borrow its member's account, who then leaves and is free to be the
    // opponent. The reference is used long after that, so it relies on the account outliving the
    // membership.
    GameAccount& guest = world.Open({}, 1).members.front().account;
    world.Rooms().Leave(guest);
    world.TellPair(world.Account().uid, guest.uid);
    world.ExpectSteps("create option invite");
    world.bench.Step(2);
    Local::Room& room = *world.OwnRoom();
    // Song 4 is the default of TellPair. It must arrive both in the room's options and in the
    // stored setting read below.
    EXPECT_EQ(std::tuple(room.options.mode, room.options.song, room.options.isSecret), std::tuple(5u, 4u, true));
    // Four digits from 1 to 9 and no zero: "4711" would not do if it were "4701".
    EXPECT_THAT(room.options.password, testing::MatchesRegex("[1-9]{4}"));
    EXPECT_EQ(Settings::GetInt("MusicID_Bubble"), 4);
    BodyWriter invitation = BodyWriter().U8(3).U32(world.Account().uid).U32(guest.uid).U32(1).U32(room.number);
    std::vector<uint8_t> sent = world.servers.Game.Received(402).back();
    // Eight bytes precede the kind in a 402 body, the same eight that SetLadderDay's handler
    // skips, so the comparison begins after them.
    EXPECT_EQ(std::vector(sent.begin() + 8, sent.end()), invitation.Text(room.options.password, 20).Bytes());

    // With getsReady off the test itself decides when the opponent is ready. The ladder was told
    // of guest.uid, so the test goes on only if the added player really has that account.
    Local::Member& member =
        world.servers.Get<Local::ComputerPlayers>().Add(room, {.getsReady = false}, Local::Role::Player, guest.gender);
    ASSERT_EQ(member.Uid(), guest.uid);
    world.ExpectSteps("create option invite guest");
    EXPECT_FALSE(world.screen->ladder->AllUserReadied());
    room.SetReady(member, true);
    world.bench.Step(2);
    EXPECT_TRUE(world.screen->ladder->AllUserReadied());
}

TEST(LadderQueue, AnOpponentWhoIsFoundAtOnceWaitsForThePopup) {
    QueueWorld world;
    NetComponent_Ladder& ladder = *world.screen->ladder;
    // Lets a match arrive while the ladder has no popup to call. Each run names the account as
    // guest of 777, so a popup set afterwards would be told to wait.
    auto findBeforePopup = [&] {
        ladder.SetRankingMatchPopup(nullptr);
        world.TellPair(777, world.Account().uid);
        world.bench.Step(3);
    };
    findBeforePopup();
    // No step lies between setting the popup and the check, so the match that was held back has to
    // be delivered by the setter itself.
    ladder.SetRankingMatchPopup(world.screen);
    EXPECT_EQ(world.screen->steps, "wait");

    findBeforePopup();
    // A new search drops the match found before. Had it been kept, the popup would be told twice
    // and the steps would read "wait wait".
    ladder.SetLadderInfoType(NetComponent_Ladder::REGISTER);  // another search
    world.bench.Step(3);
    ladder.SetRankingMatchPopup(world.screen);
    EXPECT_EQ(world.screen->steps, "wait");
}

TEST(LadderQueue, AGuestFollowsToAnotherServerAndTriesAgainThere) {
    QueueWorld world;
    Local::Room& room = world.Open({.isSecret = true, .password = "1234", .mode = 5}, 1, 2);
    // The first try at the other server is refused. The rule must be back at 0 before the popup is
    // touched, since that touch starts the second try. "shift" still appears only once.
    world.servers.Rules.gameResult = 3;
    world.TellPair(room.masterUid, world.Account().uid);
    world.Invite(2, room.number, "1234");
    ASSERT_TRUE(world.Says(TextEnum::RetryConnectServer));
    world.servers.Rules.gameResult = 0;
    world.Touch("Popup_Ok/Close");
    world.ExpectSteps("wait invited shift in");
    EXPECT_EQ(world.OwnRoom(), &room);
}

TEST(LadderQueue, AnInvitationThatLeadsNowhereBreaksTheMatch) {
    struct Case {
        uint32_t server;
        int state;
        TextEnum text;
    };
    // The invitation fails alike in each case, as it names server 999. Only the stored ranking
    // state differs, and it picks the message: 0, 1 and 2 give three different texts.
    for (Case it : {Case{999, 0, TextEnum::RankingMatch_FailMatching},
                    {999, 1, TextEnum::RankingMatch_CancelCauseMusic},
                    {999, 2, TextEnum::RankingMatch_CancelCauseEmenyMusic}}) {
        QueueWorld world;
        Settings::SetInt(KeyStringDefine::RANKING_STATE_KEY, it.state);
        world.TellPair(777, world.Account().uid);
        world.Invite(it.server, 1, "1234");
        EXPECT_TRUE(world.Says(it.text));
        EXPECT_TRUE(Helper::g_LadderUserInfoList.empty());
    }
}

TEST(LadderQueue, AnUnknownSongCancelsAndNoMatchFollows) {
    QueueWorld world;
    // The unknown song is logged as an error, which has to be announced beforehand as expected.
    world.bench.AllowErrors("m_musicNumber is null : 9999, RANK_BUBBLE");
    world.TellPair(777, world.Account().uid, 9999);
    EXPECT_TRUE(world.Says(TextEnum::RankingMatch_FailRegistMatching));
    // Long enough for a late match to show itself. Any further call would add a word after
    // "cancel".
    world.bench.StepSeconds(8);
    EXPECT_EQ(world.screen->steps, "cancel");

    world.servers.Tell(world.Account(), 403, BodyWriter().U8(5).U8(2));
    EXPECT_TRUE(world.Says(TextEnum::RankingMatch_FailCancelMatch));
}

// ---- The tile

struct LadderDay {
    // Each case changes only the fields it is about and takes the rest from these defaults, where
    // the hours run from 0 to 24.
    uint8_t type = 3;
    uint32_t start = 0, end = 24;
    uint8_t registration = 1;
};

// Replaces the answer to message 402 for all its kinds. The day is copied into the handler, so a
// temporary may be passed. Kinds without a line of their own get back just their kind.
void SetLadderDay(LobbyWorld& world, LadderDay day) {
    world.servers.Game.On(402, [day](ServerSession& session, BodyReader body) {
        body.Raw(8);
        uint8_t kind = body.U8();
        BodyWriter answer = BodyWriter().U8(kind);
        if (kind == 8) answer.U8(day.type).U32(day.start).U32(day.end);
        // The extra number is sent only if the hours differ. It is the 7 that turns up as RankMax
        // in the queue test.
        if (kind == 8 && day.start != day.end) answer.U32(7);
        if (kind == 6 || kind == 7) answer.U32(1).U32(0).U8(0);
        if (kind == 1) answer.U8(day.registration);
        session.Send(403, answer);
    });
}

std::string RankingTilesSprite() {
    // Looks the tile up anew each time. It must exist, so this does not work in a QueueWorld,
    // which destroys it.
    return Scene::Find("RankingMatch")->Get<Button>()->NormalSprite();
}

TEST(RankingTile, LeadsIntoARankingRoomOfTheChosenStyle) {
    RoomListWorld world;
    EXPECT_EQ(RankingTilesSprite(), "lobby_slot_btn_rank_bubble");
    PlayerInfo::Inst()->SelectGameMode(GAMEMODE::RANK_CLASSIC);
    EXPECT_EQ(RankingTilesSprite(), "lobby_slot_btn_rank_classic");
    world.bench.Look("lobby/rooms/ranking_tile", {"NameTag"});
    world.Touch("RankingMatch");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom()->options.mode, uint32_t(GAMEMODE::RANK_INDIVIDUAL_CLASSIC));
}

TEST(RankingTile, TheBestPlayersAndDaysOfOneStyleQueue) {
    // Bubble is selected in both rounds. Day type 1 makes the request carry mode 13 and the tile
    // turn classic, while type 3 with grade 10 carries 5 and the tile stays bubble.
    for (auto [type, bestGrade, mode] : {std::tuple<uint8_t, int, uint8_t>{1, 1, 13}, {3, 10, 5}}) {
        RoomListWorld world;
        SetLadderDay(world, {.type = type});
        PlayerInfo::Inst()->SelectGameMode(GAMEMODE::RANK_BUBBLE);
        PlayerInfo::Inst()->m_BestLadderGrade = bestGrade;
        world.Touch("RankingMatch");
        world.bench.StepSeconds(1);
        std::vector<uint8_t> sent = world.servers.Game.Received(402).back();
        // After the eight leading bytes come the kind, the mode and three zeros, so the first
        // round expects 1, 13, 0, 0, 0.
        EXPECT_THAT(std::vector(sent.begin() + 8, sent.end()), testing::ElementsAre(1, mode, 0, 0, 0));
        EXPECT_EQ(PlayerInfo::Inst()->RankMax, 7);
        // Queueing for the day's style must not overwrite the style the player had chosen.
        EXPECT_EQ(PlayerInfo::GetGameMode(), GAMEMODE::RANK_BUBBLE);
        PlayerInfo::Inst()->SelectGameMode(GAMEMODE::RANK_BUBBLE);
        EXPECT_EQ(RankingTilesSprite(), type == 1 ? "lobby_slot_btn_rank_classic" : "lobby_slot_btn_rank_bubble");
    }
}

TEST(RankingTile, SaysWhyThereIsNoMatch) {
    RoomListWorld world;
    auto hour = uint32_t(TimeManager::GetDateTime().Hour());
    // Opens two hours from now and closes at the present hour, so now is always outside. At 10 the
    // hours run from 12 to 10, and at 23 the remainder makes them run from 1 to 23.
    uint32_t start = (hour + 2) % 24;
    auto text = [](TextEnum id) { return TextManager::GetText(id); };
    const std::pair<LadderDay, std::string> cases[] = {
        {{.type = 0}, text(TextEnum::Ranking_AccessTime3)},
        {{.start = 5, .end = 5}, text(TextEnum::Ranking_Inspection)},
        {{.start = start, .end = hour}, TextManager::GetText(TextEnum::Ranking_AccessTime2, start, hour)},
        {{.type = 2, .registration = 2}, text(TextEnum::RankingMatch_FailRegistMatching)},
        {{.type = 2, .registration = 3}, text(TextEnum::Ranking_AccessTime)},
        {{.type = 2, .registration = 4}, text(TextEnum::RankingPenalty)},
        {{.type = 2, .registration = 5}, text(TextEnum::UnKnown_Error) + " : 5"},
    };
    // All cases share one world, and each replaces the handler of the one before. The five seconds
    // at the end let a message go, so that it cannot be taken for the next one.
    for (const auto& [day, message] : cases) {
        SetLadderDay(world, day);
        world.Touch("RankingMatch");
        EXPECT_TRUE(world.Shows(message, 2)) << message;
        world.bench.StepSeconds(5);
    }
}

}  // namespace
