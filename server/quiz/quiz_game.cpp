/*
 * Runs a quiz in a room, from drawing the questions to paying out the gold. A round goes from
 * Between to Question to Judge and back, and a wheel, with or without a question of its own, comes
 * in between when a player has taken a chance. Clients' messages and timers both drive it;
 * entering a new step raises m_step, which makes the timers of the step before do nothing.
 * chanceTaker tells the two sorts of round apart: it is 0 while a question is for all.
 */
#include "server/quiz/quiz_game.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/play/career.h"
#include "server/play/rewards.h"
#include "server/quiz/quiz_sheet.h"
#include "server/rooms/computer_players.h"

namespace Local {

// The kinds take turns.
QuizGame::QuizGame(Room& room) : ChannelGame(room) {
    DrawSeed();
    std::vector<uint32_t> ofKind[3];
    for (int kind : {0, 1, 2}) ofKind[kind] = QuizSheet::Draw(room.world, kind + 1, QUESTIONS / 3);
    // Question 7, counted from 0, is the third of the second kind: 7 % 3 is 1 and 7 / 3 is 2.
    // QUESTIONS has to divide by 3, or the last would look past the end of a kind.
    for (int i = 0; i < QUESTIONS; ++i) questions.push_back(ofKind[i % 3].at(size_t(i / 3)));
    for (const Row& card : room.world.Tables.Rows("tbl_quiz_chance")) cards.push_back(uint32_t(card.Number("uid")));
    m_cardsLeft = cards;
}

void QuizGame::TellList(const Member& member) const {
    BodyWriter list = BodyWriter().U8(uint8_t(questions.size()));
    for (uint32_t id : questions) list.U32(id);
    list.U8(uint8_t(cards.size()));
    for (uint32_t id : cards) list.U32(id);
    TellOnly(member, LIST, list);
}

// ---- Time

void QuizGame::Expect(double seconds, void (QuizGame::*step)()) {
    // The step is noted now and compared when the time is up, so a timer from a step that has been
    // left does nothing. Raise m_step before setting the timers of a new step, or they die with
    // the old ones.
    After(seconds, [this, step, expected = m_step] {
        if (m_step == expected) (this->*step)();
    });
}

// Keeps a step half a second away from what was told last. Told 0.2 seconds ago, it comes in 0.3;
// told 2 seconds ago, in 0.01. Either way it goes through a timer and does not run within the
// caller.
void QuizGame::Apart(void (QuizGame::*step)()) {
    constexpr double DISTANCE = 0.5;
    double passed = TimeSpan{room.world.Now() - m_lastTold}.TotalSeconds();
    Expect(std::max(DISTANCE - passed, 0.01), step);
}

// ---- From one question to the next

void QuizGame::OnStartNamed() {
    AwaitNext(pace.startAhead + OPENING);
}

void QuizGame::AwaitNext(double clientsNeed) {
    ++m_step;
    m_phase = Phase::Between;
    m_wantNext.clear();
    chanceTaker = 0;
    if (!IsAlone()) Expect(clientsNeed + GRACE, asked < QUESTIONS ? &QuizGame::Next : &QuizGame::Finish);
    constexpr int IN_A_HUNDRED = 8;
    if (!computersTakeChances || asked == 0 || asked >= QUESTIONS) return;
    // Judge passes RESULT + MAP, and STANDINGS if they are shown, so taking off MAP lets the
    // computers act from 0.3 seconds after the results and standings.
    LetComputersAct(clientsNeed - MAP + 0.3, clientsNeed - 0.5, [this, step = m_step](Member& computer) {
        if (m_step == step && Happens(room.world, IN_A_HUNDRED)) TakeChance(computer);
    });
}

// The others are about to ask too, and may still take a chance. One that is taken before the standings comes after
// them.
void QuizGame::Ask(const Member& member) {
    constexpr double PATIENCE = 0.7;
    if (m_phase != Phase::Between || asked >= QUESTIONS) return;
    bool isFirst = m_wantNext.empty();
    m_wantNext.insert(member.Uid());
    double standings = TimeSpan{m_standingsEnd - room.world.Now()}.TotalSeconds();
    // The first to ask starts the timer and later ones add none. With 2 seconds of standings left
    // it waits 2; once they are over the rest is negative and 0.7 holds.
    if (isFirst) Expect(std::max(PATIENCE, standings), &QuizGame::Next);
}

void QuizGame::TakeChance(const Member& member) {
    bool mayTake = m_phase == Phase::Between && chanceTaker == 0 && asked < QUESTIONS && !IsAlone() && IsRunning();
    // The insert comes last, so a wish at the wrong time does not use up the player's single
    // chance.
    if (!mayTake || !m_haveTakenChance.insert(member.Uid()).second) return;
    chanceTaker = member.Uid();
    Tell(CHANCE_TAKEN, BodyWriter().U32(chanceTaker));
}

void QuizGame::Next() {
    Apart(room.Find(chanceTaker) ? &QuizGame::OpenChance : &QuizGame::AskAll);
}

void QuizGame::AskAll() {
    ++m_step;
    m_phase = Phase::Question;
    m_question = questions[size_t(asked++)];
    m_card = chanceTaker = 0;
    m_answers.clear();
    m_lastTold = room.world.Now();
    Tell(START, BodyWriter().U8(uint8_t(asked)).U8(2).U32(0).U32(0).U32(m_question));
    if (!IsAlone()) Expect(TO_ANSWER + GRACE, &QuizGame::Judge);
    // The min keeps the range in order when slowestAnswer is below 2.5: at 2 both ends are 2. The
    // captured step drops an answer that comes after the question has closed.
    LetComputersAct(std::min(2.5, slowestAnswer), slowestAnswer, [this, step = m_step](Member& computer) {
        bool isRight = double(room.world.Dice() % 1000) < 1000 * skill;
        if (const Row* question = QuizSheet::Find(room.world, m_question); m_step == step && question)
            Take(computer, QuizSheet::AnswerOf(room.world, *question, isRight));
    });
}

// ---- Chances

// Each card is drawn once. A place whose card has been drawn is a blank.
void QuizGame::OpenChance() {
    ++m_step;
    m_phase = Phase::Wheel;
    m_isSpun = false;
    m_answers.clear();
    // Picked from the whole wheel and not from the cards left, so blanks grow more likely: with 4
    // of 10 cards gone, 4 places in 10 are blank. There must be at least one card to divide by.
    size_t place = room.world.Dice() % cards.size();
    auto card = std::ranges::find(m_cardsLeft, cards[place]);
    m_card = card == m_cardsLeft.end() ? 0 : *card;
    if (m_card) m_cardsLeft.erase(card);
    // A nextCard that is set replaces the drawn one and is used up; the drawn card has left
    // m_cardsLeft all the same.
    m_card = std::exchange(nextCard, std::nullopt).value_or(m_card);
    m_question = QuizSheet::Draw(room.world, QuizSheet::OX + int(room.world.Dice() % 2), 1).at(0);
    m_lastTold = room.world.Now();
    Tell(START, BodyWriter().U8(uint8_t(asked)).U8(1).U32(chanceTaker).U32(m_card).U32(m_question));
    const Member* taker = room.Find(chanceTaker);
    Expect(taker && taker->IsComputer() ? 1.5 + double(room.world.Dice() % 30) / 10 : WHEEL_COUNT + GRACE,
           &QuizGame::Spin);
}

void QuizGame::Spin() {
    // The phase stays Wheel while it turns, so m_isSpun is what stops a second spin from starting
    // the turning time anew.
    if (m_phase != Phase::Wheel || std::exchange(m_isSpun, true)) return;
    ++m_step;
    m_lastTold = room.world.Now();
    Tell(SPIN);
    Expect(WHEEL, &QuizGame::EndWheel);
}

void QuizGame::EndWheel() {
    const Row* card = m_card ? room.world.Tables.Find("tbl_quiz_chance", "uid", m_card) : nullptr;
    if (!card || card->Number("question") == 0) {
        // 0 tells Judge that there was no question, and JudgeChance then applies the card without
        // an answer.
        m_question = 0;
        return Apart(&QuizGame::Judge);
    }
    const Member* taker = room.Find(chanceTaker);
    if (!taker) return Apart(&QuizGame::Judge);  // nobody is left to answer
    ++m_step;
    m_phase = Phase::Question;
    Expect(TO_ANSWER + GRACE, &QuizGame::Judge);
    if (!taker->IsComputer()) return;
    // The computer answers after 3 to 7.9 seconds. The taker is looked up again then, as it may
    // have left the room.
    After(3 + double(room.world.Dice() % 50) / 10, [this, step = m_step] {
        const Row* question = QuizSheet::Find(room.world, m_question);
        const Member* computer = room.Find(chanceTaker);
        bool isRight = double(room.world.Dice() % 1000) < 1000 * skill;
        if (m_step == step && computer && question)
            Take(*computer, QuizSheet::AnswerOf(room.world, *question, isRight));
    });
}

// ---- Answers

void QuizGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    constexpr uint8_t WANTS_CHANCE = 1;
    switch (subType) {
        case LIST:
            return TellList(member);
        case START:
            // A wish for a chance is also a wish to go on. It is entered before Ask can start the
            // timer.
            if (body.U8() == WANTS_CHANCE) TakeChance(member);
            return Ask(member);
        case ANSWER:
            return Take(member, body.Text(ANSWER_BYTES));
        case SPIN:
            if (member.Uid() == chanceTaker) Apart(&QuizGame::Spin);
    }
}

void QuizGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == LIST) TellList(member);
}

// Whoever has let the time run out has no place among those who have answered.
void QuizGame::Take(const Member& member, const std::string& answer) {
    // In a chance the taker alone may answer, so m_answers holds one entry at most.
    bool isMeant = m_phase == Phase::Question && (chanceTaker == 0 || chanceTaker == member.Uid());
    if (!isMeant || std::ranges::count(m_answers, member.Uid(), &Answer::uid)) return;
    m_answers.push_back({member.Uid(), answer});
    // Empty answers are kept, as their givers are through, but take no place: after two answers
    // and an empty one, the next is told as third.
    auto given = std::ranges::count_if(m_answers, [](const Answer& other) { return !other.text.empty(); });
    if (chanceTaker == 0 && !answer.empty()) Tell(ORDER, BodyWriter().U32(member.Uid()).U8(uint8_t(given)));
    EndIfAllHaveAnswered();
}

void QuizGame::EndIfAllHaveAnswered() {
    auto hasAnswered = [this](const Member* player) {
        return std::ranges::count(m_answers, player->Uid(), &Answer::uid) ||
               (chanceTaker && chanceTaker != player->Uid());
    };
    // During a chance everyone but the taker counts as having answered, so it ends early if the
    // taker leaves.
    if (m_phase == Phase::Question && std::ranges::all_of(room.Players(), hasAnswered)) Apart(&QuizGame::Judge);
}

