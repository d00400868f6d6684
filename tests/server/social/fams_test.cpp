/*
 * Checks what becomes of fams, couples and posts when people leave, hand over or stay away. The
 * fixture makes the player master of one fam; tests then change the shared lists directly, send
 * requests as the player or let time pass, and look at letters and lists. The last test builds a
 * whole lobby instead, with questions already waiting when it begins.
 */
#include "platform/device/date_time.h"
#include "server/ranking/regulars.h"
#include "server/rooms/rooms_fixture.h"
#include "server/social/community_board.h"
#include "server/social/couples.h"
#include "server/social/fam_calendar.h"
#include "server/social/fam_office.h"
#include "server/social/gossip.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "support/lobby_world.h"

using Local::BoardPost;
using Local::BoardPosts;
using Local::Couple;
using Local::Couples;
using Local::Fam;
using Local::FamCalendar;
using Local::FamMember;
using Local::FamOffice;
using Local::Fams;
using Local::Gossip;
using Local::Mailbox;
using Local::PenPal;
using Local::Regulars;

namespace {

class ServerFams : public ServerRooms {
protected:
    void SetUp() override {
        ServerRooms::SetUp();
        // The fam must be in the list before Join, which is given a reference to that element.
        fams.push_back({.uid = 7, .name = "Wrens", .masterUid = account->uid});
        office.Join(*account, fams.back());
    }
    GameAccount& Computer(size_t index) { return Computers().Regular(GameAccount::FEMALE, index); }

