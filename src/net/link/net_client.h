#pragma once
#include "net/link/packet.h"
#include "net/link/protocal.h"
#include "net/link/secure.h"
#include "net/link/secure_key.h"

struct LinkSocket;

// The one connection to a server, a master, login or game server at a time. Each frame it takes in what has arrived,
// cut into messages, and writes what waits to go out; neither ever waits for the network.
class NetClient {
public:
    NetClient();
    ~NetClient();

    // Takes over a connected socket in place of the current one.
    void Open(std::unique_ptr<LinkSocket> socket);
    // Drops both queues too. The cipher streams run on into the next connection, as the servers' do.
    void Close();

    // A link whose server is gone counts as connected until everything that it sent has been dispatched.
    bool IsConnected() const { return m_socket != nullptr; }
    enum class State { Running, EndedByPeer, Failed };
    State GetState() const { return m_state; }

    void Update();
    // Cuts bytes off the wire into deciphered messages in RecvQueue.
    void Receive(std::span<const uint8_t> bytes);

    // Keys both streams with the agreed key.
    void ARCFourInit();

    std::deque<Packet> SendQueue;
    std::deque<Packet> RecvQueue;
    ::Protocal Protocal;
    ::SecureKey SecureKey;

private:
    void Read();
    void Write();
    void EndByPeer(const std::string& reason);

    std::unique_ptr<LinkSocket> m_socket;
    State m_state = State::Running;
    std::vector<uint8_t> m_received;  // the start of a message whose rest is still to come
    std::vector<uint8_t> m_unsent;
    ARCFour m_recvARCFour;
    ARCFour m_sendARCFour;
};
