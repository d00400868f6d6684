#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// A dot for each page, with the present one lit.
class ScrollBar_Count : public Component {
    COMPONENT(ScrollBar_Count)
public:
    void OnCreate() override { m_Sample->SetActive(false); }
    void SetNoticeCount(int count);
    void SetAcitive(int index);

private:
    Ref<SceneObject> m_Sample;
    std::vector<Ref<Sprite>> Scroll_Sprite;
};
