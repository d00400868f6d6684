/*
 * Plays its questions in a circle of timers: Ask opens one, Close judges it, GoOn waits while the
 * outcome is shown, and Preview names the next before Ask comes round again. Messages from clients
 * only note an answer or the question that a client is ready for; once all contestants are ready,
 * GoOn comes early, and otherwise the timer from Close brings it. Real players are kept in
 * m_contestants, while the crowd is just a number that CrowdsAnswers cuts down to those who were
 * right. After the last question Close plans the finish instead, and TellResult pays the players
 * who are still in.
 */
#include "server/quiz_survival/quiz_survival.h"

#include "platform/device/date_time.h"
#include "server/items/player_data.h"
#include "server/quiz/quiz_sheet.h"
#include "server/quiz_survival/quiz_event.h"
#include "server/rooms/computer_players.h"
#include "server/shop/coupons.h"

namespace Local {

static const GameOf<QuizSurvival> s_quizEvents({QuizEvent::MODE},
                                               {.fewestPlayers = ModeRules::NEVER, .visitors = Visitors::Never});

namespace {

enum Kind : uint8_t { QUESTION_LIST = 1, NEXT_QUESTION, ANSWER, OUTCOME, GAME_START };
constexpr uint8_t STATISTICS = 14;
constexpr size_t ANSWER_BYTES = 200, NAME_BYTES = 60;

// What clients show, in seconds.
constexpr double INTRO_SHOWN = 9, PREVIEW = 5, TO_ANSWER = 10, STATISTICS_SHOWN = 10, OUTCOME_SHOWN = 5;
constexpr double LATE = 3;          // an answer may be so much
constexpr double SLOW_CLIENTS = 3;  // with clients that don't say that they have shown it

}  // namespace

// The tower's questions of chance are not for a prize. The last questions are the hardest.
QuizSurvival::QuizSurvival(Room& room) : ChannelGame(room) {
    for (const Row& question : room.world.Tables.Rows("quizTable"))
        if (question.Number("quiz_type") <= QuizSheet::WORD) m_questions.push_back(&question);
    // Shuffled and cut before it is sorted, or the game would always get the easiest ones. The
    // stable sort keeps the random order among questions of the same difficulty.
    std::ranges::shuffle(m_questions, room.world.Dice);
    m_questions.resize(std::min(m_questions.size(), QUESTIONS));
    std::ranges::stable_sort(m_questions, {}, [](const Row* question) { return question->Number("difficulty"); });
    // The subscript alone makes the entry, with isIn true and no answer.
    for (const Member* player : room.Players()) m_contestants[player->Uid()];
    // A copy for this game: m_crowd falls with the questions, while m_users keeps the number who
    // began.
    m_crowd = uint32_t(room.world.Get<QuizEvent>().Crowd());
    m_users = m_crowd + uint32_t(m_contestants.size());
}

void QuizSurvival::OnLeave(Member& member) {
    // Who has left must neither hold up GoOnWhenAllAsk nor count among the survivors who share the
    // pot.
    m_contestants.erase(member.Uid());
    ChannelGame::OnLeave(member);
}

// ---- What clients say

void QuizSurvival::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    switch (subType) {
        case QUESTION_LIST:
            return TellQuestions(member);
        case NEXT_QUESTION:
            return NoteReady(member, body.U8());
        case ANSWER: {
            size_t number = body.U8();
            return NoteAnswer(member, number, body.Text(ANSWER_BYTES));
        }
    }
}

void QuizSurvival::NoteReady(const Member& member, size_t number) {
    m_contestants[member.Uid()].asksFor = number;
    if (number == 1) return TellOnly(member, NEXT_QUESTION, BodyWriter().U8(1));  // which begins with the start
    GoOnWhenAllAsk();
}

void QuizSurvival::NoteAnswer(const Member& member, size_t number, std::string text) {
    std::optional<Answer>& answer = m_contestants[member.Uid()].answer;
    // The first answer stands. One that comes after Close, or for another question, is dropped.
    if (!m_isOpen || number != m_number || answer) return;
    // Timed by the server's clock since Ask; FastestNames sorts by these seconds.
    answer = Answer{std::move(text), TimeSpan{room.world.Now() - m_askedAt}.TotalSeconds()};
}

void QuizSurvival::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == QUESTION_LIST) TellQuestions(member);
}

void QuizSurvival::TellQuestions(const Member& member) const {
    BodyWriter list = BodyWriter().U8(uint8_t(m_questions.size()));
    for (const Row* question : m_questions) list.U32(uint32_t(question->Number("quiz_id")));
    TellOnly(member, QUESTION_LIST, list);
}

