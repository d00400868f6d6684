#pragma once
#include "server/rooms/rooms.h"

namespace Local {

// Rooms whose host has paid for a prize: it goes to the first who guesses their four digits.
class Punching : public Family {
public:
    static constexpr uint32_t PRICE_OF_A_GUESS = 100;  // beat

    explicit Punching(GameWorld& world);
    // Takes the prize's price from the host. False when they can't pay it, or the code is none.
    bool Stake(Room& room, GameAccount& host, Prize prize, const std::string& code);
    void LetComputerGuess(Room& room);

private:
    void TellPrize(Request& request);
    void Guess(Request& request);
    Room* FindEvent(Request& request);
    void Award(Room& room, GameAccount& winner);
};

}  // namespace Local
