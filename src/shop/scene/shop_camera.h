#pragma once
#include "lobby/avatar/character_window_ui.h"

// The view of the avatar on which the shop's items are tried on. Its preview dresses it.
class ShopCamera : public CharacterWindowUI {
    COMPONENT(ShopCamera)
public:
    ShopCamera();
    void OnCreate() override;

    void Reposition() override;  // once the avatar is dressed

protected:
    void CharacterPos() override;
    void CheckLimit() override;
    float ZoomHeight(float view) const override { return m_FaceY - 0.005f * view; }
    float ZoomPace() const override { return m_isKid ? 0.25f : 1; }

private:
    Routine Place();
    void OnChangeAcc(bool isEquip);

    float m_FaceY = 0, m_AddMaxY = 0;  // how high its face and its top are
    Routine m_placing;
};

// The rooms behind that avatar: one for the shop and one for the closet.
class ShopBG : public Component {
    COMPONENT(ShopBG)
public:
    void OnCreate() override;
    void OnShopButton() { Show(false); }
    void OnClosetButton() { Show(true); }

private:
    void Show(bool isCloset);

    Ref<SceneObject> Shop, Closet;
};
