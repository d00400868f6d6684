/*
 * Runs a boss fight in turns that alternate between dealers and healers by the parity of the
 * mission. People's scores are relayed as they arrive, but lives and the boss change only in
 * Judge, which hurts the boss, strikes failing teams, marks one for the next turn and tells the
 * new state. Once in a song a hit time comes between the turns, in which each player reports a
 * rate, and a timer closes it. The Ruzizoz variant overrides the virtual rules for striking,
 * healing, marking and hit times, while the order of steps stays the same.
 */
#include "server/explorer/explorer_fight.h"

#include "server/explorer/explorer_levels.h"
#include "server/rooms/rooms.h"

namespace Local {

static constexpr uint8_t INIT = 1, HIT_TIME = 2, TURN = 4, TURN_AFTER_HIT_TIME = 5;

// Three dealers who mostly do well beat it before the song ends.
ExplorerFight::ExplorerFight(Room& room, Style style) : TeamGame(room, style), level(ExplorerLevels::Of(room)) {
    bool isClassic = style == Style::Classic;
    pace.startAhead = 6;
    if (isClassic) pace.leadIn = 0;
    size_t missions = song.judgeTimes.size() - (isClassic && song.judgeTimes.size() > 1);  // one is the hit time
    // Only every other mission hurts the boss, beginning with the first. Nine missions are five
    // dealers' turns, so at level 10 its life is 5 * 20,600 = 103,000.
    bossLife = fullLife = uint32_t(missions + 1) / 2 * (20'000 + 60 * level);

    std::array<size_t, 2> next{};
    for (const Member* player : room.Players()) {
        uint8_t role = player->team == HEALER ? HEALER : DEALER;
        // Each role is counted on its own, so the first dealer and the first healer share team 0,
        // the second ones team 1. Any beyond the third join team 2, as there are no more.
        m_explorers[player->Uid()] = {.team = std::min<size_t>(next[role - 1u]++, 2), .role = role};
    }
    // It follows the longest rest in the Bubble style.
    m_hitTimeAfter = song.judgeTimes.size() / 2;
    // The search starts from the middle and needs a strictly longer rest to move, so equal rests
    // leave the choice where it is. For judge times 10, 20, 40 and 50 it stays at 2, the gap of 20
    // before the third.
    for (size_t i = 1; style == Style::Bubble && i + 1 < song.judgeTimes.size(); ++i) {
        auto rest = [this](size_t mission) { return song.judgeTimes[mission] - song.judgeTimes[mission - 1]; };
        if (rest(i) > rest(std::max<size_t>(m_hitTimeAfter, 1))) m_hitTimeAfter = i;
    }
}

// ---- The start

void ExplorerFight::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == INIT) return TellRoster(member);
    TeamGame::OnMessage(member, subType, body);
}

void ExplorerFight::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == INIT) TellRoster(member);
}

void ExplorerFight::TellRoster(const Member& asker) const {
    BodyWriter body = BodyWriter().U32(fullLife).U8(uint8_t(m_explorers.size()));
    for (const auto& [uid, explorer] : m_explorers) body.U32(uid).U8(uint8_t(explorer.team + 1)).U8(explorer.role);
    TellOnly(asker, INIT, body);
}

// ---- What a mission is worth

static uint8_t RoleOfTurn(uint32_t mission) {
    return mission % 2 == 1 ? ExplorerFight::DEALER : ExplorerFight::HEALER;
}

ScoreReport ExplorerFight::ReadScore(BodyReader& body) const {
    // Braced initialisers are evaluated from left to right, so the fields must stand in the order
    // in which the message holds them.
    return {.mission = body.U32(), .score = body.U32(), .grade = body.U8(), .combo = body.U32()};
}

bool ExplorerFight::IsPerfectAsked() const {
    return level >= ExplorerLevels::EXTREME;
}

bool ExplorerFight::IsGood(uint8_t grade, bool mustBePerfect) const {
    constexpr uint8_t WOW = 4, ALL_WOW = 6, ALL_CRAZY = 7;
    // mustBePerfect matters in the Bubble style alone; Classic asks for the same grade either way.
    return song.style == Style::Classic ? grade == WOW : grade >= (mustBePerfect ? ALL_CRAZY : ALL_WOW);
}

bool ExplorerFight::Succeeds(const Team& team, uint8_t role, uint8_t grade) const {
    // At the highest level dealers need the stricter grade, but a marked team is let off with the
    // usual one.
    return IsGood(grade, role == DEALER && IsPerfectAsked() && !team.isMarked);
}

