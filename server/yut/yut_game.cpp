/*
 * Runs a board race in which the side on turn first casts, then spends its throws on its units.
 * Cast and Move do the same work for a client's message and for the timer that Wait sets, and both
 * end by telling everybody the new state and waiting again. m_isCasting says which of the two is
 * due. m_answers rises with each of them, so that late messages and old timers no longer fit and
 * are dropped. A side without players is removed at once, so whoever is on turn can be looked up
 * without a check as long as there are sides.
 */
#include "server/yut/yut_game.h"

namespace Local {

namespace {
constexpr uint16_t GOLD_MODE = 48, BEAT_MODE = 49;
constexpr size_t UNITS = 3;
constexpr double OPENING = 4;
constexpr double CAST_SHOW = 3, HOP = 0.7, CAPTURE_SHOW = 4;
constexpr double LONGEST_THOUGHT = 14;  // a client acts by itself after ten at the latest
}  // namespace

static const GameOf<YutGame> s_yut[] = {
    {{GOLD_MODE}, {.teams = Teams::Free, .fewestPlayers = 2}},
    {{BEAT_MODE}, {.teams = Teams::Free, .fewestPlayers = 6, .visitors = Visitors::Always}}};

// A step back needs somebody on the board.
bool YutGame::Side::HasMoves() const {
    bool hasForward = std::any_of(held.begin() + DO, held.begin() + BACK_DO, [](int count) { return count > 0; });
    return hasForward || (held[BACK_DO] > 0 && IsOnBoard());
}
bool YutGame::Side::IsOnBoard() const {
    return std::ranges::any_of(units, [](const Unit& unit) { return unit.stone != HOME && unit.stone != FINISH; });
}
bool YutGame::Side::HasFinished() const {
    return std::ranges::all_of(units, [](const Unit& unit) { return unit.stone == FINISH; });
}

YutGame::YutGame(Room& room) : StakeGame(room, "yutgame_objecttable", BEAT_MODE) {
    for (uint8_t team = 1; team <= 3; ++team) {
        Side side{.team = team};
        for (const Member* player : room.Players())
            if (player->team == team) side.players.push_back(player->Uid());
        // Units are dealt in turn: two players A and B own A, B, A, and a single one owns all
        // three.
        for (size_t i = 0; i < UNITS && !side.players.empty(); ++i)
            side.units.push_back({.owner = side.players[i % side.players.size()]});
        if (!side.players.empty()) sides.push_back(side);
    }
    // This shuffle settles the order of play, since m_turn walks through `sides` as they lie.
    std::ranges::shuffle(sides, room.world.Dice);
}

// Teams take turns, and within a team its players.
uint32_t YutGame::OnTurn() const {
    return sides.empty() ? 0 : sides[m_turn].players[sides[m_turn].next];
}

// ---- The start

BodyWriter& YutGame::AddTeams(BodyWriter& body, bool withThrows) const {
    body.U8(uint8_t(sides.size()));
    for (const Side& side : sides) {
        body.U8(side.team).U8(uint8_t(side.units.size()));
        for (size_t i = 0; i < side.units.size(); ++i)
            body.U8(uint8_t(i)).U32(side.units[i].owner).U8(side.units[i].stone);
        for (int thrown = DO; withThrows && thrown <= OUT; ++thrown) body.U8(uint8_t(side.held[size_t(thrown)]));
    }
    return body;
}

BodyWriter YutGame::DescribeStart() const {
    BodyWriter body = BodyWriter().U32(m_pot).U32(OnTurn());
    std::vector<uint8_t> order;
    for (const Side& side : sides) order.push_back(side.team);
    // All three teams are named, those that play first: with sides 3 and 1 the order is 3, 1, 2.
    for (uint8_t team = 1; team <= 3; ++team)
        if (!std::ranges::count(order, team)) order.push_back(team);
    for (uint8_t team : order) body.U8(team);
    body.U8(uint8_t(room.Count(Role::Player)));
    for (const Side& side : sides)
        for (size_t i = 0; i < side.players.size(); ++i) body.U32(side.players[i]).U8(side.team).U8(uint8_t(i));
    return AddTeams(body, false);
}

void YutGame::OnStartNamed() {
    StakeGame::OnStartNamed();
    Wait(pace.startAhead + OPENING);
}

void YutGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == START) TellOnly(member, START, DescribeStart());
}

