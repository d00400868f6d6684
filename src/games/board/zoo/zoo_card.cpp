/*
 * Plays the balloon that bursts into an animal and closes again. Open and Close start timed
 * routines, ShowOpen and ShowClosed jump straight to the end state, and all four first stop the
 * card's running routines, so that two of them don't move the same sprites. A touch goes to the
 * board's manager, which decides whether it counts. m_isFlipping, which the manager reads and
 * sets, bars a card from being picked until it closes.
 */
#include "games/board/zoo/zoo_card.h"

#include "games/board/zoo/zoo_card_manager.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(ZOO_CardInfo, Component, FIELDS(m_balloon, m_main, m_pop, m_aura), METHODS(OnClick))

static void Appear(Sprite& sprite, float from, float to, float seconds) {
    sprite.Object().SetLocalScale(glm::vec3(from));
    TweenScale::Begin(sprite.Object(), seconds, glm::vec3(to)).SetMethod(Tween::Method::EaseOut);
}

static void Fade(Sprite& sprite, float from, float to, float seconds) {
    sprite.SetAlpha(from);
    TweenAlpha::Begin(sprite.Object(), seconds, to);
}

// As it is when nothing moves.
static void Settle(Sprite& sprite, bool isShown) {
    // Tweens go first: one still running would overwrite the scale and alpha set below.
    for (Ref<Tween> tween : sprite.Object().GetAll<Tween>()) tween->SetEnabled(false);
    sprite.Object().SetLocalScale(glm::vec3(1));
    sprite.SetAlpha(1);
    sprite.Object().SetActive(isShown);
}

void ZOO_CardInfo::OnCreate() {
    ShowClosed();
}

void ZOO_CardInfo::OnClick() {
    ZOO_CardManager::Of(*this).Pick(*this, false);
}

bool ZOO_CardInfo::HidesBalloon() const {
    return !m_balloon->Object().IsActive();
}

Ref<SceneObject> ZOO_CardInfo::Animal() const {
    return m_main->Object();
}

const std::string& ZOO_CardInfo::AnimalName() const {
    return m_main->SpriteName();
}

void ZOO_CardInfo::SetAnimal(int animal) {
    constexpr int ORDINARY = 16, KINDS = 20;
    // Animals run from 1 and repeat after 20: 16 gives animal16, 17 gives special01, 21 gives
    // animal01 again. Below 1 the card counts as flipping but keeps its former pictures.
    m_isFlipping = true;
    if (animal < 1) return;
    int kind = (animal - 1) % KINDS;
    bool isSpecial = kind >= ORDINARY;
    m_main->SetSpriteName(isSpecial ? fmt::format("zoozoo_balloon_animal_special{:02}", kind - ORDINARY + 1)
                                    : fmt::format("zoozoo_balloon_animal{:02}", kind + 1));
    m_aura->SetSpriteName(isSpecial ? "zoozoo_balloon_select_special" : "zoozoo_balloon_select");
}

void ZOO_CardInfo::ShowOpen(int animal) {
    StopRoutines();
    SetAnimal(animal);
    for (Ref<Sprite> part : {m_balloon, m_main, m_pop, m_aura}) Settle(*part, part == m_main);
}

void ZOO_CardInfo::ShowClosed() {
    StopRoutines();
    m_isFlipping = false;
    for (Ref<Sprite> part : {m_balloon, m_main, m_pop, m_aura}) Settle(*part, part == m_balloon);
}

void ZOO_CardInfo::Open(int animal) {
    StopRoutines();
    SetAnimal(animal);
    PlayOpen();
}

Routine ZOO_CardInfo::PlayOpen() {
    constexpr float POP = 0.25f;
    m_balloon->Object().SetActive(false);
    for (Ref<Sprite> part : {m_main, m_pop, m_aura}) part->Object().SetActive(true);
    Appear(*m_main, 0.2f, 1, POP);
    Fade(*m_main, 0.3f, 1, POP);
    Appear(*m_pop, 0.5f, 1.5f, POP);
    Fade(*m_pop, 1, 0, POP);
    Appear(*m_aura, 0.6f, 1, POP);
    Fade(*m_aura, 0, 1, POP);
    co_await Seconds(POP);
    m_pop->Object().SetActive(false);
}

void ZOO_CardInfo::Close(float delay) {
    StopRoutines();
    PlayClose(delay);
}

Routine ZOO_CardInfo::PlayClose(float delay) {
    constexpr float BETWEEN = 0.05f, SHRINK = 0.15f;
    // Until the pause is over the card still counts as flipping. With a delay of 0.6 the aura
    // starts to fade at 0.6 s, the animal shrinks from 0.65, the balloon grows from 0.7, and all
    // is done at 0.85.
    if (delay > 0) co_await Seconds(delay);
    m_isFlipping = false;
    // An opening cut short by Close may have left the burst visible.
    m_pop->Object().SetActive(false);
    Fade(*m_aura, 1, 0, SHRINK);
    co_await Seconds(BETWEEN);
    Appear(*m_main, 1, 0.2f, SHRINK);
    Fade(*m_main, 1, 0, SHRINK);
    co_await Seconds(BETWEEN);
    m_balloon->Object().SetActive(true);
    Appear(*m_balloon, 0.2f, 1, SHRINK);
    co_await Seconds(SHRINK);
    for (Ref<Sprite> part : {m_main, m_aura}) part->Object().SetActive(false);
}

void ZOO_CardInfo::FadeAura() {
    constexpr float DELAY = 0.35f;
    // Stops no routine, so an opening just begun can finish: it takes 0.25 s, less than this
    // delay.
    PlayAuraFade(DELAY);
}

Routine ZOO_CardInfo::PlayAuraFade(float delay) {
    constexpr float SECONDS = 0.3f;
    co_await Seconds(delay);
    Fade(*m_aura, 1, 0, SECONDS);
    co_await Seconds(SECONDS);
    m_aura->Object().SetActive(false);
}
