/*
 * Shows a number of up to three digits in three sprites, beside a sprite that serves as the
 * combo's label or the beads' sign. SetCombo stores the count and hands its digits to one of two
 * layouts, chosen by m_showsBeads. FeverTime and CountBeads change the state first and then go
 * through SetCombo, so that the sprites follow.
 */
#include "play/stage/board/score_combo_count.h"

#include "app/resources_file_define.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(Score_ComboCount, Component, FIELDS(m_Num1Sprite, m_Num10Sprite, m_Num100Sprite, m_ComboSprite))

static constexpr float COUNTER_DIGIT_WIDTH = 18;

static void SetCounterDigit(Sprite& place, char digit) {
    place.SetSpriteName(ResourcesFileDefine::InGame_Classic::GetNum(digit - '0'));
}

void Score_ComboCount::SetCombo(uint32_t count) {
    m_Count = count;
    // Only the picture stops at 999; m_Count keeps the full number. The limit also keeps the text
    // at one to three digits, which LABEL_X and the three sprites rely on.
    std::string digits = std::to_string(std::min(count, 999u));
    if (m_showsBeads)
        ShowBeads(digits);
    else
        ShowCombo(digits);
}

void Score_ComboCount::ShowCombo(const std::string& digits) {
    constexpr float LABEL_X[] = {36, 52, 70};
    bool isShown = m_Count > 0 && !m_isFever;
    const Ref<Sprite> fromRight[] = {m_Num1Sprite, m_Num10Sprite, m_Num100Sprite};
    for (size_t place = 0; place < std::size(fromRight); ++place) {
        fromRight[place]->SetAlpha(isShown && place < digits.size());
        if (place >= digits.size()) continue;
        // Sprites count from the right, text from the left. For 57 the units sprite takes '7' at x
        // 18, the tens sprite '5' at x 0, and the label stands at 52.
        size_t fromLeft = digits.size() - 1 - place;
        SetCounterDigit(*fromRight[place], digits[fromLeft]);
        fromRight[place]->Object().SetLocalPosition({COUNTER_DIGIT_WIDTH * float(fromLeft), 0, 0});
    }
    m_ComboSprite->SetAlpha(isShown);
    m_ComboSprite->Object().SetLocalPosition({LABEL_X[digits.size() - 1], 0, 0});
}

void Score_ComboCount::ShowBeads(const std::string& digits) {
    const Ref<Sprite> fromLeft[] = {m_Num1Sprite, m_Num10Sprite, m_Num100Sprite};
    for (size_t place = 0; place < std::size(fromLeft); ++place) {
        // Here the first sprite takes the leftmost digit: 57 puts '5' at x 45 and '7' at 63.
        // Unlike a combo, a zero is shown, and a fever hides nothing.
        fromLeft[place]->SetAlpha(place < digits.size());
        fromLeft[place]->Object().SetLocalPosition({45 + COUNTER_DIGIT_WIDTH * float(place), -1, 0});
        if (place < digits.size()) SetCounterDigit(*fromLeft[place], digits[place]);
    }
}

void Score_ComboCount::FeverTime(bool isFever) {
    m_isFever = isFever;
    SetCombo(m_Count);
}

void Score_ComboCount::CountBeads() {
    m_showsBeads = true;
    m_ComboSprite->SetSpriteName(ResourcesFileDefine::InGame_Classic::Bead_base);
    m_ComboSprite->SetSize(40, 29);
    m_ComboSprite->Object().SetLocalPosition({16, 0, 0});
    // SetCombo(0) at the creation has hidden this sprite, and ShowBeads does not touch it.
    m_ComboSprite->SetAlpha(1);
    SetCombo(0);
}
