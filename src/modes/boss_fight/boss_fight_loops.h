#pragma once
#include "modes/hit_time/hit_time_loops.h"

class DefeatMonster_UIManager;

// What the loops of both styles do alike in a boss fight. The screen decides how it has ended.
template <class Loop>
class BossFightLoop : public Loop {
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
};

// A hit time begins when the mission before it has been judged: a rage may end with that.
class DefeatMonster_BubbleManager : public BossFightLoop<BubbleHitTimeLoop> {
    COMPONENT(DefeatMonster_BubbleManager)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void EndGame() override;

protected:
    void OnDanceTime(bool isDanceTime) override { m_awaitsHitTime = isDanceTime; }
    void StopIngame() override;

private:
    void OnDamagedMonster(int slot, uint32_t damage);
    bool m_awaitsHitTime = false;
};
