#pragma once

#include "drawing/formula.h"

// One picture that a sprite file asks for.
struct SpriteLine {
    std::string name, family;
    int width = 0, height = 0;
    std::array<int, 4> border{};  // left, right, top, bottom
    PictureValues values;
    int line = 0;
};

// The lines of a sprite file, with those that stand for several sprites spelled out. Throws an error that begins with
// the number of the faulty line.
//
//     btn_ok            button  208x80  color=green text="Let's go" border=39
//     num{0..9}         letters 48x64   text={}
//     tab_{on,off}      plate   200x60  color={gold,mist}
std::vector<SpriteLine> ReadSpriteFile(const std::string& text);
