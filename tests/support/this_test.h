#pragma once
#include "platform/scene/callback.h"

// The owner of callbacks that capture a test's variables: button.ClickHandlers().Add(ThisTest(), [&] { ++clicks; });
// It ends with the test.
Ref<Entity> ThisTest();
void EndThisTest();
