#pragma once
#include "platform/scene/component.h"

struct MusicInfo;

// The lobby's background music: the player's list, or every song that it may play, one after another. Songs that would
// have to be downloaded first are passed over. It stands beside the SoundManager, which hands it out and plays for it.
class JukeBox : public Component {
    COMPONENT(JukeBox)
public:
    using Song = std::shared_ptr<MusicInfo>;
#define EJUKEBOXSTATE_LIST(X) X(Create, 0) X(Play, 1) X(Stop, 2) X(Pause, 3)
    ENUM_IN_CLASS(eJukeBoxState, EJUKEBOXSTATE_LIST)
#undef EJUKEBOXSTATE_LIST

    void OnCreate() override;
    void OnFrame() override;

    void TurnOn();
    void TurnOff();
    bool IsTurnOn() const { return m_isTurnOn; }
    void Forward() { Step(1); }
    void Rewind() { Step(-1); }
    void Pause();  // or go on

    // Takes over a list that the player has changed; the next step forward plays this song, or the first one.
    void ResetPlayList(const Song& song);
    void PlayFromPlayList(const Song& song);  // with the new list

    // The tutorial has the sound for itself.
    void WaitingRoom_Pause();
    void WaitingRoom_Resume();

    Song m_Now() const;   // none with an empty list
    Song m_Pre() const;   // none with fewer than three songs
    Song m_Next() const;  // none with a single one
    bool NowPlaying() const;
    bool NowPause() const;
    eJukeBoxState JukeBoxState() const { return mJukeBoxState; }

    static bool IsDownloaded(MusicInfo& song);

private:
    void Step(int direction);
    void PlayNow();
    void Rest();
    Song At(int offset) const;

    std::vector<Song> mMusicInfoList;  // in playing order, and round again
    int mCurrentIndex = 0;
    eJukeBoxState mJukeBoxState = eJukeBoxState::Create;
    float m_Volume = 0;
    bool m_isTurnOn = false;
    int m_missed = 0;         // songs in a row that could not be had
    double m_pauseUntil = 0;  // after a round in which nothing could be played
};
