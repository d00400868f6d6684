/*
 * Runs the fam client against a scripted game server and checks what it asks for and what it makes
 * of the answers. Enter starts a lobby whose server takes request 389, notes its kind in asked and
 * sends back, as packet 390, whatever Answers builds for that kind. The fixture's fields are read
 * when a request arrives, so a test sets them before Enter to shape the login, or later to change
 * the answers that follow. Tell pushes packets to the client at a moment the test chooses, either
 * as news or as an answer held back through silentKind.
 */
#include "social/fam/fam_manager.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "events/event_hub.h"
#include "net/link/packet.h"
#include "net/request/net_loading.h"
#include "platform/device/settings.h"
#include "platform/ui/sprite.h"
#include "social/fam/fam_event.h"
#include "social/notes/board_notes.h"
#include "support/heard.h"
#include "support/lobby_world.h"

// The player's fam, as a server tells it.
class FamTest : public testing::Test {
protected:
    // The handler goes in during the prepare step because the client already sends its first
    // requests while the lobby comes up. The uid is taken there too, since Record and Members
    // write it into those first answers.
    void Enter() {
        world.emplace(LobbyWorld::Options{.prepare = [this](LobbyWorld& world) {
            me = world.Account().uid;
            world.servers.Game.On(389, [this](ServerSession& session, BodyReader body) {
                // Skips the eight bytes in front of the kind. The reader moves on with each call,
                // so the order of reads must follow the packet.
                body.U64();
                int kind = body.U8();
                asked += fmt::format("{} ", kind);
                // Braces evaluate from left to right, so the two numbers are read in packet order.
                // The pair starts as 9 and 9, so zeroes prove that a request of kind 35 really
                // came.
                if (kind == 35) profile = {body.U32(), body.U32()};
                for (const BodyWriter& answer : Answers(kind)) session.Send(390, answer);
            });
        }});
    }
    // An answer opens with its kind and the result 1. An empty list means silence, and a kind
    // without a line of its own gets a single zero, which for 34 is an empty list of items. Kind 6
    // is answered by two packets, the fam's record and then its members.
    std::vector<BodyWriter> Answers(int kind) {
        BodyWriter done;
        done.U8(uint8_t(kind)).U8(1);
        if (kind == silentKind) return {};
        if (kind == 3) return {done.Bool(isMember).U32(isMember ? 7 : 0).Text(isMember ? "Owls" : "", 60).U32(4)};
        if (kind == 6) return {Record(done), Members()};
        if (kind == 10) return {done.U8(1).U32(90).U8(2).Text("Hopeful", 60)};
        if (kind == 33) return {done.U32(1).Text("Cup", 60).U8(2).Text(Day(-2), 60).Text(Day(-1), 60).Raw(NO_PRIZES)};
        // The period began four days ago and ends daysLeft days from the moment of the answer: 0
        // ends it today, -1 yesterday.
        if (kind == 38) return {done.U8(5).Text(Day(-4), 60).Text(Day(daysLeft), 60).U8(0)};
        return {done.U8(0)};
    }
    // The body comes in with kind and result already written. With grade 1 the master's uid is the
    // player's own, otherwise it is 80, the other row in Members.
    BodyWriter Record(BodyWriter body) const {
        body.U32(7).Text("Owls", 60).U32(4).U32(120).U32(grade == 1 ? me : 80).U8(3).Text("Boss", 60).Text(founded, 60);
        body.Text("Hello", 1000).Text("Dance!", 1000).U32(20).U32(2).Text("", 60);
        return body.U32(5).U32(6000).U32(skin).U32(0);
    }
    // This packet has its own head, kind 7 and result 1, followed by the number of rows. The
    // player's last visit is 2026-01-31 12:00:00, while the second row's date is all zeroes, to
    // show that such a member is still listed.
    BodyWriter Members() const {
        BodyWriter body;
        body.U8(7).U8(1).U8(2);
        body.U32(me).U8(3).Text("Luna", 60).U8(1).U8(grade).U32(70).U16(2026).U8(1).U8(31).U8(12).U8(0).U8(0).U32(0);
        return body.U32(80).U8(2).Text("Boss", 60).U8(0).U8(3).U32(50).U16(0).U8(0).U8(0).U8(0).U8(0).U8(0).U32(9);
    }
    // Dates are counted from now, so the tests give the same result on whatever day they run. The
    // format is that of founded.
    static std::string Day(int fromToday) {
        return TimeManager::GetDateTime().AddDays(fromToday).ToString("yyyy/MM/dd-HH:mm:ss:fff");
    }
    // The steps after sending give the client time to handle the packet before the test looks.
    void Tell(uint16_t type, const BodyWriter& body) {
        world->servers.Game.SendAll(type, body);
        world->bench.Step(5);
    }
    static FamManager& Fams() { return *FamManager::Inst(); }

