/*
 * Splits a spectrum into eight bands, each about twice as wide as the one before, and scales them
 * by the highest level met so far. State carries over between calls, and the buffers sink per
 * call, not per second.
 */
#include "games/ruradivove/sound/band_analysis.h"

void BandAnalysis::Update(std::span<const float, SAMPLES> samples) {
    constexpr float FIRST_DECREASE = 0.005f, FASTER = 1.2f;
    size_t next = 0;
    float amplitude = 0, buffered = 0;
    for (size_t band = 0; band < BANDS; ++band) {
        // The bands end at 2, 6, 14, 30, 62, 126 and 254; doubling would end the last at 510, so
        // it takes the two samples left as well.
        size_t end = band + 1 == BANDS ? size_t(SAMPLES) : next + (size_t(2) << band);
        float sum = 0;
        for (; next < end; ++next) sum += samples[next] * float(next + 1);
        float level = FreqBand[band] = sum / float(end) * 10;

        float &buffer = FreqBandBuffer[band], &decrease = m_bufferDecrease[band];
        if (level > buffer) {
            buffer = level;
            decrease = FIRST_DECREASE;
        } else if (level < buffer) {
            buffer -= decrease;
            decrease *= FASTER;
        }
        // Starting from 1, the highest level is never zero to divide by, and a quiet song stays
        // below full level.
        m_highest[band] = std::max(m_highest[band], level);
        amplitude += AudioBand[band] = level / m_highest[band];
        buffered += AudioBandBuffer[band] = buffer / m_highest[band];
    }
    m_highestAmplitude = std::max(m_highestAmplitude, amplitude);
    Amplitude = amplitude / m_highestAmplitude;
    AmplitudeBuffer = buffered / m_highestAmplitude;
}
