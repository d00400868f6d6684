/*
 * Drives the couple manager against a game server that swallows its requests, so that a test alone
 * decides which answers come and when. Tests write message bodies by hand, send them with Tell and
 * compare what the client sent, taken from Sent, byte for byte. The first byte of a body is the
 * kind of message.
 */
#include "social/couple/couple_manager.h"

#include <gmock/gmock-matchers.h>

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "social/couple/couple_data.h"
#include "social/couple/net_component_req_couple.h"
#include "support/heard.h"
#include "support/lobby_world.h"
#include "support/this_test.h"

class CoupleTest : public testing::Test {
protected:
    CoupleTest() {
        world.servers.Game.On(424, [](ServerSession&, BodyReader) {});
        world.servers.Game.Forget();
        SceneManager::SetNowScene(SCENE::WAITINGROOM);  // where proposals are made
    }
    void Tell(const BodyWriter& body) {
        world.servers.Game.SendAll(425, body);
        world.bench.Step(2);
    }
    // Only the uid differs between two records, so nothing in an answer tells whose couple was
    // asked for. Both partners get the same look, whose sixth number, 1501, is later read as the
    // shoes.
    static BodyWriter Record(uint32_t uid) {
        const char* look = "301,1101,1201,1301,1401,1501,-1,0,";
        BodyWriter body;
        body.U8(9).U8(1).U32(uid).U32(1).U32(2).Text("Ann", 60).Text("Ben", 60).U8(3).U8(2).U32(10).U32(20).U8(0);
        body.Text("2026/01/31-12:00:00:000", 60).Text("", 60).U32(0).Text("", 60).CountedText("We dance");
        return body.U32(12).U32(2).U32(30).U32(0).U32(6).U32(0).U32(0).CountedText(look).CountedText(look);
    }
    // Without the key.
    std::vector<std::vector<uint8_t>> Sent() {
        world.bench.Step(2);
        auto requests = world.servers.Game.Received(424);
        // The key is the first eight bytes, so a request must be at least that long. What is left
        // starts with the kind, like the bodies that the tests build.
        for (auto& request : requests) request.erase(request.begin(), request.begin() + 8);
        return requests;
    }

    LobbyWorld world;
    CoupleManager& couples = *CoupleManager::Inst();
    uint32_t me = world.Account().uid;
};

TEST_F(CoupleTest, AStrangersCoupleIsNeverTakenForOnesOwn) {
    // Answers belong to requests by their order: 70 answers the stranger's and is only shown, 71
    // answers the player's and becomes the own couple.
    couples.ReqCoupleData(me + 1);
    couples.ReqCoupleData(me);
    Tell(Record(70));
    EXPECT_EQ(couples.GetOwnCoupleUID(), 0u);
    const CoupleData& shown = *couples.GetCoupleData();
    EXPECT_EQ(std::tuple(shown.IntroduceContext, shown.CoupleLoveMeter, shown.ReceiverFigure.m_Shoes),
              std::tuple("We dance", 30, 1501));
    // No field of Record holds a 4, so the skin is a default, while the background's 6 comes from
    // the record.
    EXPECT_EQ(std::tuple(shown.Pose(), shown.Bg(), shown.Skin(), shown.Flower()), std::tuple(3, 6, 4, 1));
    Tell(Record(71));
    EXPECT_EQ(couples.GetOwnCoupleUID(), 71u);

    int calls = 0;
    // The failure goes first, while there is a shown couple to keep. After 2 the calls are still 0
    // and the data stays; after 8 there is one call and the data is gone.
    for (uint8_t result : {2, 8}) {
        couples.ReqCoupleData(me + 1, {ThisTest(), [&] { ++calls; }});
        Tell(BodyWriter().U8(9).U8(result));
        EXPECT_EQ(calls, result == 8) << "a single's answer is one, a failure is none";
        EXPECT_EQ(couples.GetCoupleData() == nullptr, result == 8);
    }
    EXPECT_EQ(couples.GetOwnCoupleUID(), 71u);

    size_t before = Sent().size();
    couples.Net->ReqCouple(me + 1);
    EXPECT_EQ(Sent().size(), before) << "whoever has a partner can't propose";
}

