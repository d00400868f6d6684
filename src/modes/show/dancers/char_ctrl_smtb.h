/*
 * Gives each style a dancer type of its own, with nothing added to CharCtrl_Ingame.
 */
#pragma once
#include "play/stage/dancers/char_ctrl_ingame.h"

class CharCtrl_SMTBClassic : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_SMTBClassic)
};

class CharCtrl_Bubble_SMTB : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_Bubble_SMTB)
};
