#include <gmock/gmock.h>

#include "server/play/channel_game.h"
#include "server/rooms/rooms_fixture.h"

using testing::ElementsAre;

namespace {

using namespace Local;

// Two people against two, played by the test, and a spectator who hears what all are told. The slots of the red ones
// are even.
class FighterRules : public ServerRooms {
protected:
    FighterRules() : room(Computers().OpenRoom(1, {.mode = 58}, 5, {.getsReady = false, .starts = false})) {
        for (Member& member : room.members) {
            member.team = uint8_t(member.slot % 2 + 1);
            member.ear = nullptr;
            slots[member.Uid()] = member.slot;
        }
        Member& watcher = Player(4);
        watcher.role = Role::Spectator;
        watcher.ear = [this](uint16_t type, BodyReader body) {
            if (type == 346) Hear(body);
        };
        game = std::dynamic_pointer_cast<ChannelGame>(Rooms().Modes.at(58).makeGame(room));
        room.game = game;
        game->OnSpectatorMessage(watcher, 1);
        for (int slot = 0; slot < 4; ++slot) game->OnLoaded(Player(slot));
        EXPECT_TRUE(PumpUntil([this] { return game->IsRunning(); }, 12));
    }
    Member& Player(int slot) {
        return *std::ranges::find_if(
            room.members, [slot](const Member& member) { return member.role == Role::Player && member.slot == slot; });
    }
    void Dance(const std::map<int, uint32_t>& gains) {
        ++mission;
        for (const auto& [slot, gain] : gains) {
            std::vector<uint8_t> report = BodyWriter().U32(mission).U32(gain).U8(3).Bytes();
            BodyReader body(report);
            game->OnMessage(Player(slot), 2, body);
        }
    }
    // Of the teams each player's slot, team and turn; of a round both teams' rounds and key points, the slots of the
    // next dancers, and how many rounds each player has won in a row.
    void Hear(BodyReader& body) {
        body.U16();
        std::string text;
        if (body.U8() == 1) {
            for (int left = 3 * body.U8(); left > 0; --left) text += std::to_string(body.U8());
            return told.push_back(text);
        }
        body.U32();
        for (int i = 0; i < 4; ++i) text += fmt::format("{} ", body.U32());
        text += "next";
        for (int i = 0; i < 2; ++i) text += fmt::format(" {}", slots.at(body.U32()));
        text += " wins";
        for (int left = body.U8(); left > 0; --left) {
            body.Raw(5);  // slot and score
            text += fmt::format(" {}", body.U8());
            body.Raw(2);  // grade, and whether it was judged
        }
        told.push_back(text);
    }

    Room& room;
    std::shared_ptr<ChannelGame> game;
    uint32_t mission = 0;
    std::map<uint32_t, int> slots;  // by uid
    std::vector<std::string> told;
};

TEST_F(FighterRules, TheTwoDancersDecideAndWhoBeatsAllGetsMore) {
    Dance({{0, 100}, {1, 80}, {2, 10}, {3, 500}});
    Dance({{0, 50}, {1, 9}, {2, 9}, {3, 50}});  // a draw changes nobody
    Dance({{0, 60}, {1, 0}, {2, 0}, {3, 50}});
    Rooms().Leave(Player(1).account);  // whose turn it is
    Dance({{0, 0}, {2, 0}, {3, 40}});
    EXPECT_THAT(told,
                ElementsAre("011212121322", "1 0 110 580 next 0 3 wins 1 0 0 0", "1 0 169 639 next 0 3 wins 1 0 0 0",
                            "4 0 229 689 next 2 1 wins 0 0 0 0", "5 0 229 729 next 2 3 wins 0 1 0"));
}

}  // namespace
