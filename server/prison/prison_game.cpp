/*
 * Plays a team game against a bomb whose end is kept as a point in server time. LightFuse sets
 * that end once, on a client's request or by a timer. Judge and PlayHitTime then open locks, add
 * up the seconds won and lost, move the end by the sum and tell everybody the new state. When the
 * bomb is over while missions are left, the game is lost, through a person's miss or, with no
 * people playing, through EndWithoutPeople. The seconds that players have won rank them in the
 * result.
 */
#include "server/prison/prison_game.h"

#include "platform/device/date_time.h"
#include "server/explorer/explorer_levels.h"
#include "server/rooms/rooms.h"

namespace Local {

namespace {

constexpr uint8_t LOCKED_IN = 1, FREE = 2;
constexpr uint8_t MISS = 0, BAD = 1, NORMAL = 2, COOL = 3, WOW = 4, ALL_COMBO = 5, ALL_WOW = 6, ALL_CRAZY = 7;
constexpr uint32_t FREE_MISSIONS = 5;  // in which nobody costs time yet
constexpr int COST_OF_PRISONER = -1, COST_OF_EXPLOSION = -5;

int64_t Ticks(double seconds) {
    return int64_t(seconds * TimeSpan::TicksPerSecond);
}

}  // namespace

// A team that mostly breaks out in time outlives the bomb.
PrisonGame::PrisonGame(Room& room, Style style) : TeamGame(room, style), m_level(ExplorerLevels::Of(room)) {
    static constexpr std::array<uint8_t, 6> CLASSIC{WOW, COOL, WOW, NORMAL, WOW, COOL},
        BUBBLE{ALL_CRAZY, COOL, ALL_WOW, ALL_COMBO, ALL_CRAZY, ALL_WOW};
    pace.leadIn = 5;
    // Replaces the 1 with which a Bubble sheet starts, so both styles count from 0 here.
    song.firstMission = 0;
    const auto& grades = style == Style::Classic ? CLASSIC : BUBBLE;
    // The level decides how many grades of the list become locks. In Classic, level 12 takes four:
    // WOW, COOL, WOW, NORMAL.
    locks.assign(grades.begin(), grades.begin() + (m_level < 10 ? 3 : m_level < 20 ? 4 : m_level < 25 ? 5 : 6));
    double span = song.judgeTimes.empty() ? 60 : song.judgeTimes.back() - song.judgeTimes.front() + 5;
    // One second less for each mission. Judge times from 10 to 130 with 25 missions give 125 - 25
    // = 100 seconds. The upper limit also keeps the value within a byte.
    bombSeconds = mostSeconds = uint8_t(std::clamp(span - double(song.judgeTimes.size()), 20.0, 200.0));
    for (const auto& [uid, dancer] : performances) prisoners[uid];
}

std::string PrisonGame::TextOf(int64_t time) const {
    return DateTime::FromTicks(time).ToString("yyyy/MM/dd-HH:mm:ss:fff");
}

// ---- The bomb

// Who asks for the locks does so as long before the first mission as the intro takes. Nobody may be there to ask.
void PrisonGame::OnStartNamed() {
    TeamGame::OnStartNamed();
    double firstMission = song.judgeTimes.empty() ? 0 : std::max(song.judgeTimes.front() - 5, 0.0);
    // Lights the bomb if no client has asked by then. If one has, LightFuse returns at once.
    After(pace.startAhead + firstMission + 1, [this] { LightFuse(); });
}

void PrisonGame::LightFuse() {
    // Several clients may ask; only the first sets the time, as a later one would give the team
    // more.
    if (bombEnd != 0) return;
    int64_t start = room.world.Now() + Ticks(pace.leadIn);
    bombEnd = start + Ticks(bombSeconds);
    BodyWriter body = BodyWriter().U8(uint8_t(locks.size()));
    for (uint8_t grade : locks) body.U8(grade);
    Tell(INIT, body.Text(TextOf(start), 60).Text(TextOf(bombEnd), 60).U8(bombSeconds).U8(1));
}

bool PrisonGame::IsBombOver() const {
    // A bomb that isn't lit yet has the end 0 and must not count as over.
    return bombEnd != 0 && room.world.Now() > bombEnd;
}

// When the first player is free, its time can't grow beyond what it is then, if that is enough to go on.
void PrisonGame::LimitBomb() {
    constexpr int64_t ENOUGH = 30;
    int64_t left = (bombEnd - room.world.Now()) / TimeSpan::TicksPerSecond;
    // If the first player gets free with 62 of 100 seconds left, the most becomes 62. The two
    // values then differ, so players freed later don't lower it again.
    if (mostSeconds == bombSeconds && left >= ENOUGH && left < bombSeconds) mostSeconds = uint8_t(left);
}

// By whole seconds, and never to more than it may have.
void PrisonGame::MoveBomb(int seconds) {
    if (bombEnd == 0) return;
    // How far the end may still move before more than `mostSeconds` would be left. With a most of
    // 62 and 60.5 seconds left, 1.5 remain, so a gain of 3 adds 1. Losses pass in full, because
    // `left` is never below 0.
    int64_t most = room.world.Now() + Ticks(mostSeconds) - bombEnd;
    int64_t left = std::max<int64_t>(most / TimeSpan::TicksPerSecond, 0);
    bombEnd += Ticks(double(std::min<int64_t>(seconds, left)));
}

// The marks over the heads say the same.
int PrisonGame::SecondsFor(uint8_t grade) const {
    constexpr uint32_t NORMAL_LEVEL = 20, HARD_LEVEL = 25, LAST_LEVEL = 30;
    static constexpr std::array<int, 8> USUAL{-2, -1, 0, 1, 3, 1, 2, 3};
    // Classic grades differ from the usual row except at the last level. COOL brings 2 seconds
    // below level 20 and 1 from there on; below level 25 NORMAL costs 1 and BAD costs 2. Whatever
    // isn't matched here falls through to the row.
    if (song.style == Style::Classic && m_level != LAST_LEVEL) {
        if (grade == COOL) return m_level < NORMAL_LEVEL ? 2 : 1;
        if (grade == NORMAL && m_level < HARD_LEVEL) return -1;
        if (grade == BAD && m_level < HARD_LEVEL) return -2;
    }
    return USUAL[std::min<size_t>(grade, ALL_CRAZY)];
}

// ---- Reports

// Grades and hit times are numbered together.
ScoreReport PrisonGame::ReadScore(BodyReader& body) const {
    static constexpr std::array<double, 8> SHARES{0, 0.2, 0.4, 0.6, 1, 0.8, 0.9, 1};
    body.U32();  // how long the next mission takes
    uint32_t mission = body.U32();
    uint8_t grade = std::min(body.U8(), ALL_CRAZY);
    // An equal part of the highest score for each mission. With 100000 for 20 missions each is
    // worth 5000, and a COOL gives 3000 of it.
    double each = double(song.maxScore) / double(std::max<size_t>(song.judgeTimes.size(), 1));
    // Takes the hit times out of the common numbering: after 2 of them, number 7 is mission 5. The
    // subtraction stops at 0 instead of wrapping around.
    return {
        .mission = mission - std::min(mission, m_hitTimes), .score = uint32_t(each * SHARES[grade]), .grade = grade};
}

// Somebody whose bomb has gone off says so by a miss.
void PrisonGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (m_isLost) return;
    // Once all missions are judged, the team has outlived the bomb, and a late miss no longer
    // loses the game.
    bool areMissionsLeft = m_missions < song.judgeTimes.size();
    if (subType == ScoreMessage() && IsRunning() && IsBombOver() && areMissionsLeft) {
        // A reader of its own, because the base class still has to read the whole report from
        // `body`.
        BodyReader report = body;
        if (ReadScore(report).grade == MISS) {
            m_isLost = true;
            return Tell(GAME_OVER);
        }
    }
    TeamGame::OnMessage(member, subType, body);
}

