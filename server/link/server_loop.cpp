/*
 * Runs non-blocking sockets on one thread: a turn runs due tasks, polls, reads from connections,
 * accepts newcomers, calls the caller's commit and then writes what is due. Doors, connections and
 * tasks meet in one process-wide LoopMembers, which Door's constructor and destructor, Accept and
 * After fill and trim. Handlers may close connections or destroy doors in the middle of a turn, so
 * the turn works from copies. An ended connection stays listed until a later turn sweeps it out.
 */
#include "server/link/server_loop.h"

#include <arpa/inet.h>
#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <unistd.h>

#include "platform/scene/log.h"
#include "platform/scene/time.h"

namespace {

struct TimedTask {
    std::weak_ptr<void> owner;
    std::function<void()> run;
};

// Each in the order of its coming, which makes the servers' order of work the same in every run.
struct LoopMembers {
    std::vector<Door*> doors;
    std::vector<std::shared_ptr<Connection>> connections;
    // The key is the absolute time at which a task is due; tasks with equal times run in the order
    // they were added.
    std::multimap<double, TimedTask> tasks;
};

LoopMembers& Members() {
    static LoopMembers members;
    return members;
}

// Sums of frame times miss a round number by a little.
bool IsDue(double time) {
    // Ten steps of 0.1 add up to 0.9999999999999999, which without the margin would miss a task
    // due at 1.0.
    return time <= Time::RealSinceStart() + 1e-6;
}

bool RunDueTasks() {
    auto& tasks = Members().tasks;
    std::vector<TimedTask> due;  // what they add waits for the next turn
    // The due tasks leave the map before the first one runs, since a task may call After, which
    // itself erases entries.
    for (; !tasks.empty() && IsDue(tasks.begin()->first); tasks.erase(tasks.begin()))
        due.push_back(std::move(tasks.begin()->second));
    for (const TimedTask& task : due) {
        try {
            // The locked pointer keeps the owner alive until its task has returned.
            if (auto owner = task.owner.lock()) task.run();
        } catch (const std::exception& error) {
            Log::Error("a task of the local server failed: {}", error.what());
        }
    }
    return !due.empty();
}

}  // namespace

Connection::~Connection() {
    if (IsOpen()) close(m_handle);
}

void Connection::Send(std::string bytes, double delay) {
    if (IsOpen()) m_outgoing.push_back({std::move(bytes), Time::RealSinceStart() + delay});
}

void Connection::CloseAfterSending(double delay) {
    // The empty last entry queues behind all earlier bytes; when Write reaches it, it calls End.
    if (IsOpen()) m_outgoing.push_back({"", Time::RealSinceStart() + delay, true});
}

void Connection::End() {
    if (!IsOpen()) return;
    shutdown(m_handle, SHUT_RDWR);
    // The handle becomes -1 before onEnd is called, so a callback that calls End again returns at
    // once, and onEnd is told only once.
    close(std::exchange(m_handle, -1));
    m_outgoing.clear();
    if (auto tell = std::exchange(onEnd, nullptr)) tell();
}

bool Connection::HasDueBytes() const {
    // Only the front counts: after a Send with delay 5, one with delay 0 still waits its five
    // seconds.
    return !m_outgoing.empty() && IsDue(m_outgoing.front().due);
}

bool Connection::IsSending() const {
    int unsent = 0;
    // SIOCOUTQNSD counts bytes that the kernel has accepted but not yet sent.
    return IsOpen() && (HasDueBytes() || (ioctl(m_handle, SIOCOUTQNSD, &unsent) == 0 && unsent > 0));
}

void Connection::Read() {
    char buffer[65536];
    while (IsOpen()) {
        ssize_t count = recv(m_handle, buffer, sizeof buffer, 0);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
        // Zero means that the other end has finished sending, which ends the connection here too.
        if (count <= 0) return End();
        input.append(buffer, size_t(count));
        if (onInput) onInput();
    }
}

