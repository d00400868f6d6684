/*
 * Shows one damage number and animates it by the time since it was laid out. Show sets up the
 * digits and resets the time and m_damaged, so a call during an animation starts it over. OnFrame
 * then shrinks, holds, raises and fades the number, and clears m_damaged at the end.
 * HitDamageNumberChild supplies a longer list of sprites and other pictures through Digits and
 * DigitPicture.
 */
#include "modes/hit_time/damage_number_child.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(DamageNumberChild, Component,
        FIELDS(DamageWidget, DamageWidgetTransform, MinusTransform, Unit, Ten, Hundred, Thousand, TenThousand))
REFLECT(HitDamageNumberChild, DamageNumberChild, FIELDS(HundredThousand))

static constexpr float HEIGHT = 160, RISE = 60, BIG = 3;
static constexpr float POPPED_IN = 0.1f, FADES_FROM = 1.1f, FADING = 0.8f;  // seconds

std::vector<Ref<Sprite>> DamageNumberChild::Digits() const {
    return {Unit, Ten, Hundred, Thousand, TenThousand};
}

std::vector<Ref<Sprite>> HitDamageNumberChild::Digits() const {
    return {Unit, Ten, Hundred, Thousand, TenThousand, HundredThousand};
}

std::string DamageNumberChild::DigitPicture(int digit) const {
    return fmt::format("Monster_damage3_num{}", digit);
}

std::string HitDamageNumberChild::DigitPicture(int digit) const {
    return fmt::format("Monster_damage2_num{}", digit);
}

void DamageNumberChild::OnStart() {
    DamageWidget->SetAlpha(0);
}

void DamageNumberChild::Show(uint32_t damage) {
    constexpr float HALF_A_DIGIT = 20;
    std::vector<Ref<Sprite>> sprites = Digits();
    std::string text = std::to_string(damage);
    if (text.size() > sprites.size()) text.assign(sprites.size(), '9');
    for (size_t place = 0; place < sprites.size(); ++place) {
        bool isShown = place < text.size();
        sprites[place]->SetAlpha(isShown);
        // The sprites start with the units but the text with its highest digit, so 1234 gives
        // place 0 the 4. Hidden places take a 0, since their index into the text would wrap below
        // zero.
        sprites[place]->SetSpriteName(DigitPicture(isShown ? text[text.size() - 1 - place] - '0' : 0));
    }
    float shift = HALF_A_DIGIT * float(text.size() - 1);
    // 1234 has a shift of 60, so the minus goes to -160, four whole digits to the left.
    MinusTransform->SetLocalPosition({-2 * (shift + HALF_A_DIGIT), 0, 0});
    DamageWidgetTransform->SetLocalPosition({shift, HEIGHT, 0});
    SetScale(BIG);
    DamageWidget->SetAlpha(1);
    m_damagedTime = 0;
    m_damaged = true;
    OnLaidOut(shift);
}

void DamageNumberChild::SetScale(float scale) {
    DamageWidgetTransform->SetLocalScale(glm::vec3(scale));
}

void DamageNumberChild::OnFrame() {
    if (!m_damaged) return;
    m_damagedTime += Time::Delta();
    if (m_damagedTime <= POPPED_IN) {
        float part = m_damagedTime / POPPED_IN;
        SetScale(glm::mix(BIG, 1.f, part));
        OnFaded(part);
    } else if (m_damagedTime > FADES_FROM) {
        // At 1.5 s this is 0.5: the number is 30 higher and half faded. The cap lets a long frame
        // end exactly at alpha 0.
        float part = std::min((m_damagedTime - FADES_FROM) / FADING, 1.f);
        glm::vec3 place = DamageWidgetTransform->LocalPosition();
        DamageWidgetTransform->SetLocalPosition({place.x, HEIGHT + RISE * part, place.z});
        DamageWidget->SetAlpha(1 - part);
        OnFaded(1 - part);
        m_damaged = part < 1;
    } else {
        SetScale(1);  // a long frame may have left it large
        OnFaded(1);
    }
}
