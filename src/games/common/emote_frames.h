#pragma once

// What the four emotes of the games show beside a portrait, as functions of the time since they began. Times are
// counted in frames of a thirtieth of a second.
namespace Emotes {

enum class Kind { None, Sweat, Smile, Handcuff, Question };
Kind KindOf(const std::string& emotionType);

struct Frame {
    int picture = 0;  // of its flip-book
    float alpha = 1;  // 0: nothing to see
    float scale = 1;
    float height = 1;  // of its holder
    float tilt = 0;    // degrees
    float slide = 0;   // to the right
};

// `length` is how long the emote takes.
Frame Background(Kind kind, float time, float length);
Frame Mark(Kind kind, float time, float length);
Frame Drop(Kind kind, float time);  // the second mark, which only one of them has

}  // namespace Emotes
