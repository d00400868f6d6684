#pragma once
#include "app/scene_ctrl.h"
#include "shop/shop_state.h"

class ShopCamera;

// Builds the shop's scene: the avatar on which things are tried on, and around it the screens of shop, closet and cart,
// of which one shows at a time. Whoever sends the player here says by the setting "ShopState" which is the first.
class ShopSceneCtrl : public SceneCtrl {
    COMPONENT(ShopSceneCtrl)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void DestroyScene() override;

    static Ref<ShopSceneCtrl> Inst() { return m_inst; }  // none in other scenes
    NOWSHOPSTATE State() const { return *m_State; }
    void SetState(NOWSHOPSTATE state) { *m_State = state; }

protected:
    Routine SceneProgress() override;

private:
    Routine LoadAvatar();
    void KeepRoomAlive();
    void OpenFirstView();
    void ShowScreens(NOWSHOPSTATE shown);
    void OnShopButton() { ShowScreens(NOWSHOPSTATE::SHOP); }
    void OnInvenButton() { ShowScreens(NOWSHOPSTATE::INVEN); }
    void OnCartButton() { ShowScreens(NOWSHOPSTATE::CART); }
    void OnSaleButton() { SetState(NOWSHOPSTATE::SALE); }
    void OnFamShopButton() { SetState(NOWSHOPSTATE::FAM); }

    static inline Ref<ShopSceneCtrl> m_inst;
    std::shared_ptr<NOWSHOPSTATE> m_State = std::make_shared<NOWSHOPSTATE>(NOWSHOPSTATE::SHOP);
    Ref<ShopCamera> m_camera;
};
