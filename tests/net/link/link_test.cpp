/*
 * Tests the client's end of a link: how a byte stream is cut into messages, who hears them and in
 * what order, and what follows when a link fails, is replaced or is taken over. The first test
 * feeds a NetClient by hand; the rest use the fixture's NetworkManager and, where they need a
 * link, a LocalServer on the same machine. Handlers are reached while frames go by, so a test
 * sends, pumps until a condition holds and then compares what was written down.
 */
#include "net/link/net_client.h"

#include "net/client_fixture.h"
#include "platform/device/settings.h"
#include "server/link/local_server.h"

namespace {

// Types that travel without a cipher, so that a bare server can send them.
constexpr PacketType kNotice = PacketType::SC_BROADCAST_NOTICE;
constexpr PacketType kChallenge = PacketType::SC_ANS_CHALLENGE;

TEST(NetClient, CutsMessagesWhereverTheNetworkSplitsThem) {
    BodyWriter stream;
    stream.U16(0).U16(201);
    stream.U16(3).U16(202).Raw(std::vector<uint8_t>{1, 2, 3});
    stream.U16(1).U16(906).U8(4);  // rotated by two bits
    stream.U16(300).U16(405).Raw(std::vector<uint8_t>(300, 7));
    const std::vector<uint8_t>& bytes = stream.Bytes();
    // The stream has 4 + 7 + 5 + 304 = 320 bytes, so each piece size from 1 to 320 is tried, with
    // splits inside headers and bodies alike.
    for (size_t piece = 1; piece <= bytes.size(); ++piece) {
        NetClient client;
        for (size_t at = 0; at < bytes.size(); at += piece)
            client.Receive(std::span(bytes).subspan(at, std::min(piece, bytes.size() - at)));
        ASSERT_EQ(client.RecvQueue.size(), 4u) << "in pieces of " << piece;
        EXPECT_EQ(client.RecvQueue[0].Type(), PacketType::SC_NOTIFY_NETWORKKEYERR);
        EXPECT_EQ(client.RecvQueue[0].Size(), 0);
        EXPECT_EQ(client.RecvQueue[1].GetData(), (std::vector<uint8_t>{1, 2, 3}));
        // The 4, turned back by two bits, is 1.
        EXPECT_TRUE(client.RecvQueue[2].ReadAsByte() == 1);
        EXPECT_EQ(client.RecvQueue[3].GetData(), std::vector<uint8_t>(300, 7));
    }
}

// Takes one number per call, though SendNumbers puts two in a message. What a further handler
// reads thus shows where it started.
struct Listener : Entity {
    PacketListener packets;
    std::vector<int> numbers;
    std::function<void(int)> onNumber;

    Listener() { packets.AddPacketProc(kNotice, this, &Listener::Hear); }
    void Hear(Packet& packet) {
        numbers.push_back(packet.ReadAsInt32());
        if (onNumber) onNumber(numbers.back());
    }
};

class LinkTest : public ClientTest {
protected:
    LinkTest() {
        port = server.Listen("127.0.0.1");
        server.OnConnect([this](ServerSession&) { ++accepted; });
    }

    // Both ends know of the link then.
    bool Connect() {
        // Taken before connecting, since the server may accept while the base's Connect is still
        // pumping frames.
        int before = accepted;
        return ClientTest::Connect("127.0.0.1", port) && PumpUntil([&] { return accepted > before; });
    }

    void SendNumbers(std::initializer_list<int> numbers) {
        // The number 5 travels as 5, -5.
        for (int number : numbers) server.SendAll(uint16_t(kNotice), BodyWriter().I32(number).I32(-number));
    }

