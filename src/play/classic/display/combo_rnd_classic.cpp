/*
 * Draws the running combo with up to three digit sprites and the combo sprite. Success redraws the
 * number, grants a second of full visibility and starts the pop; OnFrame then grows the container,
 * snaps it back and fades the sprites out. SetCombo is where colour, digits and resting scale are
 * chosen, and a combo of 0 leaves everything hidden.
 */
#include "play/classic/display/combo_rnd_classic.h"

#include "app/scene_manager.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "play/loop/loop_rules.h"

REFLECT(ComboRnd_Classic, Component)

namespace {

struct ComboLook {
    uint32_t from;
    const char* color;
    float scale;
};
// Searched from the top, so the limits must fall, and the last must be 0 so that a look is found
// for every combo: 70 is yellow.
constexpr ComboLook COMBO_LOOKS[] = {{100, "red", 1.1f}, {50, "yellow", 1.05f}, {0, "blue", 1}};
constexpr uint32_t HIGHEST_SHOWN_COMBO = 999;
constexpr float COMBO_DIGIT_SPACING = 80, COMBO_DIGIT_Y = 50;

}  // namespace

void ComboRnd_Classic::OnCreate() {
    m_Tr = Object().FindChild("Container");
    auto sprite = [this](const char* name) { return m_Tr->FindChild(name)->Get<Sprite>(); };
    m_digits = {sprite("1"), sprite("10"), sprite("100")};
    m_ComboSprite = sprite("Combo");
    SetCombo(0);
    EventHub::OnFeverTime.Add(this, &ComboRnd_Classic::OnFeverTime);
    // Other modes hear only the fever, so their counter stays at 0 and hidden.
    if (!LoopRules::Of(GAMEMODE(SceneManager::GameMode())).showsOwnGrade) return;
    EventHub::OnInputSuccess.Add(this, &ComboRnd_Classic::Success);
    EventHub::OnInputFailure.Add(this, &ComboRnd_Classic::Failure);
    EventHub::OnIngameEnd.Add(this, &ComboRnd_Classic::Hide);
}

void ComboRnd_Classic::Success(uint32_t _combo) {
    m_VisibleTime = 1;
    SetCombo(_combo);
    m_Tr->SetLocalScale(glm::vec3(m_Scale));
    m_isEffect = true;
}

void ComboRnd_Classic::Hide() {
    for (Ref<Sprite> digit : m_digits) digit->SetAlpha(0);
    m_ComboSprite->SetAlpha(0);
}

void ComboRnd_Classic::OnFeverTime(bool isFever) {
    if (!LoopRules::Of(GAMEMODE(SceneManager::GameMode())).isIcy) return;
    m_iceTime = isFever;
    // A fever's start recolours the number at once; after its end the ice stays until the next
    // SetCombo.
    if (isFever) SetCombo(m_Combo);
}

void ComboRnd_Classic::SetCombo(uint32_t combo) {
    m_Combo = combo;
    const ComboLook& look = *std::ranges::find_if(COMBO_LOOKS, [&](const ComboLook& l) { return combo >= l.from; });
    m_Scale = look.scale;
    Hide();
    if (combo == 0) return;

    const char* color = m_iceTime ? "ice" : look.color;
    m_ComboSprite->SetSpriteName(fmt::format("combo_{}_base", color));
    m_ComboSprite->SetAlpha(1);
    std::string number = std::to_string(std::min(combo, HIGHEST_SHOWN_COMBO));
    for (size_t place = 0; place < number.size(); ++place) {
        Sprite& digit = *m_digits[place];
        digit.SetSpriteName(fmt::format("combo_{}_{}", color, number[number.size() - 1 - place]));
        digit.SetAlpha(1);
        // For 123 the 3 stands at 80, the 2 at 0 and the 1 at -80; two digits stand at 40 and -40.
        float x = (float(number.size() - 1) / 2 - float(place)) * COMBO_DIGIT_SPACING;
        digit.Object().SetLocalPosition({x, COMBO_DIGIT_Y, 0});
    }
}

void ComboRnd_Classic::OnFrame() {
    if (m_isEffect) Pop();
    if (m_ComboSprite->Alpha() > 0) Fade();
}

void ComboRnd_Classic::Pop() {
    constexpr float GROWTH = 0.25f, SLOWNESS = 0.8f;
    float scale = m_Tr->LocalScale().x;
    // From scale 1 it grows to 1.25 in about 0.18 seconds, then jumps back to rest.
    m_isEffect = scale < m_Scale + GROWTH;
    m_Tr->SetLocalScale(glm::vec3(m_isEffect ? scale + scale * Time::Delta() / SLOWNESS : m_Scale));
}

void ComboRnd_Classic::Fade() {
    // Once below 0 it stays there until the next success, and the sprites lose 1 alpha per second:
    // gone about 2 seconds after the last success.
    if ((m_VisibleTime -= Time::Delta()) >= 0) return;
    for (Ref<Sprite> sprite : {m_digits[0], m_digits[1], m_digits[2], m_ComboSprite})
        sprite->SetAlpha(std::max(sprite->Alpha() - Time::Delta(), 0.f));
}
