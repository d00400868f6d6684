#pragma once
#include "modes/hit_time/hit_time_loops.h"

// What the loops of both styles do alike at the pool. The game ends with the song, or when nobody stands any more; what
// comes first counts, and is shown before the result.
template <class Loop>
class PoolLoop : public Loop {
public:
    void OnCreate() override;
    void EndGame() override;

protected:
    void BeginIntro();
    void EndIntro() override;
    void OnHitTime(float seconds) override;
    void ReportHitTime(float) override {}  // a melon that has burst was reported at once
    void StopHitTime();
    void OnPlayEnds() override;

private:
    void StopGame();  // nobody is left
    void OnEndGame(bool isGameOver);
    void OnReqHitTime(uint8_t isSuccess);
};

class PoolParty_ClassicManager : public PoolLoop<ClassicHitTimeLoop> {
    COMPONENT(PoolParty_ClassicManager)
public:
    void OnCreate() override;
    static std::span<const SpaceWindow> WindowsOfLevel(int level);  // how exact a space has to be in such a song

protected:
    double SecondsUntilShown() const override { return GameLoop::SecondsUntilShown(); }  // before the music
    Routine LeadIn() override;
    int HitTimeMissions() const override;
    void EndDanceTime() override;
    void OnEndMissed() override;
    void OnPlayEnds() override;
};

class PoolParty_BubbleManager : public PoolLoop<BubbleHitTimeLoop> {
    COMPONENT(PoolParty_BubbleManager)
public:
    void StartBubbleMode() override;

protected:
    void OnDanceTime(bool isDanceTime) override;
};