    int accepted = 0;
    LocalServer server;
    uint16_t port = 0;
};

TEST_F(LinkTest, EveryListenerReadsItsOwnCopyInTurn) {
    std::vector<std::string> order;
    Listener first, second;
    first.onNumber = [&](int) { order.push_back("first"); };
    second.onNumber = [&](int) { order.push_back("second"); };
    first.packets.AddPacketProc(kNotice, &first, &Listener::Hear);  // reads on where the other stopped
    // A listener that has ended must be off the list before the message comes, or the call would
    // go to a dead object.
    auto gone = std::make_unique<Listener>();
    gone.reset();
    ASSERT_TRUE(Connect());
    SendNumbers({5});
    ASSERT_TRUE(PumpUntil([&] { return !second.numbers.empty(); }));
    EXPECT_EQ(first.numbers, (std::vector<int>{5, -5}));
    EXPECT_EQ(second.numbers, (std::vector<int>{5}));
    EXPECT_EQ(order, (std::vector<std::string>{"first", "first", "second"}));
}

TEST_F(LinkTest, WhoComesOrGoesDuringAMessageChangesNothingForIt) {
    Listener first, second;
    std::unique_ptr<Listener> late;
    // This listener registered first, so it acts before the others have their turn. The late one,
    // made during message 1, hears from 2 on; the second, disposed during message 2, no longer
    // hears that one.
    first.onNumber = [&](int number) {
        if (number == 1) late = std::make_unique<Listener>();
        if (number == 2) second.packets.Dispose();
    };
    ASSERT_TRUE(Connect());
    SendNumbers({1, 2, 3});
    ASSERT_TRUE(PumpUntil([&] { return first.numbers.size() == 3; }));
    EXPECT_EQ(late->numbers, (std::vector<int>{2, 3}));
    EXPECT_EQ(second.numbers, (std::vector<int>{1}));
}

TEST_F(LinkTest, AFailingHandlerLosesItsMessageAlone) {
    Listener listener, after;
    // Hear writes the number down before it calls this, so the 1 is kept although the handler
    // throws. The listener after it misses the 1, but both hear the 2.
    listener.onNumber = [](int number) {
        if (number == 1) throw std::runtime_error("a fault in a handler");
    };
    ASSERT_TRUE(Connect());
    SendNumbers({1, 2});
    server.ForEach([](ServerSession& session) { session.Close(); });
    ASSERT_TRUE(PumpUntil([&] { return !manager->IsConnected(); }));
    EXPECT_EQ(listener.numbers, (std::vector<int>{1, 2}));
    EXPECT_EQ(after.numbers, (std::vector<int>{2}));
}

TEST_F(LinkTest, WhatAServerSaidBeforeItLeftIsHeardBeforeTheLoss) {
    Listener listener;
    Hearer loss;
    std::vector<int> heardAtLoss;
    listener.onNumber = [&](int) { EXPECT_TRUE(loss.heard.empty()); };
    EventHub::OnNetConnect.Add(&loss, &Hearer::Flag);
    ASSERT_TRUE(Connect());
    // Without this flag the loss isn't told through OnNetConnect.
    manager->m_isConnectGameServer = true;
    SendNumbers({1, 2, 3});
    // The 4 breaks off inside its message and must not reach the listener.
    server.Misbehave(Trouble::CloseMidMessage);
    SendNumbers({4});
    ASSERT_TRUE(PumpUntil([&] { return !loss.heard.empty(); }));
    EXPECT_EQ(listener.numbers, (std::vector<int>{1, 2, 3}));
    EXPECT_FALSE(manager->IsConnected());
    // It is told until somebody takes the player off the server.
    Pump(3);
    // One from the frame that ended the wait, and one from each of the three after it.
    EXPECT_EQ(loss.Count("false"), 4);
    manager->m_isConnectGameServer = false;
    Pump(3);
    EXPECT_EQ(loss.Count("false"), 4);
}

TEST_F(LinkTest, ALinkThatTalksNonsenseEndsOnTheWayToTheLogo) {
    struct Case {
        const char* what;
        std::vector<uint8_t> bytes;
    };
    // A message holds 20000 bytes, 4 of them header, so 19997 is one more than a body may have.
    // All of it is sent, so the client isn't just waiting for the rest.
    std::vector<uint8_t> tooLong = BodyWriter().U16(19997).U16(202).Bytes();
    tooLong.resize(4 + 19997);
    // Enciphered bodies of no byte: some pad of the next few is longer than that.
    std::vector<uint8_t> padless;
    // Length 0 and type 306, both low byte first. An empty body gets through only while its pad is
    // 0.
    for (int i = 0; i < 20; ++i) padless.insert(padless.end(), {0, 0, 306 & 255, 306 >> 8});
    for (const Case& c :
         {Case{"a body that no message can hold", tooLong}, Case{"bodies without their pads", padless}}) {
        Listener listener;
        ASSERT_TRUE(Connect()) << c.what;
        SendNumbers({1});
        server.ForEach([&](ServerSession& session) { session.SendRaw(c.bytes); });
        ASSERT_TRUE(PumpUntil([&] { return !manager->IsConnected(); })) << c.what;
        EXPECT_EQ(listener.numbers, (std::vector<int>{1})) << c.what;
        // The one handler waits for the popup's answer. Answering takes it off again, so the next
        // case starts afresh.
        EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 1) << c.what;
        EventHub::Squence_PopupOK();
        EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 0) << c.what;
    }
}

