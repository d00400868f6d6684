#pragma once
#include "modes/fighter/dancers/char_ctrl_dance_fighter.h"
#include "modes/fighter/dancers/fighter_stage.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/classic/char_manager_classic.h"

// What the managers of both styles do alike: the duel's stage says where everybody stands.
template <class Manager, class Dancer>
class FighterDancers : public Manager {
public:
    void OnCreate() override {
        Manager::OnCreate();
        m_stage = this->Object().template Add<FighterStage>();
    }

protected:
    void ChooseLayout() override {
        m_stage->Build(*this);
        this->m_CharPos = m_stage->Stands().All();
        this->DummyCount = int(this->m_User.size());
    }
    int SpotOf(const UserInfo& user, int) const override { return m_stage->Stands().SpotOf(user, this->m_User); }
    CharCtrl_Ingame& AddController(SceneObject& avatar) override { return avatar.Add<Dancer>(); }
    void InitController(CharCtrl_Ingame& controller) override { controller.Init("Dance_Fighter", this->m_Mode); }
    void MakeFootHold() override {}
    void OnOneLeft() override {}  // a team without players ends the game by itself

    Ref<FighterStage> m_stage;
};

// Each mission has its dance, which is danced until the next one.
class CharManager_DanceFighter_Classic : public FighterDancers<CharManager_Classic, CharCtrl_Classic_DanceFighter> {
    COMPONENT(CharManager_DanceFighter_Classic)
public:
    void Dance(bool isDouble, int danceNum) override { Dance(); }
    void Dance() override { DanceInTurns(); }

protected:
    int NextDance() override;
};

// The dancers go from one dance to the next, through the ten long ones.
class CharManager_DanceFighter_Bubble : public FighterDancers<CharManager_Bubble, CharCtrl_Bubble_DanceFighter> {
    COMPONENT(CharManager_DanceFighter_Bubble)
public:
    void SetCurrentMission(uint32_t missionNumber, bool isDanceMission) override { Dance(); }
    using CharManager_Bubble::Dance;
    void Dance() override { DanceInTurns(); }

protected:
    void LoadDance() override { CharManager_Ingame::LoadDance(); }
    int NextDance() override;
};
