#pragma once
#include "data/catalogue/item_types.h"
#include "social/decorating/decoration_browser.h"
#include "social/decorating/decoration_slot.h"
#include "social/decorating/worn_asset.h"

class CharacterWindowUI_Slide;
class TextureWidget;
class TweenPosition;
struct ProfileItemInfo;

// The panel in which players choose what decorates their card: its skin, their pose, and the stage behind them. It also
// shows what others' cards wear.
class ProfileItemShop : public DecorationBrowser {
    COMPONENT(ProfileItemShop)
public:
    void OnCreate() override;
    void OnDisable() override;

    void RefreshUI();  // another card opens: its skin is shown
    bool isDone() const { return !m_skin.IsComing() && !m_mask.IsComing(); }
    void SlideInBackground();
    bool isInitBackground() const { return !m_background.IsComing(); }
    void SlideInPose();  // when the avatar stands there
    void Close();

    void Show();
    void Hide();
    void PoseTap() { ShowOther(COUPLE_TYPE::Pose); }
    void SkinTap() { ShowOther(COUPLE_TYPE::Skin); }
    void BackgroundTap() { ShowOther(COUPLE_TYPE::Background); }

private:
    Items ListOf(COUPLE_TYPE kind) const override;
    uint32_t Worn(COUPLE_TYPE kind) const override;
    void TryOn(COUPLE_TYPE kind, const EquipInfo& item) override;
    void TryOnWorn(COUPLE_TYPE kind) override;
    bool IsTryingOn() const override { return !isDone() || !isInitBackground(); }
    void ShowOther(COUPLE_TYPE kind);
    Routine IntroPoseAnimationCheck();
    void ChangePoseAnimation(const EquipInfo& pose);

    Ref<CharacterWindowUI_Slide> m_CharWin;
    Ref<TextureWidget> m_Background, m_BackMask;  // of the card
    Ref<TweenPosition> TweenWindow;
    WornAsset m_skin, m_mask, m_background;
    int m_pose = 0;  // the one that the avatar strikes
    Routine m_introPose;
};

class DecorationItemSlot : public DecorationSlot {
    COMPONENT(DecorationItemSlot)
public:
    DecorationItemSlot() : DecorationSlot(TABLE_TYPE::PROFILEITEM) {}

private:
    Facts GetFacts() const override;
    void Equip() override;
};
