/*
 * Runs one window in two modes, told apart by m_CartSlot: null while a shop item is on offer, set
 * while a cart entry is being changed. Open and OpenForCart both go through Begin, which shows the
 * window, lets the base class fill it and then sets the buttons. Buying goes from BuyNow through
 * Refusal to the routine Ask, which puts the question and hands the purchase to NetScenario_Shop.
 * However the window is hidden, OnDisable puts the shared state back: the menu bar's callback, the
 * cart's coupon and m_CartSlot.
 */
#include "shop/buying/buying_option.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/windows/chance_notice_ui.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/cart/cart_filling.h"
#include "shop/cart/item_slot_cart.h"
#include "shop/net_scenario_shop.h"
#include "shop/prices/periods.h"
#include "shop/prices/purchase_limit.h"
#include "shop/scene/menu_bar_shop.h"
#include "social/mail/mail_popup_shop.h"

REFLECT(BuyingOption, BuyingWindow,
        FIELDS(m_BuyButton, m_CartButton, m_GiftButton, m_PesterButton, m_Button, m_Confirm, m_SaleMask, m_SalePrice,
               m_ChanceNotice, m_LockReason, m_MailPopup),
        METHODS(BuyNow, ToCart, OnPresent, OnPester, Confirm, OnClickChanceNotice))

Ref<BuyingOption> BuyingOption::Inst() {
    // Gives null when there is no UIManager or it has no such window, so callers have to check.
    Ref<SceneObject> window = UIManager::Inst() ? UIManager::Inst()->UIObj(UITYPE::BUYINGOPTION) : nullptr;
    return window ? window->Get<BuyingOption>() : nullptr;
}

void BuyingOption::OnCreate() {
    BuyingWindow::OnCreate();
    m_MailPopup->CloseBuyingOption = {this, &BuyingOption::Close};
}

// ---- Opening and closing

void BuyingOption::Open(ItemPtr item) {
    // An item without a record in the catalogue doesn't open the window, since Show reads the
    // record unchecked.
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
    if (!info) return;
    // An item with no buying periods counts as bought for good; ShortestPeriod is asked only where
    // there are some.
    DAY day = info->BuyDate == BUY_DATE::NONE ? DAY::UNLIMITED : ShortestPeriod(info->BuyDate);
    Begin(std::move(item), day, NoCoupon());
}

// Works on a copy of the entry, so choosing a coupon here leaves the cart's own item alone.
// m_CartSlot has to be set before Begin, because ShowActions chooses the buttons by it.
void BuyingOption::OpenForCart(ItemSlot_Cart& slot) {
    // The entry changes only when the player confirms.
    auto entry = std::make_shared<ItemTableClass>(*slot.GetItem());
    m_CartSlot = slot;
    // 0 stands for an entry without a coupon.
    m_heldCoupon = entry->CouponInfo() ? entry->CouponInfo()->Slot : 0;
    // Comes before Begin, which fills the coupon list.
    ItemManager::Cart()->SetCoupon(false, m_heldCoupon);
    Begin(entry, slot.GetDay(), entry->CouponInfo());
}

// ShowActions comes last because it reads the item, record and price that Show sets.
void BuyingOption::Begin(ItemPtr item, DAY day, Coupon coupon) {
    Object().SetActive(true);
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->SetBuyingOption({this, &BuyingOption::Close});
    Show(std::move(item), day, std::move(coupon));
    ShowActions();
}

void BuyingOption::Close() {
    Hide(false);
}

// Tells listeners whether the window closed with a purchase. The tidying is left to OnDisable.
void BuyingOption::Hide(bool hasBought) {
    Object().SetActive(false);
    EventHub::OptionClose(hasBought);
}

void BuyingOption::OnDisable() {
    BuyingWindow::OnDisable();
    if (m_MailPopup) m_MailPopup->Object().SetActive(false);
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->SetBuyingOption({});
    // For an entry with the coupon in slot 12, OpenForCart passes (false, 12) and this passes
    // (true, 12) if the player leaves without confirming. Confirm sets m_heldCoupon to 0 first, so
    // the old coupon isn't taken again. The exchange keeps a later closing from repeating it.
    ItemManager::Cart()->SetCoupon(true, std::exchange(m_heldCoupon, 0));
    m_CartSlot = nullptr;
}

// ---- What it shows

PriceTag BuyingOption::Price() const {
    // The base class gets its prices through this override too, so periods, labels and coupons all
    // follow the shop's sales.
    return PriceTag::InShop(*m_Item, m_SelectDay, m_CouponInfo.get());
}

