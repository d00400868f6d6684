#include "core/sound_effect.h"
#include "platform/audio/sound_data.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"

// Makes the sounds that ship inside the program: the short effects that answer touches, and the clip by which players
// match notes and sound:
//   make_sounds builtin

namespace {

constexpr int RATE = 22050;

// Sums simple voices, each of which dies away.
class Score {
public:
    explicit Score(double seconds) : m_samples(size_t(seconds * RATE)) {}

    // From one pitch to another, in hertz; `tone` adds overtones.
    Score& Tone(double start, double seconds, double from, double to, double strength, double tone = 0.3) {
        double phase = 0;
        return Add(start, seconds, [&](double part) {
            phase += (from + (to - from) * part) / RATE;
            double wave = std::sin(2 * M_PI * phase) + tone * std::sin(4 * M_PI * phase) +
                          tone * tone * std::sin(6 * M_PI * phase);
            return wave * strength * std::exp(-5 * part);
        });
    }
    // A burst of noise, such as of hands; a higher `color` sounds brighter.
    Score& Noise(double start, double seconds, double strength, double color) {
        double low = 0;
        return Add(start, seconds, [&](double part) {
            m_state = m_state * 1664525 + 1013904223;
            double noise = double(m_state >> 8) / double(1 << 23) - 1;
            low += (noise - low) * (1 - color);
            return (noise - low) * strength * std::exp(-7 * part);
        });
    }

    std::vector<SoundData::Frame> Frames() const {
        std::vector<SoundData::Frame> frames;
        for (double sample : m_samples) {
            auto value = int16_t(std::lround(std::tanh(sample) * 30000));
            frames.push_back({value, value});
        }
        return frames;
    }

private:
    template <class Wave>
    Score& Add(double start, double seconds, Wave wave) {
        auto first = size_t(start * RATE), count = size_t(seconds * RATE);
        for (size_t i = 0; i < count && first + i < m_samples.size(); ++i)
            m_samples[first + i] += std::min(1.0, double(i) / 40) * wave(double(i) / double(count));
        return *this;
    }

    std::vector<double> m_samples;
    uint32_t m_state = 1;
};

// As the sound table names their assets.
std::string NameOf(eSoundEffect effect) {
    return Culture::ToLower(EnumName(effect));
}

std::vector<std::pair<std::string, Score>> TouchEffects() {
    using enum eSoundEffect;
    std::vector<std::pair<std::string, Score>> effects = {
        {"Touch", Score(0.12).Tone(0, 0.1, 900, 1100, 0.5)},
        {NameOf(SE_Snap), Score(0.15).Noise(0, 0.06, 0.9, 0.9).Tone(0, 0.05, 1900, 1500, 0.4)},
        {NameOf(SE_Clap1), Score(0.25).Noise(0, 0.03, 0.7, 0.6).Noise(0.015, 0.2, 0.9, 0.7)},
        {NameOf(SE_Clap2), Score(0.25).Noise(0, 0.03, 0.7, 0.5).Noise(0.02, 0.2, 0.9, 0.55)},
        {NameOf(SE_Touch), Score(0.12).Tone(0, 0.1, 1300, 1500, 0.5)},
        {NameOf(SE_Drag), Score(0.2).Tone(0, 0.18, 700, 1200, 0.4)},
        {NameOf(SE_Ready), Score(0.7).Tone(0, 0.25, 523, 523, 0.5).Tone(0.25, 0.4, 659, 659, 0.5)},
        {NameOf(SE_Go), Score(0.7).Tone(0, 0.65, 1047, 1047, 0.5).Tone(0, 0.65, 784, 784, 0.4)},
        {NameOf(SE_Blueprint_01), Score(0.4).Noise(0, 0.1, 0.5, 0.4).Tone(0, 0.35, 300, 260, 0.6)},
        {NameOf(SE_Blueprint_02), Score(0.5).Tone(0, 0.2, 440, 660, 0.5).Tone(0.12, 0.3, 660, 880, 0.4)},
        {NameOf(SE_Blueprint_03), Score(0.8)},
        {NameOf(SE_ButtonType1), Score(0.1).Tone(0, 0.08, 600, 750, 0.5)},
        {NameOf(Monster_Hit), Score(0.35).Noise(0, 0.12, 0.8, 0.2).Tone(0, 0.3, 180, 60, 0.9)},
    };
    for (int note = 0; note < 4; ++note)
        effects[10].second.Tone(0.1 * note, 0.4, 523 * std::pow(2, note / 3.0), 523 * std::pow(2, note / 3.0), 0.4);
    return effects;
}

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
                                  SoundWriter::ToWav(score.Frames(), RATE));
    isWritten &= Files::Write(folder + "/Sounds/sync.ogg", SoundWriter::ToVorbis(SyncClip().Frames(), RATE));
    return isWritten ? 0 : 1;
}
