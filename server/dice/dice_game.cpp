/*
 * Runs a dice race over a board of tiles that bring or cost money, with one bet per runner on an
 * odd or even sum. Players pick slots, TellOrder shuffles the runners, and BeginTurn opens the
 * first turn. A turn ends in Roll, once all awaited clients have asked or the time is up; Roll
 * moves the runner through Land, tells everybody, and begins the next turn or the end. m_serial
 * counts the rolls, so that timers and requests for an earlier one do nothing. At the end
 * TellResult ranks the runners by tile.
 */
#include "server/dice/dice_game.h"

namespace Local {

namespace {
constexpr uint16_t GOLD_MODE = 39, BEAT_MODE = 42;
constexpr int STAKES_TO_RUN_ON = 3, TILES_ARE_FOR = 50;  // the stake for which the tiles are worth what they say
constexpr double TIME_TO_PICK = 7;                       // a client picks by itself after five
constexpr double LONGEST_TURN = 45;                      // with the show before it
constexpr double USUAL_TURN = 13;                        // the same, where no client says when it has shown it
constexpr double AFTER_THE_LAST = 40;                    // its show, and the ending
}  // namespace

static const GameOf<DiceGame> s_dice[] = {{{GOLD_MODE}, {.fewestPlayers = 2}},
                                          {{BEAT_MODE}, {.fewestPlayers = 6, .visitors = Visitors::Always}}};

// Tiles count from 1, so tile n stands at index n - 1. A type other than 0 sends the runner to the
// linked tile. A goldType of 1 brings money, 2 costs it, and 3 multiplies what later tiles bring
// or cost. No linked tile has a type of its own, and Land relies on that: it jumps only once.
const std::vector<DiceGame::Tile>& DiceGame::Tiles() {
    static const std::vector<Tile> tiles = {{},
                                            {.goldType = 1, .value = 20},
                                            {.type = 2, .linked = 10},
                                            {.goldType = 2, .value = -30},
                                            {.goldType = 1, .value = 30},
                                            {},
                                            {.goldType = 2, .value = -40},
                                            {.goldType = 3, .value = 2},
                                            {.type = 2, .linked = 17},
                                            {.goldType = 1, .value = 20},
                                            {.goldType = 2, .value = -30},
                                            {.type = 3, .linked = 5},
                                            {.goldType = 1, .value = 40},
                                            {},
                                            {.goldType = 2, .value = -50},
                                            {.goldType = 1, .value = 30},
                                            {},
                                            {.type = 2, .linked = 25},
                                            {.goldType = 2, .value = -40},
                                            {.goldType = 3, .value = 2},
                                            {.type = 3, .linked = 13},
                                            {.goldType = 1, .value = 50},
                                            {.goldType = 2, .value = -60},
                                            {},
                                            {.goldType = 1, .value = 30},
                                            {.goldType = 2, .value = -50},
                                            {.type = 3, .linked = 16},
                                            {.goldType = 1, .value = 60},
                                            {.goldType = 2, .value = -80},
                                            {}};
    return tiles;
}

// Those in the room at this moment become the runners; nothing here adds one later.
DiceGame::DiceGame(Room& room) : StakeGame(room, "diceoffate_objecttable", BEAT_MODE) {
    for (const Member* player : room.Players())
        runners.push_back({.uid = player->Uid(), .money = STAKES_TO_RUN_ON * int(Stake())});
}

// Null for somebody who has left, which can happen while it is still their turn.
DiceGame::Runner* DiceGame::Find(uint32_t uid) {
    auto runner = std::ranges::find(runners, uid, &Runner::uid);
    return runner == runners.end() ? nullptr : &*runner;
}

int DiceGame::ValueOf(const Tile& tile) const {
    // Multiplied before it is divided, so that small stakes don't round to 0: with a stake of 20,
    // a tile of 60 is worth 60 * 20 / 50 = 24.
    return tile.value * int(Stake()) / TILES_ARE_FOR;
}

// ---- The board, and who begins

BodyWriter DiceGame::DescribeBoard() const {
    // Amounts go out scaled to the stake, but the value of goldType 3 is a factor and goes out as
    // it stands.
    BodyWriter body = BodyWriter().U32(m_pot).U32(1).U32(uint32_t(Tiles().size()));
    uint32_t number = 0;
    for (const Tile& tile : Tiles())
        body.U32(++number)
            .U8(tile.type)
            .U32(tile.linked)
            .U8(tile.goldType)
            .U32(uint32_t(tile.goldType == 3 ? tile.value : ValueOf(tile)));
    return body;
}

void DiceGame::OnStartNamed() {
    StakeGame::OnStartNamed();
    // Each computer takes the lowest free slot, and does so before the time to pick is over.
    LetComputersAct(pace.startAhead + 1, pace.startAhead + 4, [this](Member& computer) {
        for (uint8_t slot = 1; slot <= runners.size(); ++slot)
            if (!m_slots.contains(slot)) return PickSlot(computer, slot);
    });
    // The game goes on even if somebody hasn't picked.
    After(pace.startAhead + TIME_TO_PICK, [this] { TellOrder(); });
}

void DiceGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == BOARD) TellOnly(member, BOARD, DescribeBoard());
}

void DiceGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    // Answered before the check below, so the board can be had while the game isn't running.
    if (subType == BOARD) return TellOnly(member, BOARD, DescribeBoard());
    if (!IsRunning()) return;
    if (subType == ORDER_SLOT) return PickSlot(member, body.U8());
    // Any ROLL shows that the client is back, even one for a past roll, so this comes before the
    // number is checked.
    if (subType == ROLL) m_hanging.erase(member.Uid());
    // After roll 4 only a request for roll 5 counts. The number must be read before the bet, which
    // follows it in the body.
    if (subType != ROLL || body.U32() != m_serial + 1 || !m_isOrdered || m_isOver) return;
    uint8_t bet = body.U8();
    // The others ask too, but only the bet of whoever is on turn counts.
    if (member.Uid() == m_onTurn) m_bet = bet;
    m_asked.insert(member.Uid());
    RollIfAllHaveAsked();
}

// A refusal is only the asker's business.
void DiceGame::PickSlot(const Member& member, uint8_t slot) {
    constexpr uint8_t ACCEPTED = 1, REFUSED = 2;
    auto hasPicked = [&](const auto& pick) { return pick.second == member.Uid(); };
    // A second pick by the same player, or one after the order is set, gets no answer at all.
    if (m_isOrdered || std::ranges::any_of(m_slots, hasPicked)) return;
    bool isFree = slot >= 1 && slot <= runners.size() && !m_slots.contains(slot);
    BodyWriter answer = BodyWriter().U8(isFree ? ACCEPTED : REFUSED).U32(member.Uid()).U8(slot);
    if (!isFree) return TellOnly(member, ORDER_SLOT, answer);
    m_slots[slot] = member.Uid();
    Tell(ORDER_SLOT, answer);
    // The timer from OnStartNamed keeps running beside this one.
    if (m_slots.size() == runners.size()) After(1, [this] { TellOrder(); });
}

void DiceGame::TellOrder() {
    // Both the last pick and the end of the picking time lead here, and the exchange lets only the
    // first through. A second run would shuffle in the middle of the game.
    if (std::exchange(m_isOrdered, true) || runners.empty()) return;
    // A Fisher-Yates shuffle: of four runners the last swaps with any of the four, the third with
    // any of the first three, and so on. It alone sets the order; the picked slots aren't read.
    for (size_t left = runners.size(); left > 1; --left)
        std::swap(runners[left - 1], runners[room.world.Dice() % left]);
    BodyWriter body = BodyWriter().U8(uint8_t(runners.size()));
    uint8_t order = 0;
    for (Runner& runner : runners) {
        runner.order = ++order;
        body.U32(runner.uid).U8(order).U32(uint32_t(runner.money));
    }
    Tell(ORDER, body);
    m_onTurn = runners.front().uid;
    m_order = runners.front().order;
    BeginTurn();
}

