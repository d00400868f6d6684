#pragma once

#include <any>
#include <typeinfo>

#include "support/message_body.h"
#include "support/server_thread.h"

// A server on this computer that speaks the game's framing: a body length and a message type of two bytes each, then
// the body. It answers by a script of handlers, one for each message type. Handlers run on the server thread; test code
// that looks at what they share does it through ServerThread::Run.
//
//     LocalServer server;
//     server.On(343, [](ServerSession& session, BodyReader body) { session.Send(344, BodyWriter().I32(2024)); });
//     client.Connect("127.0.0.1", server.Listen("127.0.0.1"));

class LocalServer;
struct LocalServerCore;

// One connection of a client.
class ServerSession {
public:
    virtual ~ServerSession() = default;

    virtual void Send(uint16_t type, std::span<const uint8_t> body = {}) = 0;
    // Bytes without a frame or cipher, for servers that acknowledge in another way.
    virtual void SendRaw(std::span<const uint8_t> data) = 0;
    // After what was sent before has gone out.
    virtual void Close() = 0;
    // Later on the server thread, unless the connection has ended by then.
    virtual void After(double seconds, std::function<void(ServerSession&)> task) = 0;
    // The address and port of this server that the client chose.
    virtual const std::string& Address() const = 0;
    virtual uint16_t Port() const = 0;

    // What the script remembers of this connection: one value of each type, made on first use.
    template <class Value>
    Value& Data() {
        std::any& place = m_data[&typeid(Value)];
        if (!place.has_value()) place.emplace<Value>();
        return *std::any_cast<Value>(&place);
    }

private:
    std::map<const std::type_info*, std::any> m_data;
};

enum class Trouble {
    None,
    Silent,           // takes every message and answers none
    Refuse,           // ends all connections and refuses new ones
    CloseMidMessage,  // ends the connection in the middle of the next answer
    Garbage,          // sends noise in place of each answer
    Delay,            // answers late
};

class LocalServer {
public:
    using Handler = std::function<void(ServerSession&, BodyReader)>;
    using SessionHandler = std::function<void(ServerSession&)>;
    // Changes a message's body in place, on its way in or out.
    using Transform = std::function<void(ServerSession&, uint16_t type, std::vector<uint8_t>& body)>;

    LocalServer();
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    // Also several addresses and ports, one call each. Port 0 takes a free one; the answer is the port taken.
    uint16_t Listen(const std::string& address, uint16_t port = 0);
    // The port of the first Listen.
    uint16_t Port() const;

    void On(uint16_t type, Handler handler);
    // For the types that have no handler of their own.
    void OnOther(std::function<void(ServerSession&, uint16_t type, BodyReader)> handler);
    void OnConnect(SessionHandler handler);
    void OnClose(SessionHandler handler);
    void SetCipher(Transform decipher, Transform encipher);

    // To every connected client.
    void SendAll(uint16_t type, std::span<const uint8_t> body = {});
    void ForEach(const SessionHandler& task);
    size_t SessionCount() const;

    // `seconds` is the length of a delay. Lasts until the next call.
    void Misbehave(Trouble trouble, double seconds = 0);

    // The deciphered bodies of this type since the start or the last Forget, oldest first.
    std::vector<std::vector<uint8_t>> Received(uint16_t type) const;
    // Waits for a message of this type that was not waited for before; none when the time is over. Only for clients
    // that send without being pumped by the caller.
    std::optional<std::vector<uint8_t>> WaitFor(uint16_t type, double seconds = 5);
    void Forget();

private:
    std::shared_ptr<LocalServerCore> m_core;
};
