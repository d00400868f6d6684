/*
 * Drives vehicles along waypoint paths: a controller moves one body each frame, and the vehicle
 * that owns it holds speed, colours and the run's state. Initialize links the two; for each run
 * SetColor comes before MoveStart, and an arrival travels back from the controller to the vehicle
 * and on to the manager. A train adds controllers of its own for the cars behind the first and
 * counts its arrivals. Reset hides the bodies and makes the vehicle ready for another run.
 */
#include "games/bridge/traffic/vehicles.h"

#include "games/bridge/traffic/rudeva_bridge_transport_manager.h"
#include "platform/physics/waypoint_path.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(RudevaBridge_TransportController, Component, FIELDS(spBody, transportSize))
REFLECT(RudevaBridge_Transport, Component, FIELDS(speed, colorBodyNames, generateInterval))
REFLECT(RudevaBridge_Subway, RudevaBridge_Transport, FIELDS(maxSubwayCount, subwayInterval))

// ---- One body

void RudevaBridge_TransportController::SetBody(const std::string& spriteName) {
    spBody->SetSpriteName(spriteName);
}

float RudevaBridge_TransportController::generateTime() const {
    return transportSize * RudevaBridge_Transport::standardScale;
}

void RudevaBridge_TransportController::MoveStart(Ref<WaypointPath> way, float start) {
    targetWay = way;
    isRun = true;
    // The start is given in interface units and is scaled to the path's, as each frame's step is
    // in OnFrame.
    currentDist = RudevaBridge_Transport::ScaleOf(Object()) * start;
}

void RudevaBridge_TransportController::OnFrame() {
    if (!isRun || !transport) return;
    currentDist += transport->CurrentSpeed * Time::Delta() * RudevaBridge_Transport::ScaleOf(Object());
    // A car with a negative start keeps counting up but stays out of sight until it reaches the
    // path.
    if (currentDist < 0) return;
    WaypointPath::RoutePoint point = targetWay->At(currentDist);
    // A direction of (0, 1) gives 0 degrees, and (1, 0) gives -90, a quarter turn clockwise.
    float turn = glm::degrees(std::atan2(-point.direction.x, point.direction.y));  // its front is up
    Object().SetPosition(point.position);
    Object().SetLocalEuler({0, 0, turn});
    if (currentDist >= targetWay->Length() / 2) MoveEnd();
}

void RudevaBridge_TransportController::MoveEnd() {
    transport->MoveEnd();
    // A train resets all its cars only at the last arrival, so each car has to take itself off the
    // path here.
    Reset();
}

void RudevaBridge_TransportController::Reset() {
    constexpr glm::vec3 OUT_OF_SIGHT{-9999, 0, 0};
    Object().SetPosition(OUT_OF_SIGHT);
    isRun = false;
}

// ---- A vehicle

void RudevaBridge_Transport::Initialize(Ref<RudevaBridge_TransportManager> owner) {
    manager = owner;
    controller = Object().Get<RudevaBridge_TransportController>();
    controller->SetOwner(this);
    Reset();
}

void RudevaBridge_Transport::Reset() {
    // SetAddSpeed multiplies, so without this the factors of successive runs would pile up.
    CurrentSpeed = speed;
    isRun = false;
    controller->Reset();
}

const std::string& RudevaBridge_Transport::BodyOf(int colorIndex) const {
    // Static, because the function returns a reference that has to outlive the call.
    static const std::string NONE;
    return colorIndex >= 1 && colorIndex <= int(colorBodyNames.size()) ? colorBodyNames[size_t(colorIndex - 1)] : NONE;
}

void RudevaBridge_Transport::SetColor(int colorIndex) {
    if (!BodyOf(colorIndex).empty()) controller->SetBody(BodyOf(colorIndex));
}

void RudevaBridge_Transport::MoveStart(Ref<WaypointPath> way, float waySpeed, float start) {
    isRun = true;
    SetAddSpeed(waySpeed);
    controller->MoveStart(way, start);
}

void RudevaBridge_Transport::MoveEnd() {
    Reset();
    manager->EndTransport();
}

// ---- A train

void RudevaBridge_Subway::Initialize(Ref<RudevaBridge_TransportManager> owner) {
    RudevaBridge_Transport::Initialize(owner);
    while (controllers.size() < maxSubwayCount) AddCar();
}

void RudevaBridge_Subway::AddCar() {
    // The copy must not be a vehicle itself: the cars share this train as their owner.
    auto isBody = [](const Entity& part) { return !dynamic_cast<const RudevaBridge_Transport*>(&part); };
    SceneObject& car = Scene::CopyOnly(Object(), isBody);
    car.SetParent(Object().Parent(), false);
    controllers.push_back(car.Get<RudevaBridge_TransportController>());
    controllers.back()->SetOwner(this);
    controllers.back()->Reset();
}

void RudevaBridge_Subway::Reset() {
    RudevaBridge_Transport::Reset();
    currentRunCount = -1;
    for (Ref<RudevaBridge_TransportController> car : controllers) car->Reset();
}

void RudevaBridge_Subway::SetColor(int colorIndex) {
    // The count starts at -1, so the first call colours the front car. The third makes it 2 and
    // colours controllers[1].
    if (++currentRunCount == 0) return RudevaBridge_Transport::SetColor(colorIndex);
    if (size_t(currentRunCount) > controllers.size()) AddCar();
    if (!BodyOf(colorIndex).empty()) controllers[size_t(currentRunCount - 1)]->SetBody(BodyOf(colorIndex));
}

void RudevaBridge_Subway::MoveStart(Ref<WaypointPath> way, float waySpeed, float start) {
    RudevaBridge_Transport::MoveStart(way, waySpeed, start);
    endCount = 0;
    float step = Length() + subwayInterval * standardScale;
    // With the default sizes a step is (60 + 4) / 360, about 0.178, so the cars start at 0.178,
    // 0.356 and so on behind the front one.
    for (int i = 0; i < currentRunCount; ++i) controllers[size_t(i)]->MoveStart(way, start - float(i + 1) * step);
}

// The first cars wait out of sight for the last one.
void RudevaBridge_Subway::MoveEnd() {
    // With two cars behind the first, the third arrival makes 3 > 2 and ends the run.
    if (++endCount > currentRunCount) Reset();
    manager->EndTransport();
}
