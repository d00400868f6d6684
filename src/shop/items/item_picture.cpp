/*
 * Puts an icon on a ground sprite for an item, a reward or a bare icon. The overloads for items
 * and rewards look up icon, ground and size, and end in the overload that sets them.
 */
#include "shop/items/item_picture.h"

#include "core/rules/custom_function_items.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(ItemPicture, Component, FIELDS(m_icon, m_ground, m_plainGround, m_iconSize, m_smallIconSize))

// An item without an icon names this one, which no server has.
static bool HasIcon(const std::shared_ptr<ABInfo>& icon) {
    return icon && icon->Path.find("/x_icon") == std::string_view::npos;
}

void ItemPicture::Show(const ItemInfo* item) {
    if (!item) return Show(nullptr, m_plainGround);
    Show(item->IconABInfo, CustomFunction::GetItemSlotSpriteName(*item), item->IsSmallSizeIcon);
}

void ItemPicture::Show(eItemType reward, int id) {
    const ItemTable& catalogue = *ItemManager::Item();
    if (const ItemInfo* item = catalogue.GetItemInfo(reward, id)) return Show(item);
    // An id means something only together with its type, so the coupons are searched for the two
    // coupon types alone.
    bool isCoupon = reward == eItemType::Item_Coupon || reward == eItemType::Item_Coupon_ALL;
    auto coupon = isCoupon ? catalogue.GetCouponInfo(id) : nullptr;
    // A coupon bound to a day has a ground of its own; a reward that is no known coupon gets the
    // plain one.
    Show(catalogue.GetIconABInfo(reward, id), !coupon                    ? m_plainGround
                                              : coupon->Day != DAY::NONE ? "item_popup_change_slot_base"
                                                                         : "item_popup_coupon_slot_base");
}

void ItemPicture::Show(std::shared_ptr<ABInfo> icon, const std::string& ground, bool isSmall) {
    if (m_ground) m_ground->SetSpriteName(ground);
    if (!HasIcon(icon)) icon = nullptr;
    int size = isSmall ? m_smallIconSize : m_iconSize;
    m_icon->Object().Get<Widget>()->SetSize(size, size);
    // The bool serves as alpha, 1 or 0, so a cell without an icon doesn't keep showing an earlier
    // picture. The callback below sets it again by whether the texture has come.
    m_icon->SetAlpha(icon != nullptr);
    m_icon->SetTexture(icon, {this, [this](bool hasCome) { m_icon->SetAlpha(hasCome); }});
}

void ItemPicture::ShowAction(TextureAsset& place, const ItemInfo* item) {
    // An item without an icon of its own shows no action icon either.
    std::shared_ptr<ABInfo> action = item && HasIcon(item->IconABInfo) ? item->IconActionAbInfo : nullptr;
    place.SetTexture(action);
    place.Object().SetActive(action != nullptr);
}
