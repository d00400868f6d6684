#pragma once
#include "core/widgets/move_label.h"

// A title that slides through its box when it is too long for it.
class SlideText : public MoveLabel {
    COMPONENT(SlideText)
};
