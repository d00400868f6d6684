/*
 * Shows a list of items that can be used or bought on the spot, with the number owned, the price
 * and any purchase limit. Open loads the popup and Init makes one row for each item; the rows pass
 * their clicks up to the list, which calls OnCallUse or starts a purchase suited to the scene.
 * Inventory events come back to UpdateItems, which refreshes the counts and limits once the item
 * manager has finished updating. The list listens only while it is enabled.
 */
#include "shop/buying/buy_and_use.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "core/widgets/move_label.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/buying/buying_option.h"
#include "shop/buying/buying_option_common.h"
#include "shop/items/item_picture.h"
#include "shop/items/owned_count.h"
#include "shop/prices/currency.h"
#include "shop/prices/periods.h"
#include "shop/prices/purchase_limit.h"
#include "shop/scene/menu_bar_shop.h"

REFLECT(ItemSelectSlot_BuyAndUse, Component,
        FIELDS(m_picture, m_ItemLabel, m_labelUseCount, m_PriceLabel, m_LimitedLabel, m_spritePrice, m_LimitedTag,
               m_btnUse),
        METHODS(OnClickUse, OnClickPurchased))
REFLECT(PopupItemSelect_BuyAndUse, Popup_Base, FIELDS(m_ItemSlot, m_Grid, m_Label), METHODS(Close))

// ---- An item

void ItemSelectSlot_BuyAndUse::SetInfo(const ItemInfo& info) {
    // Set first, because the calls below read it. The row keeps just the pointer, so the item's
    // entry must outlive the row.
    m_info = &info;
    m_picture->Show(&info);
    m_ItemLabel->SetText(info.ItemName);
    ShowPrice();
    UpdateItem();
}

void ItemSelectSlot_BuyAndUse::ShowPrice() {
    ItemTableClass entry(m_info->TableType, m_info->ID);
    // The price shown is that of the shortest period on sale.
    DAY period = ShortestPeriod(m_info->BuyDate);
    bool isInShop = SceneManager::NowScene() == SCENE::SHOP;
    // The shop scene has its own way of pricing, so the same item may show another price
    // elsewhere.
    PriceTag price = isInShop ? PriceTag::InShop(entry, period, nullptr) : PriceTag::Of(entry, period, nullptr);
    const Currency* currency = Currency::Of(price.currency);
    m_spritePrice->SetSpriteName(currency ? currency->icon : "");
    m_PriceLabel->SetText(std::to_string(price.price));
}

void ItemSelectSlot_BuyAndUse::UpdateItem() {
    // Runs again after each change of the inventory, so only what can change with it is set here;
    // picture, name and price stay as SetInfo left them.
    int owned = OwnedCount(*m_info);
    m_labelUseCount->SetText(std::to_string(owned));
    m_btnUse->SetInteractive(owned > 0);
    ShowLimit();
}

void ItemSelectSlot_BuyAndUse::ShowLimit() {
    // A LimitedCount of 0 means no limit, and the tag is hidden.
    m_LimitedTag->SetActive(m_info->LimitedCount != 0);
    if (m_info->LimitedCount == 0) return;
    bool isDaily = m_info->LimitedItemType == 2;
    // Type 1 limits the account and type 2 the day. Another type is logged and leaves the label's
    // text as it was.
    if (!isDaily && m_info->LimitedItemType != 1) return Log::Error("잘못된 한정판매 타입입니다.");
    // With 2 bought of 5, the text is given 2 and 5.
    m_LimitedLabel->SetText(TextManager::GetText(isDaily ? TextEnum::LimitedItemDay : TextEnum::LimitedItemAccount,
                                                 BoughtOf(*m_info), m_info->LimitedCount));
}

void ItemSelectSlot_BuyAndUse::OnClickUse() {
    // Counted again at the click, as the button's state dates from the last update. The row finds
    // its list among its parents, so it must stay inside it.
    if (OwnedCount(*m_info) > 0) Object().GetInParents<PopupItemSelect_BuyAndUse>()->OnCallUse(*m_info);
}

void ItemSelectSlot_BuyAndUse::OnClickPurchased() {
    // A used-up limit is reported before a purchase window opens.
    if (std::optional<TextEnum> refusal = LimitReached(*m_info)) return UIManager::Inst()->Popup_Message(*refusal);
    Object().GetInParents<PopupItemSelect_BuyAndUse>()->BuyingOption(*m_info);
}

// ---- The list

