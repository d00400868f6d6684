/*
 * Runs uploads as routines that look at a LogTcpClient once a frame until it is over, then close
 * it and call back. The play log is written to a file first, and _isSendEmail lets one upload of
 * it through at a time.
 */
#include "diag/log_analysis.h"

#include "avatar/model/player_info.h"
#include "diag/log_tcp_client.h"

void LogAnalysis::SendLogStack(Component& host, const std::string& text, Callback<void()> callback) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    SendLogStackProcess(host, text, player ? player->m_UID : 0, std::move(callback));
}

Routine LogAnalysis::SendLogStackProcess(Component&, std::string text, uint32_t uid, Callback<void()> callback) {
    LogTcpClient client(LogTcpClient::Source::Text, text, uid);
    while (!client.IsOver()) co_await NextFrame();
    client.Dispose();
    if (callback) callback();
}

// ---- The play log

void LogAnalysis::SendLog(Component& host, Callback<void(const std::string& error)> callback) {
    if (std::exchange(_isSendEmail, true)) return;
    // A retry after a failure sends the file already written; InGameStart clears the path.
    if (lastLogPath.empty()) lastLogPath = ExportData();
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    SendLogProcess(host, lastLogPath, player ? player->m_UID : 0, std::move(callback));
}

Routine LogAnalysis::SendLogProcess(Component&, std::string path, uint32_t uid,
                                    Callback<void(const std::string& error)> callback) {
    LogTcpClient client(LogTcpClient::Source::File, path, uid);
    while (!client.IsOver()) co_await NextFrame();
    client.Dispose();
    if (!callback) co_return;
    // Cleared before the callback runs, so that the callback may itself call SendLog again.
    if (client.CurrentState() == LogTcpClient::NetworkState::Error) _isSendEmail = false;
    callback(client.error());
}
