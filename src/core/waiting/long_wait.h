#pragma once
#include "platform/scene/routine.h"

enum class TextEnum : int;

// For what takes the time it takes: other players, downloads, the phone's own work. It has no limit. Whoever has seen
// no progress for a while is asked whether to leave, and it goes on behind the question. The outcome is whether the
// condition has come true: if not, the player wants to leave, and the caller leads them out.
Awaitable<bool> AsLongAsItTakes(
    std::function<bool()> condition, std::string question, std::function<int()> progress = [] { return 0; });
Awaitable<bool> AsLongAsItTakes(std::function<bool()> condition, TextEnum question);
std::string QuestionAboutOthers(TextEnum question);  // it begins with the reason: they aren't ready yet

// Seconds for an answer without which the player would be led out or have to start anew. A dead link is told before.
constexpr double LONGEST_ANSWER = 45;
