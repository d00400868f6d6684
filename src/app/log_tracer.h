#pragma once
#include "platform/scene/component.h"
#include "platform/scene/log.h"

// Sends errors of the client to its makers, with what it was doing: one from each game, and otherwise one in 30
// seconds.
class LogTracer : public Component {
    COMPONENT(LogTracer)
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    bool m_isSended = false;  // in this game

private:
    struct Message {
        std::string text, stack;
        Log::Kind kind;
    };
    // The log is written from many threads: what it tells waits here for the next frame.
    struct Inbox {
        std::mutex lock;
        std::vector<Message> messages;
    };

    void HandleLog(const std::string& logString, const std::string& stackTrace, Log::Kind type);
    void SendLog(const std::string& logString, const std::string& stackTrace);
    bool MaySend();
    std::string Report() const;

    std::string output, stack;  // of the last error
    double m_preSendPacketTime = 0;
    std::shared_ptr<Inbox> m_inbox = std::make_shared<Inbox>();
    int m_listener = 0;
};
