/*
 * Mixes the bomb's stage into a style's dancer manager. OnCreate() adds the stage, ChooseLayout()
 * builds it, and from then on the manager takes its places and spots from the stage's line.
 */
#pragma once
#include "modes/bomb/dancers/bomb_stage.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

// What the managers of both styles do alike: the bomb's stage says where everybody stands.
template <class Manager, class Dancer>
class BombDancers : public Manager {
public:
    void OnCreate() override {
        Manager::OnCreate();
        m_stage = this->Object().template Add<BombStage>();
    }

protected:
    virtual BombStage::Moves Moves() const = 0;
    void ChooseLayout() override {
        // Must come first: Line() has no stands until Build() has made them.
        m_stage->Build(*this, Moves());
        this->m_CharPos = m_stage->Line().All();
        this->DummyCount = int(this->m_User.size());
    }
    int SpotOf(const UserInfo& user, int) const override { return m_stage->Line().SpotOf(user, this->m_User); }
    CharCtrl_Ingame& AddController(SceneObject& avatar) override { return avatar.Add<Dancer>(); }
    // Both styles use the same animator, so its name isn't left to the managers.
    void InitController(CharCtrl_Ingame& controller) override { controller.Init("Dance_Bomb", this->m_Mode); }
    void MakeFootHold() override {}

    Ref<BombStage> m_stage;
};
