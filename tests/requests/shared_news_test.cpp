// Notices, invitations, quests and attendance.
#include <gmock/gmock-matchers.h>

#include "platform/device/settings.h"
#include "request_fixture.h"
#include "requests/net_component_attendance_reward.h"
#include "requests/net_component_invite.h"
#include "requests/net_scenario_quest.h"
#include "server/rooms/computer_players.h"
#include "social/social_records.h"
#include "support/login_world.h"
#include "support/this_test.h"

namespace {

using testing::ElementsAre;

// The same notices are told twice, first in the login scene, where they must change nothing, then
// in the lobby, where they must take effect. Each round ends with a notice whose effect is
// visible, so that waiting for it proves the earlier ones have been handled as well.
TEST_F(RequestTest, TheSaleAndRankingsArriveOutsideGames) {
    BodyWriter sale;
    sale.U8(8).U8(1).Text("", 200).Text("2024-01-01 00:00:00", 60).Text("2034-01-01 00:00:00", 60);
    // Bits 3 and 12 come out below as places 2 and 11 of OnSaleMonth, each one place lower than
    // its bit. The set flag is up and the accessory flag is not, which shows that the two aren't
    // mixed up.
    sale.U8(10).U8(20).U8(30).U8(40).U32(1 | 1 << 3 | 1 << 12 | 1 << 19);
    PlayerInfo& player = *PlayerInfo::Inst();

    SceneManager::SetNowScene(SCENE::LOGIN);
    Tell(445, sale);
    Tell(445, BodyWriter().U8(21).U8(5));
    // This one does count during login. It is told last, so once the grade is 9 the two notices
    // before it have had their chance, and the checks for "nothing changed" mean something.
    Tell(306, BodyWriter().U8(12).U8(1).U32(9).U32(0).U32(0));
    ASSERT_TRUE(PumpUntil([&] { return player.m_LadderGrade == 9; }));
    EXPECT_FALSE(ItemManager::Item()->SaleItem().onSale);
    EXPECT_EQ(player.keyboardLogicType, 0);

    SceneManager::SetNowScene(SCENE::LOBBY);
    Tell(445, sale);
    Tell(445, BodyWriter().U8(7).U8(7).U32(1).U32(2014).U8(1).U32(0).U8(9).U32(4'000'000'000));
    Tell(445, BodyWriter().U8(21).U8(5));
    ASSERT_TRUE(PumpUntil([&] { return player.keyboardLogicType == 5; }));
    const ItemTable::Sale& known = ItemManager::Item()->SaleItem();
    EXPECT_TRUE(known.onSale && known.OnSaleSet && !known.OnSaleAcc);
    EXPECT_THAT(known.OnSaleMonth, ElementsAre(0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 1));
    EXPECT_EQ(known.threeYearsSaleRate, 40);
    EXPECT_GT(ItemManager::Item()->GetAccItem(2014)->HottestPoint, 0);
}

// Only a board that names the player's own fam may leave a mark in the settings.
TEST_F(RequestTest, TheOwnFamsAttendanceBoardIsNoted) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.SetFam(FamTie::Member, 7, "우리 팸");
    Tell(445, BodyWriter().U8(9).U32(1).Text("남의 팸", 60).U32(601));
    // Told after the foreign fam's board as a marker: when the keyboard type turns 1, that board
    // has been dealt with, and the missing setting is no mere matter of timing.
    Tell(445, BodyWriter().U8(21).U8(1));
    ASSERT_TRUE(PumpUntil([&] { return player.keyboardLogicType == 1; }));
    EXPECT_FALSE(Settings::Has("1001AttendanceFamOn"));
    Tell(445, BodyWriter().U8(9).U32(1).Text("우리 팸", 60).U32(601));
    ASSERT_TRUE(PumpUntil([] { return Settings::GetInt("1001AttendanceFamOn") == 1; }));
}

TEST_F(RequestTest, InvitationsAndTheLobbysPlayers) {
    // Both accounts count as present, but only the friend may turn up in the list of names; the
    // one with UID 1 is left out.
    for (uint32_t uid : {1u, 1002u}) {
        world.Accounts.push_back(std::make_unique<GameAccount>());
        world.Accounts.back()->uid = uid;
        world.Accounts.back()->name = uid == 1 ? "운영자" : "친구";
        world.Accounts.back()->identity = std::string(Local::COMPUTER_IDENTITY);  // who are always there
    }
    // The invitation takes the room's number and password from here; both are read back from the
    // request's body below.
    Server::Inst()->m_RoomNum = 12;
    Server::Inst()->m_RoomPassword = "pw";
    manager->OnIntive("친구", "!");  // not yet
    manager->OnMailAlert();
    manager->OnMailAlert();  // with each lobby
    int answers = 0;
    std::vector<std::string> names;
    manager->OnReqLobbyUserList({ThisTest(), [&](const std::vector<std::string>& list) {
                                     ++answers;
                                     names = list;
                                 }});
    manager->OnIntive("친구", "같이 춤춰요");
    ASSERT_TRUE(PumpUntil([&] { return world.Game.Received(452).size() == 2 && answers > 0; }));
    // The wait above ends with the first answer. A few more rounds give a second one time to
    // arrive, so that the count of 1 really means once.
    Pump(3);
    EXPECT_EQ(answers, 1);
    EXPECT_THAT(names, ElementsAre("친구"));

    // Reads the invitation field by field in the order it was sent, starting with the session's
    // 8-byte key. The texts of 60 and 20 bytes have a fixed width, while the message carries its
    // own length. Nothing may be left at the end.
    std::vector<uint8_t> body = world.Game.Received(452).back();
    BodyReader invitation(body);
    invitation.U64();
    EXPECT_EQ(invitation.U8(), 1);
    EXPECT_EQ(invitation.Text(60), "친구");
    EXPECT_EQ(invitation.U32(), 1u);
    EXPECT_EQ(invitation.U32(), 12u);
    EXPECT_EQ(invitation.Text(20), "pw");
    EXPECT_EQ(invitation.CountedText(), "같이 춤춰요");
    EXPECT_EQ(invitation.Left(), 0u);
}

// Five invitations are shared out among the quests in order, as far as each has room: quest 2
// takes 2, quest 3 is full and takes none, quest 4 takes the remaining 3 of its possible 10. Each
// single count then goes out as a request of its own, followed by the tutorial's.
TEST_F(RequestTest, QuestCountsGoOutOneAfterTheOther) {
    auto quest = [](int id) -> QuestInfo& { return *BinaryDataReader::dicQuestInfo[id]; };
    int room[] = {2, 0, 10};
    for (int id : {2, 3, 4}) {
        quest(id).Slot = id + 20;
        // The room is set relative to NowCount, so the test doesn't depend on the progress the
        // quests already have.
        quest(id).MaxCount = quest(id).NowCount + room[id - 2];
        quest(id).TempCount = 0;
    }
    auto& flow = Scene::Create("QuestManager").Add<NetScenario_Quest>();
    int refused = 0;
    world.Game.On(372, [&](ServerSession& session, BodyReader) {
        // An answer that nobody has heard of doesn't hold up the rest.
        session.Send(373, BodyWriter().U8(1).U8(refused++ == 0 ? 9 : 1));
    });
    flow.RecvInvite(5);
    // The count is noted at once, before anything has been pumped and before any answer.
    EXPECT_EQ(quest(4).TempCount, 3);
    flow.SendTutorialCount(6);
    ASSERT_TRUE(PumpUntil([&] { return flow.IsTutorialCountSendComplete(); }));
    std::vector<int> ids;
    // Byte 13 is the sixth after the session's 8-byte key. The IDs here are small enough for one
    // byte.
    for (const auto& body : world.Game.Received(372)) ids.push_back(body.at(13));
    EXPECT_THAT(ids, ElementsAre(2, 2, 4, 4, 4, 6));
    // TempCount goes down only with an accepted answer: of quest 2's two requests the first got a
    // 9, so one stays open, while all three of quest 4 were accepted.
    EXPECT_EQ(quest(2).TempCount, 1);  // the refused one
    EXPECT_EQ(quest(4).TempCount, 0);
}

TEST_F(RequestTest, CheckingInPaysAndIsRemembered) {
    // Day 2 is answered with 1, any other day with 2, and the request's kind is sent back with it.
    world.Game.On(383, [](ServerSession& session, BodyReader body) {
        body.U64();
        uint8_t kind = body.U8(), day = body.U8();
        session.Send(384, BodyWriter().U8(kind).U8(day == 2 ? 1 : 2));
    });
    Heard wallet(EventHub::OnChangeCash);
    auto card = MakeRequest<NetComponent_AttendanceReward>();
    struct Case {
        int type, day, refetches;
        bool isRemembered;
    };
    // The refetches are a running total, not a number for each case. Kind 2 refetches the money
    // even on answer 2, kind 3 only on answer 1, hence 1, 1, 2. The case that is remembered has to
    // come last, because its setting would still be there for the cases after it.
    for (const Case& c : {Case{2, 1, 1, false}, Case{3, 1, 1, false}, Case{3, 2, 2, true}}) {
        card->SetType(c.type, c.day);
        card->OnEvent();
        // The server's record grows from case to case, so the wait is for one request more than
        // there were, not for a fixed number.
        size_t sent = world.Game.Received(383).size();
        ASSERT_TRUE(PumpUntil([&] { return world.Game.Received(383).size() > sent; }));
        Pump(5);
        ASSERT_TRUE(WaitForData());
        EXPECT_EQ(wallet.Count(), c.refetches);
        EXPECT_EQ(Settings::Has("1001AttendanceDay"), c.isRemembered);
    }
}

// Whoever asked holds the spinner until an outcome comes.
TEST_F(RequestTest, AnUnknownAnswerToAnEventInvitationIsAFailure) {
    // The 7 must still end in FailureCallback, and exactly once; if it were dropped, the wait
    // would run out and the test would fail.
    world.Game.On(374, [](ServerSession& session, BodyReader) { session.Send(375, BodyWriter().U8(7)); });
    auto invitation = MakeRequest<NetComponent_EventInvite>();
    Hearer hearer;
    invitation->FailureCallback.Add(&hearer, &Hearer::Plain);
    invitation->InviteUser("친구");
    invitation->OnEvent();
    EXPECT_TRUE(PumpUntil([&] { return hearer.Count("plain") == 1; }));
}

// Both pairs of login result and restriction must lead to the window for a new name. The first
// name is refused and the second accepted, and only then does the player reach the lobby. Each
// pair gets a world of its own, so nothing carries over.
TEST(ForbiddenName, IsReplacedBeforeThePlayerGoesOn) {
    for (auto [result, restriction] : {std::pair(7, 4), std::pair(8, 5)}) {
        LoginWorld world;
        world.servers.Rules.gameResult = uint8_t(result);
        world.servers.Rules.restriction = uint8_t(restriction);
        world.servers.Game.On(411, [](ServerSession& session, BodyReader body) {
            body.U64();
            session.Send(412, BodyWriter().U8(body.Text(60) == "Luna2" ? 1 : 4));
        });
        world.servers.Game.On(387, [](ServerSession& session, BodyReader body) {
            body.U64();
            uint8_t kind = body.U8();
            // This stray answer carries the code for success. A client that didn't compare the
            // kind would take it for its own and let a refused name through.
            session.Send(388, BodyWriter().U8(25).U8(1));  // another request's
            session.Send(388, BodyWriter().U8(kind).U8(body.Text(60) == "Luna2" ? 1 : 5));
        });
        world.Start();
        world.SignInAsGuest();
        world.Touch("Popup_YesOrNo/Yes");
        ASSERT_TRUE(world.Shows("LoginWarningWindow/Name"));
        // The second text is typed behind the first, which the field keeps after the refusal, and
        // together they make "Luna2", the one name the server accepts.
        for (const char* name : {"Luna", "2"}) {
            world.Touch("LoginWarningWindow/Name");
            world.bench.Type(name);
            world.bench.Look("lobby/login/rename");
            world.Touch("LoginWarningWindow/Commit");
            // Comparing with a std::string compares the characters; two plain literals would only
            // compare their addresses.
            if (name == std::string("Luna")) world.Touch("Popup_Ok/Close");
        }
        EXPECT_TRUE(world.IsInLobby());
    }
}

}  // namespace
