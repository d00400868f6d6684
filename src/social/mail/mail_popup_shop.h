#pragma once
#include "platform/scene/scene_object.h"
#include "social/mail/mail_item_info.h"

class Button;
class ContactPanel;
class InputField;
class MailItemView;
class Sprite;
struct ItemInfo;

// Lies over the shop's buying option and gives its item to somebody, or asks somebody for it. Whoever includes its
// template social/mail/shop_popup says how that is closed.
class MailPopup_Shop : public Component {
    COMPONENT(MailPopup_Shop)
public:
    void OnCreate() override { Object().SetActive(false); }

    void ShowGiftPopup(const ItemInfo& item, DAY day, TABLE_TYPE type);
    void ShowPesterPopup(const ItemInfo& item, DAY day, TABLE_TYPE type);
    void Send();
    void Close();  // with the buying option

    Callback<void()> CloseBuyingOption;

private:
    void Show(eMailType mail, const ItemInfo& item, DAY day, TABLE_TYPE type);
    void OfferLastReceiver();
    void PayLocally() const;

    Ref<Sprite> BaseSprite;
    Ref<InputField> ContextInput;
    Ref<MailItemView> m_itemView;
    Ref<ContactPanel> m_contacts;
    Ref<Button> CommitSprite;
    MailItemInfo m_ware;
};
