/*
 * Declares the screen that surrounds the board: the players' slots, the banners, the throw button
 * and the panels for sticks, throws and units. Other classes reach the panels through the
 * accessors and ask HasClicked for the answer. One timer feeds both the slots' bars and the
 * button's countdown.
 */
#pragma once
#include "games/board/yut/yut_routes.h"
#include "games/common/quiz_ui_base.h"
#include "platform/scene/scene_object.h"

class SpriteAnimation;
class UICountDown;
class YUT_CastPanel;
class YUT_ScrollPanel;
class YUT_SlotData;
class YUT_UnitSelectPanel;
class ZOO_Banner;

// The screen around the yut board.
class InGameUI_Yut : public QuizUIBase {
    COMPONENT(InGameUI_Yut)
public:
    enum class Thinking { None, AboutThrow, AboutUnit };

    void OnCreate() override;
    void OnFrame() override;

    Ref<YUT_CastPanel> CastPanel() const { return m_castPanel; }
    Ref<YUT_ScrollPanel> ScrollPanel() const { return m_scrollPanel; }
    Ref<YUT_UnitSelectPanel> UnitSelect() const { return m_unitSelect; }
    Ref<ZOO_Banner> Intro() const { return m_intro; }
    Ref<ZOO_Banner> MoreTurn() const { return m_moreTurn; }
    Ref<ZOO_Banner> MyTurn() const { return m_myTurn; }

    void FillSlots();
    void ResetSlot(uint32_t uid);
    void SetMessageBox(uint32_t uid, Thinking thinking);  // beside their slot

    // Both values start equal, so GetTimePercent falls from 1 to 0: 5 seconds left of 20 give
    // 0.25. After SetTimer(0) the length is 0, and the test there avoids dividing by it.
    void SetTimer(float seconds) { m_fSpellDownTime = m_fSpellDownLength = seconds; }
    float GetTimePercent() const { return m_fSpellDownLength > 0 ? m_fSpellDownTime / m_fSpellDownLength : 0; }

    void OfferThrow(bool isOffered);
    bool HasClicked() const { return m_hasClicked; }
    void CloseDecision();  // whatever somebody was asked
    void ClearForResult();
    void ShowWon(bool isShown) { m_won->SetActive(isShown); }

private:
    // Only remembers the click and sends nothing; whoever offered the throw has to ask for it.
    void ClickBtn() { m_hasClicked = true; }
    void ClickDebugPanel(int value);

    // YutPlayer::seat is the index.
    std::vector<Ref<YUT_SlotData>> m_slots;
    Ref<YUT_CastPanel> m_castPanel;
    Ref<YUT_ScrollPanel> m_scrollPanel;
    Ref<YUT_UnitSelectPanel> m_unitSelect;
    Ref<ZOO_Banner> m_intro, m_myTurn, m_moreTurn;
    Ref<SceneObject> m_play, m_button, m_message, m_debugPanel, m_won;
    bool m_isPlug = false;  // set it in the template to choose one's own throws
    Ref<SpriteAnimation> m_sequence;
    Ref<UICountDown> m_btnCount;
    float m_fSpellDownTime = 0, m_fSpellDownLength = 0;
    bool m_hasClicked = false;
};
