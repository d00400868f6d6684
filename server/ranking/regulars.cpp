/*
 * Peoples a new world with ranked players in one go: MoveIn collects at least a hundred computer
 * players, gives each a career, then builds fams, couples and song records upon them. The steps
 * share m_all, where a player's place decides its part: the first places lead fams and the last
 * ones are couples. So the list must be full before the other methods run. The fams left behind
 * make a later call of MoveIn return at once.
 */
#include "server/ranking/regulars.h"

#include "platform/device/date_time.h"
#include "server/play/rewards.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/couples.h"
#include "server/social/fam_office.h"

namespace Local {

FAMILY(Regulars)

static constexpr double SKILL_OF_A_RECORD = 0.97;  // a person who dances perfectly beats it
static constexpr size_t HOW_MANY = 100, COUPLES = 30;
static constexpr const char* FAM_NAMES[] = {"Owls",         "Moonwalk",  "Sunday Club",   "Larks",
                                            "Velvet Shoes", "Bassline",  "Comets",        "Tiptoe",
                                            "Night Shift",  "Marigolds", "Two Left Feet", "Encore"};

uint32_t Regulars::Roll(uint32_t sides) {
    return uint32_t(world.Dice() % sides);
}

void Regulars::MoveIn() {
    if (!world.Shared<Fams>().all.empty()) return;
    // Regular passes over names that people hold, so two indexes can give the same account: if
    // Theo is taken, 0 and 16 both lead to TheoStar. The count keeps it from entering twice.
    for (size_t index = 0; m_all.size() < HOW_MANY; ++index)
        for (uint8_t gender : {GameAccount::MALE, GameAccount::FEMALE})
            if (GameAccount& account = world.Get<ComputerPlayers>().Regular(gender, index);
                !std::ranges::count(m_all, &account))
                m_all.push_back(&account);
    for (size_t place = 0; place < m_all.size(); ++place) Settle(*m_all[place], place);
    FoundFams();
    Pair();
    HoldRecords();
}

void Regulars::Settle(GameAccount& account, size_t place) {
    constexpr uint32_t HIGHEST_LEVEL = 50, HIGHEST_FLOOR = 25, GRADES = 10;
    account.level = 1 + Roll(HIGHEST_LEVEL);
    Career& career = world.Of<Career>(account);
    career.exp = Career::ExpOf(world, account) + Roll(200);
    // Every twelfth place has stars: place 0 gets 5, place 12 gets 9, place 96 gets 37.
    career.stars = place % 12 == 0 ? 5 + uint32_t(place) / 3 : 0;
    Badges& badges = world.Of<Badges>(account);
    badges.iq = 1 + Roll(HIGHEST_FLOOR);
    // Two neighbours share a grade, and the grades begin again after twenty places: 0 and 1 get 1,
    // 18 and 19 get 10, 20 gets 1.
    badges.ladderGrade = 1 + uint32_t(place) / 2 % GRADES;
    // The dice add 0 to 295 in steps of five, so grade 1 has 100 to 395 points and can pass grade
    // 3.
    career.ladderPoints = 100 * badges.ladderGrade + 5 * (Roll(60));
}

// One is large, and a few players are still in none.
void Regulars::FoundFams() {
    constexpr size_t LARGE = 50, FREE = 6;
    // The row is used unchecked, so the table needs levels 1 to 10: fams reach level 9, and the
    // next level is looked up too.
    auto pointsOf = [this](uint32_t level) {
        return uint32_t(world.Tables.Find("famleveltable", "LEVEL", level)->Number("EXP"));
    };
    std::vector<Fam>& fams = world.Shared<Fams>().all;
    for (const char* name : FAM_NAMES) {
        auto number = uint32_t(fams.size()) + 1;
        fams.push_back({.uid = number, .name = name, .level = 1 + Roll(9)});
        Fam& fam = fams.back();
        // At least the threshold of its level and less than the next, so that points and level
        // agree. The thresholds must rise, or Roll would divide by zero.
        fam.points = pointsOf(fam.level) + Roll(pointsOf(fam.level + 1) - pointsOf(fam.level));
        std::tie(fam.gold, fam.silver, fam.bronze) = std::tuple(Roll(12), Roll(20), Roll(30));
        fam.founded = DateTime::FromTicks(world.Now()).AddDays(-30 - int(Roll(900))).Ticks();
        fam.introduction = "We dance every evening. Come and join us!";
        fam.notice = "Be nice to newcomers, and vote for the next song.";
        fam.cash = 500 + Roll(2000), fam.beat = 10'000 + Roll(90'000);
    }
    // With 100 players, places 0 to 11 become masters of one fam each, 12 to 60 bring the first
    // fam to 50 members, and 61 to 93 go to the other eleven, three to each. Places 94 to 99 stay
    // free.
    for (size_t place = 0; place < m_all.size() - FREE; ++place) {
        bool isInLarge = place >= fams.size() && place < fams.size() + LARGE - 1;
        Fam& fam = fams[place < fams.size() ? place : isInLarge ? 0 : 1 + place % (fams.size() - 1)];
        bool isFirst = fam.masterUid == 0;
        if (isFirst) fam.masterUid = m_all[place]->uid;
        world.Get<FamOffice>().Join(*m_all[place], fam);
        FamMember& member = world.Of<FamMember>(*m_all[place]);
        member.points = Roll(1 + fam.points / 10);
        member.isSubmaster = !isFirst && Roll(10) == 0;
    }
    // Boards come last because their authors are drawn from the members, and AnyOf can't draw from
    // an empty list.
    for (const Fam& fam : fams) FillBoard(fam);
}

