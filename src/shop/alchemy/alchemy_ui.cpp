/*
 * Opens a window for one item that the player owns and switches it between mixing and taking
 * apart. Open passes the item on to Init, which looks up its record and asks the mixing panel for
 * recipes; with some, that panel is shown first, otherwise the other. Each switch goes through
 * View, which closes both panels before it opens one.
 */
#include "shop/alchemy/alchemy_ui.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/sprite.h"
#include "shop/alchemy/alchemy_delect.h"
#include "shop/alchemy/alchemy_synthetics.h"
#include "shop/scene/menu_bar_shop.h"

REFLECT(AlchemyUI, Component, FIELDS(m_panelDelect, m_panelAdd, m_buttonAdd, m_buttonDel),
        METHODS(Close, ShowAdd, ShowDelect))

void AlchemyUI::Open(Component& host, Item copy) {
    if (UIManager::Inst()->Loaded(UITYPE::ALCHEMY)) return;
    // The lambda holds a share of the copy, so the item lives on until the window is there.
    OpenWindow<AlchemyUI>(host,
                          {.type = UITYPE::ALCHEMY, .then = {&host, [copy](AlchemyUI& window) { window.Init(copy); }}});
}

void AlchemyUI::Init(Item copy) {
    m_selectItem = copy ? ItemManager::Item()->GetItemInfo(copy->TableType, copy->ID) : nullptr;
    // Without an item or its record the window goes again before a panel is opened, as both panels
    // need the record.
    if (!m_selectItem) return Close();
    m_copy = std::move(copy);
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->SetBuyingOption({this, &AlchemyUI::Close});
    m_isAddPanel = m_panelAdd->Init(*m_selectItem);
    View(m_isAddPanel ? eStateView::ADD : eStateView::DELECT);
}

void AlchemyUI::Close() {
    // Takes back the callback from Init, which leads to this window.
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->SetBuyingOption({});
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::ALCHEMY);
}

void AlchemyUI::ShowAdd() {
    if (!m_isAddPanel) return UIManager::Inst()->Popup_Message(TextEnum::Alchemy_ErrorSynthetics);
    if (m_eStateview != eStateView::ADD) View(eStateView::ADD);
}

void AlchemyUI::ShowDelect() {
    if (m_eStateview != eStateView::DELECT) View(eStateView::DELECT);
}

void AlchemyUI::View(eStateView view) {
    m_eStateview = view;
    bool isAdding = view == eStateView::ADD;
    // Two fingers may have opened it for two items: then the first one's recipes go.
    m_panelAdd->Close();
    m_panelDelect->Close();
    isAdding ? m_panelAdd->Open(*this) : m_panelDelect->Open(*this);
    // The table type is tested first, because the cast holds for accessories only.
    bool isPet = m_selectItem->TableType == TABLE_TYPE::ACCESSORY &&
                 static_cast<const AccessoryInfo*>(m_selectItem)->Type == ACCESSORY_TYPE::PET;
    std::string_view takeApart = isPet ? "alchem_popup_tab_03trans" : "alchem_popup_tab_02assemble";
    m_buttonAdd->SetSpriteName(isAdding ? "alchem_popup_tab_01compose_on" : "alchem_popup_tab_01compose_off");
    // For a pet in the mixing view this gives alchem_popup_tab_03trans_off.
    m_buttonDel->SetSpriteName(fmt::format("{}_{}", takeApart, isAdding ? "off" : "on"));
}