// ---- A question

void QuizSurvival::OnStartNamed() {
    After(pace.startAhead, [this] {
        Tell(GAME_START);
        m_number = 1;
        After(INTRO_SHOWN, [this] { Ask(); });
    });
}

void QuizSurvival::Preview() {
    // GoOn may be taken again from here. If all clients ask 6 seconds after Close, this runs at
    // 11, and the timer of Close at 13 finds a newer number and does nothing.
    m_isGoingOn = false;
    ++m_number;
    Tell(NEXT_QUESTION, BodyWriter().U8(uint8_t(m_number)));
    After(PREVIEW, [this] { Ask(); });
}

void QuizSurvival::Ask() {
    // Only the answers are cleared. isIn stays, so who is out remains out.
    for (auto& [uid, contestant] : m_contestants) contestant.answer.reset();
    m_isOpen = true;
    m_askedAt = room.world.Now();
    After(TO_ANSWER + LATE, [this] { Close(); });
}

// Everybody hears how they have done, also those who have said nothing.
void QuizSurvival::Close() {
    m_isOpen = false;
    // This also cuts m_crowd to those who were right, so it must run just once for a question, and
    // before TellOutcome counts the survivors.
    std::map<std::string, int> counts = CrowdsAnswers(Question());
    for (const Member* player : room.Players()) {
        Contestant& contestant = m_contestants[player->Uid()];
        bool isRight = contestant.answer && contestant.answer->text == QuizSheet::RightAnswer(Question());
        // One wrong or missing answer clears it for good. Later right answers still fill the gauge
        // below, but don't bring the player back in.
        contestant.isIn &= isRight;
        if (contestant.answer && !contestant.answer->text.empty()) ++counts[contestant.answer->text];
        CouponGauge& gauge = room.world.Of<CouponGauge>(player->account);
        if (isRight) gauge.Fill(room.world, player->account);
        TellOnly(*player, ANSWER, BodyWriter().Bool(contestant.isIn).Bool(isRight).U32(gauge.value));
    }
    TellStatistics(counts);
    TellOutcome();
    double shown = STATISTICS_SHOWN + SLOW_CLIENTS;
    // The number is captured as it is now, so that GoOn can tell whether the game has moved on in
    // the meantime.
    After(shown, [this, number = m_number] { GoOn(number); });
    // Set before any GoOn can run, which it holds back after the last question; Finish then comes
    // 16 seconds after Close.
    m_isPlayedOut = m_number == m_questions.size();
    if (m_isPlayedOut) After(shown + SLOW_CLIENTS, [this] { Finish(); });
}

// A client shows the statistics and then the outcome before it asks. One that has been away doesn't ask at all.
void QuizSurvival::GoOnWhenAllAsk() {
    auto waits = [this](const auto& one) { return one.second.asksFor == m_number + 1; };
    // While a question is open, nobody can skip the rest of its time by asking for the next.
    if (!m_isOpen && std::ranges::all_of(m_contestants, waits)) GoOn(m_number);
}

void QuizSurvival::GoOn(size_t from) {
    // The exchange stands last, so that a call turned away by the other checks doesn't set the
    // flag. Of the clients' way and the timer's, only the first to get here plans a Preview.
    if (from != m_number || m_isPlayedOut || std::exchange(m_isGoingOn, true)) return;
    After(OUTCOME_SHOWN, [this] { Preview(); });
}

// ---- The crowd

// Who doesn't know a word runs out of time while typing.
std::map<std::string, int> QuizSurvival::CrowdsAnswers(const Row& question) {
    constexpr int KNOW_IT[] = {95, 88, 78, 66};  // of a hundred, by difficulty
    // A difficulty outside the table takes the nearest end: 5 counts as 3, so 66 of a hundred know
    // it.
    int knowIt = KNOW_IT[std::clamp<int64_t>(question.Number("difficulty"), 0, 3)];
    std::map<std::string, int> counts;
    uint32_t stillIn = 0;
    for (uint32_t i = 0; i < m_crowd; ++i) {
        bool isRight = Happens(room.world, knowIt);
        std::string answer = QuizSheet::AnswerOf(room.world, question, isRight);
        if (answer.empty()) answer = QuizSheet::RightAnswer(question), answer.resize(answer.size() - 1 - i % 2);
        ++counts[answer];
        stillIn += isRight;
    }
    // Assigned only after the loop, which still runs up to the old number.
    m_crowd = stillIn;
    return counts;
}

