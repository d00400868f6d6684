#pragma once
#include "shop/boxes/box_ui_base.h"

class PrizeRow;
class TweenScale;

// Opens package boxes: all that one holds flies out of it.
class PackageBoxUI : public BoxUI_Base {
    COMPONENT(PackageBoxUI)
public:
    void OnCreate() override;
    static Ref<PackageBoxUI> Inst() { return m_inst; }

    void Open() override;
    void Skip() override;  // first the movement, then what it has led to

protected:
    void SetBox(int boxID) override;
    void SetInit() override;

private:
    void PackageBoxSuccess(bool isSuccess);
    Routine BoxAnimation();
    void EndAni();
    Routine EndSoon();

    bool m_PlayingAnimation = false;

    Ref<TweenScale> CongratSprite;
    Ref<PrizeRow> m_row;
    Ref<SceneObject> m_buttons, m_skip;

    static inline Ref<PackageBoxUI> m_inst;
};
