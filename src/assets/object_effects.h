#pragma once
#include "events/event.h"
#include "platform/scene/component.h"

class Animator;
class Atlas;
class MeshRenderer;
class ParticleSystem;
class SkinnedRenderer;

// A rare item appears: particles first, then its meshes, which begin to move.
class AppearObject : public Component {
    COMPONENT(AppearObject)
public:
    static Event<void()> m_actionAppearEnd;  // of any such item

    void Play();
    void Appear();

private:
    std::vector<Ref<SceneObject>> Meshes() const;

    Ref<Animator> MainAnimator;
    Ref<SceneObject> MeshObject;
    std::vector<Ref<SceneObject>> Meshobjects;
    Ref<ParticleSystem> Particle;
    float AppearTime = 0;
};

// The same for items that only stop being drawn meanwhile.
class AppearObject_AddObj : public Component {
    COMPONENT(AppearObject_AddObj)
public:
    void Play();
    void Apply();

private:
    void Show(bool isShown);

    Ref<Animator> mainAnimator;
    Ref<SkinnedRenderer> meshObject;
    std::vector<Ref<SkinnedRenderer>> meshObjects;
    Ref<ParticleSystem> Particle;
    float delayTime = 0;
};

#define DESTROY_UTIL_TYPE_LIST(X)                                                                                  \
    X(None, 0)                                                                                                     \
    X(Destroy, 1)                                                                                                  \
    X(Active_Render_None_On, 2) X(Active_Render_None_Off, 3) X(Active_Render_Off_On, 4) X(Active_Render_On_Off, 5) \
        X(Parent_Null, 6)
ENUM(DestroyUtilType, DESTROY_UTIL_TYPE_LIST)

// Does one thing to its object after a while. The renderer types say what holds before and after.
class DestroyUtil : public Component {
    COMPONENT(DestroyUtil)
public:
    void OnStart() override;

private:
    Routine Update();
    void SetRendered(bool isRendered);

    Ref<SceneObject> targetParent;
    DestroyUtilType m_type = DestroyUtilType::None;
    float Delay = 0;
};

// Hangs the parts of a premium item onto the skeleton of its base model.
class CreatePremiumPrefab : public Component {
    COMPONENT(CreatePremiumPrefab)
public:
    void OnCreate() override;

private:
    void Bind(SceneObject& model, SkinnedRenderer& renderer, SceneObject& skeleton);

    Ref<SceneObject> BaseModel;
    std::vector<Ref<SceneObject>> AddModel;
};

// Gives every sprite at and below an object another atlas.
class ChangeAtlas : public Component {
    COMPONENT(ChangeAtlas)
public:
    void OnStart() override;

private:
    Ref<SceneObject> m_Source;
    std::shared_ptr<Atlas> m_Atras;
};

class VersionLabel : public Component {
    COMPONENT(VersionLabel)
public:
    void OnStart() override;
};
