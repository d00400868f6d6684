#pragma once
#include "platform/scene/component.h"
#include "platform/ui/sprite.h"

// The plate under the gap. It shines for a moment whenever the gap has changed.
class SoloRank_Base : public Component {
    COMPONENT(SoloRank_Base)
public:
    void Setting(int gap);
    void SetTaget(bool isTopRecord);
    void SetTaget_ScoreGap();

private:
    Routine Effect();
    void EffectEnd();

    Ref<Sprite> m_Base, m_Effect, m_Taget;
    Routine m_routine;
};

// The gap in digits. The sign stands before the highest one, so the template's places lie 22 apart, and 9 more for each
// separator.
class SoloRank_Score : public Component {
    COMPONENT(SoloRank_Score)
public:
    void OnCreate() override;
    void SetScore(int gap);

private:
    void RecvIngameQuit();

    Ref<Sprite> Symbol;
    std::vector<Ref<Sprite>> m_ScoreNum, m_Comma;  // the lowest first
};

// By how much the player leads against a recorded opponent, or in a ranking match: the screen SOLO_RANK.
class SoloRank : public Component {
    COMPONENT(SoloRank)
public:
    static Ref<SoloRank> Find();  // none while it isn't loaded

    void OnStart() override;
    void SetScore(int gap);  // below 0 the player is behind
    void UIHide(bool isHide);

private:
    void SetTaget();

    Ref<SoloRank_Score> m_Score;
    Ref<SoloRank_Base> m_Base;
    Ref<Sprite> m_TagetBase;  // who the opponent is
};
