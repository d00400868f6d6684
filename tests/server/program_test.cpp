// The server as ./play runs it: another process, on this computer's clock.
#include <sys/prctl.h>
#include <sys/wait.h>

#include <csignal>

#include "net/client_fixture.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "net/login/net_scenario_create_character.h"
#include "platform/device/files.h"
#include "server/world/game_world.h"
#include "support/sample_world.h"

namespace {

// Runs the server as a child process for as long as the object lives. The constructor returns only
// when the child has written its first byte, and the destructor uses SIGKILL, so the server gets
// no chance to save anything on its way out.
class ServerProgram {
public:
    explicit ServerProgram(const std::string& accounts) {
        std::string content = SampleWorld::Folder(), network = GameWorld::OwnNetwork();
        std::string program = content + "/../server/local_server";
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        m_process = fork();
        if (m_process == 0) {
            // Without this a test process that crashes would leave the server running, as the
            // destructor is then never reached.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(ends[1], STDOUT_FILENO);
            execl(program.c_str(), "local_server", "content/tables", content.c_str(), accounts.c_str(), "LIVE",
                  network.c_str(), nullptr);
            // Reached only when execl fails. _exit skips the exit handlers and buffers copied from
            // the test process.
            _exit(1);
        }
        // The parent must give up its own writing end first: while that is open, the read below
        // would wait for ever for a child that has died in silence.
        close(ends[1]);
        char first = 0;
        EXPECT_EQ(read(ends[0], &first, 1), 1) << "it has ended before it was ready";
        close(ends[0]);
    }
    ~ServerProgram() {
        kill(m_process, SIGKILL);
        // Waits until the process is really gone, so the next server doesn't meet it on the same
        // network.
        waitpid(m_process, nullptr, 0);
    }

private:
    pid_t m_process;
};

class ServerProgramTest : public ClientTest {
protected:
    // The client's clock stands still meanwhile, so it never loses patience.
    static bool Await(const std::function<bool()>& condition) {
        for (int i = 0; i < 30'000 && !condition(); ++i, usleep(1000)) Engine::Step(0);
        return condition();
    }
    int LogIn() {
        PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GUEST;
        PlayerInfo::Inst()->m_UDID = "phone-1";
        auto server = std::make_shared<ServerInfo>();
        server->IP = GameWorld::OwnNetwork() + ".3";
        server->Port = 61001;
        auto request = MakeRequest<NetComponent_ConnectGameServer>();
        request->SetServerInfo(server);
        request->OnEvent();
        Await([&] { return request->Result() != Outcome::NO_ANSWER; });
        return request->Result();
    }
};

TEST_F(ServerProgramTest, WhatItHasConfirmedSurvivesAKill) {
    constexpr int KNOWN = 1, WITHOUT_CHARACTER = 2;
    std::string accounts = folder.File("accounts.json");
    {
        ServerProgram server(accounts);
        ASSERT_EQ(LogIn(), WITHOUT_CHARACTER);
        Hearer success;
        auto& create = Scene::Create("flow").Add<NetScenairo_CreateCharacter>();
        create.SuccessCallback.Add(&success, &Hearer::Plain);
        create.Create("춤꾼", GENDER::FEMALE);
        // The block ends right after the success is heard, so whatever the server hadn't written
        // by then is lost.
        ASSERT_TRUE(Await([&] { return !success.heard.empty(); }));
    }
    ServerProgram server(accounts);
    EXPECT_EQ(LogIn(), KNOWN);
}

TEST_F(ServerProgramTest, OutlivesAFileThatCannotBeWritten) {
    std::string disk = folder.File("disk");
    Files::CreateFolder(disk);
    ServerProgram server(disk + "/accounts.json");
    // The folder goes only once the server is up, so it is the later writing that fails and not
    // the start.
    Files::Delete(disk);
    Files::Write(disk, "full");  // nothing can be written below a file
    for (int logIn = 0; logIn < 2; ++logIn) EXPECT_NE(LogIn(), Outcome::NO_ANSWER);
}

}  // namespace
