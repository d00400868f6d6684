#pragma once
#include "modes/outcome/closing_loop.h"
#include "play/bubble/bubble_manager.h"
#include "play/classic/ingame_manager_classic.h"

class Ingame_TitleModeManager;

// What the loops of both styles do alike in a title match: a wheel shows the title before the song, and a vote decides
// after it who gets it.
template <class Loop>
class TitleLoop : public ClosingLoop<Loop> {
protected:
    Routine BeforePing() override;
    void OnMusicStarts() override;
    Routine Close() override;

    Ref<Ingame_TitleModeManager> m_match;
};

class Ingamemanager_TitleClassic : public TitleLoop<InGameManager_Classic> {
    COMPONENT(Ingamemanager_TitleClassic)
protected:
    bool MayHideOthers() const override { return false; }
    double SecondsUntilShown() const override { return GameLoop::SecondsUntilShown(); }
    Routine LeadIn() override;
    void AddCombo() override;
};

class BubbleManager_Title : public TitleLoop<BubbleManager> {
    COMPONENT(BubbleManager_Title)
public:
    void StartBubbleMode() override;
    void StartShowTime() override;
    void EndShowTime() override;
    void AllStopBubbleMode() override { ForcedEnd(true); }
    void EndGame() override;
};
