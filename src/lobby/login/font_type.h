#pragma once
#include "platform/scene/enums.h"

// The fonts that templates ask for by number.
#define FONTTYPE_LIST(X) \
    X(NanumGothic, 0) X(ARLRDBD, 1) X(NanumGothic_ExtraBold, 2) X(TitleMatchFont, 3) X(BitmapFont, 4) X(DOSSaemmul, 5)
ENUM(FONTTYPE, FONTTYPE_LIST)
