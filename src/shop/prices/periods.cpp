/*
 * Turns an item's offer into the periods it can be bought for, as a view into one static list, and
 * names a period for display.
 */
#include "shop/prices/periods.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"

std::span<const DAY> PeriodsOf(BUY_DATE offer) {
    static constexpr DAY ALL[] = {DAY::Day1, DAY::Day7, DAY::Day30, DAY::UNLIMITED};
    std::span all(ALL);
    switch (offer) {
        case BUY_DATE::All:
            return all;
        case BUY_DATE::ABC:
            return all.first(3);
        case BUY_DATE::A:
        case BUY_DATE::B:
        case BUY_DATE::C:
        case BUY_DATE::D:
            // C lies two after A and gives the third entry, Day30. A to D must follow each other
            // in the order of the list.
            return all.subspan(size_t(offer) - size_t(BUY_DATE::A), 1);
        default:
            return {};
    }
}

bool IsSoldFor(BUY_DATE offer, DAY period) {
    return std::ranges::count(PeriodsOf(offer), period) != 0;
}

DAY ShortestPeriod(BUY_DATE offer) {
    std::span<const DAY> periods = PeriodsOf(offer);
    // The list starts with the shortest, so the first is the answer.
    return periods.empty() ? DAY::Day1 : periods.front();
}

std::string PeriodText(DAY period) {
    static constexpr TextEnum TEXTS[] = {TextEnum::Expiration_1Day, TextEnum::Expiration_7Days,
                                         TextEnum::Expiration_30Days, TextEnum::Expiration_Indefinite};
    // Day1 has the first text, hence the 1 taken off. Other values, such as NONE, give an empty
    // text.
    return period >= DAY::Day1 && period <= DAY::UNLIMITED ? TextManager::GetText(TEXTS[int(period) - 1]) : "";
}
