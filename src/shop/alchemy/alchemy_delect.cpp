/*
 * Lists the materials that an item can be taken apart into, and sends the request to take it apart
 * or delete it. Open fills the panel from the window's copy and has ShowYields make one slot for
 * each yield. A tap on a slot goes through Choose to SelectItem, which keeps one choice at most,
 * and Play acts on that choice once the player has agreed. Close has to come between two calls of
 * Open, or the slots of the first would stay in the list.
 */
#include "shop/alchemy/alchemy_delect.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_table_class.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/shop/net_component_item_delete.h"
#include "shop/alchemy/alchemy_ui.h"
#include "shop/alchemy/item_hint.h"
#include "shop/items/how_long.h"
#include "shop/items/item_picture.h"
#include "shop/items/owned_name.h"
#include "shop/net_scenario_shop.h"

REFLECT(Alchemy_Slot, Component, FIELDS(m_picture, m_name, m_ladelCount, m_spriteSelect, m_spriteSpot), METHODS(Choose))
REFLECT(Alchemy_Delect, Component,
        FIELDS(m_picture, m_name, m_description, m_LabelItemSelect, m_LabelEmpty, m_ObjSlotRes, m_grid, m_buttonDelect,
               m_tooltip),
        METHODS(Play))

// ---- One material

void Alchemy_Slot::Init(const AlchemyYield& yield, Alchemy_Delect& panel) {
    // Kept by value, since the list that it comes from is a temporary in Open.
    m_yield = yield;
    m_delectPanel = panel;
    m_picture->Show(yield.material);
    m_name->SetText(yield.material->ItemName);
    m_ladelCount->SetText(
        TextManager::GetText(yield.count > 1 ? TextEnum::Item_Pieces : TextEnum::Item_Piece, yield.count));
    Select(false);
}

void Alchemy_Slot::Choose() {
    m_delectPanel->SelectItem(*this);
}

void Alchemy_Slot::Select(bool isSelected) {
    m_spriteSelect->SetActive(isSelected);
    m_spriteSpot->SetSpriteName(isSelected ? "alchem_btn_radio_on" : "alchem_btn_radio_off");
}

// ---- The panel

void Alchemy_Delect::Open(AlchemyUI& window) {
    m_alchemyUI = window;
    Object().SetActive(true);
    m_tooltip->Hide();
    m_ObjSlotRes->Object().SetActive(false);
    m_LabelItemSelect->SetText(TextManager::GetText(TextEnum::Alchemy_LabelItemSelect));
    m_picture->Show(&window.GetSelectItem());
    m_name->SetText(OwnedName(*window.Copy()));
    m_description->SetText(HowLongText(*window.Copy()));
    ShowYields(AlchemyYield::Of(*window.Copy()));
}

void Alchemy_Delect::ShowYields(const std::vector<AlchemyYield>& yields) {
    bool isPet = false;
    for (const AlchemyYield& yield : yields) {
        SceneObject& copy = Scene::Copy(m_ObjSlotRes->Object(), m_grid->Object());
        copy.SetName(std::to_string(m_ListSlot.size()));
        copy.SetActive(true);
        m_ListSlot.push_back(copy.Get<Alchemy_Slot>());
        m_ListSlot.back()->Init(yield, *this);
        // A single power stone among the yields is enough for the look that pets have.
        isPet |= yield.kind == eItemDelectType::POWERSTONE;
    }
    m_grid->Reposition();
    m_LabelEmpty->SetText(yields.empty() ? TextManager::GetText(TextEnum::Alchemy_ItemDelect) : "");
    // The pressed sprite's name is built from the normal one: a pet's button gets
    // alchem_btn_trans_assemble and alchem_btn_trans_assemble_click.
    std::string button = yields.empty() ? "alchem_btn_compose_delete"
                         : isPet        ? "alchem_btn_trans_assemble"
                                        : "alchem_btn_compose_assemble";
    m_buttonDelect->SetNormalSprite(button);
    m_buttonDelect->SetPressedSprite(button + "_click");
}

void Alchemy_Delect::Close() {
    // The choice refers to one of the slots that are destroyed below, so it goes first.
    m_SelectMatrial = nullptr;
    for (Ref<Alchemy_Slot> slot : std::exchange(m_ListSlot, {})) {
        slot->Object().SetActive(false);
        Scene::Destroy(slot->Object());
    }
    m_tooltip->Hide();
    Object().SetActive(false);
}

void Alchemy_Delect::SelectItem(Alchemy_Slot& slot) {
    // A tap on the slot that is chosen already takes the choice back: the choice becomes null, no
    // slot matches it in the loop, and the hint goes.
    bool isChosen = m_SelectMatrial != &slot;
    m_SelectMatrial = isChosen ? &slot : nullptr;
    for (Ref<Alchemy_Slot> each : m_ListSlot) each->Select(each == m_SelectMatrial);
    isChosen ? m_tooltip->Show(*slot.Yield().material, slot.Object()) : m_tooltip->Hide();
}

Routine Alchemy_Delect::Play() {
    m_tooltip->Hide();
    // Where there are materials, one has to be chosen. An empty list passes, and the item is then
    // deleted for nothing in return.
    if (!m_ListSlot.empty() && !m_SelectMatrial)
        co_return UIManager::Inst()->Popup_Message(TextEnum::Alchemy_ItemSelect);
    // Both are read before the question is asked, so what is sent matches what the player agreed
    // to.
    eItemDelectType kind = m_SelectMatrial ? m_SelectMatrial->Yield().kind : eItemDelectType::DELECT;
    TextEnum question = m_SelectMatrial ? TextEnum::Alchemy_Decomposition : TextEnum::Alchemy_Delect;
    // A share of its own keeps the item alive during the wait, whatever becomes of the window's.
    AlchemyUI::Item copy = m_alchemyUI->Copy();
    if (!co_await AskYesOrNo(TextManager::GetText(question, OwnedNameAndCount(*copy)))) co_return;
    if (Ref<NetScenario_Shop> shop = Scene::FindFirst<NetScenario_Shop>())
        shop->DeleteItem(copy->TableType, copy->SlotNum, copy->ID, true, kind);
    m_alchemyUI->Close();
}