bool Connection::Write() {
    bool hasMoved = false;
    while (HasDueBytes()) {
        Outgoing& next = m_outgoing.front();
        // MSG_NOSIGNAL turns a write to a closed peer into an error instead of a SIGPIPE that
        // would kill the process. If 60 of 100 bytes go out, the entry stays in front and the next
        // send starts at byte 60.
        ssize_t count = send(m_handle, next.bytes.data() + next.sent, next.bytes.size() - next.sent, MSG_NOSIGNAL);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) break;
        hasMoved = true;
        if (count < 0 || next.isLast)
            End();
        else if ((next.sent += size_t(count)) == next.bytes.size())
            m_outgoing.pop_front();
    }
    return hasMoved;
}

Door::Door(const std::string& address, uint16_t port, Greeter greet) : m_greet(std::move(greet)) {
    sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(port)};
    if (inet_pton(AF_INET, address.c_str(), &place.sin_addr) != 1 || ntohl(place.sin_addr.s_addr) >> 24 != 127)
        throw std::invalid_argument(fmt::format("{} is no loopback address", address));
    m_handle = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    int yes = 1;
    setsockopt(m_handle, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    setsockopt(m_handle, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);  // its connections inherit it
    socklen_t size = sizeof place;
    auto* raw = reinterpret_cast<sockaddr*>(&place);
    // getsockname writes the port really bound into place, which matters when port 0 was asked
    // for.
    if (bind(m_handle, raw, size) != 0 || listen(m_handle, SOMAXCONN) != 0 || getsockname(m_handle, raw, &size) != 0) {
        // Kept before close, which may change errno.
        std::string reason = std::strerror(errno);
        close(m_handle);
        throw std::runtime_error(fmt::format("can't listen on {}:{}: {}", address, port, reason));
    }
    m_port = ntohs(place.sin_port);
    Members().doors.push_back(this);
}

Door::~Door() {
    std::erase(Members().doors, this);
    close(m_handle);
}

void Door::Accept() {
    int handle = accept4(m_handle, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (handle < 0) return;
    auto connection = std::make_shared<Connection>(handle);
    Members().connections.push_back(connection);
    Greeter greet = m_greet;  // which may shut this door
    greet(connection, m_port);
}

bool ServerLoop::Turn(double patience, const std::function<void()>& commit) {
    LoopMembers& members = Members();
    bool hasWorked = RunDueTasks();

    // Copies, since handlers open and close both.
    std::erase_if(members.connections, [](const auto& connection) { return !connection->IsOpen(); });
    std::vector<std::shared_ptr<Connection>> connections = members.connections;
    std::vector<Door*> doors = members.doors;
    std::vector<pollfd> events;
    // POLLOUT is asked for only when bytes are due; otherwise an idle, writable connection would
    // wake poll at once.
    for (const auto& connection : connections)
        events.push_back({connection->m_handle, short(POLLIN | (connection->HasDueBytes() ? POLLOUT : 0))});
    for (const Door* door : doors) events.push_back({door->m_handle, POLLIN});
    poll(events.data(), events.size(), hasWorked ? 0 : int(patience * 1000));

    for (size_t i = 0; i < events.size(); ++i) {
        // Being writable is not counted as work here, but errors and hang-ups pass, so that Read
        // meets them.
        if (!(events[i].revents & ~POLLOUT)) continue;
        hasWorked = true;
        if (i < connections.size())
            connections[i]->Read();
        else if (Door* door = doors[i - connections.size()]; std::ranges::count(members.doors, door))
            door->Accept();
    }
    if (hasWorked && commit) commit();
    for (size_t i = 0; i < members.connections.size(); ++i) hasWorked |= members.connections[i]->Write();
    return hasWorked;
}

void ServerLoop::After(double seconds, std::weak_ptr<void> owner, std::function<void()> task) {
    std::erase_if(Members().tasks, [](const auto& entry) { return entry.second.owner.expired(); });
    Members().tasks.emplace(Time::RealSinceStart() + seconds, TimedTask{std::move(owner), std::move(task)});
}

bool ServerLoop::HasServers() {
    return !Members().doors.empty() || !Members().connections.empty() || !Members().tasks.empty();
}

void ServerLoop::Abandon() {
    // Connections held only here are closed by their destructor without the shutdown that End
    // does, which would cut the parent's link as well.
    Members() = {};
}