void PrisonGame::OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == INIT) return LightFuse();
    if (subType != HIT_TIME) return;
    body.U32();
    uint32_t number = body.U32();
    // What the common number exceeds the judged missions by is the count of hit times. After 4
    // missions, number 4 gives 5 - 4 = 1. The maximum keeps the count when another player reports
    // the same hit time, perhaps after a further mission.
    m_hitTimes = std::max(m_hitTimes, number + 1 - std::min(number + 1, m_missions));
    // Read in a statement of its own, since the order in which arguments are evaluated isn't fixed
    // and this byte comes first.
    uint8_t openLocks = body.U8();
    PlayHitTime(member, openLocks, body.U8() == 1);
}

void PrisonGame::Open(Prisoner& prisoner, uint8_t openLocks) {
    // Bits beyond the existing locks are dropped, or the comparison with AllLocks would never
    // match. With four locks the mask is 15.
    prisoner.openLocks |= openLocks & AllLocks();
    if (prisoner.isFree || prisoner.openLocks != AllLocks()) return;
    prisoner.isFree = true;
    LimitBomb();
}

void PrisonGame::Judge(uint32_t, const Entries& entries) {
    ++m_missions;
    if (m_isLost) return;
    int change = 0;
    for (const Entry& entry : entries) {
        Prisoner& prisoner = prisoners.at(entry.dancer->uid);
        uint8_t grade = entry.isJudged ? entry.grade : MISS;
        // Asked before any lock opens, so the grade that frees a player brings no seconds yet.
        // Losses lower the sum for all but not the player's own `wonSeconds`.
        if (prisoner.isFree) {
            int seconds = SecondsFor(grade);
            prisoner.wonSeconds += std::max(seconds, 0);
            change += seconds;
            continue;
        }
        for (size_t i = 0; i < locks.size(); ++i) {
            // Skips locks of another grade and those already open. The break below lets one
            // mission open one lock, even where two ask for the same grade.
            if (locks[i] != grade || prisoner.openLocks >> i & 1) continue;
            Open(prisoner, uint8_t(1 << i));
            break;
        }
        if (!prisoner.isFree && m_missions + 1 > FREE_MISSIONS) change += COST_OF_PRISONER;
    }
    // The bomb moves once by the sum, so gains and losses offset each other before the limit
    // applies. It moves before the message, which carries the new end.
    MoveBomb(change);
    TellPrisoners(ScoreMessage(), entries);
    EndWithoutPeople();
}

