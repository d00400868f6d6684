/*
 * Runs a scripted TCP server whose sockets and state live on one server thread. The public methods
 * hand their work to that thread with `ServerThread::Run`, so they need no locks against the
 * handlers. A door accepts a connection, which becomes a session; the session reads a message,
 * deciphers and records it, calls the handler for its type and reads the next. Answers are
 * enciphered, framed and queued, then written one after another. The core holds the trouble to
 * simulate, which the sending and accepting code looks at. `End` is where a session stops,
 * whatever the cause.
 */
#include "support/local_server.h"

#include <asio.hpp>

#include "platform/scene/log.h"

using Tcp = asio::ip::tcp;

namespace {

using ServerTime = std::chrono::steady_clock;

struct SocketSession;

// Address and port outlive the acceptor, so that a door closed by `Refuse` can open again at the
// same place.
struct ServerDoor {
    std::string address;
    uint16_t port;
    std::unique_ptr<Tcp::acceptor> acceptor;
};

// The flag lets `WaitFor` hand out a message once while `Received` still lists it.
struct ReceivedMessage {
    uint16_t type;
    std::vector<uint8_t> body;
    bool isWaitedFor = false;
};

// Enough for any test, and no leak in a server that runs all day.
constexpr size_t g_mostRemembered = 10'000;

}  // namespace

// Outlives its server as long as a started read or write refers to it; `isOver` then keeps the handlers from running.
struct LocalServerCore : std::enable_shared_from_this<LocalServerCore> {
    std::map<uint16_t, LocalServer::Handler> handlers;
    std::function<void(ServerSession&, uint16_t, BodyReader)> otherHandler;
    LocalServer::SessionHandler connectHandler, closeHandler;
    LocalServer::Transform decipher, encipher;
    std::vector<ServerDoor> doors;
    // Sessions and the core own each other; `End` takes the session out of this list and so breaks
    // the circle.
    std::vector<std::shared_ptr<SocketSession>> sessions;
    std::deque<ReceivedMessage> received;
    Trouble trouble = Trouble::None;
    double delay = 0;
    bool isOver = false;

    void Open(ServerDoor& door);
    void Accept(Tcp::acceptor& acceptor, const std::string& address, uint16_t port);
    void CloseAll();
};

namespace {

struct OutgoingBytes {
    std::vector<uint8_t> data;
    ServerTime::time_point due;
    bool isLast = false;
};

struct SocketSession final : ServerSession, std::enable_shared_from_this<SocketSession> {
    SocketSession(std::shared_ptr<LocalServerCore> server, Tcp::socket connection, std::string address, uint16_t port)
        : core(std::move(server)),
          socket(std::move(connection)),
          timer(socket.get_executor()),
          ownAddress(std::move(address)),
          ownPort(port) {}

    void Send(uint16_t type, std::span<const uint8_t> body) override {
        if (!isOpen || core->trouble == Trouble::Silent) return;
        std::vector<uint8_t> content(body.begin(), body.end());
        if (core->encipher) core->encipher(*this, type, content);
        // Checked after the cipher, which may change the length; the frame has two bytes for it,
        // so 65535 is the most.
        if (content.size() > 0xFFFF) throw std::length_error("a message of the local server is too long");
        BodyWriter frame;
        frame.U16(uint16_t(content.size())).U16(type).Raw(content);
        std::vector<uint8_t> bytes = frame.Bytes();
        if (core->trouble == Trouble::CloseMidMessage) {
            // The cut falls before the frame is complete: a body of 10 leaves 4 + 5 = 9 of 14
            // bytes, and an empty body leaves 2 of the 4 header bytes. The trouble then ends, so
            // just one message is hit.
            bytes.resize(bytes.size() > 4 ? 4 + content.size() / 2 : 2);
            core->trouble = Trouble::None;
            Queue(std::move(bytes), true);
            return;
        }
        // The noise keeps the length of the frame but covers its header too. It is the same each
        // time: 247, 158, 69, 236 and so on, modulo 256.
        if (core->trouble == Trouble::Garbage)
            for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = uint8_t(0xF7 - i * 89);
        Queue(std::move(bytes), false);
    }

    void SendRaw(std::span<const uint8_t> data) override {
        if (isOpen && core->trouble != Trouble::Silent) Queue({data.begin(), data.end()}, false);
    }

    void Close() override {
        // An empty last entry waits its turn in the queue, so earlier answers still go out before
        // `End`.
        if (isOpen) Queue({}, true);
    }

    void After(double seconds, std::function<void(ServerSession&)> task) override {
        ServerThread::After(seconds, [self = weak_from_this(), task = std::move(task)] {
            std::shared_ptr<SocketSession> session = self.lock();
            if (session && session->isOpen) session->Guard([&] { task(*session); });
        });
    }

