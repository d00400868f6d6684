#pragma once
#include "platform/audio/sound_data.h"

// Sums simple voices, each of which dies away.
class Score {
public:
    static constexpr int RATE = 22050;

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

// The short effects that answer touches, by the names of their assets. They ship inside the program and also lie among
// the others on the content servers.
std::vector<std::pair<std::string, Score>> TouchEffects();
// Those that only ship inside it.
std::vector<std::pair<std::string, Score>> RunnerEffects();
