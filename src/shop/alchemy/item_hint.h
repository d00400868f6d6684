#pragma once
#include "platform/scene/component.h"

class Label;
struct ItemInfo;

// Tells what an item is, beside the picture that was tapped. The part is shop/alchemy/hint.
class ItemHint : public Component {
    COMPONENT(ItemHint)
public:
    void Show(const ItemInfo& item, const SceneObject& beside);
    void Hide();

private:
    Ref<Label> m_name, m_description;
};
