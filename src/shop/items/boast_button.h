#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"
#include "platform/scene/routine.h"

class Button;
class Label;

// Tells everybody of a thing, for one boast item each time; it shows how many of those the player has. Without any it
// sells one. The part is shop/items/boast.
class BoastButton : public Component {
    COMPONENT(BoastButton)
public:
    static constexpr int BOAST = 225;  // the item

    void OnEnable() override { Refresh(); }
    void Refresh();
    Routine Click();

    Callback<void()> Boast;  // uses the item on whatever the window shows

private:
    Ref<Button> m_button;
    Ref<Label> m_count;
};
