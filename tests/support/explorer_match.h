#pragma once
#include "modes/explorer/explorer_types.h"
#include "modes/explorer/match/explorer_main_manager.h"
#include "play/loop/play_loop.h"
#include "support/stage_bench.h"

// A song that nobody hears, and that has no end.
class SilentLoop : public PlayLoop {
    COMPONENT(SilentLoop)
protected:
    void OnMusicStarts() override {}
    void OnResumed(double) override {}
    double SongLength() const override { return 1e9; }
    PlayTally Tally() const override { return {}; }
};

// The explorers' screen over a stage, in the first turn against a boss with 1000 life. Teams A to C are the slots 0 and
// 1, 2 and 3, 4 and 5, each a dealer and a healer. The test says what the server would.
struct ExplorerMatch : StageBench {
    using Teams = std::array<ExplorerTurn::Team, 3>;

    explicit ExplorerMatch(GAMEMODE mode, int ownSlot = 0);

    void Score(uint8_t slot, uint8_t judge, uint8_t turn, uint8_t debuff = 1);
    void Turn(uint32_t bossLife, const Teams& teams, uint8_t outrage = 1);

    std::string Shown(const std::string& sprite);  // its picture; nothing when it is out of sight
    std::string Stamp() { return Shown("State/Picture"); }
    bool IsGrave(int slot) const;

    const bool isRuzizoz;
    Ref<SilentLoop> loop;
    Ref<Explorer_MainManager> match;
};
