#pragma once

#include <any>
#include <typeindex>

#include "server/link/message_body.h"

// A server on this computer that speaks the game's framing: a body length and a message type of two bytes each, then
// the body. It answers by a script of handlers, one for each message type. They run in ServerLoop::Turn.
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
    // Later, unless the connection has ended by then.
    virtual void After(double seconds, std::function<void(ServerSession&)> task) = 0;
    // The address and port of this server that the client chose.
    virtual const std::string& Address() const = 0;
    virtual uint16_t Port() const = 0;

    // What the script remembers of this connection: one value of each type, made on first use.
    template <class Value>
    Value& Data() {
        std::any& place = m_data[typeid(Value)];
        if (!place.has_value()) place.emplace<Value>();
        return *std::any_cast<Value>(&place);
    }

private:
    std::map<std::type_index, std::any> m_data;
};

enum class Trouble {
    None,
    Silent,           // takes every message and answers none
    Refuse,           // ends all connections and refuses new ones
    CloseMidMessage,  // ends the connection in the middle of the next answer
    CutShort,         // leaves off the second half of each answer, and frames the rest as if it were all
    Garbage,          // sends noise in place of each answer
    Delay,            // answers late
    Repeat,           // sends every message twice
    Deny,             // says no to every request that has such an answer: see Family::MayRefuse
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
    // Hears every message before its handler does: a test can note their order, or pick one for its trouble.
    void Watch(std::function<void(uint16_t type, BodyReader)> watcher);
    void OnConnect(SessionHandler handler);
    void OnClose(SessionHandler handler);
    void SetCipher(Transform decipher, Transform encipher);

    // To every connected client.
    void SendAll(uint16_t type, std::span<const uint8_t> body = {});
    void ForEach(const SessionHandler& task);
    size_t SessionCount() const;

    // `seconds` is the length of a delay. Lasts until the next call.
    void Misbehave(Trouble trouble, double seconds = 0);
    Trouble CurrentTrouble() const;
    void DropAll();  // ends every connection at once

    // The deciphered bodies of this type since the start or the last Forget, oldest first.
    std::vector<std::vector<uint8_t>> Received(uint16_t type) const;
    void Forget();

private:
    std::unique_ptr<LocalServerCore> m_core;
};
