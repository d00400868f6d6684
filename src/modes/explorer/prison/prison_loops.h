#pragma once
#include "modes/hit_time/hit_time_loops.h"

class DateTime;
class ExplorerZodaRazo_MainManager;
class ZodaRazoChannel;

// What the loops of both styles do alike in a prison break: an escape is staged around the song, and says how it ends.
template <class Loop>
class PrisonLoop : public Loop {
public:
    void OnCreate() override;
    void OnDestroy() override;
    void EndGame() override;  // the music is over, and the outcome shows for a while
    void EndEarly() override;

protected:
    Routine BeforePing() override;
    // The intro begins with the agreed start, and so counts what the server is asked after.
    void Begin(double secondsToLocks);
    virtual void AskForLocks(ZodaRazoChannel& channel) = 0;
    void OnHitTime(float seconds) override;
    void ReportHitTime(float) override {}  // the screen says what has been done in it
    void ReportMission(const MissionReport& report) override;
    virtual uint32_t SecondsOfMission() const { return 0; }
    void EndLastBeat() override;
    virtual void StopPlaying() = 0;  // without the request to end
    Routine Ceremony() override;

    Ref<ExplorerZodaRazo_MainManager> m_mainMgr;

private:
    Routine AskForLocksAt(double playLength);
    void HitTimePlayed(uint8_t openLocks, uint8_t isExplosion);
    void GameOver(bool callByServer);
};

class ExplorerZodaRazo_ClassicManager : public PrisonLoop<ClassicHitTimeLoop> {
    COMPONENT(ExplorerZodaRazo_ClassicManager)
protected:
    Routine LeadIn() override;
    double SecondsUntilShown() const override { return GameLoop::SecondsUntilShown(); }
    void AskForLocks(ZodaRazoChannel& channel) override;
    MissionRole RoleIn(uint32_t mission) override;
    void FirstMissionStart() override { MissionStart(); }
    void MissionStart() override;
    float HitTimeLength() const override { return SECONDS_OF_HIT_TIME; }
    int HitTimeMissions() const override;
    void StopPlaying() override { Terminate(EndRequest::Later); }
    void OnEndMissed() override;

private:
    static constexpr float SECONDS_OF_HIT_TIME = 7;
};

class ExplorerZodaRazo_BubbleManager : public PrisonLoop<BubbleHitTimeLoop> {
    COMPONENT(ExplorerZodaRazo_BubbleManager)
public:
    void OnCreate() override;
    void StartBubbleMode() override;
    void EndGame() override;

protected:
    void AskForLocks(ZodaRazoChannel& channel) override;
    void OnMissionBegins(uint32_t mission, MissionRole role) override;
    void OnDanceTime(bool) override {}  // the hit time waits for the mission's judgement
    void WaitForRecvScore(float duration) override;
    uint32_t SecondsOfMission() const override;
    void StopPlaying() override;

private:
    using Bytes = const std::vector<uint8_t>&;
    void Judged(uint32_t, DateTime, uint8_t, uint8_t, const std::vector<uint32_t>& uids, Bytes states, Bytes grades,
                Bytes);
    Routine WaitForHitTime(float duration);

    Routine m_hitTimeWait;
    bool m_isJudged = false;  // what was played last
    uint8_t m_state = 0;      // the player's own
};
