/*
 * Sends a purchase and afterwards refetches the player data it may have changed. BuyItem stores
 * that refetch in m_fetchChanges before it asks; the answer or OnDispose, whichever comes first,
 * takes it out and runs it. After a lost link it is dropped unrun.
 */
#include "requests/shop/net_component_item_buy.h"

#include "core/rules/custom_function_items.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "requests/feedback.h"
#include "shop/prices/price_tag.h"

static void Refetch(std::initializer_list<USERINFO_TYPE> types) {
    for (USERINFO_TYPE type : types)
        if (type != USERINFO_TYPE::NONE) ItemManager::UpdateUserInfo(type, true);
}

static bool IsCoin(PRICE_TYPE currency) {
    // The range test depends on the order of PRICE_TYPE.
    return currency == PRICE_TYPE::RecyleCoin ||
           (currency >= PRICE_TYPE::NpcCoin && currency <= PRICE_TYPE::GameCenter);
}

static void FetchWhatChanged(TABLE_TYPE type, int id, PRICE_TYPE currency, bool isWithCoupon) {
    const ItemInfo* item = ItemManager::Item() ? ItemManager::Item()->GetItemInfo(type, id) : nullptr;
    // The catalogue is looked up when the fetch runs; an item that it doesn't know fetches
    // nothing.
    if (!item) return;
    // A body type comes with parts of its own.
    bool isBody = type == TABLE_TYPE::GENERAL && item->FileName.find("Bone") != std::string_view::npos;
    bool isBook = type == TABLE_TYPE::QUEST_BOOK;
    // NONE marks what needs no fetch. A GENERAL item with "Bone" in its FileName, paid in NpcCoin
    // with a coupon and with LimitedCount 0, fetches cash, coins, its own table, parts and
    // coupons.
    Refetch({USERINFO_TYPE::CASH_INFO, IsCoin(currency) ? USERINFO_TYPE::COIN_INFO : USERINFO_TYPE::NONE,
             isBook ? USERINFO_TYPE::QUESTBOOK_INVEN : CustomFunction::ConvertTableType(type),
             isBody ? USERINFO_TYPE::PARTS_INVEN : USERINFO_TYPE::NONE,
             item->LimitedCount != 0 ? USERINFO_TYPE::LIMITED_SALE : USERINFO_TYPE::NONE,
             isWithCoupon ? USERINFO_TYPE::DISCOUNT_COUPON : USERINFO_TYPE::NONE});
}

static constexpr Exchange BUY{PacketType::CS_REQ_ITEMBUY, PacketType::SC_ANS_ITEMBUY};

Reply NetComponent_ItemBuy::BuyItem(const ItemTableClass& entry, const PriceTag& price) {
    constexpr uint8_t ON_SALE = 1, REGULAR = 2;
    bool isOffer = entry.FamItemInfo != nullptr;
    // Captures copies, since entry and price may be gone when the answer comes. Type and ID are
    // the entry's own even for a guild offer, which is sent as FAM with its row's ID.
    m_fetchChanges = [type = entry.TableType, id = entry.ID, currency = price.currency,
                      hasCoupon = price.couponSlot != 0] { FetchWhatChanged(type, id, currency, hasCoupon); };
    return Ask(BUY, uint8_t(price.currency), uint8_t(isOffer ? TABLE_TYPE::FAM : entry.TableType),
               isOffer ? entry.FamItemInfo->ID : entry.ID, uint8_t(price.period), price.couponSlot,
               price.saleRate != 0 ? ON_SALE : REGULAR)
        .Costs()
        .OnSuccess(this,
                   [slot = price.couponSlot] {
                       if (slot != 0) ItemManager::Inventory()->RemoveCoupon(slot);
                   })
        .OnFailure(Feedback::Result)
        .Then(this, [this](Outcome& outcome) {
            // Emptied before it runs, so that OnDispose can't run it a second time.
            auto fetch = std::exchange(m_fetchChanges, nullptr);
            if (outcome.Result != Outcome::LINK_LOST) fetch();
        });
}

void NetComponent_ItemBuy::OnDispose() {
    if (auto fetch = std::exchange(m_fetchChanges, nullptr)) fetch();
    EventComponent::OnDispose();
}