// Others ask too, when their show is over. That needs no answer.
void YutGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    constexpr uint8_t OWN_TURN = 1;
    if (subType == START) return TellOnly(member, START, DescribeStart());
    if (!IsRunning() || m_isOver) return;
    if (subType == DEBUG) {  // a developer chooses the throw
        uint8_t thrown = body.U8();
        if (!m_isCasting || member.Uid() != OnTurn() || thrown < DO || thrown > OUT) return;
        nextThrows.push_front(Throw(thrown));
        return Cast();
    }
    if (subType != CAST && subType != MOVE_UNIT) return;
    uint8_t isTurn = body.U8();
    // The count must be that of the latest answer, so a request sent before the timer acted can't
    // act a second time.
    if (isTurn != OWN_TURN || body.U32() != m_answers || member.Uid() != OnTurn()) return;
    if (subType == CAST && m_isCasting) Cast();
    if (subType != MOVE_UNIT || m_isCasting) return;
    uint8_t unit = body.U8(), target = body.U8();
    auto thrown = Throw(body.U8());
    if (MayMove(unit, target, thrown)) Move(unit, target, thrown);
}

// ---- Turns

void YutGame::Wait(double showSeconds) {
    constexpr double TO_THINK = 1.2;
    const Member* player = room.Find(OnTurn());
    bool isComputer = player && player->IsComputer();
    // The count is captured here, and ActFor does nothing once it has moved on. After a cast a
    // computer acts in 3 + 1.2 seconds, and a silent client is replaced after 3 + 14.
    After(showSeconds + (isComputer ? TO_THINK : LONGEST_THOUGHT), [this, answers = m_answers] { ActFor(answers); });
}

void YutGame::PassTurn() {
    Side& side = Current();
    // Throws that are left lapse with the turn, such as a step back with nobody on the board.
    side.held.fill(0);
    // The side's next player is chosen now, but comes on only when the turn has gone round to this
    // side again.
    side.next = (side.next + 1) % side.players.size();
    m_turn = (m_turn + 1) % sides.size();
}

// A computer player, or one whose client is silent: whoever is furthest goes first, unless somebody can be sent home.
void YutGame::ActFor(uint32_t answers) {
    if (answers != m_answers || m_isOver || sides.empty()) return;
    if (m_isCasting) return Cast();
    Side& side = Current();
    struct Choice {
        int worth = -1;
        uint8_t unit = 0, target = 0;
        Throw thrown{};
    } best;
    for (int thrown = DO; thrown <= BACK_DO; ++thrown) {
        if (side.held[size_t(thrown)] == 0) continue;
        for (uint8_t unit = 0; unit < side.units.size(); ++unit)
            for (uint8_t target : Targets(side.units[unit].stone, Throw(thrown))) {
                // A stone's number serves as its worth, and each rival on it adds 60. Catching one
                // on 12 gives 72, more than any empty stone but less than finishing with 100;
                // catching two there gives 132 and beats even that. On a tie the first move found
                // stays.
                int worth = target == FINISH ? 100 : target;
                for (const Side& other : sides)
                    for (const Unit& rival : other.units)
                        if (other.team != side.team && rival.stone == target && target != FINISH) worth += 60;
                if (worth > best.worth) best = {worth, unit, target, Throw(thrown)};
            }
    }
    if (best.worth >= 0) return Move(best.unit, best.target, best.thrown);
    PassTurn();  // nothing can move
    m_isCasting = true;
    Wait(0);
}

