/*
 * Accepts connections, cuts their bytes into frames and runs a script's handler for each message.
 * What comes in is deciphered, remembered, shown to the watcher and then handled; what goes out is
 * enciphered, framed and, if a trouble is set, spoiled on the way. All sessions share one
 * LocalServerCore, which holds the script, the open doors, the trouble and the list that keeps the
 * sessions alive.
 */
#include "server/link/local_server.h"

#include "platform/scene/log.h"
#include "server/link/server_loop.h"

namespace {

class FramedSession;

// Address and port stay when the door is gone, so that Misbehave can open the same place again.
struct ServerPlace {
    std::string address;
    uint16_t port;
    std::unique_ptr<Door> door;  // none while the server refuses
};

struct ReceivedMessage {
    uint16_t type;
    std::vector<uint8_t> body;
};

// Enough for any test, and no leak in a server that runs all day.
constexpr size_t MOST_REMEMBERED = 10'000;
constexpr size_t FRAME_HEAD = 4;

}  // namespace

// Sessions and doors refer to the core directly, so it must stay at one address and outlive them.
struct LocalServerCore {
    std::map<uint16_t, LocalServer::Handler> handlers;
    std::function<void(ServerSession&, uint16_t, BodyReader)> otherHandler;
    std::function<void(uint16_t, BodyReader)> watcher;
    LocalServer::SessionHandler connectHandler, closeHandler;
    LocalServer::Transform decipher, encipher;
    std::vector<ServerPlace> places;
    std::vector<std::shared_ptr<FramedSession>> sessions;
    std::deque<ReceivedMessage> received;
    Trouble trouble = Trouble::None;
    double delay = 0;

    void Open(ServerPlace& place);
};

namespace {

class FramedSession final : public ServerSession, public std::enable_shared_from_this<FramedSession> {
public:
    FramedSession(LocalServerCore& core, std::shared_ptr<Connection> connection, std::string address, uint16_t port)
        : m_core(core), m_connection(std::move(connection)), m_address(std::move(address)), m_port(port) {}

    void Begin() {
        // The callbacks hold a bare pointer, as a shared one would form a cycle with the
        // connection. The temporary shared pointer keeps the session alive until the call returns,
        // even when Ended takes it off the list.
        m_connection->onInput = [this] { shared_from_this()->TakeMessages(); };
        m_connection->onEnd = [this] { shared_from_this()->Ended(); };
        if (m_core.connectHandler) Guard([this] { m_core.connectHandler(*this); });
    }
    void End() { m_connection->End(); }

    void Send(uint16_t type, std::span<const uint8_t> body) override {
        if (m_core.trouble == Trouble::Silent) return;
        // Cut before enciphering, so the shorter body still deciphers: of 5 bytes, 3 are left and
        // the frame says 3.
        if (m_core.trouble == Trouble::CutShort) body = body.first((body.size() + 1) / 2);
        // Framed separately from the second copy, because each pass through the cipher moves the
        // stream on and the client deciphers both.
        if (m_core.trouble == Trouble::Repeat) SendRaw(Frame(type, body));
        std::vector<uint8_t> bytes = Frame(type, body);
        if (m_core.trouble == Trouble::Garbage)
            for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = uint8_t(0xF7 - i * 89);
        if (m_core.trouble != Trouble::CloseMidMessage) return SendRaw(bytes);
        // Reset first, so that only one answer is broken off. A frame of 10 bytes is cut to 7, the
        // head and half of the body; one without a body is cut to 2, half of the head.
        m_core.trouble = Trouble::None;
        bytes.resize(bytes.size() > FRAME_HEAD ? (FRAME_HEAD + bytes.size()) / 2 : FRAME_HEAD / 2);
        SendRaw(bytes);
        Close();
    }
    void SendRaw(std::span<const uint8_t> data) override {
        if (m_core.trouble != Trouble::Silent) m_connection->Send({data.begin(), data.end()}, Delay());
    }
    void Close() override { m_connection->CloseAfterSending(Delay()); }
    void After(double seconds, std::function<void(ServerSession&)> task) override {
        ServerLoop::After(seconds, weak_from_this(), [this, task] { Guard([&] { task(*this); }); });
    }
    const std::string& Address() const override { return m_address; }
    uint16_t Port() const override { return m_port; }

private:
    double Delay() const { return m_core.trouble == Trouble::Delay ? m_core.delay : 0; }

    std::vector<uint8_t> Frame(uint16_t type, std::span<const uint8_t> body) {
        std::vector<uint8_t> content(body.begin(), body.end());
        if (m_core.encipher) m_core.encipher(*this, type, content);
        // Measured after enciphering, which may lengthen the body. The length field has two bytes,
        // so 65535 is the most it can tell.
        if (content.size() > 0xFFFF) throw std::length_error("a message of the local server is too long");
        return BodyWriter().U16(uint16_t(content.size())).U16(type).Raw(content).Bytes();
    }

    // Handles every complete frame and leaves an unfinished one for the next input. If 15 bytes
    // hold a frame of 10 and the first 5 of another, the 10 are erased and the 5 stay.
    void TakeMessages() {
        std::string& input = m_connection->input;
        BodyReader rest({reinterpret_cast<const uint8_t*>(input.data()), input.size()});
        while (m_connection->IsOpen() && rest.Left() >= FRAME_HEAD) {
            // Reads on a copy, so that stopping at an unfinished frame leaves the rest at its
            // head.
            BodyReader frame = rest;
            uint16_t size = frame.U16(), type = frame.U16();
            if (frame.Left() < size) break;
            std::span<const uint8_t> body = frame.Raw(size);
            Guard([&] { Handle(type, {body.begin(), body.end()}); });
            rest = frame;
        }
        input.erase(0, input.size() - rest.Left());
    }

