/*
 * Sets up a world for the liars' game and plays it through the client's screens. The constructor
 * adjusts the options before the base class sees them; the other methods find the running game
 * through the room and read or change its state directly. `Play` steps frames and answers the
 * prompts that show up until a condition holds.
 */
#include "support/liar_world.h"

#include "core/rules/game_mode.h"

LiarWorld::LiarWorld(Options options, Start start)
    : SongWorld(
          [&] {
              options.mode = GAMEMODE::QUIZ_LIAR_GOLD;
              options.computers = std::max(options.computers, 3);
              // Gold comes before the caller's own `prepare`, so a test can still set another
              // amount.
              options.player.prepare = [prepare = options.player.prepare](LobbyWorld& world) {
                  world.Own<Local::Belongings>().gold = 3000;
                  if (prepare) prepare(world);
              };
              return options;
          }(),
          start) {}

LiarWorld::Game& LiarWorld::GameIn(SongWorld& world) {
    auto game = std::dynamic_pointer_cast<Game>(world.Room().game);
    if (!game) throw Error("no game is running");
    return *game;
}

LiarWorld::Game::Gambler& LiarWorld::Gambler(const Local::Member& member) {
    // Precondition: the member is one of the game's gamblers.
    return *std::ranges::find(Server().gamblers, member.Uid(), &Game::Gambler::uid);
}

std::string LiarWorld::SeatOf(const Local::Member& member) {
    return fmt::format("LIAR_UI/Seat{}", Gambler(member).turn);
}

// Looks around twice a second.
bool LiarWorld::Play(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    Bench& bench = world.bench;
    // Half a second counts as 30 frames, so a limit of 90 means at most 5400 frames.
    for (double time = 0; time < limit; time += 0.5) {
        for (int frame = 0; frame < 30; ++frame) {
            if (condition()) return true;
            bench.Step();
        }
        if (bench.Shows("Above/VoteTime/Choose")) bench.Touch("Above/VoteTime/Choose");
        if (bench.Shows("LIAR_UI/Talk/Send")) {
            bench.Type("I know");
            bench.Touch("LIAR_UI/Talk/Send");
        }
        if (bench.Shows("LIAR_UI/Seat1/Choice")) bench.Touch("LIAR_UI/Seat1/Choice");
    }
    ADD_FAILURE() << "It has taken longer than " << limit << " s";
    return false;
}

void LiarWorld::PlayTo(Game::Phase phase, double limit) {
    if (!Play(
            *this, [&] { return Server().phase == phase; }, limit))
        throw Error("the game doesn't get there");
}

double LiarWorld::Progress(SongWorld& world) {
    constexpr double PHASES = 10;
    Game& game = GameIn(world);
    game.lastRound = 1;  // a short game will do
    // Round 2 in phase 3 gives 23. This grows only while phase numbers stay below 10.
    return game.round * PHASES + double(game.phase);
}
