/*
 * Checks the local server over real sockets, with a bare client that sees the bytes as they are on
 * the wire. A test listens on a loopback address, sets scripts by message type, sends frames and
 * compares what comes back. Network traffic runs in real time while the server's delays and timers
 * follow the manual clock, so tests settle the network before they step the clock. The last test
 * needs no server: it writes a message body and reads it back.
 */
#include "server/link/local_server.h"

#include <gtest/gtest.h>

#include <asio.hpp>

#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "support/one_clock.h"

// A client as plain as possible. It reads what has arrived when the network has come to rest.
class PlainClient {
public:
    // The socket becomes non-blocking only after it has connected, so connecting waits while later
    // reads return at once with what is there.
    explicit PlainClient(uint16_t port, const std::string& address = "127.0.0.1") : m_socket(m_context) {
        m_socket.connect({asio::ip::make_address(address), port});
        m_socket.set_option(asio::ip::tcp::no_delay(true));
        m_socket.non_blocking(true);
    }
    // A frame is the length of the body, the type and the body. The length leaves out the four
    // bytes of the header.
    void Send(uint16_t type, const std::vector<uint8_t>& body) {
        BodyWriter frame;
        frame.U16(uint16_t(body.size())).U16(type).Raw(body);
        asio::write(m_socket, asio::buffer(frame.Bytes()));
    }
    // Returns fewer bytes than asked for if no more have come. An error of would_block only means
    // that nothing is there at present; another error, such as the end of the stream, marks the
    // connection as ended.
    std::vector<uint8_t> Read(size_t count) {
        OneClock::Settle();
        std::vector<uint8_t> data(count);
        std::error_code error;
        data.resize(asio::read(m_socket, asio::buffer(data), error));
        m_hasEnded = error && error != asio::error::would_block;
        return data;
    }
    // Read must run first, since it sets the flag. It takes a byte out of the stream if there is
    // one, so expected answers have to be read before this is asked.
    bool HasEnded() { return Read(1).empty() && m_hasEnded; }

private:
    asio::io_context m_context;
    asio::ip::tcp::socket m_socket;
    bool m_hasEnded = false;
};

class LocalServerTest : public testing::Test {
protected:
    // With the manual clock time passes only through Engine::Step. The real clock is put back
    // afterwards because the setting outlives the test.
    LocalServerTest() { Time::UseManualClock(0); }
    ~LocalServerTest() override { Time::UseRealClock(); }
    LocalServer server;
};

TEST_F(LocalServerTest, AnswersByScriptWithCipherAndRemembersEachConnection) {
    uint16_t port = server.Listen("127.0.0.1"), second = server.Listen("127.0.0.2");
    // XOR with the same value undoes itself, so one function serves both directions.
    auto flip = [](ServerSession&, uint16_t type, std::vector<uint8_t>& body) {
        for (uint8_t& byte : body) byte ^= uint8_t(type);
    };
    server.SetCipher(flip, flip);
    server.On(1, [](ServerSession& session, BodyReader body) {
        // The sum belongs to the session: a gets 5 and then 5 + 6 = 11, while b starts anew and
        // gets 7.
        session.Data<int>() += body.U8();
        session.Send(2, BodyWriter().U8(uint8_t(session.Data<int>())));
    });
    PlainClient a(port), b(second, "127.0.0.2");
    a.Send(1, {5 ^ 1});
    a.Send(1, {6 ^ 1});
    b.Send(1, {7 ^ 1});
    // Length 1 and type 2, low byte first. The header stays plain; only the body is enciphered,
    // with the type of the answer and not that of the request.
    EXPECT_EQ(a.Read(5), (std::vector<uint8_t>{1, 0, 2, 0, 5 ^ 2}));
    EXPECT_EQ(a.Read(5), (std::vector<uint8_t>{1, 0, 2, 0, 11 ^ 2}));
    EXPECT_EQ(b.Read(5), (std::vector<uint8_t>{1, 0, 2, 0, 7 ^ 2}));
    EXPECT_EQ(server.Received(1).size(), 3u);
    EXPECT_EQ(server.SessionCount(), 2u);
    // A body that is too short fails the script, which ends the connection.
    a.Send(1, {});
    EXPECT_TRUE(a.HasEnded());
    server.SendAll(9);
    EXPECT_EQ(b.Read(4), (std::vector<uint8_t>{0, 0, 9, 0}));
}

