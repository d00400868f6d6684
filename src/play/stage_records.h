/*
 * Defines the kinds of stage, each with a fixed number, and the record that describes one stage by
 * its id, bundles, icons and kind.
 */
#pragma once
#include "assets/address_records.h"
#include "platform/scene/enums.h"

// Players choose among the NORMAL stages; the others belong to their modes.
#define STAGETYPE_LIST(X)                                                                                     \
    X(NORMAL, 0)                                                                                              \
    X(ZOMBIE, 1) X(MONSTER, 2) X(EXPLORER, 3) X(RUZIZOZ, 4) X(PRISON, 5) X(FROZEN, 6) X(FIGURE, 7) X(POOL, 8) \
        X(LIAR, 9) X(WINTER_SURVIVAL, 10)
ENUM(StageType, STAGETYPE_LIST)

struct STAGEINFO {
    int ID = 0;
    // The leading :: reaches the global type, because the member takes the same name inside the
    // struct.
    std::shared_ptr<::ABInfo> ABInfo;
    std::shared_ptr<::ABInfo> Icon_Large;
    std::shared_ptr<::ABInfo> Icon_Small;
    bool InactiveAnimator = false;
    ::StageType StageType{};
};
