/*
 * Counts the hits of one slot as the event hub reports them and draws the count with digit
 * sprites, filled from the units upward. SetCrazyCount only draws: the two event handlers are what
 * change m_crazyCount.
 */
#include "modes/team/board/crazy_count.h"

#include "app/resources_file_define.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"

REFLECT(CrazyCount, Component, FIELDS(CrazySprite, UnitSprite, TenSprite, HundredSprite))

void CrazyCount::OnCreate() {
    EventHub::OnInitCrazyCount.Add(this, &CrazyCount::InitCrazyCount);
    EventHub::OnIncreaseCrazyCount.Add(this, &CrazyCount::IncreaseCrazyCount);
    SetCrazyCount(0);
}

void CrazyCount::IncreaseCrazyCount(int slot) {
    if (slot == m_Slot) SetCrazyCount(++m_crazyCount);
}

void CrazyCount::SetCrazyCount(int crazyCount) {
    constexpr float DIGIT_WIDTH = 18;
    // At 0 the string is empty, so the loop hides each digit. Above 999 the picture stays at 999
    // while m_crazyCount goes on.
    std::string digits = crazyCount > 0 && UnitSprite ? std::to_string(std::min(crazyCount, 999)) : "";
    const Ref<Sprite> fromRight[] = {UnitSprite, TenSprite, HundredSprite};
    for (size_t place = 0; place < std::size(fromRight) && UnitSprite; ++place) {
        Sprite& sprite = *fromRight[place];
        sprite.SetAlpha(place < digits.size());
        if (place >= digits.size()) continue;
        // For 47, place 0 is the units sprite and takes digits[1], the 7.
        size_t fromLeft = digits.size() - 1 - place;
        sprite.SetSpriteName(ResourcesFileDefine::InGame_Classic::GetNum(digits[fromLeft] - '0'));
        if (m_growsRight) sprite.Object().SetLocalPosition({DIGIT_WIDTH * float(fromLeft), 0, 0});
    }
    CrazySprite->SetAlpha(crazyCount > 0);
    if (m_growsRight) CrazySprite->Object().SetLocalPosition({DIGIT_WIDTH * float(digits.size()), -2, 0});
}
