#include "shop/scene/shop_scene_ctrl.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_scenario_waiting_room_notify.h"
#include "shop/catalogue/shop_ui.h"
#include "shop/net_scenario_shop.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/scene/shop_camera.h"

REFLECT(ShopSceneCtrl, SceneCtrl)

void ShopSceneCtrl::OnCreate() {
    m_inst = this;
    Object().Add<NetScenario_Shop>();
    EventHub::HideShoutPopup();
}

void ShopSceneCtrl::OnEnable() {
    EventHub::OnShopButton.Add(this, &ShopSceneCtrl::OnShopButton);
    EventHub::OnInvenButton.Add(this, &ShopSceneCtrl::OnInvenButton);
    EventHub::OnCartButton.Add(this, &ShopSceneCtrl::OnCartButton);
    EventHub::OnSaleButton.Add(this, &ShopSceneCtrl::OnSaleButton);
    EventHub::OnFamShopButton.Add(this, &ShopSceneCtrl::OnFamShopButton);
}

void ShopSceneCtrl::OnDisable() {
    EventHub::OnShopButton.Remove(this, &ShopSceneCtrl::OnShopButton);
    EventHub::OnInvenButton.Remove(this, &ShopSceneCtrl::OnInvenButton);
    EventHub::OnCartButton.Remove(this, &ShopSceneCtrl::OnCartButton);
    EventHub::OnSaleButton.Remove(this, &ShopSceneCtrl::OnSaleButton);
    EventHub::OnFamShopButton.Remove(this, &ShopSceneCtrl::OnFamShopButton);
}

// ---- The build-up

Routine ShopSceneCtrl::SceneProgress() {
    Ref<UIManager> ui = UIManager::Inst();
    m_loadingObjectCount = 14;
    ui->SetProgressCount(m_loadingObjectCount);
    co_await LoadAvatar();
    co_await RequireUI(UITYPE::MENUBAR_SHOP);
    co_await RequireUI(UITYPE::SHOP_TAG);
    ui->IncreaseProgress();

    co_await RequireUI(UITYPE::SHOP);
    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::INVENTORY);
    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::CART);
    ui->IncreaseProgress();
    for (UITYPE window : {UITYPE::BUYINGOPTION, UITYPE::CHANCE_NOTICE_UI}) {
        co_await RequireUI(window);
        ui->UIObj(window)->SetActive(false);
    }
    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::CHATTING_SHOP);
    ui->IncreaseProgress();

    if (ShopUI::IsBoxPreview()) {
        co_await RequireUI(UITYPE::BOX_PREVIEW);
    } else {
        co_await RequireUI(UITYPE::RANDOMBOX);
        co_await RequireUI(UITYPE::PACKAGEBOX);
    }
    ui->IncreaseProgress(3);
    KeepRoomAlive();
    ui->IncreaseProgress();
    OpenFirstView();  // which has the avatar dressed
    ui->IncreaseProgress();
    co_await Within(LONGEST_WAIT, [this] { return !m_camera->NowLoading(); });
    ui->IncreaseProgress();
    co_await Seconds(0.5);
    LoadingComplete();
}

Routine ShopSceneCtrl::LoadAvatar() {
    Ref<UIManager> ui = UIManager::Inst();
    SceneObject& backdrop = Scene::Create("BGTest");
    AddObj(backdrop);
    backdrop.Add<ShopBG>();
    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::SHOP_CAMERA);
    ui->IncreaseProgress();
    m_camera = ui->UIObj(UITYPE::SHOP_CAMERA)->GetInChildren<ShopCamera>(true);
    m_camera->Rendering();
    m_camera->AddPreview()->m_ShopState = m_State;
}

// Whoever comes from a waiting room is still a member of it.
void ShopSceneCtrl::KeepRoomAlive() {
    if (SceneManager::PreScene() != SCENE::WAITINGROOM) return;
    Ref<SoundManager> sound = SoundManager::Inst();
    if (Server::Inst()->currentServer() != ServerType::Quiz) {
        if (!sound->isPlaying()) sound->PlayBGM();
        if (!sound->m_isRandomPlay) sound->SetLoop(true);
    }
    SceneObject& notify = Scene::Create("WaitingRoom_Notify");
    AddObj(notify);
    notify.Add<NetScenario_WaitingRoomNotify>();
}

void ShopSceneCtrl::OpenFirstView() {
    EventHub::ShopButton();
    switch (NOWSHOPSTATE(Settings::GetInt("ShopState"))) {
        case NOWSHOPSTATE::FAM:
            MenuBar_Shop::Inst()->FamShop();
            break;
        case NOWSHOPSTATE::SALE:
            MenuBar_Shop::Inst()->SaleShop();
            break;
        case NOWSHOPSTATE::CART:
            if (Ref<CoordinateObject> look = Scene::FindFirst<CoordinateObject>())
                look->CoordiAddCart();
            else
                EventHub::CartButton();
            break;
        case NOWSHOPSTATE::INVEN:
            EventHub::PreviewInvenChar();
            EventHub::InvenButton();
            break;
        default:
            break;
    }
}

void ShopSceneCtrl::DestroyScene() {
    if (SceneManager::PreScene() == SCENE::WAITINGROOM) SoundManager::Inst()->SetLoop(false);
    SceneCtrl::DestroyScene();
    EventHub::ShowShoutPopup();
}

// ---- The views

// A screen that shows already is hidden first, so that it starts anew.
void ShopSceneCtrl::ShowScreens(NOWSHOPSTATE shown) {
    SetState(shown);
    for (auto [view, type] : {std::pair(NOWSHOPSTATE::SHOP, UITYPE::SHOP),
                              {NOWSHOPSTATE::INVEN, UITYPE::INVENTORY},
                              {NOWSHOPSTATE::CART, UITYPE::CART}}) {
        Ref<SceneObject> screen = UIManager::Inst()->UIObj(type);
        if (!screen) continue;
        if (view != shown || view == NOWSHOPSTATE::CART) screen->SetActive(false);
        if (view == shown) screen->SetActive(true);
    }
}
