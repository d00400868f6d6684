/*
 * Composes the sound effects from tones and noises and packs them as Vorbis clips. Small builders
 * each return a score for one kind of sound, and a table gives scores to names, some with further
 * tones or noises layered on top. The table is filled on first use and only read afterwards.
 * EffectClip looks up a name there and encodes its score, and Effect puts the clip into a bundle
 * under that same name.
 */
#include "make_sounds/score.h"
#include "packer/asset_order.h"
#include "platform/scene/entity.h"

namespace {

// Pitches in hertz. An octave doubles the number, as from A4 at 440 to A5 at 880.
constexpr double C4 = 261.63, E4 = 329.63, G4 = 392, A4 = 440, C5 = 523.25, D5 = 587.33, E5 = 659.26, G5 = 783.99,
                 A5 = 880, C6 = 1046.5, E6 = 1318.5, G6 = 1568;

// Notes one after the other; the last one rings on.
Score Notes(std::initializer_list<double> pitches, double step, double ring = 0.5, double tone = 0.35) {
    // Just long enough for the last note to ring out. Two notes with a step of 0.09 and a ring of
    // 0.5 make 0.68 seconds: the second starts at 0.09 and lasts 0.59.
    Score score(step * double(pitches.size()) + ring);
    double start = 0;
    for (double pitch : pitches) {
        // Each note lasts a step and the ring, so it still sounds under the ones that follow.
        score.Tone(start, step + ring, pitch, pitch, 0.45, tone);
        start += step;
    }
    return score;
}

// Noise over the whole length, a burst of noise in the first 30 percent, and a tone that sinks
// from 130 to 35 hertz. `strength` scales all three, so their balance stays the same.
Score Boom(double seconds, double strength) {
    return Score(seconds)
        .Noise(0, seconds, strength, 0.12)
        .Noise(0, seconds * 0.3, strength * 0.7, 0.5)
        .Tone(0, seconds, 130, 35, strength);
}

// The second noise joins after a fifth of the time and lasts the other four fifths, so both end
// together. The tone glides from `from` to `to`, and falls if `to` is lower, as in 900 to 200.
Score Whoosh(double seconds, double from, double to) {
    return Score(seconds)
        .Noise(0, seconds, 0.7, 0.75)
        .Noise(seconds * 0.2, seconds * 0.8, 0.6, 0.6)
        .Tone(0, seconds, from, to, 0.25, 0.1);
}

// The same short sound again and again.
Score Roll(double seconds, double step, double pitch, double rise = 1) {
    // A hit may start just before `seconds` and lasts 0.06, so the extra 0.1 leaves room for the
    // last one.
    Score score(seconds + 0.1);
    // The step must be above zero or the loop never ends. `rise` multiplies the pitch after each
    // hit: 0.6 seconds with a step of 0.09, a pitch of 300 and a rise of 1.12 give seven hits,
    // from 300 up to about 592 hertz.
    for (double time = 0; time < seconds; time += step, pitch *= rise)
        score.Tone(time, 0.06, pitch, pitch, 0.4).Noise(time, 0.02, 0.3, 0.8);
    return score;
}

// Sixty claps for each second, with times and strengths computed from the index alone, so the same
// length always gives the same applause. It must be longer than 0.15 seconds, or the start times
// would turn negative.
Score Clapping(double seconds) {
    Score score(seconds);
    for (int i = 0; i < int(seconds * 60); ++i) {
        // Steps of the golden ratio, taken modulo 1, scatter the claps evenly without a visible
        // pattern. For 2.5 seconds, clap 1 starts at about 1.45 and clap 2 at about 0.55. Taking
        // off 0.15 lets the last clap, 0.1 long, end before the score does.
        double time = std::fmod(i * 0.61803, 1.0) * (seconds - 0.15);
        // The sine makes the applause swell and fade: a strength of 0.05 at the start, up to 0.3
        // in the middle. The last value cycles through five steps so that neighbors differ a
        // little.
        score.Noise(time, 0.1, 0.25 * std::sin(M_PI * time / seconds) + 0.05, 0.6 + 0.03 * (i % 5));
    }
    return score;
}

Score Siren(double seconds, double low, double high) {
    Score score(seconds);
    // A cycle of 0.8 seconds goes up for one half and down for the other. It starts if its first
    // half still fits, with 0.01 of slack for rounding in the sums: 1.6 seconds give two cycles,
    // at 0 and 0.8. Each tone lasts 0.42 rather than 0.4, so it overlaps the next and leaves no
    // gap.
    for (double time = 0; time + 0.4 <= seconds + 0.01; time += 0.8)
        score.Tone(time, 0.42, low, high, 0.9, 0.5).Tone(time + 0.4, 0.42, high, low, 0.9, 0.5);
    return score;
}

// A burst of noise with two short rising tones in it, the second later and higher.
Score Splash() {
    return Score(0.9).Noise(0, 0.7, 0.9, 0.45).Tone(0.1, 0.2, 500, 900, 0.3).Tone(0.25, 0.2, 700, 1300, 0.25);
}

Score Coin() {
    return Score(0.6).Tone(0, 0.1, 1976, 1976, 0.4).Tone(0.08, 0.5, 2637, 2637, 0.45);
}

// Twenty voices, from a large animal's to a small one's.
Score AnimalVoice(int kind) {
    // Since 7 and 20 share no factor, kinds 1 to 20 hit each step from 0 to 19 once, and seven
    // steps make an octave. Kind 20 gets step 0 and 140 hertz, kind 1 step 7 and 280, kind 17 step
    // 19 and about 919. The remainder by 3 picks the glide: 0 rises by half, 1 falls to 0.6, 2
    // rises slightly.
    double pitch = 140 * std::exp2(double(kind * 7 % 20) / 7), glide = kind % 3 == 0 ? 1.5 : kind % 3 == 1 ? 0.6 : 1.1;
    Score voice(0.6);
    // Odd kinds call twice, even ones once. The second call ends at 0.46, within the 0.6 seconds.
    for (int call = 0; call <= kind % 2; ++call)
        voice.Tone(call * 0.24, 0.22, pitch, pitch * glide, 0.5, 0.8).Noise(call * 0.24, 0.1, 0.12, 0.5);
    return voice;
}

// A slow tune for talking at a table, eight seconds round and round.
Score TableTune() {
    Score score(8);
    constexpr double bass[] = {110, 130.81, 98, 82.41};
    constexpr double tune[] = {A4, C5, E5, C5, C5, E5, G5, E5, G4, C5, D5, C5, E4, G4, C5, G4};
    // Sixteen steps of half a second fill the eight seconds, with a new bass note on every fourth.
    // The last bass note ends at 7.9 and the last tune note at 7.95, so nothing is cut where the
    // tune starts over.
    for (int i = 0; i < 16; ++i) {
        if (i % 4 == 0) score.Tone(i * 0.5, 1.9, bass[i / 4], bass[i / 4], 0.5);
        score.Tone(i * 0.5, 0.45, tune[i], tune[i], 0.2).Noise(i * 0.5 + 0.25, 0.04, 0.12, 0.9);
    }
    return score;
}

// Names are compared with their case, so "qz_timer" with one second and "QZ_Timer" with ten are
// different effects.
const std::map<std::string, Score>& Effects() {
    // Filled once, by the first call. The language makes other threads wait until that is done,
    // and after it the map is const, so clips may be made on several threads.
    static const std::map<std::string, Score> effects = [] {
        // Calls chained to a builder add to its score. In "QZ_Countdown1" the roll hits at 0, 1,
        // 2, 3, 4 and 5 seconds, and a C6 of one second is laid over the last hit.
        std::map<std::string, Score> all = {
            {"se_box_open_01", Roll(0.6, 0.09, 300, 1.12)},
            {"se_box_open_02", Notes({C5, E5, G5, C6, E6}, 0.07, 0.8)},
            {"se_itembuy_01", Coin()},
            {"se_itembuy_02", Notes({G5, C6}, 0.09)},
            {"se_attendance", Boom(0.25, 0.6).Tone(0.12, 0.1, A5, A5, 0.3)},
            {"se_itemget", Notes({E5, G5, C6}, 0.08)},
            {"se_levelup", Notes({C5, C5, C5, E5, G5, E5, G5, C6}, 0.1, 1.0)},
            {"roll_lock", Score(0.15).Noise(0, 0.04, 0.8, 0.7).Tone(0, 0.12, 420, 380, 0.5)},
            {"gain_coin", Coin()},
            {"gain_star", Notes({A5, E6, C6, G6}, 0.05, 0.5, 0.1)},
            {"intro_ranking", Notes({G4, C5, G4, C5, E5, G5}, 0.16, 1.2, 0.6)},
            {"intro_challenge", Notes({A4, A4, E5, A4, A4, G5, E5}, 0.14, 1.2, 0.6)},
            {"result_win", Notes({C5, E5, G5, C6, G5, C6, E6}, 0.15, 1.5, 0.5)},
            {"result_lose", Notes({E5, D5, C5, A4, G4}, 0.28, 1.0, 0.5)},
            {"se_title_applause", Clapping(2.5)},
            {"se_title_fullwow", Clapping(2).Tone(0, 0.8, 400, 900, 0.3).Tone(0.1, 0.9, 500, 1100, 0.3)},
            {"se_title_select1", Notes({E5}, 0.05, 0.2)},
            {"se_title_select2", Notes({A5}, 0.05, 0.2)},
            {"se_title_vote", Notes({G5, G5}, 0.07, 0.2)},
            {"se_smtb_win", Notes({G5, A5, C6, E6}, 0.12, 1)},
            {"se_smtb_end", Notes({C6, G5, E5, C5}, 0.12, 1)},
            {"se_smtb_roll", Roll(1.5, 0.05, 700)},
            {"se_smtb_intro", Notes({C4, G4, C5, G5, C6}, 0.15, 1)},
            {"se_bs_intro", Notes({A4, A4, C5, A4, E5}, 0.18, 0.8, 0.7)},
            {"se_bs_bomb", Boom(1.4, 1.2)},
            {"se_bs_siren", Siren(1.6, 500, 900)},
            {"se_bs_save", Notes({C5, G5, E6}, 0.08)},
            {"se_bs_outro", Notes({E5, C5, A4}, 0.2, 0.8)},
            {"meeting_arrow", Whoosh(0.4, 500, 1200)},
            {"meeting_fail", Notes({E5, C5}, 0.2, 0.6)},
            {"meeting_success", Notes({E5, A5, C6, E6}, 0.12, 1)},
            {"meeting_select", Notes({C6}, 0.04, 0.25)},
            {"meeting_movearrow", Notes({G5}, 0.03, 0.12)},
            {"meeting_noarrow", Notes({C4, C4}, 0.1, 0.2)},
            {"zombie_siren", Siren(2.4, 220, 330)},
            {"zombie_scrach",
             Score(0.5).Noise(0, 0.15, 0.8, 0.5).Noise(0.1, 0.15, 0.8, 0.4).Noise(0.2, 0.25, 0.8, 0.3)},
            {"monster_land", Boom(0.9, 1)},
            {"monster_timewatch", Roll(2, 0.25, 1200)},
            {"monster_attack", Whoosh(0.35, 300, 90).Noise(0.2, 0.15, 0.9, 0.3)},
            {"explorer_shield", Score(0.8).Tone(0, 0.8, 700, 1400, 0.4, 0.6).Tone(0.05, 0.7, 705, 1410, 0.4, 0.6)},
            {"explorer_attack", Whoosh(0.3, 900, 200)},
            {"exp_reset", Notes({C6, A5, E5}, 0.06, 0.3)},
            {"exp_shockwave", Boom(1.1, 0.9)},
            {"exp_hammer", Boom(0.5, 1).Tone(0, 0.3, 900, 850, 0.3)},
            {"exp_potal", Score(1.2).Tone(0, 1.2, 200, 800, 0.4, 0.5).Tone(0, 1.2, 203, 812, 0.4, 0.5)},
            {"exp_gaugeup", Score(0.5).Tone(0, 0.5, 400, 1000, 0.45)},
            {"frozen_ice", Notes({G6, E6, G6, C6}, 0.03, 0.5, 0.05).Noise(0, 0.15, 0.5, 0.9)},
            {"df_ring", Notes({A5, A5, A5}, 0.18, 0.9, 0.8)},
            {"pp_splash", Splash()},
            {"pp_watermelon1", Boom(0.2, 0.6)},
            {"pp_watermelon2", Boom(0.3, 0.8).Noise(0.03, 0.25, 0.6, 0.4)},
            {"rps_bankrupt", Notes({G4, E4, C4}, 0.25, 0.8, 0.7)},
            {"liar_bgm", TableTune()},
            {"liar_jobopen", Notes({E4, A4, E5}, 0.15, 0.7)},
            {"liar_liarlose", Notes({C5, E5, A5}, 0.15, 0.9)},
            {"liar_liaropen", Boom(0.8, 0.7).Tone(0.1, 0.6, 220, 208, 0.5, 0.7)},
            {"qz_timer", Roll(1, 0.5, 1500)},
            {"QZ_Intro", Notes({C4, E4, G4, C5, G4, C5, E5, G5, C6}, 0.2, 2, 0.6)},
            {"QZ_Clap", Clapping(4)},
            {"QZ_Choose", Notes({E5, A5}, 0.06, 0.3)},
            {"QZ_Result_Correct", Notes({G5, C6, E6}, 0.09, 0.7)},
            {"QZ_Result_Wrong", Score(0.9).Tone(0, 0.35, 190, 180, 0.6, 0.9).Tone(0.4, 0.5, 170, 150, 0.6, 0.9)},
            {"QZ_Result_Win", Notes({C5, C5, C5, E5, G5, E5, G5, C6, E6}, 0.14, 2, 0.6)},
            {"QZ_MiddleRanking", Notes({G4, C5, E5, G5, E5, G5, C6}, 0.13, 1.2, 0.6)},
            {"QZ_Ruzizoz", Score(0.35).Tone(0, 0.15, 400, 900, 0.5).Tone(0.12, 0.2, 900, 1300, 0.4)},
            {"QZ_Timer", Roll(10, 0.5, 1500)},
            {"QZ_Countdown1", Roll(6, 1, 880).Tone(5, 1, C6, C6, 0.5)},
            {"QZ_Chance_Gold", Notes({C5, E5, G5, C6, E6, G6}, 0.07, 1)},
            {"QZ_Chance_Good", Notes({E5, G5, C6}, 0.1, 0.8)},
            {"QZ_Chance_Bad", Notes({G4, E4, C4}, 0.18, 0.8, 0.8)},
            {"QZ_Roulette1", Score(0.1).Tone(0, 0.08, 1400, 1100, 0.5).Noise(0, 0.02, 0.3, 0.8)},
            {"QZ_Roulette2", Score(0.12).Tone(0, 0.1, 1150, 900, 0.5).Noise(0, 0.02, 0.3, 0.8)},
            {"QZ_Roulette3", Score(0.16).Tone(0, 0.14, 900, 700, 0.6).Noise(0, 0.03, 0.3, 0.8)},
            {"Zoo_intro4", Notes({C5, E5, G5, E5, C6, G5, C6}, 0.13, 1.2, 0.5)},
            {"Zoo_turn", Notes({G5, C6}, 0.1, 0.6)},
            {"Zoo_pop", Score(0.2).Noise(0, 0.06, 0.9, 0.5).Tone(0, 0.12, 900, 300, 0.5)},
            {"Yut_logo", Notes({C5, D5, E5, G5, A5, C6}, 0.14, 1.2, 0.5)},
            {"Yut_turn", Notes({G5, C6}, 0.1, 0.6)},
            {"Yut_throw", Score(1.3)
                              .Noise(0.95, 0.05, 0.9, 0.6)
                              .Noise(1.02, 0.05, 0.9, 0.65)
                              .Noise(1.08, 0.05, 0.8, 0.6)
                              .Noise(1.16, 0.05, 0.8, 0.7)},
            {"Yut_move", Roll(0.7, 0.28, 420)},
            {"Yut_catch", Boom(0.3, 0.9).Tone(0.05, 0.3, 900, 500, 0.4)},
            {"Yut_win", Notes({C5, E5, G5, C6, G5, C6, E6}, 0.15, 1.5, 0.5)},
            {"RPS_coin", Coin()},
            {"RPS_win", Notes({C5, E5, G5, C6, G5, C6, E6}, 0.15, 1.5, 0.5)},
            {"RPS_bankrupt", Notes({G4, E4, C4}, 0.25, 0.8, 0.7)},
            {"RPS_turn", Notes({G5, C6}, 0.1, 0.6)},
            {"RPS_selectdice", Notes({E5, A5}, 0.06, 0.3)},
            {"RPS_dice", Roll(0.9, 0.07, 700, 0.97)},
            {"RPS_diceresult", Notes({C5, G5}, 0.08, 0.5)},
            {"RPS_footstep", Roll(0.6, 0.3, 260)},
            {"RPS_footstep_kid", Roll(0.6, 0.2, 380)},
            {"RPS_ladder", Notes({C5, D5, E5, G5, A5, C6}, 0.09, 0.5)},
            {"RPS_snake", Score(0.8).Noise(0, 0.7, 0.5, 0.9).Tone(0, 0.7, 700, 200, 0.3)},
            {"RPS_hole", Boom(0.6, 0.9).Tone(0, 0.5, 800, 120, 0.4)},
            {"RPS_double", Notes({C5, E5, G5, C5, E5, G5, C6}, 0.07, 0.8, 0.5)},
            {"DH_Intro", Notes({C5, G4, C5, E5, G5, E5, G5, C6}, 0.22, 2, 0.5)},
            {"DH_Intro2", Notes({G4, C5, G5}, 0.12, 0.8, 0.5)},
            {"DH_Timer", Roll(15, 0.5, 1200)},
            {"IQ_Arrival", Notes({G5, E5}, 0.18, 0.9, 0.2)},
            {"IQ_Result_Correct", Notes({C5, E5, G5, C6}, 0.1, 1)},
            {"IQ_Result_Wrong", Notes({E4, 311.13, 277.18, C4}, 0.22, 0.9, 0.8)},
            {"QZ_Heaven", Notes({C5, E5, G5, C6, E6, C6, G5, E5, A4, C5, E5, A5, C6, A5, E5, C5}, 0.35, 2, 0.1)},
            {"rps_coin", Coin()},
            {"liar_wordresult", Notes({G5, C6}, 0.15, 0.6)},
            {"liar_roulette", Roll(2, 0.08, 900, 0.98)},
            {"liar_stamp", Boom(0.2, 0.9)},
            {"liar_coin", Coin()},
            {"npcts_intro", Notes({C5, E5, C5, G5, E5, C6}, 0.13, 1, 0.6)},
            {"cat_tick", Notes({C6}, 0.03, 0.1)},
            {"cat_orb", Notes({G5, C6}, 0.04, 0.15, 0.1)},
            {"cat_levelup", Notes({C5, E5, G5, C6}, 0.07, 0.6)},
            {"cat_powerup", Notes({E5, A5, E6}, 0.06, 0.5)},
            {"cat_stun", Score(0.4).Tone(0, 0.35, 700, 220, 0.6, 0.6).Noise(0, 0.08, 0.6, 0.6)},
            {"cat_end", Notes({G4, C5, E5, G5}, 0.14, 1.2, 0.6)},
            {"cat_tomato", Boom(0.3, 0.7).Noise(0.02, 0.2, 0.6, 0.4)},
            {"cat_baby", Score(0.3).Tone(0, 0.25, 500, 1100, 0.5)},
            {"cat_stomp", Boom(0.7, 1)},
            {"cat_heal", Notes({C5, G5, E6}, 0.1, 0.8, 0.1)},
            {"cat_barrier", Score(0.5).Tone(0, 0.5, 900, 1300, 0.4, 0.6)},
            {"cat_note", Notes({A5}, 0.03, 0.3)},
            {"cat_lost", Notes({E5, C5, A4}, 0.12, 0.7, 0.7)},
            {"jelly_bombmid", Roll(0.8, 0.2, 800)},
            {"jelly_bombend", Boom(0.8, 0.8).Tone(0.05, 0.4, 600, 200, 0.4)},
            {"jelly_bombstart", Score(0.4).Tone(0, 0.35, 250, 700, 0.6, 0.1)},
            {"jelly_catclash", Score(0.5).Tone(0, 0.25, 600, 1100, 0.5, 0.6).Tone(0.2, 0.3, 1100, 700, 0.5, 0.6)},
            {"suika_combine", Score(0.3).Tone(0, 0.25, 350, 800, 0.6, 0.15)},
            {"suika_button", Notes({C6}, 0.03, 0.12)},
            {"suika_end", Notes({C6, A5, G5, E5, C5}, 0.14, 1)},
        };
        // Kinds 1 to 16 are named by their own number, and 17 to 20 become special 01 to 04. The
        // voice still goes by the full number, so the special ones don't repeat the first four.
        for (int kind = 1; kind <= 20; ++kind)
            all.emplace(kind <= 16 ? fmt::format("zoozoo_balloon_animal{:02}", kind)
                                   : fmt::format("zoozoo_balloon_animal_special{:02}", kind - 16),
                        AnimalVoice(kind));
        // Comes last and overwrites, so a touch effect replaces one of the same name from above.
        for (auto& [name, score] : TouchEffects()) all.insert_or_assign(name, std::move(score));
        return all;
    }();
    return effects;
}

}  // namespace

// An effect without a sound of its own answers with a plain note.
std::vector<uint8_t> Makers::EffectClip(const std::string& name) {
    // Uses find rather than an index, as the map is const and an unknown name must not become an
    // entry.
    auto effect = Effects().find(name);
    Score score = effect == Effects().end() ? Notes({A5}, 0.05, 0.3) : effect->second;
    // The table holds scores, not encoded sound, so each call encodes again. The rate must be the
    // one that the score's frames are made for.
    return SoundWriter::ToVorbis(score.Frames(), Score::RATE, 0.3f);
}

// An unknown name still gets a clip under the name that was ordered, so a missing table entry is
// heard as the plain note and doesn't stop the packing.
void Makers::Effect(const AssetOrder& order, BundleWriter& bundle) {
    bundle.Add("sound", order.name, EffectClip(order.name));
}
