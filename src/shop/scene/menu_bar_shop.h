#pragma once
#include "core/waiting/busy.h"
#include "lobby/menu/menu_bar_base.h"
#include "net/request/event_component.h"
#include "platform/scene/callback.h"
#include "shop/shop_state.h"

class Button;
class Label;
class NetComponent_ItemDeal;
enum class GENDER : int;
enum class TextEnum : int;
struct TradeInfo;

// The menu bar of the shop's scene. It leads from view to view: it notes the view, sets its buttons, and raises the
// view's event, which the screens of the scene answer.
class MenuBar_Shop : public MenuBar_Base {
    COMPONENT(MenuBar_Shop)
public:
    enum class NOWBUTTONSTATE { NONE, FASHION, CART, FAM, SALE };

    static Ref<MenuBar_Shop> Inst() { return m_inst; }
    // Both outlive the scene.
    static NOWSHOPSTATE GetShopState() { return m_NowState; }
    static GENDER GetNowGender() { return m_NowGender; }  // whose things the catalogue shows
    static void InitNowGenger();                          // the player's, without an event

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    // ---- Views
    void ShopButton() override;
    void InvenButton() override;
    void Fashion();  // the catalogue of the player's own gender
    void Cart();
    void ChangeGender();
    void FamShop();
    void SaleShop();
    void MagicCloset();
    void MagicCloset_Close();
    void OpenBroochLab();
    void CloseBroochLab();
    void OpenWareHouse();
    void CloseWareHouse();
    void SelectWareHouse();  // one has been picked in its panel
    void ExitButton() override;

    // ---- What covers a view closes before the next one, and before any other window opens
    void SetBuyingOption(Callback<void()> close) { m_buyingOption = std::move(close); }  // none: it has closed
    void CloseBuyingOption();
    bool CloseTopmost();  // for the back key; false when nothing covers the view

    void CommunityButton() override { MenuBar_Base::CommunityButton(), CloseBuyingOption(); }
    void EventButton() override { MenuBar_Base::EventButton(), CloseBuyingOption(); }
    void MailButton() override { MenuBar_Base::MailButton(), CloseBuyingOption(); }
    void OptionButton() override { MenuBar_Base::OptionButton(), CloseBuyingOption(); }
    void CoupleButton() override { MenuBar_Base::CoupleButton(), CloseBuyingOption(); }
    void MarketButton() override { MenuBar_Base::MarketButton(), CloseBuyingOption(); }
    void BlueprintButton() override { MenuBar_Base::BlueprintButton(), CloseBuyingOption(); }
    void RankingButton() override { MenuBar_Base::RankingButton(), CloseBuyingOption(); }
    void FamButton() override { MenuBar_Base::FamButton(), CloseBuyingOption(); }
    void CoordiButton() override { MenuBar_Base::CoordiButton(), CloseBuyingOption(); }
    void OpenQuestBook() override { MenuBar_Base::OpenQuestBook(), CloseBuyingOption(); }

    void CartCount(int count);
    void FocusCart() { SetButtonState(NOWBUTTONSTATE::CART); }
    void RefreshImage() { RefreshNotifySprite(); }

private:
    void SetButtonState(NOWBUTTONSTATE state);
    Ref<Button> ButtonOf(NOWBUTTONSTATE state) const;
    bool CloseWhatIsOpen();  // false for a warehouse that must stay
    static void ResetGender();
    void SwitchToShop();
    Routine LeaveClosetPanel();
    void EnterView(NOWSHOPSTATE view, TextEnum name);
    void OpenInCatalogue(NOWSHOPSTATE view, TextEnum name, NOWBUTTONSTATE button);
    void ShowClosetPanel(const char* sprite, Ref<Button> close);

    void OnShopButton();
    void OnInvenButton();
    void OnCartButton();
    void OnChangeGenderButton(GENDER gender);
    void ItemDeal(const TradeInfo& info);

    static inline Ref<MenuBar_Shop> m_inst;
    static NOWSHOPSTATE m_NowState;
    static GENDER m_NowGender;

    NOWBUTTONSTATE m_isButton = NOWBUTTONSTATE::NONE;
    Ref<Button> m_ShopBSprite, m_InvenBSprite, m_FashionBSprite, m_CartBSprite, m_GenderBSprite, m_FamBSprite,
        m_SaleBSprite;
    // The closet's panels: their buttons, and what stands in their place while one of them is open.
    Ref<Button> m_MagicClosetButton, m_BroochLabOpenButton, m_WareHouseOpenButton;
    Ref<Button> m_Inventory_MagicClosetButton, m_BroochLabCloseButton, m_WareHouseCloseButton;
    Ref<Sprite> m_MagicClosetSprite;
    Ref<Label> m_CartLabel, m_StateLabel;
    Callback<void()> m_buyingOption;
    Routine m_leavingPanel;
    Request<NetComponent_ItemDeal> m_itemDeal;  // only while a waiting room goes on
};
