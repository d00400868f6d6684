#pragma once
#include "core/waiting/busy.h"
#include "net/request/event_component.h"
#include "platform/scene/callbacks.h"
#include "shop/items/item_slot.h"
#include "shop/items/shop_ui_base.h"

class Button;
class NetComponent_ReqShopSecret;
class TweenPosition;
struct ShopSecretData;

#define SIMPLE_SHOP_OPENTYPE_LIST(X) X(NONE, 0) X(INVEN_SELL, 1) X(SHOP_FIND, 2)
ENUM(SIMPLE_SHOP_OPENTYPE, SIMPLE_SHOP_OPENTYPE_LIST)

// The market's picker: what the player can sell, or what there is to look for. It slides in over the market's lists,
// and what is touched is tried on by the market's avatar.
class SimpleShop : public ShopUI_Filter {
    COMPONENT(SimpleShop)
public:
    void OnCreate() override;

    void Open(SIMPLE_SHOP_OPENTYPE type);
    void ClickClose();  // slides out, unless a dialog is open
    void Hide();        // at once, and tells nobody
    void CloseFilter();
    SIMPLE_SHOP_OPENTYPE ShopType() const { return m_shopType; }
    CallbackList OnRecvClose;

    ItemList Filter() override;
    void SelectItem(ItemSlot& cell, bool isOn, int slotNum) override;

private:
    void SlidAway();
    ItemList GetItemListInven(FILTER_TYPE kind) const;
    ItemList GetItemListShop(FILTER_TYPE kind) const;
    bool IsListed(const ItemTableClass& item) const;

    Ref<TweenPosition> m_slide;
    Ref<SceneObject> m_recent;  // the kind of what was searched for lately
    Ref<SceneObject> m_titleToSell, m_titleToFind;
    SIMPLE_SHOP_OPENTYPE m_shopType{};
    Request<NetComponent_ReqShopSecret> netShopSecret;
    std::vector<ShopSecretData> secretData;  // none before the answer
};

// One of its cells.
class SimpleShop_ItemSlot : public ItemSlot {
    COMPONENT(SimpleShop_ItemSlot)
public:
    void SetInfo(Item item) override;
    void Focus() override;
    void FocusMessege() override;
    void ClickSell();
    void ClickSearch();
    void ClickBrooch();

private:
    Ref<Preview> FindPreview() const override;
    SimpleShop& Picker() const;
    bool IsBrooch() const;

    Ref<Button> m_ReadingGlasses;
    Ref<SceneObject> m_search, m_sell;
    Ref<Label> m_count;
};
