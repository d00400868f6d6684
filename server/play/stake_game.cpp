/*
 * Keeps the money side of a game played for stakes. The start takes a stake from each player's
 * purse into the pot, Award notes who gets which share, and Settle pays it, either through PayOut
 * for the result or when a winner leaves early. The maps of payments and shares also tell whether
 * the game has begun and whether it is decided.
 */
#include "server/play/stake_game.h"

#include "server/items/belongings.h"
#include "server/items/player_data.h"
#include "server/play/career.h"

namespace Local {

StakeGame::StakeGame(Room& room, const std::string& table, uint16_t modeForBeat)
    : ChannelGame(room), m_isForBeat(Mode() == modeForBeat) {
    int64_t players = room.Count(Role::Player);
    const char* priceType = m_isForBeat ? "GMoney" : "Gold";
    for (const Row& row : room.world.Tables.Rows(table))
        if (row.Number("UserCount") == players && row.Text("byPriceType") == priceType)
            m_stake = uint32_t(row.Number("iPrices"));
    // Only a first figure: OnStartNamed counts the pot anew from what is really paid.
    m_pot = m_stake * uint32_t(players);
}

StakeGame::StakeGame(Room& room, uint32_t stake)
    : ChannelGame(room), m_pot(stake * uint32_t(room.Count(Role::Player))), m_stake(stake) {}

// Gives a reference into the player's belongings, so callers change the balance itself.
uint32_t& StakeGame::Purse(const Member& member) const {
    Belongings& own = room.world.Of<Belongings>(member.account);
    return m_isForBeat ? own.beat : own.gold;
}

// Those who have left while it was loading have paid nothing.
void StakeGame::OnStartNamed() {
    m_pot = 0;
    for (const Member* player : room.Players()) {
        uint32_t& purse = Purse(*player);
        if (player->IsComputer()) purse = std::max(purse, m_stake);  // theirs is never empty
        // Nobody pays more than they have: with a stake of 100 and a purse of 60, 60 go into the
        // pot.
        uint32_t paid = m_paid[player->Uid()] = std::min(purse, m_stake);
        purse -= paid;
        m_pot += paid;
    }
    EndWithoutRivals();
}

void StakeGame::OnLeave(Member& member) {
    // A winner is paid before the base class handles the leaving; rivals are counted only after
    // it.
    if (HasWon(member)) Settle(member);
    if (m_paid.contains(member.Uid())) AnnounceMoney(room.world, member.account);  // no result will tell them
    ChannelGame::OnLeave(member);
    EndWithoutRivals();
}

void StakeGame::Award(const std::vector<uint32_t>& winners) {
    // The division drops the remainder: three winners of a pot of 100 get 33 each. Without winners
    // the loop doesn't run, so nothing is divided by zero.
    for (uint32_t uid : winners) Award(uid, m_pot / uint32_t(winners.size()));
}

void StakeGame::Award(uint32_t winner, uint32_t share) {
    if (!m_paid.empty()) m_shares[winner] = share;  // one that never began is no game
}

void StakeGame::EndWithoutRivals() {
    constexpr double OUTCOME = 6;
    if (IsRunning() && !HasRivals() && !IsAwarded()) FinishWithoutPeople(OUTCOME);
}

// Each call pays again, so it may run only once for a member. The unsigned difference turns
// negative in the cast: a loser who paid 100 gets -100.
int32_t StakeGame::Settle(const Member& member) {
    uint32_t won = HasWon(member) ? m_shares.at(member.Uid()) : 0;
    Purse(member) += won;
    return int32_t(won - m_paid[member.Uid()]);
}

// A loser never gets first place. If no winner is in the room any more, the ranks move down by
// one, so 1 becomes 2 and 2 becomes 3.
uint8_t StakeGame::PlaceOf(const Member& member, size_t rank) const {
    if (!IsAwarded() || HasWon(member)) return uint8_t(rank);
    bool isFirstGone = std::ranges::none_of(m_shares, [this](const auto& share) { return room.Find(share.first); });
    return uint8_t(std::max<size_t>(rank + isFirstGone, 2));
}

BodyWriter StakeGame::PayOut(const Member& member, size_t rank) {
    BodyWriter row = BodyWriter().U8(uint8_t(member.slot)).U8(PlaceOf(member, rank)).I32(Settle(member));
    return row.U32(room.world.Of<Career>(member.account).magic).U8(0).U32(0).U8(0).U32(0);
}

void StakeGame::TellFirstSeed(const Member& member, uint32_t seed) {
    if (!m_seed) return TellSeed(*(m_seed = seed));
    // Before the game runs, a world whose habit is to tell the seed once sends nothing here.
    if (IsRunning() || !room.world.Habits.tellsSeedOnce) room.Tell(member, 358, BodyWriter().U32(*m_seed));
}

}  // namespace Local
