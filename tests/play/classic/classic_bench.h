#pragma once
#include "play/classic/ingame_manager_classic.h"
#include "support/loop_bench.h"

// The loop without a room: what it would tell the server is written down.
class WatchedLoop : public InGameManager_Classic {
    COMPONENT(WatchedLoop)
public:
    using InGameManager_Classic::DropMission;
    using InGameManager_Classic::m_Key;
    using InGameManager_Classic::m_rules;

    std::vector<MissionReport> reports;
    std::vector<uint32_t> danced;
    int endRequests = 0;

protected:
    Routine Load() override;
    void ReportMission(const MissionReport& report) override { reports.push_back(report); }
    void Dance(uint32_t mission) override { danced.push_back(mission); }
    void SendEndRequest() override;
};

// The sample world with an interface and sound, and no servers. Its song has 120 BPM and lasts 58 s; its missions begin
// at 4 s and then every 8 s.
class ClassicBench : public LoopBench {
public:
    using Slots = std::vector<int>;  // four or eight entries of the mission table

    explicit ClassicBench(Bench::Options screen = {});

    void SetChart(const std::vector<Slots>& missions);
    WatchedLoop& Create();                                   // with its screens; it waits for the start time
    void NameStart(double secondsAhead);                     // as the server does
    WatchedLoop& Start(const std::vector<Slots>& missions);  // all of these, until the music begins

    void StepTo(double playLength);
    void Press(INGAMECTRL_CLASSIC button);
    void PressRightKey(const KeyPattern_Classic& pattern, int key);
    std::string SpriteOf(std::string_view path);  // empty while it can't be seen

    Ref<WatchedLoop> loop;
};
