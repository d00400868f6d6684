#pragma once
#include "games/shooter/foes/motion.h"
#include "games/shooter/kit/shot_target.h"
#include "platform/scene/callback.h"

class CircleCollider2D;

// A target that moves along the field's upper edge. It is never destroyed: whenever it is worn down it is whole again,
// and tells where it is.
class Spectrum_Object : public ShotTarget {
    COMPONENT(Spectrum_Object)
public:
    void OnCreate() override;

    void SetAction(Callback<void(glm::vec3)> resultAction) { m_resultAction = std::move(resultAction); }
    void SetActive(bool isActive);
    glm::vec3 GetPosition() const;

    // In from beyond the edge, from side to side until it is to leave, and out again. `outside` is where it rests.
    Routine Visit(glm::vec3 outside, glm::vec3 entry);
    void Dismiss() { m_isDismissed = true; }
    void TakeBack(glm::vec3 outside);

private:
    bool IsRefilled() const override { return true; }
    void OnWornDown() override { m_resultAction(GetPosition()); }
    Routine Move(glm::vec3 to);

    Ref<CircleCollider2D> circleCollider;
    int hp = 0, score = 0;
    Callback<void(glm::vec3)> m_resultAction;
    bool m_isDismissed = false;
};
