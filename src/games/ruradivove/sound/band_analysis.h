#pragma once

// What a song's spectrum says of its eight bands, from the bass up: how loud each is now, compared with its loudest
// moment so far. The buffered levels rise at once and sink ever faster, which is calmer to look at.
class BandAnalysis {
public:
    static constexpr int SAMPLES = 512, BANDS = 8;
    using Levels = std::array<float, BANDS>;

    void Update(std::span<const float, SAMPLES> samples);

    Levels FreqBand{}, FreqBandBuffer{};
    Levels AudioBand{}, AudioBandBuffer{};     // 0 to 1
    float Amplitude = 0, AmplitudeBuffer = 0;  // of all bands

private:
    Levels m_bufferDecrease{};
    Levels m_highest{1, 1, 1, 1, 1, 1, 1, 1};
    float m_highestAmplitude = 1;
};