void QuizGame::OnLeave(Member& member) {
    ChannelGame::OnLeave(member);
    // Put off until this call is over, since the leaver may still be listed in the room. Without
    // the check the others could wait for an answer that no longer comes.
    After(0, [this] { EndIfAllHaveAnswered(); });
}

// ---- Results

void QuizGame::Judge() {
    bool isChance = chanceTaker != 0;
    const Row* question = m_question ? QuizSheet::Find(room.world, m_question) : nullptr;
    m_lastTold = room.world.Now();
    if (isChance)
        JudgeChance(question);
    else if (question)
        JudgeQuestion(*question);
    // asked is still MIDDLE in a chance that follows the middle question, so !isChance keeps the
    // standings from showing twice.
    bool hasStandings = !isChance && asked == MIDDLE && !IsAlone();
    if (hasStandings) m_standingsEnd = room.world.Now() + TimeSpan::FromSeconds(RESULT + STANDINGS).Ticks;
    // Comes last, as it clears chanceTaker, which judging and telling still read.
    AwaitNext(RESULT + MAP + (hasStandings ? STANDINGS : 0));
}

// The prizes are for so many players, by difficulty and place.
int QuizGame::PrizeOf(const Row& question, int place) const {
    // The greater count decides: with 6 in gold and 4 left in the room, the row for 6 applies. If
    // no row fits, the prize is 0.
    for (const Row& row : room.world.Tables.Rows("tbl_quiz_gameresult_gold"))
        if (row.Number("player") == int64_t(std::max<size_t>(gold.size(), room.Players().size())) &&
            row.Number("quiz_difficulty") == question.Number("difficulty"))
            return int(row.Number(fmt::format("rank{}", place)));
    return 0;
}

