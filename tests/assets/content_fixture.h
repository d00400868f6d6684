#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/server.h"
#include "assets/bundle_loader.h"
#include "assets/content_writer.h"
#include "avatar/player_info.h"
#include "events/event_hub.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "support/file_server.h"
#include "support/temp_folder.h"

// A device, and a content server with a mirror. Start() is the client's start, as often as a test wants.
class ContentFixture : public testing::Test {
protected:
    ContentFixture() { UseMirrors(); }
    ~ContentFixture() override { Engine::Clear(); }

    // As phones do: each attempt goes to the next server.
    static void UseMirrors() {
        Settings::SetString("Device.SystemDescription", "Android OS 13 / API-33");
        Settings::Save();
    }

    // Ends a client that is running as if it had been killed: nothing gets to finish.
    void Start() {
        Engine::Clear();
        Settings::Reload();
        Scene::Create("EventHub").Add<EventHub>();
        Scene::Create("PlayerInfo").Add<PlayerInfo>();
        Server& server = Scene::Create("Server").Add<Server>();
        server.SetAssetURL(m_server.Url(), "");
        server.SetAssetURL({m_server.Url(), m_mirror.Url()}, {});
    }

    // Frames until the condition holds.
    void Run(const std::function<bool()>& isDone) {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isDone() && std::chrono::steady_clock::now() < end) Engine::Step();
        ASSERT_TRUE(isDone());
    }

    static std::vector<uint8_t> TextBundle(const std::string& name, const std::string& text) {
        BundleWriter writer(name + ".abpack");
        writer.Add("text", name, text);
        return writer.Finish();
    }

    // Requests at both servers whose path contains this.
    int Requests(std::string_view part) const {
        int count = 0;
        for (const FileServer* server : {&m_server, &m_mirror})
            for (const std::string& request : server->Requests()) count += request.find(part) != request.npos;
        return count;
    }

    TempFolder m_data;
    std::string m_served = m_data.File("served");
    FileServer m_server{m_served};
    FileServer m_mirror{m_served};
};
