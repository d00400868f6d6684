/*
 * Runs the item list of a shop screen: the base class tries items on the avatar and hands lists to
 * the wrap, and the filter class decides what is listed. A change of figure, order, search text,
 * category or style is stored in a member and ends in UpdateFilter, which asks the virtual Filter
 * for a new list and shows it. The kind that is listed, m_FilterType, and the kind whose styles
 * are offered, m_selectType, are separate: ItemCategory sets both, a button under "Kinds" just the
 * second. OnCreate must have found the style filter before the other methods use it.
 */
#include "shop/items/shop_ui_base.h"

#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_scenes.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/custom_ui_input.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/popup_list.h"
#include "shop/items/category_button.h"
#include "shop/items/item_list_wrap.h"
#include "shop/items/item_slot.h"
#include "shop/items/style_filter.h"

REFLECT(ShopUI_Base, Component)
REFLECT(ShopUI_Filter, ShopUI_Base, FIELDS(m_Figure, m_Price, m_categories, m_FilterInput))

// ---- A list

void ShopUI_Base::OnCreate() {
    m_Wrap = Object().GetInChildren<ItemListWrap>(true);
}

// The avatar is searched for until its Preview is found, then the reference is kept. The result is
// null while the scene has no "Shop_Char" or that object has no Preview, so callers must check it.
Ref<Preview> ShopUI_Base::GetPreview() {
    Ref<SceneObject> avatar = m_Preview ? nullptr : Scene::Find("Shop_Char");
    if (avatar) m_Preview = avatar->Get<Preview>();
    return m_Preview;
}

void ShopUI_Base::SelectItem(ItemSlot& cell, bool isOn, int) {
    EquipInfo* item = ItemManager::Item()->GetEquipInfo(cell.GetItem()->TableType, cell.GetItem()->ID);
    // The call to GetPreview also fills m_Preview, which the next line uses directly. An item
    // without an EquipInfo can't be worn and is ignored.
    if (!item || !GetPreview()) return;
    isOn ? m_Preview->Equip(*item) : m_Preview->Unequip(*item);
    ReloadItem();
}

void ShopUI_Base::ShowList(ItemList items) {
    if (m_Wrap) m_Wrap->SetItemInfo(std::move(items));
}

// Keeps a copy before the list is moved on to the wrap. UpdateFilter goes through ShowList
// instead, so a filtered result doesn't replace m_ItemInfoArray.
void ShopUI_Base::SetItemInfo(ItemList items) {
    m_ItemInfoArray = items;
    ShowList(std::move(items));
}

void ShopUI_Base::ReloadItem() {
    if (m_Wrap) m_Wrap->DataUpdate();
}

// ---- What the player narrows it by

void ShopUI_Filter::OnCreate() {
    ShopUI_Base::OnCreate();
    m_styleFilter = Object().GetInChildren<StyleFilter>(true);
    using enum TextEnum;
    std::vector<std::string> figures, orders;
    // The order of these names must follow FILTER_FIGURE, and that of the sort names below
    // ITEM_SORTRING_TYPE, because ReadChoice turns an entry's place straight into the
    // enumeration's value. "TEST" goes last, at place 4, and so shifts none of the others.
    for (TextEnum name : {Figure_All, Figure_Youth, Figure_Kid, Figure_Idol})
        figures.push_back(TextManager::GetText(name));
    if (CustomFunction::IsTestServer()) figures.push_back("TEST");
    for (TextEnum name : {Price_Newest, Price_Hottest, Price_Cash_Descending, Price_Cash_Ascending,
                          Price_Beat_Descending, Price_Beat_Ascending})
        orders.push_back(TextManager::GetText(name));
    Fill(m_Figure, std::move(figures));
    Fill(m_Price, std::move(orders));
    // Bound after both lists are filled, so choosing their first entries can't reach ChangeFigure
    // or ChangePrice while the screen is still being set up.
    BindControls();
}

// They are shared parts, which can't name a handler of the screen around them.
void ShopUI_Filter::BindControls() {
    m_Figure->ChangeHandlers().Set(this, &ShopUI_Filter::ChangeFigure);
    m_Price->ChangeHandlers().Set(this, &ShopUI_Filter::ChangePrice);
    m_FilterInput->ChangeHandlers().Set(this, &ShopUI_Filter::UpdateFilter);
    m_styleFilter->OnRecvUpdateList().Set(this, &ShopUI_Filter::UpdateFilter);
    m_styleFilter->StyleButton()->ClickHandlers().Set(this, &ShopUI_Filter::ClickStyle);
    m_styleFilter->ColorButton()->ClickHandlers().Set(this, &ShopUI_Filter::ClickColor);
    m_kinds = m_styleFilter->Object().FindDeep("Kinds");
    for (Ref<Button> kind : m_kinds->GetAllInChildren<Button>(true)) {
        // The button is captured by value since the handler outlives the loop variable. StyleOpen
        // has to come after OnClickItemType: a change of kind passes through
        // StyleFilter::SetFilterType, which closes both popups. If the kind is unchanged, the
        // popup is opened all the same.
        kind->ClickHandlers().Set(this, [this, kind] {
            OnClickItemType(kind->Object());
            m_styleFilter->StyleOpen();
        });
    }
}

void ShopUI_Filter::OnDestroy() {
    if (m_styleFilter) m_styleFilter->Close();
}

void ShopUI_Filter::Fill(Ref<PopupList> list, std::vector<std::string> entries) {
    list->Items() = std::move(entries);
    // Takes the first entry, so the list must not be empty.
    list->Set(list->Items()[0], false);
}

