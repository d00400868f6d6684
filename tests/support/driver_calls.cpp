#include "support/driver_calls.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>

// In test programs the driver's functions are these: each counts itself and calls the real one.
namespace {

std::map<std::string, int>& Counts() {
    // Windows may close later than anything here would be destroyed.
    static auto& counts = *new std::map<std::string, int>;
    return counts;
}

template <class Name, class Signature>
struct Counted;
template <class Name, class Result, class... Arguments>
struct Counted<Name, Result(Arguments...)> {
    static Result Call(Arguments... arguments) {
        static const auto real = reinterpret_cast<Result (*)(Arguments...)>(dlsym(RTLD_NEXT, Name::TEXT));
        static int& count = Counts()[Name::TEXT];
        ++count;
        return real(arguments...);
    }
};

#define X(name)                                    \
    struct Name_##name {                           \
        static constexpr const char* TEXT = #name; \
    };
#include "support/driver_functions.inc"
#undef X

}  // namespace

// Only an indirect function can be defined without its parameters being written out.
extern "C" {
#define X(name)                                                                      \
    void* Choose_##name() {                                                          \
        return reinterpret_cast<void*>(&Counted<Name_##name, decltype(name)>::Call); \
    }                                                                                \
    decltype(name) name __attribute__((ifunc("Choose_" #name)));
#include "support/driver_functions.inc"
#undef X
}

std::map<std::string, int> DriverCalls(const std::function<void()>& action) {
    std::map<std::string, int> before = Counts(), calls;
    action();
    for (const auto& [name, count] : Counts())
        if (int more = count - before[name]) calls[name] = more;
    return calls;
}
