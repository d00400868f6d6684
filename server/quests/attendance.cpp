/*
 * Keeps a card of stamped days that starts afresh each Monday, and answers requests to show it,
 * stamp today, buy a missed day or trade stamps for presents. The handlers reach the card through
 * OfThisWeek, so an old one is emptied before it is read. CheckIn and MakeUp judge the day and
 * then share Stamp, which gives the presents.
 */
#include "server/quests/attendance.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/quests/presents.h"
#include "server/world/family.h"

namespace Local {

static constexpr uint32_t DAYS_A_WEEK = 7;

// The calendar's first day was a Monday, as is the card's.
AttendanceCard& AttendanceCard::OfThisWeek(GameWorld& world, GameAccount& account) {
    AttendanceCard& card = world.Of<AttendanceCard>(account);
    auto week = uint32_t(world.Now() / TimeSpan::FromDays(DAYS_A_WEEK).Ticks);
    // The exchange stores the new week and yields the old one, so a card of another week loses its
    // days at the first look.
    if (std::exchange(card.week, week) != week) card.days.clear();
    return card;
}

class AttendanceDesk : public Family {
public:
    explicit AttendanceDesk(GameWorld& world) : Family(world) {
        On(383, 1, Call(&AttendanceDesk::TellWeek));
        On(383, 2, Call(&AttendanceDesk::CheckIn));
        On(383, 3, Call(&AttendanceDesk::MakeUp));
        On(383, 4, Call(&AttendanceDesk::TradeStamps));
        MayRefuse(383, [this](Request& request) { request.kind == 1 ? TellWeek(request) : request.Refuse(); });
    }

private:
    static constexpr uint32_t FULL_WEEKS_ROW = 7;

    uint32_t Today() const { return uint32_t(DateTime::FromTicks(world.Now()).DayOfWeek()); }
    // Turns Sunday's 0 into 6 and Monday's 1 into 0, the card's order. 6 is added, not 1 taken
    // away, as 0 - 1 would wrap round.
    static uint32_t SinceMonday(uint32_t day) { return (day + DAYS_A_WEEK - 1) % DAYS_A_WEEK; }
    const Row& RowOf(uint32_t weekType) const { return *world.Tables.Find("attendancetable", "WeekType", weekType); }
    AttendanceCard& CardOf(Request& request) { return AttendanceCard::OfThisWeek(world, request.account); }

    void TellWeek(Request& request) {
        BodyWriter week;
        for (uint32_t day = 1; day <= DAYS_A_WEEK; ++day) week.Bool(CardOf(request).Has(day % DAYS_A_WEEK));
        request.Answer(week);
    }

    void CheckIn(Request& request) {
        uint32_t day = request.U8();
        if (day != Today() || CardOf(request).Has(day)) return request.Refuse();
        Stamp(request, day);
    }

    void MakeUp(Request& request) {
        uint32_t day = request.U8();
        // On Wednesday, 3, Monday and Tuesday can be made up, while Sunday, 0, still lies ahead.
        // The bound is needed because 8 would pass for a Monday.
        bool isMissed = day < DAYS_A_WEEK && SinceMonday(day) < SinceMonday(Today()) && !CardOf(request).Has(day);
        if (!isMissed) return request.Refuse();
        auto currency = uint32_t(RowOf(day).Number("PriceType")), price = uint32_t(RowOf(day).Number("Price"));
        if (!request.Own<Belongings>().Pay(currency, price)) return request.Refuse();
        Stamp(request, day);
    }

    // The caller must have ruled out a day that is stamped already: seven entries are taken as
    // seven different days.
    void Stamp(Request& request, uint32_t day) {
        AttendanceCard& card = CardOf(request);
        card.days.push_back(day);
        ++request.Own<Belongings>().stamps;
        GivePresent(world, request.account, RowOf(day));
        if (card.days.size() == DAYS_A_WEEK) GivePresent(world, request.account, RowOf(FULL_WEEKS_ROW));
        request.Done();
    }

    void TradeStamps(Request& request) {
        static const std::map<uint32_t, uint32_t> ROWS = {{10, 8}, {20, 9}, {30, 10}, {100, 11}};
        uint32_t count = request.U32();
        uint32_t& stamps = request.Own<Belongings>().stamps;
        // Just the listed counts are traded, so 25 is refused even with 40 stamps. The second test
        // keeps the subtraction from wrapping.
        if (!ROWS.contains(count) || stamps < count) return request.Refuse();
        stamps -= count;
        GivePresent(world, request.account, RowOf(ROWS.at(count)));
        request.Done();
    }
};
FAMILY(AttendanceDesk)

}  // namespace Local
