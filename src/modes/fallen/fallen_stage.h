#pragma once
#include "modes/fallen/fallen_dancer.h"

class CharManager_Ingame;

// A villain stands among the dancers, who fall one after the other as the server says. When nobody is left the game
// ends. The managers of both styles have one; each mode derives its own.
class FallenStage : public Component {
    COMPONENT(FallenStage)
public:
    static Ref<FallenStage> Find();
    void OnCreate() override;

    virtual int Villain() const { return 0; }  // the special character that plays it. Every client asks once
    virtual void Prepare(CharCtrl_Ingame& dancer) const {}  // what it would turn into
    virtual Routine LoadExtras() { co_return; }
    virtual void OnLoaded() {}
    void LetVillainPose(const std::string& state) const;
    void EndIfAllHaveFallen() const;
    void StageResult(bool isWon);  // only the player is to be seen from now on

protected:
    Ref<FallenDancer> DancerIn(int slot) const;
    Ref<FallenDancer> VillainsDancer() const;
    virtual void OnFall() {}  // somebody has
    virtual void LightDefeat() const {}

private:
    void OnZombie(int slot, bool isFallen);
    int SlotOfStar(bool isWon) const;
    CharManager_Ingame& Cast() const;

    bool m_isOver = false;
};
