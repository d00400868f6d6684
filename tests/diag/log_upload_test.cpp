/*
 * Runs the log upload against a local server and checks both sides: the state the client ends in
 * and the messages the server got. Each test builds a client, or calls LogAnalysis to do so, and
 * steps the engine on a manual clock until the upload is over. The server answers each message
 * through a handler that a test can replace with one that splits its answer, closes or stays
 * silent. Address, failure state and clock are static, so the fixture sets them up before each
 * test and puts them back afterwards.
 */
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "diag/log_analysis.h"
#include "diag/log_tcp_client.h"
#include "diag/play_log.h"
#include "platform/device/files.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "server/world/game_world.h"
#include "support/temp_folder.h"
#include "support/this_test.h"

namespace {

class Sender : public Component {
    COMPONENT(Sender)
};
REFLECT(Sender, Component)

// A server of reports, on an address of its own.
class UploadTest : public testing::Test {
protected:
    using State = LogTcpClient::NetworkState;

    // The address has to be set before Listen reads it. Reset drops the failure an earlier test
    // may have left, which would otherwise make a new client start in Error.
    UploadTest() {
        Time::UseManualClock(0);
        Engine::Clear();
        LogTcpClient::Reset();
        LogTcpClient::sNetIP = GameWorld::OwnNetwork() + ".1";
        Acknowledge([](ServerSession& session) { session.SendRaw(std::vector<uint8_t>{1, 0, 0, 0}); });
        server.Listen(LogTcpClient::sNetIP, LogTcpClient::PORT_NUM);
    }
    // The engine is cleared first, while the server, a member, is still alive; members go only
    // after this body has run.
    ~UploadTest() override {
        Engine::Clear();
        Time::UseRealClock();
        LogTcpClient::sNetIP.clear();
        LogTcpClient::Reset();
    }
    void Acknowledge(LocalServer::SessionHandler answer) {
        server.On(1, [answer](ServerSession& session, BodyReader) { answer(session); });
    }
    // Steps frames of 0.01 seconds until the client is over or the time is used up: 15 seconds are
    // at most 1500 frames. The default lies beyond the 10 seconds after which a silent server is
    // given up, so that case ends here too.
    State Run(LogTcpClient& client, double seconds = 15) {
        for (int frames = int(seconds * 100); frames > 0 && !client.IsOver(); --frames) Engine::Step(0.01);
        return client.CurrentState();
    }
    // The messages' codes, and the report put together again.
    std::pair<std::vector<int>, std::string> Received() {
        std::vector<int> codes;
        std::string report;
        for (const auto& body : server.Received(1)) {
            BodyReader reader(body);
            codes.push_back(reader.I32());
            // Only messages with code 2 carry a piece of the report: a 16-bit length, then that
            // many bytes and nothing more. The others add just their code.
            if (codes.back() != 2) continue;
            auto piece = reader.Raw(reader.U16());
            report.append(piece.begin(), piece.end());
            EXPECT_EQ(reader.Left(), 0u);
        }
        return {codes, report};
    }
    LocalServer server;
};

}  // namespace

TEST_F(UploadTest, AReportArrivesInPieces) {
    // The report has 4095 + 2 + 4096 = 8193 bytes, one more than two pieces of 4096 could hold.
    // The two bytes of é lie on either side of byte 4096, so the pieces must be joined as bytes,
    // not as characters.
    std::string report = std::string(4095, 'a') + "é" + std::string(4096, 'b');
    LogTcpClient client(LogTcpClient::Source::Text, report, 7);
    EXPECT_EQ(Run(client), State::Complete) << client.error();
    EXPECT_EQ(Received(), std::pair(std::vector<int>({1, 2, 2, 2, 3}), report));
    std::vector<uint8_t> first = server.Received(1)[0];
    BodyReader start(first);
    start.I32();
    // The opening message holds its code, the number given to the client and a name field of 100
    // bytes, which ends it.
    EXPECT_EQ(start.U32(), 7u);
    std::string name = start.Text(100);
    EXPECT_EQ(start.Left(), 0u);
    EXPECT_TRUE(name.starts_with("K AQ 1115") && name.ends_with("_and")) << name;
}

TEST_F(UploadTest, AnAcknowledgementIsFourBytesHoweverTheyArrive) {
    Acknowledge([](ServerSession& session) {
        session.SendRaw(std::vector<uint8_t>{1, 0});
        // The second half of the answer comes two frames later, so the client has to keep the
        // first two bytes and wait for the rest.
        session.After(0.02, [](ServerSession& later) { later.SendRaw(std::vector<uint8_t>{0, 0}); });
    });
    LogTcpClient client(LogTcpClient::Source::Text, "broken", 7);
    EXPECT_EQ(Run(client), State::Complete);
    EXPECT_EQ(Received(), std::pair(std::vector<int>({1, 2, 3}), std::string("broken")));
}

