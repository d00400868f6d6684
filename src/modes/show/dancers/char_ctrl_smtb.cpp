/*
 * Registers the dancers of both styles as components based on CharCtrl_Ingame.
 */
#include "modes/show/dancers/char_ctrl_smtb.h"

REFLECT(CharCtrl_SMTBClassic, CharCtrl_Ingame)
REFLECT(CharCtrl_Bubble_SMTB, CharCtrl_Ingame)
