/*
 * Two small buttons of the cart and the magic closet. The period buttons keep in step through
 * EventHub: each listens while enabled and redraws itself from the day that was announced. The
 * closet icon holds a share of its item, pauses touches while the picture loads and passes a tap
 * to the InventoryUI above it.
 */
#include "shop/items/small_buttons.h"

#include "core/waiting/touch_pause.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"
#include "shop/closet/inventory_ui.h"

REFLECT(AllExpiryDay_Button, Component, FIELDS(m_Day), METHODS(OnClick))
REFLECT(MagicCloset_SlotIcon, Component, METHODS(OnClick))

// ---- Periods

void AllExpiryDay_Button::OnEnable() {
    EventHub::OnSelectAllDay.Add(this, &AllExpiryDay_Button::SelectAllDay);
}

void AllExpiryDay_Button::OnDisable() {
    EventHub::OnSelectAllDay.Remove(this, &AllExpiryDay_Button::SelectAllDay);
}

void AllExpiryDay_Button::OnClick() {
    EventHub::SelectAllDay(m_Day);
}

void AllExpiryDay_Button::SelectAllDay(DAY day) {
    static const std::map<DAY, const char*> PICTURES = {{DAY::Day1, "cart_category_btn_01day_"},
                                                        {DAY::Day7, "cart_category_btn_07day_"},
                                                        {DAY::Day30, "cart_category_btn_30day_"}};
    // Looks up the button's own day, not the announced one, which just picks the ending. When
    // Day30 is announced, the Day7 button shows "cart_category_btn_07day_off".
    auto picture = PICTURES.find(m_Day);
    if (picture == PICTURES.end()) return;
    Object().Get<Sprite>()->SetSpriteName(std::string(picture->second) + (day == m_Day ? "on" : "off"));
}

// ---- The magic closet

Ref<TextureAsset> MagicCloset_SlotIcon::Icon() const {
    return Object().Get<TextureAsset>();
}

void MagicCloset_SlotIcon::AddItem(Item item) {
    m_Item = std::move(item);
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(m_Item->TableType, m_Item->ID);
    Object().SetActive(true);
    // The pause must be stored before SetTexture, so that the callback finds it even if it runs at
    // once. The callback ignores its argument and ends the pause either way.
    m_loading = PauseTouches(*this);
    Icon()->SetTexture(info ? info->IconABInfo : nullptr, {this, [this](bool) { m_loading.Stop(); }});
}

void MagicCloset_SlotIcon::DeleteIcon() {
    // The picture may still be loading, so the pause is ended here too. m_Item stays; Empty clears
    // it.
    m_loading.Stop();
    Icon()->Remove();
}

void MagicCloset_SlotIcon::Empty() {
    DeleteIcon();
    m_Item = nullptr;
    Object().SetActive(false);
}

void MagicCloset_SlotIcon::OnClick() {
    // The temporary Item shares ownership for the length of the call, so the reference stays valid
    // even if the removal leads back to Empty, which resets m_Item.
    if (m_Item) Object().GetInParents<InventoryUI>()->MagicClosetRemoveItem(*Item(m_Item));
}
