#pragma once
#include "avatar/model/look_types.h"
#include "platform/scene/component.h"

// Components that keep an object with an avatar without hanging it on a bone, whose tilt it would share.

// At a distance from a bone; it may turn with the bone about the vertical.
class FixedItem_Taget : public Component {
    COMPONENT(FixedItem_Taget)
public:
    void OnLateFrame() override { ChangePos(); }

    void Set(glm::vec3 pos, Ref<SceneObject> taget, bool rot, const std::string& addBipName = {},
             FIGURE figure = FIGURE::NONE);
    void Set(glm::vec3 pos) { m_Pos = pos; }
    void ChangePos();

protected:
    Ref<SceneObject> m_Taget;
    glm::vec3 m_Pos{0};
    bool m_isRot = false;
    float tempy = 0;  // the bone's yaw at rest
};

// For whoever makes items: takes the bone as it finds it for its rest.
class FixedItem_TagetTest : public FixedItem_Taget {
    COMPONENT(FixedItem_TagetTest)
public:
    void OnStart() override;
};

// Goes along with a dancer over the stage, and stays at its height above the floor.
class FixedItem_Ingame : public Component {
    COMPONENT(FixedItem_Ingame)
public:
    void OnLateFrame() override;

    void Set(glm::vec3 pos, Ref<SceneObject> taget, Ref<SceneObject> tagetY);

private:
    Ref<SceneObject> m_Taget, m_Taget_Y;
    glm::vec3 m_Pos{0};
};

// A particle effect right on a bone.
class CharRnd_AddParticlePos : public Component {
    COMPONENT(CharRnd_AddParticlePos)
public:
    void OnFrame() override;

    void TargetTransform(Ref<SceneObject> target);

private:
    Ref<SceneObject> m_Target;
};

// An effect on the floor, under the avatar.
class EffectItem_Pos : public Component {
    COMPONENT(EffectItem_Pos)
public:
    void OnLateFrame() override;

    void SetChar(Ref<SceneObject> tagetTR);

private:
    Ref<SceneObject> m_Taget;
    glm::vec3 m_Vector{0};
};