// The place of the chosen entry, which is a member of an enumeration.
template <class T>
static void ReadChoice(PopupList& list, T& choice) {
    // Choosing the third entry gives place 2 and thus T(2). A value that isn't among the entries
    // leaves the earlier choice untouched. Two entries with the same text would both be read as
    // the first.
    auto entry = std::ranges::find(list.Items(), list.Value());
    if (entry != list.Items().end()) choice = T(entry - list.Items().begin());
}

void ShopUI_Filter::ChangeFigure() {
    ReadChoice(*m_Figure, m_FilterFigure);
    UpdateFilter();
}

void ShopUI_Filter::ChangePrice() {
    ReadChoice(*m_Price, m_FilterSorting);
    UpdateFilter();
}

std::string ShopUI_Filter::FilterString() const {
    // " Hat " becomes "hat", and a text of spaces alone counts as no search in WhyEmpty.
    return Culture::ToLower(Text::Trim(m_FilterInput->Value()));
}

ItemFilter ShopUI_Filter::ChosenFilter() const {
    return {m_FilterSubType_Parts, m_FilterSubType_Acc, m_FilterFigure, m_Gender, FilterString()};
}

EmptyReason ShopUI_Filter::WhyEmpty() const {
    // The kind and sub-category don't count as narrowing here, just the search text, the figure
    // and the style filter.
    bool isNarrowed = !FilterString().empty() || m_FilterFigure != FILTER_FIGURE::ALL || m_styleFilter->IsNarrowing();
    return isNarrowed ? EmptyReason::Narrowed : EmptyReason::Nothing;
}

void ShopUI_Filter::UpdateFilter() {
    // The reason is handed over before the list, so it is already there if the list turns out
    // empty.
    if (m_Wrap) m_Wrap->SetEmptyReason(WhyEmpty());
    ShowList(Filter());
}

// Doesn't refresh the list itself; ItemCategory calls UpdateFilter once everything is set.
void ShopUI_Filter::SetFilterType(FILTER_TYPE type) {
    m_FilterType = type;
    m_FilterSubType_Parts = {};
    m_FilterSubType_Acc = {};
    for (Ref<ShopCategoryButton> button : Object().GetAllInChildren<ShopCategoryButton>(true)) button->Show(type);
}

void ShopUI_Filter::ItemCategory(FILTER_TYPE type) {
    SetFilterType(type);
    if (m_categories) m_categories->Show(type, m_Gender);
    OnClickItemType(type);
    UpdateFilter();
}

// The two overloads clear each other's sub-category, so at most one of them narrows the list at a
// time.
void ShopUI_Filter::SetCategory(PARTS_CATEGORY category) {
    m_FilterSubType_Parts = category;
    m_FilterSubType_Acc = {};
    UpdateFilter();
}

void ShopUI_Filter::SetCategory(ACCESSORY_CATEGORY category) {
    m_FilterSubType_Parts = {};
    m_FilterSubType_Acc = category;
    UpdateFilter();
}

// ---- Style and colour

static FILTER_TYPE KindOf(const SceneObject& button) {
    static const std::map<std::string_view, FILTER_TYPE> KINDS = {{"Top", FILTER_TYPE::TUNIC},
                                                                  {"Bottom", FILTER_TYPE::PANTS},
                                                                  {"Set", FILTER_TYPE::SET},
                                                                  {"Hair", FILTER_TYPE::HAIR},
                                                                  {"Shoes", FILTER_TYPE::SHOES},
                                                                  {"Effect", FILTER_TYPE::EFFECT},
                                                                  {"Face", FILTER_TYPE::FACE},
                                                                  {"Blueprint", FILTER_TYPE::BLUEPRINT},
                                                                  {"Acc", FILTER_TYPE::ACCESSORY},
                                                                  {"Search", FILTER_TYPE::SEARCH},
                                                                  {"Brooch", FILTER_TYPE::BROOCH},
                                                                  {"Material", FILTER_TYPE::MATERIAL},
                                                                  {"QuestBook", FILTER_TYPE::QUESTBOOK}};
    // The keys are object names in the scene, so renaming a button there makes it fall through to
    // NONE.
    auto kind = KINDS.find(button.Name());
    return kind == KINDS.end() ? FILTER_TYPE::NONE : kind->second;
}

void ShopUI_Filter::OnClickItemType(FILTER_TYPE type) {
    // Stores the new kind and compares the old one in a single step. With HAIR selected, another
    // HAIR returns here and the chosen styles survive; SHOES goes on, and SetFilterType chooses
    // all styles and colours again.
    if (std::exchange(m_selectType, type) == type) return;
    m_styleFilter->SetFilterType(type);
    // Each child of "Kinds" needs a child named "On", as the result of FindChild is used
    // unchecked.
    for (Ref<SceneObject> kind : m_kinds->Children()) kind->FindChild("On")->SetActive(KindOf(*kind) == type);
}

void ShopUI_Filter::OnClickItemType(const SceneObject& button) {
    // Checked here as well, because the other overload doesn't tell whether anything changed and
    // the list would be rebuilt for nothing.
    if (KindOf(button) == m_selectType) return;
    OnClickItemType(KindOf(button));
    UpdateFilter();
}

void ShopUI_Filter::ClickStyle() {
    // IsActive is true for either popup, so a tap here while the colours are open closes them
    // instead of switching to the styles.
    m_styleFilter->IsActive() ? m_styleFilter->Close() : m_styleFilter->StyleOpen();
}

void ShopUI_Filter::ClickColor() {
    if (m_styleFilter->IsActive()) return m_styleFilter->Close();
    // ColorOpen refuses kinds outside its range, so with none selected SEARCH is taken first, the
    // last kind in that range.
    if (m_selectType == FILTER_TYPE::NONE) OnClickItemType(FILTER_TYPE::SEARCH);
    m_styleFilter->ColorOpen();
}