    const std::string& Address() const override { return ownAddress; }
    uint16_t Port() const override { return ownPort; }

    void Queue(std::vector<uint8_t> data, bool isLast) {
        double wait = core->trouble == Trouble::Delay ? core->delay : 0;
        outgoing.push_back(
            {std::move(data), ServerTime::now() + std::chrono::microseconds(int64_t(wait * 1e6)), isLast});
        // An entry stays in the queue until its write has finished, so a size of one means that
        // nothing else is under way. With more, the running write or timer comes to the new entry
        // by itself; a second write at once could mix the bytes.
        if (outgoing.size() == 1) WriteNext();
    }

    void WriteNext() {
        if (!isOpen || outgoing.empty()) return;
        if (outgoing.front().due > ServerTime::now()) {
            timer.expires_at(outgoing.front().due);
            timer.async_wait([self = shared_from_this()](std::error_code error) {
                if (!error) self->WriteNext();
            });
            return;
        }
        // The buffer points into the front entry, so that entry is removed in the handler and not
        // here. Adding to the end of a deque leaves it in place.
        asio::async_write(socket, asio::buffer(outgoing.front().data),
                          [self = shared_from_this()](std::error_code error, size_t) {
                              if (!self->isOpen) return;
                              bool isLast = self->outgoing.front().isLast;
                              self->outgoing.pop_front();
                              error || isLast ? self->End() : self->WriteNext();
                          });
    }

    void ReadNext() {
        asio::async_read(socket, asio::buffer(head), [self = shared_from_this()](std::error_code error, size_t) {
            if (!self->isOpen) return;
            if (error) return self->End();
            // `head` holds the body length and the type, four bytes in all. A length of 0 makes an
            // empty read that completes without waiting for data.
            self->body.resize(self->head[0]);
            asio::async_read(self->socket, asio::buffer(self->body), [self](std::error_code error, size_t) {
                if (!self->isOpen) return;
                if (error) return self->End();
                self->Guard([&] { self->Handle(self->head[1]); });
                // The next read starts after the handler has returned, because it reuses `body`.
                if (self->isOpen) self->ReadNext();
            });
        });
    }

    void Handle(uint16_t type) {
        if (core->decipher) core->decipher(*this, type, body);
        core->received.push_back({type, body});
        if (core->received.size() > g_mostRemembered) core->received.pop_front();
        auto handler = core->handlers.find(type);
        if (handler != core->handlers.end()) {
            // The handler may replace itself.
            LocalServer::Handler call = handler->second;
            call(*this, BodyReader(body));
        } else if (core->otherHandler) {
            core->otherHandler(*this, type, BodyReader(body));
        } else {
            Log::Warning("the local server has no answer to message {} ({} bytes)", type, body.size());
        }
    }

    // A script that fails ends its connection, so that the client does not wait for ever.
    template <class Task>
    void Guard(Task task) {
        try {
            task();
        } catch (const std::exception& error) {
            Log::Error("the local server's script failed: {}", error.what());
            End();
        }
    }

    void End() {
        // Later calls do nothing, so a read and a write that both fail, or a close handler that
        // throws, end the session once.
        if (!std::exchange(isOpen, false)) return;
        // Erasing from the list may drop the last other reference, and the members are still
        // needed below.
        auto self = shared_from_this();
        std::erase(core->sessions, self);
        std::error_code ignored;
        socket.shutdown(Tcp::socket::shutdown_both, ignored);
        socket.close(ignored);
        timer.cancel();
        if (core->closeHandler && !core->isOver) Guard([&] { core->closeHandler(*this); });
    }

    std::shared_ptr<LocalServerCore> core;
    Tcp::socket socket;
    asio::steady_timer timer;
    std::string ownAddress;
    uint16_t ownPort;
    bool isOpen = true;
    std::array<uint16_t, 2> head{};
    std::vector<uint8_t> body;
    std::deque<OutgoingBytes> outgoing;
};

}  // namespace

void LocalServerCore::Open(ServerDoor& door) {
    Tcp::endpoint place(asio::ip::make_address(door.address), door.port);
    // `true` asks for address reuse, so that a door can be bound again soon after its old
    // connections were closed.
    door.acceptor = std::make_unique<Tcp::acceptor>(ServerThread::Context(), place, true);
    // Port 0 is replaced by the port actually taken, so a reopened door keeps it.
    door.port = door.acceptor->local_endpoint().port();
    Accept(*door.acceptor, door.address, door.port);
}

