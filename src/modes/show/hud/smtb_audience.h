#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
class TweenPosition;
enum class TEAM : int;

// The crowd below the stage, and what it shouts: who has won the beats of a mission, and in the end the show.
class SMTB_Audience : public Component {
    COMPONENT(SMTB_Audience)
public:
    void OnStart() override;

    void SetPlayTime(float time);
    void SetMaxTime(float time) { m_MaxTime = time; }
    void Audience(bool isActive, const std::string& name);
    void PlayOutro(TEAM team);

private:
    void Play(TEAM team, int beat);
    void Win(TEAM team, int beat);
    void Draw(int beat);
    void Hide();
    void SetBouncePosition();
    void SetUpDownPosition();

    Ref<TweenPosition> m_AudienceTween, m_DrawTween, m_WinJudgeTween, m_WinnerTeamTween;
    Ref<Sprite> m_AudienceSprite, m_WinJudgeSprite, m_WinnerTeamSprite;
    Ref<Label> m_DrawAddBeat, m_WinAddBeat;
    float m_MaxTime = 0;  // that a judgement stays
    float m_Duration = 0;
    bool m_isDraw = false;
    bool m_playOutro = false;
};
