#pragma once
#include "platform/scene/callback.h"

// Whom a load hands its asset to: {this, &Slot::SetIcon}. Once the owner is gone, nobody is called, and the asset is
// let go of again.
template <class... Args>
using LoadCallback = Callback<void(Args...)>;
