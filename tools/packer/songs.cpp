/*
 * Composes a song from the order's length, tempo and title and stores it in the bundle as Vorbis.
 * The Composer's constructor makes the choices first: mode, chords, instruments, key and two
 * tunes, drawn in turn from one Dice, so the order of the draws shapes the result. Play then goes
 * through the bars and lets each instrument add its waves to the shared Tape. The Tape only sums
 * while it is being filled; loudness, the closing fade and the limit to 16 bits come at the end,
 * in Frames.
 */
#include <array>

#include "packer/asset_order.h"
#include "packer/dice.h"
#include "platform/audio/sound_data.h"

// Composes the songs: a few bars of chords, bass, drums and a tune, which parts take up again with more or fewer
// instruments. A song begins with its first beat and keeps its tempo to the sample, since charts are laid on its beats.

namespace {

constexpr int RATE = 48000;

class Tape {
public:
    // m_right takes its size from m_left, so m_left has to stay declared first.
    explicit Tape(double seconds) : m_left(size_t(seconds * RATE)), m_right(m_left.size()) {}

    // `wave` gives the sound at a time since its start; pan -1 is left.
    template <class Wave>
    void Add(double start, double seconds, float loudness, float pan, Wave wave) {
        // Starts are rounded to the nearest sample and counted from the song's beginning, so
        // errors don't add up: at 128 bpm a beat is 0.46875 s, exactly 22500 samples.
        auto first = size_t(std::llround(start * RATE)), count = size_t(seconds * RATE);
        // The side that the sound leans to stays at full loudness and only the other one sinks:
        // pan -0.3 gives 1 on the left and 0.7 on the right.
        float left = loudness * std::min(1.f, 1 - pan), right = loudness * std::min(1.f, 1 + pan);
        // What reaches past the end of the tape is cut. The wave is called once for each sample,
        // in order, and the noise of snare and hat relies on that.
        for (size_t i = 0; i < count && first + i < m_left.size(); ++i) {
            // The last 300 samples, about 6 ms, run down to nothing, since a wave cut off in
            // mid-swing would click.
            float sound = wave(float(i) / RATE) * std::min(1.f, float(count - i) / 300);
            m_left[first + i] += sound * left;
            m_right[first + i] += sound * right;
        }
    }

