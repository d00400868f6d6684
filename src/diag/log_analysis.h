#pragma once
#include "platform/scene/component.h"

// Reports to whoever looks after the game.
class LogAnalysis {
public:
    // Uploads the report while the host lives. The callback comes at the end, however the upload went.
    static void SendLogStack(Component& host, const std::string& text, Callback<void()> callback);

    // ---- The play log: one game as a text, for whoever looks for what made it stutter. Developers fill it in
    // (play_log.h says with what); the game itself never does.
    static void InGameStart();
    static void InGameEnd() { _isRecord = false; }
    static bool isRecord() { return _isRecord; }
    static bool isSendEmail() { return _isSendEmail; }  // it is on its way, or there, or no game has begun
    // Once for each game, and again after a failure that the callback has heard of; it gets an empty text otherwise.
    static void SendLog(Component& host, Callback<void(const std::string& error)> callback = {});
    static std::string ExportData();  // writes it, and gives the file's path; throws when that can't be done
    static float GetBatteryLevel();   // percent

    struct CInGameInfo;
    struct CMessage;
    struct CClientInfo;

private:
    static Routine SendLogStackProcess(Component& host, std::string text, uint32_t uid, Callback<void()> callback);
    static Routine SendLogProcess(Component& host, std::string path, uint32_t uid,
                                  Callback<void(const std::string& error)> callback);

    static inline bool _isRecord = false;
    static inline bool _isSendEmail = true;
    static inline std::string lastLogPath;  // of the present game, once it is written
};
