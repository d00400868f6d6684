#pragma once
#include "core/popups/popup_base.h"
#include "data/catalogue/item_types.h"
#include "platform/device/date_time.h"
#include "shop/characters/char_ctrl_shop_npc.h"

class FlashPool;
class Label;
class MonthlyItem_UI;
class Panel;
class ShopNpcStage;
class Sprite;
struct ItemTableClass;
struct ShopInfoData;

// The monthly shop: its character, its goods by category, three draw boards, and the player's coins. It is open on the
// first day of a month, and closes itself at the end of that day.
class MonthlyUI : public Popup_Base {
    COMPONENT(MonthlyUI)
public:
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;

    static Routine Open(Component& host);
    bool IsInit() const { return m_isStart; }
    void Close();
    void ClickGacha(Ref<SceneObject> button);  // "gacha1" to "gacha3"
    void OnTouchScreen() { OnMent(eNPC_STATE::TOUCH); }
    void PopupBuyning(const ItemTableClass& item);

protected:
    void OnClosePopup() override;

private:
    Routine Welcome();
    Routine Sell(TABLE_TYPE type, int id);
    void OnMent(eNPC_STATE state);
    void Greet();
    void ShowCoins(PRICE_TYPE type, int count);
    void OnNpcCoinUpdate(int count) { ShowCoins(PRICE_TYPE::NpcCoin, count); }
    void OnThankCoinUpdate(int count) { ShowCoins(PRICE_TYPE::ThankCoin, count); }

    std::shared_ptr<ShopInfoData> m_table;
    std::optional<DateTime> m_end;  // none when it was opened on another day
    bool m_isStart = false;
    Routine m_coWelcome, m_coPopupBuying, m_coLoadPaperDraw;

    Ref<Panel> m_panel;
    Ref<ShopNpcStage> m_stage;
    std::vector<eNPC_STATE> m_SkipState;  // to which its character doesn't react
    Ref<MonthlyItem_UI> m_items;
    Ref<Label> m_timelabel, m_labelCoinCount;
    Ref<Sprite> m_spIcon;
    Ref<FlashPool> m_effect;
    std::string m_strBuySpriteName, m_strSellSpriteName;  // the effect after a purchase, and after none
};
