/*
 * Carries a report to the server over asio without blocking. The handlers run when the shared
 * context is polled before a frame, while deadlines and the step from connected to started depend
 * on the owner's calls of CurrentState. After that the acknowledgements drive it: each one makes
 * Acknowledged send the next piece or the end, or finish. The handlers hold the Exchange by
 * shared_ptr, so it can outlive its LogTcpClient, and isClosed makes late handlers do nothing.
 */
#include "diag/log_tcp_client.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>

#include "app/version.h"
#include "core/time/time_manager.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

std::string LogTcpClient::sNetIP = LOG_SERVER_ADDRESS;

// All exchanges run here, a little in each frame.
static asio::io_context& UploadContext() {
    static asio::io_context& context = *new asio::io_context;  // outlives every client
    static bool isJoined = (Engine::Join(Engine::Phase::BeforeFrame,
                                         [] {
                                             // poll leaves the context stopped once it runs out of
                                             // work, and a stopped context runs no handlers until
                                             // it is restarted.
                                             context.restart();
                                             context.poll();
                                         }),
                            true);
    (void)isJoined;
    return context;
}

struct LogTcpClient::Exchange : std::enable_shared_from_this<Exchange> {
    asio::ip::tcp::socket socket{UploadContext()};
    double deadline = 0;
    const char* lateness = nullptr;  // what has gone wrong at the deadline; none without one
    NetworkState state = NetworkState::None;
    bool isConnected = false, isClosed = false;
    uint32_t uid = 0;
    std::string data;
    size_t sent = 0;
    std::string error;
    std::vector<uint8_t> frame;
    std::array<uint8_t, 4> acknowledgement{};

    void Connect();
    void Start();
    void Acknowledged();
    void Close();
    void Fail(const std::string& reason);

private:
    void Limit(int seconds, const char* reason);
    void Send(NetworkState next, std::span<const uint8_t> body);
    void SendStart();
    void SendData();
};

static void AppendNumber(std::vector<uint8_t>& bytes, uint32_t value, int width) {
    // Lowest byte first: 4102 in two bytes becomes 6, 16. The width may be 4 at most, as a wider
    // shift is undefined.
    for (int i = 0; i < width; ++i) bytes.push_back(uint8_t(value >> 8 * i));
}

void LogTcpClient::Exchange::Connect() {
    std::error_code failure;
    auto address = asio::ip::make_address(sNetIP, failure);
    if (failure) return Fail(fmt::format("{} is no address", sNetIP));
    Limit(3, "the server can't be reached");
    socket.async_connect({address, uint16_t(PORT_NUM)}, [self = shared_from_this()](std::error_code failed) {
        if (self->isClosed) return;
        if (failed) return self->Fail(failed.message());
        // The connect limit ends here, so that an owner who looks late doesn't fail a connection
        // that stands.
        self->lateness = nullptr;
        self->isConnected = true;
    });
}

void LogTcpClient::Exchange::Fail(const std::string& reason) {
    // Closing aborts pending operations, whose handlers then arrive here with an error. This test
    // keeps the first reason, and keeps Complete from becoming an Error when the last deadline
    // passes.
    if (isClosed) return;
    error = reason;
    state = NetworkState::Error;
    m_isEnabled = false;
    Close();
    Log::Info("A report can't be sent, and none will be in this run: {}", reason);
}

void LogTcpClient::Exchange::Close() {
    if (std::exchange(isClosed, true)) return;
    std::error_code ignored;
    socket.close(ignored);
}

void LogTcpClient::Exchange::Limit(int seconds, const char* reason) {
    deadline = Time::RealSinceStart() + seconds;
    lateness = reason;
}

