/*
 * Names the fields that a step of a lesson is stored with.
 */
#include "lobby/tutorial/tutorial_records.h"

#include "data/tables/nrbf.h"

STORED(TutorialCommmentInfo, void, RuzizozSprite, CaptionSprite, Comment, FunctionName, IsCommentWithFunction)
