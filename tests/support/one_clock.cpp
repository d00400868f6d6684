#include "support/one_clock.h"

#include <netinet/in.h>
#include <unistd.h>

#include "platform/device/transfer.h"
#include "platform/scene/entity.h"
#include "platform/scene/frame_loop.h"
#include "server/content/file_server.h"
#include "server/link/server_loop.h"

namespace {

// A busy system may leave what is sent over loopback in a queue for a while. The queue keeps its order, so all has
// arrived once a datagram that is sent after it has.
class LoopbackFence {
public:
    LoopbackFence() : m_handle(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {
        sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof place;
        auto* raw = reinterpret_cast<sockaddr*>(&place);
        if (bind(m_handle, raw, size) || getsockname(m_handle, raw, &size) || connect(m_handle, raw, size))
            throw Error("there is no loopback network");
    }
    ~LoopbackFence() { close(m_handle); }

    void Pass() const {
        char byte = 0;
        if (send(m_handle, &byte, 1, 0) == 1) recv(m_handle, &byte, 1, 0);
    }

private:
    int m_handle;
};

bool RunServers() {
    if (!ServerLoop::HasServers()) return false;
    static const LoopbackFence fence;
    fence.Pass();
    return ServerLoop::Turn();
}

const bool s_settlesEveryFrame = [] {
    for (Engine::Phase phase : {Engine::Phase::Input, Engine::Phase::EndOfFrame}) Engine::Join(phase, OneClock::Settle);
    return true;
}();

}  // namespace

void OneClock::Settle() {
    using Clock = std::chrono::steady_clock;
    const Clock::time_point limit = Clock::now() + std::chrono::seconds(30);
    for (int quietRounds = 0; Clock::now() < limit;) {
        bool hasMoved = RunServers();
        size_t held = FileServer::HeldRequests();
        bool hadTransfers = Transfer::RunningCount() > 0;
        if (hadTransfers) Transfer::PollAll();
        quietRounds = hasMoved ? 0 : quietRounds + 1;
        if (quietRounds > (hadTransfers ? 1 : 0) && Transfer::RunningCount() <= held) return;
        // The other end is not one of ours: another process or thread.
        if (quietRounds > 3) std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    throw Error("the network doesn't come to rest");
}
