#pragma once
#include "diag/screen_text.h"
#include "platform/scene/singleton.h"

// Writes into the lower left corner what kind of server the client was talking to when this was made.
class CurrentVersionChecker : public Component {
    COMPONENT(CurrentVersionChecker)
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    std::string m_text;
    ScreenText m_lines;
};

// What the master server has answered, for 15 seconds that turn from green to red.
class OutputVersionInfo : public Singleton<OutputVersionInfo> {
    COMPONENT(OutputVersionInfo)
public:
    void OutputStart(std::vector<std::string> serverList, std::string currentServer);
    void OnFrame() override;
    void OnLateFrame() override;

private:
    std::vector<std::string> ServerList;
    std::string CurrentServer;
    float fTimer = 15;
    ScreenText m_lines;
};

// A block of lines on the screen.
class OutputLog : public Singleton<OutputLog> {
    COMPONENT(OutputLog)
public:
    void AddLog(const std::string& log, int MaxCount);  // drops the oldest line beyond so many; 0: none
    void SetLog(const std::string& log);
    void OnLateFrame() override;

private:
    std::deque<std::string> logList;
    ScreenText m_lines;
};

class LocalLogManager {
public:
    // As one more line of the file that outlives an update of the client.
    static void SaveErrorLog(const std::string& log);
    static constexpr const char* logFileName = "serenta_log.log";
};
