#pragma once
#include "avatar/model/look_types.h"
#include "net/request/event_component.h"
#include "platform/scene/component.h"
#include "platform/scene/routine.h"
#include "requests/shop/net_component_compose.h"

class NetComponent_ItemBuy;
class NetComponent_ItemDelete;
class Preview;
enum class USERINFO_TYPE : int;
enum class eItemDelectType : int;
struct CompositionTable;
struct EquipInfo;
struct ItemInfo;
struct ItemTableClass;
struct PriceTag;
struct WearSlots;

// What a shop asks the server for.
class NetScenario_Shop : public Component {
    COMPONENT(NetScenario_Shop)
public:
    using ItemPtr = std::shared_ptr<ItemTableClass>;

    void OnCreate() override;
    void OnDestroy() override;

    // ---- Buying, one item after another. Who asks for more meanwhile is ignored. Cart entries leave the cart with
    // their purchase; what the preview shows is put on.
    void BuyItem(ItemPtr item, const PriceTag& price, int cartSlotID = -1);
    void BuyItem(int cartSlotID) { BuyItem(std::vector{cartSlotID}); }
    void BuyItem(std::vector<int> cartSlotIDs);
    bool IsBuying() const { return m_buying.IsRunning(); }
    static bool IsFacialFace(const ItemInfo& item);  // one with an expression, which goes onto an empty face

    // ---- Giving up what the player owns. The closet shows it when it is done; meanwhile others are ignored.
    void DeleteItem(TABLE_TYPE type, int slotNum, int id, bool refreshMaterial, eItemDelectType delectType);
    // Makes something of it by a recipe. The outcome is none when the server refuses, which the player is told.
    Awaitable<std::optional<ComposedItem>> Compose(const CompositionTable& recipe, std::vector<DyeingReqData> listData);

    // ---- Wearing
    bool m_isBuy = false;  // the next change of clothes follows a purchase, which has been announced already
    void SetWear(const WearSlots& slots);
    void BuyToWear();  // with stand-ins for what the player doesn't own
    void WearChange(bool isSuccess);
    void CheckActionItemChange();

private:
    struct Order {
        ItemPtr item;
        int cartSlotID = -1;
        std::shared_ptr<PriceTag> price;  // none: what the item costs when its turn comes
    };

    void Start(std::vector<Order> orders);
    Routine Buy(std::vector<Order> orders);
    bool MayBuyFaces(const std::vector<Order>& orders);
    void DropFromCart(const Order& order);
    void Celebrate(const std::vector<ItemInfo*>& bought);
    void PutOn(const std::vector<ItemInfo*>& bought);
    Routine Delete(TABLE_TYPE type, int slotNum, int id, bool refreshMaterial, eItemDelectType delectType);
    Routine Make(int compositionNo, TABLE_TYPE rewarded, std::vector<DyeingReqData> listData,
                 std::shared_ptr<std::optional<ComposedItem>> outcome);
    Routine ShowChange(std::vector<USERINFO_TYPE> changed);
    void TakeOff(const EquipInfo& item, int slotNum);
    Ref<Preview> FindPreview();
    Ref<Preview> WearablePreview();

    Request<NetComponent_ItemBuy> m_Buy;
    Request<NetComponent_ItemDelete> m_Delete;
    Request<NetComponent_Compose> m_Compose;
    Routine m_buying, m_deleting;
    Ref<Preview> m_Preview;
};
