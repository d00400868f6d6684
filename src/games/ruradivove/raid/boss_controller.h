#pragma once
#include "games/ruradivove/kit/hud_moves.h"

class PortraitUIController;
enum class JudgeType : int;

// The boss of a raid. It can be beaten, and stays: the song goes on.
class BossController : public Component {
    COMPONENT(BossController)
public:
    void OnCreate() override;
    void Initialize() { currentHealthPoint = MaxHealthPoint; }
    void Damage(int ap, JudgeType judge);

    int MaxHealthPoint = 100000;
    int Health() const { return currentHealthPoint; }

private:
    Ref<SceneObject> Boss;
    Ref<PortraitUIController> UICon;
    int currentHealthPoint = 0;
    HudMoves::Materials bossMaterials;
    Routine m_flash;
};
