#pragma once

#include "platform/ui/handlers.h"
#include "platform/ui/spring.h"

// Stands on the parent of a scroll view's items: when the finger leaves, the item that would come to rest nearest to
// the middle moves there.
class CenterOnChild : public Component {
    COMPONENT(CenterOnChild)
public:
    Ref<SceneObject> CenteredObject() const { return m_centered; }
    void Recenter();  // on the nearest one now
    void CenterOn(SceneObject& child);

    Handlers<SceneObject*>& CenterHandlers() { return m_onCenter; }  // an item begins to move to the middle
    CallbackList& FinishedHandlers() { return m_onFinished; }        // it is there

    void OnStart() override;
    void OnEnable() override;

private:
    Ref<ScrollView> View();
    void OnDragFinished();
    // How far the item's origin lies from the middle of what is shown, in the panel's space.
    glm::vec2 WayTo(const SceneObject& child) const;

    float m_springStrength = 8;
    float m_nextPageThreshold = 0;  // so many units of dragging bring the next item, however near the present one is
    CallbackList m_onFinished;

    Handlers<SceneObject*> m_onCenter;
    Ref<ScrollView> m_scrollView;
    Ref<SceneObject> m_centered;
};

// Centres its object in the scroll view when it is tapped.
class CenterOnClick : public Component {
    COMPONENT(CenterOnClick)
public:
    void OnClick();
};
