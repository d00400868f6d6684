#pragma once
#include "play/stage/dancers/char_ctrl_ingame.h"

// Dances while it is their turn, and else cheers for the own team.
class CharCtrl_DanceFighter : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_DanceFighter)
public:
    using CharCtrl_Ingame::Dance;
    void Dance(int rand) override;

    void SetTurn(bool isOnTurn) { m_isOnTurn = isOnTurn; }
    void Opening() { Strike("Opening"); }
    void Lose() { Strike("DF_Lose"); }
    void Ending(int motion);  // a pose for good

    int Wincount = 0;  // rounds

private:
    void Strike(const std::string& pose);

    bool m_isOnTurn = false;
    bool m_hasEnded = false;
};

class CharCtrl_Classic_DanceFighter : public CharCtrl_DanceFighter {
    COMPONENT(CharCtrl_Classic_DanceFighter)
};

class CharCtrl_Bubble_DanceFighter : public CharCtrl_DanceFighter {
    COMPONENT(CharCtrl_Bubble_DanceFighter)
};
