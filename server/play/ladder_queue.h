#pragma once
#include "server/rooms/rooms.h"

namespace Local {

// Pairs those who want a ranking match in the same style. Who stays alone meets a computer player, and is its guest and
// its host by turns.
class LadderQueue : public Family {
public:
    enum Styles : uint8_t { CLOSED, CLASSIC, BUBBLE, EITHER, BY_WEEKDAY };
    Styles styles = EITHER;  // that are open

    explicit LadderQueue(GameWorld& world);
    void OnLeave(GameAccount& account) override;

private:
    struct Wish {
        uint32_t mode;
        int ticket;
    };
    using Song = uint32_t;

    void TellHours(Request& request);
    void Register(Request& request);
    void Invite(Request& request);
    void Cancel(Request& request);

    void FindOpponent(GameAccount& player);
    void OpenComputersRoom(GameAccount& guest, uint32_t mode);
    Song DrawSong(uint32_t mode);
    void Pair(GameAccount& master, GameAccount& guest, uint32_t mode);
    void TellPair(GameAccount& master, GameAccount& guest, Song song);
    void TellInvitation(const Room& room, const GameAccount& guest);

    std::map<uint32_t, Wish> m_waiting;
    std::map<uint32_t, uint32_t> m_guests;  // by their masters, until they are invited
    int m_tickets = 0;
};

}  // namespace Local
