#pragma once
#include "modes/dj_types.h"
#include "modes/djs/show/npc_mode_main_manager.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/bubble_manager_ts.h"
#include "modes/team/ingame_manager_classic_ts.h"
#include "platform/scene/scene.h"

// What the loops of both styles do alike around a show.
template <class Loop>
class DjLoop : public Loop {
protected:
    bool IsShow() const { return IsDjShow(this->m_Mode); }

    // At the latest now: a pause may have swallowed the cards' time.
    void BeforeMusic() override {
        Loop::BeforeMusic();
        if (IsShow()) NPCMode_MainManager::Ins()->EndIntro();
    }

    Routine ShowEnding() {
        return NPCMode_MainManager::Ins()->StartEnding(Scene::FindFirst<ScoreManager_Classic_TS>()->m_WinnerTeam);
    }
};

class InGameManager_Classic_TSNPC : public DjLoop<InGameManager_Classic_TS> {
    COMPONENT(InGameManager_Classic_TSNPC)
protected:
    Routine LeadIn() override;
    void StartCamera() override;
    Routine Ceremony() override;

private:
    bool m_isFilming = false;
};

// Reports every note, whatever its grade.
class BubbleManager_TS_NPC : public DjLoop<BubbleManager_TS> {
    COMPONENT(BubbleManager_TS_NPC)
public:
    void OnCreate() override;
    void StartBubbleMode() override;

protected:
    void StartMission(uint32_t mission) override;
    Routine Ceremony() override;
    void FillResult(GameResult& screen) override;

private:
    void SendCrazyNPC(eInGameJudgeType judge);

    uint32_t m_CurrentInMissionCount = 0;  // notes that were judged in this mission
};
