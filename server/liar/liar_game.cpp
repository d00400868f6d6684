/*
 * Runs rounds in which one gambler, the liar, does not know the word. A round goes through the
 * liar's bet, hints in turn and a vote, and then gold moves between the liar and the fund. Each
 * phase ends when those it waits for have answered or when its timer runs out, whichever is first.
 * Enter starts a phase and thereby voids the timers of the one before. Computers play through
 * timers, and what is left of the fund is shared at the end.
 */
#include "server/liar/liar_game.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/play/career.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/room.h"

namespace Local {

namespace {

enum : uint8_t { ROUND = 1, BET, TALK, VOTE, RESULT, STATE, START, VOTE_TIME };
enum : uint8_t { NO_BET, LEAST, HALF, ALL };
constexpr size_t TIME_BYTES = 60, TEXT_BYTES = 200;
constexpr uint8_t YES = 1;

// How long the clients show what, in seconds.
constexpr double LONGEST_CHOICE = 15, INTRO = 3, OPENING = 20.67, BEFORE_TALK = 8.17, BOX_RISES = 0.35, TALK_TIME = 15,
                 TALK_ENDS = 1.35, BEFORE_VOTE = 1.5, AFTER_VOTE = 1, ROUND_RESULT = 9.5, CANCELLED = 5.17, ENDING = 8;
// How much longer slow clients are waited for.
constexpr double PATIENCE = 10, SHORT_PATIENCE = 3;

int64_t Ticks(double seconds) {
    return int64_t(seconds * TimeSpan::TicksPerSecond);
}

}  // namespace

static const GameOf<LiarGame> s_liars({63}, {.fewestPlayers = 4});

// When several rows match, the last one counts. Without a match the stake is 0.
static uint32_t StakeOf(const Room& room) {
    constexpr int LIARS = 63;
    uint32_t stake = 0;
    for (const Row& row : room.world.Tables.Rows("quiz_objecttable"))
        if (row.Number("GameMode") == LIARS) stake = uint32_t(row.Number("iPrices"));
    return stake;
}

LiarGame::LiarGame(Room& room) : StakeGame(room, StakeOf(room)) {
    pace.startAhead = 1;
}

// ---- Small things

BodyWriter LiarGame::Moment() const {
    return BodyWriter().Text(DateText(room.world.Now()), TIME_BYTES);
}

// The step rises even when the phase stays the same, as from one speaker to the next, so the old
// speaker's timers end too.
void LiarGame::Enter(Phase next) {
    phase = next;
    ++m_step;
}

void LiarGame::Later(double seconds, std::function<void()> task) {
    // The step is copied when the timer is set and compared when it fires: a task set at step 5
    // does nothing once the step is 6. This is how an early answer cancels the time limit.
    After(seconds, [this, step = m_step, task] {
        if (step == m_step) task();
    });
}

// The pointer goes into a vector that OnLeave erases from, so it must not be kept for later.
// Timers hold a uid and look it up again.
LiarGame::Gambler* LiarGame::Find(uint32_t uid) {
    auto found = std::ranges::find(gamblers, uid, &Gambler::uid);
    return found == gamblers.end() ? nullptr : &*found;
}

// A reference to the account's own gold, so writing to it pays or charges. The gambler must still
// be in the room, as the result of room.Find is not tested.
uint32_t& LiarGame::GoldOf(const Gambler& gambler) {
    return room.world.Of<Belongings>(room.Find(gambler.uid)->account).gold;
}

// Also true when there are no people at all, which is why callers ask HasPeople first.
bool LiarGame::AllPeople(const std::function<bool(const Gambler&)>& condition) const {
    return std::ranges::all_of(gamblers, [&](const Gambler& each) { return !each.isPerson || condition(each); });
}

// ---- The start

// The clients begin without a choice when it takes too long.
void LiarGame::OnStartNamed() {
    constexpr double COMPUTERS_CHOICE = 2;
    constexpr uint32_t COMPUTERS_STAKES = 10;
    for (const Member* player : room.Players()) {
        const Gambler& gambler = gamblers.emplace_back(player->Uid(), player->slot, !player->IsComputer());
        // A computer with less than ten stakes is filled up to them: at a stake of 500, one with
        // 1200 gets 5000 and one with 8000 keeps its gold. This comes before the base class starts
        // the game.
        if (!gambler.isPerson) GoldOf(gambler) = std::max(GoldOf(gambler), COMPUTERS_STAKES * Stake());
    }
    StakeGame::OnStartNamed();
    fund = m_pot;
    const Member* master = room.Find(room.masterUid);
    // This timer and the next share a step. The computer's choice after 1 + 2 = 3 seconds enters a
    // new phase, and that voids the limit at 1 + 15 = 16.
    if (!master || master->IsComputer())
        Later(pace.startAhead + COMPUTERS_CHOICE, [this] { SetVoteTime(uint32_t(voteSeconds * 1000)); });
    Later(pace.startAhead + LONGEST_CHOICE, [this] { AwaitClients(INTRO); });
}

void LiarGame::TakeVoteTime(const Member& member, uint32_t milliseconds) {
    constexpr std::array<uint32_t, 4> CHOICES{60'000, 180'000, 300'000, 600'000};
    bool mayChoose = phase == Phase::ChoosingVoteTime && IsRunning() && room.IsMaster(member);
    // Other times are ignored and the master may send again. An accepted one leaves the phase, so
    // it can't be changed afterwards.
    if (mayChoose && std::ranges::count(CHOICES, milliseconds)) SetVoteTime(milliseconds);
}

void LiarGame::SetVoteTime(uint32_t milliseconds) {
    voteSeconds = milliseconds / 1000.0;
    Tell(VOTE_TIME, Moment().U32(milliseconds));
    AwaitClients(INTRO);
}

void LiarGame::AwaitClients(double secondsOfShow) {
    Enter(Phase::AwaitingClients);
    // Clients have to report anew before each round, or the reports for the last one would start
    // this one at once.
    for (Gambler& gambler : gamblers) gambler.isWaiting = false;
    // After the intro this is 3 + 10 = 13 seconds at most. With computers alone nobody is waited
    // for, and it is 3.
    Later(secondsOfShow + (HasPeople() ? PATIENCE : 0), [this] { StartRound(); });
}

void LiarGame::StartRoundIfAllWait() {
    if (HasPeople() && AllPeople(&Gambler::isWaiting)) StartRound();
}

// ---- The opening of a round

void LiarGame::StartRound() {
    DrawLiar();
    // A liarUid of 0 means that nobody has gold to bet.
    if (liarUid == 0 || CountSolvent() < FEWEST_PLAYERS) return EndGame();
    DrawWord();
    std::vector<uint8_t> turns(gamblers.size());
    // Turns are the numbers from 1 up to the count of gamblers, shuffled, so no two share one.
    // Bankrupt gamblers get a turn too, and GiveWordAfter passes over it.
    std::iota(turns.begin(), turns.end(), uint8_t(1));
    std::ranges::shuffle(turns, room.world.Dice);
    for (size_t i = 0; i < gamblers.size(); ++i) {
        gamblers[i].turn = turns[i];
        gamblers[i].talk.clear();
        gamblers[i].bet.reset();
        gamblers[i].vote.reset();
    }
    Enter(Phase::Opening);
    m_betNotice = {};
    for (const Member& member : room.members) TellRound(member);
    Tell(START, Moment());
    Later(OPENING + (HasPeople() ? PATIENCE : 0), [this] { AnnounceBet(); });
}

// Who has nothing to lose can't bet.
void LiarGame::DrawLiar() {
    liarUid = 0;
    std::vector<uint32_t> uids;
    for (const Gambler& gambler : gamblers)
        if (!gambler.isBankrupt && GoldOf(gambler) > 0) uids.push_back(gambler.uid);
    if (uids.empty()) return;
    // A liar named in advance is taken only if they can bet, otherwise one is drawn. The name is
    // cleared either way and holds for one round.
    liarUid = std::ranges::count(uids, nextLiarUid) ? nextLiarUid : AnyOf(room.world, uids);
    nextLiarUid = 0;
}

void LiarGame::DrawWord() {
    std::vector<std::string> topics;
    const std::vector<Row>& words = room.world.Tables.Rows("tbl_gamemode_liargame");
    for (const Row& row : words)
        if (!std::ranges::count(topics, row.Text("theme"))) topics.push_back(row.Text("theme"));
    topic = AnyOf(room.world, topics);
    std::vector<std::string> choice;
    for (const Row& row : words)
        if (row.Text("theme") == topic && row.Text("word") != word) choice.push_back(row.Text("word"));
    if (!choice.empty()) word = AnyOf(room.world, choice);
}

void LiarGame::TellRound(const Member& member) {
    // Each member gets a body of their own, because the liar's must not hold the word.
    bool isLiar = member.Uid() == liarUid;
    BodyWriter body =
        Moment().U16(uint16_t(round + 1)).U32(fund).Text(topic, TEXT_BYTES).Text(isLiar ? "" : word, TEXT_BYTES);
    body.Bool(isLiar).U8(uint8_t(gamblers.size()));
    for (const Gambler& each : gamblers) body.U8(each.turn).U32(each.uid).I32(each.won).Bool(each.isBankrupt);
    TellOnly(member, ROUND, body);
}

// Clients hear of the liar's bet only after they have sent their own, so who is late gets it then.
void LiarGame::TakeBet(Gambler& gambler, uint8_t type) {
    // The first bet counts. Every gambler sends one, but only the liar's amount matters; the
    // others' just show that they are ready for the notice.
    if (gambler.bet) return;
    gambler.bet = type;
    if (phase == Phase::Opening) return AnnounceBetIfAllHaveSent();
    if (phase == Phase::Talking || phase == Phase::Voting) TellOnly(*room.Find(gambler.uid), BET, m_betNotice);
}

void LiarGame::AnnounceBetIfAllHaveSent() {
    if (HasPeople() && AllPeople([](const Gambler& each) { return each.bet.has_value(); })) AnnounceBet();
}

void LiarGame::AnnounceBet() {
    if (!Find(liarUid)) return;  // the round is about to be cancelled
    const Gambler& liar = *Find(liarUid);
    // A person who sent nothing in time bets the least. For a computer the remainder of 0 to 2
    // gives LEAST, HALF or ALL.
    m_bet = liar.isPerson ? liar.bet.value_or(LEAST) : uint8_t(LEAST + room.world.Dice() % 3);
    if (m_bet < LEAST || m_bet > ALL) m_bet = LEAST;
    uint32_t wanted = m_bet == ALL ? fund : m_bet == HALF ? fund / 2 : LEAST_BET;
    uint32_t gold = GoldOf(liar);
    // No more than the fund can pay or the liar can lose: half of a fund of 3000 is 1500, but a
    // liar with 1200 gold bets 1200, and the notice says that it is all they have.
    m_betMoney = std::min({wanted, fund, gold});
    m_betNotice = Moment().U8(m_bet).Bool(m_betMoney == gold).U32(m_betMoney);
    for (const Member& member : room.members) {
        const Gambler* gambler = Find(member.Uid());
        // Those who only watch get it at once. A gambler who has not bet gets it from TakeBet.
        if (!gambler || gambler->bet) TellOnly(member, BET, m_betNotice);
    }
    Enter(Phase::Talking);
    GiveWordAfter(0, BEFORE_TALK);
}

// ---- Explanations

void LiarGame::GiveWordAfter(uint8_t turn, double pause) {
    const Gambler* next = nullptr;
    // Finds the lowest turn above the given one among those who are not bankrupt: after 2 comes 4
    // if 3 is bankrupt. 0 finds the first speaker, and when nobody is left the vote begins.
    for (const Gambler& each : gamblers)
        if (!each.isBankrupt && each.turn > turn && (!next || each.turn < next->turn)) next = &each;
    if (!next) return BeginVote(pause);
    Enter(Phase::Talking);
    speakerUid = next->uid;
    m_turn = next->turn;
    m_turnStart = room.world.Now() + Ticks(pause);
    if (!next->isPerson) {
        // From 1 to 4.9 seconds.
        double thinking = 1 + double(room.world.Dice() % 40) / 10;  // some begin to sweat
        Later(pause + BOX_RISES + thinking, [this, hint = HintFor(*next)] { TypeHint(hint, 1); });
    }
    // Ends the turn if the speaker has not. Find is not tested for null, as OnLeave voids this
    // timer when the speaker leaves.
    Later(pause + BOX_RISES + TALK_TIME + SHORT_PATIENCE, [this] { EndTurn(*Find(speakerUid)); });
}

// Letter by letter, as people do.
void LiarGame::TypeHint(const std::string& hint, size_t letters) {
    Gambler& speaker = *Find(speakerUid);
    // One call more than there are letters: the last shows the whole hint for 0.8 seconds, and
    // then the turn ends.
    if (letters > hint.size()) return EndTurn(speaker);
    speaker.talk = hint.substr(0, letters);
    TellTalk(speaker, false);
    bool isLast = letters == hint.size();
    Later(isLast ? 0.8 : 0.12, [this, hint, letters] { TypeHint(hint, letters + 1); });
}

// A liar knows only the topic, and says what might be true of something else in it.
std::string LiarGame::HintFor(const Gambler& computer) const {
    std::vector<std::string> hints;
    for (const Row& row : room.world.Tables.Rows("tbl_gamemode_liargame")) {
        // Skips other topics. Within the topic, an honest computer passes over all rows but the
        // word's, and the liar passes over just the word's.
        if (row.Text("theme") != topic || (row.Text("word") == word) == (computer.uid == liarUid)) continue;
        std::istringstream cell(row.Text("hints"));
        for (std::string hint; std::getline(cell, hint, '|');)
            if (!std::ranges::count(gamblers, hint, &Gambler::talk)) hints.push_back(hint);
    }
    return hints.empty() ? "Everybody knows it" : AnyOf(room.world, hints);
}

// Every listener sends an empty final text when somebody's turn begins. One that comes late must not end the turn that
// its sender has by then.
void LiarGame::TakeTalk(Gambler& speaker, bool isDone, const std::string& text) {
    constexpr double LISTENERS_DELAY = 2;
    if (phase != Phase::Talking || speaker.uid != speakerUid) return;
    bool hasJustBegun = room.world.Now() < m_turnStart + Ticks(LISTENERS_DELAY);
    // An empty final text 1.5 seconds into the turn is dropped, and one after 2.5 seconds ends it.
    // If the speaker has already said something, it ends the turn at any time.
    if (isDone && text.empty() && speaker.talk.empty() && hasJustBegun) return;
    speaker.talk = text;
    if (isDone) return EndTurn(speaker);
    TellTalk(speaker, false);
}

void LiarGame::TellTalk(const Gambler& speaker, bool isDone) {
    Tell(TALK, Moment().Bool(isDone).Text(speaker.talk, TEXT_BYTES).U8(speaker.turn));
}

void LiarGame::EndTurn(Gambler& speaker) {
    TellTalk(speaker, true);
    // The next speaker is found from this one's turn, and entering their phase voids the limit of
    // this one.
    GiveWordAfter(speaker.turn, TALK_ENDS);
}

// ---- The vote

void LiarGame::BeginVote(double pause) {
    constexpr double FIRST = 3, LAST = 12;
    Enter(Phase::Voting);
    // Otherwise the last speaker, leaving during the vote, would make OnLeave raise the step, and
    // the timer that counts the votes would be void.
    speakerUid = 0;
    double start = pause + BEFORE_VOTE;
    for (const Gambler& gambler : gamblers) {
        if (gambler.isPerson || gambler.isBankrupt) continue;
        // From 0 to 1, which spreads the computers' votes from 3 to 12 seconds after the start.
        double share = double(room.world.Dice() % 100) / 99;
        Later(start + FIRST + share * (LAST - FIRST), [this, uid = gambler.uid] {
            if (Gambler* voter = Find(uid)) TakeVote(*voter, SuspectOf(*voter));
        });
    }
    Later(start + voteSeconds + SHORT_PATIENCE, [this] { CountVotes(); });
}

uint32_t LiarGame::SuspectOf(const Gambler& computer) const {
    // With the chance of insight an honest computer names the liar. Otherwise it picks among those
    // who are not, and so does a computer that is the liar.
    if (computer.uid != liarUid && Happens(room.world, insight)) return liarUid;
    std::vector<uint32_t> others;
    for (const Gambler& each : gamblers)
        if (!each.isBankrupt && each.uid != computer.uid && each.uid != liarUid) others.push_back(each.uid);
    return others.empty() ? 0 : AnyOf(room.world, others);
}

void LiarGame::TakeVote(Gambler& voter, uint32_t suspect) {
    if (phase != Phase::Voting || voter.vote || voter.isBankrupt) return;
    const Gambler* suspected = Find(suspect);
    // A vote for somebody unknown or bankrupt is kept as 0: the voter has voted and can't do so
    // again, but it counts against nobody and is not told.
    voter.vote = suspected && !suspected->isBankrupt ? suspect : 0;
    if (*voter.vote != 0) Tell(VOTE, Moment().U32(voter.uid).U32(suspect));
    CountVotesIfAllHaveVoted();
}

void LiarGame::CountVotesIfAllHaveVoted() {
    if (std::ranges::all_of(gamblers, [](const Gambler& each) { return each.vote || each.isBankrupt; })) CountVotes();
}

// More votes than anybody else: otherwise the doubt helps.
bool LiarGame::IsLiarCaught() const {
    std::map<uint32_t, int> votes;
    for (const Gambler& gambler : gamblers)
        if (gambler.vote.value_or(0) != 0) ++votes[*gambler.vote];
    // Puts the liar into the map with 0 if nobody named them, so the test below asks for more than
    // 0. With 3 votes against 2 the liar is caught, with 2 against 2 not.
    int against = votes[liarUid];
    return std::ranges::all_of(votes,
                               [&](const auto& each) { return each.first == liarUid || each.second < against; }) &&
           against > 0;
}

void LiarGame::MoveGold(bool isLiarWin) {
    Gambler& liar = *Find(liarUid);
    uint32_t& gold = GoldOf(liar);
    if (isLiarWin) {
        gold += m_betMoney;
        // Can't go below 0, as AnnounceBet has limited the bet to the fund.
        fund -= m_betMoney;
        liar.won += int32_t(m_betMoney);
        return;
    }
    // The gold may have become less since the bet, and an unsigned number would wrap around.
    gold -= std::min(gold, m_betMoney);
    fund += m_betMoney;
    liar.won -= int32_t(m_betMoney);
    // From here on the gambler is not drawn as liar, does not speak or vote, and has no part in
    // the fund.
    liar.isBankrupt = gold == 0;
}

void LiarGame::CountVotes() {
    if (!Find(liarUid)) return;  // the round is about to be cancelled
    bool isLiarWin = !IsLiarCaught();
    MoveGold(isLiarWin);
    ++round;
    // The round just played is already counted: with a lastRound of 5, the fifth makes it 5 < 5,
    // and the game ends.
    bool goesOn = round < lastRound && fund > 0 && CountSolvent() >= FEWEST_PLAYERS;
    BodyWriter body = Moment().U16(round).U32(fund).U32(liarUid).Bool(isLiarWin);
    body.I32(isLiarWin ? int32_t(m_betMoney) : -int32_t(m_betMoney))
        .Text(word, TEXT_BYTES)
        .U8(uint8_t(gamblers.size()));
    for (const Gambler& each : gamblers) body.U32(each.uid).I32(each.won).Bool(each.isBankrupt);
    // The number of the next round, or 0 when there is none.
    Tell(RESULT, body.U16(uint16_t(goesOn ? round + 1 : 0)));
    if (goesOn) return AwaitClients(AFTER_VOTE + ROUND_RESULT);
    FinishAfter(AFTER_VOTE + ROUND_RESULT + ENDING);
}

// ---- Messages

// The master chooses the vote's time, also one who only watches.
bool LiarGame::Hears(const Member& member) const {
    return ChannelGame::Hears(member) || room.IsMaster(member);
}

void LiarGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    Gambler* gambler = Find(member.Uid());
    if (subType == VOTE_TIME) return TakeVoteTime(member, body.U32());
    // Only after the vote's time, as a master who just watches is no gambler.
    if (!gambler) return;
    if (subType == ROUND && phase == Phase::AwaitingClients) {
        gambler->isWaiting = true;
        StartRoundIfAllWait();
    }
    if (subType == BET) TakeBet(*gambler, body.U8());
    if (subType == TALK) {
        bool isDone = body.U8() == YES;
        TakeTalk(*gambler, isDone, body.Text(TEXT_BYTES));
    }
    if (subType == VOTE) TakeVote(*gambler, body.U32());
}

