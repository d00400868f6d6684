#pragma once
#include "games/bridge/traffic/traffic_plan.h"
#include "platform/device/chance.h"
#include "platform/scene/callback.h"
#include "platform/scene/scene_object.h"

class RudevaBridge_Transport;
class WaypointPath;

// How many vehicles of a kind there are.
struct TransportInfo {
    TransportType type = TransportType::None;
    uint32_t generateRatio = 100;   // of a round's, in percent
    uint32_t objectFullCount = 50;  // that are made in advance
};
RECORD(TransportInfo, type, generateRatio, objectFullCount)

// The traffic of the bridge. It stands on the stage, which names the ways and one vehicle of each kind; a round's plan
// is made from the seed that all players share.
class RudevaBridge_TransportManager : public Component {
    COMPONENT(RudevaBridge_TransportManager)
public:
    void OnStart() override;

    void SetSeedValue(int seed) { Random = SubtractiveRandom(seed); }
    QuestionInfo SettingRoundTransport(TrafficOrder order);  // plans the round
    void RoundStart();                                       // and here it begins
    void EndTransport();                                     // one has arrived
    void Reset();                       // nothing drives any more, and callbackComplete stays silent
    Callback<void()> callbackComplete;  // all have arrived

    bool IsReady() const { return !m_kinds.empty(); }
    bool IsRunning() const { return isRun; }
    const TrafficPlan& Plan() const { return m_plan; }

private:
    struct Way {
        Ref<WaypointPath> path;
        float speed = 1;
    };
    struct Kind {
        TransportInfo info;
        std::vector<Way> ways;
        std::vector<Ref<RudevaBridge_Transport>> vehicles;
    };

    void AddKind(const TransportInfo& info, Ref<RudevaBridge_Transport> first, std::vector<Way> ways);
    void AddVehicle(Kind& kind);
    Kind* Find(TransportType type);
    Ref<RudevaBridge_Transport> GetResourceFullTransport(TransportType type);
    TrafficRules Rules() const;
    Routine LaunchConvoy(TrafficPlan::Convoy convoy);
    void EndRound();

    int colorCount = 7;
    Ref<WaypointPath> pathCarLeft1, pathCarLeft2, pathCarRight1, pathCarRight2, pathSubwayLeft, pathSubwayRight,
        pathBoatDown, pathBoatUp, pathHelicopterTopRight, pathHelicopterBottomLeft, pathHelicopterTopLeft,
        pathHelicopterBottomRight;
    Ref<RudevaBridge_Transport> transports_Car, transports_Subway, transports_Boat, transports_Helicopter;
    TransportInfo transportInfo_Car, transportInfo_Subway, transportInfo_Boat, transportInfo_Helicopter;

    SubtractiveRandom Random;
    std::vector<Kind> m_kinds;  // those with the greatest share first
    TrafficPlan m_plan;
    float m_speed = 1;  // of the round
    int endTransportCount = 0;
    bool isRun = false;
};
