/*
 * Adds pool states and melon bonuses to a team game. Judge moves each dancer between the states
 * after a mission and opens the next round of melons by clearing the set of bursts. A person's
 * melon message leads to Burst, which draws a bonus and pays it at once, and the first one also
 * sets the computers going. The result row ends with each player's sum.
 */
#include "server/pool_party/pool_game.h"

#include "server/items/belongings.h"
#include "server/rooms/rooms.h"

namespace Local {

PoolGame::PoolGame(Room& room, Style style) : TeamGame(room, style) {
    pace.leadIn = 4;
    for (const auto& [uid, dancer] : performances) states[uid] = SAFE;
}

void PoolGame::Judge(uint32_t mission, const Entries& entries) {
    constexpr uint8_t NORMAL = 2;
    m_burst.clear();
    BodyWriter rows = BodyWriter().U8(uint8_t(entries.size()));
    for (const Entry& entry : entries) {
        State& state = states[entry.dancer->uid];
        bool hasFailed = !entry.isJudged || entry.grade < NORMAL;
        // A pass leads back to safety, and only two failures in a row make a player fall, for
        // good. Grades 1, 3, 1, 0 give IN_DANGER, SAFE, IN_DANGER, FALLEN.
        if (state != FALLEN) state = !hasFailed ? SAFE : state == IN_DANGER ? FALLEN : IN_DANGER;
        rows.U8(uint8_t(entry.dancer->slot)).U32(mission).U32(entry.dancer->score);
        rows.U8(entry.grade).U32(entry.combo).U8(state);
    }
    Tell(ScoreMessage(), rows);
    auto hasFallen = [this](const Member* player) { return states[player->Uid()] == FALLEN; };
    if (std::ranges::all_of(room.Players(), hasFallen)) FinishWithoutPeople(6);
}

// ---- Melons

void PoolGame::OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType != MELON || body.U8() != 1) return;
    // Has to be asked before Burst, which fills the set.
    bool isFirst = m_burst.empty();
    Burst(member);
    if (!isFirst) return;
    LetComputersAct(0.1, 0.8, [this](Member& computer) {
        // A skill of 0.7 bursts the melon on rolls 0 to 69.
        if (double(room.world.Dice() % 100) < 100 * ComputerDancer::SkillOf(computer.Uid())) Burst(computer);
    });
}

void PoolGame::Burst(const Member& member) {
    // The first numbers are upper bounds of a roll from 0 to 99, not chances: 0 to 2 wins 5000, 3
    // to 11 wins 1000, and 60 to 99 wins 50. The last bound must stay 100, so that a match is
    // always found.
    static constexpr std::pair<uint32_t, uint32_t> BONUSES[] = {{3, 5000}, {12, 1000}, {30, 500}, {60, 100}, {100, 50}};
    // A second melon of the same player before the next mission is judged brings nothing.
    if (!m_burst.insert(member.Uid()).second) return;
    uint32_t luck = room.world.Dice() % 100;
    uint32_t bonus = std::ranges::find_if(BONUSES, [&](const auto& one) { return luck < one.first; })->second;
    bonuses[member.Uid()] += bonus;
    room.world.Of<Belongings>(member.account).beat += bonus;
    Tell(MELON, BodyWriter().U8(uint8_t(member.slot)).U32(bonus));
}

// ---- The end

BodyWriter PoolGame::DescribeResult(const Performance& dancer, int rank, const Reward& reward) {
    return TeamGame::DescribeResult(dancer, rank, reward).U32(bonuses[dancer.uid]);
}

static const GameOf<PoolGame> s_pools[] = {{{.classic = 61, .bubble = 62}, {.fewestPlayers = 6, .stage = 108}},
                                           {{.classic = 64, .bubble = 65}, {.fewestPlayers = 6, .stage = 110}}};

}  // namespace Local
