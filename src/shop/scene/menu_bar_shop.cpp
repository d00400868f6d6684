#include "shop/scene/menu_bar_shop.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/windows/chance_notice_ui.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/shop/net_component_item_deal.h"
#include "shop/boxes/box_preview.h"
#include "shop/closet/inventory_ui.h"
#include "shop/items/style_filter.h"
#include "shop/trading/trade_buy_window.h"

REFLECT(MenuBar_Shop, MenuBar_Base,
        FIELDS(m_ShopBSprite, m_InvenBSprite, m_FashionBSprite, m_CartBSprite, m_GenderBSprite, m_FamBSprite,
               m_SaleBSprite, m_MagicClosetButton, m_BroochLabOpenButton, m_WareHouseOpenButton,
               m_Inventory_MagicClosetButton, m_BroochLabCloseButton, m_WareHouseCloseButton, m_MagicClosetSprite,
               m_CartLabel, m_StateLabel),
        METHODS(Fashion, Cart, ChangeGender, FamShop, SaleShop, MagicCloset, MagicCloset_Close, OpenBroochLab,
                CloseBroochLab, OpenWareHouse, CloseWareHouse))

constinit NOWSHOPSTATE MenuBar_Shop::m_NowState = NOWSHOPSTATE::SHOP;
constinit GENDER MenuBar_Shop::m_NowGender = GENDER::NONE;

static void Show(std::initializer_list<Ref<Button>> buttons, bool isShown) {
    for (const Ref<Button>& button : buttons) button->Object().SetActive(isShown);
}

static void CountCart(int) {
    MenuBar_Shop::Inst()->CartCount(ItemManager::Cart()->ItemCount());
}

// ---- The bar itself

void MenuBar_Shop::OnCreate() {
    MenuBar_Base::OnCreate();
    m_inst = this;
    EventHub::OnRemoveCartSlot.Add(this, &CountCart);
    InitNowGenger();
    if (SceneManager::PreScene() != SCENE::WAITINGROOM) return;
    m_itemDeal = MakeRequest<NetComponent_ItemDeal>();
    m_itemDeal->SetGlobalReciver(true);
    EventHub::OnItemDeal.Add(this, &MenuBar_Shop::ItemDeal);
}

void MenuBar_Shop::OnStart() {
    static const std::map<int, NOWBUTTONSTATE> FIRST = {{int(NOWSHOPSTATE::SHOP), NOWBUTTONSTATE::FASHION},
                                                        {int(NOWSHOPSTATE::INVEN), NOWBUTTONSTATE::FASHION},
                                                        {int(NOWSHOPSTATE::CART), NOWBUTTONSTATE::CART},
                                                        {int(NOWSHOPSTATE::FAM), NOWBUTTONSTATE::FAM},
                                                        {int(NOWSHOPSTATE::SALE), NOWBUTTONSTATE::SALE}};
    auto first = FIRST.find(Settings::GetInt("ShopState"));
    SetButtonState(first == FIRST.end() ? NOWBUTTONSTATE::NONE : first->second);
    MenuBar_Base::OnStart();
    CartCount(ItemManager::Cart()->ItemCount());
}

void MenuBar_Shop::OnEnable() {
    EventHub::OnShopButton.Add(this, &MenuBar_Shop::OnShopButton);
    EventHub::OnInvenButton.Add(this, &MenuBar_Shop::OnInvenButton);
    EventHub::OnCartButton.Add(this, &MenuBar_Shop::OnCartButton);
    EventHub::OnChangeGenderButton.Add(this, &MenuBar_Shop::OnChangeGenderButton);
    OnChangeGenderButton(m_NowGender);
}

void MenuBar_Shop::OnDisable() {
    EventHub::OnShopButton.Remove(this, &MenuBar_Shop::OnShopButton);
    EventHub::OnInvenButton.Remove(this, &MenuBar_Shop::OnInvenButton);
    EventHub::OnCartButton.Remove(this, &MenuBar_Shop::OnCartButton);
    EventHub::OnChangeGenderButton.Remove(this, &MenuBar_Shop::OnChangeGenderButton);
}

void MenuBar_Shop::OnDestroy() {
    InitNowGenger();
}

void MenuBar_Shop::CartCount(int count) {
    m_CartLabel->SetText(count == 0 ? "" : std::to_string(count));
}

