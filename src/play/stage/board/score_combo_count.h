#pragma once
#include "platform/scene/component.h"

class Sprite;

// The counter beside a row of the scoreboard: the combo, or in a title match the beads.
class Score_ComboCount : public Component {
    COMPONENT(Score_ComboCount)
public:
    void OnCreate() override { SetCombo(0); }
    void SetCombo(uint32_t count);
    void FeverTime(bool isFever);  // a combo makes way for the fever's sign
    void CountBeads();

private:
    void ShowCombo(const std::string& digits);
    void ShowBeads(const std::string& digits);

    Ref<Sprite> m_Num1Sprite, m_Num10Sprite, m_Num100Sprite, m_ComboSprite;
    bool m_showsBeads = false;
    bool m_isFever = false;
    uint32_t m_Count = 0;
};