TEST_F(LocalServerTest, MisbehavesOnDemand) {
    uint16_t port = server.Listen("127.0.0.1");
    server.On(1, [](ServerSession& session, BodyReader) { session.Send(2, BodyWriter().U32(1)); });
    std::vector<uint8_t> answer{4, 0, 2, 0, 1, 0, 0, 0};

    server.Misbehave(Trouble::CloseMidMessage);
    PlainClient cut(port);
    cut.Send(1, {});
    // The whole answer has eight bytes, four of header and four of body, so the connection ends in
    // the middle of the body.
    EXPECT_EQ(cut.Read(8).size(), 6u);
    EXPECT_TRUE(cut.HasEnded());

    server.Misbehave(Trouble::Garbage);
    PlainClient client(port);
    client.Send(1, {});
    std::vector<uint8_t> noise = client.Read(8);
    EXPECT_EQ(noise.size(), 8u);
    EXPECT_NE(noise, answer);

    server.Misbehave(Trouble::Silent);
    client.Send(1, {});
    EXPECT_TRUE(client.Read(8).empty());
    // The requests of the cut, the garbled and the silent round: a request is noted even when its
    // answer is spoiled or withheld.
    EXPECT_EQ(server.Received(1).size(), 3u);

    server.Misbehave(Trouble::Delay, 5);
    client.Send(1, {});
    // The request has to reach the server before the clock moves, or the five seconds would start
    // too late and the answer would not be due after 4.9 + 0.1.
    OneClock::Settle();
    Engine::Step(4.9);
    EXPECT_TRUE(client.Read(8).empty());
    Engine::Step(0.1);
    EXPECT_EQ(client.Read(8), answer);

    server.Misbehave(Trouble::Repeat);
    client.Send(1, {});
    EXPECT_EQ(client.Read(8), answer);
    // Asks for one byte more than a message has, so a third copy would show.
    EXPECT_EQ(client.Read(9), answer);

    server.Misbehave(Trouble::Refuse);
    // Refusing also ends the connection that is already open, and the next line shows that no new
    // one is made. With None the same port accepts clients again.
    EXPECT_TRUE(client.HasEnded());
    EXPECT_THROW(PlainClient{port}, std::system_error);
    server.Misbehave(Trouble::None);
    PlainClient again(port);
    again.Send(1, {});
    EXPECT_EQ(again.Read(8), answer);
}

TEST_F(LocalServerTest, ListensOnLoopbackOnly) {
    // Addresses of the wider network and those that mean every interface are turned down, and so
    // is a name in place of a numeric address.
    for (const char* address : {"0.0.0.0", "192.168.0.1", "128.0.0.1", "::", "localhost"})
        EXPECT_THROW(server.Listen(address), std::invalid_argument) << address;
}

TEST_F(LocalServerTest, ItsTimersGoByTheFramesAndEndWithTheirConnection) {
    uint16_t port = server.Listen("127.0.0.1");
    std::vector<int> done;
    server.On(1, [&](ServerSession& session, BodyReader body) {
        int minutes = body.U8();
        session.After(minutes * 60, [&, minutes](ServerSession&) { done.push_back(minutes); });
    });
    {
        PlainClient client(port);
        // The timers are ordered out of turn, so the result shows that they go off by their due
        // time and not by the order of the requests.
        for (uint8_t minutes : {3, 1, 4, 2}) client.Send(1, {minutes});
        OneClock::Settle();
        Engine::Step(59);
        EXPECT_TRUE(done.empty());
        // 59 + 121 = 180 s, exactly three minutes: the timers of 1, 2 and 3 minutes are due, the
        // one of 4 is still pending when the client goes out of scope.
        Engine::Step(121);
    }
    // The server must notice the closed connection before the clock runs on, or the last timer
    // would still go off in the 600 s.
    OneClock::Settle();
    Engine::Step(600);
    EXPECT_EQ(done, (std::vector<int>{1, 2, 3}));
}

TEST(MessageBody, WritesTheTextsAndDatesOfTheProtocol) {
    BodyWriter body;
    // A text too long for its field is cut, so "abc" comes back from four bytes as "ab"; a shorter
    // one is filled up and read without the filling. The date is read as eight numbers with the
    // weekday between month and day: 1 January 2015 was a Thursday, hence the 4.
    body.Text("abc", 4).Text("a", 6).CountedText("가").Date(635556672000000000).I16(-2).F32(0.5f);
    BodyReader reader(body);
    EXPECT_EQ(reader.Text(4), "ab");
    EXPECT_EQ(reader.Text(6), "a");
    EXPECT_EQ(reader.CountedText(), "가");
    std::vector<int16_t> date;
    for (int i = 0; i < 8; ++i) date.push_back(reader.I16());
    EXPECT_EQ(date, (std::vector<int16_t>{2015, 1, 4, 1, 0, 0, 0, 0}));
    EXPECT_EQ(reader.I16(), -2);
    EXPECT_EQ(reader.F32(), 0.5f);
    EXPECT_THROW(reader.U8(), std::out_of_range);
}
