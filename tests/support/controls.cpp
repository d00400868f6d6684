/*
 * Finds the touch boxes that a player would take for controls and tells whether a tap on them has
 * an effect. Both answers come from the components beside the box: their class, their connected
 * handlers, or methods with certain names.
 */
#include "support/controls.h"

#include "core/widgets/custom_button_single.h"
#include "core/widgets/sound_button.h"
#include "platform/ui/button.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_area.h"
#include "platform/ui/ui_reaction.h"
#include "support/screen_places.h"

namespace {

template <class... Kinds>
bool IsOneOf(const Component& component) {
    return (component.Class().IsA(Kinds::StaticClass()) || ...);
}

// Walks the class and its bases through their field tables and reads each callback list at its
// offset within the component. One handler with a call or a target is enough.
bool HasHandlers(const Component& component) {
    for (const ClassInfo* info = &component.Class(); info; info = info->base)
        for (const FieldInfo& field : info->fields) {
            if (field.type().kind != TypeKind::Callbacks) continue;
            auto* list =
                reinterpret_cast<const CallbackList*>(reinterpret_cast<const char*>(&component) + field.offset);
            for (const CallbackList::Handler& handler : list->Handlers())
                if (handler.call || handler.target) return true;
        }
    return false;
}

// The order matters: effects and sounds never count, and the button kinds count only with a
// handler connected. Any other component counts when its class has a method of one of these names,
// whether or not something is connected.
bool DoesSomething(Ref<Component> component) {
    if (IsOneOf<PressEffect, ButtonSound, SoundButton, DragScrollView>(*component)) return false;
    if (IsOneOf<Button, CustomButtonSingle, EventTrigger>(*component)) return HasHandlers(*component);
    return std::ranges::any_of(std::array{"OnClick", "OnPress", "OnLongPress", "OnDoubleClick"},
                               [&](const char* operation) { return component->Class().FindMethod(operation); });
}

bool LooksLikeAButton(Ref<Component> component) {
    return IsOneOf<Button, CustomButtonSingle, ButtonSound, SoundButton, PressEffect>(*component);
}

}  // namespace

// Drops boxes that are inactive, outside a UiArea, practically transparent or without a place on
// the screen. Of the rest, one stays if it looks like a button, even a dead one, or does
// something.
std::vector<Ref<TouchBox>> Controls::All() {
    std::vector<Ref<TouchBox>> boxes = Scene::FindAll<TouchBox>();
    std::erase_if(boxes, [](Ref<TouchBox> box) {
        const SceneObject& object = box->Object();
        Ref<UiArea> area = object.GetInParents<UiArea>();
        if (!box->IsActive() || !area || area->FinalAlpha() < 0.001f || !ScreenPlaces::Of(*box)) return true;
        return std::ranges::none_of(object.Components(), LooksLikeAButton) &&
               std::ranges::none_of(object.Components(), DoesSomething);
    });
    return boxes;
}

// An object without a Button isn't switched off, so Works then depends on its other components
// alone.
bool Controls::IsSwitchedOff(const SceneObject& object) {
    Ref<Button> button = object.Get<Button>();
    return button && (!button->IsInteractive() || !button->IsEnabled());
}

bool Controls::Works(const SceneObject& object) {
    return !IsSwitchedOff(object) && std::ranges::any_of(object.Components(), DoesSomething);
}
