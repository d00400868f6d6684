/*
 * Names the largest unit of which a whole one is left and drops the rest: 90 minutes give 1 hour.
 */
#include "shop/widgets/time_left.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"

std::string TimeLeftText(TimeSpan left) {
    if (left.Days() >= 1) return TextManager::GetText(TextEnum::TICKET_TIME_DAY, left.Days());
    if (left.Hours() >= 1) return TextManager::GetText(TextEnum::TICKET_TIME_HOUR2, left.Hours());
    if (left.Minutes() >= 1) return TextManager::GetText(TextEnum::TICKET_TIME_MIN, left.Minutes());
    // A span that has run out reads as 0 seconds.
    return TextManager::GetText(TextEnum::TICKET_TIME_SEC, std::max(left.Seconds(), 0));
}
