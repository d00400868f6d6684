/*
 * Builds the effects that answer touches as pairs of a file name and a Score. Most names come from
 * the enumerators of eSoundEffect, so renaming one there also renames its file. One score begins
 * empty in the list and gets its notes afterwards, by its place in the list.
 */
#include "core/sound/sound_effect.h"
#include "make_sounds/score.h"
#include "platform/device/culture.h"

// As the sound table names their assets.
static std::string NameOf(eSoundEffect effect) {
    // The enumerator's own spelling in lower case: SE_Snap becomes "se_snap".
    return Culture::ToLower(EnumName(effect));
}

std::vector<std::pair<std::string, Score>> TouchEffects() {
    using enum eSoundEffect;
    std::vector<std::pair<std::string, Score>> effects = {
        {"Touch", Score(0.12).Tone(0, 0.1, 900, 1100, 0.5)},
        {NameOf(SE_Snap), Score(0.15).Noise(0, 0.06, 0.9, 0.9).Tone(0, 0.05, 1900, 1500, 0.4)},
        {NameOf(SE_Clap1), Score(0.25).Noise(0, 0.03, 0.7, 0.6).Noise(0.015, 0.2, 0.9, 0.7)},
        // A perfect space rings, so that the ear can tell it from a near one.
        {NameOf(SE_Clap2),
         Score(0.35).Noise(0, 0.03, 0.7, 0.5).Noise(0.02, 0.2, 0.8, 0.55).Tone(0, 0.33, 2093, 2093, 0.3)},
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
    // Place 10 is SE_Blueprint_03, which stands silent in the list above; an entry put in before
    // it would shift these notes to another effect. The four notes climb an octave in equal steps,
    // about 523, 659, 830 and 1046 hertz, and the last ends at 0.7 of the 0.8 seconds.
    for (int note = 0; note < 4; ++note)
        effects[10].second.Tone(0.1 * note, 0.4, 523 * std::pow(2, note / 3.0), 523 * std::pow(2, note / 3.0), 0.4);
    return effects;
}
