#include "server/meeting/meeting_game.h"

namespace Local {

static constexpr uint8_t ROLES = 1, VOTE = 3;
static constexpr uint32_t HALF = 3;

MeetingGame::MeetingGame(Room& room, Style style) : SongGame(room, style) {
    pace.closing = 27;
    pace.patienceAtEnd = 40;
    for (uint8_t gender : {1, 2})
        for (const Member* player : room.Players())
            if (player->meetingGender == gender) roles.push_back(player->Uid());
    roles.resize(2 * HALF);
}

// ---- Turns

MeetingGame::Round MeetingGame::RoundOf(uint32_t mission) const {
    if (song.style == Style::Bubble) {
        uint32_t played = std::max(mission, 1u) - 1;
        return {std::array{Turn::Men, Turn::Women, Turn::All}[played % 3], played / 3};
    }
    constexpr uint32_t TO_DANCE_TIME = 12, WITH_DANCE_TIME = 14;
    uint32_t played = mission / WITH_DANCE_TIME * TO_DANCE_TIME + mission % WITH_DANCE_TIME;
    if (mission % WITH_DANCE_TIME >= TO_DANCE_TIME) return {Turn::Nobody, 0};
    return {std::array{Turn::Men, Turn::Women, Turn::All, Turn::All}[played % 4], played / 4};
}

bool MeetingGame::IsMan(uint32_t uid) const {
    return std::ranges::find(roles, uid) - roles.begin() < int(HALF);
}

bool MeetingGame::Dances(uint32_t uid, uint32_t mission) const {
    Turn turn = RoundOf(mission).turn;
    return turn == Turn::All || turn == (IsMan(uid) ? Turn::Men : Turn::Women);
}

uint32_t MeetingGame::ProposesTo(uint32_t uid, uint32_t mission) const {
    Round round = RoundOf(mission);
    if (round.turn == Turn::All || !Dances(uid, mission)) return 0;
    auto number = uint32_t(std::ranges::find(roles, uid) - roles.begin());
    uint32_t moves = round.moves % HALF;
    return IsMan(uid) ? roles[HALF + (number + moves) % HALF] : roles[(number + HALF - moves) % HALF];
}

// ---- Messages

void MeetingGame::TellRoles(const Member& asker) {
    m_informed.insert(asker.Uid());
    BodyWriter body;
    for (uint32_t uid : roles) body.U32(uid);
    TellOnly(asker, ROLES, body);
}

void MeetingGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == ROLES) TellRoles(member);
}

void MeetingGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == ROLES) return TellRoles(member);
    if (!IsRunning()) return;
    if (subType == VOTE) return Vote(member, body.U32());
    if (subType != ScoreMessage()) return;
    ScoreReport report = ReadScore(body);
    uint32_t partner = body.U32();
    Take(member.Uid(), report, report.score, partner);
    if (report.mission >= song.firstMission) LetComputersDance(size_t(report.mission - song.firstMission) + 1);
}

ScoreReport MeetingGame::ReadScore(BodyReader& body) const {
    return {.mission = body.U32(), .score = body.U32(), .grade = body.U8(), .combo = body.U32()};
}

void MeetingGame::Take(uint32_t uid, ScoreReport report, uint32_t gain, uint32_t partner) {
    auto favoured = performances.find(partner);
    m_target = favoured == performances.end() ? 0 : partner;
    m_share = m_target ? gain / 2 : 0;
    if (m_target) {
        favoured->second.score += m_share;
        presents[m_target][uid] += m_share;
    }
    Performance& dancer = performances.at(uid);
    report.score = dancer.score + gain;
    Count(dancer, report);
}

// A client that still loads can't follow any more, and would give up.
void MeetingGame::TellScore(const Performance& dancer, const ScoreReport& report) {
    BodyWriter notice = BodyWriter().U8(uint8_t(dancer.slot)).U32(report.mission).U32(m_share).U32(report.score);
    notice.U8(report.grade).U32(report.combo).U32(m_target);
    for (const Member& member : room.members)
        if (m_informed.contains(member.Uid()) && !IsStillLoading(member)) TellOnly(member, ScoreMessage(), notice);
}

// ---- Computer players

void MeetingGame::OnStartNamed() {
    SongGame::OnStartNamed();
    double musicStart = pace.startAhead + pace.leadIn;
    // People don't report the turns of others.
    for (size_t i = 0; i < song.judgeTimes.size(); ++i)
        After(musicStart + song.judgeTimes[i] + 0.3, [this, i] { LetComputersDance(i + 1); });
    double vote = musicStart + song.seconds;
    LetComputersAct(vote + 1, vote + 8, [this](const Member& computer) { VoteOfItsOwn(computer); });
}

void MeetingGame::LetComputersDance(size_t missions) {
    for (; m_computerMissions < std::min(missions, song.judgeTimes.size()); ++m_computerMissions) {
        for (auto& [uid, computer] : m_computers) {
            ScoreReport report = computer.DanceNext(song, room.world.Dice);
            uint32_t gain = report.score - std::exchange(m_totals[uid], report.score);
            if (Dances(uid, report.mission)) Take(uid, report, gain, ProposesTo(uid, report.mission));
        }
    }
}

void MeetingGame::VoteOfItsOwn(const Member& computer) {
    const std::map<uint32_t, uint32_t>& from = presents[computer.Uid()];
    auto best = std::ranges::max_element(
        from, {}, [this](const auto& entry) { return room.Find(entry.first) ? entry.second : 0; });
    if (best != from.end() && best->second > 0) Vote(computer, best->first);
}

void MeetingGame::Vote(const Member& member, uint32_t uid) {
    if (!room.Find(uid)) return;
    votes[member.Uid()] = uid;
    Tell(VOTE, BodyWriter().U8(uint8_t(member.slot)).U32(uid));
}

static const GameOf<MeetingGame> s_meetings({.classic = 20, .bubble = 21}, {.teams = Teams::ByGender,
                                                                            .fewestPlayers = 6,
                                                                            .visitors = Visitors::Always});

}  // namespace Local