void Regulars::FillBoard(const Fam& fam) {
    static constexpr const char* WORDS[] = {"Who dances tonight?", "We are getting better and better!",
                                            "Thanks for the team song yesterday.", "Has anybody seen my red hat?",
                                            "New record! Beat that."};
    constexpr int NOTES = 14;
    std::vector<GameAccount*> members = world.Get<FamOffice>().Members(fam);
    for (int daysAgo = NOTES; daysAgo > 0; --daysAgo) {
        Note& note = world.Shared<FamBoards>().Write(world, fam.uid, AnyOf(world, members)->uid, AnyOf(world, WORDS));
        note.written = DateTime::FromTicks(note.written).AddDays(-daysAgo).Ticks();
    }
}

void Regulars::Pair() {
    static constexpr const char* WORDS[] = {"We met on the dance floor.", "One more song?", "Two hearts, one beat."};
    // The first ones, whom people meet in their rooms, are still to be had.
    size_t single = m_all.size() - 2 * COUPLES;
    // With 100 players the couples take places 40 to 99. Sender and receiver swap each time:
    // couple 0 is 40 and 41, couple 1 is 43 and 42.
    for (uint32_t number = 0; number < COUPLES; ++number) {
        size_t place = single + 2 * number;
        TimeSpan together = TimeSpan::FromDays(int(Roll(700)));
        world.Shared<Couples>().all.push_back({.uid = number + 1,
                                               .senderUid = m_all[place + number % 2]->uid,
                                               .receiverUid = m_all[place + 1 - number % 2]->uid,
                                               .senderPoints = Roll(9000),
                                               .receiverPoints = Roll(9000),
                                               .since = (DateTime::FromTicks(world.Now()) - together).Ticks(),
                                               .about = AnyOf(world, WORDS),
                                               .pose = AnyOf(world, std::array{0u, 7u}),
                                               .background = AnyOf(world, std::array{0u, 6u, 10u})});
    }
}

void Regulars::HoldRecords() {
    for (Style style : {Style::Classic, Style::Bubble}) {
        for (uint32_t id : Career::Songs(world, style)) {
            GameAccount& champion = *AnyOf(world, m_all);
            SongSheet song(world.Tables, style, id);
            ComputerDancer dancer(SKILL_OF_A_RECORD);
            Performance performance{.uid = champion.uid};
            while (performance.reports.size() < song.judgeTimes.size())
                performance.reports.push_back(dancer.DanceNext(song, world.Dice));
            // A song without judge times yields no report, and back() needs one.
            if (performance.reports.empty()) continue;
            performance.score = performance.reports.back().score;
            KeepRecord(world, champion, song, performance);
        }
    }
}

}  // namespace Local
