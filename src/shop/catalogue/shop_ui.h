#pragma once
#include "core/waiting/busy.h"
#include "data/tables/ordered_map.h"
#include "net/request/event_component.h"
#include "platform/device/date_time.h"
#include "shop/items/shop_ui_base.h"
#include "shop/shop_state.h"

class Grid;
class NetComponent_ReqShopSecret;
struct ShopSecretData;

// The catalogue: what the shop sells, by kind. The fam shop and the sale are views of it, and so is Varuva's shop,
// which has a button of its own while it is open.
class ShopUI : public ShopUI_Filter {
    COMPONENT(ShopUI)
public:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

    void SetFilterType(FILTER_TYPE type) override;
    ItemList Filter() override;
    void SelectItem(ItemSlot& cell, bool isOn, int slotNum) override;
    void PurchasedItem(int itemID, TABLE_TYPE type);  // after a purchase made elsewhere

    bool LoadBoxPreview = false;  // boxes open in the preview, not in windows of their own; the scene reads it once
    static bool IsBoxPreview();

private:
    using Offers = std::vector<ShopSecretData>;
    using Windows = OrderedMap<int64_t, int64_t>;

    void SendSecretData();
    void RecvSecretData(const Offers& secret, const Offers& varuva, const Windows& windows);
    bool IsSecret(const ItemTableClass& item) const;
    ItemList VaruvasItems() const;
    std::optional<ItemList> SourceOf(FILTER_TYPE kind) const;  // none: the view doesn't list it
    bool IsForSale(const ItemTableClass& item, NOWSHOPSTATE view) const;
    void SortForView(ItemList& items, NOWSHOPSTATE view) const;

    void ShowMenu(bool isSale);
    void ShowVaruvaDate();
    void OnInitShop();
    void OnChangeGender(GENDER gender);
    void OnShopButton() { ShowMenu(false); }
    void OnFamShop();
    void OnSaleShop();
    bool HasListedKind() const;
    void OpenListed(FILTER_TYPE otherwise);
    void NotifyOkPopup(const std::string& text);

    Ref<SceneObject> LeftMenu, SaleMenu, VaruvaObject;
    Request<NetComponent_ReqShopSecret> netShopSecret;
    Busy m_fetching;
    std::unordered_set<int64_t> secretData;  // what the secret shop sells now
    Offers varuvasData;
    std::optional<DateTime> m_varuvasShopLimitTime;  // while it is open
};
