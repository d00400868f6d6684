#include "make_sounds/score.h"
#include "platform/device/files.h"

// Makes the sounds that ship inside the program: the short effects that answer touches, the clip by which players
// match notes and sound, and the lessons' music:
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

}  // namespace

int main(int count, char** values) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", values[0]);
        return 2;
    }
    std::string folder = values[1];
    bool isWritten = true;
    for (const auto& [name, score] : TouchEffects())
        isWritten &= Files::Write(fmt::format("{}/Sound Effects/{}.wav", folder, name),
                                  SoundWriter::ToWav(score.Frames(), Score::RATE));
    isWritten &= Files::Write(folder + "/Sounds/sync.ogg", SoundWriter::ToVorbis(SyncClip().Frames(), Score::RATE));
    isWritten &= Files::Write(folder + "/Sounds/lesson.ogg", SoundWriter::ToVorbis(LessonClip().Frames(), Score::RATE));
    return isWritten ? 0 : 1;
}
