#include "packer/content_packer.h"

// Makes what a content server serves from the sample world:
//   packer content run/content
int main(int count, char** values) {
    if (count != 3) {
        fmt::print(stderr, "usage: {} WORLD SERVED\n", values[0]);
        return 2;
    }
    try {
        ContentPacker packer(values[1], values[2]);
        packer.Pack();
        const ContentPacker::Result& done = packer.Done();
        fmt::print("{} assets, {} of them new. {} screens have no template yet.\n", done.assets, done.made,
                   done.unwritten.size());
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
