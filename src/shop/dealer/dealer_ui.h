#pragma once
#include "core/popups/popup_base.h"
#include "requests/dealer_types.h"

class CharCtrl_ShopNpcDealer;
class FlashPool;
class Itemslot_Dealer;
class Label;
class NetComponent_Dealer;
class Reply;
class ScrollView;
class ShopNpcStage;
class Sprite;
enum class TextEnum : int;

// The dealer's window: what he sells above, what he wants below, and he himself beside it. As long as it is open, it
// asks every second whether he is still there and what has changed.
class DealerUI : public Popup_Base {
    COMPONENT(DealerUI)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;

    static Routine Open(Component& host);
    bool IsInit() const { return m_isStart; }
    void Close();
    void ClickGacha();

    // ---- For its slots
    bool IsTrading() const;  // or still fetching what the last trade has changed
    Reply RequstData(e_DEAR_PACKET_TYPE kind, int material);
    std::shared_ptr<Dealer_SellData> NewestOffer(int material) const;  // after a sale; none if he wants no more of it
    void DoUpdateUiInfomation() { m_CoUpdateInfo = UpdateInfo(); }
    void Thank(const Dealer_Offer& trade);
    void Refuse(TextEnum reason);

    // How good his price for a material is: 0 to 3.
    static int GetLevel(const Dealer_Offer& wanted);
    // What his greeting speaks of: the cheapest thing that he has, or the one for which he pays best. Empty when he has
    // enough of it.
    static std::string GetRandomItem(const Dealer_InitData& offers, bool isBuy);

protected:
    void OnClosePopup() override;

private:
    Routine Welcome();
    Routine Update();
    Routine UpdateInfo();
    void Greet();
    void BuildPanels();
    template <class Offers>
    void BuildPanel(SceneObject& panel, const Offers& offers);
    Ref<CharCtrl_ShopNpcDealer> Dealer() const;

    void OnCoinInfo(int count);

    std::shared_ptr<NetComponent_Dealer> m_net;
    std::shared_ptr<const Dealer_InitData> m_shown;  // the offers that the slots were made from
    Routine m_coUpdate, m_CoUpdateInfo, m_coLoadPaperDraw;
    bool m_isStart = false;

    Ref<SceneObject> m_Sell, m_Buy;  // each lists copies of its hidden child "Slot"
    std::vector<Ref<Itemslot_Dealer>> m_slots;
    Ref<ShopNpcStage> m_stage;
    Ref<FlashPool> m_Effect;
    Ref<Label> m_time, m_wallet;
    Ref<Sprite> m_gacha;
};
