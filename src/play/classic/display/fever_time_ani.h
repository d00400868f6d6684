#pragma once
#include "platform/scene/scene_object.h"

class Sprite;
class Tween;

// The notice that blinks while a fever lasts, and the sign of a dance time. Both styles show it.
class FeverTime_Ani : public Component {
    COMPONENT(FeverTime_Ani)
public:
    void OnCreate() override;
    void OnFrame() override;
    void Move();  // out of the way

private:
    void Play(bool _isPlay);
    void DanceTime(bool _isDanceTime);

    Ref<Sprite> m_Sprite;
    Ref<Tween> m_TweendPos, m_TweendScale;
    Ref<SceneObject> m_DanceTime;
    bool m_isPlay = false;
    float m_Time = 0;
    bool m_isFirstSprite = true;
};
