#pragma once
#include "platform/scene/scene_object.h"

class RudevaBridge_Transport;
class RudevaBridge_TransportManager;
class Sprite;
class WaypointPath;

// Moves one vehicle, or one car of a train, along the first half of a closed path. While it is idle it lies far away.
class RudevaBridge_TransportController : public Component {
    COMPONENT(RudevaBridge_TransportController)
public:
    void OnCreate() override { Reset(); }
    void OnFrame() override;

    void SetOwner(Ref<RudevaBridge_Transport> owner) { transport = owner; }
    void SetBody(const std::string& spriteName);
    void MoveStart(Ref<WaypointPath> way, float start);  // so far along it; below 0 it sets out later
    void Reset();
    float generateTime() const;  // that its length takes at speed 1

private:
    void MoveEnd();

    Ref<Sprite> spBody;
    float transportSize = 60;  // its length
    Ref<RudevaBridge_Transport> transport;
    Ref<WaypointPath> targetWay;
    float currentDist = 0;
    bool isRun = false;
};

// A vehicle of the traffic. It is used again and again.
class RudevaBridge_Transport : public Component {
    COMPONENT(RudevaBridge_Transport)
public:
    static constexpr float standardScale = 0.002777777f;  // of the interface, on a screen of 1280 x 720

    // By how much the interface is larger than that where this object lies.
    static float ScaleOf(const SceneObject& object) { return object.WorldScale().x / standardScale; }

    virtual void Initialize(Ref<RudevaBridge_TransportManager> owner);
    virtual void Reset();
    virtual void SetColor(int colorIndex);  // of the coming run; from 1
    virtual void MoveStart(Ref<WaypointPath> way, float waySpeed, float start);
    virtual void MoveEnd();
    void SetAddSpeed(float factor) { CurrentSpeed *= factor; }

    bool IsRunning() const { return isRun; }
    float generateIntervalTime() const { return generateInterval * standardScale; }
    float Length() const { return controller->generateTime(); }
    const std::string& BodyOf(int colorIndex) const;  // empty for a colour that it has not
    float speed = 1;
    float CurrentSpeed = 1;

protected:
    std::vector<std::string> colorBodyNames;
    Ref<RudevaBridge_TransportManager> manager;
    float generateInterval = 30;  // the gap behind it
    Ref<RudevaBridge_TransportController> controller;
    bool isRun = false;
};

// A train: it gets a colour for each of its cars, and each of them arrives for itself.
class RudevaBridge_Subway : public RudevaBridge_Transport {
    COMPONENT(RudevaBridge_Subway)
public:
    void Initialize(Ref<RudevaBridge_TransportManager> owner) override;
    void Reset() override;
    void SetColor(int colorIndex) override;
    void MoveStart(Ref<WaypointPath> way, float waySpeed, float start) override;
    void MoveEnd() override;

private:
    void AddCar();

    uint32_t maxSubwayCount = 1;  // cars behind the first
    std::vector<Ref<RudevaBridge_TransportController>> controllers;
    float subwayInterval = 4;  // between two cars
    int endCount = 0;
    int currentRunCount = -1;  // cars behind the first that this run has
};
