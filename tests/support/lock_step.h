#pragma once
#include <poll.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "net/login/net_scenario_master_server.h"
#include "platform/device/settings.h"
#include "platform/scene/callback.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_scenario_enter_room.h"
#include "room/state/waitingroom_state.h"
#include "server/rooms/rooms.h"
#include "support/lobby_world.h"
#include "support/one_clock.h"

// Keeps the frames of two processes in step, so that both live by one clock. Once the other has ended, this one goes
// on alone.
class LockStep : public Lifetime {
public:
    explicit LockStep(int link) : m_link(link) { Engine::Join(Engine::Phase::EndOfFrame, {this, &LockStep::Meet}); }
    ~LockStep() override { close(m_link); }
    bool IsAlone() const { return m_isAlone; }

private:
    void Meet() {
        char frame = 0;
        if (m_isAlone || send(m_link, &frame, 1, MSG_NOSIGNAL) != 1) return void(m_isAlone = true);
        // The other may be in the middle of a download from this process's servers.
        for (pollfd other{m_link, POLLIN}; poll(&other, 1, 1) == 0;) OneClock::Settle();
        m_isAlone = recv(m_link, &frame, 1, 0) != 1;
    }

    int m_link;
    bool m_isAlone = false;
};

// Runs a disabled case of this test program in a process of its own, in step with this one.
class SecondProcess {
public:
    SecondProcess(const std::string& testCase, const std::string& masterAddress) {
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) throw Error("there is no socket pair");
        std::string filter = "--gtest_filter=" + testCase;
        setenv(MASTER, masterAddress.c_str(), true);
        m_process = fork();
        if (m_process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(ends[1], STDIN_FILENO);
            execl("/proc/self/exe", "second_process", filter.c_str(), "--gtest_also_run_disabled_tests",
                  "--gtest_brief=1", nullptr);
            _exit(1);
        }
        close(ends[1]);
        m_step.emplace(ends[0]);
    }
    ~SecondProcess() {
        if (m_process == 0) return;
        kill(m_process, SIGKILL);
        waitpid(m_process, nullptr, 0);
    }

    bool HasEnded() const { return m_step->IsAlone(); }
    bool HasPassed() {
        int status = 0;
        waitpid(std::exchange(m_process, 0), &status, 0);
        return status == 0;
    }

    // For the second process itself.
    static const char* MasterAddress() { return getenv(MASTER); }
    // Before its client starts: as this phone, on the first one's servers, and from now on in step.
    static void Join(const std::string& phone, std::optional<LockStep>& step) {
        Settings::SetString("UniqueIdentifier", phone);
        Settings::SaveForGood();
        NetScenario_MasterServer::MasterAddress = MasterAddress();
        step.emplace(STDIN_FILENO);
    }

private:
    static constexpr const char* MASTER = "FIRST_PROCESS_MASTER";

    pid_t m_process = 0;
    std::optional<LockStep> m_step;
};

// For a second client: into the first room of the quizzes' server.
inline void EnterQuizRoom(LobbyWorld& world, bool isWatching) {
    world.ChangeServer(Local::Rooms::QUIZ_SERVER);
    Ref<SceneObject> object = Scene::Create("Enter Room");
    Ref<NetScenario_EnterRoom> entry = object->Add<NetScenario_EnterRoom>();
    entry->SetRoom(1, "", isWatching ? ENTER_TYPE::OBSERVER : ENTER_TYPE::PLAYER, false, true);
    if (!world.bench.StepUntil([&] { return !entry; })) throw Error("the room can't be entered");
    Scene::Destroy(object);
    RoomJourney::OpenRoomScene();
}
