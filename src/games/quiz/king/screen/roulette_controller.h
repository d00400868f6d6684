#pragma once
#include "platform/scene/component.h"

class QuizUIBase;

// A piece of the wheel. Its edges are degrees, clockwise from the top.
struct RouletteItem {
    uint32_t ID = 0;  // the card that lies on it
    float angleStart = 0, angleEnd = 0;
    float Middle() const { return angleStart + (angleEnd - angleStart) / 2; }
};
RECORD(RouletteItem, angleStart, angleEnd)

// The wheel of the chance cards. The player who took the chance may turn it with a finger, and letting it go asks for
// the spin. That begins and ends at the same angles for everybody.
class RouletteController : public Component {
    COMPONENT(RouletteController)
public:
    void OnFrame() override;

    // ---- Before the spin
    std::vector<RouletteItem> rouletInofs;
    void SettingTarget(uint32_t id);  // 0: a blank. One draw from the generator that all share, whatever the id
    void ReadyRotation();
    void SetTouchState(bool isActive) { m_isTouchActive = isActive; }
    bool isTouchActive() const { return m_isTouchActive; }
    Callback<void()> Released;
    void OnPress(bool isPressed);
    void OnDrag(glm::vec2 delta);

    // ---- The spin
    void StartSpin();
    void SetEnding();  // at its end, at once
    bool isRun() const { return m_isRun; }

private:
    glm::vec2 GetCurrentPos() const;  // of the finger
    float GetTargetAngle() const;
    void Tick(float way, float progress);
    void Turn(float degrees);

    Ref<QuizUIBase> m_screen;
    size_t targetIndex = 0;
    uint32_t firstChanceID = 0;
    bool m_hasTargeted = false;
    float chanceRandom = 0;

    bool m_isTouchActive = true;
    glm::vec2 prevPos{0};

    bool m_isRun = false;
    float WheelCount = 0, targetWheelCount = 0, wheelStart = 0;
    float soundInterval = 0;   // way since the last tick
    float soundLimitTime = 0;  // and time
};
