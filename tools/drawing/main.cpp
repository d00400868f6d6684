#include "drawing/draw_folder.h"

// The packer's drawing by itself, for the pictures that ship inside the program:
//   draw_pictures builtin/pictures builtin/drawn
int main(int count, char** values) {
    if (count < 3 || count % 2 == 0) {
        fmt::print(stderr, "usage: {} SOURCES DRAWN [SOURCES DRAWN]...\n", values[0]);
        return 2;
    }
    try {
        for (int i = 1; i < count; i += 2) DrawFolder(values[i], values[i + 1]);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
