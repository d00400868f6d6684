#pragma once
#include "platform/scene/component.h"

class Sprite;

// Shows pictures of the shop and the waiting room in turn, for as long as the log-in lasts.
class HelperWindow : public Component {
    COMPONENT(HelperWindow)
public:
    void OnStart() override;
    void OnFrame() override;
    void StartAnimation();
    void EndAnimation();

private:
    std::vector<std::string> strSpriteNames = {"help_shop_page_1",        "help_shop_page_2",
                                               "help_shop_page_3",        "help_waitingroom_page_1",
                                               "help_waitingroom_page_3", "help_waitingroom_page_5"};
    bool isAnimation = false;
    Ref<Sprite> spriteHelperl;
    float fAnimationSpeed = 1;  // seconds for each picture
    std::string CurrentSpriteName;
    size_t iCurrentImageID = 0;
    float fAnimationTimer = 0;
};
