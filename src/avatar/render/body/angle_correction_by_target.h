#pragma once
#include "platform/scene/component.h"

class CharRnd;

// A ride turns its whole avatar. This turns one bone back, so that what stands on that bone still faces the front.
class AngleCorrectionByTarget : public Component {
    COMPONENT(AngleCorrectionByTarget)
public:
    void OnLateFrame() override;

    void SetRnd(Ref<CharRnd> renderer) { rnd = renderer; }
    void SetAngle(float angle);
    void ActiveAngle(bool active);
    // With a rare item the bone is turned once, and then left to the item's show.
    bool PlayRare(bool active);

private:
    void Turn();

    Ref<CharRnd> rnd;
    float startAngle = 0;
    bool activeAngle = false;
    // The bone before and after the last turn: where no motion has set it anew, turns must not add up.
    std::optional<std::pair<glm::quat, glm::quat>> m_lastTurn;
};
