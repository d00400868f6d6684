#include "server/play/song_game.h"

#include "server/rooms/rooms.h"
#include "server/social/kennel.h"

namespace Local {

namespace {
constexpr uint8_t SCORE_MESSAGE = 1;
constexpr double LEAD_IN = 2;           // from the named start to the music
constexpr double PATIENCE_AT_END = 20;  // for a player whose song doesn't end
}  // namespace

SongGame::SongGame(Room& room, Style style, bool isForLadder)
    : ChannelGame(room), song(room.world.Tables, style, room.options.song), m_isForLadder(isForLadder) {
    for (const Member* player : room.Players()) {
        performances[player->Uid()] = {.uid = player->Uid(), .slot = player->slot};
        if (player->IsComputer()) m_computers.emplace(player->Uid(), ComputerDancer::SkillOf(player->Uid()));
    }
}

void SongGame::OnLeave(Member& member) {
    performances.erase(member.Uid());
    m_computers.erase(member.Uid());
    ChannelGame::OnLeave(member);
}

// Computer players report right after the first person who has danced a mission, and by the clock when no person does.
void SongGame::OnStartNamed(double secondsAhead) {
    double musicStart = secondsAhead + LEAD_IN;
    for (size_t i = 0; i < song.judgeTimes.size(); ++i) {
        After(musicStart + song.judgeTimes[i], [this, i] {
            if (!HasPeoplePlaying()) LetComputersDance(i + 1);
        });
    }
    for (double late = 1; late <= PATIENCE_AT_END; ++late) {
        After(musicStart + song.seconds + late, [this, late] {
            if (HasPeoplePlaying() && late < PATIENCE_AT_END) return;
            LetComputersDance(song.judgeTimes.size());
            Finish();
        });
    }
}

// ---- Scores

ScoreReport SongGame::ReadScore(BodyReader& body) const {
    return {.mission = body.U32(),
            .score = body.U32(),
            .grade = body.U8(),
            .fever = song.style == Style::Classic ? body.U8() : uint8_t(0),
            .combo = body.U32()};
}

void SongGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType != SCORE_MESSAGE || !IsRunning()) return;
    ScoreReport report = ReadScore(body);
    Count(performances.at(member.Uid()), report);
    if (report.mission >= song.firstMission) LetComputersDance(size_t(report.mission - song.firstMission) + 1);
}

void SongGame::Count(Performance& dancer, const ScoreReport& report) {
    dancer.score = report.score;
    dancer.reports.push_back(report);
    // A Bubble player also reports between the missions, under the number 0.
    bool isMission = report.mission >= song.firstMission && report.mission - song.firstMission < song.judgeTimes.size();
    if (isMission) dancer.missions[report.mission] = report;
    TellScore(dancer, report);
}

void SongGame::TellScore(const Performance& dancer, const ScoreReport& report) {
    BodyWriter notice;
    notice.U16(Mode()).U8(SCORE_MESSAGE).U8(uint8_t(dancer.slot));
    notice.U32(report.mission).U32(report.score).U8(report.grade);
    if (song.style == Style::Classic) notice.U8(report.fever);
    room.TellAll(346, notice.U32(report.combo));
}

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
    BodyWriter rows;
    for (const auto& [uid, dancer] : performances) {
        int better = 0, worse = 0;
        for (const auto& [otherUid, other] : performances) {
            better += other.score > dancer.score;
            worse += other.score < dancer.score;
        }
        Reward reward = PayForSong(room, song, dancer, worse, m_isForLadder);
        if (better == 0 && dancer.score > 0) room.world.Get<Kennel>().ShareVictory(room.Find(uid)->account);
        rows.Raw(DescribeResult(dancer, better + 1, reward));
        // Before the result, which shows the level that the client has heard of.
        const GameAccount& account = room.Find(uid)->account;
        if (reward.flags & Reward::LEVEL_UP)
            room.TellAll(328, BodyWriter().U32(uid).Text(account.name, 60).U32(account.level));
    }
    room.TellAll(347, BeginResult().U8(uint8_t(performances.size())).Raw(rows));
}

BodyWriter SongGame::DescribeResult(const Performance& dancer, int rank, const Reward& reward) {
    constexpr uint8_t FOR_GOOD = 1;
    BodyWriter row;
    row.U8(uint8_t(dancer.slot)).U8(uint8_t(rank)).U32(dancer.score).U32(reward.exp).U32(reward.beat).U32(reward.magic);
    row.U8(reward.prize.kind).U32(reward.prize.id).U8(FOR_GOOD).U32(reward.flags);
    if (!m_isForLadder) return row;
    return row.U32(room.world.Of<Career>(room.Find(dancer.uid)->account).ladderPoints).U32(reward.ladderGain);
}

// The plain dances: in a room of one's own, in a rotation room and in a ranking room.
class PlainSongs : public Family {
public:
    using Family::Family;

    void OnStart() override {
        for (uint32_t mode : {1, 26}) Offer(mode, Style::Classic, false);
        for (uint32_t mode : {2, 27}) Offer(mode, Style::Bubble, false);
        Offer(37, Style::Classic, true);
        Offer(36, Style::Bubble, true);
    }

private:
    void Offer(uint32_t mode, Style style, bool isForLadder) {
        ModeRules& rules = world.Get<Rooms>().Modes.at(mode);
        rules.luckyCoins = 1;
        rules.makeGame = [=](Room& room) { return std::make_shared<SongGame>(room, style, isForLadder); };
    }
};
FAMILY(PlainSongs)

}  // namespace Local
