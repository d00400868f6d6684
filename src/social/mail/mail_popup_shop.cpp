/*
 * Sends the shop's item as a gift, or asks somebody for it, with one and the same form. The two
 * entries differ in sprites and mail type and meet in Show, which records the item and its price
 * in m_ware. Send builds the mail from m_ware, and the answer uses it again to pay and to name the
 * item, so Show has to come first.
 */
#include "social/mail/mail_popup_shop.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/helper.h"
#include "core/screens/back_key.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/sprite.h"
#include "requests/feedback.h"
#include "social/contacts/contact_panel.h"
#include "social/mail/mail_item_view.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"

REFLECT(MailPopup_Shop, Component, FIELDS(BaseSprite, ContextInput, m_itemView, m_contacts, CommitSprite),
        METHODS(Send, Close))

void MailPopup_Shop::ShowGiftPopup(const ItemInfo& item, DAY day, TABLE_TYPE type) {
    BaseSprite->SetSpriteName("mail_popup_send_gift");
    CommitSprite->SetNormalSprite("item_popup_btn_sendgift");
    CommitSprite->SetPressedSprite("item_popup_btn_sendgift_click");
    Show(eMailType::Mail_Gift, item, day, type);
}

void MailPopup_Shop::ShowPesterPopup(const ItemInfo& item, DAY day, TABLE_TYPE type) {
    BaseSprite->SetSpriteName("item_popup_pester");
    CommitSprite->SetNormalSprite("item_popup_btn_pester");
    CommitSprite->SetPressedSprite("item_popup_btn_pester_click");
    Show(eMailType::Mail_Pester, item, day, type);
}

void MailPopup_Shop::Show(eMailType mail, const ItemInfo& item, DAY day, TABLE_TYPE type) {
    // The cast needs both enumerations to number their values alike.
    m_ware = {.MailType = mail, .ItemType = eItemType(type), .ItemID = item.ID, .DayType = day};
    // Type, ID and day must be in place before this. PriceType and ItemName, which are needed
    // later, aren't set here by hand.
    m_ware.Derive();
    // An item without a BuyDate is priced as for Day1, whichever day was asked for.
    m_ware.Price = Helper::GetRealPrice(item, item.BuyDate == BUY_DATE::NONE ? DAY::Day1 : day);
    Object().SetActive(true);
    m_itemView->ShowWare(m_ware);
    ContextInput->SetValue("");
    m_contacts->Reset();
    OfferLastReceiver();
}

// Offers the first of the last receivers, or an empty text if there are none. The list takes over
// only when the saved tab isn't 0 and there is a name to put in it.
void MailPopup_Shop::OfferLastReceiver() {
    std::vector<std::string> names = MailManager::LastReceivers();
    std::string name = names.empty() ? "" : names.front();
    m_contacts->SetReceiverText(name);
    bool wasChosen = Settings::GetInt(ContactPanel::TAB_KEY) != 0;
    if (wasChosen && !name.empty()) m_contacts->SetReceiverList({name});
}

void MailPopup_Shop::Close() {
    Object().SetActive(false);
    CloseBuyingOption();
}

void MailPopup_Shop::Send() {
    std::optional<std::string> receiver = m_contacts->CheckedReceiver();
    if (!receiver) return;
    // An item may go without a message, so only the length is checked.
    if (MailPopup::IsTooLong(*ContextInput)) return Feedback::Message("메시지는 9줄을 넘을 수 없습니다.");
    OutgoingMail mail{.type = m_ware.MailType,
                      .message = ContextInput->Value(),
                      .itemType = m_ware.ItemType,
                      .itemID = m_ware.ItemID,
                      .day = m_ware.DayType,
                      .priceType = m_ware.PriceType};
    // The tab is saved even after a refusal. The form then stays open with its text, and the
    // player can try again.
    auto sent = [this, name = *receiver](bool isSent) {
        m_contacts->SaveSelectedTap();
        if (!isSent) return;
        // Asking for an item costs nothing, so a request only closes the form.
        if (m_ware.MailType == eMailType::Mail_Gift) {
            SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
            PayLocally();
            Feedback::Message(TextManager::GetText(TextEnum::Success_SendItem, name, m_ware.ItemName));
        }
        Close();
    };
    MailManager::Inst()->SendMail(*receiver, mail, {this, sent});
}

// Gold is shown anew by the shop's next refetch.
void MailPopup_Shop::PayLocally() const {
    PlayerInfo& player = *PlayerInfo::Inst();
    // With 1000 of game money and a price of 300, this sets 700. Price types other than the two
    // tested here change nothing.
    if (m_ware.PriceType == PRICE_TYPE::GAMEMONEY) player.SetGameMoney(player.GameMoney() - m_ware.Price);
    if (m_ware.PriceType == PRICE_TYPE::CASH) player.TotalCashMin(m_ware.Price);
}

bool BackKey::CloseShopGift() {
    // Searches in the shop's scene only; the result says whether there was a form to close.
    Ref<MailPopup_Shop> gift = SceneManager::NowScene() == SCENE::SHOP ? Scene::FindFirst<MailPopup_Shop>() : nullptr;
    if (gift) gift->Close();
    return bool(gift);
}
