#pragma once
#include "games/common/quiz_ui_base.h"
#include "platform/scene/scene_object.h"

class RPS_ChracterView;
class RPS_DicePanel;
class RPS_IconPanel;
class RPS_OrderPanel;
class RPS_TexUpPanel;

// The screen around the dice board.
class InGameUI_RPS : public QuizUIBase {
    COMPONENT(InGameUI_RPS)
public:
    void OnCreate() override;

    Ref<RPS_ChracterView> Views() const { return m_chracterView; }
    Ref<RPS_DicePanel> Dice() const { return m_dicePanel; }
    Ref<RPS_IconPanel> Icons() const { return m_charIconPanel; }
    Ref<RPS_OrderPanel> Order() const { return m_orderPanal; }
    Ref<RPS_TexUpPanel> TaxUp() const { return m_texUpPanel; }

    void ShowPlay();   // the players, the chat and the view button, from the first turn on
    void HidePanel();  // whatever belongs to one turn
    void ShowUserAllBankruptcy() { m_userAllBankruptcy->SetActive(true); }
    void ClearForResult();

private:
    void ClickChangeView();

    Ref<RPS_ChracterView> m_chracterView;
    Ref<RPS_DicePanel> m_dicePanel;
    Ref<RPS_IconPanel> m_charIconPanel;
    Ref<RPS_OrderPanel> m_orderPanal;
    Ref<RPS_TexUpPanel> m_texUpPanel;
    Ref<SceneObject> m_play, m_userAllBankruptcy;
};
