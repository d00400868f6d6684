#include "social/mail/mail_item_view.h"

#include "app/resources_file_define.h"
#include "core/rules/custom_function_items.h"
#include "core/texts/text_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/mail/mail_attachments.h"

REFLECT(MailItemView, Component,
        FIELDS(CurrencySprite, ItemSlotSprite, PriceTypeSprite, ItemTexture, ItemNameLabel, ItemPriceLabel,
               LimitTypeLabel, IsGiftItem, m_Coupon, m_Percent, m_Category, m_Expiration, m_Text, m_Tenth, m_Unit))

static constexpr int BIG_ICON = 145, SMALL_ICON = 85;

static std::string MailPeriodText(DAY day) {
    static constexpr TextEnum TEXTS[] = {TextEnum::Expiration_1Day, TextEnum::Expiration_7Days,
                                         TextEnum::Expiration_30Days, TextEnum::Expiration_Indefinite};
    return day >= DAY::Day1 && day <= DAY::UNLIMITED ? TextManager::GetText(TEXTS[int(day) - 1]) : "";
}

static std::string CouponPeriodText(DAY day) {
    static constexpr int DAYS[] = {1, 7, 30};
    if (day == DAY::UNLIMITED) return TextManager::GetText(TextEnum::ItemIcon_Expiration_Unlimited);
    if (day < DAY::Day1 || day > DAY::Day30) return "";
    return TextManager::GetText(TextEnum::ItemIcon_Expiration_Days, DAYS[int(day) - 1]);
}

static std::string CouponCategoryText(FILTER_TYPE category) {
    using enum TextEnum;
    static constexpr std::pair<FILTER_TYPE, TextEnum> TEXTS[] = {
        {FILTER_TYPE::ALL, Category_All},        {FILTER_TYPE::FACE, Category_Face},
        {FILTER_TYPE::HAIR, Category_Hair},      {FILTER_TYPE::TUNIC, Category_Tunic},
        {FILTER_TYPE::PANTS, Category_Pants},    {FILTER_TYPE::SHOES, Category_Shoes},
        {FILTER_TYPE::SET, Category_Set},        {FILTER_TYPE::ACCESSORY, Category_Acc},
        {FILTER_TYPE::GENERAL, Category_General}};
    for (auto [kind, text] : TEXTS)
        if (kind == category) return TextManager::GetText(text);
    return "";
}

void MailItemView::Hide() {
    Object().SetActive(false);
}

void MailItemView::OnDisable() {
    if (ItemTexture) ItemTexture->DestroyTextureAsset();
}

void MailItemView::Show(const MailItemInfo& mail) {
    for (Ref<SceneObject> piece : Object().Children()) piece->SetActive(false);
    const MailAttachment& attachment = MailAttachment::Of(mail.ItemType);
    Object().SetActive(true);
    if (attachment.icon && mail.MailType != eMailType::Mail_Pester)
        ShowAmount(attachment, mail.ItemID);
    else
        ShowItem(mail);
}

void MailItemView::ShowPrice(const char* tag, int tagWidth, int amount) {
    ItemPriceLabel->Object().SetActive(true);
    ItemPriceLabel->SetText(std::to_string(amount));
    PriceTypeSprite->Object().SetActive(tag != nullptr);
    if (!tag) return;
    PriceTypeSprite->SetSpriteName(tag);
    PriceTypeSprite->MakePixelPerfect();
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
         {std::pair(ItemNameLabel, mail.ItemName), std::pair(LimitTypeLabel, MailPeriodText(mail.DayType))}) {
        label->Object().SetActive(true);
        label->SetText(text);
    }
    Widget& picture = *ItemTexture->Object().Get<Widget>();
    picture.SetSize(BIG_ICON, BIG_ICON);
    picture.Object().SetActive(mail.IconABInfo != nullptr);
    if (mail.IconABInfo) ItemTexture->SetTexture(mail.IconABInfo);

    Ref<ItemTable> catalogue = ItemManager::Item();
    if (mail.ItemType == eItemType::Item_Coupon || mail.ItemType == eItemType::Item_Coupon_ALL) {
        if (auto coupon = catalogue->GetCouponInfo(mail.ItemID)) ShowCoupon(*coupon, mail.DayType);
        return;
    }
    const ItemInfo* item = catalogue->GetItemInfo(mail.ItemType, mail.ItemID);
    ItemSlotSprite->Object().SetActive(true);
    ItemSlotSprite->SetSpriteName("item_slot_blank");
    CustomFunction::SetItemTypeSprite(item, ItemSlotSprite);
    if (item) CustomFunction::SetDimension(*item, picture, BIG_ICON, SMALL_ICON);
    if (!item || item->Condition == ITEM_CONDITION::SOLDOUT) return IsGiftItem->SetActive(true);

    eItemType currency = mail.PriceType == PRICE_TYPE::GAMEMONEY ? eItemType::Item_Beat
                         : mail.PriceType == PRICE_TYPE::GOLD    ? eItemType::Item_Gold
                         : mail.PriceType == PRICE_TYPE::CASH    ? eItemType::Item_Cash
                                                                 : eItemType::None;
    ShowPrice(MailAttachment::Of(currency).tag, MailAttachment::Of(currency).tagWidth, mail.Price);
}

void MailItemView::ShowCoupon(const CouponTableInfo& coupon, DAY day) {
    using Sprites = Resources_Shop::BuyingOption;
    bool isFree = coupon.DiscountRate == 100;
    m_Coupon->SetActive(true);
    m_Expiration->SetText(CouponPeriodText(day));
    m_Category->SetText(CouponCategoryText(coupon.Category));
    m_Percent->SetActive(!isFree);
    m_Text->SetSpriteName(isFree ? Sprites::GetText(int(coupon.Day)) : "");
    m_Tenth->SetSpriteName(isFree ? "" : Sprites::GetNum(coupon.DiscountRate / 10));
    m_Unit->SetSpriteName(isFree ? "" : Sprites::GetNum(coupon.DiscountRate % 10));
}
