/*
 * Builds ranking lists afresh for each request from the accounts, fams and couples. Most lists
 * gather a uid and a score for each entry, pass through Sorted, which orders them and looks up
 * their earlier places in the kept Standings, and are then written row by row by the describing
 * function of the list. The ladder and the medals go their own way and keep no earlier places.
 * Apart from the requests, a player who enters may get a letter with the week's prize for top
 * records.
 */
#include "platform/device/date_time.h"
#include "server/play/career.h"
#include "server/rooms/badges.h"
#include "server/social/couples.h"
#include "server/social/fams.h"
#include "server/social/post_office.h"
#include "server/world/family.h"

namespace Local {

namespace {

// These are also the keys under which Sorted keeps the orders in Standings, so a changed number
// would lose its list's earlier places, and a shared one would mix two lists.
constexpr uint8_t LEVELS = 1, FAMS = 2, COUPLES = 3, IQS = 4, EXPLORERS = 5, PRIZES = 7;  // of 400
constexpr uint8_t OWN_GROUP = 6, TOP_LADDER = 7;                                          // of 402
constexpr uint8_t MEDALS = 11;                                                            // of 444
constexpr size_t LONGEST_LIST = 100;

// The uid is that of a player, a fam or a couple, depending on the list.
struct Place {
    uint32_t uid, score;
    uint32_t now = 0, before = 0;  // counted from 1; 0 for a newcomer
};

// The orders of the lists, as they were last seen and as they were when the day began.
struct Standings {
    struct Order {
        int64_t day = 0;
        std::vector<uint32_t> latest, before;
        KEPT(day, latest, before)
    };
    static constexpr const char* NAME = "standings";
    std::map<uint8_t, Order> lists;
    KEPT(lists)
};

// The weeks in which a player was asked about top records. The date may be wrong for a moment, so the last one alone
// doesn't tell.
struct PrizeWeeks {
    static constexpr const char* NAME = "prizeWeeks";
    std::vector<int64_t> numbers;
    KEPT(numbers)
};

// The first day has no day before it, and so gets one in which some stood elsewhere or were not there yet.
std::vector<uint32_t> InventYesterday(std::vector<uint32_t> today) {
    constexpr size_t GROUP = 4;
    // Uids 1 to 8 become 3, 2, 1, 4, 7, 0, 5, 8: the first and third of each full group change
    // places, and then the sixth entry is blanked. So 1 seems to have climbed from place 3, and 6
    // to be new. After that each twelfth entry is blanked, the next being the eighteenth.
    for (size_t i = 0; i + GROUP <= today.size(); i += GROUP) std::swap(today[i], today[i + 2]);
    for (size_t i = GROUP + 1; i < today.size(); i += 3 * GROUP) today[i] = 0;
    return today;
}

}  // namespace

class Rankings : public Family {
public:
    explicit Rankings(GameWorld& world) : Family(world) {
        On(400, LEVELS, Call(&Rankings::ListLevels));
        On(400, FAMS, Call(&Rankings::ListFams));
        On(400, COUPLES, Call(&Rankings::ListCouples));
        On(400, IQS, Call(&Rankings::ListIQs));
        On(400, EXPLORERS, Call(&Rankings::ListExplorers));
        On(400, PRIZES, Call(&Rankings::ListPrizes));
        On(402, OWN_GROUP, Call(&Rankings::ListOwnGroup));
        On(402, TOP_LADDER, Call(&Rankings::ListTopLadder));
        On(444, MEDALS, Call(&Rankings::ListMedals));
        MayRefuse(400);
    }

    void OnEnter(GameAccount& account) override {
        constexpr double UNTIL_THE_CLIENT_LISTENS = 2;
        After(UNTIL_THE_CLIENT_LISTENS, [this, &account] { PayForRecords(account); });
    }

private:
    using Places = std::vector<Place>;

    // Whoever holds a song's top record is paid for it every week, when they first come in it.
    void PayForRecords(GameAccount& account) {
        // Counted in whole spans of seven days from tick 0, so the week turns at the same moment
        // for all players, whenever they enter.
        int64_t week = world.Now() / TimeSpan::FromDays(7).Ticks;
        std::vector<int64_t>& asked = world.Of<PrizeWeeks>(account).numbers;
        if (std::ranges::count(asked, week)) return;
        // Noted before the prize is known, so a week without one is used up as well, and entering
        // again in it pays nothing.
        asked.push_back(week);
        // The first week noted for a player pays nothing: with weeks 100 and 101, only 101 can
        // bring a prize. A player without a record gets 0 from the map.
        uint32_t prize = asked.size() == 1 ? 0 : PrizesOfWeek()[account.uid];
        if (prize == 0) return;
        Letter letter{Letter::PRESENT_OF_THE_GAME, "The dance school", "For your top records.", Currency::CASH, prize};
        world.Get<PostOffice>().Deliver(account, letter);
    }

