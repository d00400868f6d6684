#pragma once
#include "platform/scene/scene_object.h"
#include "social/mail/mail_item_info.h"

class CouponBadge;
class ItemPicture;
class Label;
class Sprite;
struct MailAttachment;

// What a mail brings or asks for: an amount, an item, or a coupon.
class MailItemView : public Component {
    COMPONENT(MailItemView)
public:
    void Show(const MailItemInfo& mail);
    void ShowWare(const MailItemInfo& ware);  // that is on sale here, at its price
    void Hide();
    void OnDisable() override;

private:
    void ShowAmount(const MailAttachment& currency, int amount);
    void ShowItem(const MailItemInfo& mail);
    void ShowPrice(const MailItemInfo& mail);
    void ShowPrice(const char* tag, int tagWidth, int amount);

    Ref<Sprite> CurrencySprite, PriceTypeSprite;
    Ref<ItemPicture> m_picture;
    Ref<Label> ItemNameLabel, ItemPriceLabel, LimitTypeLabel;
    Ref<SceneObject> IsGiftItem;
    Ref<CouponBadge> m_Coupon;
};
