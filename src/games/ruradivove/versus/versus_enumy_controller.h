/*
 * Declares the opponent's figure, whose owner waits for LoadingComplete, sets it up with
 * Initialize and then passes on motions and damage.
 */
#pragma once
#include "platform/scene/component.h"

class IngameSceneController;
class RunnerFigure;
class VersusUIController;

// The opponent in a duel, who looks like the player's own runner.
class VersusEnumyController : public Component {
    COMPONENT(VersusEnumyController)
public:
    void OnStart() override;
    bool LoadingComplete = false;

    void Initialize(glm::vec3 defaultPos, glm::vec3 walk, glm::vec3 idle, glm::vec3 dash);
    Routine EntryAnimation(glm::vec3 endPos);

    void PlayAttack();
    void PlayDash();
    void PlayIdle();
    void Damaged(int ap);

    // Has to be above zero, as the health bar's rate is divided by it.
    int MaxHealthPoint = 1000;
    int Health() const { return currentHealthPoint; }

private:
    Routine LoadingParts();
    void Lost();

    Ref<SceneObject> MainTrans;
    Ref<VersusUIController> UICon;
    Ref<IngameSceneController> IngameCon;
    Ref<RunnerFigure> m_figure;
    // Stays 0 until Initialize fills it from MaxHealthPoint.
    int currentHealthPoint = 0;
    int attackIndex = 0;
    // Set from PlayDash to PlayIdle; attacks are ignored meanwhile.
    bool onDash = false;
};
