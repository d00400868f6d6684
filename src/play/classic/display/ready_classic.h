#pragma once
#include "play/loop/hideaway.h"

class Sprite;

// The four beats before a mission. Its look tells whether the mission is doubled, and whether it is played in fever.
class Ready_Classic : public Component {
    COMPONENT(Ready_Classic)
public:
    void OnCreate() override;

    Routine Ready_4(bool _double, float late = 0);  // it should have begun so many seconds ago
    void Hide();

private:
    void SetBPM(float _bpm, float) { m_BeatTerm = 60 / _bpm; }
    void FeverTime(bool _isFever) { m_isFever = _isFever; }
    void SkipMission(bool _skipStart);
    void OnHideKeynote(bool _hide) { m_hideaway.Hide(Object(), _hide); }

    Ref<Sprite> m_ReadySprite;
    float m_BeatTerm = 0;
    bool m_isFever = false;
    bool m_SkipMission = false;
    Hideaway m_hideaway;
};