    std::vector<Fam>& fams = world.Shared<Fams>().all;
    FamOffice& office = world.Get<FamOffice>();
};

TEST_F(ServerFams, WhoBelongsToSomebodyCannotWithdraw) {
    std::vector<Couple>& couples = world.Shared<Couples>().all;
    // An emptied name is the sign that the account is gone. Being in a fam prevents this, and so
    // does being half of a couple, so the two ties are undone one after the other.
    auto withdraws = [&] {
        SendAsPlayer(422);
        return account->name.empty();
    };
    EXPECT_FALSE(withdraws());
    office.Leave(*account);
    couples.push_back({.uid = 1, .senderUid = Computer(0).uid, .receiverUid = account->uid});
    EXPECT_FALSE(withdraws());
    couples.clear();
    EXPECT_TRUE(withdraws());
}

TEST_F(ServerFams, ApplicantsWhoHaveWithdrawnAreForgotten) {
    constexpr uint8_t APPLICANTS = 10, DISSOLVE = 2;
    GameAccount& gone = world.AddAccount("a@b/1", "Ann", GameAccount::FEMALE);
    // The uid is copied into the list before the account is blanked, so the list still names
    // somebody who no longer exists. Listing the applicants and dissolving the fam both have to
    // cope with that.
    fams.back().applicants = {gone.uid, Computer(0).uid};
    gone = {};  // as it is left when somebody withdraws
    EXPECT_EQ(office.Applicants(fams.back()), std::vector{&Computer(0)});
    SendAsPlayer(389, BodyWriter().U8(APPLICANTS));
    SendAsPlayer(387, BodyWriter().U8(DISSOLVE));
    EXPECT_TRUE(fams.empty());
}

TEST_F(ServerFams, WhoHasWonIsPaidWhenTheFamEnds) {
    constexpr uint8_t DISSOLVE = 2;
    GameAccount& winner = world.AddAccount("a@b/1", "Ann", GameAccount::FEMALE);
    office.Join(winner, fams.back());
    // This puts Ann ahead of the master, for whom no contribution is set. The event ended long
    // ago, but its prize has not been paid, so dissolving the fam has to do it.
    world.Of<FamMember>(winner).contribution = 5;
    fams.back().event = {.title = "Cup", .start = 1, .end = 2, .prizes = {{Local::Currency::CASH, 100}}};
    SendAsPlayer(387, BodyWriter().U8(DISSOLVE));
    EXPECT_TRUE(fams.empty());
    ASSERT_FALSE(world.Of<Mailbox>(winner).letters.empty());
    EXPECT_EQ(world.Of<Mailbox>(winner).letters.back().id, 100u);
}

TEST_F(ServerFams, AComputerThatIsGivenAFamDoesWhatItsMasterHadLeft) {
    constexpr uint8_t HAND_OVER = 24;
    constexpr uint32_t TICKET = 23;
    GameAccount& applicant = world.AddAccount("a@b/1", "Ann", GameAccount::FEMALE);
    office.Join(Computer(0), fams.back());
    fams.back().applicants = {applicant.uid};
    fams.back().event = {.title = "Cup",
                         .start = world.Now(),
                         .end = world.Now() + TimeSpan::FromSeconds(100).Ticks,
                         .prizes = {{Local::Currency::CASH, 100}}};
    // The former master stays a member and is far ahead, so the prize must come here although the
    // fam has a new master by then.
    Own<FamMember>().contribution = 1'000'000;
    Own().Add(Local::ThingKind::GENERAL, TICKET);
    SendAsPlayer(387, BodyWriter().U8(HAND_OVER).U32(Computer(0).uid));
    EXPECT_TRUE(PumpUntil([&] { return office.FamOf(applicant) != nullptr; }, 30));
    // The applicant is let in while the event still runs, so no prize can have been sent yet.
    EXPECT_TRUE(Own<Mailbox>().letters.empty());
    ASSERT_TRUE(PumpUntil([&] { return !Own<Mailbox>().letters.empty(); }, 100));
    EXPECT_EQ(Own<Mailbox>().letters.back().id, 100u);
    // An end of 0 means that there is no event any more, so it can't be paid twice.
    EXPECT_EQ(fams.back().event.end, 0);
}

TEST_F(ServerFams, ARollCallReachesWhoAsksForNothing) {
    world.Get<FamCalendar>().Begin(fams.back());
    EXPECT_TRUE(PumpUntil([&] { return !Own<Mailbox>().letters.empty(); }, 61));
    // Seventy seconds more, in which a repeated call would have brought a second letter.
    Pump(70 * 60);
    EXPECT_EQ(Own<Mailbox>().letters.size(), 1u) << "once a day";
}

TEST_F(ServerFams, FullListsFitIntoTheirMessages) {
    for (uint32_t i = 0; i < 350; ++i) {
        fams.front().applicants.push_back(Computer(i).uid);
        // Adding fams may move the vector's elements, so the first one is looked up anew in each
        // pass. The uids begin at 100 to keep clear of the fixture's 7.
        fams.push_back({.uid = 100 + i, .name = Computer(i).name, .gold = 1});
    }
    for (auto [type, kind] : {std::pair(389, 10), {444, 11}, {452, 4}}) {
        SendAsPlayer(uint16_t(type), BodyWriter().U8(uint8_t(kind)));
        // A list that didn't fit would show as a lost connection.
        EXPECT_TRUE(manager->IsConnected()) << type;
    }
}

TEST_F(ServerFams, OldPostsOfComputersGo) {
    std::vector<BoardPost>& posts = world.Shared<BoardPosts>().posts;
    // The player's post is the oldest of the 301. Clearing by age alone would take it first, but
    // it must be among the 200 that are left.
    world.Shared<BoardPosts>().Add(world, *account, "Mine", "Stays");
    for (int i = 0; i < 300; ++i) world.Shared<BoardPosts>().Add(world, Computer(0), "Old", "");
    world.Get<Gossip>().KeepTalking();
    EXPECT_TRUE(PumpUntil([&] { return posts.size() == 200; }, 3600));
    EXPECT_EQ(std::ranges::count(posts, account->uid, &BoardPost::writer), 1);
}

// They are asked in one run, and the servers end before the answer.
TEST(ComputerPlayers, AnswerWhatTheyWereAskedInTheLastRun) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        GameWorld& servers = world.servers;
        servers.Get<Regulars>().MoveIn();
        // front() needs a fam to be there, so the computers move in before this.
        servers.Shared<Fams>().all.front().applicants = {world.Account().uid};
        servers.Shared<Couples>().all.push_back({.uid = 99,
                                                 .senderUid = world.Account().uid,
                                                 .receiverUid = PenPal(servers, 1).uid,
                                                 .partingUid = world.Account().uid,
                                                 .partingSince = servers.Now()});
    }});
    auto isAnswered = [&] {
        // Both answers have to be there at once: the couple still stands with the parting refused,
        // and the fam has taken the applicant in.
        return world.servers.Shared<Couples>().Of(world.Account().uid)->isPartingRefused &&
               world.servers.Get<FamOffice>().FamOf(world.Account());
    };
    EXPECT_TRUE(world.bench.StepUntil(isAnswered, 25));
}

}  // namespace
