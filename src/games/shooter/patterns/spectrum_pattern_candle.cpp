/*
 * Slides a row of candles in, drops fires from them at a steady pace and lights lamps below them.
 * A fire that is shot down may leave a fire wall, which falls on its own and returns to its own
 * pool. Drawing, lighting and animation are separate routines. DeletePattern stops the first two
 * at once, but the animation and isDrawing last until the fires and walls are back, whereas
 * TakeBack clears everything immediately.
 */
#include "games/shooter/patterns/spectrum_pattern_candle.h"

#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/spectrum_define.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Pattern_CandleFire, FallingTarget)
REFLECT(Spectrum_Pattern_CandleFirewall, ShotTarget, FIELDS(candleFirewallSprite, candleFireWallCollider))
REFLECT(Spectrum_Pattern_Candle, FallingPattern,
        FIELDS(candleArea, candlePaperSprite, candles, candleFireHP, candleFirePower, candleFireScore,
               candleFirewallPower))

static const std::string FIRE_SPRITE = "fire01", FLARING_SPRITE = "fire02";

// ---- Fires

void Spectrum_Pattern_CandleFire::Falling(int wallChance, glm::vec3 position, float speed) {
    fireRandomValue = wallChance;
    // A fire put away in the middle of a flare still has the flaring picture, so each fall begins
    // by setting the plain one.
    ShowFrame(*m_picture, FIRE_SPRITE);
    Fall(position, speed);
}

void Spectrum_Pattern_CandleFire::OnWornDown() {
    // The draw gives 0 to 99, so a chance of 10 passes for 0 to 9, and a chance of 0 does not
    // pass.
    if (Chance::Cosmetic().Int(0, 100) < fireRandomValue)
        m_pattern.As<Spectrum_Pattern_Candle>()->Firewall(Object().LocalPosition());
    // Comes last, because it puts the fire away and back into the pool, and the wall needs its
    // position before that.
    FallingTarget::OnWornDown();
}

Routine Spectrum_Pattern_CandleFire::Flare() {
    ShowFrame(*m_picture, FLARING_SPRITE);
    co_await RealSeconds(0.1);
    ShowFrame(*m_picture, FIRE_SPRITE);
}

// ---- Fire walls

void Spectrum_Pattern_CandleFirewall::OnCreate() {
    ShotTarget::OnCreate();
    candle = Object().GetInParents<Spectrum_Pattern_Candle>(true);
    PutAway();
}

void Spectrum_Pattern_CandleFirewall::Fire(glm::vec3 position, int power) {
    Object().SetLocalPosition(position);
    FieldObject::BringIn(*candleFirewallSprite, *candleFireWallCollider, Spectrum_Define::enumyObjectLayer);
    Arm(0, power, 0, true);
    m_fire = Burn();
    m_fall = Fall(position);
}

// It spreads, and then flickers.
Routine Spectrum_Pattern_CandleFirewall::Burn() {
    constexpr int WIDTHS[] = {30, 80, 130, 150, 180, 180}, COUNT = int(std::size(WIDTHS));
    // Frames run 0 to 5 once and then alternate between 4 and 5, which both have the full width of
    // 180.
    for (int frame = 0;; frame = frame + 1 < COUNT ? frame + 1 : COUNT - 2) {
        ShowFrame(*candleFirewallSprite, fmt::format("firewall0{}", frame + 1));
        // The collider widens with the picture, from 30 to 180.
        candleFireWallCollider->SetSize({WIDTHS[frame], 30});
        co_await RealSeconds(0.1);
    }
}

Routine Spectrum_Pattern_CandleFirewall::Fall(glm::vec3 from) {
    constexpr float SPEED = 160;
    for (FlightTime time; !FieldObject::HasFallenOut(Object()); co_await NextFrame())
        Object().SetLocalPosition(from - glm::vec3(0, SPEED * time.Seconds(), 0));
    // Put away before it is given back, because from then on it can be taken and fired again.
    PutAway();
    candle->RestoreCandleFirewall(this);
}

void Spectrum_Pattern_CandleFirewall::PutAway() {
    Disarm();
    m_fire.Stop();
    m_fall.Stop();
    FieldObject::PutAway(*candleFirewallSprite, *candleFireWallCollider);
}

// ---- The pattern

void Spectrum_Pattern_Candle::OnCreate() {
    FallingPattern::OnCreate();
    m_walls.Fill(Object().GetAllInChildren<Spectrum_Pattern_CandleFirewall>(true));
    // One lamp below each candle.
    auto lamps = Object().GetAllInChildren<Spectrum_XP_Trigger>(true);
    // There must be no more lamps than candles, since at() throws beyond the last candle.
    for (size_t i = 0; i < lamps.size(); ++i) {
        lamps[i]->SetPosition(candles.at(i)->Object().LocalPosition() - glm::vec3(0, 50, 0));
        // The base class has already listed the fires. Lamps go in front of them in their own
        // order: lamp 0, lamp 1, then the fires.
        objects.insert(objects.begin() + ptrdiff_t(i), &lamps[i]->Object());
    }
    // Both lists start out the same, as all lamps are dark.
    m_lamps = m_darkLamps = std::move(lamps);
    candleArea->SetLocalPosition({0, ABOVE, 0});
}