uint32_t ExplorerFight::DamageOf(uint8_t grade) const {
    static constexpr std::array<uint32_t, 8> CLASSIC{0, 2000, 4000, 7000, 10000},
        BUBBLE{0, 2000, 0, 4000, 0, 6000, 8000, 10000};
    // Grades above 7 are read as 7, which keeps the index inside the table. A 4 is worth 10,000 in
    // Classic but nothing in Bubble.
    return (song.style == Style::Classic ? CLASSIC : BUBBLE)[std::min<size_t>(grade, 7)];
}

// People's reports go on at once; those of computer players come with the judgement.
void ExplorerFight::TellScore(const Performance& dancer, const ScoreReport& report) {
    if (!m_computers.contains(dancer.uid)) Relay(dancer, report.mission, report.grade, report.combo);
}

// The value sent is damage for a dealer and 1 or 0 for a healer. It is 0 outside the own turn, for
// a team that is out and once the fight is decided. Nothing is applied here; Judge works out the
// same rules again for the actual effect.
void ExplorerFight::Relay(const Performance& dancer, uint32_t mission, uint8_t grade, uint32_t combo) {
    const Explorer& explorer = m_explorers.at(dancer.uid);
    const Team& team = teams[explorer.team];
    uint8_t turn = RoleOfTurn(mission);
    bool counts = turn == explorer.role && !IsOut(team) && !IsDecided();
    uint32_t value = !counts                   ? 0
                     : explorer.role == DEALER ? DamageOf(WorthOf(team, grade))
                                               : uint32_t(Succeeds(team, HEALER, grade));
    BodyWriter score = BodyWriter().U8(uint8_t(dancer.slot)).U32(mission).U32(dancer.score).U8(grade);
    Tell(ScoreMessage(), DescribeScore(team, score.U32(combo).U32(value).U8(turn)));
}

// ---- Turns

void ExplorerFight::Hurt(uint32_t damage) {
    // Capping the damage keeps the unsigned life from wrapping below 0.
    bossLife -= std::min(damage, bossLife);
}

void ExplorerFight::Judge(uint32_t mission, const Entries& entries) {
    if (IsDecided()) return;
    // Without people the song's own count goes on over the hit time.
    if (!HasPeoplePlaying() && song.style == Style::Classic && mission > m_hitTimeAfter) --mission;
    m_mission = mission;
    uint8_t turn = RoleOfTurn(mission);
    for (Team& team : teams) team.damage = 0;
    std::vector<std::pair<uint8_t, Team*>> failures;
    for (const Entry& entry : entries) {
        Explorer& explorer = m_explorers.at(entry.dancer->uid);
        Team& team = teams[explorer.team];
        if (explorer.role != turn || IsOut(team)) continue;
        // Whoever sent no score in time counts as grade 0, which for a dealer is a failure that
        // costs double.
        uint8_t grade = entry.isJudged ? entry.grade : uint8_t(0);
        if (m_computers.contains(entry.dancer->uid)) Relay(*entry.dancer, mission, grade, entry.combo);
        explorer.score += entry.gain;
        bool isGood = Succeeds(team, turn, grade);
        if (turn == DEALER) {
            team.damage = DamageOf(WorthOf(team, grade));
            if (!isGood) failures.emplace_back(grade, &team);
        } else if (isGood) {
            Heal(team);
        }
    }
    // The order matters: the damage comes first because Phase, and so the number of strikes,
    // depends on the life left. Striking must precede Mark, which clears the marks that double a
    // strike, and TellTurn comes last to show the outcome along with the new mark.
    for (const Team& team : teams) Hurt(team.damage);
    StrikeWorst(std::move(failures));
    Mark(RoleOfTurn(mission + 1));
    TellTurn(TURN, mission);
    // With no people nobody would send the report that opens the hit time, so it is scheduled
    // here.
    if (!HasPeoplePlaying() && mission == m_hitTimeAfter) BeginHitTime(5, 7);
    if (IsDecided()) FinishWithoutPeople(SECONDS_OF_OUTCOME);
}

// The angrier it is, the more of them.
void ExplorerFight::StrikeWorst(std::vector<std::pair<uint8_t, Team*>> failures) {
    // The lowest grades come first, and equal ones keep the order of the entries. In phase 2,
    // failures with 3, 0 and 2 strike the teams with 0 and 2, the former twice.
    std::ranges::stable_sort(failures, {}, &std::pair<uint8_t, Team*>::first);
    if (failures.size() > Phase()) failures.resize(Phase());
    for (auto [grade, team] : failures) Strike(*team, grade == 0 || team->isMarked ? 2 : 1);
}

