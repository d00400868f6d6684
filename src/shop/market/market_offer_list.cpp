/*
 * Fills the scrolling list of market offers and drives each visible row. SetItemInfo stores the
 * offers and sets the scroll range, after which InitItem hands a row the offer that belongs at its
 * place. A row looks its item up in the catalogue, shows the buttons that fit the offer, and
 * counts down the time of the player's own running ones. Touches are passed on to the MarKetUI
 * above the row, which asks the player and sends the requests.
 */
#include "shop/market/market_offer_list.h"

#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"
#include "shop/market/market_preview.h"
#include "shop/market/market_records.h"
#include "shop/market/market_ui.h"
#include "shop/prices/currency.h"

REFLECT(MarketOfferList, CustomWrap)
REFLECT(MarketUI_ItemSlot, Component,
        FIELDS(m_labelName, m_labelCount, m_labelPrice, m_timeLeft, m_sptitePriceType, m_picture, m_spriteBuy,
               m_spriteCancel, m_spriteRecive, m_ReadingGlasses),
        METHODS(SelectSlot, ClickIcon, Buy, Cancel, Recive))

void MarketOfferList::SetItemInfo(std::vector<Offer> offers) {
    m_offers = std::move(offers);
    int count = int(m_offers.size()), inView = int(MarketUI_INI::SLOT_MOVECOUNT);
    // Rows are numbered downwards from 0, so offer 19 sits at -19. With 20 offers the range is -19
    // to 0; with 3 it is -7 to 0, and InitItem hides the rows that have no offer.
    SetRange(std::min(-inView, 1 - count), 0);
    SetScrollable(count > inView);
    Reset();
}

void MarketOfferList::InitItem(SceneObject& row, int, int realIndex) {
    size_t index = size_t(-realIndex);
    row.SetActive(index < m_offers.size());
    if (index < m_offers.size()) row.Get<MarketUI_ItemSlot>()->Init(m_offers[index]);
}

// ---- One offer

MarKetUI& MarketUI_ItemSlot::Market() const {
    return *Object().GetInParents<MarKetUI>();
}

bool MarketUI_ItemSlot::IsBrooch() const {
    return m_info && m_info->TableType == TABLE_TYPE::ACCESSORY &&
           static_cast<const AccessoryInfo*>(m_info)->Type == ACCESSORY_TYPE::BROOCH;
}

uint32_t MarketUI_ItemSlot::Detail(size_t field) const {
    // The text is split anew at each call. A field that is absent or no number counts as 0, so
    // callers need not check how many there are.
    std::vector<std::string> fields = Text::Split(m_marketItem->expansion, ',');
    return field < fields.size() ? Culture::ParseUInt(fields[field]).value_or(0) : 0;
}

void MarketUI_ItemSlot::Init(std::shared_ptr<Market_Item> offer) {
    m_marketItem = std::move(offer);
    m_info = ItemManager::Item()->GetItemInfo(m_marketItem->ItemType, m_marketItem->ItemID);
    m_picture->Show(m_info);
    m_labelName->SetText(m_info ? m_info->ItemName.str() : "");
    m_labelCount->SetText(m_info ? fmt::format("x{}", m_marketItem->ItemCount) : "");
    m_labelPrice->SetText(m_info ? std::to_string(m_marketItem->Price) : "");
    const Currency* currency = Currency::Of(m_marketItem->PriceType);
    m_sptitePriceType->SetSpriteName(m_info && currency ? currency->icon : "");
    m_ReadingGlasses->Object().SetActive(IsBrooch());
    m_ReadingGlasses->SetNormalSprite(Detail(1) != 0 ? "inven_slot_btn_view" : "inven_slot_btn_view_closed");

    // Own offers get Cancel while they run and Recive once they have ended. Neither depends on
    // m_info, so an ended offer can be fetched even if the catalogue lacks its item.
    bool isOwn = !m_marketItem->m_isSearCh, isRunning = isOwn && TimeManager::Compare(m_marketItem->CompleteTime);
    m_spriteBuy->SetActive(m_info && !isOwn);
    m_spriteCancel->SetActive(isRunning);
    m_spriteRecive->SetActive(isOwn && !isRunning);
    WatchTime();
}

// Also anew when the picker has lain over the list.
void MarketUI_ItemSlot::WatchTime() {
    // OnEnable can come before Init, hence the test for an offer. Cancel's own active flag marks a
    // running offer, so Init has to set it before it calls this.
    m_TimeRoutime.Stop();
    if (m_marketItem && m_spriteCancel->IsSelfActive()) m_TimeRoutime = Co_TimeCheck();
}

// When it ends, a new list tells what became of it.
Routine MarketUI_ItemSlot::Co_TimeCheck() {
    for (;; co_await Seconds(60)) {
        TimeSpan left = TimeManager::Expiration(m_marketItem->CompleteTime);
        m_timeLeft->SetText(TimeManager::Expiration_Str(left));
        // While another request runs, the end is passed over and looked at again 60 seconds later,
        // as ReqSellList would drop the call.
        if (left.Ticks < 0 && !Market().IsSend()) co_return Market().ReqSellList();
    }
}

void MarketUI_ItemSlot::SelectSlot() {
    if (!m_info) return;
    if (m_info->TableType == TABLE_TYPE::BLUEPRINT)
        return Market().ViewBluePrint({m_marketItem->ItemType, m_marketItem->ItemID});
    MarketUI_Preview& preview = *Market().GetPreview();
    EquipInfo* item = ItemManager::Item()->GetEquipInfo(m_marketItem->ItemType, m_marketItem->ItemID);
    if (item) preview.IsEquip(*item) ? preview.UnEquip(*item) : preview.Equip(*item);
}

void MarketUI_ItemSlot::ClickIcon() {
    if (!IsBrooch()) return;
    // With an expansion of "0,3,10,0,5,0,0" Detail(1) is 3, the fusion count, and Detail(2) to
    // Detail(6) are the bonus rates 10, 0, 5, 0 and 0.
    ItemTableClass brooch(m_marketItem->ItemType, m_marketItem->ItemID, 0, Detail(1), Detail(2), Detail(3), Detail(4),
                          Detail(5), Detail(6));
    Market().ClickItemTooltip(*m_info, brooch);
}

void MarketUI_ItemSlot::Buy() {
    Market().ClickBuyItem(m_marketItem);
}

void MarketUI_ItemSlot::Cancel() {
    Market().ClickCancel(m_marketItem);
}

void MarketUI_ItemSlot::Recive() {
    // Unlike Cancel this asks no question, and TakeBack doesn't test the market's day, so ended
    // offers can be fetched on closed days too.
    Market().TakeBack(m_marketItem);
}