// Each message travels behind its length and a 1.
void LogTcpClient::Exchange::Send(NetworkState next, std::span<const uint8_t> body) {
    state = next;
    frame.clear();
    AppendNumber(frame, uint32_t(body.size()), 2);
    AppendNumber(frame, 1, 2);
    // asio doesn't copy what it sends, so the bytes go into a member that lives as long as the
    // handlers do; the caller's body may vanish at once.
    frame.insert(frame.end(), body.begin(), body.end());
    Limit(10, "the server doesn't answer");
    auto self = shared_from_this();
    asio::async_write(socket, asio::buffer(frame), [self](std::error_code failed, size_t) {
        if (failed) self->Fail(failed.message());
    });
    // Completes only with all four bytes; it is this, not the end of the write, that moves the
    // exchange on.
    asio::async_read(socket, asio::buffer(acknowledgement), [self](std::error_code failed, size_t) {
        if (failed)
            self->Fail(failed.message());
        else if (!self->isClosed)
            self->Acknowledged();
    });
}

void LogTcpClient::Exchange::Start() {
    state = NetworkState::Connect;
    // The server files reports under the major version and the day.
    std::string version = Version::m_Version;
    DateTime today = TimeManager::Inst() ? TimeManager::GetDateTime() : DateTime::Now();
    std::u16string name = Text::ToUtf16(version.substr(0, version.find('.')) + today.ToString("yyyy_MM_dd") + "_and");
    // Makes the field a fixed 50 units, filled up with zeros, so the body is 4 + 4 + 100 = 108
    // bytes.
    name.resize(50);
    std::vector<uint8_t> body;
    AppendNumber(body, 1, 4);
    AppendNumber(body, uid, 4);
    for (char16_t unit : name) AppendNumber(body, unit, 2);
    Send(NetworkState::SendStart, body);
}

void LogTcpClient::Exchange::SendData() {
    // 10000 bytes go out as 4096, 4096 and 1808. The largest body, 4 + 2 + 4096 = 4102, fits the
    // two-byte length.
    std::string_view piece = std::string_view(data).substr(sent, WRITE_BUFFER_MAX_SIZE);
    sent += piece.size();
    std::vector<uint8_t> body;
    AppendNumber(body, 2, 4);
    AppendNumber(body, uint32_t(piece.size()), 2);
    body.insert(body.end(), piece.begin(), piece.end());
    Send(NetworkState::SendData, body);
}

void LogTcpClient::Exchange::Acknowledged() {
    if (state == NetworkState::SendEnd) {
        state = NetworkState::Complete;
        return Close();
    }
    // Empty data, as for uid 0, goes straight from the start to the end message.
    if (sent < data.size()) return SendData();
    std::vector<uint8_t> body;
    AppendNumber(body, 3, 4);
    Send(NetworkState::SendEnd, body);
}

LogTcpClient::LogTcpClient(Source source, const std::string& report, uint32_t uid)
    : m_exchange(std::make_shared<Exchange>()) {
    Exchange& exchange = *m_exchange;
    if (!m_isEnabled || sNetIP.empty()) {
        // Set directly and not through Fail: nothing is logged, error() stays empty and
        // m_isEnabled keeps its value.
        exchange.state = NetworkState::Error;
        return;
    }
    exchange.uid = uid;
    if (uid != 0 && source == Source::Text) exchange.data = report;
    if (uid != 0 && source == Source::File) {
        std::optional<std::string> file = Files::Read(report);
        if (!file) {
            exchange.Fail(report + " can't be read");
            return;
        }
        exchange.data = std::move(*file);
    }
    // Not done in the Exchange's constructor, as shared_from_this needs the shared_ptr to exist
    // already.
    exchange.Connect();
}

LogTcpClient::~LogTcpClient() {
    if (m_exchange->state != NetworkState::None) m_exchange->Close();
}

LogTcpClient::NetworkState LogTcpClient::CurrentState() {
    if (m_exchange->lateness && Time::RealSinceStart() >= m_exchange->deadline) m_exchange->Fail(m_exchange->lateness);
    if (m_exchange->isConnected && m_exchange->state == NetworkState::None) m_exchange->Start();
    return m_exchange->state;
}

const std::string& LogTcpClient::error() const {
    return m_exchange->error;
}

void LogTcpClient::Dispose() {
    m_exchange->Close();
}
