/*
 * Stands between a style's manager and its final class and answers the manager's hooks through one
 * PairStage. OnCreate adds that stage; ChooseLayout has to follow before spots, footholds or poses
 * are asked for, since building the stage gives the users the position and side these read.
 */
#pragma once
#include "avatar/model/user_info.h"
#include "modes/show/dancers/char_ctrl_smtb.h"
#include "modes/show/dancers/pair_stage.h"

// What the managers of both styles do alike: the pairs' stage says where everybody stands.
template <class Manager, class Dancer>
class PairDancers : public Manager {
public:
    void OnCreate() override {
        Manager::OnCreate();
        m_stage = this->Object().template Add<PairStage>();
    }

    void FootHoldActive(bool isActive) override { m_stage->ShowFootHolds(isActive); }
    using Manager::PlayAni;
    // This override alone would hide the other overloads of PlayAni, which the using line above
    // keeps visible.
    void PlayAni(const std::string& name, bool isTrigger, TEAM team) override { m_stage->Pose(name, isTrigger, team); }

protected:
    void ChooseLayout() override {
        m_stage->Build(*this);
        // The base is a template parameter, so its members are found only through this.
        this->m_CharPos = m_stage->Places();
        this->DummyCount = int(this->m_User.size());
    }
    int SpotOf(const UserInfo& user, int) const override { return user.m_positionNumber; }
    CharCtrl_Ingame& AddController(SceneObject& avatar) override { return avatar.Add<Dancer>(); }
    void MakeFootHold() override { m_stage->LayFootHolds(); }
    void OnUserLeaves(const UserInfo& user) override { m_stage->OnUserLeaves(user); }
    void LoadPoses(bool isBubble) {
        this->InitSpotlight(isBubble);
        for (const Ref<CharCtrl_Ingame>& dancer : this->Dancers())
            dancer->LoadGenericAnimation(this->m_Mode, dancer->m_userInfo->m_isLeft, false);
    }

    Ref<PairStage> m_stage;
};
