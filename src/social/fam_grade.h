#pragma once
#include "platform/scene/enums.h"

// A smaller value is a higher rank.
#define FAMGRADE_LIST(X) X(MASTER, 1) X(SUBMASTER, 2) X(NORMAL, 3)
ENUM(FamGrade, FAMGRADE_LIST)

// How somebody stands to a fam.
enum class FamTie { None, Applied, Member };
