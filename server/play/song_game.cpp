/*
 * Runs a song that each player dances for themselves, from the first timer to the result. The
 * constructor gives each player a performance and each computer player a dancer. From then on,
 * people's reports come in through OnMessage and computers' through LetComputersDance, and both go
 * through Count, which stores a report and tells the room. Timers set at the start stand in for
 * people who no longer play, and finish the game. TellResult then ranks the performances by
 * MeritOf, pays them and sends the rows. Derived modes override single steps of this path.
 */
#include "server/play/song_game.h"

#include "server/rooms/rooms.h"
#include "server/social/kennel.h"

namespace Local {

SongGame::SongGame(Room& room, Style style, bool isForLadder)
    : ChannelGame(room), song(room.world.Tables, style, room.options.song), m_isForLadder(isForLadder) {
    for (const Member* player : room.Players()) {
        performances[player->Uid()] = {.uid = player->Uid(), .slot = player->slot};
        if (player->IsComputer()) m_computers.emplace(player->Uid(), ComputerDancer::SkillOf(player->Uid()));
    }
}

// Both maps lose the player together, because LetComputersDance looks up a performance for each
// computer dancer with at(), which throws if there is none.
void SongGame::OnLeave(Member& member) {
    performances.erase(member.Uid());
    m_computers.erase(member.Uid());
    ChannelGame::OnLeave(member);
}

// Computer players report right after the first person who has danced a mission, and by the clock when no person does.
void SongGame::OnStartNamed() {
    constexpr size_t LONGEST_SILENCE = 3;  // in missions: a dance time takes two
    constexpr double LATEST_REPORT = 2;    // after a mission
    double musicStart = pace.startAhead + pace.leadIn;
    double patience = PatienceAtEnd();
    for (size_t i = 0; i < song.judgeTimes.size(); ++i) {
        double due = song.judgeTimes[i];
        // People are looked for when the timer fires, not when it is set, so computers take over
        // from whichever mission the last person left at.
        After(musicStart + due, [this, i] {
            if (!HasPeoplePlaying()) LetComputersDance(i + 1);
        });
        if (i < LONGEST_SILENCE) continue;
        // With judge times 10, 18, 26 and 34, the check for the fourth mission comes at 36 seconds
        // of music and passes a silence of 24.
        double silence = due - song.judgeTimes[i - LONGEST_SILENCE];
        After(musicStart + due + LATEST_REPORT, [this, silence] { NoticeSleepers(silence); });
    }
    // One timer a second, because people may stop playing during the wait and the limit then
    // changes. With a limit of 5, ticks 1 to 4 return and tick 5 finishes.
    for (double late = 1; late <= patience; ++late) {
        After(musicStart + song.seconds + late, [=, this] {
            if (late + 1 <= (HasPeoplePlaying() ? patience : pace.closing)) return;
            LetComputersDance(song.judgeTimes.size());
            Finish();
        });
    }
}

// ---- Scores

ScoreReport SongGame::ReadScore(BodyReader& body) const {
    // Braced initializers are evaluated from left to right, so the fields are read in the order in
    // which they were sent. Only a Classic report holds a fever byte; for Bubble none may be
    // consumed, or the combo would be misread.
    return {.mission = body.U32(),
            .score = body.U32(),
            .grade = body.U8(),
            .fever = song.style == Style::Classic ? body.U8() : uint8_t(0),
            .combo = body.U32()};
}

void SongGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType != ScoreMessage() || !IsRunning()) return;
    ScoreReport report = ReadScore(body);
    Count(performances.at(member.Uid()), report);
    // The comparison keeps the number 0 of a Bubble report from wrapping around in the
    // subtraction. Where missions count from 1, a report for mission 3 lets the computers dance
    // until they have done three.
    if (report.mission >= song.firstMission) LetComputersDance(size_t(report.mission - song.firstMission) + 1);
}

