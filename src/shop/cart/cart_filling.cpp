/*
 * Puts single entries or the pieces of a whole look into the cart. PutLookIntoCart leaves out what
 * is not for sale, what the look's set covers and offers above the player's fam level, and sends
 * the rest through PutIntoCart. That keeps the item's chosen period, its cart count and the number
 * on the menu bar in step with the cart.
 */
#include "shop/cart/cart_filling.h"

#include "avatar/model/player_info.h"
#include "core/rules/helper.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "shop/prices/periods.h"
#include "shop/prices/purchase_limit.h"
#include "shop/scene/menu_bar_shop.h"

static ItemInfo* InfoOf(const ItemTableClass& entry) {
    return ItemManager::Item()->GetItemInfo(entry.TableType, entry.ID);
}

// The entry must name an item that the catalogue has, since its record is written to at once.
void PutIntoCart(std::shared_ptr<ItemTableClass> entry, DAY period) {
    ItemInfo* item = InfoOf(*entry);
    // The period is kept in the item's record and, for a fam offer, in the offer too;
    // ItemSlot_Cart::GetDay reads the offer first, so both must agree.
    item->SelectDay = period;
    if (entry->FamItemInfo) entry->FamItemInfo->SelectDay = period;
    ++item->CartCount;
    entry->IsChecked = true;
    ItemManager::Cart()->AddCart(entry);
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->CartCount(ItemManager::Cart()->ItemCount());
}

// The set that is worn covers this piece, so nobody sees it.
static bool IsCovered(const ItemInfo& item, SET_TYPE worn) {
    return item.TableType == TABLE_TYPE::PARTS &&
           Helper::IsContainSetParts(static_cast<const PartsInfo&>(item).Type, worn);
}

static bool IsForSale(const ItemInfo& item) {
    if (LimitReached(item) || item.TotalCount() >= item.TotalLimit) return false;
    // A FameInfoID of -1 means no fam offer. An item that has one may be sold out and still pass
    // here.
    if (item.FameInfoID == -1 && item.Condition == ITEM_CONDITION::SOLDOUT) return false;
    return item.TableType != TABLE_TYPE::PARTS || item.Condition != ITEM_CONDITION::BASIC;
}

bool PutLookIntoCart(const std::vector<std::shared_ptr<ItemTableClass>>& look) {
    constexpr size_t SET_PLACE = 5;
    // A look of five pieces or fewer has no set place, and then nothing counts as covered.
    const SetInfo* set = look.size() > SET_PLACE ? ItemManager::Item()->GetSetItem(look[SET_PLACE]->ID) : nullptr;
    bool hasAdded = false;
    for (const auto& piece : look) {
        const ItemInfo* item = InfoOf(*piece);
        if (!item || !IsForSale(*item) || IsCovered(*item, set ? set->Type : SET_TYPE::NONE)) continue;
        // A new entry is made, so that ticking it in the cart does not change the piece of the
        // look.
        auto entry = std::make_shared<ItemTableClass>(piece->TableType, piece->ID);
        if (item->FameInfoID != -1) {
            auto offer = ItemManager::Item()->GetFamInfo(item->FameInfoID);
            // This check comes before PutIntoCart, so a refused offer leaves the cart count and
            // the period alone.
            if (!offer || PlayerInfo::Inst()->FamLevel() < offer->FamLevel) continue;
            entry = std::make_shared<ItemTableClass>(offer);
        }
        PutIntoCart(entry, ShortestPeriod(item->BuyDate));
        hasAdded = true;
    }
    if (!hasAdded) return false;
    EventHub::CartButton();
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->FocusCart();
    return true;
}
