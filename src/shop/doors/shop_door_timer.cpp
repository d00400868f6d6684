/*
 * Shows a countdown as digit sprites, two for each unit, and leaves the sprites alone while the
 * time stays the same.
 */
#include "shop/doors/shop_door_timer.h"

#include "platform/ui/sprite.h"

REFLECT(ShopDoorTimer, Component, FIELDS(m_digits, SpriteNames))

void ShopDoorTimer::SetTime(int days, int hours, int minutes, int seconds) {
    constexpr Color WARNING{1, 235 / 255.f, 4 / 255.f, 1}, CALM{1, 1, 1, 1};
    // More days than this show as 99, since a value of 100 would ask the ten sprite names for
    // number 10.
    constexpr int MOST = 99;  // that two digits can show
    std::array<int, 4> time{std::min(days, MOST), hours, minutes, seconds};
    if (std::exchange(m_shown, time) == time) return;
    for (size_t i = 0; i < m_digits.size(); ++i) {
        // Each unit serves two digits in a row: 47 minutes at places 4 and 5 gives the sprites 4
        // and 7.
        int value = time[i / 2];
        m_digits[i]->SetSpriteName(SpriteNames.at(size_t(i % 2 == 0 ? value / 10 : value % 10)));
    }
    bool isEndNear = days == 0 && hours == 0 && minutes <= 4;
    bool isEndFar = days > 0 || (hours > 0 && minutes >= 5);
    if (under5Minutes ? !isEndFar : !isEndNear) return;
    under5Minutes = !under5Minutes;
    for (Ref<Sprite> digit : m_digits) digit->SetColor(under5Minutes ? WARNING : CALM);
}
