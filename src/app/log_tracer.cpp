/*
 * Gathers log messages from the threads that write them and turns the serious ones into reports
 * during the frame. The listener set in OnEnable fills the inbox, and OnFrame empties it into
 * HandleLog, which sorts out warnings, known noise and a full disk. What is left goes to SendLog,
 * which builds a report only if MaySend agrees. The listener touches nothing but the inbox, so the
 * other members are used without a lock.
 */
#include "app/log_tracer.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "app/update_info_define.h"
#include "app/version.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "diag/log_analysis.h"
#include "net/link/packet_type.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/scene/time.h"

REFLECT(LogTracer, Component)

// Known, and nobody can do anything about them.
static bool IsSkipString(const std::string& logString) {
    return logString.find("CRC Mismatch. Provided") != logString.npos ||
           logString.find("ProfileItemShop.ChangePoseAnimation") != logString.npos;
}

// The one warning that is worth a report.
static bool IsSendLogWarningString(const std::string& logString) {
    return logString.find("Animator has not been initialized.") != logString.npos;
}

void LogTracer::OnEnable() {
    // The lambda holds its own share of the inbox and not the component, so a call still running
    // on another thread after OnDisable finds a living inbox.
    m_listener = Log::AddListener([inbox = m_inbox](const std::string& text, const std::string& trace, Log::Kind kind) {
        if (kind == Log::Kind::Info) return;
        std::lock_guard guard(inbox->lock);
        inbox->messages.push_back({text, trace, kind});
    });
}

void LogTracer::OnDisable() {
    Log::RemoveListener(m_listener);
}

void LogTracer::OnFrame() {
    std::vector<Message> messages;
    {
        std::lock_guard guard(m_inbox->lock);
        // Messages are handled after the lock is released: an error logged while handling them
        // makes the listener take this same mutex, and then waits for the next frame.
        messages.swap(m_inbox->messages);
    }
    for (const Message& message : messages) HandleLog(message.text, message.stack, message.kind);
}

void LogTracer::HandleLog(const std::string& logString, const std::string& stackTrace, Log::Kind type) {
    if (type == Log::Kind::Warning) {
        if (IsSendLogWarningString(logString)) SendLog(logString, stackTrace);
        return;
    }
    if (IsSkipString(logString)) return;
    bool isDiskFull = Culture::ContainsIgnoreCase(logString, "disk full") ||
                      Culture::ContainsIgnoreCase(logString, "no space left on device") ||
                      Culture::ContainsIgnoreCase(stackTrace, "disk full");
    // Without a UIManager there is no popup to show, so a full disk is reported like another
    // error.
    if (isDiskFull && UIManager::Inst())
        UIManager::Inst()->Popup_OK(TextEnum::Disk_Full, [] { Device::Quit(); });
    else
        SendLog(logString, stackTrace);
}

bool LogTracer::MaySend() {
    if (SceneManager::InGameMode()) return !std::exchange(m_isSended, true);
    // An error that comes too early is dropped and doesn't move the time: after a report at second
    // 40, one at 65 is refused and one at 70 passes.
    if (Time::RealSinceStart() - m_preSendPacketTime < 30) return false;
    m_preSendPacketTime = Time::RealSinceStart();
    return true;
}

void LogTracer::SendLog(const std::string& logString, const std::string& stackTrace) {
    output = logString;
    stack = stackTrace;
    if (!MaySend()) return;
    LogAnalysis::SendLogStack(*this, Report(), {});
}

std::string LogTracer::Report() const {
    std::string report = output + "\n" + stack;
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    Ref<Server> server = Server::Inst();
    // Until a server is chosen, the report is just the text and the stack.
    if (!player || !server || !server->m_NowServer) return report;
    report += "\nScene:" + EnumName(SceneManager::NowScene());
    report +=
        fmt::format("\nUID:{}\nVersion:{}\nBuildVersion:{}", player->m_UID, Version::m_Version, Version::BuildVersion);
    report += "\nOS:" + Device::SystemDescription() + "\nDeviceModel:" + Device::Model();
    report += "\nPrePacketType:" + EnumName(GameDefine::PrePacket);
    report += fmt::format("\nServerName:{}\nRoomNumber:{}\nIP:{}\nItems:", server->m_NowServer->ServerName,
                          server->m_RoomNum, UpdateInfoDefine::UpdataInfoURL);
    return report + CustomFunction::GetCurrentCostume() + "\n";
}
