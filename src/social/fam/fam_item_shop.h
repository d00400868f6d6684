#pragma once
#include "core/screens/soft_key.h"
#include "data/catalogue/item_types.h"
#include "social/decorating/decoration_browser.h"
#include "social/decorating/decoration_slot.h"
#include "social/decorating/worn_asset.h"

class CharacterWindowUI_Slide;
class TextureWidget;
class TweenPosition;

// What decorates a fam's page: its banner, and the place behind its members. It also sells the fam's four weeks of
// presents. Members browse and try on; the master buys and chooses. Visitors see what has been chosen.
class FamItemShopPopup : public DecorationBrowser, public IBack {
    COMPONENT(FamItemShopPopup)
public:
    void OnCreate() override;
    void OnDisable() override;

    void Initialize();         // the shown fam has changed
    void SlideInBackground();  // the window is open: its stage may come
    bool BuyableShop() const;

    void ToggleFamItemShop();
    void CloseFamItemShop();
    bool BackClose() override;
    void AttendanceTap() { ShowOther(COUPLE_TYPE::Attendance); }
    void SkinTap() { ShowOther(COUPLE_TYPE::Skin); }
    void BackgroundTap() { ShowOther(COUPLE_TYPE::Background); }

private:
    Items ListOf(COUPLE_TYPE kind) const override;
    uint32_t Worn(COUPLE_TYPE kind) const override;
    void TryOn(COUPLE_TYPE kind, const EquipInfo& item) override;
    void TryOnWorn(COUPLE_TYPE kind) override;
    bool IsTryingOn() const override { return m_skin.IsComing() || m_mask.IsComing() || m_background.IsComing(); }
    void ShowOther(COUPLE_TYPE kind);
    void Slide(bool isIn);

    Ref<CharacterWindowUI_Slide> m_CharWin;
    Ref<TextureWidget> SkinTexture, MaskTexture;
    Ref<Button> ShopButton;
    Ref<TweenPosition> TweenWindow;
    WornAsset m_skin, m_mask, m_background;
    uint32_t m_famUid = 0;
    std::map<COUPLE_TYPE, uint32_t> m_worn;  // by that fam, when it was last looked at
    bool m_isOpened = false;
    bool m_hasStage = false;
};

class FamItemSlot : public DecorationSlot {
    COMPONENT(FamItemSlot)
public:
    FamItemSlot() : DecorationSlot(TABLE_TYPE::FAMPROFILEITEM) {}
    void RefreshData() override;
    void ItemFunction() override;
    void UpdateItem() override;
    void ReviewFunction();  // the presents that the item would bring

private:
    Facts GetFacts() const override;
    std::string DefaultExpiration() const override;
    void Equip() override;

    Ref<SceneObject> ItemExpirationButton;
};