    std::vector<SoundData::Frame> Frames() const {
        // The root of the mean square over both channels is brought to 0.2. The tiny addend below
        // keeps a silent tape from dividing by zero.
        double power = 0;
        for (size_t i = 0; i < m_left.size(); ++i) power += m_left[i] * m_left[i] + m_right[i] * m_right[i];
        // All songs are as loud as each other.
        float gain = 0.2f / float(std::sqrt(power / double(2 * m_left.size())) + 1e-9);
        std::vector<SoundData::Frame> frames(m_left.size());
        for (size_t i = 0; i < frames.size(); ++i) {
            // The last two seconds fade out in a straight line: with one second left the factor is
            // half the gain.
            float fade = std::min(1.f, float(frames.size() - i) / (2 * RATE)) * gain;
            // tanh bends peaks softly and stays within 1, so 30000 always fits into 16 bits. A
            // sound of 0.2 becomes 5921.
            auto sample = [&](float sound) { return int16_t(std::lround(std::tanh(sound * fade) * 30000)); };
            frames[i] = {sample(m_left[i]), sample(m_right[i])};
        }
        return frames;
    }

private:
    std::vector<float> m_left, m_right;
};

// Counts in whole turns, not radians: 0.25 gives 1. Pitch times seconds is therefore already the
// phase.
float Sine(float turns) {
    return std::sin((turns - std::floor(turns)) * 6.2831853f);
}

// Notes are numbered as in MIDI: 69 is 440 Hz, and 12 more double it, so 81 is 880 Hz.
float Pitch(int note) {
    return 440 * std::exp2(float(note - 69) / 12);
}

enum class Lead { Bell, Flute, Pulse, Pluck };

struct Style {
    // Has to hold seven entries, because Note takes seven steps for an octave.
    std::vector<int> scale;                  // half tones above the key
    std::vector<std::array<int, 4>> chords;  // steps of the scale, a bar each
    Lead lead;
    enum class Drums { Soft, Steady, Quick } drums;
};

class Composer {
public:
    // The tempo is held to at least 30 bpm, so a beat lasts at most two seconds and a zero can't
    // divide. The tape needs m_seconds, which is declared before it.
    Composer(const AssetOrder& order)
        : m_seconds(order.Number("seconds")),
          m_beat(60 / std::max(order.Number("bpm"), 30.0)),
          m_tape(m_seconds),
          m_dice(order.Fact("title")) {
        const std::vector<int> major = {0, 2, 4, 5, 7, 9, 11}, minor = {0, 2, 3, 5, 7, 8, 10};
        double bpm = 60 / m_beat;
        bool isMinor = m_dice.Chance(0.45f);
        m_style.scale = isMinor ? minor : major;
        // Steps count from 0, so {0, 4, 5, 3} in major is the common I, V, vi, IV.
        m_style.chords = isMinor ? std::vector<std::array<int, 4>>{{0, 5, 2, 6}, {0, 3, 5, 4}, {0, 6, 5, 6}}
                                 : std::vector<std::array<int, 4>>{{0, 4, 5, 3}, {0, 5, 3, 4}, {3, 4, 0, 5}};
        m_style.lead = bpm < 95 ? (m_dice.Chance(0.5f) ? Lead::Bell : Lead::Flute)
                                : (m_dice.Chance(0.5f) ? Lead::Pulse : Lead::Pluck);
        m_style.drums = bpm < 95 ? Style::Drums::Soft : bpm < 145 ? Style::Drums::Steady : Style::Drums::Quick;
        m_key = 50 + m_dice.Below(9);
        // Verse and chorus draw from the same list and may get the same chords; their tunes are
        // still made separately.
        m_verse = m_dice.Of(m_style.chords);
        m_chorus = m_dice.Of(m_style.chords);
        m_verseTune = Tune();
        m_chorusTune = Tune();
    }

    std::vector<SoundData::Frame> Play() {
        // One bar more than fit whole, so that a remainder is filled too. At 120 bpm, 61 seconds
        // give 31 bars, and the tape cuts the last in half.
        int bars = int(m_seconds / (4 * m_beat)) + 1;
        for (int bar = 0; bar < bars; ++bar) {
            // The first bar counts in. After that: four bars of verse, four of it with drums, eight of chorus.
            int place = (bar - 1) % 16;
            // Bar 1 has place 0, bar 5 brings the drums in, bar 9 begins the chorus. Bar 17 is
            // verse again, now full from its start. Bar 0 has place -1, hence the tests for it.
            bool isChorus = bar > 0 && place >= 8, isFull = bar > 0 && (place >= 4 || bar > 16);
            // The same as (bar - 1) % 4, but never negative: bar 1 takes the first chord.
            int chord = (isChorus ? m_chorus : m_verse)[size_t((bar + 3) % 4)];
            double start = bar * 4 * m_beat;
            if (bar == 0) {
                for (int beat = 0; beat < 4; ++beat) Hat(start + beat * m_beat, 0.5f);
                Pad(start, m_verse[0], 0.05f);
                continue;
            }
            Pad(start, chord, 0.07f);
            Bass(start, chord, isFull);
            Drums(start, isFull, place % 4 == 3);
            // Odd bars play the first half of the tune and even bars the second, as bar 1 opens
            // the verse.
            Melody(start, bar % 2, isChorus ? m_chorusTune : m_verseTune, chord, isChorus ? 0.3f : 0.22f);
            if (isChorus) Arpeggio(start, chord);
        }
        return m_tape.Frames();
    }

private:
    struct Step {
        int place;  // in eighths
        int length;
        int degree;  // of the scale, above the chord
    };

