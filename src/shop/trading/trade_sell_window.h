#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"
#include "shop/trade_info.h"

class CustomButtonSingle;
class InputField;
class Label;
class NetComponent_ItemDeal;
class Panel;
class TouchBox;
class TradeMaterial;
class TweenScale;
enum class TextEnum : int;
struct ItemTableClass;

// Offers another player some of a material, or a blueprint, for beat. The player learns later what came of it.
class TradeSellWindow : public Component {
    COMPONENT(TradeSellWindow)
public:
    using ItemList = std::vector<std::shared_ptr<ItemTableClass>>;

    static void OpenFor(const std::string& userName, uint32_t uid);  // loads it first

    void OnCreate() override;
    void Open(const std::string& tradeUserName, uint32_t uid);
    void Close();
    void Trade();

    // ---- The list
    void ReflashSlot(const ItemList& items);
    void UpdateWrap();  // after a change of what is searched for
    void SelectMaterial(int index);
    int GetSelectedMaterialIndex() const { return m_selectedIndex; }

    // ---- Count and price. The steps grow while a button is held.
    void StartAddCount();
    void StopAddCount() { m_addCountCoroutine.Stop(); }
    void StartSubtractCount();
    void StopSubtractCount() { m_subtractCountCoroutine.Stop(); }
    void SetCount(const std::string& text);
    void SetPrice(const std::string& text);
    void TouchInputArea();

    static std::string CountText(int count);
    static bool IsCoolingDown(const ItemTableClass& item);  // a blueprint that was crafted lately

private:
    static constexpr int LIMIT_BEAT = 99'999'999;  // the most that a player may hold

    Routine Count(bool isAdding);
    bool AddCount(int count);
    bool SubtractCount(int count);
    void ShowCount(int count);
    void ShowPrice(int price);
    void Deselect();
    void EnableInputs(bool isEnabled);
    const ItemInfo* Selected() const;
    void TakeCount();
    void TakePrice();
    bool TakesWhatWasTyped();

    Ref<Label> m_TradeUserNameLabel;
    Ref<TweenScale> m_WindowScale;
    Ref<InputField> m_ItemCountInput, m_TradePriceInput, m_search;
    Ref<CustomButtonSingle> m_minus, m_plus;
    Ref<Panel> m_wrapPanel;
    Ref<TradeMaterial> m_tradeItemSlotRes;

    ItemList m_tradeItemList;
    std::vector<Ref<TradeMaterial>> m_tradeItemSlot;
    int m_selectedIndex = -1;
    int m_selectedItemCount = 0, m_tradePrice = 0;
    std::string m_tradeUserName;
    uint32_t m_tradeUserID = 0;
    Request<NetComponent_ItemDeal> m_netItemDeal;
    Routine m_addCountCoroutine, m_subtractCountCoroutine;
};