// The most frequent first: clients show four.
void QuizSurvival::TellStatistics(const std::map<std::string, int>& counts) const {
    constexpr size_t MOST = 20;
    std::vector<std::pair<std::string, int>> answers(counts.begin(), counts.end());
    // The map hands them over sorted by text, and the stable sort leaves answers with equal counts
    // in that order.
    std::ranges::stable_sort(answers, std::greater(), &std::pair<std::string, int>::second);
    // Summed before the list is cut, so the total also covers answers that are not sent.
    uint32_t total = 0;
    for (const auto& [text, count] : answers) total += count;
    answers.resize(std::min(answers.size(), MOST));
    BodyWriter body = BodyWriter().U8(STATISTICS).U8(uint8_t(m_number)).U32(total).U8(uint8_t(answers.size()));
    for (const auto& [text, count] : answers) body.Text(text, ANSWER_BYTES).U32(count);
    room.TellAll(439, body);
}

// ---- The standing

uint32_t QuizSurvival::Survivors() const {
    return m_crowd + uint32_t(std::ranges::count_if(m_contestants, [](const auto& one) { return one.second.isIn; }));
}

uint32_t QuizSurvival::Share() const {
    // Rounded down: 3000 among 7 survivors is 428 each, and the other 4 go to nobody.
    return room.world.Get<QuizEvent>().Prize().amount / std::max(Survivors(), 1u);
}

BodyWriter QuizSurvival::Standing() const {
    uint32_t pot = room.world.Get<QuizEvent>().Prize().amount;
    // With no survivors Share divides by 1 and would give the whole pot, so 0 is sent instead.
    return BodyWriter().U32(pot).U32(Survivors() == 0 ? 0 : Share()).U32(m_users).U32(Survivors());
}

void QuizSurvival::TellOutcome() {
    BodyWriter body =
        BodyWriter().Text(QuizSheet::RightAnswer(Question()), ANSWER_BYTES).U8(uint8_t(m_number)).Raw(Standing());
    for (const std::string& name : FastestNames()) body.Text(name, NAME_BYTES);
    Tell(OUTCOME, body);
}

// Three of the crowd have names, and are not slow.
std::vector<std::string> QuizSurvival::FastestNames() {
    std::vector<std::pair<double, std::string>> fastest;
    for (uint32_t i = 0; i < std::min(m_crowd, 3u); ++i) {
        uint8_t gender = i % 2 == 0 ? GameAccount::FEMALE : GameAccount::MALE;
        // Question 1 takes the indexes 3, 4 and 5, question 4 takes 0, 1 and 2, and question 5 is
        // back at 3.
        GameAccount& one = room.world.Get<ComputerPlayers>().Regular(gender, (m_number * 3 + i) % 12);
        // From 2.5 to 5.4 seconds, in steps of a tenth.
        fastest.emplace_back(2.5 + 0.1 * double(room.world.Dice() % 30), one.name);
    }
    for (const Member* player : room.Players()) {
        const Contestant& contestant = m_contestants[player->Uid()];
        // Who is still in has an answer, since Close has just cleared isIn for those without one.
        // This must therefore run after its loop over the players.
        if (contestant.isIn) fastest.emplace_back(contestant.answer->seconds, player->account.name);
    }
    std::ranges::sort(fastest);
    // There are three names even if fewer were right; the rest stay empty, so the message keeps
    // its length.
    std::vector<std::string> names(3);
    for (size_t i = 0; i < std::min(fastest.size(), names.size()); ++i) names[i] = fastest[i].second;
    return names;
}

// Who stops it early has won nothing.
void QuizSurvival::TellResult() {
    for (const Member* player : room.Players())
        if (m_isPlayedOut && m_contestants[player->Uid()].isIn) Pay(player->account);
    room.TellAll(347, BodyWriter().U16(Mode()).Raw(Standing()));
}

void QuizSurvival::Pay(GameAccount& winner) const {
    constexpr uint32_t BEAT = 0, CASH = 105;
    Belongings& own = room.world.Of<Belongings>(winner);
    uint32_t currency = room.world.Get<QuizEvent>().Prize().currency;
    (currency == BEAT ? own.beat : currency == CASH ? own.cash : own.gold) += Share();
    AnnounceMoney(room.world, winner);
}

void CouponGauge::Fill(GameWorld& world, GameAccount& account) {
    constexpr uint32_t COUPON = 1;
    value += STEP;
    if (value < FULL) return;
    // Subtracted, not set to 0, so that anything above FULL would carry over. At 5 a time, 200
    // right answers make a coupon.
    value -= FULL;
    world.Of<CouponBook>(account).Add(COUPON);
}

}  // namespace Local
