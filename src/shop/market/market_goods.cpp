/*
 * Answers two separate questions about an item on the market: whether its catalogue entry permits
 * trade, and how many of the player's own can be offered. Neither function calls the other, so a
 * caller that needs both answers has to ask both.
 */
#include "shop/market/market_goods.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"

bool MarketGoods::IsTraded(const ItemTableClass& item) {
    const ItemTable& catalogue = *ItemManager::Item();
    // Generic because each lookup returns a different info type. An ID missing from the catalogue
    // counts as not traded.
    auto allows = [](const auto* info) { return info && info->IsTradeEnable; };
    switch (item.TableType) {
        case TABLE_TYPE::PARTS:
            return allows(catalogue.GetPartsItem(item.ID));
        case TABLE_TYPE::ACCESSORY:
            return allows(catalogue.GetAccItem(item.ID));
        case TABLE_TYPE::SET:
            return allows(catalogue.GetSetItem(item.ID));
        case TABLE_TYPE::MATERIAL:
            return allows(catalogue.GetMaterialInfo(item.ID));
        case TABLE_TYPE::BLUEPRINT:
            return allows(catalogue.GetBlueprintInfo(item.ID));
        case TABLE_TYPE::QUEST_BOOK:
            return allows(catalogue.GetQuestBookInfo(item.ID));
        default:
            return false;
    }
}

int MarketGoods::CountToOffer(const ItemTableClass& own) {
    bool isForGood = own.Expiration == ItemTableClass::Unlimited;
    switch (own.TableType) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::ACCESSORY:
        case TABLE_TYPE::SET:
        case TABLE_TYPE::BLUEPRINT:
            // The condition becomes the count: 1 for an Unlimited or Default item, otherwise 0.
            return isForGood || own.Expiration == ItemTableClass::Default;
        case TABLE_TYPE::MATERIAL:
            // A material keeps its amount in Expiration, so "20" gives 20. Text that isn't a
            // number gives 0.
            return isForGood ? 1 : Culture::ParseInt(own.Expiration).value_or(0);
        case TABLE_TYPE::QUEST_BOOK: {
            const QuestBookInfo* book = ItemManager::Item()->GetQuestBookInfo(own.ID);
            // For books the catalogue decides, and Expiration plays no part.
            return book && book->TimeAttackOption == 0;
        }
        default:
            return 0;
    }
}
