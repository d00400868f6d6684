/*
 * Fills one slot of the sell window's list and passes its touches on to that window. The slot
 * knows its item only by its index, and the window keeps the choice and the count.
 */
#include "shop/trading/trade_material.h"

#include "core/rules/custom_function_items.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/widgets/custom_button_single.h"
#include "core/widgets/move_label.h"
#include "data/inventory/item_table_class.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "shop/items/item_picture.h"
#include "shop/trading/trade_sell_window.h"

REFLECT(TradeMaterial, Component, FIELDS(m_picture, m_MoveLabel, m_ItemCount, m_Focus, m_CoolTime, m_Drag, m_Button))

void TradeMaterial::Init(int index, const ItemTableClass& item, const ItemInfo& info, TradeSellWindow& window) {
    // Stacked items show how many the player has. The others show the text for no expiry, and they
    // alone can show the cooldown mark.
    bool isStacked = CustomFunction::IsMultiSelectItem(&info);
    m_picture->Show(&info);
    m_MoveLabel->SetText(info.ItemName);
    m_ItemCount->SetText(isStacked ? TradeSellWindow::CountText(info.InvenCount())
                                   : TextManager::GetText(TextEnum::Expiration_Indefinite));
    m_CoolTime->SetActive(!isStacked && TradeSellWindow::IsCoolingDown(item));
    Unfocusing();
    // The handlers outlive this call, so they keep a Ref of their own.
    Ref<TradeSellWindow> seller = &window;
    m_Button->AddPressEvent({this, [seller, index] { seller->SelectMaterial(index); }});
    m_Button->AddDepressEvent({this, [seller] { seller->StopAddCount(); }});
    // A touch can also end by being cancelled. Without this the count would run on.
    m_Button->AddCancelEvent({this, [seller] { seller->StopAddCount(); }});
}

void TradeMaterial::SetScrollable(bool isScrollable) {
    m_Drag->SetEnabled(isScrollable);
}
