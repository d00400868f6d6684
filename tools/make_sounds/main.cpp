#include "make_sounds/score.h"
#include "platform/device/files.h"

// Makes the sounds that ship inside the program: the short effects that answer touches, the clip by which players
// match notes and sound, the lessons' music, and the ticking of a reel:
//   make_sounds builtin

namespace {

// Two seconds round and round. The beat that the note stands for is the high one; three others lead up to it.
Score SyncClip() {
    constexpr double beat = 1.08, step = 0.5;
    Score clip(4 * step);
    for (int i = -2; i <= 1; ++i) clip.Tone(beat + i * step, 0.15, i ? 660 : 1320, i ? 660 : 1320, i ? 0.35 : 0.7, 0.5);
    return clip;
}

// A music box, quiet enough to read by: four chords, each broken up and down.
Score LessonClip() {
    constexpr double step = 0.3, middleC = 261.63;
    constexpr int chords[][4] = {{0, 4, 7, 12}, {-3, 0, 4, 9}, {-7, -3, 0, 5}, {-5, -1, 2, 7}};
    constexpr int figure[] = {0, 1, 2, 3, 2, 3, 2, 1};
    Score clip(step * std::size(chords) * std::size(figure));
    auto pitch = [](int semitones) { return middleC * std::exp2(semitones / 12.0); };
    double time = 0;
    for (const auto& chord : chords) {
        clip.Tone(time, step * std::size(figure), pitch(chord[0] - 12), pitch(chord[0] - 12), 0.2);
        for (int place : figure) {
            clip.Tone(time, 2 * step, pitch(chord[place] + 12), pitch(chord[place] + 12), 0.13);
            time += step;
        }
    }
    return clip;
}

// The ticks of a strip of 90 pictures that passes in seven seconds, faster at its beginning by this much. Its way is
// the cubic between these speeds.
Score ReelClip(double start) {
    constexpr double seconds = 7;
    constexpr int pictures = 90;
    Score clip(seconds + 0.4);
    double last = -1;
    int passed = 0;
    for (double t = 0; t < 1; t += 0.0005) {
        double way = t * t * (3 - 2 * t) + start * t * (1 - t) * (1 - t);
        if (way * pictures < passed + 0.5) continue;
        ++passed;
        if (t * seconds - last < 0.045) continue;  // a hum is no ticking
        last = t * seconds;
        clip.Tone(last, 0.05, 1250, 1000, 0.35).Noise(last, 0.02, 0.2, 0.8);
    }
    return clip.Tone(seconds, 0.35, 1047, 1047, 0.4);
}

}  // namespace

int main(int count, char** values) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", values[0]);
        return 2;
    }
    std::string folder = values[1];
    bool isWritten = true;
    for (const auto& effects : {TouchEffects(), RunnerEffects()})
        for (const auto& [name, score] : effects)
            isWritten &= Files::Write(fmt::format("{}/Sound Effects/{}.wav", folder, name),
                                      SoundWriter::ToWav(score.Frames(), Score::RATE));
    isWritten &= Files::Write(folder + "/Sounds/sync.ogg", SoundWriter::ToVorbis(SyncClip().Frames(), Score::RATE));
    isWritten &= Files::Write(folder + "/Sounds/lesson.ogg", SoundWriter::ToVorbis(LessonClip().Frames(), Score::RATE));
    for (auto [name, start] : {std::pair("even", 2), {"slow", 3}, {"swing", 0}})
        isWritten &= Files::Write(fmt::format("{}/Sounds/reel_{}.ogg", folder, name),
                                  SoundWriter::ToVorbis(ReelClip(start).Frames(), Score::RATE));
    return isWritten ? 0 : 1;
}
