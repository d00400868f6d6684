/*
 * Notes at the start which drawn thing the object has and at what depth, then raises or restores
 * that one alone.
 */
#include "core/widgets/slot_depth.h"

#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

REFLECT(SlotDepth, Component)

void SlotDepth::OnStart() {
    auto take = [this](auto area, const char* name) {
        if (area) PrevDepth = area->Depth(), type = name;
    };
    // The last one found wins, so an object with a sprite and a label is handled as a label.
    take(Object().Get<Sprite>(), "sprite");
    take(Object().Get<Panel>(), "panel");
    take(Object().Get<TextureWidget>(), "texture");
    take(Object().Get<Label>(), "label");
}

void SlotDepth::SetDepth(int depth) {
    auto set = [depth](auto area) {
        if (area) area->SetDepth(depth);
    };
    // With none of the four found, type is empty and nothing is set.
    if (type == "sprite") set(Object().Get<Sprite>());
    if (type == "panel") set(Object().Get<Panel>());
    if (type == "texture") set(Object().Get<TextureWidget>());
    if (type == "label") set(Object().Get<Label>());
}

void SlotDepth::Default() {
    SetDepth(PrevDepth);
    if (type == "label") Object().Get<Label>()->SetAlpha(1);
}
