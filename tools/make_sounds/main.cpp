#include "make_sounds/score.h"
#include "platform/device/files.h"

// Makes the sounds that ship inside the program: the short effects that answer touches, and the clip by which players
// match notes and sound:
//   make_sounds builtin

namespace {

// Two seconds round and round. The beat that the note stands for is the high one; three others lead up to it.
Score SyncClip() {
    constexpr double beat = 1.08, step = 0.5;
    Score clip(4 * step);
    for (int i = -2; i <= 1; ++i) clip.Tone(beat + i * step, 0.15, i ? 660 : 1320, i ? 660 : 1320, i ? 0.35 : 0.7, 0.5);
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
    return isWritten ? 0 : 1;
}