    // Rounds down, so steps below the key work too: degree -1 is octave -1, step 6, which in major
    // is one half tone under the key.
    int Note(int degree) const {
        int octave = int(std::floor(double(degree) / 7)), step = degree - octave * 7;
        return m_key + 12 * octave + m_style.scale[size_t(step)];
    }

    // Two bars that a part keeps coming back to.
    std::vector<Step> Tune() {
        std::vector<Step> tune;
        int degree = 2 * m_dice.Below(3);
        for (int place = 0; place < 16;) {
            // After an odd place comes a single eighth, which leads back onto the beat.
            int length = place % 2 ? 1 : 1 + m_dice.Below(3);
            // Places 6 and 14 fill their bar exactly. No note crosses the bar line, where Melody
            // splits the tune.
            if (place % 8 == 6) length = 2;
            length = std::min(length, 16 - place);
            // A rest leaves the step out, but the degree moves on all the same. The first place
            // always sounds, so a tune is never empty.
            if (place == 0 || !m_dice.Chance(0.18f)) tune.push_back({place, length, degree});
            degree = std::clamp(degree + m_dice.Below(5) - 2, -1, 7);
            place += length;
        }
        return tune;
    }

    // Plays root, third and fifth, spread from left to right. Each has a twin 0.3% higher, which
    // makes the chord shimmer slowly: at 220 Hz, about two swells in three seconds.
    void Pad(double start, int chord, float loudness) {
        for (int voice : {0, 2, 4}) {
            float pitch = Pitch(Note(chord + voice));
            m_tape.Add(start, 4 * m_beat, loudness, float(voice - 2) * 0.3f, [=](float t) {
                return std::min(1.f, t * 8) * (Sine(pitch * t) + Sine(pitch * 1.003f * t) + 0.3f * Sine(2 * pitch * t));
            });
        }
    }

    void Bass(double start, int chord, bool isBusy) {
        // Chords above step 3 go down one more octave, so the bass stays low instead of climbing
        // with them.
        float pitch = Pitch(Note(chord) - 12 - (chord > 3 ? 12 : 0));
        for (int eighth = 0; eighth < 8; ++eighth) {
            bool isOn = isBusy ? eighth % 2 == 0 || m_style.drums != Style::Drums::Soft : eighth % 4 == 0;
            if (!isOn) continue;
            float octave = isBusy && eighth % 4 == 3 ? 2.f : 1.f;
            m_tape.Add(start + eighth * m_beat / 2, m_beat * (isBusy ? 0.5 : 1.5), 0.3f, 0, [=](float t) {
                return (Sine(pitch * octave * t) + 0.4f * Sine(2 * pitch * octave * t)) * std::exp(-4 * t);
            });
        }
    }

    // The pitch falls quickly: the phase grows by 160 turns a second at first and soon by only 48.
    void Kick(double start) {
        m_tape.Add(start, 0.3, 0.75f, 0, [](float t) {
            return std::exp(-12 * t) * std::sin(6.2831853f * (48 * t + 3.2f * (1 - std::exp(-35 * t))));
        });
    }
    // The noise begins from a fixed number, so snares differ only in loudness. The state lives in
    // the lambda and wraps as unsigned.
    void Snare(double start, float loudness) {
        uint32_t state = 12345;
        m_tape.Add(start, 0.2, loudness, 0.1f, [=](float t) mutable {
            state = state * 1664525 + 1013904223;
            float noise = float(int32_t(state)) / 2147483648.f;
            return noise * std::exp(-22 * t) * 0.8f + Sine(185 * t) * std::exp(-25 * t) * 0.6f;
        });
    }
    void Hat(double start, float loudness) {
        uint32_t state = 777;
        float last = 0;
        m_tape.Add(start, 0.06, loudness * 0.4f, -0.3f, [=](float t) mutable {
            state = state * 1664525 + 1013904223;
            // The difference of neighbouring samples drops the low part of the noise and leaves a
            // hiss.
            float noise = float(int32_t(state)) / 2147483648.f, sharp = noise - last;
            last = noise;
            return sharp * std::exp(-70 * t);
        });
    }

