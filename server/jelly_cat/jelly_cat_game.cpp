/*
 * Adds the fight of two towers to TeamGame. Judge compares each dancer's grade with their target,
 * turns the hits into cats and damage, fills the gauges and lets Fire empty the full ones. Then it
 * tells the towers along with everybody's next target, and ends the game once a tower is at 0.
 * Levels are kept by uid, towers by TeamIndex.
 */
#include "server/jelly_cat/jelly_cat_game.h"

#include "server/rooms/rooms.h"

namespace Local {

static constexpr uint8_t INIT = 1, JUDGEMENT = 2, FIRE = 3, CRAZY = 4;

// Team 2 gives 1 and any other number 0, so the result fits the arrays of two.
static size_t TeamIndex(uint8_t team) {
    return team == 2;
}

// ---- The start

void JellyCatGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == INIT) return TellStart(member);
    TeamGame::OnMessage(member, subType, body);
}

void JellyCatGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == INIT) TellStart(member);
}

uint32_t JellyCatGame::FullGauge() const {
    return song.style == Style::Classic ? 4 : 40;  // missions with the best grade, or Crazy hits
}

void JellyCatGame::TellStart(const Member& asker) const {
    BodyWriter body = BodyWriter().U32(FULL_HP).U32(FULL_HP).U32(FullGauge()).U32(FullGauge());
    std::vector<Member*> players = room.Players();
    std::array<uint8_t, 2> places{};
    body.U8(uint8_t(players.size()));
    for (const Member* player : players) {
        // The last number is the place within the team: for red, blue, red in this order it is 1,
        // 1, 2.
        body.U8(uint8_t(player->slot)).U8(player->team).U8(++places[TeamIndex(player->team)]);
        body.Raw(DescribeTarget(player->Uid()));
    }
    TellOnly(asker, INIT, body);
}

// ---- Targets

const JellyCatGame::Target& JellyCatGame::TargetOf(uint32_t uid) const {
    // Bad, Normal, Cool and Wow; in the Bubble style Cool, All Combo, All Wow and All Crazy.
    static constexpr std::array<Target, 4> CLASSIC{{{1, 4}, {2, 7}, {3, 11}, {4, 16}}};
    static constexpr std::array<Target, 4> BUBBLE{{{3, 4}, {5, 7}, {6, 11}, {7, 16}}};
    auto level = m_levels.find(uid);
    // Who has not been judged yet is at level 0. Judge keeps levels from 0 to 3, so the index fits
    // the four targets.
    return (song.style == Style::Classic ? CLASSIC : BUBBLE)[level == m_levels.end() ? 0 : level->second];
}

BodyWriter JellyCatGame::DescribeTarget(uint32_t uid) const {
    auto level = m_levels.find(uid);
    const Target& target = TargetOf(uid);
    // Kept from 0 to 3, but told from 1 to 4.
    return BodyWriter().U8(target.grade).U8(uint8_t(level == m_levels.end() ? 1 : level->second + 1)).U8(target.cats);
}

// ---- Missions

// Players only tell their grade, so that is what a mission is worth.
ScoreReport JellyCatGame::ReadScore(BodyReader& body) const {
    ScoreReport report{.mission = body.U32()};
    report.grade = body.U8();
    if (song.style == Style::Bubble) report.combo = body.U32();
    uint32_t best = song.style == Style::Classic ? 4 : 7;
    auto missions = uint32_t(std::max<size_t>(song.judgeTimes.size(), 1));
    // A maxScore of 400000 over 10 missions gives 40000 for each, and grade 3 of 4 earns 30000 of
    // it. A grade above the best counts as the best.
    report.score = song.maxScore / missions * std::min<uint32_t>(report.grade, best) / best;
    return report;
}

void JellyCatGame::OnOtherMessage(const Member& member, uint8_t subType, BodyReader&) {
    if (subType != CRAZY || song.style != Style::Bubble) return;
    ++towers[TeamIndex(member.team)].gauge;
    Tell(CRAZY, BodyWriter().U8(uint8_t(member.slot)));
}

BodyWriter JellyCatGame::Towers() const {
    BodyWriter body = BodyWriter().U32(uint32_t(towers[0].hp)).U32(uint32_t(towers[1].hp));
    return body.U32(towers[0].gauge).U32(towers[1].gauge);
}

void JellyCatGame::Judge(uint32_t, const Entries& entries) {
    constexpr uint8_t WOW = 4;
    // Judgements that still come after a tower has fallen change nothing.
    if (towers[0].hp == 0 || towers[1].hp == 0) return;
    std::array<int, 2> cats{};
    BodyWriter rows = BodyWriter().U8(uint8_t(entries.size()));
    for (const Entry& entry : entries) {
        size_t team = TeamIndex(entry.team);
        const Target& target = TargetOf(entry.dancer->uid);
        size_t& level = m_levels[entry.dancer->uid];
        bool hasMadeIt = entry.isJudged && entry.grade >= target.grade;
        if (hasMadeIt) cats[team] += target.cats;
        // A hit at level 1 sends 7 cats and leads to level 2. The level stops at 3, and a miss at
        // 0 stays there, as it is unsigned.
        level = hasMadeIt ? std::min<size_t>(level + 1, 3) : level - (level > 0);
        towers[team].gauge += song.style == Style::Classic ? entry.grade == WOW : entry.crazyHits;
        rows.U8(uint8_t(entry.dancer->slot)).Bool(hasMadeIt).Raw(DescribeTarget(entry.dancer->uid));
    }
    // Cats that meet cancel each other. Each that is left does 1 damage.
    towers[1].hp -= std::max(cats[0] - cats[1], 0);
    // With 18 cats from red and 7 from blue, blue's tower loses 11 and red's nothing.
    towers[0].hp -= std::max(cats[1] - cats[0], 0);
    Fire();
    // After cats and balloons, as both can take a tower below 0. Towers sends the points as
    // unsigned, and the test for the end looks for exactly 0.
    for (Tower& tower : towers) tower.hp = std::max(tower.hp, 0);
    Tell(JUDGEMENT, Towers().Raw(rows));
    if (towers[0].hp == 0 || towers[1].hp == 0) FinishWithoutPeople(2);
}

// Told before the judgement that holds the damage.
void JellyCatGame::Fire() {
    constexpr uint8_t BALLOONS = 2;
    constexpr int DAMAGE = 50;
    for (size_t team = 0; team < towers.size(); ++team) {
        if (towers[team].gauge < FullGauge()) continue;
        // What is above the full gauge is lost: 43 of 40 fires once and goes back to 0. Both teams
        // can fire in the same judgement.
        towers[team].gauge = 0;
        towers[1 - team].hp -= BALLOONS * DAMAGE;
        Tell(FIRE, BodyWriter().U8(uint8_t(team + 1)).U8(BALLOONS));
    }
}

static const GameOf<JellyCatGame> s_jellyCats({.classic = 71, .bubble = 72}, {.teams = Teams::Two, .fewestPlayers = 2});

}  // namespace Local
