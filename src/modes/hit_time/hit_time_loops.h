#pragma once
#include "modes/hit_time/hit_time_channel.h"
#include "play/bubble/bubble_manager.h"
#include "play/classic/ingame_manager_classic.h"
#include "play/net/net_scenario_ingame.h"

// A song whose dance times are hit times: all tap, and nobody dances. What shows it is the mode's, and calls
// EndHitTime.
template <class Loop>
class HitTimeLoop : public Loop {
public:
    bool IsHitTime() const { return m_isHitTime; }
    // `rate`: how much of the gauge the player has filled, 0 to 1.
    void EndHitTime(float rate) {
        if (!std::exchange(m_isHitTime, false)) return;
        LetNotesBeTouched(true);
        if (!this->m_EndGame) ReportHitTime(rate);
    }

protected:
    virtual void OnHitTime(float seconds) = 0;  // it has begun
    virtual void OnNoHitTime() {}               // it was over before it could begin
    virtual void ReportHitTime(float rate) {
        if (this->m_Net) this->m_Net->template Channel<HitTimeChannel>().ReqHitTime(rate);
    }
    virtual void LetNotesBeTouched(bool canBe) = 0;

    // One of no length doesn't begin, and a running one goes on.
    void BeginHitTime(float seconds) {
        if (this->m_EndGame || m_isHitTime) return;
        if (seconds <= 0) return OnNoHitTime();
        m_isHitTime = true;
        LetNotesBeTouched(false);
        OnHitTime(seconds);
    }

private:
    bool m_isHitTime = false;
};

// One in the middle of the song, for the length of a mission or more.
class ClassicHitTimeLoop : public HitTimeLoop<InGameManager_Classic> {
    COMPONENT(ClassicHitTimeLoop)
protected:
    void OnMusicStarts() override;
    MissionRole RoleIn(uint32_t mission) override;
    // Also when a pause has swallowed it: all players must count their missions alike.
    bool AllowsDanceTime() override { return ChartedLength() > 0; }
    void DanceTime() override { BeginHitTime(HitTimeLength()); }
    void EndDanceTime() override;
    void FeverMode(bool) override {}
    void LetNotesBeTouched(bool canBe) override;
    virtual float HitTimeLength() const;  // seconds from now, which is the beginning of its first mission
    virtual int HitTimeMissions() const { return 1; }

private:
    float ChartedLength() const;
};

// One for each of the chart's dance times.
class BubbleHitTimeLoop : public HitTimeLoop<BubbleManager> {
    COMPONENT(BubbleHitTimeLoop)
protected:
    void OnDanceTime(bool isDanceTime) override;
    void WaitForRecvScore(float) override {}  // there is no leader to be lit
    void LetNotesBeTouched(bool canBe) override;
};
