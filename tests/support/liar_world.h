#pragma once
#include "server/items/belongings.h"
#include "server/liar/liar_game.h"
#include "support/hardships.h"

class IngameUIManager_Liar;

// The liars' game with three computer players, unless the options ask for more.
class LiarWorld : public SongWorld {
public:
    using Game = Local::LiarGame;
    static constexpr uint32_t STAKE = 800;

    LiarWorld() : LiarWorld(Options{}) {}
    explicit LiarWorld(Options options, Start start = Start::AtOnce);

    static Game& GameIn(SongWorld& world);  // throws when none is running
    Game& Server() { return GameIn(*this); }
    Game::Gambler& Gambler(const Local::Member& member);
    uint32_t& Gold() { return Own<Local::Belongings>().gold; }
    void DrawLiar(const Local::Member& member) { Server().nextLiarUid = member.Uid(); }
    // The seat of a player, by which its parts are found.
    std::string SeatOf(const Local::Member& member);

    // Plays as a person would, until the condition holds. False when it takes longer than so many seconds.
    static bool Play(SongWorld& world, const GameAtRisk::Condition& condition, double limit);
    void PlayTo(Game::Phase phase, double limit = 90);  // of the server. Throws when it doesn't come
    // Rounds and their phases, as one number that only grows.
    static double Progress(SongWorld& world);
};
