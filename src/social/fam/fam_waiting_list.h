#pragma once
#include "core/widgets/custom_wrap.h"
#include "platform/scene/scene_object.h"
#include "social/fam/fam_info.h"

class Label;
class Sprite;
class Widget;

// Who wants to join the fam, in the order in which they have asked.
class WaitingListWrap : public CustomWrap {
    COMPONENT(WaitingListWrap)
public:
    void OnStart() override;
    void OnEnable() override;
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;
    void Refresh();

private:
    int m_ScrollMinCount = 8;
    Ref<SceneObject> m_New, m_whenEmpty;  // somebody waits, nobody does
};

class WaitingListItem : public Component {
    COMPONENT(WaitingListItem)
public:
    void SetInfo(const WaitingUserInfo& user);
    void SetOff();
    void Accept();
    void Defuse();

private:
    uint32_t m_UID = 0;
    Ref<Widget> m_Widget;
    Ref<Sprite> m_Gender;
    Ref<Label> m_Name;
};
