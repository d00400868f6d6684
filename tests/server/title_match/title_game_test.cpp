/*
 * Plays one four-player match by reporting a score for every mission of the song, then checks the
 * four bead counts at three points. Nobody holds a bead before the last mission is reported by
 * all, then exactly one player does.
 */
#include "server/title_match/title_game.h"

#include "server/play/song_players.h"

namespace {

using TitleRules = SongPlayers;

TEST_F(TitleRules, SomebodyAlwaysHasABead) {
    constexpr uint8_t SCORE = 2, VOTE = 3, NORMAL = 2, WOW = 4;
    auto& match = dynamic_cast<Local::TitleGame&>(Begin(11, 4));
    auto beads = [&] {
        std::vector<uint32_t> counts;
        for (int slot = 0; slot < 4; ++slot) counts.push_back(match.BeadsOf(Player(slot).Uid()));
        return counts;
    };
    auto last = uint32_t(match.song.judgeTimes.size()) - 1;
    // Slot 2 gets WOW in missions 0 and 1 and is otherwise level with the rest, so those two
    // reports alone decide who gets the bead.
    for (uint32_t mission = 0; mission < last; ++mission)
        for (int slot = 0; slot < 4; ++slot)
            Report(match, slot, SCORE, mission, slot == 2 && mission < 2 ? WOW : NORMAL);
    EXPECT_EQ(beads(), (std::vector<uint32_t>{0, 0, 0, 0}));
    for (int slot = 0; slot < 4; ++slot) Report(match, slot, SCORE, last, NORMAL);
    EXPECT_EQ(beads(), (std::vector<uint32_t>{0, 0, 1, 0}));

    std::vector<uint8_t> vote = BodyWriter().U32(Player(1).Uid()).Bytes();
    BodyReader body(vote);
    match.OnMessage(Player(2), VOTE, body);
    EXPECT_EQ(match.votes.at(Player(1).Uid()), 1u);
    Report(match, 3, SCORE, last, NORMAL);  // late, or twice
    EXPECT_EQ(beads(), (std::vector<uint32_t>{0, 0, 0, 0}));
}

}  // namespace
