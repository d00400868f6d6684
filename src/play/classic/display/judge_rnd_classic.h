#pragma once
#include "play/classic/pattern_manager_classic.h"
#include "play/judge_types.h"
#include "play/loop/hideaway.h"

class JudgeEffect_Classic;
class Sprite;
enum class MISSION_TEAM_JUDGE : int;
enum class TEAM : int;

// The mark over each place of the bar, and the grade of each mission.
class JudgeRnd_Classic : public Component {
    COMPONENT(JudgeRnd_Classic)
public:
    void OnCreate() override;
    void SkipMissionJudge(bool _isActive) { m_isSkipMissionJudge = _isActive; }  // for a mode that shows grades itself

private:
    bool IsSilent() const { return m_SkipMission || !IsActive(); }
    void BeatJudge(int _slot, SPACE_JUDGE _judge, bool _isHide);
    Routine Hide(Ref<Sprite> mark);
    void MissionJudge(MISSION_JUDGE _judge);
    void MissionTeamJudge(TEAM team, MISSION_TEAM_JUDGE _teamJudge, bool _playerJudge);
    void ShowGrade(size_t effect);
    void EndGrades();
    void EndMission();
    void SkipMission(bool _skipStart);
    void JudgeEnd();
    void HideKeynote(bool _hide) { m_hideaway.Hide(Object(), _hide); }
    void SetBPM(float _bpm, float) { m_BeatTerm = 60 / _bpm; }

    // The five grades, the best first; nothing; the own success and failure in a team's mission.
    std::vector<Ref<JudgeEffect_Classic>> m_JudgeEffect;
    std::array<Ref<Sprite>, CLASSIC_PLACES> m_BeatJudgeSprite;
    float m_BeatTerm = 0;
    bool m_isSkipMissionJudge = false;
    bool m_SkipMission = false;
    Hideaway m_hideaway;
};
