/*
 * Turns a board's record and the quoted next price into a DrawPrice, and answers how much the
 * player owns of it, what it is called and how it looks. Each of these questions goes through the
 * same two helpers, ItemOf and CurrencyOf, of which at most one gives a pointer for a given price.
 * Where both give null, the answer falls back to 0, an empty name or an empty icon.
 */
#include "shop/boards/draw_price.h"

#include "core/texts/text_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/prices/currency.h"
#include "shop/shop_records.h"

REFLECT(DrawPriceView, Component, FIELDS(m_currency, m_item, m_count))

DrawPrice DrawPrice::OfDraw(const Paperdraw& board, int nextPriceType, int nextPriceCount) {
    constexpr int WITH_ITEMS = 3;
    // An unknown type is logged but not refused: with 5, isItem is false and the price counts as a
    // currency.
    if (board.draw_pay_type < 1 || board.draw_pay_type > WITH_ITEMS) Log::Error("존재하지 않는 구입타입");
    return {board.draw_pay_type == WITH_ITEMS, nextPriceType, nextPriceCount};
}

DrawPrice DrawPrice::OfReset(const Paperdraw& board) {
    return {false, board.reset_point_type, board.reset_point_val};
}

static const GeneralInfo* ItemOf(const DrawPrice& price) {
    return price.isItem ? ItemManager::Item()->GetGeneralItem(price.type) : nullptr;
}

static const Currency* CurrencyOf(const DrawPrice& price) {
    return price.isItem ? nullptr : Currency::Of(PRICE_TYPE(price.type));
}

int64_t DrawPrice::Owned() const {
    if (const GeneralInfo* item = ItemOf(*this)) return item->InvenCount();
    const Currency* currency = CurrencyOf(*this);
    return currency ? currency->balance() : 0;
}

std::string DrawPrice::Name() const {
    if (const GeneralInfo* item = ItemOf(*this)) return item->ItemName.str();
    const Currency* currency = CurrencyOf(*this);
    return currency ? TextManager::GetText(currency->name) : "";
}

bool DrawPrice::IsForFams() const {
    // When isItem is set, type is an item's id, which could happen to equal one of these
    // PRICE_TYPE numbers.
    return !isItem && (type == int(PRICE_TYPE::FAMBEAT) || type == int(PRICE_TYPE::FAMCASH));
}

void DrawPriceView::Show(const DrawPrice& price, int64_t amount) {
    const GeneralInfo* item = ItemOf(price);
    const Currency* currency = CurrencyOf(price);
    // Both icons are set on each call, so a view that showed an item before doesn't keep it beside
    // a currency.
    m_currency->SetSpriteName(currency ? currency->tag : "");
    m_item->SetTexture(item ? item->IconABInfo : nullptr);
    m_item->SetAlpha(item != nullptr);
    m_count->SetText(Culture::Grouped(amount));
}
