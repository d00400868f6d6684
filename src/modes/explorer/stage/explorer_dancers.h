#pragma once
#include "modes/explorer/stage/explorer_stage.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/classic/char_manager_classic.h"

// What the managers of both styles do alike: three teams stand before a boss. Who leaves is only hidden.
template <class Base>
class ExplorerDancers : public Base {
public:
    void OnCreate() override;
    void DisableCharacters() override;
    bool DancesNow(const CharCtrl_Ingame& dancer) const override;

protected:
    virtual ExplorerStage& AddStage() { return this->Object().template Add<ExplorerStage>(); }
    void ChooseLayout() override;
    int SpotOf(const UserInfo&, int index) const override { return index; }  // until the server has named the teams
    void InitController(CharCtrl_Ingame& controller) override;
    void MakeFootHold() override {}  // nobody leads
    void LoadGenericAnimation() override;
    Routine LoadExtras() override { return m_stage->LoadBoss(); }
    void RemoveUser(uint32_t uid) override;

    Ref<ExplorerStage> m_stage;
};

// They dance on and on, as in the Bubble style, whatever the missions are.
class Explorer_CharManager_Classic : public ExplorerDancers<CharManager_Classic> {
    COMPONENT(Explorer_CharManager_Classic)
public:
    void Dance(bool, int) override {}
    void Dance() override;

protected:
    void InitController(CharCtrl_Ingame& controller) override;
    void LoadDance() override;
};

class Explorer_CharManager_Bubble : public ExplorerDancers<CharManager_Bubble> {
    COMPONENT(Explorer_CharManager_Bubble)
public:
    void SetCurrentMission(uint32_t, bool) override {}  // nobody falls out of the routine
};

// Each mission has its dance.
class Explorer_Ruzizoz_Claasic_CharManager : public ExplorerDancers<CharManager_Classic> {
    COMPONENT(Explorer_Ruzizoz_Claasic_CharManager)
public:
    using ExplorerDancers::Dance;
    void Dance() override {}  // but not on and on

protected:
    ExplorerStage& AddStage() override { return Object().Add<ExplorerRuzizozStage>(); }
};

class Explorer_Ruzizoz_Bubble_CharManager : public Explorer_CharManager_Bubble {
    COMPONENT(Explorer_Ruzizoz_Bubble_CharManager)
protected:
    ExplorerStage& AddStage() override { return Object().Add<ExplorerRuzizozStage>(); }
};
