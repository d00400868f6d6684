/*
 * Animates the parts of the boss screen, each with a single routine in m_play. Starting a new
 * animation stops the old one first, so two never drive the same sprite. The moving ones compute
 * their state from the real time gone by, so a slow frame makes them jump but not last longer.
 * Some parts work on others: the intro switches the warning on and off, and a rage hands its phase
 * to the life bar when it lands there.
 */
#include "modes/explorer/hud/explorer_ui_parts.h"

#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(Explorer_ParentUI, Component)
REFLECT(Explorer_UIWarning, Explorer_ParentUI, FIELDS(WarningSprite))
REFLECT(Explorer_UIIntro, Explorer_ParentUI, FIELDS(IntroSprite, IntroLabel, Message, Speed))
REFLECT(Explorer_UILife, Explorer_ParentUI,
        FIELDS(m_all, MiddlegroundSprite, ForegroundSprite, IconSprite, NameTagSprite, IconSpriteStrings,
               NameTagStrings))
REFLECT(Explorer_UIOutrage, Explorer_ParentUI, FIELDS(OutrageSprite, OutrageImageStrings))
REFLECT(Explorer_UITurn, Explorer_ParentUI, FIELDS(DealerTurnSprite, HealerTurnSprite, TurnSpriteNames))
REFLECT(Explorer_UIState, Explorer_ParentUI, FIELDS(StateSprite))

// ---- Danger

void Explorer_UIWarning::OnCreate() {
    WarningSprite->SetAlpha(0);
}

void Explorer_UIWarning::OnPlay(bool isLoop) {
    // After a death the steady glow must stay, so later warnings are ignored.
    if (m_isDead) return;
    OffPlay();
    m_play = isLoop ? Pulse() : Flash();
}

Routine Explorer_UIWarning::Pulse() {
    for (double begin = Time::RealSinceStart();; co_await NextFrame()) {
        // The alpha climbs to 0.5 and falls back each second: 0.25 after 0.25 s, 0.2 after 0.8 s.
        float time = glm::fract(float(Time::RealSinceStart() - begin));
        WarningSprite->SetAlpha(std::min(time, 1 - time));
    }
}

Routine Explorer_UIWarning::Flash() {
    WarningSprite->SetAlpha(1);
    co_await RealSeconds(1);
    WarningSprite->SetAlpha(0);
}

void Explorer_UIWarning::OnDead() {
    OffPlay();
    m_isDead = true;
    WarningSprite->SetAlpha(1);
}

void Explorer_UIWarning::Hide() {
    if (!m_isDead) Finish();
}

void Explorer_UIWarning::Finish() {
    OffPlay();
    WarningSprite->SetAlpha(0);
}

// ---- The boss's words

void Explorer_UIIntro::OnStart() {
    IntroLabel->SetText(Text());
    // OnPlay may have come before OnStart. Hiding then would stop the text that is already
    // passing.
    if (!IsPlaying()) Hide();
}

void Explorer_UIIntro::OnPlay(Ref<Explorer_UIWarning> warning) {
    OffPlay();
    m_warning = warning;
    m_warning->OnPlay(true);
    m_play = Pass();
}

Routine Explorer_UIIntro::Pass() {
    IntroSprite->SetAlpha(1);
    // The way is the view plus the whole text, so the label leaves completely. With a view of 1000
    // and a text of 600 it goes from 500 to -1100, which takes about 10.7 s at speed 150.
    float edge = float(IntroSprite->Width()) / 2, way = 2 * edge + float(IntroLabel->Width());
    double begin = Time::RealSinceStart();
    for (float gone = 0; gone < way; gone = float(Time::RealSinceStart() - begin) * Speed) {
        IntroLabel->Object().SetLocalPosition({edge - gone, 0, 0});
        co_await NextFrame();
    }
    Hide();
}

void Explorer_UIIntro::Hide() {
    IntroSprite->SetAlpha(0);
    if (m_warning) m_warning->Hide();
    OffPlay();
}

