/*
 * Checks that a log listener receives the formatted text, the stack and the kind, that logging
 * from inside it does not call it again, and that removal silences it.
 */
#include "platform/scene/log.h"

#include <gtest/gtest.h>

TEST(Log, ListenersHearTextKindAndStackAndMayWriteThemselves) {
    std::vector<std::string> heard;
    int id = Log::AddListener([&](const std::string& text, const std::string& stack, Log::Kind kind) {
        heard.push_back(text + (kind == Log::Kind::Error && !stack.empty() ? "+stack" : ""));
        Log::Info("from inside");
    });
    Log::Info("one {}", 1);
    Log::Error("two");
    Log::RemoveListener(id);
    Log::Info("three");
    EXPECT_EQ(heard, (std::vector<std::string>{"one 1", "two+stack"}));
}
