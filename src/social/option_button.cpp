/*
 * Shows one of two looks, depending on whether the player holds the general item, and acts on a
 * press accordingly. OnEvent counts the items afresh, so the sprite on show doesn't decide what
 * happens.
 */
#include "social/option_button.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "shop/buying/buying_option_common.h"

REFLECT(OptionButton, Component, FIELDS(ItemID, m_BuySprite, m_UseSprite, m_Caption, m_Label, m_OnUse),
        METHODS(OnEvent))

void OptionButton::OnCreate() {
    if (m_Label) m_Label->SetText(TextManager::GetText(m_Caption));
}

bool OptionButton::HasItem() const {
    return ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, ItemID) > 0;
}

void OptionButton::UpdateItem() {
    Button& button = *Object().Get<Button>();
    std::string sprite = HasItem() ? m_UseSprite : m_BuySprite;
    button.SetState(Button::State::Normal, true);
    button.SetNormalSprite(sprite);
    button.SetPressedSprite(sprite + "_click");
}

Routine OptionButton::OnEvent() {
    // A purchase only changes the sprites; m_OnUse waits for the next press, when HasItem is true.
    if (HasItem())
        m_OnUse.Run();
    else if (co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, ItemID))
        UpdateItem();
}
