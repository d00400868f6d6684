#pragma once
#include "platform/scene/enums.h"

#define NOTICE_TYPE_LIST(X) X(Normal, 0) X(Rare, 1)
ENUM(NoticeType, NOTICE_TYPE_LIST)
#undef NOTICE_TYPE_LIST

// How the buttons of a question look.
#define YESNO_BUTTON_TYPE_LIST(X) X(Normal, 1) X(DailyChallenge, 2)
ENUM(YesNoPopup_ButtonType, YESNO_BUTTON_TYPE_LIST)
#undef YESNO_BUTTON_TYPE_LIST

// Which popup of the daily challenge comes next.
#define CHALLENGE_POPUP_TYPE_LIST(X) X(Retry, 0) X(OK, 1) X(YesOrNo, 2)
ENUM(ChallengePopupType, CHALLENGE_POPUP_TYPE_LIST)
#undef CHALLENGE_POPUP_TYPE_LIST
