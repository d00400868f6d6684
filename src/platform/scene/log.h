#pragma once

// The log that every part of the client writes to. It goes to standard error, and to whoever listens.
namespace Log {

enum class Kind { Info, Warning, Error };

using Listener = std::function<void(const std::string& text, const std::string& stack, Kind kind)>;

void Write(Kind kind, const std::string& text, const std::string& stack = {});

// Listeners are called on the thread that writes; what a listener writes itself is not reported to listeners again.
int AddListener(Listener listener);
void RemoveListener(int id);

// The calls that led here, one a line, without the innermost `skip`.
std::string CaptureStack(int skip = 0);

template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args) {
    Write(Kind::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> format, Args&&... args) {
    Write(Kind::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> format, Args&&... args) {
    Write(Kind::Error, fmt::format(format, std::forward<Args>(args)...), CaptureStack(1));
}

}  // namespace Log
