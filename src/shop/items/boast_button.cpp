/*
 * Draws its button from the number of boast items owned; a click either runs the window's callback
 * or, with none left, offers the item for sale.
 */
#include "shop/items/boast_button.h"

#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "shop/buying/buying_option_common.h"

REFLECT(BoastButton, Component, FIELDS(m_button, m_count), METHODS(Click))

static int Owned() {
    return ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, BoastButton::BOAST);
}

void BoastButton::Refresh() {
    std::string sprite = Owned() > 0 ? "brooch_result_btn_boast" : "brooch_result_btn_buy";
    m_button->SetNormalSprite(sprite);
    m_button->SetPressedSprite(sprite + "_click");
    m_count->SetText(Owned() > 0 ? std::to_string(Owned()) : "");
}

Routine BoastButton::Click() {
    if (Owned() > 0) co_return Boast();
    co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, BOAST);
    // The offer can change the count, so sprite and number are read again once it has ended.
    Refresh();
}