    void Drums(double start, bool isFull, bool hasFill) {
        for (int eighth = 0; eighth < 8; ++eighth) {
            double time = start + eighth * m_beat / 2;
            bool isBeat = eighth % 2 == 0, isBack = eighth % 4 == 2;
            switch (m_style.drums) {
                case Style::Drums::Soft:
                    if (eighth == 0 || eighth == 5) Kick(time);
                    if (eighth == 4 && isFull) Snare(time, 0.25f);
                    break;
                case Style::Drums::Steady:
                    if (isBeat) Kick(time);
                    if (isBack && isFull) Snare(time, 0.35f);
                    break;
                case Style::Drums::Quick:
                    if (eighth == 0 || eighth == 3 || eighth == 4) Kick(time);
                    if (isBack) Snare(time, isFull ? 0.4f : 0.2f);
                    break;
            }
            Hat(time, isBeat ? 0.35f : 0.6f);
            // The fill falls on the last and third last sixteenth of the bar, between the eighths.
            if (hasFill && isFull && eighth >= 6) Snare(time + m_beat / 4, 0.2f);
        }
    }

    // Long notes have their degree brought to an even one: 5 becomes 4, and -1 becomes 0, as the
    // division rounds toward zero.
    void Melody(double start, bool isFirst, const std::vector<Step>& tune, int chord, float loudness) {
        for (const Step& step : tune) {
            if ((step.place < 8) != isFirst) continue;
            // Long notes lie in the chord.
            int degree = step.length > 1 ? chord + step.degree / 2 * 2 : chord + step.degree;
            float pitch = Pitch(Note(degree) + 12);
            double length = step.length * m_beat / 2;
            double time = start + (step.place % 8) * m_beat / 2;
            Lead lead = m_style.lead;
            // Notes ring a little into the next: an eighth at 120 bpm lasts 0.34 s instead of
            // 0.25.
            m_tape.Add(time, length * 0.95 + 0.1, loudness, 0.15f, [=](float t) {
                switch (lead) {
                    case Lead::Bell:
                        return std::exp(-3 * t) * (Sine(pitch * t) + 0.4f * Sine(2.76f * pitch * t) * std::exp(-6 * t));
                    case Lead::Flute:
                        return std::min(1.f, t * 25) * std::exp(-t) * Sine(pitch * t + 0.01f * Sine(5 * t));
                    case Lead::Pulse:
                        return std::exp(-2 * t) * 0.55f * std::tanh(3 * Sine(pitch * t) + 0.8f);
                    case Lead::Pluck:
                        return std::exp(-5 * t) * (Sine(pitch * t) + 0.5f * Sine(2 * pitch * t) +
                                                   0.3f * Sine(3 * pitch * t) * std::exp(-8 * t));
                }
                return 0.f;
            });
        }
    }

    // Climbs root, third, fifth and octave four times a bar, changing sides with each sixteenth.
    void Arpeggio(double start, int chord) {
        for (int i = 0; i < 16; ++i) {
            constexpr int steps[] = {0, 2, 4, 7};
            float pitch = Pitch(Note(chord + steps[i % 4]) + 12);
            m_tape.Add(start + i * m_beat / 4, m_beat / 2, 0.07f, i % 2 ? 0.6f : -0.6f,
                       [=](float t) { return std::exp(-9 * t) * (Sine(pitch * t) + 0.3f * Sine(3 * pitch * t)); });
        }
    }

    double m_seconds, m_beat;
    Tape m_tape;
    Dice m_dice;
    Style m_style;
    int m_key = 0;
    std::array<int, 4> m_verse{}, m_chorus{};
    std::vector<Step> m_verseTune, m_chorusTune;
};

}  // namespace

// A Composer serves for one song: Play adds to its tape, so playing twice would lay the music over
// itself.
void Makers::Song(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("sound", order.name, SoundWriter::ToVorbis(Composer(order).Play(), RATE, 0.1f));
}
