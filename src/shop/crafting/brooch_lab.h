#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"

class BoastButton;
class InventoryUI;
class Label;
class NetComponent_Compose;
class Sprite;
class TextureAsset;
class Tween;
enum class STATE_TYPE : int;
enum class TABLE_TYPE : int;
struct BroochBonus;
struct ItemTableClass;

// The brooch lab beside the closet: a brooch and three jewels, and what they would bring together. The server draws the
// values within those ranges.
class BroochLab : public Component {
    COMPONENT(BroochLab)
public:
    using Item = std::shared_ptr<ItemTableClass>;

    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;

    void Init();  // nothing lies in it
    void AddItem(const Item& item);
    bool ContainMaterialList(TABLE_TYPE type, int slot) const;
    int CountOf(int jewel) const;

    void RemoveItem1();  // the brooch; the others are the jewels
    void RemoveItem2() { RemoveJewel(0); }
    void RemoveItem3() { RemoveJewel(1); }
    void RemoveItem4() { RemoveJewel(2); }
    void OnFusion();
    void OnOk();

private:
    void AddJewel(const Item& item);
    void RemoveJewel(size_t place);
    std::pair<int, int> Expected(STATE_TYPE stat) const;
    void Refresh();
    Routine Fuse();
    void Reveal(const ItemTableClass& brooch, const BroochBonus& bonus);
    void OnBoast();

    Ref<InventoryUI> m_invenUI;
    std::vector<Ref<TextureAsset>> m_icons;  // of the brooch and the jewels
    std::vector<Ref<Sprite>> m_gauges;       // by stat, as are the ranges
    std::vector<Ref<Label>> m_values;
    Ref<SceneObject> m_popup;
    Ref<Tween> m_popIn;
    Ref<TextureAsset> ResultItemIcon;
    Ref<Label> StateLabel;
    Ref<BoastButton> m_boast;

    Item m_brooch;
    std::array<Item, 3> m_jewels;
    Request<NetComponent_Compose> m_netcomponentCompose;
    int m_preBroochSlotNumber = -1;  // of the one that was fused last
    bool m_isWait = false;           // the player's things are being changed
    Routine m_fusing;
};