void LiarGame::TellState(bool isEnd, bool isRestart, bool isNextTalker, uint32_t talker) {
    Tell(STATE, Moment().Bool(isEnd).Bool(isRestart).Bool(isNextTalker).U32(talker).U8(0));
}

// ---- Those who leave

void LiarGame::OnLeave(Member& member) {
    StakeGame::OnLeave(member);
    uint32_t uid = member.Uid();
    std::erase_if(gamblers, [uid](const Gambler& each) { return each.uid == uid; });
    bool isInRound = phase == Phase::Opening || phase == Phase::Talking || phase == Phase::Voting;
    // The timers of this round look up the liar and the speaker, who are gone now. Nobody else's
    // leaving may stop them, or the round would stand still.
    if (isInRound && (uid == liarUid || uid == speakerUid)) ++m_step;  // nothing of theirs goes on
    // With After and not Later, so that it runs even if the step changes before.
    After(0, [this, uid] { GoOnWithout(uid); });
}

void LiarGame::GoOnWithout(uint32_t leaver) {
    if (!IsRunning() || phase == Phase::Ending || gamblers.empty()) return;
    // The one who left may have been the last to be waited for.
    if (phase == Phase::AwaitingClients) return StartRoundIfAllWait();
    if (CountSolvent() < FEWEST_PLAYERS) return EndGame();
    if (phase == Phase::ChoosingVoteTime) return;
    // The round is called off without moving gold or counting it, and another liar is drawn after
    // the pause.
    if (leaver == liarUid) {
        TellState(false, true, false);
        return AwaitClients(CANCELLED);
    }
    if (phase == Phase::Opening) return AnnounceBetIfAllHaveSent();
    if (phase == Phase::Voting) return CountVotesIfAllHaveVoted();
    if (leaver == speakerUid) PassWordOn();
}

