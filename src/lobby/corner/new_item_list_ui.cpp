/*
 * Picks up to twenty new shop items for the player's gender, loads their icons and then shows one
 * offer every three seconds. OnCreate fills m_offers, LoadIcons waits for the pictures one by one,
 * and the repeating ChangeItemImage steps m_currentIndex. UpdateItemInfo draws the offer at that
 * index and notes whether it is a fam or sale item, which OnClick uses to choose the shop page.
 */
#include "lobby/corner/new_item_list_ui.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/prices/periods.h"
#include "shop/prices/price_tag.h"

REFLECT(NewItemListUI, Component, FIELDS(ItemType, ItemImage, ItemPriceType, ItemPriceLabel),
        METHODS(OnClick, ChangeItemImage))

void NewItemListUI::OnCreate() {
    constexpr size_t MOST_ITEMS = 20;
    ItemTable& catalogue = *ItemManager::Item();
    const auto& fresh = (PlayerInfo::Inst()->m_Gender == GENDER::FEMALE ? catalogue.Female : catalogue.Male).NewItem;
    for (size_t i = 0; i < std::min(fresh.size(), MOST_ITEMS); ++i) {
        const ItemInfo* info = catalogue.GetItemInfo(fresh[i]->TableType, fresh[i]->ID);
        // Entries that the catalogue can't resolve are dropped; putting each of the others at a
        // random place mixes the order.
        if (info) m_offers.insert(m_offers.begin() + Chance::Cosmetic().Int(0, int(m_offers.size()) + 1), {info});
    }
    LoadIcons();
}

Routine NewItemListUI::LoadIcons() {
    constexpr float SECONDS_EACH = 3;
    // The loop holds a reference into m_offers across each wait, so the list must not grow or
    // shrink until it ends.
    for (Offer& offer : m_offers)
        if (offer.info->IconABInfo) offer.icon = co_await LoadPicture(offer.info->IconABInfo);
    m_AllIconLoaded = true;
    if (m_offers.empty()) co_return;
    UpdateItemInfo();
    CallRepeating("ChangeItemImage", SECONDS_EACH, SECONDS_EACH);
}

void NewItemListUI::ChangeItemImage() {
    if (m_offers.empty()) return;
    // The remainder wraps round: with 20 offers, index 19 gives 20 % 20 = 0.
    m_currentIndex = (m_currentIndex + 1) % m_offers.size();
    UpdateItemInfo();
}

void NewItemListUI::UpdateItemInfo() {
    auto& [info, icon] = m_offers[m_currentIndex];
    ItemImage->SetTexture(icon);
    ItemImage->SetEnabled(icon != nullptr);
    CustomFunction::SetItemTypeSprite(info, ItemType);
    // An item counts as fam only if its id is not -1 and the id is found; otherwise it is priced
    // as a plain table entry.
    auto famOffer = info->FameInfoID == -1 ? nullptr : ItemManager::Item()->GetFamInfo(info->FameInfoID);
    ItemTableClass entry = famOffer ? ItemTableClass(famOffer) : ItemTableClass(info->TableType, info->ID);
    PriceTag price = PriceTag::InShop(entry, ShortestPeriod(info->BuyDate), nullptr);
    if (price.currency == PRICE_TYPE::GAMEMONEY) ItemPriceType->SetSpriteName("lobby_slot_sale_beat");
    if (price.currency == PRICE_TYPE::CASH) ItemPriceType->SetSpriteName("lobby_slot_sale_cash");
    if (price.currency == PRICE_TYPE::GOLD) ItemPriceType->SetSpriteName("lobby_slot_sale_gold");
    ItemPriceLabel->SetText(std::to_string(price.price));
    m_isFamItem = famOffer != nullptr;
    m_isOnSale = price.saleRate != 0;
}

// The catalogue leaves out what the fam shop and the sale have.
void NewItemListUI::OnClick() {
    Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>();
    if (bar) m_isFamItem ? bar->ToFamShop() : m_isOnSale ? bar->ToSaleShop() : bar->ShopButton();
}
