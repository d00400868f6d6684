/*
 * Tests how answers from a server find the requests waiting for them, and what silence, a lost
 * link or an asker that has left does to the waiting. The fixture's Ask sends a request whose
 * outcome is added to told, and Answer makes the server reply at a moment the test chooses. An
 * answer doesn't name its request, so matching rests on the kind byte and the order of asking.
 * Results below zero come from the client itself: -1 for silence or an unreadable answer, -2 for a
 * lost link.
 */
#include "net/request/reply.h"

#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "core/popups/ok_popup.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "net/link/network_manager.h"
#include "net/request/net_loading.h"
#include "server/world/game_world.h"
#include "support/game_bench.h"
#include "support/this_test.h"

namespace {

using Told = std::vector<std::string>;
constexpr uint16_t ASKED = 350, ANSWERED = 351;
// The 5 is the kind, a byte that leads the fields of the request and the answer.
constexpr Exchange READ{PacketType(ASKED), PacketType(ANSWERED), 5};

struct Asker : EventComponent {
    using EventComponent::Ask;
};

class ReplyTest : public testing::Test {
protected:
    void SetUp() override {
        SceneManager::SetNowScene(SCENE::LOBBY);
        if (!NetworkManager::Inst()) Scene::Create("NetworkManager").Add<NetworkManager>();
        NetworkManager::Inst()->SetIPAdress(servers.Servers.at(0).address, servers.Servers.at(0).port);
        NetworkManager::Inst()->Connect();
        ASSERT_TRUE(bench.StepUntil([&] { return NetworkManager::Inst()->IsConnected() && server.SessionCount(); }));
        // The empty handler keeps the server from replying by itself.
        server.On(ASKED, [](ServerSession&, BodyReader) {});
    }

    // Writes down its outcome as "name result number".
    Reply Ask(Asker& by, std::string name, const Exchange& exchange = READ) {
        auto note = [this, name](Outcome& outcome) {
            told.push_back(fmt::format("{} {} {}", name, outcome.Result, outcome.Rest.ReadAsByte()));
        };
        return by.Ask(exchange).Spinner().Then({ThisTest(), note});
    }
    void Answer(uint8_t result, uint8_t number, uint8_t kind = 5) {
        server.SendAll(ANSWERED, BodyWriter().U8(kind).U8(result).U8(number));
        bench.Step(3);
    }
    static int Spinners() { return NetLoading::Inst()->GetLoadingCount(); }

