#pragma once
#include "data/catalogue/item_types.h"
#include "social/decorating/decoration_browser.h"
#include "social/decorating/decoration_slot.h"
#include "social/decorating/worn_asset.h"

class CoupleUI;
class CoupleWindowUI;
class TextureWidget;

// What decorates a couple's page: their present, their pose, the page itself and the view behind them. The two choose
// here; visitors see what they have chosen.
class CoupleItemBrowser : public DecorationBrowser {
    COMPONENT(CoupleItemBrowser)
public:
    void OnCreate() override;

    void ShowWorn();
    bool IsReady() const { return !IsTryingOn(); }
    void ShowPose();  // when the page stands still
    void HidePose();
    void Refresh();  // the couple wears something else, or owns more

    void FlowerTap() { ShowOther(COUPLE_TYPE::Flower); }
    void PoseTap() { ShowOther(COUPLE_TYPE::Pose); }
    void SkinTap() { ShowOther(COUPLE_TYPE::Skin); }
    void BackgroundTap() { ShowOther(COUPLE_TYPE::Background); }

private:
    CoupleUI& Window() const;
    Items ListOf(COUPLE_TYPE kind) const override;
    bool MayBrowse() const override;
    uint32_t Worn(COUPLE_TYPE kind) const override;
    void TryOn(COUPLE_TYPE kind, const EquipInfo& item) override;
    void TryOnWorn(COUPLE_TYPE kind) override;
    bool IsTryingOn() const override { return m_skin.IsComing() || m_mask.IsComing() || m_background.IsComing(); }
    void ShowOther(COUPLE_TYPE kind);

    Ref<TextureWidget> m_Skin, m_Mask, m_Background;
    Ref<CoupleWindowUI> CoupleWindow;
    WornAsset m_skin, m_mask, m_background;
    int m_pose = 0;  // the one that they strike
};

class CoupleItemSlot : public DecorationSlot {
    COMPONENT(CoupleItemSlot)
public:
    CoupleItemSlot() : DecorationSlot(TABLE_TYPE::COUPLE) {}
    void RefreshData() override;
    void UpdateItem() override;

private:
    CoupleUI& Window() const;
    Facts GetFacts() const override;
    void Equip() override;

    Ref<Label> PerExp, PerBeat, AddCouple, AddFam;
};
