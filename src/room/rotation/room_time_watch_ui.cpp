/*
 * Counts m_times down once a second and shows it as three digit sprites, setting IsTimeOver at
 * zero. Requests from EventHub are answered with the present value, and a value meant for this
 * player replaces it, even in the middle of the countdown.
 */
#include "room/rotation/room_time_watch_ui.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/device/date_time.h"
#include "platform/ui/sprite.h"

REFLECT(RoomTimeWatchUI, Component, FIELDS(TimeWatchWidget, MinutesSprite, TenthDigitSprite, UnitsDigitSprite))

void RoomTimeWatchUI::OnCreate() {
    EventHub::OnReceiveRequestRankingRoomTime.Add(this, &RoomTimeWatchUI::ReceiveRequestRankingRoomTime);
    EventHub::OnChangeRankingRoomTime.Add(this, &RoomTimeWatchUI::ChangeRankingRoomTime);
}

void RoomTimeWatchUI::ReceiveRequestRankingRoomTime(const std::vector<uint32_t>& askers) {
    EventHub::SendRankingRoomTime(askers, m_times);
}

void RoomTimeWatchUI::ChangeRankingRoomTime(const std::vector<uint32_t>& askers, uint32_t seconds) {
    if (std::ranges::count(askers, PlayerInfo::Inst()->m_UID)) m_times = seconds;
}

void RoomTimeWatchUI::DisableTimeWatch() {
    TimeWatchWidget->SetAlpha(0);
}

// By the device's clock, so that it keeps up with the others after a stall, but whatever hour it shows.
Routine RoomTimeWatchUI::RunTimeWatch() {
    // The deadline moves by exactly one second each round. After a stall of three seconds, the
    // overdue rounds run without waiting, so 120 soon becomes 117.
    for (DateTime tick = DateTime::UtcNow().AddSeconds(1); m_times > 0; tick = tick.AddSeconds(1)) {
        while (DateTime::UtcNow() < tick) co_await NextFrame();
        // Another player's value may have set it to 0 during the wait, and an unsigned 0 would
        // wrap round.
        if (m_times > 0) --m_times;
        ShowTime();
    }
    ShowTime();
    IsTimeOver = true;
}

void RoomTimeWatchUI::ShowTime() {
    auto show = [](Sprite& sprite, uint32_t digit) { sprite.SetSpriteName(fmt::format("loading_main_num{}", digit)); };
    // One sprite holds one digit, hence the cap at 9. 125 seconds show as 2, 0 and 5.
    show(*MinutesSprite, std::min(m_times / 60, 9u));
    show(*TenthDigitSprite, m_times % 60 / 10);
    show(*UnitsDigitSprite, m_times % 10);
}
