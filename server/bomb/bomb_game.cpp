/*
 * Runs a team game around one bomb, whose place is kept in holder, m_team and m_level. Each judged
 * mission compares the entries of the team that has it, then passes the bomb on, lets a teammate
 * take it over, or costs the team lives, and tells the room the old and the new holder. Lives
 * decide the winner before scores do, and matches of fams add the outcome to the shared records.
 */
#include "server/bomb/bomb_game.h"

#include "server/bomb/fam_company.h"
#include "server/rooms/badges.h"
#include "server/rooms/rooms.h"

namespace Local {

static constexpr uint8_t RED = 1, BLUE = 2, HIGHEST_LEVEL = 3;

static uint8_t OtherTeam(uint8_t team) {
    return team == RED ? BLUE : RED;
}

FamMatches::Record& FamMatches::Of(uint32_t fam) {
    auto found = std::ranges::find(all, fam, &Record::fam);
    // An unknown fam gets a record of zeros. The reference points into the vector, so a later call
    // that adds a record may invalidate it: finish with one before asking for the next.
    return found == all.end() ? all.emplace_back(Record{fam}) : *found;
}

BombGame::BombGame(Room& room, Style style, bool isFamMatch)
    : TeamGame(room, style), m_isFamMatch(isFamMatch), m_team(room.world.Dice() % 2 ? RED : BLUE) {
    constexpr double OPENING = 5;
    if (m_isFamMatch) pace.leadIn += OPENING;
    // NextIn also notes the player in m_last, so the opening turn counts and the team's next one
    // goes to somebody else if there is anybody.
    holder = NextIn(m_team, 1).uid;
    for (const Member* player : room.Players()) m_fams[player->team] = room.world.Of<Badges>(player->account).famUid;
}

BombGame::Holder BombGame::NextIn(uint8_t team, uint8_t level) {
    std::vector<uint32_t> players;
    for (const Member* player : room.Players())
        if (player->team == team) players.push_back(player->Uid());
    if (players.empty()) return {0, team, level};
    auto last = std::ranges::find(players, m_last[team]);
    // Of players 11, 12 and 13, 13 follows 12, and 11 follows 13. If the last holder has left or
    // there was none, the turn starts again at the front.
    uint32_t next = last == players.end() || std::next(last) == players.end() ? players.front() : *std::next(last);
    return {m_last[team] = next, team, level};
}

// ---- The start

void BombGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    constexpr uint8_t INIT = 1;
    if (subType == INIT) return TellTeams(member);
    TeamGame::OnMessage(member, subType, body);
}

void BombGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    constexpr uint8_t INIT = 1;
    if (subType == INIT) TellTeams(member);
}

// The first of the team with the bomb has it.
void BombGame::TellTeams(const Member& asker) {
    constexpr size_t PLAYERS = 3;
    BodyWriter body = BodyWriter().U8(m_team).U8(2);
    for (uint8_t team : {RED, BLUE}) {
        std::vector<uint32_t> uids;
        for (const Member* player : room.Players())
            if (player->team == team) uids.push_back(player->Uid());
        if (auto own = std::ranges::find(uids, holder); own != uids.end()) std::rotate(uids.begin(), own, own + 1);
        // The message has three places for each team, so a smaller team is filled up with zeros.
        uids.resize(PLAYERS);
        body.U8(team).U32(lives[team]).U32(uids[0]).U32(uids[1]).U32(uids[2]);
        FamMatches::Record record;
        if (m_isFamMatch) record = room.world.Shared<FamMatches>().Of(m_fams[team]);
        body.U32(record.won).U32(record.drawn).U32(record.lost);
    }
    TellOnly(asker, 1, body);
}

// ---- Missions

