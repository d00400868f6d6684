#pragma once
#include "games/lab/lab_game.h"
#include "games/shooter/kit/meeting_layers.h"
#include "play/bubble/chart/key_note_base_info.h"

class AudioClip;
class AudioSource;
class BossFight;
class MonsterSource;
class OrbField;
class PatternSource;

// The cat shooter. Between songs it shows the selected cat's title and the list of songs. During one it hands every
// note to what attacks in that phase, as long ahead as that asks for, and leads from the intro to the result.
class Spectrum_MusicPlayer : public LabGame {
    COMPONENT(Spectrum_MusicPlayer)
public:
    enum Difficulty { EASY = 1, NORMAL, HARD, HELL };

    void OnCreate() override;

    int GetDifficulty() const { return difficulty; }
    float GetStartTime() const { return startTime; }  // of the song, in real time
    void PlaySE(int index);                           // over the music

    void GameOver();

private:
    float LeadTime(int phase) const;
    void HandOver(int phase, KeyNoteRecord note, float targetTime);

    MeetingLayers m_layers;
    Ref<AudioSource> m_audio;
    std::vector<std::shared_ptr<AudioClip>> soundEffects;
    Ref<MonsterSource> m_monsters;
    Ref<PatternSource> m_patterns;
    Ref<BossFight> m_boss;
    Ref<OrbField> m_orbs;

    int difficulty = EASY;
    float startTime = 0;
};
