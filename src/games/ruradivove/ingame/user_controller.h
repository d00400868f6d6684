#pragma once
#include "platform/scene/component.h"

class IngameSceneController;
class RunnerFigure;
class UiArea;

// The player's runner: it has hit points, and tells the game what hurts it. Each game derives its own.
class UserController : public Component {
    COMPONENT(UserController)
public:
    void OnStart() override;  // loads the figure

    int HealthPoint = 100;  // when it is unhurt
    int DefencePoint = 10;  // what each attack lacks by the time it arrives
    int CurrentHealthPoint = 100;
    bool LoadingComplete = false;

    virtual void Initialize(glm::vec3 defaultPos, glm::vec3 walk, glm::vec3 idle, glm::vec3 dash);  // whole again
    Routine EntryAnimation(glm::vec3 endPos);
    virtual void Damaged(int ap);
    virtual void DamagedSound();
    virtual void AnimateHpBar(float rate) {}

    void PlayAttack(int index);
    void PlayShield(int index);
    void PlayIdle();
    void PlayDash();
    void ClearGame();
    void OnFire(glm::vec3 pos, float y, float force);  // its aiming effect

    Ref<RunnerFigure> Figure() const { return m_figure; }
    Ref<SceneObject> MainTrans;  // what moves and turns; the figure hangs on it

protected:
    Ref<IngameSceneController> IngameCon;
    Ref<UiArea> WarningImage;  // over all, while little health is left

private:
    Routine Load();
    void Lost();

    Ref<RunnerFigure> m_figure;
};