void BombGame::Judge(uint32_t mission, const Entries& entries) {
    enum Result : uint8_t { PASSED = 1, EXPLODED, SAVED };
    constexpr uint8_t GOOD = 3;  // Cool, in both styles
    if (lives[RED] == 0 || lives[BLUE] == 0) return;
    Holder now{holder, m_team, m_level}, next;
    uint8_t higher = std::min<uint8_t>(m_level + 1, HIGHEST_LEVEL);
    const Entry *own = nullptr, *saver = nullptr;
    for (const Entry& entry : entries) {
        if (entry.team != m_team) continue;
        if (entry.dancer->uid == holder)
            own = &entry;
        else if (entry.grade >= GOOD && (!saver || entry.gain > saver->gain))
            saver = &entry;
    }
    Result result = PASSED;
    if (own && own->grade >= GOOD) {
        next = NextIn(OtherTeam(m_team), higher);
    } else if (saver && (!own || m_level < HIGHEST_LEVEL)) {
        result = SAVED;
        // Noting the saver in m_last makes the team's turns go on from there.
        next = {m_last[m_team] = saver->dancer->uid, m_team, higher};
    } else {
        result = EXPLODED;
        // Never takes more than is left, as the unsigned count would wrap around: 2 lives at level
        // 3 become 0.
        lives[m_team] -= std::min<uint32_t>(lives[m_team], m_level);
        next = NextIn(OtherTeam(m_team), 1);
    }
    std::tie(holder, m_team, m_level) = std::tie(next.uid, next.team, next.level);

    BodyWriter body = BodyWriter().U8(result);
    for (const Holder& one : {now, next}) body.U32(one.uid).U8(one.team).U8(one.level);
    body.U32(lives[RED]).U32(lives[BLUE]);
    Tell(2, body.Raw(Rows(mission, entries, nullptr)));
    if (lives[now.team] == 0) FinishWithoutPeople(2);
}

// After ten missions the Classic style has a dance time of two.
bool BombGame::IsResting(size_t mission) const {
    // Counted from 0, missions 0 to 9 are danced, 10 and 11 are rest, and 12 begins the next
    // cycle.
    return song.style == Style::Classic && mission % 12 >= 10;
}

// ---- The result

// A team that nobody is left of has lost.
uint8_t BombGame::Winner() const {
    std::array<uint64_t, 2> scores{};
    std::array<bool, 2> isThere{};
    for (const auto& [uid, dancer] : performances) {
        size_t team = TeamOf(dancer) == BLUE;
        isThere[team] = true;
        scores[team] += dancer.score;
    }
    // Tuples compare from left to right: presence, then lives, then score. Red with 5 lives and
    // 100 points beats blue with 4 lives and 900; only if all three are equal is it a draw.
    auto red = std::tuple(isThere[0], lives.at(RED), scores[0]);
    auto blue = std::tuple(isThere[1], lives.at(BLUE), scores[1]);
    return red > blue ? RED : red < blue ? BLUE : uint8_t(0);
}

BodyWriter BombGame::BeginResult() {
    return TeamGame::BeginResult().U8(Winner());
}

void BombGame::TellResult() {
    if (m_isFamMatch) {
        FamMatches& matches = room.world.Shared<FamMatches>();
        for (uint8_t team : {RED, BLUE}) {
            FamMatches::Record& record = matches.Of(m_fams[team]);
            ++(Winner() == 0 ? record.drawn : Winner() == team ? record.won : record.lost);
        }
    }
    TeamGame::TellResult();
}

static const GameOf<BombGame> s_bombs[] = {
    {{.classic = 17, .bubble = 16}, {.teams = Teams::Two, .fewestPlayers = 4}, false},
    {{.classic = 32, .bubble = 33}, {.teams = Teams::Two, .fewestPlayers = 6, .visitors = Visitors::Always}, false},
    {{.classic = 19, .bubble = 18},
     {.teams = Teams::Fams, .fewestPlayers = 4, .visitors = Visitors::Never, .bringCompany = BringFams},
     true}};

}  // namespace Local
