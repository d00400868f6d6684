#pragma once
#include "platform/scene/component.h"

class Animator;
class LauncherController;
class Renderer;
class StoryIngameSceneController;

// What the launcher fires: a ring of bullets, each timed so that it reaches the runner with its note.
class BulletController : public Component {
    COMPONENT(BulletController)
public:
    void OnStart() override;

    void SetBulletSpeed();  // before a run
    int OnFire();           // gives the bullet's place in the ring
    // The end of a flight: blocked, blocked at the very moment, or missed.
    void ReflectBullet(int bulletIndex);
    void ReflectBulletCrazy(int bulletIndex);
    void FailureBullet(int bulletIndex);
    glm::vec3 GetBulletPos(int bulletIndex, bool alwaysGetBody) const;
    void StopBullets();
    void OnFever(bool isFever);

private:
    // Each bullet has a body for every day and one for the fever.
    struct Look {
        Ref<Animator> animator;
        Ref<SceneObject> body;
        Ref<Renderer> renderer;
    };
    struct Slot {
        std::array<Look, 2> looks;
        bool isShown = false;
        Routine flight;
    };
    void Gather(size_t look, const SceneObject& parent, const std::string& bodyName);
    void Show(Slot& slot, bool isShown) const;
    void LeaveAir();  // one less flies
    void Freeze(Slot& slot) const;
    Routine Fly(size_t index);
    Routine ThrowBack(size_t index);
    Routine HitLauncher();

    Ref<StoryIngameSceneController> IngameCon;
    Ref<LauncherController> Launcher;
    Ref<SceneObject> NormalBullet, FeverBullet;  // the bullets hang below these
    std::string NormalBulletBodyName = "Body", FeverBulletBodyName = "Body";
    float BulletAnimTime = 1;  // of the flight's motion at its own speed

    std::vector<Slot> m_slots;
    size_t m_index = 0;
    int m_bulletCount = 0;  // in the air
    float m_waitTime = 0, m_bulletMoveTime = 1;
    glm::vec3 m_addPos{3, 3, 0};  // how far one is thrown back
    bool isCrazy = false;         // the last one that was blocked
    bool m_isFever = false;
};