    static constexpr std::array<uint8_t, 48> NO_PRIZES{};
    bool isMember = true;
    uint8_t grade = 3;
    uint32_t skin = 0, me = 0;
    int silentKind = 0, daysLeft = 0;
    std::string founded = "2025/03/01-10:00:00:000", asked;
    std::pair<uint32_t, uint32_t> profile{9, 9};
    std::optional<LobbyWorld> world;
};

TEST_F(FamTest, AMembersFamComesWithTheLobby) {
    Enter();
    EXPECT_EQ(asked, "3 34 6 ");
    EXPECT_TRUE(world->bench.Shows("Owls"));
    const FamInfo& fam = Fams().m_FamInfo;
    // Record sends 0 for skin and background, yet they arrive as 2 and 1: zero is replaced by a
    // default look.
    EXPECT_EQ(std::tuple(fam.Notice, fam.FamBeat, fam.SkinID, fam.BackgroundID), std::tuple("Dance!", 6000, 2, 1));
    EXPECT_EQ(Fams().GetName(80), "Boss") << "though his last visit has no date";
    EXPECT_EQ(Fams().GetName(81), "없음");
    EXPECT_LE(fam.BoosterDay, TimeManager::GetDateTime());
    EXPECT_FALSE(Fams().IsFamItemPurchaseConditions());
}

TEST_F(FamTest, AMasterAlsoGetsTheApplicantsAndTakesOffAnExpiredSkin) {
    grade = 1, skin = 6;
    Enter();
    // The list of kind 34 was empty, so skin 6 counts as expired and kind 35 reports the look
    // without it, as two zeroes.
    EXPECT_EQ(asked, "3 34 6 10 35 ");
    EXPECT_EQ(profile, std::pair(0u, 0u));
    EXPECT_EQ(Fams().m_FamInfo.WaitingUser.at(0).NickName, "Hopeful");
    EXPECT_TRUE(Fams().IsFamItemPurchaseConditions());
    EXPECT_FALSE(PlayerInfo::Inst()->RefreshFamItemInfo);
}

// Without an answer to 34 the client can't tell an expired skin from a valid one, so skin 5 stays
// on and no request 35 goes out.
TEST_F(FamTest, AMissingListOfItemsTakesNothingOff) {
    grade = 1, skin = 5, silentKind = 34;
    Enter();
    EXPECT_EQ(Fams().m_FamInfo.SkinID, 5);
    EXPECT_EQ(asked, "3 34 6 10 ") << "the server keeps it too";
}

