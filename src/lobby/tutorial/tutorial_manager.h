#pragma once
#include "lobby/tutorial/tutorial_mode.h"
#include "lobby/tutorial/tutorial_records.h"
#include "platform/scene/component.h"

class Atlas;
class AudioClip;
class AudioSource;
class Classic_Tutorial;
class KeynoteSyncManager;
class TutorialBubbleManager;
class TutorialItemPopup;
class TutorialTalk;
struct QuestInfo;

// The window of one lesson, which lessons.h opens. It goes through the steps of the lesson's table: the mascot says
// each, and a step may name a practice or the end. The first time that a lesson is finished, its quest is claimed.
class TutorialManager : public Component {
    COMPONENT(TutorialManager)
public:
    void OnDestroy() override { Leave(); }  // the back key, or the end of the scene

    // Only the first call counts. The sound delay has no quest.
    void SetTutorialMode(eTutorialMode mode, std::shared_ptr<QuestInfo> quest);
    void EndPlayMode(bool playBGM);   // of a practice
    void OnExitButton() { Close(); }  // or the back key

    bool IsCompleteTutorialSetting = true;  // false while the lesson's screens are on their way

private:
    using Steps = std::vector<TutorialCommmentInfo>;

    Routine Prepare();
    Routine LoadPracticeScreens();
    Routine RunSteps();
    Routine Talk();
    Routine RunNamed(std::string name);

    Routine PlaySyncMode();
    Routine PlayBubbleMode();
    Routine PlayClassicMode();
    Routine BeginPractice();
    Routine FinishPractice();

    Routine EndTutorial();
    Routine ClaimReward();
    void Close();
    void Leave();
    void StopPractice();
    void RemovePracticeScreens();

    void PlayBackgroundMusic();
    void SilenceScene();
    void RestoreMusic();

    std::shared_ptr<Atlas> BubbleAtlas, ClassicAtlas;  // of the captions
    std::shared_ptr<AudioClip> BackgroundAudioClip;
    Ref<TutorialTalk> m_talk;
    Ref<TutorialItemPopup> ItemPopup;

    eTutorialMode m_currentMode = eTutorialMode::NONE;
    std::shared_ptr<QuestInfo> m_quest;
    Steps m_commentList;
    size_t m_phaseCount = 0;  // the step
    int m_phase = 0;          // practices begun
    bool m_isPlaying = false;
    bool m_isInRoom = false;
    bool m_hasLeft = false;
    Ref<AudioSource> m_audio;
    Ref<KeynoteSyncManager> m_syncManager;
    Ref<TutorialBubbleManager> m_bubbleManager;
    Ref<Classic_Tutorial> m_classicTutorial;
};