// ---- The boss's life

void Explorer_UILife::OnCreate() {
    SetActive(false);
    ChangeIcon(1);
    ForegroundSprite->SetFillAmount(0);
    MiddlegroundSprite->SetFillAmount(0);
}

void Explorer_UILife::SetActive(bool isShown) {
    // Only the alpha changes, so a slide goes on unseen while the bar is hidden.
    m_all->SetAlpha(isShown);
}

void Explorer_UILife::Fill() {
    SetActive(true);
    OffPlay();
    m_play = Slide(0, 1, 0, 1);
}

void Explorer_UILife::OnPlay(float from, float to) {
    constexpr double PAUSE = 0.8, SLIDING = 0.2;
    OffPlay();
    m_play = Slide(from, to, PAUSE, SLIDING);
}

void Explorer_UILife::Drain() {
    // Starts from what is drawn now, even in the middle of a slide. An empty bar has nothing to
    // lose.
    if (ForegroundSprite->FillAmount() > 0) OnPlay(ForegroundSprite->FillAmount(), 0);
}

// A loss shows at once, and its trail follows; a gain grows.
Routine Explorer_UILife::Slide(float from, float to, double pause, double seconds) {
    // From 0.8 to 0.5 the foreground drops to 0.5 at once, while the middleground waits at 0.8 and
    // then slides down. From 0 to 1 the foreground itself grows.
    Ref<Sprite> moving = to < from ? MiddlegroundSprite : ForegroundSprite;
    ForegroundSprite->SetFillAmount(std::min(from, to));
    moving->SetFillAmount(from);
    co_await RealSeconds(pause);
    double begin = Time::RealSinceStart();
    for (double part = 0; part < 1; part = (Time::RealSinceStart() - begin) / seconds) {
        moving->SetFillAmount(glm::mix(from, to, float(part)));
        co_await NextFrame();
    }
    // The loop ends without drawing the last step, so both sprites are set to the exact value
    // here. This also brings the middleground up after a gain.
    ForegroundSprite->SetFillAmount(to);
    MiddlegroundSprite->SetFillAmount(to);
}

void Explorer_UILife::ChangeIcon(uint8_t phase) {
    // Phase 1 is the first name. Phase 0 would wrap to a huge index, and at() would throw.
    IconSprite->SetSpriteName(IconSpriteStrings.at(phase - 1u));
    NameTagSprite->SetSpriteName(NameTagStrings.at(phase - 1u));
}

// ---- Rages

void Explorer_UIOutrage::OnCreate() {
    Hide();
}

void Explorer_UIOutrage::Hide() {
    OffPlay();
    OutrageSprite->SetAlpha(0);
}

void Explorer_UIOutrage::OnPlay(Ref<Explorer_UILife> life, uint8_t phase) {
    OffPlay();
    // The names begin with phase 2, so phase 3 takes index 1. For phase 1 the sprite keeps the
    // picture it has.
    if (phase > 1) OutrageSprite->SetSpriteName(OutrageImageStrings.at(phase - 2u));
    m_play = Announce(life, phase);
}

Routine Explorer_UIOutrage::Announce(Ref<Explorer_UILife> life, uint8_t phase) {
    constexpr double PAUSE = 0.8, MOVING = 0.2;
    auto place = [this](float part) {
        constexpr glm::vec3 BESIDE_THE_LIFE{-170, 281, 0};
        constexpr float LARGE = 322, SMALL = 150;
        OutrageSprite->Object().SetLocalPosition(BESIDE_THE_LIFE * part);
        // Shrinks from full size to 150 / 322, about 0.47, while it moves from the middle to its
        // place by the bar.
        OutrageSprite->Object().SetLocalScale(glm::vec3(glm::mix(LARGE, SMALL, part) / LARGE));
    };
    place(0);
    OutrageSprite->SetAlpha(1);
    co_await RealSeconds(PAUSE);
    double begin = Time::RealSinceStart();
    for (double part = 0; part < 1; part = (Time::RealSinceStart() - begin) / MOVING) {
        place(float(part));
        co_await NextFrame();
    }
    OutrageSprite->SetAlpha(0);
    // The face changes only when the picture has arrived, so one seems to turn into the other.
    life->ChangeIcon(phase);
}

