/*
 * Puts developers' information on the screen and errors into a file. The three components keep
 * their text as state and redraw it in each OnLateFrame through a ScreenText of their own, with
 * Begin ahead of the first Draw. Their labels vanish with them, as ScreenText destroys them in its
 * destructor. LocalLogManager shares nothing with them and only appends to its file.
 */
#include "diag/server_overlays.h"

#include "app/update_info_define.h"
#include "assets/mobile_save_load.h"
#include "platform/device/files.h"
#include "platform/render/window.h"
#include "platform/scene/time.h"

REFLECT(CurrentVersionChecker, Component)
REFLECT(OutputVersionInfo, Component)
REFLECT(OutputLog, Component)

void CurrentVersionChecker::OnCreate() {
    using Type = UpdateInfoDefine::ServerType;
    Type type = UpdateInfoDefine::TYPE;
    m_text = type == Type::DEV1 || type == Type::DEV2 ? "DEV" : type == Type::RC ? "RC" : "Unknown";
}

void CurrentVersionChecker::OnLateFrame() {
    // Places are meant for 1280 by 720 and stretched to the real screen: at 1920 by 1080 the line
    // moves from 700 to 1050 and the font grows from 20 to 30.
    glm::vec2 scale = glm::vec2(ScreenSize()) / glm::vec2(1280, 720);
    m_lines.Begin();
    m_lines.Draw(m_text, {0, 700 * scale.y, 100 * scale.x, 50 * scale.y}, int(20 * scale.x), {0, 0, 0, 1});
}

void OutputVersionInfo::OutputStart(std::vector<std::string> serverList, std::string currentServer) {
    ServerList = std::move(serverList);
    CurrentServer = std::move(currentServer);
}

void OutputVersionInfo::OnFrame() {
    fTimer -= Time::Delta();
    if (fTimer < 0) Scene::Destroy(this);
}

void OutputVersionInfo::OnLateFrame() {
    // Runs from 0 to 1 as the timer falls from 15 to 0: with 10 seconds left it is a third, so the
    // colour is a third red and two thirds green. The clamp covers a timer already below zero.
    float age = std::clamp(1 - fTimer / 15, 0.f, 1.f);
    Color color{age, 1 - age, 0, 1};
    float y = 0;
    auto draw = [&](const std::string& line) {
        m_lines.Draw(line, {0, y, 1000, 100}, 30, color);
        y += 50;
    };
    m_lines.Begin();
    draw("ServerList");
    for (const std::string& server : ServerList) draw("\t" + server);
    draw("CurrentServer = " + CurrentServer);
}

void OutputLog::AddLog(const std::string& log, int MaxCount) {
    logList.push_back(log);
    // One line comes in, so dropping one is enough as long as callers keep to the same MaxCount.
    if (MaxCount != 0 && int(logList.size()) > MaxCount) logList.pop_front();
}

void OutputLog::SetLog(const std::string& log) {
    logList = {log};
}

void OutputLog::OnLateFrame() {
    std::string all;
    for (const std::string& line : logList) all += line + "\n";
    m_lines.Begin();
    m_lines.Draw(all, {100, 100, 1000, 1000}, 30, Color());
}

void LocalLogManager::SaveErrorLog(const std::string& log) {
    std::string path = MobileSaveLoad::pathForDocumentsFile(logFileName);
    if (!Files::Append(path, log + "\n")) throw Error(path + " can't be written");
}
