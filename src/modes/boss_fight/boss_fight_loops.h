#pragma once
#include "modes/hit_time/hit_time_loops.h"

class DefeatMonster_UIManager;

// What the loops of both styles do alike in a boss fight. The screen decides how it has ended.
template <class Loop>
class BossFightLoop : public Loop {
public:
    void EndGame() override;

protected:
    Routine BeforePing() override;
    Routine OnStartTimeKnown() override;
    void OnMusicStarts() override;
    void EndIntro() override;
    void OnHitTime(float seconds) override;
    void OnPlayEnds() override;
    virtual void StopIngame() = 0;  // the fight is decided, and shown for a while

    Ref<DefeatMonster_UIManager> m_screen;

private:
    void Decided();
};

class DefeatMonster_ClassicManager : public BossFightLoop<ClassicHitTimeLoop> {
    COMPONENT(DefeatMonster_ClassicManager)
protected:
    void StopIngame() override;
    void RemoveIngameUI() override;
};

// A hit time begins when the board has ranked the mission before it: a rage may end with that.
class DefeatMonster_BubbleManager : public BossFightLoop<BubbleHitTimeLoop> {
    COMPONENT(DefeatMonster_BubbleManager)
public:
    void StartHitTime();  // once in each dance time

protected:
    void OnDanceTime(bool isDanceTime) override { m_awaitsHitTime = isDanceTime; }
    void WaitForRecvScore(float duration) override { BubbleManager::WaitForRecvScore(duration); }
    void StopIngame() override;

private:
    bool m_awaitsHitTime = false;
};