TEST_F(FamTest, TheLobbyGoesOnWithoutAFamThatStaysOut) {
    silentKind = 6;
    Enter();
    EXPECT_FALSE(Fams().m_isNowUpdating());
    EXPECT_TRUE(UIManager::Inst()->IsShowing(UITYPE::POPUP_OK));
    world->bench.StepSeconds(1);
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

TEST_F(FamTest, ABadFoundingDateIsFetchedAgainThreeTimes) {
    founded = "soon";
    Enter();
    world->bench.StepSeconds(10);
    // The first 6 is the normal fetch, the other three are the repeats. Ten seconds leave room for
    // a further one to show up if the count were not limited.
    EXPECT_EQ(asked, "3 34 6 6 6 6 ");
}

TEST_F(FamTest, TheButtonLoadsItemsFamEventAndStampsInTurn) {
    Enter();
    asked.clear();
    // The key begins with the uid, so the last stamped day is kept for each account. It comes back
    // below as PrevDay.
    Settings::SetInt(fmt::format("{}AttendanceFamDay", me), 3);
    world->Touch("FamButton");
    world->bench.StepSeconds(1);
    EXPECT_EQ(asked, "34 6 33 38 ");
    EXPECT_EQ(Fams().m_FamEventInfo->eventState, FAM_EVENT_STATE::CALCULATE) << "its end has passed";
    EXPECT_EQ(Fams().m_FamInfo.PrevDay, 3);
    EventHub::RefreshNew();
    EXPECT_EQ(world->bench.Get<Sprite>("MoreNotify").Alpha(), 1) << "a period counts on its last day too";

    // Now the period ended yesterday, so the same request must clear both the flag and the data
    // that the first answer had set.
    daysLeft = -1;
    Fams().ReqAttendanceInfo(false);
    world->bench.Step(3);
    EXPECT_FALSE(Fams().m_FamInfo.m_isAttendance || Fams().m_infoData);
}

TEST_F(FamTest, ARefreshDoesNotOpenAClosedWindow) {
    Enter();
    asked.clear();
    Fams().UpdateCurrentFam();
    world->bench.StepSeconds(1);
    EXPECT_EQ(asked, "6 33 ") << "showing it would ask for the stamps";
}

TEST_F(FamTest, AnExpelledSubMasterKeepsNeitherGradeNorStamps) {
    grade = 2;
    Enter();
    Fams().StartAttendance();
    Heard lines(EventHub::OnSystemMessage);
    Tell(390, BodyWriter().U8(14).U8(1).U32(80).Text("Boss", 60));
    EXPECT_EQ(lines.All(), (std::vector<std::tuple<std::string>>{{"Boss was removed from the fam."}}));
    EXPECT_TRUE(PlayerInfo::Inst()->FamAdministrator());

    // Set before the packet, so that a question about membership that follows it is answered with
    // no. The packet names the player this time, and no second line is written about it.
    isMember = false;
    Tell(390, BodyWriter().U8(14).U8(1).U32(me).Text("Luna", 60));
    EXPECT_EQ(lines.Count(), 1);
    EXPECT_EQ(PlayerInfo::Inst()->m_FamGrade, FamGrade::NORMAL);
    EXPECT_FALSE(Fams().m_FamInfo.m_isAttendance);
    EXPECT_FALSE(world->bench.Shows("Owls"));
}

// Another administrator sends somebody else out before the own answer comes.
TEST_F(FamTest, WhatOthersDoIsNotTheOwnAnswer) {
    // The server keeps quiet about kind 14, so the test decides when the answer to Banishment
    // arrives and what comes before it.
    silentKind = 14;
    Enter();
    Heard lines(EventHub::OnSystemMessage);
    Reply reply = Fams().Banishment(80);
    Tell(390, BodyWriter().U8(14).U8(1).U32(81).Text("Else", 60));
    EXPECT_TRUE(reply.IsWaiting());
    // Uid 81 isn't among the two members, so the list keeps its size, and the reply goes on
    // waiting for a packet that names 80.
    EXPECT_EQ(Fams().m_FamInfo.MemberList.size(), 2u);
    Tell(390, BodyWriter().U8(14).U8(1).U32(80).Text("Boss", 60));
    EXPECT_FALSE(reply.IsWaiting());
    EXPECT_EQ(lines.All(), (std::vector<std::tuple<std::string>>{{"Else was removed from the fam."},
                                                                 {"Boss was removed from the fam."}}));
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

// One that the table doesn't know, too.
TEST_F(FamTest, EveryRefusalEndsTheRequest) {
    silentKind = 15;
    Enter();
    for (auto [result, text] :
         {std::pair(2, "The request could not be handled."), {10, "You aren't allowed to do this."}, {99, ""}}) {
        Reply reply = Fams().GradeUp(80);
        Tell(390, BodyWriter().U8(15).U8(uint8_t(result)));
        EXPECT_FALSE(reply.IsWaiting()) << result;
        EXPECT_TRUE(UIManager::Inst()->IsShowing(UITYPE::POPUP_MESSAGE)) << result;
        if (*text) EXPECT_TRUE(world->bench.Shows(text));
        // Gives the message time to go away, so that the next round doesn't find this one still
        // showing.
        world->bench.StepSeconds(4);
    }
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

TEST_F(FamTest, APostIsFollowedByTheNewestPage) {
    Enter();
    // Takes the requests without answering, as the test sends both answers itself.
    world->servers.Game.On(393, [](ServerSession&, BodyReader) {});
    Heard notes(EventHub::OnAddFamMessage);
    Fams().BoardWrite(std::string(151, 'a'));
    Tell(394, BodyWriter().U8(1).U8(1));
    auto requests = world->servers.Game.Received(393);
    ASSERT_EQ(requests.size(), 2u);
    // Eight leading bytes, one for the kind, four for the fam, two for the length and 300 for the
    // text. At two bytes a letter that is 150 letters, so the last of the 151 is cut off.
    EXPECT_EQ(requests[0].size(), 8u + 1 + 4 + 2 + 300);
    EXPECT_EQ(std::vector(requests[1].begin() + 8, requests[1].end()), BodyWriter().U8(3).U32(7).U64(0).Bytes());

    Tell(394, BodyWriter()
                  .U8(3)
                  .U64(5)
                  .U32(7)
                  .U32(me)
                  .Text("Luna", 60)
                  .Text("2026-01-31 12:00:00", 60)
                  .CountedText("Hi")
                  .U8(1));
    const FamMessage& note = *std::get<0>(notes.Last());
    // The day loses its first two digits, so 2026-01-31 is shown as 26-01-31.
    EXPECT_EQ(std::tuple(note.Day, note.Talk, note.isSpeechBalloonSystem), std::tuple("26-01-31 12:00:00", "Hi", true));
}

TEST(FamEventRewards, AnEmptyPrizeTravelsAs255) {
    FamEvent_RewardInfo rewards;
    rewards.rankInfo[3].femaleInfo = {eItemType::Item_Set, 1001, DAY::Day7};
    Packet written(PacketType::CS_REQ_GUILD, false);
    rewards.DataToWrite(written);
    // The size is the same with only one prize filled in, and NO_PRIZES above has the same 48
    // bytes.
    EXPECT_EQ(written.Size(), 48);
    Packet packet = written.GetPacket();
    FamEvent_RewardInfo read = FamEvent_RewardInfo::Read(packet);
    EXPECT_EQ(int(read.rankInfo[0].maleInfo.itemType), 255);
    EXPECT_EQ(std::tuple(read.rankInfo[3].femaleInfo.itemIndex, read.rankInfo[3].femaleInfo.itemDay),
              std::tuple(1001, DAY::Day7));
}

TEST_F(FamTest, WhoWasExpelledWhileAwayHasNoStampsLeft) {
    Enter();
    Fams().StartAttendance();
    Settings::SetInt(fmt::format("{}AttendanceFamDay", me), 3);
    // No packet 14 tells of the expulsion here. The client learns it only from the answer to its
    // own question in UpdatePlayerFam, and must then clear the flag and the saved day alike.
    isMember = false;
    Fams().UpdatePlayerFam();
    world->bench.Step(5);
    EXPECT_FALSE(Fams().m_FamInfo.m_isAttendance);
    EXPECT_EQ(Settings::GetInt(fmt::format("{}AttendanceFamDay", me)), 0);
}
