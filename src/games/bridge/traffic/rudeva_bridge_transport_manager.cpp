/*
 * Keeps a pool of vehicles for each kind and drives them through a round. OnStart fills the pools;
 * then a round needs SettingRoundTransport, which draws a plan from Random, and RoundStart, which
 * runs one launch routine per convoy. EndTransport counts arrivals until the plan's number is
 * reached and callbackComplete fires; Reset breaks off without it. Random must be seeded alike on
 * all clients and advanced by the same calls, or their plans differ.
 */
#include "games/bridge/traffic/rudeva_bridge_transport_manager.h"

#include "games/bridge/traffic/vehicles.h"
#include "platform/physics/waypoint_path.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/root.h"

REFLECT(RudevaBridge_TransportManager, Component,
        FIELDS(colorCount, pathCarLeft1, pathCarLeft2, pathCarRight1, pathCarRight2, pathSubwayLeft, pathSubwayRight,
               pathBoatDown, pathBoatUp, pathHelicopterTopRight, pathHelicopterBottomLeft, pathHelicopterTopLeft,
               pathHelicopterBottomRight, transports_Car, transports_Subway, transports_Boat, transports_Helicopter,
               transportInfo_Car, transportInfo_Subway, transportInfo_Boat, transportInfo_Helicopter))

// ---- The vehicles

void RudevaBridge_TransportManager::OnStart() {
    Root::UpdateAll();  // the ways are measured in the world
    AddKind(transportInfo_Car, transports_Car,
            {{pathCarLeft2, 1}, {pathCarRight2, 1}, {pathCarLeft1, 1.3f}, {pathCarRight1, 1.3f}});
    AddKind(transportInfo_Subway, transports_Subway, {{pathSubwayLeft, 1}, {pathSubwayRight, 1}});
    AddKind(transportInfo_Boat, transports_Boat, {{pathBoatDown, 1}, {pathBoatUp, 1}});
    AddKind(transportInfo_Helicopter, transports_Helicopter,
            {{pathHelicopterTopRight, 1},
             {pathHelicopterBottomLeft, 1},
             {pathHelicopterTopLeft, 1},
             {pathHelicopterBottomRight, 1}});
    // The planner shuffles this list, so its order is part of the plan. Stable, so that kinds of
    // equal ratio stay in the order in which they were added.
    std::ranges::stable_sort(m_kinds, std::ranges::greater(), [](const Kind& kind) { return kind.info.generateRatio; });
}

// The stage's own vehicle is the first of the pool and the pattern for the rest: a full count of
// 50 makes 49 copies. A refused kind is missing from the plans too.
void RudevaBridge_TransportManager::AddKind(const TransportInfo& info, Ref<RudevaBridge_Transport> first,
                                            std::vector<Way> ways) {
    if (info.type == TransportType::None) return Log::Error("ObjectMemoryFull Object Type None");
    if (info.objectFullCount == 0) return Log::Error("ObjectMemoryFull Count 0");
    for (const Way& way : ways) way.path->Refresh();
    first->Initialize(this);
    Kind& kind = m_kinds.emplace_back(Kind{info, std::move(ways), {first}});
    while (kind.vehicles.size() < info.objectFullCount) AddVehicle(kind);
}

void RudevaBridge_TransportManager::AddVehicle(Kind& kind) {
    const SceneObject& first = kind.vehicles[0]->Object();
    kind.vehicles.push_back(Scene::Copy(first, first.Parent()).Get<RudevaBridge_Transport>());
    kind.vehicles.back()->Initialize(this);
}

RudevaBridge_TransportManager::Kind* RudevaBridge_TransportManager::Find(TransportType type) {
    auto found = std::ranges::find(m_kinds, type, [](const Kind& kind) { return kind.info.type; });
    return found == m_kinds.end() ? nullptr : &*found;
}