void YutGame::Cast() {
    // Of 17 equal chances DO has 3, GE 5, GEOL 4, YUT 2, and MO, BACK_DO and OUT have one each.
    constexpr Throw CHANCES[] = {DO, DO, DO, GE, GE, GE, GE, GE, GEOL, GEOL, GEOL, GEOL, YUT, YUT, MO, BACK_DO, OUT};
    Throw thrown = CHANCES[room.world.Dice() % std::size(CHANCES)];
    if (!nextThrows.empty()) {
        thrown = nextThrows.front();
        nextThrows.pop_front();
    }
    uint32_t player = OnTurn();
    Side& side = Current();
    if (thrown != OUT) ++side.held[thrown];
    bool throwsAgain = thrown == YUT || thrown == MO;
    // Earlier throws count too: after YUT and then OUT, the YUT can still be used and the turn
    // stays. This must be asked before PassTurn empties them.
    bool canMove = side.HasMoves();
    BodyWriter body = BodyWriter().U32(player).U8(thrown).U32(m_pot);
    if (!throwsAgain && !canMove) PassTurn();
    // If the turn has passed, it is the next side that must cast. The teams are added after that,
    // so the message shows the emptied throws and the new player.
    m_isCasting = throwsAgain || !canMove;
    AddTeams(body, true).U8(m_isCasting).U32(OnTurn());
    ++m_answers;
    Tell(CAST, body);
    Wait(CAST_SHOW);
}

// The ways over the board, from where the unit stands.
std::set<uint8_t> YutGame::Targets(uint8_t stone, Throw thrown) {
    static const std::vector<std::vector<uint8_t>> diagonals = {
        {5, 21, 22, 25, 23, 24, 15}, {10, 26, 27, 25, 28, 29, 20}, {25, 28, 29, 20}};
    if (stone == FINISH || thrown == NONE || thrown == OUT) return {};
    if (thrown == BACK_DO) {
        if (stone == HOME) return {};
        if (stone == 1 || stone == 20) return {uint8_t(21 - stone)};
        // Where two ways meet there are two steps back, and the mover chooses: from 25 to 22 or
        // 27, from 15 to 24 or 14.
        std::set<uint8_t> back;
        for (const auto& way : diagonals)
            for (size_t i = 1; i < way.size(); ++i)
                if (way[i] == stone) back.insert(way[i - 1]);
        if (stone < 20) back.insert(uint8_t(stone - 1));
        return back;
    }
    // Who stands on a crossing turns off. Who only passes the centre goes straight on.
    const std::vector<uint8_t>* way = nullptr;
    size_t place = 0;
    for (const auto& diagonal : diagonals)
        for (size_t i = 0; i + 1 < diagonal.size(); ++i) {
            bool isCentre = diagonal[i] == 25;
            // A unit on the centre takes the third way only, any other the first two. So GE leads
            // from 22 over 25 to 23, but from 25 over 28 to 29. The last stone of a way is left
            // out, for it belongs to the outer ring again.
            if (diagonal[i] == stone && isCentre == (&diagonal == &diagonals[2])) way = &diagonal, place = i;
        }
    // The throws DO to MO have their number of steps as values. Behind the end of a diagonal the
    // ring goes on, so GE from 24 passes 15 and ends on 16. A step beyond 20 finishes, and steps
    // left over are lost.
    for (int left = thrown; left > 0; --left) {
        if (way && place + 1 < way->size())
            stone = (*way)[++place];
        else
            way = nullptr, stone = stone >= 20 ? uint8_t(FINISH) : uint8_t(stone + 1);
        if (stone == FINISH) break;
    }
    return {stone};
}

bool YutGame::MayMove(uint8_t unitIndex, uint8_t target, Throw thrown) {
    Side& side = Current();
    // The values come from a client, so the throw and the unit are checked before they serve as
    // indices. The owner isn't asked for: whoever is on turn may move any unit of the side.
    return thrown >= DO && thrown <= BACK_DO && side.held[thrown] > 0 && unitIndex < side.units.size() &&
           Targets(side.units[unitIndex].stone, thrown).contains(target);
}