void LocalServerCore::Accept(Tcp::acceptor& acceptor, const std::string& address, uint16_t port) {
    // The address and port are copied, since the door may move when the list of doors grows. The
    // acceptor is on the heap and stays where it is, so a reference will do.
    acceptor.async_accept(
        [self = shared_from_this(), &acceptor, address, port](std::error_code error, Tcp::socket socket) {
            // A closed acceptor may be gone by now.
            if (error == asio::error::operation_aborted || self->isOver || self->trouble == Trouble::Refuse) return;
            if (!error) {
                socket.set_option(Tcp::no_delay(true));
                auto session = std::make_shared<SocketSession>(self, std::move(socket), address, port);
                self->sessions.push_back(session);
                if (self->connectHandler) session->Guard([&] { self->connectHandler(*session); });
                if (session->isOpen) session->ReadNext();
            }
            self->Accept(acceptor, address, port);
        });
}

// `End` removes sessions from the list, and a close handler may end others, so this takes the last
// one until none is left; the copy keeps it alive meanwhile.
void LocalServerCore::CloseAll() {
    for (ServerDoor& door : doors) door.acceptor.reset();
    while (!sessions.empty()) std::shared_ptr(sessions.back())->End();
}

LocalServer::LocalServer() : m_core(std::make_shared<LocalServerCore>()) {}

LocalServer::~LocalServer() {
    ServerThread::Run([&] {
        // Set first, or `CloseAll` would still run the close handler.
        m_core->isOver = true;
        m_core->CloseAll();
    });
}

uint16_t LocalServer::Listen(const std::string& address, uint16_t port) {
    ServerThread::Run([&] {
        ServerDoor door{address, port, nullptr};
        m_core->Open(door);
        port = door.port;
        m_core->doors.push_back(std::move(door));
    });
    return port;
}

uint16_t LocalServer::Port() const {
    uint16_t port = 0;
    ServerThread::Run([&] { port = m_core->doors.at(0).port; });
    return port;
}

void LocalServer::On(uint16_t type, Handler handler) {
    ServerThread::Run([&] { m_core->handlers[type] = std::move(handler); });
}

void LocalServer::OnOther(std::function<void(ServerSession&, uint16_t, BodyReader)> handler) {
    ServerThread::Run([&] { m_core->otherHandler = std::move(handler); });
}

void LocalServer::OnConnect(SessionHandler handler) {
    ServerThread::Run([&] { m_core->connectHandler = std::move(handler); });
}

void LocalServer::OnClose(SessionHandler handler) {
    ServerThread::Run([&] { m_core->closeHandler = std::move(handler); });
}

void LocalServer::SetCipher(Transform decipher, Transform encipher) {
    ServerThread::Run([&] {
        m_core->decipher = std::move(decipher);
        m_core->encipher = std::move(encipher);
    });
}

void LocalServer::SendAll(uint16_t type, std::span<const uint8_t> body) {
    ForEach([&](ServerSession& session) { session.Send(type, body); });
}

void LocalServer::ForEach(const SessionHandler& task) {
    ServerThread::Run([&] {
        // The task may end connections.
        std::vector<std::shared_ptr<SocketSession>> sessions = m_core->sessions;
        for (const auto& session : sessions) task(*session);
    });
}

size_t LocalServer::SessionCount() const {
    size_t count = 0;
    ServerThread::Run([&] { count = m_core->sessions.size(); });
    return count;
}

void LocalServer::Misbehave(Trouble trouble, double seconds) {
    ServerThread::Run([&] {
        Trouble before = std::exchange(m_core->trouble, trouble);
        m_core->delay = seconds;
        if (trouble == Trouble::Refuse) m_core->CloseAll();
        // Just leaving `Refuse` reopens the doors; between two other troubles they are still open
        // and hold their ports.
        if (before == Trouble::Refuse && trouble != Trouble::Refuse)
            for (ServerDoor& door : m_core->doors) m_core->Open(door);
    });
}

std::vector<std::vector<uint8_t>> LocalServer::Received(uint16_t type) const {
    std::vector<std::vector<uint8_t>> bodies;
    ServerThread::Run([&] {
        for (const ReceivedMessage& message : m_core->received)
            if (message.type == type) bodies.push_back(message.body);
    });
    return bodies;
}

std::optional<std::vector<uint8_t>> LocalServer::WaitFor(uint16_t type, double seconds) {
    std::optional<std::vector<uint8_t>> body;
    auto end = ServerTime::now() + std::chrono::microseconds(int64_t(seconds * 1e6));
    while (true) {
        ServerThread::Run([&] {
            for (ReceivedMessage& message : m_core->received) {
                if (message.type != type || message.isWaitedFor) continue;
                message.isWaitedFor = true;
                body = message.body;
                return;
            }
        });
        // The look comes before the check of the time, so even 0 seconds finds a message already
        // there. The sleep is outside `Run`, which leaves the server thread free to receive.
        if (body || ServerTime::now() >= end) return body;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

void LocalServer::Forget() {
    // Messages that nobody has waited for yet go too, so a later `WaitFor` can't find them.
    ServerThread::Run([&] { m_core->received.clear(); });
}
