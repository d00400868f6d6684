#include "core/screens/touch_ctrl.h"

#include "platform/ui/ui_input.h"

// From the program's start on.
static const bool s_isGateSet = (UiInput::SetGate(&TouchCtrl::IsOpen), true);