// Units that stand together move together, and whoever stands where they arrive goes home.
void YutGame::Move(uint8_t unitIndex, uint8_t target, Throw thrown) {
    uint32_t player = OnTurn();
    Side& side = Current();
    // Kept apart, because the loop changes the very stone that the others are compared with. Units
    // at HOME don't count as standing together and start one by one.
    uint8_t from = side.units[unitIndex].stone;
    for (uint8_t i = 0; i < side.units.size(); ++i)
        if (i == unitIndex || (from != HOME && side.units[i].stone == from)) side.units[i].stone = target;
    bool hasCaught = false;
    for (Side& other : sides)
        for (Unit& unit : other.units)
            if (other.team != side.team && unit.stone == target && target != FINISH) {
                unit.stone = HOME;
                hasCaught = true;
            }
    --side.held[thrown];
    m_isOver = side.HasFinished();
    if (m_isOver) Award(side.players);
    BodyWriter body = BodyWriter().U32(player).U8(unitIndex).U8(target).U8(thrown).U32(m_pot);
    // A catch earns another cast, and the throws still held stay for afterwards. Without a catch
    // the side goes on moving while it can, or else the turn passes.
    m_isCasting = hasCaught || !side.HasMoves();
    if (m_isCasting && !hasCaught && !m_isOver) PassTurn();
    AddTeams(body, true).U8(m_isCasting).U32(OnTurn());
    ++m_answers;
    Tell(MOVE_UNIT, body);
    // GEOL takes 1 + 3 * 0.7 = 3.1 seconds to show, and 7.1 with a catch.
    double show = 1 + HOP * int(thrown) + (hasCaught ? CAPTURE_SHOW : 0);
    if (m_isOver)
        After(show + 20, [this] { Finish(); });
    else
        Wait(show);
}

void YutGame::OnLeave(Member& member) {
    uint32_t uid = member.Uid();
    // Asked before Forget, which may already put somebody else on turn.
    bool hadTurn = uid == OnTurn();
    Forget(uid);
    if (hadTurn) After(0, [this, uid] { GoOnWithout(uid); });
    StakeGame::OnLeave(member);
}

// A leaver's units go to a team mate. Without one they are gone, and so is the team.
void YutGame::Forget(uint32_t leaver) {
    auto side = std::ranges::find_if(sides, [=](const Side& one) { return std::ranges::count(one.players, leaver); });
    if (side == sides.end()) return;
    auto place = size_t(std::ranges::find(side->players, leaver) - side->players.begin());
    side->players.erase(side->players.begin() + ptrdiff_t(place));
    if (side->players.empty()) {
        auto index = size_t(side - sides.begin());
        sides.erase(side);
        // The side behind the one that is gone now has its index, and begins with a cast. If an
        // earlier side went, m_turn moves down to stay with the same side; if the last one had the
        // turn, it goes back to the first.
        if (index == m_turn) m_isCasting = true;
        if (index < m_turn) --m_turn;
        if (m_turn == sides.size()) m_turn = 0;
        return;
    }
    // The same for the players: `next` stays with its player, or goes to the one behind the
    // leaver, round to the first at the end. Throws that the side holds remain for the team mate.
    if (place < side->next) --side->next;
    side->next %= side->players.size();
    for (Unit& unit : side->units)
        if (unit.owner == leaver) unit.owner = side->players[0];
}

// Clients still wait for the leaver. A move of nothing tells them whose turn it is now, as soon as they hear it.
void YutGame::GoOnWithout(uint32_t leaver) {
    if (!IsRunning()) return After(1, [=, this] { GoOnWithout(leaver); });
    if (m_isOver || sides.size() < 2) return;
    BodyWriter body = BodyWriter().U32(leaver).U8(0).U8(HOME).U8(NONE).U32(m_pot);
    AddTeams(body, true).U8(m_isCasting).U32(OnTurn());
    // Raising the count also voids the timer that was set for the leaver. If nobody has cast yet,
    // clients may still be showing the opening, so the wait covers it again.
    bool isOpening = m_answers++ == 0;
    Tell(MOVE_UNIT, body);
    Wait(isOpening ? pace.startAhead + OPENING : 0);
}

// ---- The end

void YutGame::TellResult() {
    if (!IsAwarded() && sides.size() == 1) Award(sides[0].players);  // the others have left
    // A game that was broken off has no first.
    size_t best = IsAwarded() ? 1 : 2;
    std::vector<BodyWriter> rows;
    for (const Side& side : sides)
        for (uint32_t uid : side.players)
            if (const Member* member = room.Find(uid)) rows.push_back(PayOut(*member, best));
    SendResult(rows);
}

}  // namespace Local