    // The best, highest first. Who has no score has no place.
    Places Sorted(uint8_t list, Places places) {
        std::erase_if(places, [](const Place& place) { return place.score == 0; });
        // Equal scores stay in the order in which the caller gathered them.
        std::ranges::stable_sort(places, std::greater(), &Place::score);
        // Cut before the order is kept, so whoever rises from place 101 to 100 counts as a
        // newcomer.
        if (places.size() > LONGEST_LIST) places.resize(LONGEST_LIST);

        std::vector<uint32_t> order;
        for (const Place& place : places) order.push_back(place.uid);
        Standings::Order& known = world.Shared<Standings>().lists[list];
        int64_t today = DateTime::FromTicks(world.Now()).Date().Ticks();
        // True for the first listing of a day, which then takes the last order seen as the earlier
        // one, even if that is several days old. Later listings on that day leave it alone. This
        // must come before latest is overwritten below.
        if (std::exchange(known.day, today) != today)
            known.before = known.latest.empty() ? InventYesterday(order) : known.latest;
        known.latest = order;
        for (uint32_t rank = 1; Place & place : places) {
            auto found = std::ranges::find(known.before, place.uid);
            place.now = rank++;
            // Found at index 2 means place 3; not found gives 0.
            place.before = found == known.before.end() ? 0 : uint32_t(found - known.before.begin()) + 1;
        }
        return places;
    }

    template <class ScoreOf>
    Places PlayersBy(uint8_t list, ScoreOf scoreOf) {
        Places places;
        for (const auto& account : world.Accounts)
            if (!account->name.empty()) places.push_back({account->uid, scoreOf(*account)});
        return Sorted(list, places);
    }

    static BodyWriter Name(const GameAccount& account) {
        return BodyWriter().U8(account.gender).U32(account.uid).Text(account.name, 60);
    }

    template <class Describe>
    static void Answer(Request& request, const Places& places, Describe describe) {
        std::vector<BodyWriter> rows;
        for (const Place& place : places) rows.push_back(describe(place));
        request.DoneWithList(rows);
    }

    // ---- The lists

    void ListLevels(Request& request) {
        // One is added so that Sorted doesn't drop players without experience, and the row takes
        // it off again: 0 is ranked as 1 and sent as 0.
        Places places = PlayersBy(LEVELS, [this](GameAccount& one) { return 1 + Career::ExpOf(world, one); });
        Answer(request, places, [this](const Place& place) {
            // The uid was taken from the accounts within this same request, so the account is
            // there to be found.
            GameAccount& one = *world.FindByUid(place.uid);
            return BodyWriter().U32(place.now).U32(place.before).U32(one.level).Raw(Name(one)).U32(place.score - 1);
        });
    }

    void ListIQs(Request& request) {
        Places places = PlayersBy(IQS, [this](GameAccount& one) { return world.Of<Badges>(one).iq; });
        Answer(request, places, [this](const Place& place) {
            const GameAccount& one = *world.FindByUid(place.uid);
            return BodyWriter().U32(place.now).U32(place.before).Raw(Name(one)).U32(place.score);
        });
    }

    std::map<uint32_t, uint32_t> PrizesOfWeek() {
        // Added up over both styles: top records worth 50 and 80 make 130 for their holder.
        std::map<uint32_t, uint32_t> prizes;
        for (Style style : {Style::Classic, Style::Bubble})
            for (uint32_t song : Career::Songs(world, style))
                if (GameAccount* top = Career::TopDancer(world, style, song))
                    prizes[top->uid] += Career::RewardOf(world, style, song);
        return prizes;
    }

    void ListPrizes(Request& request) {
        // Worked out once, ahead of the scoring, which would otherwise go through all songs again
        // for each player. Players without a record get 0 from it, and Sorted drops them.
        std::map<uint32_t, uint32_t> prizes = PrizesOfWeek();
        Places places = PlayersBy(PRIZES, [&](GameAccount& one) { return prizes[one.uid]; });
        Answer(request, places, [this](const Place& place) {
            return BodyWriter().U32(place.now).Raw(Name(*world.FindByUid(place.uid))).U32(place.score);
        });
    }

    void ListExplorers(Request& request) {
        constexpr size_t GREAT_ONES = 6;
        Places places = PlayersBy(EXPLORERS, [this](GameAccount& one) { return world.Of<Career>(one).stars; });
        // Cut only after Sorted, so the kept order still covers up to 100 players and not just
        // these.
        places.resize(std::min(places.size(), GREAT_ONES));
        BodyWriter answer = BodyWriter().U8(uint8_t(places.size()));
        for (const Place& place : places) answer.U32(place.now).Raw(Name(*world.FindByUid(place.uid))).U32(place.score);
        request.Done(answer);
    }