Routine PopupItemSelect_BuyAndUse::Open(Component& host, Items items, std::string title,
                                        Callback<void(const ItemInfo&)> onUse, Callback<void()> onClose) {
    // Copies are captured because the popup is filled after loading. The items themselves are
    // pointers, whose entries must still exist by then.
    auto fill = [items, title, onUse, onClose](PopupItemSelect_BuyAndUse& popup) {
        popup.Init(items, title);
        popup.OnCallUse = onUse;
        popup.OnCallClose = onClose;
    };
    return OpenWindow<PopupItemSelect_BuyAndUse>(host, {.type = UITYPE::PopupItemSelect_BuyAndUse,
                                                        .life = ScreenLife::PopupOfScene,
                                                        .then = {&host, fill}});
}

void PopupItemSelect_BuyAndUse::CloseOpen() {
    // Lets code that has no reference to the list close it; without one in the scene nothing
    // happens.
    if (Ref<PopupItemSelect_BuyAndUse> list = Scene::FindFirst<PopupItemSelect_BuyAndUse>()) list->Close();
}

void PopupItemSelect_BuyAndUse::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
    // Both events lead to the same refresh, and OnDisable must remove exactly what is added here,
    // or the next enabling would add it twice.
    EventHub::OnRefreshNew.Add(this, &PopupItemSelect_BuyAndUse::UpdateItems);
    EventHub::OnUpdateInven.Add(this, &PopupItemSelect_BuyAndUse::UpdateItems);
}

void PopupItemSelect_BuyAndUse::OnDisable() {
    Popup_Base::OnDisable();
    EventHub::OnRefreshNew.Remove(this, &PopupItemSelect_BuyAndUse::UpdateItems);
    EventHub::OnUpdateInven.Remove(this, &PopupItemSelect_BuyAndUse::UpdateItems);
}

void PopupItemSelect_BuyAndUse::Init(const Items& items, const std::string& title) {
    // The list is emptied first, so the row names start from 0 again.
    for (const auto& row : std::exchange(m_ObjList, {})) {
        row->Object().SetActive(false);
        Scene::Destroy(row->Object());
    }
    m_Label->SetText(title);
    for (const ItemInfo* item : items) {
        SceneObject& row = Scene::Copy(*m_ItemSlot, *m_Grid);
        row.SetName(std::to_string(m_ObjList.size()));
        row.SetActive(true);
        m_ObjList.push_back(row.Get<ItemSelectSlot_BuyAndUse>());
        m_ObjList.back()->SetInfo(*item);
    }
    m_Grid->Get<Grid>()->Reposition();
}

// A purchase has several answers, of which the last tells how much of a limit is used up.
void PopupItemSelect_BuyAndUse::UpdateItems() {
    // Events that come while a refresh is waiting are covered by it: three in a row during one
    // update cause a single pass over the rows.
    if (!m_updating.IsRunning()) m_updating = UpdateSoon();
}

Routine PopupItemSelect_BuyAndUse::UpdateSoon() {
    // Reading earlier could show a count from before the last answer.
    co_await Until([] { return !ItemManager::m_isNowUpdating(); });
    for (const auto& row : m_ObjList) row->UpdateItem();
}

void PopupItemSelect_BuyAndUse::BuyingOption(const ItemInfo& item) {
    // The leading colons are needed, since inside this class the bare name means this method.
    // Scenes other than the shop and the waiting room start no purchase.
    if (SceneManager::NowScene() == SCENE::SHOP)
        ::BuyingOption::Inst()->Open(std::make_shared<ItemTableClass>(item.TableType, item.ID));
    if (SceneManager::NowScene() == SCENE::WAITINGROOM) m_buying = BuyInRoom(item.TableType, item.ID);
}

Routine PopupItemSelect_BuyAndUse::BuyInRoom(TABLE_TYPE type, int id) {
    // Wrapped in a Routine so that m_buying can hold it. The result is dropped, as the rows are
    // refreshed by the inventory events and not from here.
    co_await BuyingOptionCommon::Offer(type, id);
}

void PopupItemSelect_BuyAndUse::OnClosePopup() {
    // One closing signal closes one thing: an open question keeps it from the list, then the
    // shop's topmost window goes, and the list itself only when neither is there.
    if (UIManager::Inst()->IsAsking()) return;
    // The shop's purchase window lies over the list.
    if (!MenuBar_Shop::Inst() || !MenuBar_Shop::Inst()->CloseTopmost()) Close();
}

void PopupItemSelect_BuyAndUse::Close() {
    // Removed first, so that a callback which opens something else doesn't find the old list in
    // its way. The exchange lets OnCallClose run once, even if Close is called again.
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::PopupItemSelect_BuyAndUse);
    std::exchange(OnCallClose, {})();
}