// Takes the first vehicle that isn't running, or enlarges the pool for good when all are busy. The
// type must be in m_kinds; a plan's types are, since Rules lists only those.
Ref<RudevaBridge_Transport> RudevaBridge_TransportManager::GetResourceFullTransport(TransportType type) {
    Kind& kind = *Find(type);
    auto idle = std::ranges::find_if(kind.vehicles, [](const auto& vehicle) { return !vehicle->IsRunning(); });
    if (idle != kind.vehicles.end()) return *idle;
    AddVehicle(kind);
    return kind.vehicles.back();
}

// ---- A round

TrafficRules RudevaBridge_TransportManager::Rules() const {
    TrafficRules rules{.colorCount = colorCount};
    float scale = RudevaBridge_Transport::ScaleOf(Object());
    for (const Kind& kind : m_kinds) {
        const RudevaBridge_Transport& vehicle = *kind.vehicles[0];
        TrafficRules::Kind& rule = rules.kinds.emplace_back();
        rule = {kind.info.type, kind.info.generateRatio, vehicle.speed, vehicle.generateIntervalTime(),
                vehicle.Length()};
        // The plan names a way by its index, so this list must keep the order of kind.ways.
        for (const Way& way : kind.ways) rule.ways.push_back({way.path->Length() / scale, way.speed});
    }
    return rules;
}

QuestionInfo RudevaBridge_TransportManager::SettingRoundTransport(TrafficOrder order) {
    endTransportCount = 0;
    m_plan = PlanTraffic(order, Rules(), Random);
    m_speed = order.speed;
    if (Kind* asked = Find(m_plan.question.type))
        m_plan.question.objSpriteName = asked->vehicles[0]->BodyOf(m_plan.question.color);
    return m_plan.question;
}

void RudevaBridge_TransportManager::RoundStart() {
    isRun = true;
    // No arrival would ever end an empty round, so it completes here, still inside RoundStart.
    if (m_plan.vehicles == 0) return EndRound();
    for (const TrafficPlan::Convoy& convoy : m_plan.convoys) LaunchConvoy(convoy);
}

// Takes the convoy by value, as the routine outlives the call while EndRound and Reset clear
// m_plan. It waits for one launch after another and so needs their show times in ascending order.
Routine RudevaBridge_TransportManager::LaunchConvoy(TrafficPlan::Convoy convoy) {
    double start = Time::SinceStart();
    auto late = [start](float showTime) { return float(Time::SinceStart() - start) - showTime; };
    for (const ::Launch& launch : convoy.launches) {
        co_await Until([late, time = launch.showTime] { return late(time) >= 0; });
        Ref<RudevaBridge_Transport> vehicle = GetResourceFullTransport(convoy.type);
        for (int car = 0; car < launch.cars; ++car) vehicle->SetColor(launch.color);
        vehicle->SetAddSpeed(m_speed);
        const Way& way = Find(convoy.type)->ways[size_t(launch.way)];
        vehicle->MoveStart(way.path, way.speed, late(launch.showTime));
    }
}

void RudevaBridge_TransportManager::EndTransport() {
    // Each car counts, so a train of four needs four calls. With m_plan cleared any count would be
    // enough; isRun then keeps the callback from firing again.
    if (++endTransportCount >= m_plan.vehicles && isRun) EndRound();
}

void RudevaBridge_TransportManager::EndRound() {
    isRun = false;
    // Cleared before the callback, which may thus set up the next round without losing its plan.
    m_plan = {};
    callbackComplete();
}

void RudevaBridge_TransportManager::Reset() {
    // isRun falls first, so an EndTransport during the vehicles' Reset can't complete the round.
    // Outside a round nothing happens, and a plan not yet started stays.
    if (!std::exchange(isRun, false)) return;
    StopRoutines();
    for (Kind& kind : m_kinds)
        for (Ref<RudevaBridge_Transport> vehicle : kind.vehicles)
            if (vehicle->IsRunning()) vehicle->Reset();
    m_plan = {};
}