void SongGame::Count(Performance& dancer, const ScoreReport& report) {
    // Reports carry the running total, so the score is replaced, not added to.
    dancer.score = report.score;
    dancer.reports.push_back(report);
    // A Bubble player also reports between the missions, under the number 0.
    bool isMission = report.mission >= song.firstMission && report.mission - song.firstMission < song.judgeTimes.size();
    // A second report for the same mission replaces the first here, while `reports` keeps both.
    if (isMission) dancer.missions[report.mission] = report;
    TellScore(dancer, report);
}

void SongGame::TellScore(const Performance& dancer, const ScoreReport& report) {
    BodyWriter notice = BodyWriter().U8(uint8_t(dancer.slot));
    notice.U32(report.mission).U32(report.score).U8(report.grade);
    if (song.style == Style::Classic) notice.U8(report.fever);
    Tell(ScoreMessage(), notice.U32(report.combo));
}

// The counter is shared by all computers and only grows, so repeated or late calls do nothing. If
// it stands at 2, a call with 4 makes each of them dance the third and fourth missions.
void SongGame::LetComputersDance(size_t missions) {
    for (; m_computerMissions < std::min(missions, song.judgeTimes.size()); ++m_computerMissions)
        for (auto& [uid, computer] : m_computers)
            Count(performances.at(uid), computer.DanceNext(song, room.world.Dice));
}

void SongGame::OnLuckyCoin(const Member& member) {
    uint32_t& coins = performances.at(member.Uid()).luckyCoins;
    if (IsRunning()) coins = std::min(coins + 1, room.Rules().luckyCoins);
}

// ---- The result

void SongGame::TellResult() {
    std::vector<BodyWriter> rows;
    for (const auto& [uid, dancer] : performances) {
        // Equal merits share a place: 500, 500 and 300 give the ranks 1, 1 and 3, and 1, 1 and 0
        // players beaten.
        int better = 0, worse = 0;
        for (const auto& [otherUid, other] : performances) {
            better += MeritOf(other) > MeritOf(dancer);
            worse += MeritOf(other) < MeritOf(dancer);
        }
        Reward reward = PayForSong(room, song, dancer, worse, m_isForLadder);
        if (better == 0 && dancer.score > 0) room.world.Get<Kennel>().ShareVictory(room.Find(uid)->account);
        rows.push_back(DescribeResult(dancer, better + 1, reward));
        // Before the result, which shows the level that the client has heard of.
        const GameAccount& account = room.Find(uid)->account;
        if (reward.flags & Reward::LEVEL_UP)
            room.TellAll(328, BodyWriter().U32(uid).Text(account.name, 60).U32(account.level));
    }
    SendResult(rows, BeginResult());
}

// The ladder fields end the row and are there only in ladder games. The points are read after
// TellResult has called PayForSong.
BodyWriter SongGame::DescribeResult(const Performance& dancer, int rank, const Reward& reward) {
    constexpr uint8_t FOR_GOOD = 1;
    BodyWriter row;
    row.U8(uint8_t(dancer.slot)).U8(uint8_t(rank)).U32(dancer.score).U32(reward.exp).U32(reward.beat).U32(reward.magic);
    row.U8(reward.prize.kind).U32(reward.prize.id).U8(FOR_GOOD).U32(reward.flags);
    if (!m_isForLadder) return row;
    return row.U32(room.world.Of<Career>(room.Find(dancer.uid)->account).ladderPoints).U32(reward.ladderGain);
}

// The plain dances: in a room of one's own, in a rotation room and in a ranking room.
static const GameOf<SongGame> s_plainSongs[] = {
    {{.classic = 1, .bubble = 2}},
    {{.classic = 26, .bubble = 27}, {.fewestPlayers = 6, .visitors = Visitors::Always}},
    {{.classic = 37, .bubble = 36}, {.fewestPlayers = 2, .visitors = Visitors::Always}, true}};

}  // namespace Local
