/*
 * Fills the view from one item: name, currency sprite and picture come from the item's record,
 * while the amount is the price the caller passes in.
 */
#include "lobby/rooms/prize_view.h"

#include "core/rules/custom_function_items.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"

REFLECT(PrizeView, Component, FIELDS(ItemNameLabel, ItemPriceLabel, ItemPriceTypeSprite, m_picture))

void PrizeView::Show(const ItemInfo& item, int price) {
    ItemNameLabel->SetText(item.ItemName);
    ItemPriceLabel->SetText(std::to_string(price));
    ItemPriceTypeSprite->SetSpriteName(CustomFunction::GetItemPriceSpriteName(item.PriceType));
    m_picture->Show(&item);
}