TEST_F(UploadTest, AServerThatLeavesEarlyIsAnErrorAndNobodyTriesAgain) {
    Acknowledge([](ServerSession& session) { session.Close(); });
    LogTcpClient client(LogTcpClient::Source::Text, "broken", 7);
    EXPECT_EQ(Run(client), State::Error);
    EXPECT_FALSE(client.error().empty());

    // The failure is remembered beyond the client that met it: the next one is in Error from the
    // start, has no error text of its own and sends nothing.
    LogTcpClient next(LogTcpClient::Source::Text, "broken", 7);
    EXPECT_EQ(next.CurrentState(), State::Error);
    EXPECT_TRUE(next.error().empty());
    EXPECT_EQ(server.Received(1).size(), 1u);
}

TEST_F(UploadTest, AServerThatFallsSilentIsGivenUp) {
    Acknowledge([](ServerSession&) {});
    LogTcpClient client(LogTcpClient::Source::Text, "broken", 7);
    EXPECT_EQ(Run(client), State::Error);
    // The manual clock began at 0 and moves only with the steps, so it shows how long the client
    // waited.
    EXPECT_NEAR(Time::RealSinceStart(), 10, 0.05);
}

TEST_F(UploadTest, NothingIsSentWithoutAnAddress) {
    LogTcpClient::sNetIP.clear();
    LogTcpClient client(LogTcpClient::Source::Text, "broken", 7);
    EXPECT_EQ(client.CurrentState(), State::Error);
    EXPECT_EQ(server.SessionCount(), 0u);
}

TEST_F(UploadTest, ErrorReportsCarryThePlayerAndTellTheirEnd) {
    Scene::Create("PlayerInfo").Add<PlayerInfo>().m_UID = 1001;
    Sender& host = Scene::Create("Host").Add<Sender>();
    int ends = 0;
    LogAnalysis::SendLogStack(host, "one", {ThisTest(), [&] { ++ends; }});
    LogAnalysis::SendLogStack(host, "two", {ThisTest(), [&] { ++ends; }});
    for (int i = 0; i < 100 && ends < 2; ++i) Engine::Step(0.01);
    EXPECT_EQ(ends, 2);
    auto [codes, report] = Received();
    // Two reports of one piece each make the codes 1, 2, 3 twice, and "one" and "two" together are
    // 6 bytes.
    EXPECT_EQ(codes.size(), 6u);
    EXPECT_EQ(report.size(), 6u);
}

TEST_F(UploadTest, APlayLogIsSentOnceForEachGameAndAgainAfterAFailure) {
    TempFolder device;
    Scene::Create("PlayerInfo").Add<PlayerInfo>().m_UID = 1001;
    Sender& host = Scene::Create("Host").Add<Sender>();
    std::vector<std::string> ends;
    // Tells whether the end was reported within 100 frames, one second of game time. False means
    // that the callback never came, which is how a log that has already been sent shows itself.
    auto send = [&] {
        size_t before = ends.size();
        LogAnalysis::SendLog(host, {ThisTest(), [&](const std::string& error) { ends.push_back(error); }});
        for (int i = 0; i < 100 && ends.size() == before; ++i) Engine::Step(0.01);
        return ends.size() > before;
    };
    LogAnalysis::InGameStart();
    LogAnalysis::CInGameInfo::title = "First Song";
    // Thirty notes make the log too long for a single piece.
    LogAnalysis::CInGameInfo::nodeInfoData.resize(30);
    LogAnalysis::InGameEnd();
    EXPECT_FALSE(LogAnalysis::isRecord());

    Acknowledge([](ServerSession& session) { session.Close(); });
    EXPECT_TRUE(send());
    EXPECT_NE(ends.back(), "");
    // Without this the remembered failure would stop the second try before it reached the server.
    LogTcpClient::Reset();
    size_t lost = server.Received(1).size();
    Acknowledge([](ServerSession& session) { session.SendRaw(std::vector<uint8_t>{1, 0, 0, 0}); });
    EXPECT_TRUE(send());
    EXPECT_EQ(ends.back(), "");
    EXPECT_FALSE(send()) << "it is there";

    std::vector<std::string> files = Files::List(Files::DataFolder() + "/LogAnalysis");
    ASSERT_EQ(files.size(), 1u);
    auto [codes, report] = Received();
    // More than three new messages means at least two pieces between the opening and the closing
    // one.
    EXPECT_GT(codes.size(), lost + 3);
    EXPECT_EQ(report, *Files::Read(Files::DataFolder() + "/LogAnalysis/" + files[0]));
    Engine::Step(1);  // files are named by the second
    LogAnalysis::InGameStart();
    EXPECT_TRUE(send());
    EXPECT_EQ(Files::List(Files::DataFolder() + "/LogAnalysis").size(), 2u);
}
