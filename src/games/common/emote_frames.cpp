/*
 * Works out, from the time alone, which picture each layer of an emote shows and how it is faded,
 * scaled and moved. Background, Mark and Drop choose a function by kind; these keep no state, so
 * any time can be asked for in any order. A frame with alpha 0 stands for nothing to see. The
 * flip-books share Steps, which turns time into a step, and Looped, which turns a step into a
 * picture.
 */
#include "games/common/emote_frames.h"

namespace Emotes {

static constexpr Frame NOTHING{.alpha = 0};

Kind KindOf(const std::string& emotionType) {
    if (emotionType == "LG_Sweat") return Kind::Sweat;
    if (emotionType == "LG_Smile") return Kind::Smile;
    if (emotionType == "LG_handcuff") return Kind::Handcuff;
    if (emotionType == "LG_Question") return Kind::Question;
    // The names must match exactly, case included; any other emote has no bubble.
    return Kind::None;
}

// How many steps of a flip-book have passed since it began to turn.
static int Steps(float time, float begin, float each) {
    // Rounds down, so a time shortly before the beginning gives -1 and not 0.
    return int(std::floor((time - begin) / each));
}

// 0, 1, 2 ... up to the last picture, and from then on again from `loop`.
static int Looped(int step, int pictures, int loop) {
    // With 4 pictures and loop 2 the steps give 0, 1, 2, 3, 2, 3 and so on. `loop` has to be below
    // `pictures`, or the remainder would divide by zero.
    return step < pictures ? step : loop + (step - pictures) % (pictures - loop);
}

static Frame QuestionBackground(float time, float length) {
    return time < length ? Frame{.picture = Looped(Steps(time, 0, 5), 4, 2)} : NOTHING;
}

static Frame HandcuffBackground(float time, float length) {
    // The later phases are tested first: the loop runs up to 66, then pictures 2 and 1 lead back
    // to 0, which stays until the end.
    if (time >= 72) return time < length ? Frame{} : NOTHING;
    if (time >= 66) return {.picture = time < 69 ? 2 : 1};
    // At 30 six steps have passed, so step 7 of the book shows picture 3 + (7 - 6) % 3 = 4.
    return {.picture = time < 12 ? 0 : Looped(1 + Steps(time, 12, 3), 6, 3)};
}

// The lines run down until shortly before the end, and then back up.
static Frame SweatBackground(float time, float length) {
    constexpr float WAY_BACK = 6;
    if (time < 1) return {};
    // A length of 60 gives ceil(53 / 3) = 18 changes.
    int turns = std::max(0, int(std::ceil((length - WAY_BACK - 1) / 3)));  // so many times the picture changes
    int step = Steps(time, 1, 3);
    if (step < turns) return {.picture = Looped(1 + step, 7, 2)};
    // The picture at which the way back sets out. After 18 changes it is 2 + (18 - 7) % 5 = 3, so
    // 2, 1 and 0 follow, and then nothing.
    int last = turns == 0 ? 0 : Looped(turns, 7, 2);
    int picture = last - 1 - (step - turns);
    return picture >= 0 ? Frame{.picture = picture} : NOTHING;
}

static Frame SmileBackground(float time, float length) {
    if (time >= 50) return time < length ? Frame{} : NOTHING;
    return {.picture = time < 7 ? 0 : 1 + Steps(time, 7, 3) % 3};
}

Frame Background(Kind kind, float time, float length) {
    switch (kind) {
        case Kind::Question:
            return QuestionBackground(time, length);
        case Kind::Handcuff:
            return HandcuffBackground(time, length);
        case Kind::Sweat:
            return SweatBackground(time, length);
        case Kind::Smile:
            return SmileBackground(time, length);
        default:
            return NOTHING;
    }
}

static Frame QuestionMark(float time, float length) {
    if (time < 8 || time >= length) return NOTHING;
    // Picture 1 comes at 11 and the next ones every 3 frames; the last, 9, is reached at 35 and
    // stays.
    return {.picture = time < 11 ? 0 : std::min(9, 1 + Steps(time, 11, 3))};
}

// It lands, beats three times, nods twice, shakes itself and flies off.
static Frame ExclamationMark(float time) {
    struct Move {
        float length;
        Frame from, to;
    };
    static constexpr Frame STILL{.scale = 0.43f}, BEAT{.scale = 0.48f}, NOD{.scale = 0.53f, .tilt = 10},
        UPRIGHT{.scale = 0.53f}, ASIDE{.scale = 0.48f, .slide = 5};
    // Each move blends from one pose to the next over its length. Together they take 45 frames, so
    // the mark is gone at 63.
    static constexpr Move MOVES[] = {
        {3, {}, STILL},    {2, STILL, BEAT}, {2, STILL, BEAT}, {2, STILL, BEAT}, {4, BEAT, BEAT},    {2, BEAT, NOD},
        {2, NOD, UPRIGHT}, {2, STILL, BEAT}, {4, BEAT, BEAT},  {2, BEAT, NOD},   {2, NOD, UPRIGHT},  {2, STILL, BEAT},
        {4, BEAT, BEAT},   {2, BEAT, ASIDE}, {2, ASIDE, BEAT}, {3, BEAT, BEAT},  {5, BEAT, NOTHING},
    };
    // The mark waits 18 frames; from here on time counts from the start of the current move.
    time -= 18;
    if (time < 0) return NOTHING;
    for (const Move& move : MOVES) {
        if (time < move.length) {
            // At 22, for example, 4 frames have passed: the first move takes 3, and the second is
            // half done, with a scale of 0.455.
            float part = time / move.length;
            return {.alpha = glm::mix(move.from.alpha, move.to.alpha, part),
                    .scale = glm::mix(move.from.scale, move.to.scale, part),
                    .tilt = glm::mix(move.from.tilt, move.to.tilt, part),
                    .slide = glm::mix(move.from.slide, move.to.slide, part)};
        }
        time -= move.length;
    }
    return NOTHING;
}

static Frame SweatMark(float time, float length) {
    if (time >= length) return NOTHING;
    // From 8 on the picture changes in every frame: 1, 2, 0 and again.
    return {.picture = time < 8 ? 0 : (1 + Steps(time, 8, 1)) % 3};
}

static Frame SmileMark(float time) {
    if (time < 4 || time >= 50) return NOTHING;
    if (time >= 44) return {.picture = time < 47 ? 1 : 0};
    // Until 22 the book opens from 0 to 3; then 2 and 3 take turns until 44, and 1 and 0 close it.
    if (time >= 22) return {.picture = 2 + Steps(time, 22, 3) % 2};
    return {.picture = time < 10 ? 0 : Steps(time, 10, 3)};
}

Frame Mark(Kind kind, float time, float length) {
    switch (kind) {
        case Kind::Question:
            return QuestionMark(time, length);
        case Kind::Handcuff:
            return ExclamationMark(time);
        case Kind::Sweat:
            return SweatMark(time, length);
        case Kind::Smile:
            return SmileMark(time);
        default:
            return NOTHING;
    }
}

Frame Drop(Kind kind, float time) {
    constexpr float BEGIN = 10, TURN = 8, END = 60;
    if (kind != Kind::Sweat || time < BEGIN || time >= END) return NOTHING;
    // Counts up over the first 8 frames and down over the last 8, and is 1 between them.
    float part = std::clamp(std::min(time - BEGIN, END - time) / TURN, 0.f, 1.f);
    bool isComing = time < BEGIN + TURN;
    // It comes in from half alpha but goes out to none: at 14 alpha is 0.75, at 56 it is 0.5, and
    // the height is 0.6 both times.
    return {.alpha = isComing ? glm::mix(0.5f, 1.f, part) : part, .height = glm::mix(0.2f, 1.f, part)};
}

}  // namespace Emotes
