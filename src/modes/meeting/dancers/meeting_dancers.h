/*
 * Lays the meeting's rules over the Classic and the Bubble manager with one template that derives
 * from the style's manager and overrides its hooks. OnCreate adds a MeetingStage to the manager's
 * own object, and ChooseLayout has it build the stands and copies them into the manager's fields.
 * The two classes below differ in how scores and missions reach that stage.
 */
#pragma once
#include "modes/meeting/dancers/char_ctrl_meeting.h"
#include "modes/meeting/dancers/meeting_stage.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/classic/char_manager_classic.h"

// What the managers of both styles do alike: the meeting's stage says where everybody stands.
template <class Manager>
class MeetingDancers : public Manager {
public:
    void OnCreate() override {
        Manager::OnCreate();
        m_stage = this->Object().template Add<MeetingStage>();
    }

protected:
    void ChooseLayout() override {
        // Build comes first, since it fills the list that Places returns.
        m_stage->Build(*this);
        m_stage->SetFailDances(this->m_FailNum);
        this->m_CharPos = m_stage->Places();
        this->DummyCount = int(this->m_User.size());
    }
    // The stage casts the controllers to CharCtrl_Meeting, so they have to be created as that type
    // here.
    CharCtrl_Ingame& AddController(SceneObject& avatar) override { return avatar.Add<CharCtrl_Meeting>(); }
    void MakeFootHold() override {}

    Ref<MeetingStage> m_stage;
};

class CharManager_MeetingClassic : public MeetingDancers<CharManager_Classic> {
    COMPONENT(CharManager_MeetingClassic)
protected:
    void Score(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
               uint32_t combo) override;
    void ChangeTop(int, int) override {}
};

class CharManager_MeetingBubble : public MeetingDancers<CharManager_Bubble> {
    COMPONENT(CharManager_MeetingBubble)
public:
    void SetCurrentMission(uint32_t missionNumber, bool isDanceMission) override;
    using CharManager_Bubble::Dance;
    void Dance() override { DanceInTurns(); }

protected:
    void InitController(CharCtrl_Ingame& controller) override;
    // Goes past the Bubble manager and straight to the common base.
    void LoadDance() override { CharManager_Ingame::LoadDance(); }
    void ShowHeadJudge(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
                       uint32_t combo) override;
};
