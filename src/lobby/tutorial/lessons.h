#pragma once
#include "lobby/tutorial/tutorial_mode.h"
#include "platform/scene/callback.h"
#include "platform/scene/routine.h"

// Opens the lesson's window. Over when that has closed, however it did, or could not be had. `onReady` is called when
// the lesson stands on the screen.
Routine TakeLesson(eTutorialMode mode, Callback<void()> onReady = {});

// Who has just finished the Bubble lesson for the first time is offered the other one.
bool IsClassicLessonDue();
Awaitable<bool> AskForClassicLesson();
