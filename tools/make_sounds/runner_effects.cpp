/*
 * Builds each effect of the beat runner from tones and bursts of noise summed into a Score. The
 * caller turns every score into a WAV file under the name paired with it.
 */
#include "make_sounds/score.h"

// The short effects of the beat runner, by the names of their files.
std::vector<std::pair<std::string, Score>> RunnerEffects() {
    // Three swings, each higher than the one before.
    auto swing = [](double pitch) {
        // The tone falls to the given pitch from 1.6 times as high: swing(520) slides from 832 to
        // 520 hertz.
        return Score(0.22).Noise(0, 0.14, 0.35, 0.75).Tone(0, 0.12, pitch * 1.6, pitch, 0.2, 0.1);
    };
    Score run(1);
    for (int step = 0; step < 8; ++step)
        run.Tone(step * 0.12, 0.07, step % 2 ? 260 : 220, 120, 0.45).Noise(step * 0.12, 0.03, 0.25, 0.4);
    Score drag(0.5);
    // A grain lasts 0.06 seconds and the next begins after 0.05, so they overlap into one scrape.
    // The last would end at 0.51 and is cut off at the score's half second.
    for (int grain = 0; grain < 10; ++grain) drag.Noise(grain * 0.05, 0.06, 0.3, 0.35 + 0.05 * (grain % 3));
    return {
        {"drag", drag},
        {"miss", Score(0.4).Tone(0, 0.18, 330, 260, 0.5).Tone(0.14, 0.24, 247, 165, 0.5)},
        {"se_button_touch_01", Score(0.12).Tone(0, 0.1, 780, 980, 0.5)},
        {"run", run},
        {"single_hit_1", swing(520)},
        {"single_hit_2", swing(620)},
        {"single_hit_3", swing(740)},
        {"shield",
         Score(0.4).Noise(0, 0.03, 0.5, 0.8).Tone(0, 0.38, 1568, 1560, 0.35, 0.5).Tone(0, 0.3, 2093, 2090, 0.2)},
        {"monster", Score(0.3).Noise(0, 0.08, 0.7, 0.3).Tone(0, 0.22, 420, 130, 0.7)},
        {"player_hit", Score(0.35).Noise(0, 0.1, 0.7, 0.25).Tone(0, 0.3, 240, 80, 0.8)},
    };
}
