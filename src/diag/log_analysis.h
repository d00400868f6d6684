#pragma once
#include "platform/scene/component.h"

// Reports to whoever looks after the game.
class LogAnalysis {
public:
    // Uploads the report while the host lives. The callback comes at the end, however the upload went.
    static void SendLogStack(Component& host, const std::string& text, Callback<void()> callback);

private:
    static Routine SendLogStackProcess(Component& host, std::string text, uint32_t uid, Callback<void()> callback);
};
