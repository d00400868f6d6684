#pragma once
#include "games/ruradivove/ingame/user_controller.h"

class HealthBarBaseUI;

class StoryUserController : public UserController {
    COMPONENT(StoryUserController)
public:
    void AnimateHpBar(float rate) override;
    void PlayAttackEffect(glm::vec3 pos);  // where an enemy was struck; the middle of the world is none

private:
    Ref<HealthBarBaseUI> HpUICon;
};
