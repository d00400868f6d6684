/*
 * Writes a message to standard error first and then passes it to the registered listeners, so the
 * text is out before a listener can fail. The listener list sits behind one mutex, which Write
 * holds just long enough to copy the list. Stack texts are made separately: CaptureStack collects
 * return addresses and turns them into names through a cache with a lock of its own.
 */
#include "platform/scene/log.h"

#include <cxxabi.h>
#include <execinfo.h>

namespace Log {
namespace {

struct ListenerEntry {
    int id;
    Listener call;
};

std::mutex& ListenerLock() {
    static std::mutex lock;
    return lock;
}

std::vector<ListenerEntry>& Listeners() {
    static std::vector<ListenerEntry> listeners;
    return listeners;
}

thread_local bool t_isReporting = false;

// "program(_ZN3FooEv+0x12) [0x...]" becomes "Foo()".
std::string ReadableFrame(const char* symbol) {
    std::string_view text = symbol;
    // The '+' is looked for from the '(' on, because a program's path may hold one too: in
    // "a+b(_ZN3FooEv+0x12)" open is 3 and plus is 13, not 1.
    size_t open = text.find('('), plus = text.find('+', open == text.npos ? 0 : open);
    // A frame without a name, such as "program(+0x12)", is given back whole.
    if (open == text.npos || plus == text.npos || plus == open + 1) return std::string(text);
    std::string mangled(text.substr(open + 1, plus - open - 1));
    int status = 0;
    char* readable = abi::__cxa_demangle(mangled.c_str(), nullptr, nullptr, &status);
    std::string result = status == 0 ? readable : mangled;
    std::free(readable);
    return result;
}

}  // namespace

void Write(Kind kind, const std::string& text, const std::string& stack) {
    static const char* const names[] = {"info", "warning", "error"};
    std::string line = fmt::format("[{}] {}\n", names[int(kind)], text);
    if (kind == Kind::Error && !stack.empty()) line += stack;
    std::fwrite(line.data(), 1, line.size(), stderr);

    // A listener that writes comes back in here on the same thread; without this it could call
    // itself without end.
    if (t_isReporting) return;
    std::vector<ListenerEntry> current;
    {
        std::lock_guard guard(ListenerLock());
        // The copy lets a listener add or remove listeners without locking the mutex a second
        // time. One that is removed meanwhile may still get this message.
        current = Listeners();
    }
    t_isReporting = true;
    for (const ListenerEntry& entry : current) {
        try {
            entry.call(text, stack, kind);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "[error] a log listener failed: %s\n", error.what());
        }
    }
    t_isReporting = false;
}

int AddListener(Listener listener) {
    static int next = 0;
    std::lock_guard guard(ListenerLock());
    // The lock covers the counter too. Ids start at 1 and aren't handed out again by a removal.
    Listeners().push_back({++next, std::move(listener)});
    return next;
}

void RemoveListener(int id) {
    std::lock_guard guard(ListenerLock());
    std::erase_if(Listeners(), [id](const ListenerEntry& entry) { return entry.id == id; });
}

// Finding a name means a search through all the program's symbols, so each is kept.
static std::string NameOfFrame(void* frame) {
    static std::mutex lock;
    static auto& names = *new std::unordered_map<void*, std::string>;  // errors come at the program's end too
    std::lock_guard guard(lock);
    std::string& name = names[frame];
    // An empty name means that the frame is new or that its lookup gave nothing, in which case it
    // is tried again.
    if (!name.empty()) return name;
    char** symbols = backtrace_symbols(&frame, 1);
    if (symbols) name = ReadableFrame(symbols[0]);
    std::free(symbols);
    return name;
}

std::string CaptureStack(int skip) {
    void* frames[32];
    int count = backtrace(frames, 32);
    std::string text;
    // Frame 0 is this function itself. With skip 1 the text starts at frames[2] and has at most 30
    // lines.
    for (int i = skip + 1; i < count; ++i) text += "    at " + NameOfFrame(frames[i]) + "\n";
    return text;
}

}  // namespace Log