TEST_F(LinkTest, TellsOfEachAttemptOnceItIsOver) {
    Hearer hearer;
    NetworkManager::OnConnectCallback.Add(&hearer, &Hearer::Flag);
    manager->SetIPAdress("127.0.0.1", port);
    manager->Connect();
    EXPECT_TRUE(hearer.heard.empty());  // never from the call itself, nor from another thread
    ASSERT_TRUE(PumpUntil([&] { return !hearer.heard.empty(); }));
    EXPECT_EQ(hearer.heard, (std::vector<std::string>{"true"}));

    hearer.heard.clear();
    manager->SetIPAdress("127.0.0.1", 1);  // nobody listens there
    manager->Connect();
    EXPECT_FALSE(manager->IsConnected());
    ASSERT_TRUE(PumpUntil([&] { return !hearer.heard.empty(); }));
    // The wait ends at the first word, so both must be there by then.
    EXPECT_EQ(hearer.heard, (std::vector<std::string>{"false", "false"}));

    // A new attempt takes the place of one under way.
    hearer.heard.clear();
    // Goes to the dead port and is replaced before a frame passes. The 20 frames below give a late
    // "false" time to show up.
    manager->Connect();
    manager->SetIPAdress("127.0.0.1", port);
    manager->Connect();
    ASSERT_TRUE(PumpUntil([&] { return manager->IsConnected(); }));
    Pump(20);
    EXPECT_EQ(hearer.heard, (std::vector<std::string>{"true"}));
}

TEST_F(LinkTest, WritesMoreThanTheNetworkTakesAtOnce) {
    ASSERT_TRUE(Connect());
    // With the number in front, 1000 such bodies make about 19 MB, sent without a frame in
    // between. What the network doesn't take at once has to wait its turn and still arrive in
    // order.
    std::vector<uint8_t> body(19000);
    constexpr int count = 1000;
    for (int i = 0; i < count; ++i) {
        Packet packet(PacketType::CS_REQ_CHALLENGE, false);
        packet.Write<int32_t>(i);
        packet.Write(body);
        packet.Send();
    }
    server.OnOther([](ServerSession&, uint16_t, BodyReader) {});
    ASSERT_TRUE(PumpUntil([&] { return server.Received(404).size() == count; }, 20));
    std::vector<std::vector<uint8_t>> received = server.Received(404);
    for (int i = 0; i < count; ++i) ASSERT_EQ(BodyReader(received[size_t(i)]).I32(), i);
}

TEST_F(LinkTest, SendingWithoutALinkMattersOnlyOnAGameServer) {
    Packet(kChallenge, false).Send();
    EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 0);
    manager->m_isConnectGameServer = true;
    Packet(kChallenge, false).Send();
    // A second failure adds no second handler, so one answer is enough.
    Packet(kChallenge, false).Send();
    EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 1);
}

TEST_F(LinkTest, KeepsTheKeyForRequestsAndForTheNextRun) {
    manager->SetKey(0xFFFFFFFFFFFFFFFF);
    EXPECT_EQ(Settings::GetString("Network_Key"), "18446744073709551615");
    EXPECT_EQ(Settings::GetString("Network_LastLiveTime").front(), '-');
    // The second argument puts the key's eight bytes into the body.
    Packet request(PacketType::CS_REQ_CCU, true);
    EXPECT_EQ(request.GetData(), std::vector<uint8_t>(8, 0xFF));
    manager->Disconnect();
    EXPECT_EQ(Packet(PacketType::CS_REQ_CCU, true).GetData(), std::vector<uint8_t>(8, 0));
}

TEST_F(LinkTest, ASessionTakenOverElsewhereIsNoLostLink) {
    Hearer hearer;
    EventHub::OnNetConnect.Add(&hearer, &Hearer::Flag);
    ASSERT_TRUE(Connect());
    manager->m_isConnectGameServer = true;
    server.SendAll(201);
    Pump(20);
    EXPECT_TRUE(hearer.heard.empty());  // not before the lobby
    manager->EnterLobby(true);
    server.SendAll(201);
    server.ForEach([](ServerSession& session) { session.Close(); });
    ASSERT_TRUE(PumpUntil([&] { return !manager->IsConnected(); }));
    // On a game server the close alone would add a "false"; after the notice it adds neither that
    // nor another popup.
    EXPECT_EQ(hearer.heard, (std::vector<std::string>{"true"}));
    EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 1);
}

}  // namespace
