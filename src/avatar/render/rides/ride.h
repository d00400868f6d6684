#pragma once
#include "avatar/render/avatar_piece.h"

struct AccessoryInfo;

// The model that an avatar rides. It stands beside the body, and turns the whole avatar by its start angle.
class Ride : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void Attach(SceneObject& model, const AccessoryInfo& item, glm::vec3 scale);
    void Detach();  // before the model goes
    void MakeRoomForCamera(const AccessoryInfo& item);

    Ref<SceneObject> Object() const { return m_model; }
    float StartAngle() const { return m_startAngle; }

private:
    void SetStartAngle(float angle);
    void IntroduceToAnimation(SceneObject& model);

    Ref<SceneObject> m_model;
    float m_startAngle = 0;
};
