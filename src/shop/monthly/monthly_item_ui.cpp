/*
 * Lays out a tab for each category that has goods and fills the list with those of the chosen one.
 * ShowCategories places the tabs, ties them to OnClickTap and opens the first itself. A tap on a
 * cell goes up to the MonthlyUI above it, which does the selling.
 */
#include "shop/monthly/monthly_item_ui.h"

#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_ui.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_table_class.h"
#include "platform/device/culture.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_list_wrap.h"
#include "shop/monthly/monthly_ui.h"
#include "shop/shop_records.h"

REFLECT(MonthlyItem_UI, Component, FIELDS(m_objTaps, m_wrap, m_spLeftScroll))
REFLECT(Monthly_ItemSlot, ItemSlot, FIELDS(m_PriceType, m_PriceCount))

void MonthlyItem_UI::ShowCategories() {
    constexpr int WIDTH = 112, STEP = 76, MOST_IN_SIGHT = 5, FULL_HEIGHT = 482;
    constexpr glm::vec3 FIRST{2, 241, 0};
    std::vector<std::string> categories = TableManager::GetNPCMOnthlyShopIndex();
    std::vector<Ref<SceneObject>> shown;
    for (Ref<SceneObject> tab : m_objTaps) {
        // Hidden tabs don't count towards the position, so no gaps arise. Three shown tabs stand
        // at y 241, 165 and 89, on a ground 76 * 2 + 102 = 254 high; from six on they scroll and
        // the ground is 482.
        tab->SetActive(std::ranges::count(categories, tab->Name()) != 0);
        if (!tab->IsSelfActive()) continue;
        tab->SetLocalPosition(FIRST - glm::vec3(0, STEP * int(shown.size()), 0));
        CustomFunction::SetBtnEvent(*tab, {this, [this, tab] { OnClickTap(tab); }});
        shown.push_back(tab);
    }
    int count = int(shown.size());
    bool isScrolled = count > MOST_IN_SIGHT;
    for (Ref<SceneObject> tab : shown) tab->Get<DragScrollView>()->SetEnabled(isScrolled);
    m_spLeftScroll->SetSize(WIDTH, isScrolled ? FULL_HEIGHT : STEP * (count - 1) + 102);
    if (!shown.empty()) OnClickTap(shown.front());
}

void MonthlyItem_UI::OnClickTap(Ref<SceneObject> chosen) {
    for (Ref<SceneObject> tab : m_objTaps) tab->FindChild("On")->SetActive(tab == chosen);
    ItemListWrap::Items goods;
    for (const auto& row : TableManager::GetNPCMonthlyShopTable(chosen->Name()))
        goods.push_back(std::make_shared<ItemTableClass>(CustomFunction::ConvertTableTypeAll(row->type), row->ItemNo));
    m_wrap->SetItemInfo(std::move(goods));
}

// A quest book has one price for everything; other things are sold for good.
void Monthly_ItemSlot::SetInfo(Item item) {
    ItemSlot::SetInfo(std::move(item));
    bool isBook = m_Item->TableType == TABLE_TYPE::QUEST_BOOK;
    // Without a record both icon and price are emptied, so nothing of an earlier item remains.
    m_PriceType->SetSpriteName(m_ItemInfo ? CustomFunction::GetItemPriceSpriteName(m_ItemInfo->PriceType) : "");
    m_PriceCount->SetText(m_ItemInfo ? Culture::Grouped(isBook ? m_ItemInfo->PriceDay : m_ItemInfo->PriceFixed) : "");
}

void Monthly_ItemSlot::Focus() {
    // The base isn't called: a tap opens the popup instead of marking the cell.
    if (Info()) Object().GetInParents<MonthlyUI>()->PopupBuyning(*GetItem());
}
