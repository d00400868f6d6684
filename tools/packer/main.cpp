#include <unistd.h>

#include "packer/content_packer.h"

namespace {

// PACKER_CACHE names another folder, or none when it is empty.
std::string CacheFolder() {
    if (const char* chosen = std::getenv("PACKER_CACHE")) return chosen;
    const char* home = std::getenv("HOME");
    return home ? fmt::format("{}/.cache/sample-world", home) : "";
}

// A terminal gets a bar that grows, a log a line for each tenth.
void ShowProgress(size_t done, size_t count) {
    constexpr size_t BAR = 30;
    if (isatty(STDOUT_FILENO))
        fmt::print("\rMaking assets [{:<{}}] {} of {}{}", std::string(done * BAR / count, '#'), BAR, done, count,
                   done == count ? "\n" : "");
    else if (done * 10 / count != (done - 1) * 10 / count)
        fmt::print("Making assets: {} of {}\n", done, count);
    std::fflush(stdout);
}

}  // namespace

// Makes what a content server serves from the sample world:
//   packer content run/content
int main(int count, char** values) {
    if (count != 3) {
        fmt::print(stderr, "usage: {} WORLD SERVED\n", values[0]);
        return 2;
    }
    try {
        ContentPacker packer(values[1], values[2]);
        packer.SetCache(PackerCache(CacheFolder()));
        packer.SetProgress(ShowProgress);
        packer.Pack();
        const ContentPacker::Result& done = packer.Done();
        fmt::print("{} assets, {} of them new.\n", done.assets, done.made);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
