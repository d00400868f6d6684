#pragma once
#include "modes/meeting/meeting_turns.h"
#include "platform/scene/scene_object.h"

class CharCtrl_Meeting;
class CharManager_Ingame;
enum class MISSION_JUDGE : int;

// Where the couples stand, who proposes to whom there, and who of them is to be seen. The managers of both styles have
// one.
class MeetingStage : public Component {
    COMPONENT(MeetingStage)
public:
    void OnCreate() override;
    static Ref<MeetingStage> Find();

    void Build(CharManager_Ingame& dancers);
    const std::vector<Ref<SceneObject>>& Places() const { return m_places; }  // by the stands' numbers
    void SetFailDances(std::vector<int> numbers) { m_failNum = std::move(numbers); }
    void SetMission(uint32_t mission) { m_mission = mission; }  // the one that is being danced

    void MoveOn(int moves);  // the men have made so many; they walk
    bool MovingChar() const;

    // What a mission has brought somebody. Old news change nobody's pose.
    void Judge(uint32_t mission, int slot, MISSION_JUDGE judge) { Judge(mission, slot, judge, true); }

    // The best man and the best woman have the stage for themselves, until the light goes.
    void LightTheBest();

private:
    void RecvMeetingInitComplete();
    void RecvPartnerScore(uint32_t targetUID, uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge);
    void Judge(uint32_t mission, int slot, MISSION_JUDGE judge, bool isSender);
    void DrawCharacter(bool isAll);
    void ScoreUpdate();
    void BringBest();
    void BringBack();
    std::vector<Ref<CharCtrl_Meeting>> All() const;

    Ref<CharManager_Ingame> m_dancers;
    std::vector<Ref<SceneObject>> m_places, m_showPlaces;
    std::vector<int> m_failNum, m_best;
    size_t m_failIndex = 0;
    uint32_t m_mission = 0;
    int m_moves = 0;
    std::vector<Routine> m_walks;
};