void MenuBar_Shop::ItemDeal(const TradeInfo& info) {
    TradeBuyWindow::Receive(info, *m_itemDeal);
}

// ---- The gender

void MenuBar_Shop::InitNowGenger() {
    if (PlayerInfo::Inst()) m_NowGender = PlayerInfo::Inst()->m_Gender;
}

void MenuBar_Shop::ResetGender() {
    GENDER own = PlayerInfo::Inst()->m_Gender;
    if (std::exchange(m_NowGender, own) != own) EventHub::ChangeGenderButton(own);
}

void MenuBar_Shop::OnChangeGenderButton(GENDER gender) {
    std::string sprite = gender == PlayerInfo::Inst()->m_Gender ? "navi_shop_btn_gender" : "navi_shop_btn_genderex";
    m_GenderBSprite->SetState(Button::State::Normal);
    m_GenderBSprite->SetNormalSprite(sprite);
    m_GenderBSprite->SetPressedSprite(sprite + "_click");
}

// ---- Which button of the catalogue is lit

Ref<Button> MenuBar_Shop::ButtonOf(NOWBUTTONSTATE state) const {
    return state == NOWBUTTONSTATE::FASHION ? m_FashionBSprite
           : state == NOWBUTTONSTATE::CART  ? m_CartBSprite
           : state == NOWBUTTONSTATE::FAM   ? m_FamBSprite
           : state == NOWBUTTONSTATE::SALE  ? m_SaleBSprite
                                            : nullptr;
}

void MenuBar_Shop::SetButtonState(NOWBUTTONSTATE state) {
    static constexpr const char* SPRITES[] = {"", "navi_shop_btn_fashion", "navi_shop_btn_cart", "navi_shop_btn_fam",
                                              "navi_shop_btn_sale"};
    NOWBUTTONSTATE before = std::exchange(m_isButton, state);
    if (before == state) return;
    if (Ref<Button> button = ButtonOf(before)) button->SetNormalSprite(SPRITES[int(before)]);
    if (Ref<Button> button = ButtonOf(state)) button->SetNormalSprite(SPRITES[int(state)] + std::string("_active"));
}

// ---- What covers a view

void MenuBar_Shop::CloseBuyingOption() {
    CloseWareHouse();
    CloseBroochLab();
    MagicCloset_Close();
    std::exchange(m_buyingOption, {})();
    if (Ref<BoxPreview> preview = BoxPreview::Inst()) preview->Close();
}

bool MenuBar_Shop::CloseTopmost() {
    UIManager& ui = *UIManager::Inst();
    std::vector<Ref<StyleFilter>> filters = Scene::FindAll<StyleFilter>();
    auto filter = std::ranges::find_if(filters, &StyleFilter::IsActive);
    bool isPanelOpen = m_NowState == NOWSHOPSTATE::MAGICCLOSET || m_NowState == NOWSHOPSTATE::BROOCH_LAB ||
                       m_NowState == NOWSHOPSTATE::WAREHOUSE;
    if (ui.IsShowing(UITYPE::CHANCE_NOTICE_UI))  // over what it tells of
        ui.UIObj(UITYPE::CHANCE_NOTICE_UI)->Get<ChanceNoticeUI>()->Close();
    else if (m_buyingOption)
        std::exchange(m_buyingOption, {})();
    else if (filter != filters.end())
        (*filter)->Close();
    else if (isPanelOpen)
        CloseBuyingOption();
    else
        return false;
    return true;
}

bool BackKey::CloseShopPanel() {
    Ref<MenuBar_Shop> bar = SceneManager::NowScene() == SCENE::SHOP ? MenuBar_Shop::Inst() : nullptr;
    return bar && bar->CloseTopmost();
}

bool BackKey::LeaveShop() {
    if (SceneManager::NowScene() != SCENE::SHOP) return false;
    SceneManager::Inst()->LoadScene(SceneManager::PreScene(), true, false);
    return true;
}

// ---- The views, when their events come

void MenuBar_Shop::EnterView(NOWSHOPSTATE view, TextEnum name) {
    EventHub::Balloon_ShopClose();
    EventHub::Brooch_ShopClose();
    m_NowState = view;
    m_StateLabel->SetText(TextManager::GetText(name));
    Show({m_Inventory_MagicClosetButton, m_BroochLabCloseButton, m_WareHouseCloseButton}, false);
    m_MagicClosetSprite->Object().SetActive(false);
    bool isCloset = view == NOWSHOPSTATE::INVEN;
    m_ShopBSprite->SetNormalSprite(isCloset ? "navi_basic_btn_shop" : "navi_basic_btn_shop_active");
    m_InvenBSprite->SetNormalSprite(isCloset ? "navi_basic_btn_inventory_active" : "navi_basic_btn_inventory");
    Show({m_SaleBSprite}, !isCloset && ItemManager::Item()->ExistSaleItem());
}

