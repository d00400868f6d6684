/*
 * Fills a catalogue cell with price, stock and buying button, and answers taps on it. SetInfo lets
 * the base take the item first, as the Show methods read what it leaves in the shared fields.
 * ShowOwned runs again through PurchasedItem after a purchase, without the rest of the cell being
 * drawn anew. A touch may first offer the figure that the item needs, then selects the cell, and
 * for general goods goes on to the room or the box preview.
 */
#include "shop/catalogue/item_slot_shop.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/log.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/boxes/box_preview.h"
#include "shop/buying/buying_option.h"
#include "shop/dyeing/dyeing_ui.h"
#include "shop/items/item_picture.h"
#include "shop/items/owned_count.h"
#include "shop/items/shop_ui_base.h"
#include "shop/prices/currency.h"
#include "shop/prices/purchase_limit.h"
#include "shop/scene/menu_bar_shop.h"

REFLECT(ItemSlot_Shop, ItemSlot_WithTag,
        FIELDS(m_ActionIcon, m_PriceLabel, m_CountLabel, m_GradeLabel, m_LimitedLabel, m_PriceType, m_Purchased,
               m_LimitedTag, m_BuyingButton, m_DyeingButton),
        METHODS(BuyingOption, OnDyeing))

// Each figure is offered once a visit.
void ItemSlot_Shop::OnDestroy() {
    // The figures already asked about are kept in the inventory, which the cells share, and the
    // inventory may be gone by the time a cell is destroyed.
    if (ItemManager::Inventory()) ItemManager::Inventory()->InitRequestFigure();
}

bool ItemSlot_Shop::IsOtherGender() const {
    return MenuBar_Shop::GetNowGender() != PlayerInfo::Inst()->m_Gender;
}

// ---- What it shows

void ItemSlot_Shop::SetInfo(Item item) {
    ItemSlot_WithTag::SetInfo(std::move(item));
    // An item without a record is reported but still drawn: its price and owned marks stay empty,
    // and it gets no tag for a limited sale.
    if (!m_ItemInfo) Log::Warning("잘못된 아이템 정보 : {}", m_Item->ID);
    m_DyeingButton->SetActive(ItemManager::Item()->GetDyeingGroupID(m_Item->TableType, m_Item->ID));
    ItemPicture::ShowAction(*m_ActionIcon, m_ItemInfo);
    m_PriceLabel->SetText(m_ItemInfo ? std::to_string(m_price.price) : "");
    // Both colours are set, because the cell may have shown an item on sale before.
    m_PriceLabel->SetColor(m_price.saleRate != 0 ? Color::Hex(0xFFEB04FF) : Color());
    const Currency* currency = Currency::Of(m_price.currency);
    m_PriceType->SetSpriteName(currency ? currency->icon : "");
    ShowBuyButton();
    ShowLimitedSale();
    ShowOwned(false);
}

void ItemSlot_Shop::ShowBuyButton() {
    bool isFamShop = MenuBar_Shop::GetShopState() == NOWSHOPSTATE::FAM;
    // The level matters in the fam shop alone. There the lock is checked first, and the gift
    // button is not used even for the other gender.
    bool isLocked = isFamShop && PlayerInfo::Inst()->FamLevel() < m_Item->FamLevel();
    std::string sprite = isLocked                        ? "shop_slot_btn_famgrade"
                         : !isFamShop && IsOtherGender() ? "shop_slot_btn_gift"
                                                         : "shop_slot_btn_option";
    m_BuyingButton->SetNormalSprite(sprite);
    m_BuyingButton->SetPressedSprite(sprite + "_click");
    m_GradeLabel->SetText(isLocked ? TextManager::GetText(TextEnum::Fam_Grade, m_Item->FamLevel()) : "");
}

void ItemSlot_Shop::ShowLimitedSale() {
    bool isLimited = m_ItemInfo && m_ItemInfo->LimitedCount != 0;
    m_LimitedTag->SetAlpha(isLimited);
    // The text is cleared before the two early returns, so that none is left from an earlier item.
    m_LimitedLabel->SetText("");
    if (!isLimited) return;
    const ItemInfo& item = *m_ItemInfo;
    // Types 1 and 2 are the ones with a text; another type leaves the tag visible without one.
    if (item.LimitedItemType != 1 && item.LimitedItemType != 2) return Log::Error("잘못된 한정판매 타입입니다.");
    // Type 2 takes the text for a day and type 1 the one for an account. With 2 bought of 5, the
    // text is given 2 and 5.
    TextEnum text = item.LimitedItemType == 2 ? TextEnum::LimitedItemDay : TextEnum::LimitedItemAccount;
    m_LimitedLabel->SetText(TextManager::GetText(text, BoughtOf(item), item.LimitedCount));
}

