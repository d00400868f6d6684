#pragma once
#include "platform/scene/component.h"

class Sprite;
class TextureAsset;
enum class eItemType : int;
struct ABInfo;
struct ItemInfo;

// An item's icon at its size, on the ground that tells its kind and body type. Every cell and popup that shows an item
// has one; the part shop/items/card brings it.
class ItemPicture : public Component {
    COMPONENT(ItemPicture)
public:
    void Show(const ItemInfo* item);      // none: the bare ground
    void Show(eItemType reward, int id);  // also currencies, points and coupons
    void Show(std::shared_ptr<ABInfo> icon, const std::string& ground, bool isSmall = false);
    static void ShowAction(TextureAsset& place, const ItemInfo* item);  // the small icon of what it does, if any

private:
    Ref<TextureAsset> m_icon;
    Ref<Sprite> m_ground;       // none: the icon stands free
    std::string m_plainGround;  // for what has no ground of its own
    int m_iconSize = 145, m_smallIconSize = 85;
};
