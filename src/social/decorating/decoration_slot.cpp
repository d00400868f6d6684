/*
 * Shows one decoration and a button whose look and action follow the item's state. SetData picks
 * the item, RefreshData works out the state, and Show stores it and draws the button. ItemFunction
 * later acts on that stored state, so RefreshData must run after a change.
 */
#include "social/decorating/decoration_slot.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "shop/buying/buying_option_common.h"

REFLECT(DecorationSlot, Component, FIELDS(ItemIcon, ItemName, ItemExpiration, ItemLevel, ItemButton, m_Sprites),
        METHODS(ItemFunction, UpdateItem))

void DecorationSlot::SetData(COUPLE_TYPE type, uint32_t id) {
    m_type = type;
    m_id = id;
    // The picture is set only here, so RefreshData can run again without loading it anew. An
    // unknown item gets no icon.
    const EquipInfo* item = GetFacts().item;
    ItemIcon->SetTexture_Icon(item ? item->IconABInfo : nullptr);
    RefreshData();
}

bool DecorationSlot::IsLoading() const {
    return ItemIcon->IsLoading();
}

void DecorationSlot::RefreshData() {
    Facts facts = GetFacts();
    ItemName->SetText(facts.item ? facts.item->ItemName.str() : "");
    auto owned = ItemManager::Inventory()->GetInvenItem(m_table, int(m_id));
    if (owned || facts.isDefault)
        return Show(facts.isUsed ? ItemState::Used : ItemState::Had,
                    owned ? TimeManager::Expiration_Str(owned->Expiration) : DefaultExpiration());
    // The level counts only for what is neither owned nor a default. With a limit of 5, level 5
    // may buy, while level 3 sees the item locked with grade 5.
    if (facts.level >= facts.limitLevel) return Show(ItemState::None);
    Show(ItemState::Locked, "", TextManager::GetText(TextEnum::Fam_Grade, facts.limitLevel));
}

void DecorationSlot::Show(ItemState state, const std::string& expiration, const std::string& level) {
    // Indexed by the state, so the order must match the values of ItemState.
    static constexpr const char* SPRITES[] = {"buynow", "equip", "equipped", "grade"};
    m_state = state;
    ItemExpiration->SetText(expiration);
    ItemLevel->SetText(level);
    std::string sprite = m_Sprites + SPRITES[size_t(state)];
    ItemButton->SetNormalSprite(sprite);
    ItemButton->SetPressedSprite(state == ItemState::Used ? sprite : sprite + "_click");
    ItemButton->SetInteractive(state != ItemState::Used);
}

void DecorationSlot::ItemFunction() {
    if (m_state == ItemState::Had) Equip();
    if (m_state == ItemState::None) Buy();
}

Routine DecorationSlot::Buy() {
    if (co_await BuyingOptionCommon::Offer(m_table, int(m_id), {.level = GetFacts().level})) UpdateItem();
}