// ---- Turns. Clients ask when they have shown the last roll: whoever is on turn for their own, the others for that
// one. A client that has missed a whole turn hangs, and nobody waits for it until it asks again.

std::set<uint32_t> DiceGame::Awaited() const {
    std::set<uint32_t> awaited;
    // Computers don't ask, so waiting for them would hold up each turn.
    for (const Member* player : room.Players())
        if (!player->IsComputer() && !m_hanging.contains(player->Uid())) awaited.insert(player->Uid());
    return awaited;
}

void DiceGame::BeginTurn() {
    m_asked.clear();
    m_bet.reset();
    // With nobody awaited the turn usually runs its full time, so that time is shorter. The serial
    // is noted because a roll may come earlier; this timer must then do nothing, or it would cut a
    // later turn short.
    After(Awaited().empty() ? USUAL_TURN : LONGEST_TURN, [this, serial = m_serial] {
        if (serial != m_serial) return;
        // Whoever was awaited and hasn't asked is hanging from now on. Otherwise one silent client
        // would stretch every turn to its longest.
        std::ranges::set_difference(Awaited(), m_asked, std::inserter(m_hanging, m_hanging.end()));
        Roll();
    });
}

void DiceGame::RollIfAllHaveAsked() {
    constexpr double TO_THINK = 1.2;
    // Both sets are sorted, as includes needs. Requests from clients that aren't awaited don't
    // matter.
    if (!std::ranges::includes(m_asked, Awaited())) return;
    const Member* onTurn = room.Find(m_onTurn);
    // If the one on turn has left, there is no wait: Roll just passes the turn on.
    if (!onTurn || !onTurn->IsComputer()) return Roll();
    // Repeated requests can start several of these waits. The first to end raises m_serial, and
    // the others then do nothing.
    After(TO_THINK, [this, serial = m_serial] {
        if (serial == m_serial) Roll();
    });
}

DiceGame::Runner* DiceGame::NextInOrder() {
    auto canPlay = [](const Runner& runner) { return runner.money > 0; };
    auto next =
        std::ranges::find_if(runners, [&](const Runner& runner) { return canPlay(runner) && runner.order > m_order; });
    // The search goes by order number, since places in runners shift when somebody leaves. After
    // order 3, with runner 4 out of money, it starts over at the lowest order that can play. A
    // runner who alone has money left follows on themselves.
    if (next == runners.end()) next = std::ranges::find_if(runners, canPlay);
    return next == runners.end() ? nullptr : &*next;
}

// Of somebody who has left it moves nobody, and tells the clients whose turn it is now.
void DiceGame::Roll() {
    constexpr uint8_t NEXT_TURN = 2, GAME_OVER = 5;
    Runner* mover = Find(m_onTurn);
    if (m_isOver) return;
    // The message tells the changes of this roll only, so those of the last one are cleared.
    for (Runner& runner : runners) runner.change = 0;
    auto die = [this] { return uint8_t(1 + room.world.Dice() % 6); };
    std::pair<uint8_t, uint8_t> dice{die(), die()};
    // Dice waiting in nextDice go before random ones, and none are spent on a turn whose runner
    // has left.
    if (mover && !nextDice.empty()) {
        dice = nextDice.front();
        nextDice.pop_front();
    }
    if (mover) {
        // One bet in a game: after it, whatever the client sends counts as PLAIN.
        uint8_t bet = mover->hasBet ? uint8_t(PLAIN) : m_bet.value_or(PLAIN);
        if (bet != PLAIN) mover->hasBet = true;
        Land(*mover, bet, dice.first + dice.second);
        if (mover->tile == Tiles().size()) Award({mover->uid});
    }

    // Kept for the message, because m_onTurn moves on before it is written.
    uint32_t moverUid = m_onTurn;
    Runner* next = NextInOrder();
    m_isOver = IsAwarded() || !next;
    if (next) {
        m_onTurn = next->uid;
        m_order = next->order;
    }
    // From here on, timers and requests of the turn just played are out of date.
    BodyWriter body = BodyWriter().U32(++m_serial).U32(moverUid).U8(dice.first).U8(dice.second);
    body.U8(IsAwarded() ? GAME_OVER : NEXT_TURN).U32(m_onTurn).U32(m_pot).U8(uint8_t(runners.size()));
    for (const Runner& runner : runners)
        body.U32(runner.uid).U32(runner.tile).U32(uint32_t(runner.change)).U32(uint32_t(runner.money));
    Tell(ROLL, body);
    if (m_isOver)
        After(AFTER_THE_LAST, [this] { Finish(); });
    else
        BeginTurn();
}