// No coupons for an item of the other gender or one on sale. Price() needs the item, day and
// coupon, which Show sets before it calls this.
FILTER_TYPE BuyingOption::CouponType() const {
    bool isForOthers = m_Info->Gender != GENDER::NONE && m_Info->Gender != PlayerInfo::Inst()->m_Gender;
    return isForOthers || Price().saleRate != 0 ? FILTER_TYPE::NONE : BuyingWindow::CouponType();
}

void BuyingOption::ShowPrice() {
    BuyingWindow::ShowPrice();
    PriceTag price = Price();
    bool isOnSale = price.saleRate != 0;
    m_SaleMask->SetActive(isOnSale);
    m_SalePrice->Object().SetActive(isOnSale);
    m_PriceLabel->Object().SetActive(!isOnSale);
    m_PriceType->Object().SetActive(!isOnSale);
    // With a full price of 1000, a price text of 800 and a rate of 20 it reads "1000 → 800
    // (▼20%)". Without a sale the label is filled as well but stays hidden.
    m_SalePrice->SetText(fmt::format("{} → {} (▼{}%)", price.fullPrice, price.Text(), price.saleRate));
}

// Friends are asked for things that they can buy in the catalogue too.
static bool CanBeWished(TABLE_TYPE type) {
    using enum TABLE_TYPE;
    return type == PARTS || type == ACCESSORY || type == GENERAL || type == SET || type == MATERIAL ||
           type == BLUEPRINT;
}

void BuyingOption::ShowActions() {
    m_Button->SetActive(!m_CartSlot);
    m_Confirm->SetActive(m_CartSlot != nullptr);
    m_ChanceNotice->SetActive(
        ChanceNoticeUI::IsChangeNoticeItem(ChanceNoticeUI::ConvetChanceNoticeParam(m_Item.get())));

    const PlayerInfo& player = *PlayerInfo::Inst();
    bool isFamShop = MenuBar_Shop::GetShopState() == NOWSHOPSTATE::FAM;
    // Both the gender that the shop shows and the one being previewed must be the player's own.
    bool isOwnGender = MenuBar_Shop::GetNowGender() == player.m_Gender && player.PreviewGender() == player.m_Gender;
    bool hasRoom = isOwnGender && m_Info->InvenCount() < m_Info->TotalLimit;
    // Levels count in the fam shop only, and an equal level is enough: an item of level 3 is
    // locked for a fam of level 2 and open to one of level 3.
    bool isLocked = isFamShop && player.FamLevel() < m_Item->FamLevel();
    bool mayBuy = hasRoom && !isLocked;
    // Buying looks at InvenCount, the cart at TotalCount. With a limit of 5, an InvenCount of 3
    // and a TotalCount of 5, the item can be bought at once but not put into the cart.
    bool fitsIntoCart = m_Info->TotalCount() < m_Info->TotalLimit && m_Item->Condition() != ITEM_CONDITION::SOLDOUT;
    PriceTag price = Price();
    // A gift doesn't depend on hasRoom, as it goes to somebody else. Pestering does, because there
    // the player is the one to receive it.
    bool canBeGiven = price.currency == PRICE_TYPE::CASH && price.saleRate == 0 && !isFamShop &&
                      m_Info->LimitedItemType == 0 && !NetScenario_Shop::IsFacialFace(*m_Info);
    m_LockReason->SetText(isLocked ? TextManager::GetText(TextEnum::FamShop_LevelTooLow, m_Item->FamLevel()) : "");
    m_BuyButton->SetInteractive(mayBuy);
    m_CartButton->SetInteractive(mayBuy && fitsIntoCart);
    m_GiftButton->SetInteractive(canBeGiven);
    m_PesterButton->SetInteractive(canBeGiven && hasRoom && CanBeWished(m_Item->TableType));
}

void BuyingOption::OnClickChanceNotice() {
    ChanceNoticeUI::OpenFor(ChanceNoticeUI::ConvetChanceNoticeParam(m_Item.get()));
}

// ---- Buying

std::optional<TextEnum> BuyingOption::Refusal() const {
    // The first reason found is the one the player reads; nullopt means that the purchase may go
    // ahead. The price's own refusal comes last.
    if (std::optional<TextEnum> refusal = LimitReached(*m_Info)) return refusal;
    if (!CustomFunction::CheckBuyLevel(m_Item->TableType, m_Item->ID)) return TextEnum::AriExpBonus_Unserviceabillity;
    if (NetScenario_Shop::IsFacialFace(*m_Info) && !ItemManager::Inventory()->HaveEmptyFace(m_Info->Figure))
        return TextEnum::Shop_Msg_CannotBuyFaicalFace;
    return Price().Refusal();
}

