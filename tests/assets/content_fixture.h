#pragma once
#include <gmock/gmock-more-matchers.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <csignal>

#include "app/server.h"
#include "assets/bundle_loader.h"
#include "assets/content_writer.h"
#include "assets/my_asset_bundle_manager.h"
#include "assets/season_bg_manager.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/date_time.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "server/content/file_server.h"
#include "server/link/server_loop.h"
#include "support/temp_folder.h"

// A device, and a content server with a mirror. Start() is the client's start, as often as a test wants.
class ContentFixture : public testing::Test {
protected:
    using Need = ContentWriter::Need;

    ContentFixture() {
        Time::UseManualClock(DateTime(2024, 5, 1).Ticks());
        UseMirrors();
    }
    ~ContentFixture() override {
        Engine::Clear();
        Time::UseRealClock();
    }

    // As phones do: each attempt goes to the next server.
    static void UseMirrors() {
        Settings::SetString("Device.SystemDescription", "Android OS 13 / API-33");
        Settings::Save();
    }

    // Ends a client that is running as if it had been killed: nothing gets to finish.
    void Start() {
        Engine::Clear();
        Settings::Reload();
        SeasonBGManager::Reset();
        Scene::Create("EventHub").Add<EventHub>();
        Scene::Create("PlayerInfo").Add<PlayerInfo>();
        Server& server = Scene::Create("Server").Add<Server>();
        server.SetAssetURL(m_server.Url(), "");
        server.SetAssetURL({m_server.Url(), m_mirror.Url()}, {});
    }

    // The client at work, with the lists as they are on the server now.
    void StartGame() {
        m_writer.AddPack("binarytable.abpack", BundleWriter("binarytable.abpack").Finish(), 1, Need::Always);
        m_writer.Finish();
        Start();
        Scene::Create("AssetBundleManager").Add<MyAssetBundleManager>();
        Routine update = BundleLoader::Inst()->InitBundleLoader();
        Run([&] {
            BundleLoader::Inst()->ContinueDownload(true);
            return !update.IsRunning();
        });
    }

    // Frames until the condition holds.
    void Run(const std::function<bool()>& isDone) {
        for (int frames = 60 * 60; frames > 0 && !isDone(); --frames) Engine::Step(1.0 / 60);
        ASSERT_TRUE(isDone());
    }

    // Runs the client in a process of its own; true when it ended by itself and all was well. This process serves
    // it meanwhile, and a frame there lasts until its transfers have ended. It is killed as soon as `mustDie` holds.
    static bool InClient(const std::function<void()>& run, const std::function<bool()>& mustDie = {}) {
        const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
        int failures = result.total_part_count();
        std::fflush(nullptr);
        pid_t child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            ServerLoop::Abandon();
            run();
            std::fflush(nullptr);
            _exit(result.total_part_count() > failures);
        }
        int status = 0;
        auto killIfDue = [&] {
            if (mustDie && mustDie()) kill(child, SIGKILL);
        };
        while (waitpid(child, &status, WNOHANG) == 0) {
            killIfDue();
            if (!ServerLoop::Turn(0.001, killIfDue)) Time::Advance(0.01);
        }
        return WIFEXITED(status) && WEXITSTATUS(status) == 0;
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
    ContentWriter m_writer{m_served};
    FileServer m_server{m_served};
    FileServer m_mirror{m_served};
};
