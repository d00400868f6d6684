#include "lobby/rooms/prize_view.h"

#include "core/rules/custom_function_items.h"
#include "core/widgets/move_label.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(PrizeView, Component,
        FIELDS(ItemNameLabel, ItemPriceLabel, ItemSlotSprite, ItemPriceTypeSprite, ItemIconTexture))

void PrizeView::Show(const ItemInfo& item, int price) {
    ItemNameLabel->SetText(item.ItemName);
    ItemPriceLabel->SetText(std::to_string(price));
    ItemPriceTypeSprite->SetSpriteName(CustomFunction::GetItemPriceSpriteName(item.PriceType));
    ItemSlotSprite->SetSpriteName(CustomFunction::GetItemSlotSpriteName(item));
    ItemIconTexture->SetTexture(item.IconABInfo);
    CustomFunction::SetDimension(item, *ItemIconTexture->Object().Get<Widget>(), 148, 88);
}
