/*
 * Finds the cat, the music player and xpPool once at creation, so a derived pattern has to call
 * this OnCreate before it uses them or asks for the difficulty, which is read anew each time.
 */
#include "games/shooter/patterns/spectrum_pattern.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/play/spectrum_music_player.h"

REFLECT(Spectrum_Pattern, Component, FIELDS(patternCastTime, patternString))

void Spectrum_Pattern::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    xpPool = PartOfScreen<Spectrum_XP_Pool>(*this);
}

int Spectrum_Pattern::Difficulty() const {
    return musicPlayer->GetDifficulty();
}

bool Spectrum_Pattern::IsHell() const {
    return Difficulty() == Spectrum_MusicPlayer::HELL;
}
