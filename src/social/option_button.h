#pragma once
#include "platform/scene/callbacks.h"
#include "platform/scene/component.h"

class Label;
enum class TextEnum : int;

// A button for something that uses up a general item. Who has none is offered to buy it here, and then the same button
// does what it is for. All of it stands in the template.
class OptionButton : public Component {
    COMPONENT(OptionButton)
public:
    void OnCreate() override;
    void OnEnable() override { UpdateItem(); }
    void UpdateItem();  // the player's items may have changed
    Routine OnEvent();  // of the button

private:
    bool HasItem() const;

    int ItemID = 0;
    std::string m_BuySprite, m_UseSprite;  // their pressed twins end in "_click"
    TextEnum m_Caption{};
    Ref<Label> m_Label;
    CallbackList m_OnUse;
};
