/*
 * Puts a fam on the test servers and enrols its people through the office's own Join, the leader
 * first and then the computer players. The fam record has to be in Fams before anybody can join
 * it, and the test's prepare runs last, when it finds the fam complete. The helpers then drive the
 * fam window by touches and read its labels.
 */
#pragma once
#include <gtest/gtest.h>

#include "platform/ui/label.h"
#include "server/rooms/computer_players.h"
#include "server/social/fam_office.h"
#include "social/fam/fam_ui.h"
#include "support/lobby_world.h"

// A player who leads the fam "Wrens", with some computer players in it.
class FamWorld : public LobbyWorld {
public:
    explicit FamWorld(int members = 3, std::function<void(FamWorld&)> prepare = {})
        : LobbyWorld({.prepare = [&](LobbyWorld& world) {
              auto& self = static_cast<FamWorld&>(world);
              Local::Fam& fam = self.servers.Shared<Local::Fams>().all.emplace_back(Local::Fam{
                  .uid = 7, .name = "Wrens", .masterUid = self.Account().uid, .founded = self.servers.Now()});
              self.Office().Join(self.Account(), fam);
              for (int i = 0; i < members; ++i) self.Office().Join(self.Computer(i), fam);
              if (prepare) prepare(self);
          }}) {}

    Local::FamOffice& Office() { return servers.Get<Local::FamOffice>(); }
    // Even numbers give males and odd ones females, each counted by half the index: the three
    // default members are male 0, female 0 and male 1.
    GameAccount& Computer(int index) {
        return servers.Get<Local::ComputerPlayers>().Regular(index % 2 ? GameAccount::FEMALE : GameAccount::MALE,
                                                             size_t(index / 2));
    }
    Local::Fam* OwnFam() { return Office().FamOf(Account()); }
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
