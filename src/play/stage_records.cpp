/*
 * Names the fields with which STAGEINFO is stored, spelled as declared.
 */
#include "play/stage_records.h"

#include "data/tables/nrbf.h"

STORED(STAGEINFO, void, ID, ABInfo, Icon_Large, Icon_Small, InactiveAnimator, StageType)