void MenuBar_Shop::OnShopButton() {
    NOWSHOPSTATE before = m_NowState;
    EnterView(NOWSHOPSTATE::SHOP, TextEnum::ShopMenuState_00_Shop);
    Show({m_FashionBSprite, m_CartBSprite, m_GenderBSprite, m_FamBSprite}, true);
    Show({m_MagicClosetButton, m_BroochLabOpenButton, m_WareHouseOpenButton}, false);
    if (before == NOWSHOPSTATE::INVEN || before == NOWSHOPSTATE::CART || before == NOWSHOPSTATE::FAM ||
        before == NOWSHOPSTATE::SALE)
        EventHub::InitShop();
    ResetGender();
}

void MenuBar_Shop::OnInvenButton() {
    EnterView(NOWSHOPSTATE::INVEN, TextEnum::ShopMenuState_01_Closet);
    Show({m_FashionBSprite, m_CartBSprite, m_GenderBSprite, m_FamBSprite}, false);
    Show({m_MagicClosetButton, m_BroochLabOpenButton, m_WareHouseOpenButton}, true);
    ResetGender();
}

void MenuBar_Shop::OnCartButton() {
    if (m_NowState == NOWSHOPSTATE::INVEN) {
        Show({m_FashionBSprite, m_CartBSprite, m_GenderBSprite}, true);
        Show({m_MagicClosetButton, m_BroochLabOpenButton, m_WareHouseOpenButton}, false);
    }
    EnterView(NOWSHOPSTATE::CART, TextEnum::ShopMenuState_02_Cart);
    ResetGender();
}

// ---- From view to view

bool MenuBar_Shop::CloseWhatIsOpen() {
    CloseBuyingOption();
    UIManager::Inst()->CloseSlideMenu();
    return m_NowState != NOWSHOPSTATE::WAREHOUSE;
}

void MenuBar_Shop::ShopButton() {
    if (m_NowState == NOWSHOPSTATE::BROOCH_LAB || m_NowState == NOWSHOPSTATE::MAGICCLOSET) {
        CloseBroochLab();
        MagicCloset_Close();
        m_leavingPanel = LeaveClosetPanel();
        return;
    }
    if (CloseWhatIsOpen()) SwitchToShop();
}

// The closet needs a moment to put its things back.
Routine MenuBar_Shop::LeaveClosetPanel() {
    Busy noTouch = Busy::NoTouch();
    co_await Seconds(1);
    UIManager::Inst()->CloseSlideMenu();
    SwitchToShop();
}

void MenuBar_Shop::SwitchToShop() {
    if (m_NowState == NOWSHOPSTATE::SHOP) return;
    MenuBar_Base::ShopButton();
    EventHub::ShopButton();
    OnChangeGenderButton(m_NowGender);
    SetButtonState(NOWBUTTONSTATE::FASHION);
}

void MenuBar_Shop::InvenButton() {
    MenuBar_Base::InvenButton();
    if (!CloseWhatIsOpen() || m_NowState == NOWSHOPSTATE::INVEN) return;
    EventHub::PreviewInvenChar();
    EventHub::InvenButton();
}

void MenuBar_Shop::Fashion() {
    if (!CloseWhatIsOpen()) return;
    ResetGender();
    ShopButton();
    SetButtonState(NOWBUTTONSTATE::FASHION);
}

void MenuBar_Shop::Cart() {
    if (!CloseWhatIsOpen() || m_NowState == NOWSHOPSTATE::CART) return;
    ResetGender();
    SetButtonState(NOWBUTTONSTATE::CART);
    EventHub::CartButton();
}

void MenuBar_Shop::ChangeGender() {
    EventHub::Brooch_ShopClose();
    EventHub::Balloon_ShopClose();
    if (!CloseWhatIsOpen() || m_NowGender != PlayerInfo::Inst()->m_Gender) return;
    if (m_NowState != NOWSHOPSTATE::SHOP) ShopButton();
    m_NowGender = m_NowGender == GENDER::MALE ? GENDER::FEMALE : GENDER::MALE;
    EventHub::ChangeGenderButton(m_NowGender);
    SetButtonState(NOWBUTTONSTATE::NONE);
}