// The first right answer counts for a team, and both members get its prize.
void QuizGame::JudgeQuestion(const Row& question) {
    constexpr double TEAM_BONUS = 1.2;
    std::string right = QuizSheet::RightAnswer(question);
    std::map<uint32_t, int> ranks, gains;
    std::map<uint8_t, int> places;
    int place = 0;
    for (const Answer& answer : m_answers) {
        const Member* player = room.Find(answer.uid);
        if (!player || answer.text != right) continue;
        if (!IsTeamGame()) {
            ranks[answer.uid] = ++place;
            gains[answer.uid] = PrizeOf(question, place);
            continue;
        }
        // Answers lie in order of arrival. Right ones from teams A, B and A give ranks 1, 2 and 1,
        // and the second A uses up no place.
        if (!places.contains(player->team)) places[player->team] = ++place;
        ranks[answer.uid] = places[player->team];
    }
    for (auto [uid, rank] : ranks) ++m_known[uid];
    // places stays empty without teams, so this adds nothing there. In a team game a prize of 12
    // becomes 14.4 and is rounded to 14.
    for (const Member* player : room.Players())
        if (places.contains(player->team))
            gains[player->Uid()] = int(std::lrint(PrizeOf(question, places[player->team]) * TEAM_BONUS));
    TellAnswers(right, ranks, gains);
}

void QuizGame::JudgeChance(const Row* question) {
    enum Target { LEADERS = 1, LAST, ALL };
    const Row* card = m_card ? room.world.Tables.Find("tbl_quiz_chance", "uid", m_card) : nullptr;
    std::string right = question ? QuizSheet::RightAnswer(*question) : "";
    bool isRight = question && !m_answers.empty() && m_answers[0].text == right;
    std::map<uint32_t, int> ranks, gains;
    if (isRight) ranks[chanceTaker] = 1;
    const Member* taker = room.Find(chanceTaker);
    if (card && taker && (isRight || !question)) {
        // Nobody gives to their own side, or takes from it.
        auto isMate = [&](const Member* player) {
            return player == taker || (IsTeamGame() && player->team == taker->team);
        };
        // Measured among the others alone, without the taker's side. If they have 30, 30 and 10,
        // LEADERS reaches both with 30.
        uint32_t most = 0, least = UINT32_MAX;
        for (const Member* player : room.Players()) {
            if (isMate(player)) continue;
            most = std::max(most, gold[player->Uid()]);
            least = std::min(least, gold[player->Uid()]);
        }
        std::vector<uint32_t> own, others;
        for (const Member* player : room.Players()) {
            int64_t target = card->Number("target");
            uint32_t amount = gold[player->Uid()];
            bool isReached =
                target == ALL || (target == LEADERS && amount == most) || (target == LAST && amount == least);
            if (isMate(player) || isReached) (isMate(player) ? own : others).push_back(player->Uid());
        }
        int ownGain = int(card->Number("gold")), othersGain = int(card->Number("gold_others"));
        int sum = std::abs(ownGain) * int(own.size());
        // Equal and opposite amounts mean that gold changes hands, so no more may arrive than
        // leaves. Other cards pay each side by itself.
        if (othersGain == -ownGain) {
            gains = ownGain < 0 ? HandOver(sum, own, others) : HandOver(sum, others, own);
        } else {
            for (uint32_t uid : own) gains[uid] = ownGain;
            for (uint32_t uid : others) gains[uid] = othersGain;
        }
    }
    TellAnswers(right, ranks, gains);
}

