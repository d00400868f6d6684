#pragma once
#include "play/row/mode_row.h"

// Team survival, as all that teams dance in rounds begins: for a team mode to change.
ModeRow TeamClassicRow();
ModeRow TeamBubbleRow();

// A Classic build-up's `afterScreens`, where everybody's grade shows over their heads.
Routine LeaveGradesToTheHeads(Ref<InGameSceneCtrl> scene);
