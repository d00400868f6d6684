#pragma once
#include "core/widgets/download_mark.h"
#include "platform/scene/routine.h"
#include "shop/prices/price_tag.h"

class ItemPicture;
class Label;
class MoveLabel;
class Preview;
class Sprite;
struct ABInfo;
struct ItemInfo;
struct ItemTableClass;

// Whether an item's model has to be downloaded first.
class ItemDownIcon : public DownloadMark {
    COMPONENT(ItemDownIcon)
public:
    ItemDownIcon() : DownloadMark("item_slot_down") {}
};

// A cell of an item list. It shows an entry's picture, name and marks, and has a frame while it is focused, which
// mostly means that the item is tried on. A list's own kind of cell adds what else it shows, and what a tap does.
class ItemSlot : public Component {
    COMPONENT(ItemSlot)
public:
    using Item = std::shared_ptr<ItemTableClass>;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    virtual void SetInfo(Item item);
    const Item& GetItem() const { return m_Item; }
    const ItemInfo* Info() const { return m_ItemInfo; }  // none for an entry that the catalogue lacks

    virtual void Focus();  // a tap
    virtual void FocusOff() { ShowFocus(false); }
    virtual void FocusOn();
    virtual void FocusMessege() {}  // tells the list of a tap
    // Shows that the player has this item now. False: it shows another one.
    virtual bool PurchasedItem(int itemID, TABLE_TYPE type) { return false; }

protected:
    bool Shows(TABLE_TYPE type, int id) const;
    virtual Ref<Preview> FindPreview() const;
    Ref<Preview> GetPreview();
    void ShowFocus(bool hasFocus);
    Routine ShowRoom();  // the waiting room that the item opens

    Item m_Item;
    const ItemInfo* m_ItemInfo = nullptr;
    Ref<MoveLabel> m_ItemName;
    Ref<ItemPicture> m_picture;
    bool m_isFocus = false;

private:
    void FindMissingAssets();
    void DownloadAsset(const ABInfo& info);

    Ref<SceneObject> m_Focus, m_Collection;
    Ref<ItemDownIcon> m_DownIcon;
    Ref<Preview> m_Preview;
    std::vector<std::string> m_missing;  // what the avatar would have to download first
};

// A cell of a shop: with a tag for what is new, hot or on sale, and for the latter the full price and the reduced one.
class ItemSlot_WithTag : public ItemSlot {
    COMPONENT(ItemSlot_WithTag)
public:
    void SetInfo(Item item) override;

protected:
    PriceTag m_price;  // for the shortest period, without a coupon

private:
    Ref<Sprite> m_Tag;
    Ref<Label> OriginalPriceLabel, SalePriceLabel;
};
