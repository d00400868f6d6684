#pragma once
#include "platform/scene/component.h"

class Sprite;
class Widget;

// Counts a ranking-match room's three minutes down. Whoever comes later is told by the others how much is left.
class RoomTimeWatchUI : public Component {
    COMPONENT(RoomTimeWatchUI)
public:
    void OnCreate() override;
    Routine RunTimeWatch();
    void DisableTimeWatch();

    bool IsTimeOver = false;

private:
    void ReceiveRequestRankingRoomTime(const std::vector<uint32_t>& askers);
    void ChangeRankingRoomTime(const std::vector<uint32_t>& askers, uint32_t seconds);
    void ShowTime();

    Ref<Widget> TimeWatchWidget;
    Ref<Sprite> MinutesSprite, TenthDigitSprite, UnitsDigitSprite;
    uint32_t m_times = 180;  // seconds left
};
