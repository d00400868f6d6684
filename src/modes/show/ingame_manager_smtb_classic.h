#pragma once
#include "modes/show/show_loop.h"
#include "play/classic/ingame_manager_classic.h"

// A show in the Classic style. After every ten missions the leading pair has the stage for two.
class IngameManager_SMTBClassic : public ShowLoop<InGameManager_Classic> {
    COMPONENT(IngameManager_SMTBClassic)
protected:
    bool MayHideOthers() const override { return false; }
    Routine BeforePing() override;
    Routine OnStartTimeKnown() override;
    void OnMusicStarts() override;

    void DanceTime() override;
    void EndDanceTime() override;

private:
    Routine HideIntro();
};
