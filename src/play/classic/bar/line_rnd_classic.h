#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// The guide of one place of the bar, lit from the slot's beat until it closes.
class LineRnd_Classic : public Component {
    COMPONENT(LineRnd_Classic)
public:
    void OnCreate() override;

    void SetLine(bool _isSpace);
    void StartLineEffectBeat(bool _isSpace) { Effect(_isSpace).SetActive(true); }
    void EndLineEffectBeat(bool _isSpace) { Effect(_isSpace).SetActive(false); }

private:
    SceneObject& Effect(bool isSpace) const { return isSpace ? *m_SpaceLineEffect : *m_LineEffect; }
    void FeverTime(bool _isFever);

    Ref<Sprite> LineEffect, SpaceCheck, SpaceCheck2, SpaceEffect;
    Ref<SceneObject> m_LineObj, m_SpaceLineObj, m_SpaceLineEffect, m_LineEffect;
};