void BuyingOption::BuyNow() {
    if (std::optional<TextEnum> refusal = Refusal()) return UIManager::Inst()->Popup_Message(*refusal);
    // Further presses do nothing while a question is still running.
    if (!m_asking.IsRunning()) m_asking = Ask();
}

// The question of each currency that the shop takes.
static std::optional<TextEnum> QuestionOf(PRICE_TYPE currency) {
    switch (currency) {
        case PRICE_TYPE::GAMEMONEY:
            return TextEnum::Shop_Msg_BuyInShop_Beat;
        case PRICE_TYPE::GOLD:
            return TextEnum::Shop_Msg_BuyInShop_Gold;
        case PRICE_TYPE::CASH:
            return TextEnum::Shop_Msg_BuyInShop_Cash;
        default:
            return std::nullopt;
    }
}

// A quest book has no periods, and may end all the same.
static std::string HowLong(const ItemInfo& item, DAY period) {
    // The type is checked before the cast, as only quest books have a Limit(). An empty limit
    // falls back to the period's text.
    bool isBook = item.TableType == TABLE_TYPE::QUEST_BOOK;
    std::string limit = isBook ? static_cast<const QuestBookInfo&>(item).Limit() : "";
    return limit.empty() ? PeriodText(period) : limit;
}

Routine BuyingOption::Ask() {
    // Priced once, before the question, so the amount the player agrees to is the amount passed to
    // BuyItem, however long the answer takes.
    PriceTag price = Price();
    std::optional<TextEnum> question = QuestionOf(price.currency);
    if (!question) {
        UIManager::Inst()->Popup_Message(TextEnum::UnKnown_Error);
        co_return;
    }
    std::string text =
        TextManager::GetText(*question, m_Info->ItemName.str(), HowLong(*m_Info, price.period), price.price);
    if (!co_await AskYesOrNo(text)) co_return;
    // The sale may end while the question is open. The discounted price is then refused and the
    // window stays as it was.
    if (price.saleRate != 0 && !ItemManager::Item()->ExistSaleItem()) {
        UIManager::Inst()->Popup_Message(TextEnum::NotSaleSeason);
        co_return;
    }
    // What was agreed to, whatever the cart has of it. A fam's offer leaves the cart with that.
    int entry = m_Item->FamItemInfo ? ItemManager::Cart()->GetCartSlotID(m_Item->TableType, m_Item->ID) : -1;
    // Passes a copy, so the purchase doesn't share its item with the window. The entry is -1 for
    // anything but a fam's offer.
    Scene::FindFirst<NetScenario_Shop>()->BuyItem(std::make_shared<ItemTableClass>(*m_Item), price, entry);
    Hide(true);
}

void BuyingOption::ToCart() {
    if (!CustomFunction::CheckBuyLevel(m_Item->TableType, m_Item->ID))
        return UIManager::Inst()->Popup_Message(TextEnum::AriExpBonus_Unserviceabillity);
    if (m_Info->TotalCount() >= m_Info->TotalLimit)
        return UIManager::Inst()->Popup_Message(TextEnum::Popup_Shop_Error_AddCart);
    // Takes the period from the price tag rather than m_SelectDay, so the cart gets the period
    // that the price was made for.
    PutIntoCart(std::make_shared<ItemTableClass>(*m_Item), Price().period);
    // Hides the object directly instead of through Hide, so no OptionClose is sent; OnDisable
    // still tidies up.
    Object().SetActive(false);
}

void BuyingOption::Confirm() {
    m_heldCoupon = 0;  // the entry takes the chosen one
    // Must come before Close, whose OnDisable clears m_CartSlot. Only a window opened by
    // OpenForCart has a slot to change.
    m_CartSlot->ChangeOption(m_SelectDay, m_CouponInfo);
    Close();
}

// ---- Friends

void BuyingOption::OnPresent() {
    constexpr int GIVING_LEVEL = 5;
    auto refuse = [](TextEnum text) { UIManager::Inst()->Popup_Message(text); };
    // Level 5 may give, level 4 may not. The player's own limits in Refusal() aren't asked here; a
    // chosen coupon rules a gift out.
    if (PlayerInfo::Inst()->m_Level < GIVING_LEVEL) return refuse(TextEnum::Shop_Msg_PresentLevelLimit);
    if (GetCouponSlot() != 0) return refuse(TextEnum::DiscountCoupon_Error1);
    if (std::optional<TextEnum> refusal = Price().Refusal()) return refuse(*refusal);
    m_MailPopup->ShowGiftPopup(*m_Info, m_SelectDay, m_Item->TableType);
}

// Relies on ShowActions, which enables the button only for items that can be wished for.
void BuyingOption::OnPester() {
    m_MailPopup->ShowPesterPopup(*m_Info, m_SelectDay, m_Item->TableType);
}