// Clients pass over a speaker whose turn has not come by themselves, but one who leaves just before it may have it
// there already.
void LiarGame::PassWordOn() {
    constexpr double JUST_BEFORE = 1;
    double ahead = TimeSpan{m_turnStart - room.world.Now()}.TotalSeconds();
    // Works from m_turn, as the speaker is no longer among the gamblers. If their turn had begun,
    // the time ahead is negative and the next one follows without a pause.
    GiveWordAfter(m_turn, std::max(ahead, 0.0));
    // With 0.6 seconds to go the clients are told, with 3 they are not. By now speakerUid is the
    // new speaker, or 0 if the vote has begun.
    if (ahead <= JUST_BEFORE) TellState(false, false, true, speakerUid);
}

void LiarGame::EndGame() {
    TellState(true, false, false);
    FinishAfter(ENDING);
}

// When all clients have said that they stop, or by the clock.
void LiarGame::FinishAfter(double secondsOfShow) {
    Enter(Phase::Ending);
    ShareFund();
    Later(secondsOfShow + (HasPeople() ? PATIENCE : 0), [this] { Finish(); });
}

// ---- The result

void LiarGame::ShareFund() {
    uint32_t heirs = uint32_t(CountSolvent());
    uint32_t rest = heirs ? fund % heirs : 0;
    // The remainder goes to the first heir and is 0 for the others: a fund of 1000 for three gives
    // 334, 333 and 333.
    for (const Gambler& gambler : gamblers)
        if (!gambler.isBankrupt) Award(gambler.uid, fund / heirs + std::exchange(rest, 0));
}

void LiarGame::TellResult() {
    if (!IsAwarded()) ShareFund();  // the others have left
    // Bets won and lost together with what Settle returns, which needs the shares to be awarded
    // before.
    for (Gambler& gambler : gamblers) gambler.gain = gambler.won + Settle(*room.Find(gambler.uid));
    fund = 0;
    // Places follow this order. Equal gains keep the order they had and still get different
    // places.
    std::ranges::stable_sort(gamblers, std::greater(), &Gambler::gain);
    std::vector<BodyWriter> rows;
    for (const Gambler& gambler : gamblers) {
        rows.push_back(BodyWriter().U8(uint8_t(gambler.slot)).U8(uint8_t(rows.size() + 1)).I32(gambler.gain));
        rows.back().U32(room.world.Of<Career>(room.Find(gambler.uid)->account).magic);
        rows.back().U8(0).U32(0).U8(0).U32(0);  // no prize, no badges
    }
    SendResult(rows);
}

}  // namespace Local