void ItemSlot_Shop::ShowOwned(bool isBought) {
    // isBought is true just after a purchase. It lets the mark appear even on the other gender's
    // things, which otherwise show none.
    if (!m_ItemInfo || (!isBought && IsOtherGender())) return ShowMark("");
    if (m_Item->Figure() != FIGURE::NONE) {
        // Just after a purchase the item counts as owned without asking the inventory, and not yet
        // as worn. In other cases being worn outranks being owned.
        bool isOwned = isBought || ItemManager::Inventory()->CheckPurchase(m_Item->TableType, m_Item->ID);
        bool isWorn = !isBought && PlayerInfo::Inst()->CheckEquipped(*m_ItemInfo);
        return ShowMark(isWorn ? "item_slot_Equipped" : isOwned ? "item_slot_purchased" : "");
    }
    int count = OwnedCount(*m_ItemInfo);
    // Goods without a figure are counted. With a limit of 10, the tenth turns the count into Max;
    // general goods with Bone in their file name get the purchased mark instead.
    if (count >= m_ItemInfo->TotalLimit) {
        bool isBody =
            m_ItemInfo->TableType == TABLE_TYPE::GENERAL && m_ItemInfo->FileName.find("Bone") != std::string::npos;
        return isBody ? ShowMark("item_slot_purchased") : ShowMark("", "Max");
    }
    // None shows nothing, one takes the singular text, and more take the plural.
    ShowMark("",
             count == 0 ? "" : TextManager::GetText(count == 1 ? TextEnum::Item_Piece : TextEnum::Item_Pieces, count));
}

void ItemSlot_Shop::ShowMark(const char* mark, const std::string& count) {
    // Mark and count are written together, so setting one clears what the other showed before.
    m_Purchased->SetSpriteName(mark);
    m_CountLabel->SetText(count);
}

bool ItemSlot_Shop::PurchasedItem(int itemID, TABLE_TYPE type) {
    // False tells the caller that this cell shows another item and was left as it was.
    if (!Shows(type, itemID)) return false;
    ShowOwned(true);
    return true;
}

// ---- A touch

void ItemSlot_Shop::FocusMessege() {
    Object().GetInParents<ShopUI_Base>()->SelectItem(*this, m_isFocus, -1);
}

void ItemSlot_Shop::Focus() {
    FIGURE figure = m_Item->Figure();
    bool isGeneral = m_Item->TableType == TABLE_TYPE::GENERAL;
    // The offer is for things of the player's own gender that need a figure the player lacks.
    // General goods are left out.
    if (!IsOtherGender() && !isGeneral && figure != FIGURE::NONE && !ItemManager::Inventory()->isHavingFigure(figure))
        OfferFigure(figure);
    ItemSlot::Focus();
    // This must follow Focus, which would otherwise leave the cell marked although there is
    // nothing to try on.
    if (figure == FIGURE::NONE) FocusOff();
    if (const GeneralInfo* item = isGeneral ? ItemManager::Item()->GetGeneralItem(m_Item->ID) : nullptr)
        TouchGeneralItem(*item);
}

void ItemSlot_Shop::OfferFigure(FIGURE figure) {
    InventoryTable& inventory = *ItemManager::Inventory();
    if (inventory.IsRequestedFigure(figure)) return;
    // The figure is noted before the question appears, so a no counts as asked too and the next
    // touch stays quiet.
    inventory.RequestFigure(figure);
    auto answered = [this, figure](bool isYes) {
        if (isYes) BuyFigure(figure);
    };
    UIManager::Inst()->Popup_YesOrNo(TextEnum::Shop_Req_BuyFigure, {this, answered});
}

void ItemSlot_Shop::BuyFigure(FIGURE figure) {
    // A figure is sold as a general item, so its number is looked up and the usual buying window
    // opens for it.
    int id = ItemManager::Item()->GetFigureID(figure);
    ::BuyingOption::Inst()->Open(std::make_shared<ItemTableClass>(TABLE_TYPE::GENERAL, id));
}

void ItemSlot_Shop::TouchGeneralItem(const GeneralInfo& item) {
    if (item.GeneralItemType == "Premium") ShowRoom();
    // The preview gets its own copy of the entry, apart from the one this cell holds. A Premium
    // item opens the room and then comes here as well.
    if (Ref<BoxPreview> preview = BoxPreview::Inst()) preview->Open(item, std::make_shared<ItemTableClass>(*m_Item));
}

// ---- Buttons

void ItemSlot_Shop::BuyingOption() {
    ::BuyingOption::Inst()->Open(std::make_shared<ItemTableClass>(*m_Item));
}

void ItemSlot_Shop::OnDyeing() {
    // This needs the item's record. SetInfo shows the button just for items that have a dyeing
    // group.
    DyeingUI::Open(*this, *m_ItemInfo, DyeingUI::eUI_STATE::Shop);
}
