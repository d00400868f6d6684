#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "net/request/net_loading.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/ranking/regulars.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/fam_affairs.h"
#include "server/social/fam_office.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_ui.h"
#include "support/lobby_world.h"

using Local::Fam;
using Local::FamOffice;
using Local::Fams;

namespace {

constexpr uint32_t CHARTER = 1, HANDOVER = 23, NEW_NAME = 24;

// A player who leads the fam "Wrens", with some computer players in it.
class FamWorld : public LobbyWorld {
public:
    explicit FamWorld(int members = 3, std::function<void(FamWorld&)> prepare = {})
        : LobbyWorld({.prepare = [&](LobbyWorld& world) {
              auto& self = static_cast<FamWorld&>(world);
              Fam& fam = self.servers.Shared<Fams>().all.emplace_back(
                  Fam{.uid = 7, .name = "Wrens", .masterUid = self.Account().uid, .founded = self.servers.Now()});
              self.Office().Join(self.Account(), fam);
              for (int i = 0; i < members; ++i) self.Office().Join(self.Computer(i), fam);
              if (prepare) prepare(self);
          }}) {}

    FamOffice& Office() { return servers.Get<FamOffice>(); }
    GameAccount& Computer(int index) {
        return servers.Get<Local::ComputerPlayers>().Regular(index % 2 ? GameAccount::FEMALE : GameAccount::MALE,
                                                             size_t(index / 2));
    }
    Fam* Own() { return Office().FamOf(Account()); }
    void TouchAndWait(const std::string& what, double seconds = 0.5) {
        Touch(what);
        bench.StepSeconds(seconds);
    }
    void OpenWindow() {
        TouchAndWait("FamButton", 2);
        EXPECT_TRUE(Fam_UI::Opened());
    }
    std::string Text(const std::string& label) { return bench.Get<Label>("FAM_WINDOW/Slide/" + label).Text(); }
};

}  // namespace

TEST(FamWalk, AFamIsFoundedByTouch) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::Belongings>().cash = 500;
        world.servers.Shared<Fams>().all.push_back({.uid = 1, .name = "Owls", .masterUid = 1});
    }});
    Bench& bench = world.bench;
    auto touch = [&](const std::string& what, double seconds = 1) { world.Touch(what), bench.StepSeconds(seconds); };
    auto found = [&](const std::string& name) {
        bench.Get<InputField>("POPUP_FAM_CREATE/Window/Name").SetValue(name);
        touch("POPUP_FAM_CREATE/Window/Create");
    };
    touch("FamButton");
    bench.Look("social/fam/found");
    touch("POPUP_FAM_CREATE/Window/Create");  // there is no charter yet
    touch("BUYINGOPTION_COMMON/Window/Buy");
    EXPECT_NE(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, CHARTER), nullptr);
    bench.StepSeconds(3);

    for (auto [name, complaint] : {std::pair("My Fam", "Spaces aren't allowed."),
                                   {"", "Enter a name for your fam."},
                                   {"W", "A fam's name has 2 characters at least."},
                                   {"Owls", "There is a fam of this name."}}) {
        found(name);
        EXPECT_TRUE(bench.Shows(complaint)) << name;
        bench.StepSeconds(3);
    }
    found("Wrens");
    bench.StepUntil([] { return !Scene::Find("POPUP_FAM_CREATE"); });
    EXPECT_EQ(world.Own<Local::Badges>().famName, "Wrens");
    EXPECT_EQ(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, CHARTER), nullptr);

    touch("FamButton", 5);
    EXPECT_TRUE(Fam_UI::Opened());
    EXPECT_EQ(bench.Get<Label>("Beside/Banner/Name").Text(), "Luna");
    EXPECT_EQ(bench.Get<Label>("Card/Fam/FamName").Text(), "Level 1 Wrens");
    bench.Look("social/fam/own");
    touch("FAM_WINDOW/Slide/Close");
    EXPECT_FALSE(Fam_UI::Opened());

    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_FamName, "Wrens");
    EXPECT_EQ(PlayerInfo::Inst()->m_FamGrade, FamGrade::MASTER);
}