void ExplorerFight::Strike(Team& team, int times) const {
    team.life -= uint8_t(std::min<int>(times, team.life));
}

void ExplorerFight::Heal(Team& team) const {
    team.life = std::min<uint8_t>(team.life + 1, LIVES);
}

ExplorerFight::Team* ExplorerFight::AnyLivingTeam() {
    std::vector<Team*> living;
    for (Team& team : teams)
        if (!IsOut(team)) living.push_back(&team);
    return living.empty() ? nullptr : living[room.world.Dice() % living.size()];
}

void ExplorerFight::Mark(uint8_t nextTurn) {
    for (Team& team : teams) team.isMarked = false;
    Team* team = AnyLivingTeam();
    // Teams are trapped only before a dealers' turn, and then half of the time.
    if (team && nextTurn == DEALER && room.world.Dice() % 2) team->isMarked = true;
}

uint8_t ExplorerFight::Phase() const {
    // Bounds belong to the angrier phase: with a full life of 90,000, 60,000 is phase 2 and 30,000
    // phase 3.
    return bossLife > fullLife / 3 * 2 ? 1 : bossLife > fullLife / 3 ? 2 : 3;
}

BodyWriter ExplorerFight::DescribeTeam(const Team& team) const {
    constexpr uint8_t FREE = 1, TRAPPED = 2;
    return BodyWriter().U32(team.damage).U8(team.life).U8(team.isMarked ? TRAPPED : FREE);
}

void ExplorerFight::TellTurn(uint8_t subType, uint32_t mission) const {
    // The mission is the one just played, but the role is that of the turn to come.
    BodyWriter body = BodyWriter().U32(mission).U8(RoleOfTurn(mission + 1)).U8(Phase()).U32(bossLife);
    for (const Team& team : teams) body.Raw(DescribeTeam(team));
    Tell(subType, body);
}

// ---- Hit times

bool ExplorerFight::IsResting(size_t mission) const {
    return song.style == Style::Classic && mission == m_hitTimeAfter;
}

void ExplorerFight::OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType != HIT_TIME) return;
    // Whoever reports late still counts in the last one.
    bool beginsNext = m_tapped.empty() || m_tapped.contains(member.Uid());
    if (beginsNext) BeginHitTime(0.1, 0.6);
    HitTime(member, body.U8());
}

void ExplorerFight::BeginHitTime(double earliest, double latest) {
    m_tapped.clear();
    LetComputersAct(earliest, latest, [this](Member& computer) { HitTime(computer, RateOfComputer()); });
    // The margin lets the last computer player report before the closing: after a person's first
    // report it comes at 0.6 + 0.4 = 1 second.
    After(latest + 0.4, [this] { CloseHitTime(); });
}

uint8_t ExplorerFight::RateOfComputer() const {
    // Draws run from 30 to 119 and are cut at 100, so 20 of the 90 values give a full rate.
    return uint8_t(std::min<uint32_t>(30 + room.world.Dice() % 90, 100));
}

void ExplorerFight::HitTime(const Member& member, uint8_t rate) {
    Explorer& explorer = m_explorers.at(member.Uid());
    Team& team = teams[explorer.team];
    // The insertion doubles as the check that a member counts once.
    if (IsDecided() || !m_tapped.insert(member.Uid()).second) return;
    rate = IsOut(team) ? uint8_t(0) : std::min<uint8_t>(rate, 100);
    Hurt(DamageOfHitTime(rate, explorer.role));
    constexpr uint8_t ENOUGH_TO_HEAL = 26;
    if (explorer.role == HEALER && rate >= ENOUGH_TO_HEAL) Heal(team);
    Tell(HIT_TIME, BodyWriter().U32(bossLife).U8(uint8_t(member.slot)).U8(rate).U8(team.life));
}

uint32_t ExplorerFight::DamageOfHitTime(uint8_t rate, uint8_t role) {
    return role == DEALER ? rate * 100u : 0;
}

void ExplorerFight::CloseHitTime() {
    // When all teams are out there is nothing more to tell, but a boss beaten by the taps
    // themselves still needs its last turn told and the game finished.
    if (IsDecided() && bossLife > 0) return;
    // This comes before TellTurn so that the life told includes the damage done together.
    EndHitTime();
    for (Team& team : teams) team.damage = 0;
    TellTurn(TURN_AFTER_HIT_TIME, m_mission);
    if (IsDecided()) FinishWithoutPeople(SECONDS_OF_OUTCOME);
}

