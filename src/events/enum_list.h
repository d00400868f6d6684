#pragma once
#include "platform/scene/enums.h"
