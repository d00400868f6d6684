#pragma once
#include "app/scene_ctrl.h"
#include "assets/address_records.h"
#include "server/content/file_server.h"
#include "support/bench.h"

// The client as it is after the log-in, for tests of screens: the main scene, the managers that every screen uses, and
// a content server that has the templates of content/ and whatever a test adds. The player stands in the log-in scene,
// which is built by a QuietSceneCtrl.
//
//     GameBench world;
//     UIManager::Inst()->Popup_OK("Done");
//     world.bench.Touch("Popup_Ok/Close");
class GameBench {
public:
    struct Options {
        std::map<std::string, std::string> templates;  // by the name in the UI table, also in place of one of content/
        std::map<std::string, Color> pictures;         // plain ones, see Picture
        std::map<std::string, float> sounds;           // tones of so many seconds, at addresses like the pictures'
    };
    GameBench() : GameBench(Options()) {}
    explicit GameBench(const Options& options);
    ~GameBench();

    Bench bench;
    std::shared_ptr<ABInfo> Picture(const std::string& name) const;  // a served one's address
    // Waits for a screen that is on its way.
    bool WaitFor(UITYPE type);

    static void Forget();

    std::string m_served = bench.Folder().File("served");
    FileServer server{m_served};
};

// Builds nothing, and is done when a test says so.
class QuietSceneCtrl : public SceneCtrl {
    COMPONENT(QuietSceneCtrl)
public:
    static inline bool IsHeld = false;  // stays unfinished while it is set

protected:
    Routine SceneProgress() override;
};
