/*
 * Names the fields in which a lesson's step is stored.
 */
#include "lobby/tutorial_records.h"

#include "data/nrbf.h"

STORED(TutorialCommmentInfo, void, RuzizozSprite, CaptionSprite, Comment, FunctionName, IsCommentWithFunction)
