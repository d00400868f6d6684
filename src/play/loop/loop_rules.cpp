/*
 * Holds the standard table of space windows and fetches the rules of a mode from its row.
 */
#include "play/loop/loop_rules.h"

#include "app/game_define.h"
#include "play/row/mode_row.h"

std::span<const SpaceWindow> StandardSpaceWindows() {
    static constexpr SpaceWindow WINDOWS[] = {
        {SPACE_JUDGE::BEAT_100, ClassicDefine::Space_Pre100, ClassicDefine::Space_Over100},
        {SPACE_JUDGE::BEAT_90, ClassicDefine::Space_Pre90, ClassicDefine::Space_Over90},
        {SPACE_JUDGE::BEAT_80, ClassicDefine::Space_Pre80, ClassicDefine::Space_Over80},
        {SPACE_JUDGE::BEAT_70, ClassicDefine::Space_Pre70, ClassicDefine::Space_Over70},
    };
    // The span only points to the table, which has to be static to outlive the call.
    return WINDOWS;
}

const LoopRules& LoopRules::Of(GAMEMODE mode) {
    return ModeRow::Of(mode).rules;
}
