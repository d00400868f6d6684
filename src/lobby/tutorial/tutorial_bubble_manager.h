#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"
#include "platform/scene/routine.h"

class AudioSource;
class CountNumber;
class NoteField;
class ParticleSystem;
struct MusicInfo;
struct NoteRules;
enum class eTutorialMode : int;

// Lets a beginner practise one kind of Bubble note to a short song. The windows are wide, and nothing is counted or
// sent.
class TutorialBubbleManager : public Component {
    COMPONENT(TutorialBubbleManager)
public:
    void OnPause(bool isPaused) override;
    void OnDestroy() override;

    // `onEnd` follows every run: when its song is over, or at once when chart or song is missing.
    void Init(AudioSource& audio, Ref<ParticleSystem> single, Ref<ParticleSystem> drag, Callback<void()> onEnd);
    void PlaySingleNote(eTutorialMode mode) { Play("SingleNote", true, mode); }
    void PlayDoubleNote(eTutorialMode mode) { Play("DoubleNote", false, mode); }
    void PlayLongNote(eTutorialMode mode) { Play("LongNote", false, mode); }
    void StopMusic();

    std::pair<int, int> Round() const;  // which note is next, of how many
    // Seconds of the song; minus infinity before it. They stand still during a pause.
    float CurrentTime() const;
    static const NoteRules& Rules(eTutorialMode mode);

private:
    void Play(const char* kind, bool isFirst, eTutorialMode mode);
    Routine Run();
    Routine PlaceNotes();
    Routine CountDown(float from);
    Wait Reach(float time) const;

    Ref<NoteField> m_field;
    Ref<CountNumber> m_count;
    Ref<AudioSource> m_audio;
    Callback<void()> m_onEnd;
    static constexpr double NOT_YET = std::numeric_limits<double>::infinity();
    double m_startedTime = NOT_YET;
    std::optional<double> m_pauseTime;
    Routine m_run, m_placing;
};