    // The readers only look into this body, so a handler must copy what it needs after it returns.
    void Handle(uint16_t type, std::vector<uint8_t> body) {
        if (m_core.decipher) m_core.decipher(*this, type, body);
        m_core.received.push_back({type, body});
        if (m_core.received.size() > MOST_REMEMBERED) m_core.received.pop_front();
        if (m_core.watcher) m_core.watcher(type, BodyReader(body));
        auto handler = m_core.handlers.find(type);
        if (handler != m_core.handlers.end()) {
            LocalServer::Handler call = handler->second;  // which may replace itself
            call(*this, BodyReader(body));
        } else if (m_core.otherHandler) {
            m_core.otherHandler(*this, type, BodyReader(body));
        } else {
            Log::Warning("the local server has no answer to message {} ({} bytes)", type, body.size());
        }
    }

    // A script that fails ends its connection, so that the client does not wait for ever.
    void Guard(const std::function<void()>& task) {
        try {
            task();
        } catch (const std::exception& error) {
            Log::Error("the local server's script failed: {}", error.what());
            End();
        }
    }

    void Ended() {
        // Off the list before the close handler runs, so that SessionCount and SendAll no longer
        // include it.
        std::erase(m_core.sessions, shared_from_this());
        if (m_core.closeHandler) Guard([this] { m_core.closeHandler(*this); });
    }

    LocalServerCore& m_core;
    std::shared_ptr<Connection> m_connection;
    std::string m_address;
    uint16_t m_port;
};

}  // namespace

void LocalServerCore::Open(ServerPlace& place) {
    // Captures the address by value and not the place, which Listen moves into its list after
    // opening.
    auto greet = [this, address = place.address](std::shared_ptr<Connection> link, uint16_t port) {
        auto session = std::make_shared<FramedSession>(*this, std::move(link), address, port);
        // Listed before Begin, so that a connect handler already finds the session among the
        // others.
        sessions.push_back(session);
        session->Begin();
    };
    place.door = std::make_unique<Door>(place.address, place.port, greet);
    // Port 0 becomes the port really taken, and a later reopening asks for that one.
    place.port = place.door->Port();
}

LocalServer::LocalServer() : m_core(std::make_unique<LocalServerCore>()) {}

LocalServer::~LocalServer() {
    // Ending the connections must not call back into a script whose server is being destroyed.
    m_core->closeHandler = nullptr;
    DropAll();
}

uint16_t LocalServer::Listen(const std::string& address, uint16_t port) {
    ServerPlace place{address, port};
    m_core->Open(place);
    return m_core->places.emplace_back(std::move(place)).port;
}

// Throws std::out_of_range before the first Listen.
uint16_t LocalServer::Port() const {
    return m_core->places.at(0).port;
}

void LocalServer::On(uint16_t type, Handler handler) {
    m_core->handlers[type] = std::move(handler);
}

void LocalServer::OnOther(std::function<void(ServerSession&, uint16_t, BodyReader)> handler) {
    m_core->otherHandler = std::move(handler);
}

void LocalServer::Watch(std::function<void(uint16_t, BodyReader)> watcher) {
    m_core->watcher = std::move(watcher);
}

void LocalServer::OnConnect(SessionHandler handler) {
    m_core->connectHandler = std::move(handler);
}

void LocalServer::OnClose(SessionHandler handler) {
    m_core->closeHandler = std::move(handler);
}

void LocalServer::SetCipher(Transform decipher, Transform encipher) {
    m_core->decipher = std::move(decipher);
    m_core->encipher = std::move(encipher);
}

void LocalServer::SendAll(uint16_t type, std::span<const uint8_t> body) {
    // Each session enciphers its own copy with its own stream. CloseMidMessage strikes just the
    // first session, since Send resets it.
    ForEach([&](ServerSession& session) { session.Send(type, body); });
}

void LocalServer::ForEach(const SessionHandler& task) {
    // A copy: the task may end connections.
    for (const auto& session : std::vector(m_core->sessions)) task(*session);
}

size_t LocalServer::SessionCount() const {
    return m_core->sessions.size();
}

void LocalServer::Misbehave(Trouble trouble, double seconds) {
    m_core->trouble = trouble;
    m_core->delay = seconds;
    for (ServerPlace& place : m_core->places) {
        if (trouble == Trouble::Refuse)
            place.door.reset();
        else if (!place.door)
            m_core->Open(place);
    }
    // After the doors are gone, so that a client that reconnects at once is not let in.
    if (trouble == Trouble::Refuse) DropAll();
}

Trouble LocalServer::CurrentTrouble() const {
    return m_core->trouble;
}

void LocalServer::DropAll() {
    // Walks over a copy, since a session that ends erases itself from the list.
    for (const auto& session : std::vector(m_core->sessions)) session->End();
}

// Searches what is still remembered: once 10,000 messages of all types are exceeded, the oldest
// are gone.
std::vector<std::vector<uint8_t>> LocalServer::Received(uint16_t type) const {
    std::vector<std::vector<uint8_t>> bodies;
    for (const ReceivedMessage& message : m_core->received)
        if (message.type == type) bodies.push_back(message.body);
    return bodies;
}

void LocalServer::Forget() {
    m_core->received.clear();
}
