#pragma once
#include "play/bubble/char_manager_bubble.h"
#include "play/classic/char_manager_classic.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

class PrisonStage;

// What the managers of both styles do alike in a prison break: players dance in their cells, run out of them, and dance
// on together in the square.
template <class Base>
class PrisonDancers : public Base {
public:
    void OnCreate() override;
    bool DancesNow(const CharCtrl_Ingame& dancer) const override;

protected:
    void ChooseLayout() override {}  // the match has the places
    void MakeFootHold() override {}  // nobody leads
    void OnOneLeft() override {}     // the last one still wants to get out
    void InitController(CharCtrl_Ingame& controller) override;
    Routine LoadExtras() override;

    virtual void BeginSquareDance(CharCtrl_Ingame&) {}  // the first one is there
    virtual void StartMission() {}
    // Where the first of them is in the dance; none before it has begun.
    std::optional<CharCtrl_Ingame::DancePlace> SquareDance() const;

    Ref<PrisonStage> m_stage;
    std::vector<int> m_prisonBreakUserSlotList;  // in the order of their coming

private:
    void OnCharAnim(int type, int slot);
    void Run(CharCtrl_Ingame& dancer);
    Routine Join(int slot);
    void OnChangeGraveStone(int);
};

class ExplorerZodaRazo_CharManager_Classic : public PrisonDancers<CharManager_Classic> {
    COMPONENT(ExplorerZodaRazo_CharManager_Classic)
};

class ExplorerZodaRazo_CharManager_Bubble : public PrisonDancers<CharManager_Bubble> {
    COMPONENT(ExplorerZodaRazo_CharManager_Bubble)
protected:
    void InitController(CharCtrl_Ingame& controller) override;
    void BeginSquareDance(CharCtrl_Ingame& dancer) override;
    void StartMission() override;  // who still rests in the square joins the others
};
