#pragma once
#include "platform/scene/enums.h"

// Sends one report to the server that collects them, over a connection of its own: a start, the report in pieces, an
// end, each of which the server acknowledges before the next one goes out. Everything moves on with the frames, and
// nothing waits for the network. Whoever made it looks once a frame how it stands; the first look starts the exchange.
//
//   LogTcpClient client(LogTcpClient::Source::Text, report, player->m_UID);
//   while (!client.IsOver()) co_await NextFrame();
//
// After the first failure of a run no client tries again.
class LogTcpClient {
public:
#define NETWORK_STATE_LIST(X) \
    X(None, 0) X(Connect, 1) X(SendStart, 2) X(SendData, 3) X(SendEnd, 4) X(Complete, 5) X(Error, 6)
    ENUM_IN_CLASS(NetworkState, NETWORK_STATE_LIST)
#undef NETWORK_STATE_LIST
    enum class Source { File, Text };

    // The report is a text, or lies in a file. Nobody's (uid 0) is left out: then only the connection is tried.
    LogTcpClient(Source source, const std::string& report, uint32_t uid);
    ~LogTcpClient();  // an attempt to connect still comes to its end, which tells later clients whether to try
    LogTcpClient(const LogTcpClient&) = delete;

    NetworkState CurrentState();
    bool IsOver() { return CurrentState() >= NetworkState::Complete; }
    const std::string& error() const;  // what ended it
    void Dispose();

    // A setting of the build, which tests change. Without an address nothing is ever sent.
    static std::string sNetIP;
    static constexpr int PORT_NUM = 11001;
    static constexpr size_t WRITE_BUFFER_MAX_SIZE = 4096;
    static void Reset() { m_isEnabled = true; }  // as at the start of the program

private:
    struct Exchange;
    std::shared_ptr<Exchange> m_exchange;
    static inline bool m_isEnabled = true;
};
