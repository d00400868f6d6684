/*
 * Turns one entry of a box into what the player sees of it: a name, and the number of its icon.
 * The type of the entry decides what ItemSeq means. For the types listed in NameOfAmount it is an
 * amount, and for coupons and items it is the number to look up in the catalogue. NameOf therefore
 * asks NameOfAmount first and goes to the catalogue only when that finds nothing.
 */
#include "shop/boxes/box_contents.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/coupon_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "shop/shop_records.h"

std::optional<TextEnum> NameOfAmount(eItemType type) {
    using enum eItemType;
    constexpr std::pair<eItemType, TextEnum> NAMES[] = {{Item_Beat, TextEnum::Beat},
                                                        {Item_PetCoin, TextEnum::PetCoin},
                                                        {Item_ArcadeCoin, TextEnum::ArcadeCoin},
                                                        {Item_RecycleCoin, TextEnum::Recycle},
                                                        {Item_Exp, TextEnum::Exp},
                                                        {Item_Love, TextEnum::Couple},
                                                        {item_BonusCash, TextEnum::BonusCash},
                                                        {Item_LuckyCoin, TextEnum::LuckyCoin},
                                                        {Item_Cash, TextEnum::Cash},
                                                        {Item_Gold, TextEnum::Gold}};
    for (auto [amount, name] : NAMES)
        if (amount == type) return name;
    return std::nullopt;
}

// ItemSeq of Beat and Cash is an amount and says nothing about a picture, so both use number 0.
int IconIdOf(const BoxItemInfo& content) {
    return content.ItemType == eItemType::Item_Beat || content.ItemType == eItemType::Item_Cash ? 0 : content.ItemSeq;
}

std::string NameOf(const BoxItemInfo& content) {
    const ItemTable& catalogue = *ItemManager::Item();
    // An entry of Item_Gold with ItemSeq 500 becomes the text for Gold, a space and 500.
    if (std::optional<TextEnum> amount = NameOfAmount(content.ItemType))
        return fmt::format("{} {}", TextManager::GetText(*amount), content.ItemSeq);
    if (content.ItemType == eItemType::Item_Coupon || content.ItemType == eItemType::Item_Coupon_ALL) {
        auto coupon = catalogue.GetCouponInfo(content.ItemSeq);
        return coupon ? coupon->ItemName : std::string();
    }
    const ItemInfo* item = catalogue.GetItemInfo(content.ItemType, content.ItemSeq);
    return item ? item->ItemName.str() : "";
}
