/*
 * Only reflects the class, without fields; its behaviour comes from BubbleManager.
 */
#include "modes/team/bubble_manager_ts.h"

REFLECT(BubbleManager_TS, BubbleManager)
