/*
 * Carries packets between one non-blocking socket and the two queues. Update reads first and then
 * writes: Receive cuts the byte stream into packets and deciphers them, Write enciphers SendQueue
 * into m_unsent and hands over what the socket takes. Each direction has its own cipher stream,
 * which advances with the bytes, so packets must pass through it once and in wire order.
 */
#include "net/link/net_client.h"

#include "diag/debug.h"
#include "net/link/link_socket.h"
#include "platform/scene/log.h"

namespace {

// The key that both ends start with, sixteen hexadecimal digits.
std::array<uint8_t, 8> InitialLinkKey() {
    std::array<uint8_t, 8> key{};
    uint64_t digits = std::stoull(INITIAL_LINK_KEY, nullptr, 16);
    // The first pair of digits becomes key[0]: 0123456789ABCDEF would give 01, 23 and so on up to
    // EF.
    for (size_t i = 0; i < key.size(); ++i) key[i] = uint8_t(digits >> (56 - 8 * i));
    return key;
}

}  // namespace

NetClient::NetClient() : m_recvARCFour(InitialLinkKey()), m_sendARCFour(InitialLinkKey()) {
    Protocal.RegisterAll();
}
NetClient::~NetClient() = default;

void NetClient::Open(std::unique_ptr<LinkSocket> socket) {
    Close();
    socket->socket.non_blocking(true);
    socket->socket.set_option(asio::ip::tcp::no_delay(true));
    m_socket = std::move(socket);
    // Close leaves these two alone; half a message from the old link would shift every boundary on
    // the new one.
    m_received.clear();
    m_unsent.clear();
    m_state = State::Running;
}

void NetClient::Close() {
    m_socket.reset();
    SendQueue.clear();
    RecvQueue.clear();
}

void NetClient::Update() {
    if (!m_socket || m_state != State::Running) return;
    try {
        Read();
        if (m_state == State::Running) Write();
    } catch (const std::exception& error) {
        Log::Warning("The link fails: {}", error.what());
        m_state = State::Failed;
    }
}

void NetClient::EndByPeer(const std::string& reason) {
    DEBUG::Log("The server is gone: " + reason);
    m_state = State::EndedByPeer;
}

void NetClient::Read() {
    std::array<uint8_t, 8192> buffer;
    while (true) {
        std::error_code error;
        size_t count = m_socket->socket.read_some(asio::buffer(buffer), error);
        if (error == asio::error::would_block) return;
        if (error) return EndByPeer(error.message());
        Receive({buffer.data(), count});
    }
}

void NetClient::Receive(std::span<const uint8_t> bytes) {
    m_received.insert(m_received.end(), bytes.begin(), bytes.end());
    std::span<const uint8_t> rest = m_received;
    while (rest.size() >= Packet::HeadSize) {
        uint16_t size, type;
        std::memcpy(&size, rest.data(), sizeof size);
        std::memcpy(&type, rest.data() + sizeof size, sizeof type);
        // Checked before deciphering, because a half message deciphered now and again later would
        // put the stream out of step.
        if (rest.size() < size_t(size) + Packet::HeadSize) break;

        Packet packet;
        packet.SetType(PacketType(type));
        packet.Write(rest.subspan(Packet::HeadSize, size));
        if (const ProtocalInfo* info = Protocal[packet.Type()])
            Secure::Decryption(info->SecureLevel, packet, m_recvARCFour);
        packet.Refresh();
        RecvQueue.push_back(std::move(packet));
        rest = rest.subspan(size_t(size) + Packet::HeadSize);
    }
    // rest points into m_received, so the bytes go only after the loop: of 25 with 5 left over,
    // the first 20.
    m_received.erase(m_received.begin(), m_received.end() - ptrdiff_t(rest.size()));
}

void NetClient::Write() {
    for (Packet& packet : SendQueue) {
        if (const ProtocalInfo* info = Protocal[packet.Type()])
            Secure::Encryption(info->SecureLevel, packet, m_sendARCFour);
        std::span<const uint8_t> bytes = packet.GetPacketBytes();
        // Kept in enciphered form, so that a partial write resumes with the same bytes: if the
        // socket takes 600 of 1000 and then blocks, 400 wait for the next frame.
        m_unsent.insert(m_unsent.end(), bytes.begin(), bytes.end());
    }
    SendQueue.clear();

    std::error_code error;
    while (!m_unsent.empty() && !error) {
        size_t count = m_socket->socket.write_some(asio::buffer(m_unsent), error);
        m_unsent.erase(m_unsent.begin(), m_unsent.begin() + ptrdiff_t(count));
    }
    // A server that takes nothing more may still have said something: reading finds out that it is gone.
    if (error && error != asio::error::would_block) m_unsent.clear();
}

// Counts for packets cut or enciphered from now on: those still in SendQueue go out under the new
// key, bytes already in m_unsent under the old.
void NetClient::ARCFourInit() {
    uint8_t key[8];
    int64_t agreed = SecureKey.Key();
    std::memcpy(key, &agreed, sizeof key);
    m_recvARCFour.Init(key);
    m_sendARCFour.Init(key);
}