// The takers get what the givers had, and no more. Those who are level share it, and stay level.
std::map<uint32_t, int> QuizGame::HandOver(int sum, const std::vector<uint32_t>& givers,
                                           const std::vector<uint32_t>& takers) {
    std::map<uint32_t, int> gains;
    if (givers.empty() || takers.empty()) return gains;
    // A sum of 20 from 3 givers is 7 each, rounded up. If they have 50, 4 and 9, they give 7, 4
    // and 7, and 2 takers get 9 each of the 18. Could all pay in full, 21 would be given and 20
    // shared.
    int share = (sum + int(givers.size()) - 1) / int(givers.size()), given = 0;
    for (uint32_t uid : givers) {
        gains[uid] = -std::min(share, int(gold[uid]));
        given -= gains[uid];
    }
    for (uint32_t uid : takers) gains[uid] = std::min(sum, given) / int(takers.size());
    return gains;
}

// Of two at one table the one who was right comes last: that is the outcome that the table shows.
void QuizGame::TellAnswers(const std::string& right, const std::map<uint32_t, int>& ranks,
                           const std::map<uint32_t, int>& gains) {
    auto valueOf = [](const std::map<uint32_t, int>& values, uint32_t uid) {
        auto found = values.find(uid);
        return found == values.end() ? 0 : found->second;
    };
    std::vector<Member*> players = room.Players();
    std::ranges::stable_sort(players, {}, [&](const Member* player) { return ranks.contains(player->Uid()); });
    BodyWriter result = BodyWriter().Text(right, TOLD_ANSWER_BYTES).U8(chanceTaker ? 1 : 2).U32(chanceTaker);
    result.U8(uint8_t(players.size()));
    for (const Member* player : players) {
        uint32_t uid = player->Uid();
        // Gold stops at 0, and the message carries what really changed: 5 with a loss of 8 gives 0
        // and -5.
        int64_t before = gold[uid], after = std::max<int64_t>(before + valueOf(gains, uid), 0);
        gold[uid] = uint32_t(after);
        auto answer = std::ranges::find(m_answers, uid, &Answer::uid);
        result.U32(uid).U32(gold[uid]).Text(answer == m_answers.end() ? "" : answer->text, TOLD_ANSWER_BYTES);
        result.U8(uint8_t(valueOf(ranks, uid))).I32(int32_t(after - before));
    }
    Tell(ANSWER, result);
}

// ---- The end

void QuizGame::TellResult() {
    constexpr uint32_t BEAT_FOR_A_GOLD = 5;
    constexpr uint8_t FOR_GOOD = 4;
    std::vector<BodyWriter> rows;
    for (const Member* player : room.Players()) {
        uint32_t won = gold[player->Uid()], beat = BEAT_FOR_A_GOLD * won;
        Belongings& own = room.world.Of<Belongings>(player->account);
        own.gold += won;
        own.beat += beat;
        // Players who are level share a place: 50, 50 and 30 come 1, 1 and 3. In a team game the
        // set holds a team once, however many of its members are ahead.
        std::set<uint32_t> ahead;  // players, or teams
        for (const Member* other : room.Players())
            if (gold[other->Uid()] > won) ahead.insert(IsTeamGame() ? other->team : other->Uid());
        // It lies behind the last question, and is lost with the first wrong answer.
        Prize prize{Reward::NO_PRIZE, 0};
        // m_known is raised in JudgeQuestion for a player's own right answers, so neither a
        // teammate's nor those to chances count here.
        if (m_known[player->Uid()] == QUESTIONS) prize = GiveMaterial(room.world, player->account);
        rows.push_back(BodyWriter()
                           .U8(uint8_t(player->slot))
                           .U8(uint8_t(1 + ahead.size()))
                           .U32(won)
                           .U32(beat)
                           .U32(room.world.Of<Career>(player->account).magic)
                           .U8(prize.kind)
                           .U32(prize.id)
                           .U8(FOR_GOOD)
                           .U32(0));
    }
    SendResult(rows);
}

static const GameOf<QuizGame> s_quizzes[] = {{{23}}, {{34}, {.teams = Teams::Pairs, .fewestPlayers = 4}}};

}  // namespace Local
