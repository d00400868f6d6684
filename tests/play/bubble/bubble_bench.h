#pragma once
#include "charts/chart_file.h"
#include "play/bubble/bubble_manager.h"
#include "support/loop_bench.h"

// The loop without a room: what it would tell the server and the stage is written down.
class WatchedBubbleLoop : public BubbleManager {
    COMPONENT(WatchedBubbleLoop)
public:
    using BubbleManager::m_rules;
    using BubbleManager::Tally;

    std::vector<MissionReport> reports;
    std::vector<float> reportTimes, danceTimes, lightsOn;
    std::map<uint32_t, MissionRole> roles;
    std::vector<uint32_t> watched;
    int endRequests = 0, intros = 0, lastBeats = 0;

protected:
    void ReportMission(const MissionReport& report) override;
    void SendEndRequest() override { ++endRequests; }
    void WaitForRecvScore(float duration) override { danceTimes.push_back(duration); }
    void OffSpotlight() override { lightsOn.push_back(CurrentTime()); }
    void EndIntro() override { ++intros; }
    void EndLastBeat() override { ++lastBeats; }
    MissionRole RoleIn(uint32_t mission) override { return roles[mission]; }
    void OnMissionWatched(uint32_t mission) override { watched.push_back(mission); }
};

// A Bubble song of 58 s without avatars. The charts of the tests have 120 BPM: four steps a second, and count-downs of
// 2 s.
class BubbleBench : public LoopBench {
public:
    using Notes = std::vector<ChartFile::Note>;
    explicit BubbleBench(Bench::Options screen = {});

    WatchedBubbleLoop& Start(const Notes& notes) { return Start(ChartFile{.notes = notes}.Bytes()); }
    WatchedBubbleLoop& Start(const std::vector<uint8_t>& chart);  // its lead-in has begun

    void StepTo(double time);  // so that the next frame is the first at or after it
    glm::vec2 Pixel(glm::vec2 place);
    void TapAt(double time, glm::vec2 place);
    std::vector<std::string> Shown(std::string_view prefix);  // the sprites that can be seen, sorted

    Ref<WatchedBubbleLoop> loop;
};

inline ChartFile::Note SingleAt(double time, glm::vec2 place, int mission = 0) {
    return {ChartFile::SINGLE, int(time * 4), place, mission};
}
inline ChartFile::Note LongAt(double time, glm::vec2 place, glm::vec2 way, int ticks, int mission = 0) {
    return {ChartFile::LONG, int(time * 4), place, mission, ticks, 0, way};
}
inline ChartFile::Note ChainAt(double time, glm::vec2 place, int taps, int mission = 0) {
    return {ChartFile::CHAIN, int(time * 4), place, mission, taps, taps};
}
inline ChartFile::Note WithShow(ChartFile::Note note) {
    note.isShow = true;
    return note;
}
