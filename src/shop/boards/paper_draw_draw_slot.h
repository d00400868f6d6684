#pragma once
#include "platform/scene/scene_object.h"
#include "requests/shop/net_component_dealer_gacha.h"

class DrawPrizeView;
class PaperDraw_UI;
class Sprite;
class TweenRotation;

// A card of a draw board. It turns over when the server has opened it.
class PaperDraw_DrawSlot : public Component {
    COMPONENT(PaperDraw_DrawSlot)
public:
    // What is under it. The values of a blank and of another draw are those of a prize's owner.
#define ECELL_TYPE_LIST(X) X(None, 0) X(NORMAL, 1) X(FAIL, 6) X(RETRY, 7) X(DEFAULT, 99)
    ENUM_IN_CLASS(eCell_Type, ECELL_TYPE_LIST)

    void Init(const DealerGacha_CellData& cell, PaperDraw_UI& board);
    void UpdateData(const DealerGacha_CellData& cell);
    void OnClick();

    int GetIndex() const {
        return m_cellData.index;
    }
    bool IsCap() const {
        return m_cellData.iscap;
    }
    bool IsAction() const {
        return m_coAction.IsRunning();
    }

private:
    void DisSlotNumUpdate();
    eCell_Type FindKind() const;
    Routine CoAction(eCell_Type kind);
    Routine CoSquencePlay(eCell_Type kind);

    DealerGacha_CellData m_cellData{.index = -1};
    Ref<PaperDraw_UI> m_paperDrawUi;
    Routine m_coAction, m_coSquencePlay;

    Ref<DrawPrizeView> m_prize;
    Ref<SceneObject> m_cover;
    Ref<Sprite> m_Fx;              // sparkles, stars or a thunderstorm
    Ref<SceneObject> m_outline;    // around the prize that ends the board
    Ref<SceneObject> m_drawCover;  // over a card that the player has not drawn
    Ref<Sprite> m_one, m_tem, m_hundred;
    Ref<TweenRotation> m_slotTween;
};