// The computer players do as their luck will have it, right after the first person.
void PrisonGame::PlayHitTime(const Member& member, uint8_t openLocks, bool isExploded) {
    Prisoner& own = prisoners.at(member.Uid());
    // Remembered before the locks open, so an explosion costs time only if the player was free
    // beforehand.
    bool wasFree = own.isFree;
    if (!wasFree) Open(own, openLocks);
    int change = wasFree && isExploded ? COST_OF_EXPLOSION : 0;
    for (auto& [uid, computer] : m_computers) {
        Prisoner& prisoner = prisoners.at(uid);
        for (size_t i = 0; i < locks.size(); ++i)
            if (double(room.world.Dice() % 100) < 100 * ComputerDancer::SkillOf(uid)) Open(prisoner, uint8_t(1 << i));
    }
    MoveBomb(change);
    TellPrisoners(HIT_TIME);
}

void PrisonGame::TellPrisoners(uint8_t subType, const Entries& entries) const {
    BodyWriter body = BodyWriter().U32(m_missions + 1).Text(TextOf(bombEnd), 60).U8(bombSeconds).U8(mostSeconds);
    body.U8(uint8_t(performances.size()));
    for (const auto& [uid, dancer] : performances) {
        const Prisoner& prisoner = prisoners.at(uid);
        // Compares addresses, so the entries must point to the elements of `performances`. Without
        // an entry, as after a hit time, the grade is sent as MISS.
        auto entry = std::ranges::find(entries, &dancer, &Entry::dancer);
        uint8_t grade = entry == entries.end() || !entry->isJudged ? MISS : entry->grade;
        body.U32(uid).U8(prisoner.isFree ? FREE : LOCKED_IN).U8(grade).U8(prisoner.openLocks);
    }
    Tell(subType, body);
}

// ---- The end

void PrisonGame::EndWithoutPeople() {
    constexpr double SECONDS_OF_OUTCOME = 5;
    // Without people nobody reports the miss that loses the game in OnMessage, so Judge asks here
    // after each mission.
    if (HasPeoplePlaying() || !IsBombOver() || m_missions >= song.judgeTimes.size()) return;
    m_isLost = true;
    Tell(GAME_OVER);
    After(SECONDS_OF_OUTCOME, [this] { Finish(); });
}

void PrisonGame::TellResult() {
    for (const auto& [uid, prisoner] : prisoners)
        if (prisoner.isFree && !m_isLost) ExplorerLevels::BeatenBy(room, uid, m_level);
    TeamGame::TellResult();
}

// Players compare by how many seconds they have won for all, and then by their grades.
uint64_t PrisonGame::MeritOf(const Performance& dancer) const {
    // The seconds fill the upper 32 bits, so they outweigh any score: 7 seconds with 100 points
    // beat 6 with 90000.
    return (uint64_t(prisoners.at(dancer.uid).wonSeconds) << 32) + dancer.score;
}

BodyWriter PrisonGame::DescribeResult(const Performance& dancer, int rank, const Reward& reward) {
    // The score column shows the seconds won. A copy is changed, so the real score stays as it is.
    Performance shown = dancer;
    shown.score = uint32_t(prisoners.at(dancer.uid).wonSeconds);
    return TeamGame::DescribeResult(shown, rank, reward);
}

static const GameOf<PrisonGame> s_prisons[] = {{{50}, {.fewestPlayers = 6, .pass = 327}, Style::Classic},
                                               {{51}, {.fewestPlayers = 6, .pass = 326}, Style::Bubble}};

}  // namespace Local