TEST_F(CoupleTest, ASecondSuitorIsTurnedAwayAndYesGoesToTheFirst) {
    Tell(BodyWriter().U8(2).U32(41).Text("First", 60));
    Tell(BodyWriter().U8(2).U32(42).Text("Second", 60));
    // By now 42 has been refused with a 2, because 41 was waiting. The first yes sends a 1 to 41
    // and frees the place, so the second yes sends nothing.
    EventHub::CoupleAccept(true);
    EventHub::CoupleAccept(true);
    EXPECT_EQ(Sent(),
              (std::vector{BodyWriter().U8(3).U32(42).U8(2).Bytes(), BodyWriter().U8(3).U32(41).U8(1).Bytes()}));
}

TEST_F(CoupleTest, AProposalThatAChangeOfSceneClosesIsRefused) {
    Tell(BodyWriter().U8(2).U32(41).Text("First", 60));
    ASSERT_TRUE(world.Shows("POPUP_COUPLE", 3));
    UIManager::Inst()->AllPopupClose();  // as at the start of a game
    world.bench.Step(3);
    auto sent = Sent();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0], BodyWriter().U8(3).U32(41).U8(2).Bytes());
    // Closing must also free the suitor's place, or 42 would be turned away unseen.
    Tell(BodyWriter().U8(2).U32(42).Text("Second", 60));
    EXPECT_TRUE(world.Shows("POPUP_COUPLE", 3)) << "the next suitor is heard";
}

TEST_F(CoupleTest, ANewCoupleTurnsTheWaitingSuitorAway) {
    Tell(BodyWriter().U8(2).U32(41).Text("Late", 60));
    Tell(BodyWriter().U8(4).U8(1).U32(me).Text("Luna", 60).U32(42).Text("Ben", 60));
    EXPECT_THAT(Sent(), testing::Contains(BodyWriter().U8(3).U32(41).U8(2).Bytes()));
    // They may part again, and somebody else may ask.
    Tell(BodyWriter().U8(2).U32(43).Text("Next", 60));
    EventHub::CoupleAccept(true);
    EXPECT_THAT(Sent(), testing::Contains(BodyWriter().U8(3).U32(43).U8(1).Bytes()));
}

TEST_F(CoupleTest, ANewCoupleFetchesItsRecordAndThenItsItems) {
    Heard celebrations(EventHub::OnEmotionAtCenter);
    Tell(BodyWriter().U8(4).U8(1).U32(41).Text("Ann", 60).U32(42).Text("Ben", 60));
    EXPECT_EQ(celebrations.Count(), 1);
    EXPECT_TRUE(Sent().empty()) << "others' luck is only watched";

    Tell(BodyWriter().U8(4).U8(1).U32(41).Text("Ann", 60).U32(me).Text("Luna", 60));
    // After 0.3 seconds only the record has been asked for. The wait for the items starts within
    // another second, although no record has come.
    world.bench.StepSeconds(0.3);
    EXPECT_EQ(Sent(), std::vector<std::vector<uint8_t>>{BodyWriter().U8(9).U32(me).Bytes()});
    world.bench.StepUntil([&] { return couples.GetWaitForInventory(); }, 1);
    Tell(BodyWriter().U8(16).U8(2));
    EXPECT_FALSE(couples.GetWaitForInventory()) << "a refusal ends the wait too";
}

TEST_F(CoupleTest, LongTextsAreCut) {
    // The limits differ: a chat line keeps 101 of its 150 letters, a love talk 150 of 151.
    couples.Net->SendCoupleChat(std::string(150, 'a'));
    couples.Net->WriteLoveTalk(7, std::string(151, 'b'));
    EXPECT_EQ(Sent(), (std::vector{BodyWriter().U8(15).CountedText(std::string(101, 'a')).Bytes(),
                                   BodyWriter().U8(11).U32(7).CountedText(std::string(150, 'b')).Bytes()}));
}
