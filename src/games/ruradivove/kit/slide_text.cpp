/*
 * Registers SlideText as a component that adds nothing to MoveLabel.
 */
#include "games/ruradivove/kit/slide_text.h"

REFLECT(SlideText, MoveLabel)