// Fam shop and sale are lists of the catalogue.
void MenuBar_Shop::OpenInCatalogue(NOWSHOPSTATE view, TextEnum name, NOWBUTTONSTATE button) {
    if (m_NowState == NOWSHOPSTATE::CART) EventHub::ShopButton();
    ResetGender();
    m_NowState = view;
    SetButtonState(button);
    m_StateLabel->SetText(TextManager::GetText(name));
}

void MenuBar_Shop::FamShop() {
    if (!CloseWhatIsOpen() || m_NowState == NOWSHOPSTATE::FAM) return;
    OpenInCatalogue(NOWSHOPSTATE::FAM, TextEnum::ShopMenuState_03_FAMShop, NOWBUTTONSTATE::FAM);
    EventHub::FamShopButton();
}

void MenuBar_Shop::SaleShop() {
    if (!ItemManager::Item()->ExistSaleItem()) return UIManager::Inst()->Popup_Message(TextEnum::NotSaleSeason);
    if (!CloseWhatIsOpen() || m_NowState == NOWSHOPSTATE::SALE) return;
    OpenInCatalogue(NOWSHOPSTATE::SALE, TextEnum::ShopMenuState_04_SaleShop, NOWBUTTONSTATE::SALE);
    EventHub::SaleButton();
}

void MenuBar_Shop::ExitButton() {
    if (m_NowState == NOWSHOPSTATE::WAREHOUSE && !CloseWhatIsOpen()) return;
    bool isMenuOpen = UIManager::Inst()->FullSizeMenu();
    UIManager::Inst()->CloseSlideMenu();
    if (!isMenuOpen) SceneManager::Inst()->LoadScene(SceneManager::PreScene(), true, false);
}

// ---- The closet's panels

void MenuBar_Shop::ShowClosetPanel(const char* sprite, Ref<Button> close) {
    m_MagicClosetSprite->SetSpriteName(sprite);
    m_MagicClosetSprite->Object().SetActive(true);
    Show({close}, true);
    Show({m_MagicClosetButton, m_BroochLabOpenButton, m_WareHouseOpenButton}, false);
}

void MenuBar_Shop::MagicCloset() {
    if (m_NowState == NOWSHOPSTATE::MAGICCLOSET) return;
    if (!CloseWhatIsOpen()) return;
    m_NowState = NOWSHOPSTATE::MAGICCLOSET;
    EventHub::MagicClosetButton(true);
    ShowClosetPanel("navi_basic_closet", m_Inventory_MagicClosetButton);
}

void MenuBar_Shop::MagicCloset_Close() {
    if (m_NowState != NOWSHOPSTATE::MAGICCLOSET) return;
    EventHub::MagicClosetButton(false);
    EventHub::InvenButton();
}

void MenuBar_Shop::OpenBroochLab() {
    if (m_NowState == NOWSHOPSTATE::BROOCH_LAB) return;
    if (!CloseWhatIsOpen()) return;
    m_NowState = NOWSHOPSTATE::BROOCH_LAB;
    EventHub::BroochLabButton(true);
    ShowClosetPanel("navi_basic_brooch", m_BroochLabCloseButton);
}

void MenuBar_Shop::CloseBroochLab() {
    if (m_NowState != NOWSHOPSTATE::BROOCH_LAB) return;
    EventHub::BroochLabButton(false);
    EventHub::InvenButton();
}

void MenuBar_Shop::OpenWareHouse() {
    if (m_NowState == NOWSHOPSTATE::WAREHOUSE) return;
    if (!CloseWhatIsOpen()) return;
    m_NowState = NOWSHOPSTATE::WAREHOUSE;
    EventHub::WareHousebButton(true);
}

void MenuBar_Shop::CloseWareHouse() {
    if (m_NowState != NOWSHOPSTATE::WAREHOUSE) return;
    EventHub::WareHousebButton(false);
    Ref<InventoryUI> closet = Scene::FindFirst<InventoryUI>();
    if (!closet || !closet->OnWareHouse()) EventHub::InvenButton();
}

void MenuBar_Shop::SelectWareHouse() {
    ShowClosetPanel("navi_basic_warehouse", m_WareHouseCloseButton);
}