// ---- The end

bool ExplorerFight::IsDecided() const {
    return bossLife == 0 || std::ranges::all_of(teams, [this](const Team& team) { return IsOut(team); });
}

void ExplorerFight::TellResult() {
    for (auto& [uid, dancer] : performances) {
        if (m_computers.contains(uid)) dancer.score = m_explorers.at(uid).score;  // they dance in the others' turns too
        if (bossLife == 0) ExplorerLevels::BeatenBy(room, uid, level);
    }
    TeamGame::TellResult();
}

// ---- Ruzizoz

RuzizozFight::RuzizozFight(Room& room, Style style) : ExplorerFight(room, style) {
    constexpr uint32_t FOR_THE_HIT_TIME = 20'000;
    // Both values rise together, so the fight still starts in phase 1. Life counts charge here and
    // therefore begins at 0.
    bossLife = fullLife += FOR_THE_HIT_TIME;
    for (Team& team : teams) team.life = 0;
}

void RuzizozFight::Strike(Team& team, int) const {
    // The number of strikes is ignored: each adds one charge, and the fourth puts the team out.
    ++team.life;
}

// An electric dealer's grade is worth less.
uint8_t RuzizozFight::WorthOf(const Team& team, uint8_t grade) const {
    // At 3 charges a Classic 4 counts as 3, so 7,000 damage instead of 10,000. Grade 0 is left
    // alone, as it would wrap to 255 and be read as the best.
    return team.life == MOST_ELECTRIC && grade > 0 ? uint8_t(grade - 1) : grade;
}

bool RuzizozFight::Succeeds(const Team& team, uint8_t role, uint8_t grade) const {
    // A marked team must hit the target exactly; even a better grade fails.
    return team.isMarked ? grade == team.target : IsGood(grade, role == DEALER && IsPerfectAsked());
}

void RuzizozFight::Mark(uint8_t) {
    static constexpr std::array<uint8_t, 3> CLASSIC{3, 4, 4}, BUBBLE{5, 6, 7};
    for (Team& team : teams) team.isMarked = false;
    Team* team = AnyLivingTeam();
    // Unlike in the base class, either role's turn can be marked, with a chance of one in three.
    if (!team || room.world.Dice() % 3 > 0) return;
    team->isMarked = true;
    // Classic lists 4 twice, so it is asked for twice as often as 3. An old target stays in the
    // team afterwards; only isMarked says whether it holds.
    team->target = (song.style == Style::Classic ? CLASSIC : BUBBLE)[room.world.Dice() % 3];
}

BodyWriter RuzizozFight::DescribeScore(const Team& team, BodyWriter score) const {
    constexpr uint8_t NORMAL = 1, DEBUFFED = 2;
    return score.U8(team.life == MOST_ELECTRIC ? DEBUFFED : NORMAL);
}

BodyWriter RuzizozFight::DescribeTeam(const Team& team) const {
    return ExplorerFight::DescribeTeam(team).U8(team.target);
}

// Together they do what each of them can't.
uint32_t RuzizozFight::DamageOfHitTime(uint8_t rate, uint8_t) {
    m_fullGauges += rate == 100;
    return 0;
}

void RuzizozFight::EndHitTime() {
    constexpr std::array<uint32_t, 7> DAMAGE{0, 20'000, 40'000, 60'000, 80'000, 120'000, 150'000};
    // Three full gauges take 60,000 at once. The exchange resets the count for the next hit time.
    bossLife -= std::min(bossLife, DAMAGE[std::min<size_t>(std::exchange(m_fullGauges, 0), 6)]);
}

static const GameOf<ExplorerFight> s_explorerFights[] = {
    {{44}, {.teams = Teams::Two, .fewestPlayers = 6, .pass = 260}, Style::Classic},
    {{43}, {.teams = Teams::Two, .fewestPlayers = 6, .pass = 259}, Style::Bubble}};
static const GameOf<RuzizozFight> s_ruzizozFights[] = {
    {{46}, {.teams = Teams::Two, .fewestPlayers = 6, .pass = 276}, Style::Classic},
    {{45}, {.teams = Teams::Two, .fewestPlayers = 6, .pass = 275}, Style::Bubble}};

}  // namespace Local
