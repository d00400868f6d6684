#pragma once
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

class AudioClip;
class AudioSource;
class ParticleSystem;
class Renderer;
class TutorialManager;

// The screen on which players match notes and sound: a clip plays round and round, and a ring closes on a note when the
// beat should be heard. The tutorial owns it, and plays the clip.
class KeynoteSyncManager : public Component {
    COMPONENT(KeynoteSyncManager)
public:
    void OnCreate() override;
    void OnStart() override { m_panel->SetAlpha(0); }
    void OnFrame() override;

    void Init(AudioSource& audio, ParticleSystem& single, Ref<TutorialManager> tutorial);
    void StartLoopKeynote() {
        m_loop.Stop();
        m_loop = LoopKeynote();
    }
    void StopMusic();

    // The buttons.
    void PlusTime();
    void MinusTime();
    void ReturnDefault();
    void SaveAndClose();

private:
    Routine LoopKeynote();
    void Show();
    void ShowNote(bool isShown);
    void Hit();

    std::vector<Ref<Sprite>> Unit;  // the digits, ones first
    Ref<Sprite> KeynoteHead, KeynoteRing;
    Ref<Sprite> Authentic;  // marks the device's usual delay
    Ref<SceneObject> SyncTimeObject;
    Ref<Sprite> SyncTimeMinusSprite;
    std::shared_ptr<AudioClip> SyncAudioClip;
    Ref<Panel> m_panel;

    int m_currentSync = 0;  // as SyncManager counts
    Ref<AudioSource> m_audio;
    Ref<ParticleSystem> m_singleParticle;
    Ref<TutorialManager> m_tutorialManager;
    Routine m_loop;
    bool m_isReady = true;       // the clip's next beat shows a note
    bool m_keyNoteflag = false;  // a ring is closing
    float m_startTime = 0;       // where in the clip it begins to
    float m_decreaseTime = 0;
};
