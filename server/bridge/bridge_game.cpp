/*
 * Runs a counting game in rounds: a rest in which a seed is shared, a question with answers, the
 * judgement, then another rest or the end. Messages from clients and timers can both bring the
 * next step, whichever comes first. m_isResting tells which half the game is in and turns away
 * repeated steps, while m_step makes timers of earlier steps do nothing.
 */
#include "server/bridge/bridge_game.h"

#include "server/items/belongings.h"
#include "server/play/career.h"

namespace Local {

namespace {

constexpr uint8_t USUAL_ROUNDS = 6, NO_ROUND = 101;
// What the clients show, in seconds.
constexpr double INTRO = 5.2, QUESTION = 6, CROSSING = 8, OUTCOME = 8;
// How much longer a player's client may take.
constexpr double GRACE = 4;
constexpr double BETWEEN_MESSAGES = 0.5;  // those that come closer together are taken for old ones

double SecondsToAnswer(const BridgeGame::Round& round) {
    return round.number <= USUAL_ROUNDS ? 15 : 20;
}

}  // namespace

void BridgeFame::Note(uint32_t reached, const std::string& name) {
    constexpr size_t MOST_NAMES = 8;
    // The exchange returns the old level, so the names go only when it is beaten. From level 5,
    // reaching 7 clears them; reaching 5 afterwards adds nobody.
    if (reached > std::exchange(level, std::max(level, reached))) names.clear();
    if (reached < level || std::ranges::count(names, name)) return;
    if (names.size() == MOST_NAMES) names.erase(names.begin());
    names.push_back(name);
}

BridgeGame::BridgeGame(Room& room) : ChannelGame(room) {
    for (const Member* player : room.Players()) {
        gold[player->Uid()] = 0;
        m_inStep.insert(player->Uid());
    }
}

// ---- Moving on

void BridgeGame::MoveOnIn(double seconds, std::function<void()> step) {
    // Counted up even if no timer follows, because this is what cancels the one still running,
    // such as that of a round judged early.
    ++m_step;
    std::vector<Member*> players = room.Players();
    // A lone person who answered the last round, or is still before the first, holds nobody up, so
    // no time limit is set.
    bool isWaitedFor = HasPeoplePlaying() && players.size() == 1 && m_inStep.contains(players[0]->Uid());
    if (isWaitedFor) return;
    After(seconds, [this, step = std::move(step), before = m_step] {
        if (m_step == before) step();
    });
}

void BridgeGame::OnStartNamed() {
    Rest(pace.startAhead + INTRO);
}

void BridgeGame::Rest(double seconds) {
    m_isResting = true;
    m_hasSeed = false;
    MoveOnIn(seconds + GRACE, [this] {
        // Does nothing if a client's seed has already been shared in this rest.
        ShareSeed(room.world.Dice() % 50'000);
        After(BETWEEN_MESSAGES, [this] { BeginRound(); });
    });
}

// Everybody proposes one; the first counts.
void BridgeGame::OnSeed(const Member& member, uint32_t seed) {
    if (member.role == Role::Player && IsRunning() && m_isResting) ShareSeed(seed);
}

void BridgeGame::ShareSeed(uint32_t seed) {
    if (!std::exchange(m_hasSeed, true)) TellSeed(seed);
}

void BridgeGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == HALL_OF_FAME) return TellFame(member);
    if (!IsRunning()) return;
    // During a rest the coming round is meant, otherwise the running one: after round 3 a START
    // has to say 4, and so does a RESULT while round 4 runs.
    bool isForNext = body.U8() == round.number + m_isResting;
    if (subType == START && isForNext && m_hasSeed) BeginRound();
    if (subType == RESULT && isForNext && !m_isResting) TakeAnswer(member, body.Text(100));
}

void BridgeGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == HALL_OF_FAME) TellFame(member);
}

void BridgeGame::OnLeave(Member& member) {
    ChannelGame::OnLeave(member);
    // Put off until the leaving is over: the one who goes may have been the last without an
    // answer.
    After(0, [this] { JudgeIfAllHaveAnswered(); });
}

// ---- A round

BridgeGame::Round BridgeGame::Compose(uint8_t number) const {
    Round next{.number = number, .question = uint8_t(number % 2 ? 1 : 2)};
    // Two kinds in rounds 1 and 2, three in 3 and 4, and four from round 5 on.
    next.kinds = uint8_t(std::min(4, 2 + (number - 1) / 2));
    next.vehicles = uint16_t(8 + 3 * number);
    // Round 1 has 11 vehicles and an answer from 2 to 4; round 6 has 26 and an answer from 2 to 9.
    next.answer = uint16_t(2 + room.world.Dice() % (next.vehicles / 3));
    next.gold = (number <= USUAL_ROUNDS ? 10u : 20u) * number;
    next.seconds = uint8_t(10 + number);
    next.speed = 1 + 0.05f * float(number - 1);
    return next;
}

