/*
 * Checks what the end of a song changes beyond the pay: explorers' stars, quests, medals of fams
 * and places in prison. Each test begins a game of its mode, sets scores or progress directly in
 * the game's data and then reports for each dancer that the song has stopped. The values have to
 * be set before Finish, since the results are worked out from them.
 */
#include "server/explorer/explorer_fight.h"
#include "server/play/career.h"
#include "server/play/song_players.h"
#include "server/prison/prison_game.h"
#include "server/quests/quests.h"
#include "server/social/fam_office.h"

namespace {

using namespace Local;

// What a song leaves behind, besides its pay.
class SongResults : public SongPlayers {
protected:
    GameAccount& Dancer(int slot) { return Player(slot).account; }
    void Finish(SongGame& game, std::vector<int> slots) {
        for (int slot : slots) game.OnStop(Player(slot));
    }
};

TEST_F(SongResults, ExplorersRiseByTheLevelThatWasPlayed) {
    auto& fight = dynamic_cast<ExplorerFight&>(Begin(43, 4));
    ASSERT_EQ(fight.level, 1u);
    // Gives a reference, so the same helper sets the stars and reads them later.
    auto stars = [this](int slot) -> uint32_t& { return world.Of<Career>(Dancer(slot)).stars; };
    stars(1) = 9, stars(2) = 5, stars(3) = 1;
    // The new master has nine stars, but the level was fixed at 1 when the game began and must not
    // follow the change.
    Rooms().Leave(Dancer(0));  // the second is the master now
    fight.bossLife = 0;
    Finish(fight, {1, 2, 3});
    // Only the dancer with one star gains by a win at level 1; those with 9 and 5 are beyond it
    // already.
    EXPECT_EQ(std::tuple(stars(1), stars(2), stars(3)), std::tuple(9u, 5u, 2u));
}

TEST_F(SongResults, ARankingMatchCountsAsASong) {
    constexpr uint32_t WARM_UP = 1;
    SongGame& duel = Begin(13, 2);
    GameAccount &dancer = Dancer(0), &idler = Dancer(1);
    // One report makes the difference: the idler stops the song as well, but without a report it
    // doesn't count for the quest.
    Report(duel, 0, 1, 1, 3);
    Finish(duel, {0, 1});
    EXPECT_EQ(world.Of<Quests>(dancer).Of(WARM_UP).count, 1u);
    EXPECT_EQ(world.Of<Quests>(idler).Of(WARM_UP).count, 0u);
}

TEST_F(SongResults, TheFigureGamesPodiumBringsItsFamsMedals) {
    SongGame& game = Begin(55, 6);
    std::vector<Fam>& fams = world.Shared<Fams>().all;
    fams = {{.uid = 1, .name = "Owls"}, {.uid = 2, .name = "Larks"}};
    // In the order of their scores; the fourth and who is in no fam bring nothing.
    constexpr std::array FAMS{1, 0, 2, 1, 2, 2};
    for (int slot = 0; slot < 6; ++slot) {
        if (int fam = FAMS[size_t(slot)]) world.Get<FamOffice>().Join(Dancer(slot), fams[size_t(fam) - 1]);
        // The scores fall from 600 to 100, so the slots are in the order of the places: gold goes
        // to the first fam, silver is lost with the dancer without a fam, bronze goes to the
        // second.
        game.performances.at(Player(slot).Uid()).score = uint32_t(600 - 100 * slot);
    }
    Finish(game, {0, 1, 2, 3, 4, 5});
    auto medals = [&](size_t fam) { return std::tuple(fams[fam].gold, fams[fam].silver, fams[fam].bronze); };
    EXPECT_EQ(medals(0), std::tuple(1u, 0u, 0u));
    EXPECT_EQ(medals(1), std::tuple(0u, 0u, 1u));
}

TEST_F(SongResults, PrisonersWhoHaveWonTheSameTimeCompareByTheirGrades) {
    auto& prison = dynamic_cast<PrisonGame&>(Begin(50, 3));
    // The listener must be there before Finish, as the places are told only then.
    auto places = HearPlaces(*Rooms().RoomOf(Dancer(0)));
    for (int slot : {0, 1, 2}) {
        // Slot 2 has the highest score but a second less, so it comes last. Between the two with 4
        // s the score decides, 200 before 100.
        prison.prisoners.at(Player(slot).Uid()).wonSeconds = slot == 2 ? 3 : 4;
        prison.performances.at(Player(slot).Uid()).score = uint32_t(100 * (slot + 1));
    }
    Finish(prison, {0, 1, 2});
    EXPECT_EQ(*places, (std::map<int, int>{{0, 2}, {1, 1}, {2, 3}}));
}

}  // namespace
