/*
 * Pulls a sixtieth of a second of sound along with each frame, keeps a smoothed copy of one
 * channel, and finds a kick where the power of that copy grows most.
 */
#include "support/drum_ear.h"

#include <numeric>

#include "platform/audio/audio.h"
#include "support/bench.h"

constexpr int EAR_RATE = 48000;

DrumEar::DrumEar() {
    Audio::Open(Audio::Output::Manual);
}

DrumEar::~DrumEar() {
    Audio::Close();
}

void DrumEar::Step(Bench& bench) {
    std::vector<float> mix = Audio::Pull(EAR_RATE / 60);
    // The level moves 3 % of the way to each left sample, which flattens fast swings and keeps the
    // slow ones.
    for (size_t i = 0; i < mix.size(); i += 2) m_deep.push_back(m_level += (mix[i] - m_level) * 0.03f);
    bench.Step();
}

double DrumEar::Now() const {
    return double(m_deep.size()) / EAR_RATE;
}

// Compares the 25 ms after a moment with the 25 ms before it, in steps of 1 ms. About 0.225 s must
// have been heard on either side, or at() throws; without a rise the result is 0.
double DrumEar::KickNear(double about) const {
    constexpr size_t SPAN = EAR_RATE / 40;
    auto power = [&](size_t from) {
        return std::inner_product(&m_deep.at(from), &m_deep.at(from + SPAN), &m_deep[from], 0.0);
    };
    double best = 0, bestRise = 0;
    for (double time = about - 0.2; time < about + 0.2; time += 0.001) {
        auto sample = size_t(time * EAR_RATE);
        if (double rise = power(sample) - power(sample - SPAN); rise > bestRise) best = time, bestRise = rise;
    }
    return best;
}
