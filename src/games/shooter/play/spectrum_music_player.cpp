#include "games/shooter/play/spectrum_music_player.h"

#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"

REFLECT(Spectrum_MusicPlayer, LabGame, FIELDS(soundEffects))

void Spectrum_MusicPlayer::OnCreate() {
    m_audio = Object().GetOrAdd<AudioSource>();
    m_monsters = PartOfScreen<MonsterSource>(*this);
    m_patterns = PartOfScreen<PatternSource>(*this);
    m_boss = PartOfScreen<BossFight>(*this);
    m_orbs = PartOfScreen<OrbField>(*this);
}

void Spectrum_MusicPlayer::PlaySE(int index) {
    if (size_t(index) < soundEffects.size() && soundEffects[size_t(index)])
        m_audio->PlayOnce(soundEffects[size_t(index)]);
}

void Spectrum_MusicPlayer::GameOver() {
    StopRoutines();
    m_audio->Stop();
}

float Spectrum_MusicPlayer::LeadTime(int phase) const {
    if (phase == 2 && m_patterns) return m_patterns->GetPatternCastTime();
    if (phase == 3 && m_boss) return m_boss->GetPhaseTime();
    return 0;
}

void Spectrum_MusicPlayer::HandOver(int phase, KeyNoteRecord note, float targetTime) {
    if (phase == 1 && m_monsters) m_monsters->ActiveMonster(note);
    if (phase == 2 && m_patterns) m_patterns->PlayPattern(note);
    if (phase == 3 && m_boss) m_boss->Shoot(note);
    if (m_orbs) m_orbs->Bright(startTime + targetTime + (phase == 2 ? LeadTime(phase) : 0));
}
