#pragma once
#include "platform/scene/scene_object.h"

class Label;
class Sprite;
class Tween;

// Above the board: whose turn it is, what it has brought so far, and the seconds that are left.
class ZOO_TopUI : public Component {
    COMPONENT(ZOO_TopUI)
public:
    void OnCreate() override;

    void ShowPlayer(const std::string& nickname);
    void ShowGain(int score, int combo);
    void ResetTime();  // to a whole turn
    void ShowTime(float seconds);
    void MarkTimeShort(bool isShort);  // its digits
    void BlinkSign(bool isMatch);
    void AlertTimeOver(bool isOn);
    void OpenPleaseWaitBox(bool isOpen);         // the game catches up
    void OpenPleaseWaitLatencyBox(bool isOpen);  // an answer is late

private:
    Routine Blink(std::string one, std::string other);
    Routine TurnPleaseWait();

    Ref<Sprite> m_spr_sign, m_spr_playerCombo, m_spr_alertTimeOver, m_spr_pleaseWait;
    Ref<Label> m_lb_nickname, m_lb_playerScore, m_lb_timeCount;
    Ref<SceneObject> m_clickLockWhenLatency;
    Routine m_blink, m_wait;
};

// The points and the combo that fly up from a pair. A set serves one card at a time.
class ZOO_ScoreAndComboEffectPool : public Component {
    COMPONENT(ZOO_ScoreAndComboEffectPool)
public:
    void OnCreate() override;
    void Play(SceneObject& card, int score, int combo);

private:
    struct Set {
        Ref<Sprite> score, combo;
    };
    Routine Fly(Set set, glm::vec3 from);

    std::deque<Set> m_free;
};

std::string ZooComboSprite(int combo);  // those above ten look like ten
