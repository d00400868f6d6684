/*
 * Turns the wheel of chances, first under the finger and then in a spin towards a chosen piece.
 * SettingTarget picks the piece and draws a random number, ReadyRotation derives both ends of the
 * spin from them, and StartSpin lets OnFrame run it, so they have to come in this order. Both ends
 * depend on the draw and the pieces, not on how far a hand has turned the wheel.
 */
#include "games/quiz/king/screen/roulette_controller.h"

#include "games/common/quiz_ui_base.h"
#include "games/quiz/king/ingame_manager_quiz.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(RouletteController, Component, FIELDS(m_screen, rouletInofs), METHODS(OnPress, OnDrag))

// ---- Turning by hand

// From the wheel's middle, however it is turned.
glm::vec2 RouletteController::GetCurrentPos() const {
    return UiTools::FromScreen(UiInput::LastPosition(), *Object().Parent()) - glm::vec2(Object().LocalPosition());
}

void RouletteController::OnPress(bool isPressed) {
    if (!m_isTouchActive) return;
    if (isPressed) {
        prevPos = GetCurrentPos();
        return;
    }
    // Touch goes off before the call, so a handler that turns it on again isn't overruled.
    m_isTouchActive = false;
    Released();
}

void RouletteController::OnDrag(glm::vec2) {
    if (!m_isTouchActive) return;
    glm::vec2 from = std::exchange(prevPos, GetCurrentPos()), to = prevPos;
    float lengths = glm::length(from) * glm::length(to);
    if (lengths < 1e-6f) return;
    // Rounding can push the cosine past 1, where acos gives NaN. From (1, 0) to (0, 1) the cosine
    // is 0, so the angle is 90, and the cross product of 1 makes it counterclockwise.
    float angle = glm::degrees(std::acos(std::clamp(glm::dot(from, to) / lengths, -1.f, 1.f)));
    bool isCounterclockwise = from.x * to.y - from.y * to.x >= 0;
    Object().Rotate({0, 0, isCounterclockwise ? angle : -angle});
}

// ---- Aiming

void RouletteController::SettingTarget(uint32_t id) {
    // The first id is kept and stands in for a later 0.
    if (!std::exchange(m_hasTargeted, true)) firstChanceID = id;
    if (id == 0) id = firstChanceID;
    auto found = std::ranges::find(rouletInofs, id, &RouletteItem::ID);
    if (found != rouletInofs.end()) targetIndex = size_t(found - rouletInofs.begin());
    chanceRandom = float(InGameManager_Quiz::instance()->QuizRandom->NextDouble());
    Turn(chanceRandom * 360);
}

// Never on a piece's edge.
float RouletteController::GetTargetAngle() const {
    constexpr float MARGIN = 2;
    if (targetIndex >= rouletInofs.size()) return 0;
    const RouletteItem& piece = rouletInofs[targetIndex];
    // A piece from 60 to 120 and a draw of 0.25 give 62 + 0.25 * 56 = 76.
    return glm::mix(piece.angleStart + MARGIN, piece.angleEnd - MARGIN, chanceRandom);
}

void RouletteController::ReadyRotation() {
    constexpr float TURNS = 1440;
    // With a draw of 0.25 and a target angle of 76 the wheel goes from -270 to -1364, which is
    // clockwise and ends in the same pose as 76.
    WheelCount = wheelStart = std::fmod(chanceRandom * 360, 360.f) - 360;
    targetWheelCount = GetTargetAngle() - TURNS;
    soundLimitTime = std::numeric_limits<float>::max();
}

// ---- The spin

void RouletteController::StartSpin() {
    m_isRun = true;
    m_isTouchActive = false;
}

void RouletteController::SetEnding() {
    m_isRun = false;
    Turn(targetWheelCount);
}

void RouletteController::OnFrame() {
    constexpr float NEAR_END = 0.5f;
    if (!m_isRun) return;
    // It slows down evenly; a long frame must not lead past the end.
    float way = (targetWheelCount - WheelCount) * std::min(Time::Delta(), 1.f);
    WheelCount += way;
    // A frame covers just a share of the rest, so the last half degree is skipped to come to an
    // end.
    if (std::abs(targetWheelCount - WheelCount) < NEAR_END) {
        WheelCount = targetWheelCount;
        m_isRun = false;
    }
    Tick(std::abs(way), (wheelStart - WheelCount) / (wheelStart - targetWheelCount));
    Turn(WheelCount);
}

// In the last part of the way the ticks come up to three times as often.
void RouletteController::Tick(float way, float progress) {
    constexpr float DEGREES_PER_TICK = 28, SHORTEST_PAUSE = 0.08f, LAST_PART = 0.14f;
    // It is 0 up to 86 % of the way and 1 at the end. At 93 % it is 0.5, so a degree counts double
    // and a tick is due after 14 degrees instead of 28.
    float slowness = std::clamp((progress - (1 - LAST_PART)) / LAST_PART, 0.f, 1.f);
    soundInterval += way * (1 + 2 * slowness);
    if (soundInterval > DEGREES_PER_TICK && soundLimitTime >= SHORTEST_PAUSE) {
        m_screen->PlaySound(progress < 0.8f   ? "QZ_Roulette1"
                            : progress < 0.9f ? "QZ_Roulette2"
                                              : "QZ_Roulette3",
                            false, false, true);
        soundInterval = soundLimitTime = 0;
    }
    soundLimitTime += Time::Delta();
}

void RouletteController::Turn(float degrees) {
    Object().SetLocalEuler({0, 0, degrees});
}
