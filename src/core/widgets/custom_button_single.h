#pragma once
#include "platform/scene/callbacks.h"
#include "platform/scene/component.h"

class Sprite;

// The client's own button. However many fingers there are, only one such button is held at a time: UIManager knows
// which.
class CustomButtonSingle : public Component {
    COMPONENT(CustomButtonSingle)
public:
    using Call = Callback<void()>;

    void OnPress(bool isPress);
    void OnClick();
    void OnDragOver(Ref<SceneObject> dragged);
    void OnDragOut(Ref<SceneObject> dragged);
    void OnDisable() override;

    void SetSprite(const std::string& normal, const std::string& press, const std::string& click);
    // Each takes the place of the action that was there.
    void AddEvent(Call call) { m_CustomEvent.Set(std::move(call)); }
    void AddPressEvent(Call call) { m_PressEvent.Set(std::move(call)); }
    void AddDepressEvent(Call call) { m_DepressEvent.Set(std::move(call)); }
    void AddCancelEvent(Call call) { m_CancelEvent.Set(std::move(call)); }
    void DeleteEvent() { m_CustomEvent.Clear(); }
    void ExecuteEvent();  // as a click, whatever is held
    void SetTouchable(bool touch) { m_Touchable = touch; }

private:
    bool IsHeld() const;
    void LetGo() const;
    void Show(const std::string& sprite) const;

    CallbackList m_CustomEvent, m_PressEvent, m_DepressEvent, m_CancelEvent;
    std::string m_NormalSpriteName, m_PressedSpriteName, m_ClickedSpriteName;
    bool m_Touchable = true;  // else it only looks like one
    bool m_IsPress = false;
};