void Spectrum_Pattern_Candle::DrawPattern() {
    isDrawing = true;
    // This may still be the Clear of an earlier DeletePattern, which would otherwise slide the row
    // away again and reset isDrawing.
    m_drawing.Stop();
    m_drawing = Draw();
    m_lighting.Stop();
    m_lighting = LightLamps();
    m_animation.Stop();
    m_animation = AnimateCandles();
}

Routine Spectrum_Pattern_Candle::Draw() {
    co_await SlideTo(0);
    // Does not end by itself: fires drop until m_drawing is stopped.
    co_await DropAll(musicPlayer->Chart().GetBlockTime() / 16);
}

Routine Spectrum_Pattern_Candle::SlideTo(float height) {
    constexpr float DURATION = 0.5f;
    // Starts from the present height, so a slide cut short turns round without a jump.
    float from = candleArea->LocalPosition().y;
    for (FlightTime time; time.Seconds() < DURATION; co_await NextFrame())
        candleArea->SetLocalPosition({0, glm::mix(from, height, time.Part(DURATION)), 0});
    candleArea->SetLocalPosition({0, height, 0});
}

void Spectrum_Pattern_Candle::Release(FallingTarget& target) {
    // In units a second. On hell it is half as much again, 384.
    constexpr float SPEED = 256;
    int wallChance = IsHell() ? 10 : Difficulty() == Spectrum_MusicPlayer::HARD ? 2 : 0;
    glm::vec3 candle = candles.at(size_t(m_places.Draw(int(candles.size()))))->Object().LocalPosition();
    // Armed before the fall brings its collider in, so it is ready when it can first be hit.
    target.Arm(candleFireHP, candleFirePower, candleFireScore);
    // Holds only while each FallingTarget below this pattern is a candle fire.
    static_cast<Spectrum_Pattern_CandleFire&>(target).Falling(wallChance, candle + glm::vec3(0, 52, 0),
                                                              IsHell() ? 1.5f * SPEED : SPEED);
}

void Spectrum_Pattern_Candle::Firewall(glm::vec3 position) {
    // With no wall free, the fire goes out without one.
    if (Ref<Spectrum_Pattern_CandleFirewall> wall = m_walls.Take()) wall->Fire(position, candleFirewallPower);
}

// One more each second, on a random candle that has none.
Routine Spectrum_Pattern_Candle::LightLamps() {
    for (;;) {
        co_await RealSeconds(1);
        // With all lamps lit it waits another second and looks again.
        if (m_darkLamps.empty()) continue;
        // The callback puts the lamp back among the dark ones, so that it can be lit again.
        DrawFrom(m_darkLamps)->SetXp(xpPool->GetRandomIndex(2), true, {this, [this](Spectrum_XP_Trigger& shot) {
                                                                           m_darkLamps.push_back(&shot);
                                                                       }});
    }
}

Routine Spectrum_Pattern_Candle::AnimateCandles() {
    // The two cycles have different lengths, 6 and 3, and share one counter: frame 3 shows candle
    // picture 4 with paper picture 1.
    constexpr int CANDLES[] = {1, 2, 3, 4, 3, 2}, PAPERS[] = {1, 3, 5};
    for (size_t frame = 0;; ++frame) {
        std::string name = fmt::format("candlelight0{}", CANDLES[frame % std::size(CANDLES)]);
        for (Ref<Sprite> candle : candles) ShowFrame(*candle, name);
        ShowFrame(*candlePaperSprite, fmt::format("candlelight_back_0{}", PAPERS[frame % std::size(PAPERS)]));
        co_await RealSeconds(0.1);
    }
}

void Spectrum_Pattern_Candle::DeletePattern() {
    m_lighting.Stop();
    // Ends the dropping as well, since DropAll runs within Draw. Clear then takes the same place,
    // so a new DrawPattern can stop it.
    m_drawing.Stop();
    m_drawing = Clear();
}

Routine Spectrum_Pattern_Candle::Clear() {
    co_await SlideTo(ABOVE);
    // Fires and walls still in the field finish their fall first. Until then the pattern counts as
    // drawing.
    co_await Until([this] { return AreAllBack() && m_walls.FreeCount() == m_walls.All().size(); });
    m_animation.Stop();
    isDrawing = false;
}

void Spectrum_Pattern_Candle::TakeBack() {
    // Stops the routines first, so that no fire or lamp starts while the rest is put away.
    FallingPattern::TakeBack();
    for (Ref<Spectrum_Pattern_CandleFirewall> wall : m_walls.All()) wall->PutAway();
    for (Ref<Spectrum_XP_Trigger> lamp : m_lamps) lamp->PutAway();
    m_walls.Refill();
    // Set after the lamps are away, so that each is listed exactly once.
    m_darkLamps = m_lamps;
    candleArea->SetLocalPosition({0, ABOVE, 0});
}
