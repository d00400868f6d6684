#pragma once
#include "platform/scene/component.h"

class ItemPicture;
class Label;
struct ItemInfo;
struct ItemTableClass;

// The bonuses of a brooch that the player has fused. The part is shop/items/tooltip.
class ItemTooltip : public Component {
    COMPONENT(ItemTooltip)
public:
    void OnStart() override;
    void Open(const ItemInfo& info, const ItemTableClass& item);
    void Close();

private:
    Ref<ItemPicture> m_icon;
    Ref<Label> BeatLabel, ExpLabel, FamPointLabel, CouplePointLabel, LuckyCoinLabel;
    Ref<Label> BeatValue, ExpValue, FamPointValue, CouplePointValue, LuckyCoinValue;
};
