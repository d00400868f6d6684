/*
 * Runs the periods of 28 days in which a fam's members get a present by post for coming. A period
 * starts in Begin, either because the master has bought it in Sell or because KeepRunning renews
 * it for a computer's fam. FollowDays then goes round once a minute, tells fams whose period has
 * ended and gives today's present to members who have a session. The day is worked out from the
 * period's first midnight, so no counter has to be kept up. FamPresents remembers for each account
 * the last day served, which lets the round and TellBoard both call GivePresent.
 */
#include "server/social/fam_calendar.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/social/fam_office.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"

namespace Local {

FAMILY(FamCalendar)

namespace {

constexpr uint8_t BUY = 36, FINISHED = 37, BOARD = 38;

struct FamPresents {
    static constexpr const char* NAME = "famPresents";
    int64_t lastDay = 0;
    KEPT(lastDay)
};

// Cuts the time of day off, so that two results differ by whole days. A negative daysLater goes
// back, which Begin uses for a period that started earlier.
int64_t Midnight(int64_t ticks, int daysLater = 0) {
    return DateTime::FromTicks(ticks).Date().AddDays(daysLater).Ticks();
}

}  // namespace

FamCalendar::FamCalendar(GameWorld& world) : Family(world) {
    On(389, BUY, Call(&FamCalendar::Sell));
    On(389, BOARD, Call(&FamCalendar::TellBoard));
}

// A period may begin, and a day turn, while members dance and ask for nothing.
void FamCalendar::FollowDays() {
    constexpr double MINUTE = 60;
    AnnounceEnds();
    for (const auto& account : world.Accounts) {
        const Fam* fam = world.SessionOf(*account) ? world.Get<FamOffice>().FamOf(*account) : nullptr;
        if (const FamPeriod* period = fam ? Running(*fam) : nullptr) GivePresent(*account, *period);
    }
    // The delay is in seconds. Each round books the next, so a second call from elsewhere would
    // set a second loop going beside this one.
    After(MINUTE, [this] { FollowDays(); });
}

// The exchange stands last in the condition, so it marks only periods past day 28, and it returns
// the old mark, so a fam hears of its end once.
void FamCalendar::AnnounceEnds() {
    for (const Fam& fam : world.Shared<Fams>().all)
        for (FamPeriod& period : world.Shared<FamPeriods>().all)
            if (period.fam == fam.uid && DayOf(period) > DAYS && !std::exchange(period.isOver, true))
                world.Get<FamOffice>().Announce(fam, 390,
                                                BodyWriter().U8(FINISHED).U8(DONE).U32(fam.uid).Text(fam.name, 60));
}

// The date may step back to before its first day, as on a phone that flies west.
int FamCalendar::DayOf(const FamPeriod& period) const {
    // A period that began on the 1st gives 1 on that day, 28 on the 28th and 29 on the day after,
    // when Running no longer finds it. One day before the 1st would give 0, which is raised to 1
    // because GivePresent takes 1 off for its index.
    return std::max(int((Midnight(world.Now()) - period.firstDay) / TimeSpan::FromDays(1).Ticks) + 1, 1);
}

// Null for none. The result points into the vector that Begin changes, so it must not be used
// after a Begin.
const FamPeriod* FamCalendar::Running(const Fam& fam) {
    for (const FamPeriod& period : world.Shared<FamPeriods>().all)
        if (period.fam == fam.uid && DayOf(period) <= DAYS) return &period;
    return nullptr;
}

void FamCalendar::Begin(const Fam& fam, int daysAgo) {
    constexpr uint8_t FAM_HAS_BOUGHT = 9;
    std::vector<FamPeriod>& all = world.Shared<FamPeriods>().all;
    // The fam's earlier period goes first, so a fam has one at most and Running can stop at the
    // first match.
    std::erase_if(all, [&](const FamPeriod& period) { return period.fam == fam.uid; });
    // With daysAgo at 3 the first day lies three days back, and today counts as day 4.
    all.push_back({fam.uid, ROLL_CALL, Midnight(world.Now(), -daysAgo)});
    BodyWriter news = BodyWriter().U8(FAM_HAS_BOUGHT).U32(fam.uid).Text(fam.name, 60).U32(ROLL_CALL);
    world.Get<FamOffice>().Announce(fam, 445, news);
}

void FamCalendar::KeepRunning() {
    constexpr double HOUR = 3600;
    for (const Fam& fam : world.Shared<Fams>().all)
        if (const GameAccount* master = world.FindByUid(fam.masterUid); master && IsComputer(*master) && !Running(fam))
            Begin(fam);
    After(HOUR, [this] { KeepRunning(); });
}

// The order of the table's rows is the order of the days: the first matching row is day 1.
std::vector<const Row*> FamCalendar::Presents(uint32_t item) const {
    std::vector<const Row*> rows;
    for (const Row& row : world.Tables.Rows("tbl_reward_guild_attendance"))
        if (row.Number("attendence_item") == item) rows.push_back(&row);
    return rows;
}

void FamCalendar::TellBoard(Request& request) {
    const Fam* fam = world.Get<FamOffice>().FamOf(request.account);
    const FamPeriod* period = fam ? Running(*fam) : nullptr;
    if (!period) return request.Refuse();
    // A period from the 1st ends at midnight before the 29th. One second less makes the board show
    // the 28th as its last day.
    int64_t lastSecond = Midnight(period->firstDay, DAYS) - TimeSpan::FromSeconds(1).Ticks;
    std::vector<const Row*> presents = Presents(period->item);
    BodyWriter board;
    board.U8(uint8_t(DayOf(*period))).Text(DateText(period->firstDay), 60).Text(DateText(lastSecond), 60);
    board.U8(uint8_t(presents.size()));
    // Two entries a row, the man's before the woman's, while the count sent before them is that of
    // the rows.
    for (const Row* row : presents)
        for (const std::string who : {"man_item", "woman_item"})
            board.U8(uint8_t(row->Number(who + "type")))
                .U32(uint32_t(row->Number(who + "seq")))
                .U8(uint8_t(row->Number(who + "owner")));
    request.Done(board);
    // Asking for the board counts as coming, so the present needn't wait for the next round. It
    // goes out after the reply.
    GivePresent(request.account, *period);
}

// Once a day.
void FamCalendar::GivePresent(GameAccount& member, const FamPeriod& period) {
    int64_t today = Midnight(world.Now());
    // Today is noted before anything is sent, so later calls on the same day stop here. The note
    // belongs to the account and not to the fam: changing fams brings no second present that day.
    if (std::exchange(world.Of<FamPresents>(member).lastDay, today) == today) return;
    auto day = size_t(DayOf(period));
    std::vector<const Row*> presents = Presents(period.item);
    // The table may hold fewer rows than the period has days; the days beyond them bring nothing.
    if (day > presents.size()) return;
    std::string who = member.gender == GameAccount::MALE ? "man_item" : "woman_item";
    const Row& row = *presents[day - 1];
    world.Get<PostOffice>().Deliver(member, {.kind = Letter::PRESENT_OF_THE_GAME,
                                             .sender = "Roll call",
                                             .text = fmt::format("Day {}: thank you for coming!", day),
                                             .thing = uint8_t(row.Number(who + "type")),
                                             .id = uint32_t(row.Number(who + "seq")),
                                             .period = uint8_t(row.Number(who + "owner"))});
}

// The fam pays, and only its master may spend its money.
void FamCalendar::Sell(Request& request) {
    constexpr uint8_t IN_FAM_CASH = 6, OF_FAM_SHOP = 53, FOR_A_MONTH = 3;
    uint8_t currency = request.U8(), kind = request.U8();
    uint32_t id = request.U32();
    uint8_t length = request.U8();
    Fam* fam = world.Get<FamOffice>().FamOf(request.account);
    const Row* offer = world.Tables.Find("qva_itemtable_fam", "iItemSN", id);
    // What the client names must agree with the table's row in every point. The row is tested for
    // null before it is read.
    bool isOffered = offer && kind == OF_FAM_SHOP && length == FOR_A_MONTH && currency == IN_FAM_CASH &&
                     offer->Number("item_seq") == ROLL_CALL && offer->Text("byPriceType") == "FamCash";
    // A running period bars another purchase, because Begin would throw away the days that are
    // left.
    if (!isOffered || !fam || fam->masterUid != request.account.uid || Running(*fam)) return request.Refuse();
    auto price = uint32_t(offer->Number("iPrice_Month"));
    // The price comes from the table and not from the client. It is compared before the
    // subtraction, since the funds are unsigned and would wrap below zero.
    if (fam->cash < price) return request.Refuse();
    fam->cash -= price;
    request.Done(BodyWriter().U8(currency).U8(kind).U32(id).U8(length));
    // After the reply, so that the buyer has the answer before the news that goes to all members,
    // the buyer included.
    Begin(*fam);
}

}  // namespace Local
