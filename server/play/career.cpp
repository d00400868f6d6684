#include "server/play/career.h"

#include "platform/device/date_time.h"
#include "server/rooms/badges.h"
#include "server/world/family.h"

namespace Local {

static std::optional<uint32_t> ExpForLevel(GameWorld& world, uint32_t level) {
    const Row* row = world.Tables.Find("leveltable", "LEVEL", level);
    return row ? std::optional(uint32_t(row->Number("EXP"))) : std::nullopt;
}

uint32_t Career::ExpOf(GameWorld& world, GameAccount& account) {
    return std::max(world.Of<Career>(account).exp, ExpForLevel(world, account.level).value_or(0));
}

bool Career::AddExp(GameWorld& world, GameAccount& account, uint32_t gained) {
    uint32_t exp = world.Of<Career>(account).exp = ExpOf(world, account) + gained;
    uint32_t before = account.level;
    while (exp >= ExpForLevel(world, account.level + 1).value_or(UINT32_MAX)) ++account.level;
    return account.level != before;
}

void Career::AddLadderPoints(GameWorld& world, GameAccount& account, int gained) {
    constexpr uint32_t POINTS_OF_A_GRADE = 100, HIGHEST_GRADE = 10;
    uint32_t &points = world.Of<Career>(account).ladderPoints, &grade = world.Of<Badges>(account).ladderGrade;
    points = uint32_t(std::max(int(points) + gained, 0));
    grade = std::max(grade, std::min(points / POINTS_OF_A_GRADE, HIGHEST_GRADE));
}

uint32_t Career::BestScore(GameWorld& world, GameAccount& account, Style style, uint32_t song) {
    const auto& records = world.Of<Career>(account).Records(style);
    auto record = records.find(song);
    return record == records.end() ? 0 : record->second.score;
}

const char* SongTable(Style style) {
    return style == Style::Classic ? "musiclisttable_classic" : "musiclisttable_bubble";
}

uint32_t Career::RewardOf(GameWorld& world, Style style, uint32_t song) {
    const Row* row = world.Tables.Find(SongTable(style), "ID", song);
    return row ? 100 * uint32_t(row->Number(style == Style::Classic ? "Difficulty" : "Level")) : 0;
}

std::vector<uint32_t> Career::Songs(GameWorld& world, Style style) {
    std::vector<uint32_t> songs;
    for (const Row& row : world.Tables.Rows(SongTable(style))) songs.push_back(uint32_t(row.Number("ID")));
    return songs;
}

uint32_t Career::DuelsToday(GameWorld& world) const {
    return duelDay == DateTime::FromTicks(world.Now()).Date().Ticks() ? duelsOfDay : 0;
}

void Career::CountDuel(GameWorld& world) {
    duelsOfDay = DuelsToday(world) + 1;
    duelDay = DateTime::FromTicks(world.Now()).Date().Ticks();
    ++duels;
}

void Career::CountGame(GameWorld& world, uint32_t mode) {
    games[mode].push_back(DateTime::FromTicks(world.Now()).Date().Ticks());
}

GameAccount* Career::TopDancer(GameWorld& world, Style style, uint32_t song) {
    GameAccount* top = nullptr;
    uint32_t topScore = 0;
    for (const auto& account : world.Accounts) {
        uint32_t score = BestScore(world, *account, style, song);
        if (score > topScore) top = account.get(), topScore = score;
    }
    return top;
}

// What a client asks about records and the ladder.
class Careers : public Family {
public:
    explicit Careers(GameWorld& world) : Family(world) {
        On(305, 10, [](Request& request) { ListScores(request, Style::Classic); });
        On(305, 11, [](Request& request) { ListScores(request, Style::Bubble); });
        On(305, 12, TellLadder);
        On(305, 19, TellGames);
        On(381, 1, [](Request& request) { TellRecord(request, false); });
        On(381, 2, [](Request& request) { TellRecord(request, true); });
        On(381, 3, ListRewards);
    }

private:
    static void ListScores(Request& request, Style style) {
        std::vector<BodyWriter> entries;
        for (const auto& [song, record] : request.Own<Career>().Records(style))
            entries.push_back(BodyWriter().U32(song).Text(record.time, 60).U32(record.score));
        request.DoneWithList(entries);
    }

    static void TellLadder(Request& request) {
        uint32_t grade = request.Own<Badges>().ladderGrade;
        request.Done(BodyWriter().U32(grade).U32(request.Own<Career>().ladderPoints).U32(grade));
    }

    // Of one mode: in all, today, and since the week, the month and the year began.
    static void TellGames(Request& request) {
        uint32_t mode = request.U32();
        const std::vector<int64_t>& days = request.Own<Career>().games[mode];
        DateTime today = DateTime::FromTicks(request.world.Now()).Date();
        BodyWriter answer = BodyWriter().U32(mode).U32(uint32_t(days.size()));
        for (int daysBefore : {0, today.DayOfWeek(), today.Day() - 1, today.DayOfYear() - 1}) {
            int64_t first = today.AddDays(-daysBefore).Ticks();
            answer.U32(uint32_t(std::ranges::count_if(days, [first](int64_t day) { return day >= first; })));
        }
        request.Done(answer);
    }

    static void TellRecord(Request& request, bool isTop) {
        GameWorld& world = request.world;
        Style style{request.U32()};
        uint32_t song = request.U32();
        if (style != Style::Classic && style != Style::Bubble) return request.Refuse();
        GameAccount* holder = isTop ? Career::TopDancer(world, style, song) : &request.account;
        if (!holder || Career::BestScore(world, *holder, style, song) == 0) return request.Refuse();

        const SongRecord& record = world.Of<Career>(*holder).Records(style).at(song);
        BodyWriter answer;
        answer.U32(uint32_t(style)).U32(song).U32(holder->uid).Text(holder->name, 60).Text(record.time, 60);
        answer.U32(record.score);
        if (isTop) answer.U32(Career::RewardOf(world, style, song));
        request.Done(answer.Text(record.play, 4096));
    }

    static void ListRewards(Request& request) {
        Style style{request.U32()};
        if (style != Style::Classic && style != Style::Bubble) return request.Refuse();
        std::vector<uint32_t> songs = Career::Songs(request.world, style);
        BodyWriter answer = BodyWriter().U32(uint32_t(style)).U32(uint32_t(songs.size()));
        for (uint32_t song : songs) answer.U32(song).U32(0).U32(Career::RewardOf(request.world, style, song));
        request.Done(answer);
    }
};
FAMILY(Careers)

}  // namespace Local