    void ListFams(Request& request) {
        const std::vector<Fam>& fams = world.Shared<Fams>().all;
        Places places;
        for (const Fam& fam : fams) places.push_back({fam.uid, fam.points});
        Answer(request, Sorted(FAMS, places), [&](const Place& place) {
            // Always finds one, as the places were made from this same list.
            const Fam& fam = *std::ranges::find(fams, place.uid, &Fam::uid);
            BodyWriter row = BodyWriter().U32(place.now).U32(place.before).U32(fam.level).U32(fam.uid);
            return row.Text(fam.name, 60).U32(fam.points).U32(fam.masterUid);
        });
    }

    void ListCouples(Request& request) {
        const std::vector<Couple>& couples = world.Shared<Couples>().all;
        Places places;
        for (const Couple& couple : couples) places.push_back({couple.uid, couple.Points()});
        Answer(request, Sorted(COUPLES, places), [&](const Place& place) {
            constexpr uint32_t OUTSIDE = 101;
            const Couple& couple = *std::ranges::find(couples, place.uid, &Couple::uid);
            // A couple without an earlier place is sent as 101, just past the longest list, where
            // the other lists send 0.
            BodyWriter row = BodyWriter().U32(place.now).U32(place.before ? place.before : OUTSIDE).U32(couple.uid);
            row.U32(couple.Level(world.Tables)).U32(couple.Points());
            for (uint32_t uid : {couple.senderUid, couple.receiverUid}) {
                const GameAccount& one = *world.FindByUid(uid);
                row.U32(uid).U8(one.gender).Text(one.name, 60);
            }
            return row;
        });
    }

    // Not ranked by this server, and in no order.
    void AnswerLadder(Request& request, uint32_t grade, uint32_t group, const std::vector<GameAccount*>& players) {
        // The number of players goes out in one byte; the callers keep it to 20 or 100.
        BodyWriter answer = BodyWriter().U32(grade).U32(group).U8(uint8_t(players.size()));
        for (GameAccount* one : players)
            answer.U32(one->uid).U8(one->gender).Text(one->name, 60).U32(world.Of<Career>(*one).ladderPoints);
        request.Answer(answer);
    }

    std::vector<GameAccount*> PlayersOfGrade(uint32_t grade) {
        std::vector<GameAccount*> players;
        for (const auto& account : world.Accounts)
            if (!account->name.empty() && world.Of<Badges>(*account).ladderGrade == grade)
                players.push_back(account.get());
        return players;
    }

    void ListOwnGroup(Request& request) {
        constexpr size_t GROUP_SIZE = 20;
        uint32_t grade = request.Own<Badges>().ladderGrade;
        std::vector<GameAccount*> players = PlayersOfGrade(grade);
        // Index 45 is in group 2, so the first 40 are removed, up to 20 are sent, and the client
        // is told group 3. A player without a name is not among them; the search then ends at the
        // size of the list, which still gives a valid start, though perhaps an empty group.
        auto group = size_t(std::ranges::find(players, &request.account) - players.begin()) / GROUP_SIZE;
        players.erase(players.begin(), players.begin() + ptrdiff_t(group * GROUP_SIZE));
        players.resize(std::min(players.size(), GROUP_SIZE));
        AnswerLadder(request, grade, uint32_t(group) + 1, players);
    }

    void ListTopLadder(Request& request) {
        constexpr uint32_t HIGHEST_GRADE = 10;
        std::vector<GameAccount*> players = PlayersOfGrade(HIGHEST_GRADE);
        players.resize(std::min(players.size(), LONGEST_LIST));
        AnswerLadder(request, HIGHEST_GRADE, 1, players);
    }

    void ListMedals(Request& request) {
        // A copy, since sorting the shared list would change the order of the fams for everything
        // else that reads it.
        std::vector<Fam> fams = world.Shared<Fams>().all;
        // Silver counts only where gold is equal, and bronze only where both are: 5, 0, 0 stands
        // above 4, 9, 9.
        std::ranges::stable_sort(fams, std::greater(),
                                 [](const Fam& fam) { return std::tuple(fam.gold, fam.silver, fam.bronze); });
        // The first ones, and the player's own wherever it stands.
        uint8_t count = 0;
        // Written apart, because the count that goes ahead of the rows is known only after the
        // loop. It is 101 at most if the player's fam is listed once, which fits its byte.
        BodyWriter rows;
        for (uint32_t order = 1; const Fam& fam : fams) {
            uint32_t place = order++;
            // Goes on instead of stopping at 100, as the player's own fam may come much later; it
            // keeps its true place, such as 250.
            if (place > LONGEST_LIST && fam.uid != request.Own<Badges>().famUid) continue;
            rows.U32(place).U32(fam.uid).Text(fam.name, 60).U32(fam.gold).U32(fam.silver).U32(fam.bronze);
            ++count;
        }
        request.Answer(BodyWriter().U8(count).Raw(rows));
    }
};
FAMILY(Rankings)

}  // namespace Local
