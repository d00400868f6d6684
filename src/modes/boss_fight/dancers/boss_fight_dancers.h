#pragma once
#include "modes/boss/boss_loader.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/classic/char_manager_classic.h"

// The dancers of a boss fight, in either style. They stand before the boss, and turn into grave stones when they die.
// The fight is lost when nobody lives who is still there.
template <class Base>
class BossFightDancers : public Base {
public:
    void OnCreate() override;

protected:
    void ChooseLayout() override;
    int SpotOf(const UserInfo&, int index) const override { return index; }
    void InitController(CharCtrl_Ingame& controller) override;
    void MakeFootHold() override {}  // nobody leads
    void LoadGenericAnimation() override;
    Routine LoadExtras() override;

private:
    void ChangeGraveStone(int slot);
    Routine LoseGame();
    void JudgeOutrage(uint32_t mission, int slot, bool isBlocked);
};

class CharManager_DefeatMonster_Classic : public BossFightDancers<CharManager_Classic> {
    COMPONENT(CharManager_DefeatMonster_Classic)
};

class CharManager_DefeatMonster_Bubble : public BossFightDancers<CharManager_Bubble> {
    COMPONENT(CharManager_DefeatMonster_Bubble)
};
