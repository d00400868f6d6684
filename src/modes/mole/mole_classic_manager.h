/*
 * Declares the play loop of the mole game: the overrides for the start, pauses and end of a song,
 * beside the missions that the timeline shows and the tap results fill.
 */
#pragma once
#include "modes/mole/mole_field.h"
#include "play/classic/classic_schedule.h"
#include "play/loop/play_loop.h"

class Ready_Classic;

// A Classic song whose beats are moles to be tapped. The chart says when they come, and its keys aren't played.
class Mole_ClassicManager : public PlayLoop {
    COMPONENT(Mole_ClassicManager)
public:
    void OnCreate() override;
    void EndEarly() override { EndPlay(Music::Stops, EndRequest::Now); }

protected:
    void BeforeMusic() override { m_NowLoading = false; }
    void OnMusicStarts() override;
    void OnResumed(double pauseLength) override;
    void OnPlayEnds() override;
    Routine Ceremony() override;
    double SongLength() const override;
    // LoadingCheck starts the game with leadIn as a delay, so the wait is longer by as much.
    double SecondsUntilShown() const override { return PlayLoop::SecondsUntilShown() + double(m_rules.leadIn); }
    PlayTally Tally() const override { return {}; }  // only the server counts

private:
    // Stands in m_missions at the index of its number. It has 4 moles, or 8 if doubled, and is
    // complete when taps holds as many results as they owe.
    struct Mission {
        bool isDoubled = false;
        std::vector<MoleType> moles;
        std::vector<MoleTap> taps;  // so far
    };

    void DrawMissions();
    Routine LoadingCheck();
    Routine Timeline();
    void SetMole(MoleResult result);
    void Watch(const std::vector<MoleTap>& taps);
    void OnRecvScore(uint8_t slot, uint32_t mission, uint32_t beat);

    // Empty until OnCreate has read which song it is.
    std::optional<PatternManager_Classic> m_patternManager;
    std::shared_ptr<MusicInfo> m_NowPlayMusic;
    ClassicTempo m_tempo;
    std::vector<Mission> m_missions;
    uint32_t m_observerBeat = 0;
    Ref<Ingame_MoleManager> m_MoleMgr;
    Ref<Ready_Classic> m_Ready;
    // Kept so that OnPlayEnds can stop it.
    Routine m_timeline;
};
