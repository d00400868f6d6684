#pragma once
#include "platform/device/date_time.h"

// How long a shop stays open, in its largest unit: "3 h left".
std::string TimeLeftText(TimeSpan left);
