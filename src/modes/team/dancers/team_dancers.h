#pragma once
#include "avatar/model/user_info.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "modes/team/dancers/team_stage.h"

// What the managers of both styles do alike: the teams' stage says where everybody stands.
template <class Manager, class Dancer>
class TeamDancers : public Manager {
public:
    void SetPosToSlot(int posNum, int slot) override { m_stage.LineUp(posNum, slot); }

protected:
    void ChooseLayout() override {
        m_stage.Build();
        this->m_CharPos = m_stage.Stands().All();
        this->DummyCount = (int(this->m_User.size()) + 1) / 2;
    }
    int SpotOf(const UserInfo& user, int) const override { return m_stage.Stands().SpotOf(user, this->m_User); }
    CharCtrl_Ingame& AddController(SceneObject& avatar) override { return avatar.Add<Dancer>(); }
    void InitController(CharCtrl_Ingame& controller) override {
        static_cast<CharCtrl_TS&>(controller).m_Team = controller.m_userInfo->m_Team;
        NotePlayersTeam(*controller.m_userInfo);
    }
    void MakeFootHold() override {}
    void OnOneLeft() override {}  // a team without players ends the game by itself

    TeamStage m_stage{*this};
};
