/*
 * Shows what a mail brings by switching off the view's child pieces and switching on those that
 * suit the case. Show chooses between an amount with its currency sprite and an item, where
 * coupons take a path of their own. ShowWare builds on Show and then puts a price where the gift
 * mark might be.
 */
#include "social/mail/mail_item_view.h"

#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/buying/coupon_badge.h"
#include "shop/items/item_picture.h"
#include "shop/prices/periods.h"
#include "social/mail/mail_attachments.h"

REFLECT(MailItemView, Component,
        FIELDS(CurrencySprite, PriceTypeSprite, m_picture, ItemNameLabel, ItemPriceLabel, LimitTypeLabel, IsGiftItem,
               m_Coupon))

void MailItemView::Hide() {
    Object().SetActive(false);
}

void MailItemView::OnDisable() {
    if (m_picture) m_picture->Show(nullptr);
}

void MailItemView::Show(const MailItemInfo& mail) {
    // The view is used again for other mails, so a price or coupon badge from the last one would
    // otherwise stay on.
    for (Ref<SceneObject> piece : Object().Children()) piece->SetActive(false);
    const MailAttachment& attachment = MailAttachment::Of(mail.ItemType);
    Object().SetActive(true);
    // A pester takes the item path even if its item type has an amount's icon, because what it
    // asks for has a price.
    if (attachment.icon && mail.MailType != eMailType::Mail_Pester)
        ShowAmount(attachment, mail.ItemID);
    else
        ShowItem(mail);
}

void MailItemView::ShowWare(const MailItemInfo& ware) {
    // Show has to come first, since it switches the pieces off and may set the gift mark that is
    // cleared next.
    Show(ware);
    IsGiftItem->SetActive(false);
    ShowPrice(ware);
}

void MailItemView::ShowPrice(const char* tag, int tagWidth, int amount) {
    ItemPriceLabel->Object().SetActive(true);
    ItemPriceLabel->SetText(std::to_string(amount));
    PriceTypeSprite->Object().SetActive(tag != nullptr);
    if (!tag) return;
    PriceTypeSprite->SetSpriteName(tag);
    PriceTypeSprite->MakePixelPerfect();
    // The sprite was just reset to its own size, so the ratio is that of the new picture. One of
    // 52 by 40 with a tagWidth of 26 becomes 26 by 26 * 40 / 52 = 20.
    PriceTypeSprite->SetSize(tagWidth, tagWidth * PriceTypeSprite->Height() / PriceTypeSprite->Width());
}

void MailItemView::ShowAmount(const MailAttachment& currency, int amount) {
    CurrencySprite->Object().SetActive(true);
    CurrencySprite->SetSpriteName(currency.icon);
    CurrencySprite->MakePixelPerfect();
    ShowPrice(currency.tag, currency.tagWidth, amount);
}

void MailItemView::ShowItem(const MailItemInfo& mail) {
    for (auto [label, text] :
         {std::pair(ItemNameLabel, mail.ItemName), std::pair(LimitTypeLabel, PeriodText(mail.DayType))}) {
        label->Object().SetActive(true);
        label->SetText(text);
    }
    m_picture->Object().SetActive(true);
    Ref<ItemTable> catalogue = ItemManager::Item();
    if (mail.ItemType == eItemType::Item_Coupon || mail.ItemType == eItemType::Item_Coupon_ALL) {
        // The picture comes from the mail itself, so it is shown even if the catalogue doesn't
        // know the coupon. Then just the badge stays off.
        m_picture->Show(mail.IconABInfo, "");
        if (auto coupon = catalogue->GetCouponInfo(mail.ItemID)) {
            m_Coupon->Object().SetActive(true);
            m_Coupon->Show(*coupon, mail.DayType);
        }
        return;
    }
    const ItemInfo* item = catalogue->GetItemInfo(mail.ItemType, mail.ItemID);
    m_picture->Show(item);
    // An unknown or sold out item has no price to show and gets the gift mark instead.
    if (!item || item->Condition == ITEM_CONDITION::SOLDOUT) return IsGiftItem->SetActive(true);
    ShowPrice(mail);
}

void MailItemView::ShowPrice(const MailItemInfo& mail) {
    // Other price types become None. Where the attachment has no tag, the number stands without a
    // currency sprite.
    eItemType currency = mail.PriceType == PRICE_TYPE::GAMEMONEY ? eItemType::Item_Beat
                         : mail.PriceType == PRICE_TYPE::GOLD    ? eItemType::Item_Gold
                         : mail.PriceType == PRICE_TYPE::CASH    ? eItemType::Item_Cash
                                                                 : eItemType::None;
    ShowPrice(MailAttachment::Of(currency).tag, MailAttachment::Of(currency).tagWidth, mail.Price);
}
