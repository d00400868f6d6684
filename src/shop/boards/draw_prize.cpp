/*
 * Brings a cell of the board and a row of the prize table into the same three numbers for one
 * gender, so that the two can be compared with ==, named and shown alike.
 */
#include "shop/boards/draw_prize.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/coupon_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/ui/label.h"
#include "requests/shop/net_component_dealer_gacha.h"
#include "shop/items/item_picture.h"
#include "shop/shop_records.h"
#include "social/quests/reward_icon.h"

REFLECT(DrawPrizeView, Component, FIELDS(m_picture, m_reward, m_priceCount))

DrawPrize DrawPrize::Of(const DealerGacha_CellData& cell, GENDER gender) {
    // Whatever isn't FEMALE, NONE included, gets the male half.
    if (gender == GENDER::FEMALE) return {cell.femaleItemType, cell.femaleItemNo, cell.femaleItemDateType};
    return {cell.maleItemType, cell.maleItemNo, cell.maleItemDateType};
}

DrawPrize DrawPrize::Of(const PaperdrawReward& reward, GENDER gender) {
    if (gender == GENDER::FEMALE) return {reward.woman_itemtype, reward.woman_itemseq, reward.woman_itemowner};
    return {reward.man_itemtype, reward.man_itemseq, reward.man_itemowner};
}

std::string DrawPrize::Name() const {
    // Blanks are told by owner alone, so they are sorted out before type and number are looked up
    // as an item.
    if (owner == FAIL) return TextManager::GetText(TextEnum::PaperDraw_Cell_Fail);
    if (owner == RETRY) return TextManager::GetText(TextEnum::PaperDraw_Cell_Retry);
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(TABLE_TYPE(type), number);
    return item ? item->ItemName.str() : "";
}

void DrawPrizeView::Show(const DrawPrize& prize, bool isFromBox) {
    // For a currency, number is the amount; for an item it says which one and must not be printed.
    // A blank of type 0 would pass as a currency, hence the second test.
    m_priceCount->SetText(prize.IsCurrency() && !prize.IsBlank() ? Culture::Grouped(prize.number) : "");
    if (!prize.IsBlank())
        return m_reward->Show({eItemType(prize.type), prize.number, DAY(prize.owner), true, isFromBox});
    m_reward->Show({});
    m_picture->Show(ItemManager::Item()->GetGachaABInfo(prize.owner), "item_slot_blank");
}
