/*
 * Lists the recipes that an item goes into and mixes the one that is chosen. Init has to come
 * first and return true, as it fills the list that Open turns into slots and Open chooses the
 * first recipe at once. SelectItem shows the reward and the materials and sets the button by what
 * the player owns. Play makes the request from those same materials, waits for the answer and
 * hands the new item to the result view, which closes the window when it is done.
 */
#include "shop/alchemy/alchemy_synthetics.h"

#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "shop/alchemy/alchemy_add_result.h"
#include "shop/alchemy/alchemy_ui.h"
#include "shop/alchemy/material_row.h"
#include "shop/items/item_picture.h"
#include "shop/net_scenario_shop.h"

REFLECT(Compositoon_Slot, Component, FIELDS(m_picture, m_LabelItemName, m_Labeldescription, m_spriteSelect),
        METHODS(Choose))
REFLECT(Alchemy_Synthetics, Component,
        FIELDS(m_objAddSlotRes, m_grid, m_picture, m_name, m_description, m_materials, m_buttonSynthetics, m_Result),
        METHODS(Play))

void Compositoon_Slot::Init(int index, const ItemInfo* shown, const std::string& kind, Alchemy_Synthetics& panel) {
    m_index = index;
    m_panel = panel;
    m_picture->Show(shown);
    m_LabelItemName->SetText(shown ? shown->ItemName.str() : "");
    m_Labeldescription->SetText(kind);
}

void Compositoon_Slot::Choose() {
    m_panel->SelectItem(m_index);
}

// ---- The recipes

// Those of its group go first; only without any does the item itself count.
bool Alchemy_Synthetics::Init(const ItemInfo& item) {
    const ItemTable& catalogue = *ItemManager::Item();
    m_selectItem = &item;
    // Without this, an item with no group would keep the recipes of the one before, and the test
    // for an empty list below would let them pass.
    m_listCompositonTable.clear();
    if (int group = catalogue.GetGroupID(item.TableType, item.ID))
        m_listCompositonTable = catalogue.GetCompositionMatrialTableData(item.TableType, true, group, false);
    if (m_listCompositonTable.empty())
        m_listCompositonTable = catalogue.GetCompositionMatrialTableData(item.TableType, false, item.ID, false);
    return !m_listCompositonTable.empty();
}

const ItemInfo* Alchemy_Synthetics::ShownFor(const CompositionTable& recipe) {
    constexpr int SURPRISE_CLOTHES = 10001, SURPRISE_SET = 10002, SURPRISE_ACCESSORY = 10003;
    TABLE_TYPE type = CustomFunction::ConvertTableType(recipe.rewardItemType);
    // A recipe with isDrawing 1 and a reward of type SET shows the general item 10002 in place of
    // the reward. With any other isDrawing, or a type that isn't named here, surprise is 0 and the
    // reward itself is shown.
    int surprise = recipe.isDrawing != 1           ? 0
                   : type == TABLE_TYPE::PARTS     ? SURPRISE_CLOTHES
                   : type == TABLE_TYPE::SET       ? SURPRISE_SET
                   : type == TABLE_TYPE::ACCESSORY ? SURPRISE_ACCESSORY
                                                   : 0;
    return surprise ? ItemManager::Item()->GetItemInfo(TABLE_TYPE::GENERAL, surprise)
                    : ItemManager::Item()->GetItemInfo(type, recipe.rewardItem_Seq);
}

void Alchemy_Synthetics::Open(AlchemyUI& window) {
    m_alchemyUI = window;
    Object().SetActive(true);
    m_Result->Object().SetActive(false);
    m_objAddSlotRes->Object().SetActive(false);
    for (const Recipe& recipe : m_listCompositonTable) {
        SceneObject& copy = Scene::Copy(m_objAddSlotRes->Object(), m_grid->Object());
        copy.SetName(std::to_string(m_listSlot.size()));
        copy.SetActive(true);
        std::string kind = CustomFunction::GetItemType(CustomFunction::ConvertTableType(recipe->rewardItemType));
        m_listSlot.push_back(copy.Get<Compositoon_Slot>());
        // The slot is in the list already, so the size less 1 is its own index: the third slot
        // sees a size of 3 and gets 2, which is also the place of its recipe.
        m_listSlot.back()->Init(int(m_listSlot.size()) - 1, ShownFor(*recipe), kind, *this);
    }
    m_grid->Reposition();
    SelectItem(0);
}

// The recipes stay, so that the tab can open the panel again without another Init.
void Alchemy_Synthetics::Close() {
    for (Ref<Compositoon_Slot> slot : std::exchange(m_listSlot, {})) {
        slot->Object().SetActive(false);
        Scene::Destroy(slot->Object());
    }
    Object().SetActive(false);
}

// The item that was chosen for mixing, or else the group's second one.
const ItemInfo* Alchemy_Synthetics::MemberOf(const Composition_MatrialData& group) const {
    std::vector<ItemInfo*> members = ItemManager::Item()->GetGroupItem(group.GetTableType(), group.id);
    // Records are compared by address, not by ID.
    if (std::ranges::count(members, m_selectItem)) return m_selectItem;
    // A group of one gives that one. An empty group gives null, and RecipeMaterial::Of then leaves
    // the place out.
    return members.size() > 1 ? members[1] : members.empty() ? nullptr : members[0];
}

void Alchemy_Synthetics::SelectItem(int index) {
    // An index outside the list throws here, before anything on the panel has changed.
    m_selected = m_listCompositonTable.at(size_t(index));
    for (size_t i = 0; i < m_listSlot.size(); ++i) m_listSlot[i]->Select(int(i) == index);
    const ItemInfo* shown = ShownFor(*m_selected);
    m_picture->Show(shown);
    m_name->SetText(shown ? shown->ItemName.str() : "");
    m_description->SetText(shown ? shown->Description.str() : "");
    m_materials->Show(
        RecipeMaterial::Of(*m_selected, [this](const Composition_MatrialData& group) { return MemberOf(group); }));
    // Owned counts worn copies too, so the button may be live although Play then refuses because
    // too few are spare. This has to follow the call of Show above, which puts the new recipe's
    // materials in place.
    bool isEnough = std::ranges::all_of(m_materials->Materials(),
                                        [](const RecipeMaterial& each) { return each.Owned() >= each.needed; });
    m_buttonSynthetics->SetInteractive(isEnough, true);
}

// ---- Mixing

Routine Alchemy_Synthetics::Play() {
    m_materials->HideHint();
    // Null as soon as one material has too few copies that aren't worn. Nothing has been sent by
    // then.
    auto request = RecipeMaterial::Request(m_materials->Materials());
    if (!request) co_return UIManager::Inst()->Popup_Message(TextEnum::Dyeing_EquipMassege);
    Ref<NetScenario_Shop> shop = Scene::FindFirst<NetScenario_Shop>();
    if (!shop) co_return;
    Busy busy = Busy::NoTouch();  // until the result covers the button
    std::optional<ComposedItem> made = co_await shop->Compose(*m_selected, *request);
    // Choosing the same recipe again counts its materials anew and sets the button to match. Its
    // index is found by comparing the shared pointers, as m_selected is one of those in the list.
    if (!made)  // a server that was silent may have used the materials up
        co_return SelectItem(int(std::ranges::find(m_listCompositonTable, m_selected) - m_listCompositonTable.begin()));
    m_Result->Play(ItemManager::Item()->GetItemInfo(made->itemType, made->itemID), {m_alchemyUI, &AlchemyUI::Close});
}
