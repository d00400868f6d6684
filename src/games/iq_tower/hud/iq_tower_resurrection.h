#pragma once
#include "platform/scene/scene_object.h"

class GrayscaleEffect;
class IQTowerUI;
class Sprite;
class TweenAlpha;

// Heaven's help: somebody appears in the falling elevator, the world turns grey, and the music sinks. All of it is
// given back at the latest when the player leaves.
class IQTowerResurrection : public Component {
    COMPONENT(IQTowerResurrection)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void CharacterShow(bool isShow, float duration);
    float Alpha() const;  // 0 for one who isn't there
    void TimerUpdate(float velocity);

private:
    Routine Fade(bool isShow, float duration);
    Routine BGMVolumeControl(bool isShow);
    void GiveVolumesBack();

    Ref<SceneObject> tfHour, tfMinute;
    Ref<Sprite> resurrectionCharacter;
    Ref<TweenAlpha> tweenCharacter;
    Ref<IQTowerUI> towerUI;

    Ref<GrayscaleEffect> grayscale;
    float m_effectVolume = 1;  // as the player has set it
    bool m_areVolumesChanged = false;
    Routine m_fade, m_volume;
};