    // The order of these members matters: bench and server refer into members declared before
    // them, and at the end of a test the requests go before the servers and the world do.
    GameBench world;
    Bench& bench = world.bench;
    GameWorld servers;
    LocalServer& server = servers.Game;
    Request<Asker> one = MakeRequest<Asker>(), other = MakeRequest<Asker>();
    Told told;
};

TEST_F(ReplyTest, SendsKeyKindAndFields) {
    one->Ask(READ, uint16_t(0x0102), FixedText{"A", 4}, CountedText{"BC"});
    bench.Step(3);
    std::vector<uint8_t> body = server.Received(ASKED).at(0);
    body.erase(body.begin(), body.begin() + 8);
    // After the kind, 0x0102 goes low byte first. The fixed text fills its four bytes with zeros,
    // while the counted one starts with its number of characters, 2, and takes two bytes for each.
    EXPECT_EQ(body, (std::vector<uint8_t>{5, 2, 1, 'A', 0, 0, 0, 2, 0, 'B', 0, 'C', 0}));
}

TEST_F(ReplyTest, AnswersGoToTheirAskersInOrderAndOnce) {
    Ask(*one, "a");
    Ask(*other, "b");
    Ask(*one, "c", {READ.request, READ.answer, 6});
    Answer(1, 30, 6);
    Answer(1, 10);
    // Three were asked and two are answered, so one spinner is left. The second 20 below finds
    // nobody waiting and is dropped.
    EXPECT_EQ(Spinners(), 1);
    Answer(2, 20);
    Answer(2, 20);
    EXPECT_EQ(told, (Told{"c 1 30", "a 1 10", "b 2 20"}));
    EXPECT_EQ(Spinners(), 0);
}

TEST_F(ReplyTest, NewsToOneAskerMayBeTheAnswerOfTheNext) {
    // True means the answer isn't this request's, which passes it on to the next one waiting. The
    // byte read here can still be read by the outcome.
    auto isNotAbout = [](int number) { return [number](int, Packet& rest) { return rest.ReadAsByte() != number; }; };
    Ask(*one, "a").Ignoring({ThisTest(), isNotAbout(10)});
    Ask(*other, "b").Ignoring({ThisTest(), isNotAbout(20)});
    for (uint8_t number : {30, 20, 10}) Answer(1, number);
    EXPECT_EQ(told, (Told{"b 1 20", "a 1 10"}));
}

TEST_F(ReplyTest, TheAnswerOfOneWhoHasLeftGoesToNobody) {
    Reply left = Ask(*one, "a");
    Ask(*other, "b");
    one.reset();
    EXPECT_FALSE(left.IsWaiting());
    EXPECT_EQ(Spinners(), 1);
    // The first answer still belongs to the request of the one who left, so it is swallowed and b
    // gets the second.
    Answer(1, 10);
    Answer(1, 20);
    EXPECT_EQ(told, Told{"b 1 20"});
}

TEST_F(ReplyTest, WhatOneRoomHasDroppedTakesNoAnswerOfTheNext) {
    for (auto [asked, answered] : {std::pair(PacketType::CS_REQ_READY, PacketType::SC_NOTIFY_READY),
                                   std::pair(PacketType::CS_REQ_ALTERROOM, PacketType::SC_ANS_ALTERROOM)}) {
        server.On(uint16_t(asked), [](ServerSession&, BodyReader) {});
        auto room = MakeRequest<Asker>();
        Ask(*room, "a", {asked, answered});
        room.reset();
        Ask(*other, "b", {asked, answered});
        // Unlike in the test before, the first answer goes to b: for these exchanges a dropped
        // request keeps no claim.
        server.SendAll(uint16_t(answered), BodyWriter().U8(1).U8(10));
        bench.Step(3);
        EXPECT_EQ(std::exchange(told, {}), Told{"b 1 10"});
    }
}

TEST_F(ReplyTest, SilenceIsToldAndTheLateAnswerIsNotTheNextOnes) {
    Ask(*one, "a");
    bench.StepSeconds(14.5);
    EXPECT_EQ(told, Told{});
    // The wait ends between 14.5 and 15.5 s. The 10 further down is then taken as the late answer
    // to a.
    bench.StepSeconds(1);
    EXPECT_EQ(Spinners(), 0);
    EXPECT_TRUE(bench.Shows("Popup_Ok"));
    Ask(*one, "b");
    Answer(1, 10);
    Answer(1, 20);
    EXPECT_EQ(told, (Told{"a -1 0", "b 1 20"}));
}

TEST_F(ReplyTest, WhatCostsSomethingStopsTouchesAndTakesALateAnswer) {
    Ask(*one, "a").Costs();
    EXPECT_FALSE(TouchCtrl::IsOpen());
    bench.StepSeconds(16);
    ASSERT_TRUE(bench.Shows("Popup_Ok"));
    bench.Touch("Popup_Ok/Close");
    EXPECT_FALSE(TouchCtrl::IsOpen());
    // 36 s after asking, the request is still open and touches stay shut, until the answer
    // releases both.
    bench.StepSeconds(20);
    EXPECT_EQ(told, Told{});
    Answer(1, 10);
    EXPECT_EQ(told, Told{"a 1 10"});
    EXPECT_TRUE(TouchCtrl::IsOpen());
}

TEST_F(ReplyTest, ALateSuccessTakesAwayThatNobodyAnswers) {
    auto sayElse = [] { UIManager::Inst()->Popup_OK("Welcome"); };
    auto offerWayOut = [] {
        // Same text but an action of its own: comparing texts alone would close a popup that now
        // belongs to someone else.
        std::string text = UIManager::Inst()->GetOkPopup()->Text();
        UIManager::Inst()->Popup_OK(text, 0, 150, [] {});
    };
    struct Case {
        uint8_t result;
        std::function<void()> meanwhile;
        bool staysOpen;
    };
    for (const Case& it : {Case{1, [] {}, false}, {2, [] {}, true}, {1, sayElse, true}, {1, offerWayOut, true}}) {
        Ask(*one, "a").Costs();
        bench.StepSeconds(16);
        ASSERT_TRUE(bench.Shows("Popup_Ok"));
        it.meanwhile();
        Answer(it.result, 10);
        EXPECT_EQ(bench.Shows("Popup_Ok"), it.staysOpen);
        UIManager::Inst()->AllPopupClose();
    }
}

TEST_F(ReplyTest, OnlyALateAnswerThatIsOfUseTakesItAwayElsewhere) {
    for (bool isOfUse : {true, false}) {
        Reply reply = Ask(*one, "a");
        if (isOfUse) reply.CountsLate();
        bench.StepSeconds(16);
        ASSERT_TRUE(bench.Shows("Popup_Ok"));
        Answer(1, 10);
        EXPECT_EQ(bench.Shows("Popup_Ok"), !isOfUse);
        UIManager::Inst()->AllPopupClose();
    }
}

TEST_F(ReplyTest, WithoutTheAnswerOfWhatCostsSomethingItsLinkEnds) {
    Ask(*one, "a").Costs();
    bench.StepSeconds(44);
    EXPECT_TRUE(NetworkManager::Inst()->IsConnected());
    bench.StepSeconds(2);
    EXPECT_FALSE(NetworkManager::Inst()->IsConnected());
    EXPECT_EQ(told, Told{"a -2 0"});
    EXPECT_TRUE(TouchCtrl::EnableUI());
}

TEST_F(ReplyTest, ADroppedRequestDoesntShiftAllLaterAnswers) {
    Ask(*one, "dropped").Quiet();
    bench.StepSeconds(16);
    Ask(*one, "b").Quiet();
    // The 20 counts as the late answer to "dropped", so b hears of silence. The 30 must then reach
    // c and not be held back for b, or each later request would get its predecessor's answer.
    Answer(1, 20);
    bench.StepSeconds(16);
    Ask(*one, "c");
    Answer(1, 30);
    EXPECT_EQ(told, (Told{"dropped -1 0", "b -1 0", "c 1 30"}));
    EXPECT_FALSE(bench.Shows("Popup_Ok"));
}

TEST_F(ReplyTest, ALostLinkEndsEveryRequest) {
    Ask(*one, "a");
    server.DropAll();
    bench.Step(5);
    EXPECT_EQ(told, Told{"a -2 0"});
    EXPECT_EQ(Spinners(), 0);
}

TEST_F(ReplyTest, AListMayTakeLongWhileItsPartsCome) {
    Exchange list = READ;
    list.isLast = [](Packet& rest) { return rest.ReadAsByte() == 0; };
    int sum = 0;
    Ask(*one, "list", list).OnEach({ThisTest(), [&](Packet& rest) { sum += rest.ReadAsByte(); }});
    // Three waits of 10 s go beyond what silence may last, so each part has to start the wait
    // anew.
    for (uint8_t number : {3, 4, 0}) {
        bench.StepSeconds(10);
        Answer(1, number);
    }
    EXPECT_EQ(sum, 7);
    EXPECT_EQ(told, Told{"list 1 0"});
}

TEST_F(ReplyTest, WhatOneHandlerCantReadIsAFailureForTheOthers) {
    bench.ExpectError("a damaged answer");
    auto note = [&](Outcome& outcome) { told.push_back(std::to_string(outcome.Result)); };
    // The exception turns the result 1 into -1 for the handler added after it.
    one->Ask(READ).Spinner().OnSuccess([](Packet&) { throw PacketError("a damaged answer"); }).Then({ThisTest(), note});
    Answer(1, 10);
    EXPECT_EQ(told, Told{"-1"});
    EXPECT_EQ(Spinners(), 0);
    EXPECT_TRUE(bench.Shows("Popup_Ok"));
}

TEST_F(ReplyTest, ResultsBecomeTexts) {
    constexpr TextEnum LISTED = TextEnum::Version_Error, OTHER = TextEnum::UnKnown_Error;
    // 1 is a success and opens nothing, 4 is in the list given to Says, and 9 isn't, so it falls
    // to Otherwise.
    for (auto [result, text] : {std::pair<uint8_t, std::optional<TextEnum>>(1, {}), {4, LISTED}, {9, OTHER}}) {
        Ask(*one, "a").Says({{4, LISTED}}).Otherwise(OTHER);
        Answer(result, 0);
        bench.StepSeconds(0.5);
        EXPECT_EQ(UIManager::Inst()->IsPopupOpen(), text.has_value());
        if (text) EXPECT_TRUE(bench.Shows(TextManager::GetText(*text)));
    }
}

}  // namespace
