#pragma once
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

// Warns the player of a slow link, and tells the waiting room how good it is.
class PingRendering : public Component {
    COMPONENT(PingRendering)
public:
    void OnCreate() override;
    void OnFrame() override;
    void SendPing();  // the room asks for everyone's strength

private:
    void Ping(float seconds);
    void ShowWarning(bool isShown);

    Ref<Sprite> PingSprite;
    Ref<TweenAlpha> m_Tween;
    bool m_isCheck = false;  // the warning is shown
    int m_strength = 3;      // as the room was told last
};