// A won bet doubles what the tile brings and spares what it costs; a lost one the other way round.
void DiceGame::Land(Runner& runner, uint8_t bet, int sum) {
    uint32_t start = runner.tile, last = uint32_t(Tiles().size());
    auto at = [](uint32_t tile) -> const Tile& { return Tiles()[tile - 1]; };
    // A roll beyond the end stops on the last tile: 28 and a sum of 5 make 30.
    runner.tile = std::min(start + uint32_t(sum), last);
    if (at(runner.tile).type != 0) runner.tile = at(runner.tile).linked;
    // Whoever stood there goes to where the mover came from: a move from 5 to 10 sends the one on
    // 10 to 5. That tile then neither pays nor costs them, and runners without money stay where
    // they are.
    for (Runner& other : runners)
        if (&other != &runner && other.tile == runner.tile && other.money > 0 && runner.tile != 0) other.tile = start;

    const Tile& tile = at(runner.tile);
    // The factor belongs to the game and not to the runner, and it builds up: landing on such
    // tiles twice makes it 4.
    if (tile.goldType == 3) m_factor *= tile.value;
    // A bet is spent here all the same, as Roll has already marked it.
    if (tile.goldType == 0 || tile.goldType == 3) return;
    int change = ValueOf(tile) * m_factor;
    if (bet != PLAIN) {
        // A bet other than ODD counts as even.
        bool hasWon = (sum % 2 == 1) == (bet == ODD);
        // With a stake of 50 and a factor of 1, a tile of -40 costs 0 after a won bet and 80 after
        // a lost one. A tile of 40 brings 80 or 0.
        if (hasWon == (change > 0))
            change *= 2;
        else
            change = 0;
    }
    runner.change = change;
    // This may fall to 0 or below, which ends the runner's turns but not their place in the
    // ranking.
    runner.money += change;
    // What the runner wins leaves the pot, and what they lose goes in, but one stake stays: 300
    // less 250 gives 100 at a stake of 100. The sum is done in 64 signed bits so that it can go
    // below 0 without wrapping.
    m_pot = uint32_t(std::max<int64_t>(int64_t(m_pot) - change, Stake()));
}

void DiceGame::OnLeave(Member& member) {
    std::erase_if(runners, [&](const Runner& runner) { return runner.uid == member.Uid(); });
    // Put off until this call is over, because Awaited goes by the players in the room and
    // StakeGame::OnLeave has yet to run. The one who left may be the last that the others were
    // waiting for.
    After(0, [this] {
        if (m_isOrdered && !m_isOver && !runners.empty()) RollIfAllHaveAsked();
    });
    StakeGame::OnLeave(member);
}

// ---- The end

void DiceGame::TellResult() {
    if (!IsAwarded() && runners.size() == 1) Award({runners[0].uid});  // the others have left
    std::vector<Runner> ranked = runners;
    // Runners on the same tile keep the order they have in runners.
    std::ranges::stable_sort(ranked, std::ranges::greater(), &Runner::tile);
    std::vector<BodyWriter> rows;
    for (const Runner& runner : ranked) {
        const Member* member = room.Find(runner.uid);
        if (!member) continue;
        // The place is one more than the rows so far, so somebody who is missing leaves no gap.
        rows.push_back(PayOut(*member, rows.size() + 1));
    }
    SendResult(rows);
}

}  // namespace Local