void BridgeGame::BeginRound() {
    // A client's START and the timer may both get here; only the first ends the rest and counts
    // the round up.
    if (!std::exchange(m_isResting, false)) return;
    round = Compose(uint8_t(round.number + 1));
    answers.clear();
    BodyWriter body = BodyWriter().U8(round.number).U8(round.question).U8(round.kinds).U16(round.vehicles);
    Tell(START, body.U16(round.answer).U32(round.gold).U8(round.seconds).F32(round.speed));

    // In round 1 the crossing is over after 6 + 11 + 8 = 25 seconds. Computers answer between 26
    // and 38, and the timer judges at 44.
    double crossed = QUESTION + round.seconds + CROSSING, limit = SecondsToAnswer(round);
    MoveOnIn(crossed + limit + GRACE, [this] { Judge(); });
    LetComputersAct(crossed + 1, crossed + limit - 2, [this, number = round.number](Member& computer) {
        constexpr uint32_t PERCENT_RIGHT = 70;
        if (m_isResting || round.number != number) return;
        uint32_t dice = room.world.Dice();
        // A wrong answer is one or two too many: a roll ending in 71 is past the 70 and odd, so it
        // adds 2.
        int off = dice % 100 < PERCENT_RIGHT ? 0 : 1 + int(dice % 2);
        TakeAnswer(computer, std::to_string(round.answer + off));
    });
}

void BridgeGame::TakeAnswer(const Member& member, const std::string& text) {
    if (!answers.emplace(member.Uid(), text).second) return;
    Tell(ORDER, BodyWriter().U8(round.number).U32(member.Uid()));
    JudgeIfAllHaveAnswered();
}

void BridgeGame::JudgeIfAllHaveAnswered() {
    auto hasAnswered = [this](const Member* player) { return answers.contains(player->Uid()); };
    if (!m_isResting && std::ranges::all_of(room.Players(), hasAnswered)) Judge();
}

void BridgeGame::Judge() {
    const std::string right = std::to_string(round.answer);
    bool isBonus = round.number > USUAL_ROUNDS, isBonusNext = round.number >= USUAL_ROUNDS, isAnybodyRight = false;
    m_inStep.clear();
    BodyWriter records;
    std::vector<Member*> players = room.Players();
    for (Member* player : players) {
        // Has to come before the next line, where the lookup creates an empty answer for whoever
        // gave none.
        if (answers.contains(player->Uid())) m_inStep.insert(player->Uid());
        const std::string& answer = answers[player->Uid()];
        uint32_t &won = gold[player->Uid()], &owned = room.world.Of<Belongings>(player->account).gold;
        bool isRight = answer == right;
        // Only bonus rounds cost gold, and no more than was won here or is still owned. Round 7 is
        // worth 140, so a mistake costs 70, or 50 if only 50 were won. The unsigned additions
        // below therefore cannot fall under zero.
        int change = isRight ? int(round.gold) : isBonus ? -int(std::min({won, owned, round.gold / 2})) : 0;
        won += uint32_t(change);
        owned += uint32_t(change);
        if (isRight) room.world.Shared<BridgeFame>().Note(round.number, player->account.name);
        isAnybodyRight |= isRight;
        records.U32(player->Uid()).U32(won).Text(answer, 200).I32(change);
    }
    // The condition already applies after round 6: unless somebody is right there, no bonus round
    // follows.
    bool goesOn = round.number < mostRounds && (!isBonusNext || isAnybodyRight);
    uint8_t next = goesOn ? uint8_t(round.number + 1) : NO_ROUND;
    Tell(RESULT, BodyWriter().Text(right, 200).U8(next).U8(uint8_t(players.size())).Raw(records));
    if (goesOn) return Rest(OUTCOME);
    m_isResting = true;
    MoveOnIn(OUTCOME + GRACE, [this] { Finish(); });
}

// ---- Fame and gold

void BridgeGame::TellFame(const Member& asker) const {
    const auto& fame = room.world.Shared<BridgeFame>();
    TellOnly(asker, HALL_OF_FAME,
             BodyWriter().U8(uint8_t(fame.level)).Text(fmt::format("{}", fmt::join(fame.names, " ")), 1000));
}

void BridgeGame::TellResult() {
    std::vector<Member*> players = room.Players();
    std::ranges::stable_sort(players, std::ranges::greater(), [this](Member* player) { return gold[player->Uid()]; });
    std::vector<BodyWriter> rows;
    for (Member* player : players) {
        BodyWriter& row = rows.emplace_back();
        // Equal gold shares a place: 300, 200, 200 and 100 are ranked 1, 2, 2 and 4.
        auto ahead =
            std::ranges::count_if(players, [&](Member* other) { return gold[other->Uid()] > gold[player->Uid()]; });
        row.U8(uint8_t(player->slot)).U8(uint8_t(1 + ahead)).U32(gold[player->Uid()]);
        row.U32(room.world.Of<Career>(player->account).magic).U8(255).U32(0).U8(0).U32(0);
    }
    SendResult(rows);
}

static const GameOf<BridgeGame> s_bridge({38});

}  // namespace Local