// ---- Turns

void Explorer_UITurn::OnCreate() {
    SetActive(false);
}

void Explorer_UITurn::SetActive(bool isShown) {
    // Without this a flicker still running would set the alpha again in the next frame.
    OffPlay();
    DealerTurnSprite->SetAlpha(isShown);
    HealerTurnSprite->SetAlpha(isShown);
}

void Explorer_UITurn::OnPlay(bool isDealerTurn, bool isOwnTurn) {
    SetActive(true);
    // On the dealers' turn the sprites take names 0 and 3, on the healers' turn 2 and 1.
    DealerTurnSprite->SetSpriteName(TurnSpriteNames.at(isDealerTurn ? 0 : 2));
    HealerTurnSprite->SetSpriteName(TurnSpriteNames.at(isDealerTurn ? 3 : 1));
    m_play = isDealerTurn ? Change(DealerTurnSprite, HealerTurnSprite, isOwnTurn)
                          : Change(HealerTurnSprite, DealerTurnSprite, isOwnTurn);
}

Routine Explorer_UITurn::Change(Ref<Sprite> active, Ref<Sprite> other, bool isOwnTurn) {
    constexpr float MIN_WIDTH = 300, MAX_WIDTH = 346;
    constexpr double GROWING = 0.2;
    auto setWidth = [](Sprite& sprite, float width) { sprite.Object().SetLocalScale(glm::vec3(width / MIN_WIDTH)); };
    double begin = Time::RealSinceStart();
    for (double part = 0; part < 1; part = (Time::RealSinceStart() - begin) / GROWING) {
        setWidth(*active, glm::mix(MIN_WIDTH, MAX_WIDTH, float(part)));
        // Before the first turn neither sprite was large, so shrinking the other one would make it
        // jump up first.
        if (!m_isFirstTurn) setWidth(*other, glm::mix(MAX_WIDTH, MIN_WIDTH, float(part)));
        co_await NextFrame();
    }
    setWidth(*active, MAX_WIDTH);
    setWidth(*other, MIN_WIDTH);
    m_isFirstTurn = false;
    // The player's own turn stays steady. Otherwise the flicker below has no end of its own and
    // runs until SetActive or the next OnPlay stops it.
    if (isOwnTurn) co_return;
    // The alpha swings over two seconds: 1 at the start, 0.5 after half a second, 0 after one, and
    // 1 again after two.
    for (begin = Time::RealSinceStart();; co_await NextFrame())
        active->SetAlpha(std::abs(1 - float(std::fmod(Time::RealSinceStart() - begin, 2))));
}

// ---- How the player has done

void Explorer_UIState::OnCreate() {
    Hide();
}

void Explorer_UIState::Hide() {
    OffPlay();
    StateSprite->SetAlpha(0);
}

void Explorer_UIState::Show(const std::string& picture) {
    // Stops a waiting HideSoon too, which would otherwise take the new picture away early.
    Hide();
    StateSprite->SetSpriteName(picture);
    StateSprite->MakePixelPerfect();
    StateSprite->SetAlpha(1);
}

void Explorer_UIState::OnPlay(const std::string& picture) {
    Show(picture);
    m_play = HideSoon();
}

Routine Explorer_UIState::HideSoon() {
    co_await RealSeconds(1);
    Hide();
}

void Explorer_UIState::Stay(const std::string& picture, glm::vec3 place) {
    Show(picture);
    // Nothing moves the sprite back, so later pictures would appear at this place too.
    StateSprite->Object().SetLocalPosition(place);
}
