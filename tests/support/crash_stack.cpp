#include "support/crash_stack.h"

#include <execinfo.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

// From the linker: what lies between them is the program's own code.
extern "C" const char __executable_start, etext;

namespace {

constexpr int MOST_CALLS = 48;
constexpr int INTERRUPTED = 2;  // after this file's handler and the system's call of it

// The program may be too damaged to ask for memory, let alone to read its own debug information, so another one does
// that. The libraries' calls are left out.
void PrintCalls(void* const* calls, int count) {
    static char addresses[MOST_CALLS][20];
    std::array<const char*, MOST_CALLS + 4> words{"", "-Cfipe", "/proc/self/exe"};
    static char program[4096];
    program[std::max<ssize_t>(readlink(words[2], program, sizeof program - 1), 0)] = 0;
    words[2] = program;
    size_t word = 3;
    for (int i = INTERRUPTED; i < count; ++i) {
        auto* call = static_cast<const char*>(calls[i]);
        if (call < &__executable_start || call > &etext) continue;
        bool returns = i > INTERRUPTED;  // to what comes behind its line
        std::snprintf(addresses[i], sizeof addresses[i], "%#tx", call - returns - &__executable_start);
        words[word++] = addresses[i];
    }
    for (const char* reader :
         {"llvm-addr2line-19", "addr2line"}) {  // the second one takes seconds, but is always there
        words[0] = reader;
        pid_t process;
        if (posix_spawnp(&process, reader, nullptr, nullptr, const_cast<char**>(words.data()), environ) != 0) continue;
        waitpid(process, nullptr, 0);
        return;
    }
}

void Tell(int signal) {
    alarm(0);  // or it would come in between
    std::fputs("The program ends here:\n", stderr);
    void* calls[MOST_CALLS];
    int count = backtrace(calls, MOST_CALLS);
    PrintCalls(calls, count);
    std::raise(signal);  // for good, when this returns
}

}  // namespace

void TellWhereItCrashes() {
#if !__has_feature(address_sanitizer)  // which tells it better
    void* call;
    backtrace(&call, 1);        // the first time, it loads a library
    static char room[1 << 16];  // the program's own stack may be full
    stack_t stack{.ss_sp = room, .ss_size = sizeof room};
    sigaltstack(&stack, nullptr);
    for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGALRM}) {
        struct sigaction tell {};
        tell.sa_handler = &Tell;
        tell.sa_flags = SA_ONSTACK | int(SA_RESETHAND);
        sigaction(signal, &tell, nullptr);
    }
#endif
}
