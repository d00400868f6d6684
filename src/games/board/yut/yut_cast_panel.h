#pragma once
#include "games/board/yut/yut_routes.h"
#include "platform/scene/scene_object.h"

class Sprite;

// Four sticks that fly up and fall: what lies with its flat side up counts.
class YUT_CastPanel : public Component {
    COMPONENT(YUT_CastPanel)
public:
    void OnCreate() override { Close(); }
    Routine Play(eYUT_TYPE value);
    void Close();

private:
    std::vector<Ref<Sprite>> m_sticks;
    Ref<SceneObject> m_ground;
};

// The throws that a team still has to use.
class YUT_ScrollPanel : public Component {
    COMPONENT(YUT_ScrollPanel)
public:
    void OnCreate() override;
    Routine Play(eYUT_TYPE value);  // large at first
    void AddItem(eYUT_TYPE value);
    void RemoveItem(eYUT_TYPE value);
    void Clear();

private:
    void Refresh();

    Ref<Sprite> m_resultEvent;
    std::vector<Ref<Sprite>> m_items;
    std::vector<eYUT_TYPE> m_listResult;
};
