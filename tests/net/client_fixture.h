#pragma once
#include <gtest/gtest.h>

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "support/temp_folder.h"

// Writes down what it is told. Its handlers end with it.
struct Hearer : Entity {
    std::vector<std::string> heard;

    void Plain() { heard.push_back("plain"); }
    void Flag(bool value) { heard.push_back(value ? "true" : "false"); }
    void Number(int value) { heard.push_back(std::to_string(value)); }
    int Count(const std::string& what) const { return int(std::ranges::count(heard, what)); }
};

// The client's managers, as the log-in scene makes them, on a clock that only frames move.
class ClientTest : public testing::Test {
protected:
    ClientTest() {
        Engine::Clear();
        Engine::SetDrawing(false);  // there is no window
        Time::UseManualClock(638'000'000'000'000'000);
        Scene::Create("EventHub").Add<EventHub>();
        Scene::Create("PlayerInfo").Add<PlayerInfo>();
        Scene::Create("Server").Add<Server>();
        manager = Scene::Create("NetworkManager").Add<NetworkManager>();
        // Some failures lead back to the logo, which would end them all.
        Scene::Define("Logo", [] {});
        for (Ref<SceneObject> root : Scene::Roots()) Scene::KeepOnLoad(*root);
    }
    ~ClientTest() override {
        Engine::Clear();
        Engine::SetDrawing(true);
        Time::UseRealClock();
    }

    // Frames go by until the condition holds, for at most so many seconds.
    static bool PumpUntil(const std::function<bool()>& condition, double seconds = 30) {
        for (int frames = int(seconds * 60); frames > 0 && !condition(); --frames) Pump(1);
        return condition();
    }
    static void Pump(int frames) {
        for (int i = 0; i < frames; ++i) Engine::Step(1.0 / 60);
    }
    bool Connect(const std::string& address, int port) {
        manager->SetIPAdress(address, port);
        manager->Connect();
        return PumpUntil([this] { return manager->IsConnected(); });
    }

    TempFolder folder;
    Ref<NetworkManager> manager;
};
