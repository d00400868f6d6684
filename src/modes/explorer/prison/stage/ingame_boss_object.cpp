/*
 * Plays the jailer's body and face for the state that SetState is given. The animator moves the
 * body, while a routine in m_face changes the pictures of the face. Pumping and hurrying share one
 * animation and differ in speed; the other moving states play one of their own. A game over stops
 * the changes of the face.
 */
#include "modes/explorer/prison/stage/ingame_boss_object.h"

#include "core/rules/custom_function_texts.h"
#include "events/event_hub.h"
#include "platform/stage/animator.h"

REFLECT(Ingame_BossObject, BossFigure)

static constexpr int EXHAUSTED_FACE = 3;

void Ingame_BossObject::OnStart() {
    BossFigure::OnStart();
    // A state that was set before the start is kept.
    if (!m_state) SetState(PUMPS);
    EventHub::OnGameOverExplorerZodaRazo.Add(this, &Ingame_BossObject::OnGameOver);
}

void Ingame_BossObject::SetState(State state) {
    if (m_state == state) return;
    if (state == STANDS_STILL) {
        m_state = state;
        return m_animator->SetEnabled(false);
    }
    m_face.Stop();
    if (state == PUMPS || state == HURRIES) {
        Pump(state == PUMPS ? 1 : 2);
    } else {
        m_animator->SetSpeed(1);
        m_animator->Play(state == RESTS      ? "Ani_Boss_Prison_Exhaust2"
                         : state == IS_TIRED ? "Ani_Boss_Prison_Exhaust1"
                                             : "Ani_Boss_Prison_Die");
        if (state == IS_TIRED)
            m_face = TiredFace();
        else
            ShowFace(Face(EXHAUSTED_FACE));
    }
    // Stored last, because Pump still needs the old state to see whether he is already pumping.
    m_state = state;
}

// Who is at it only changes his speed.
void Ingame_BossObject::Pump(float speed) {
    // Going from pumping to hurrying doesn't start the animation again; it runs on from where it
    // is, twice as fast.
    bool isAtIt = m_state == PUMPS || m_state == HURRIES;
    if (!isAtIt) m_animator->Play("Ani_Boss_Prison_Pump");
    m_animator->SetSpeed(speed);
    // The face keeps pace with the body: at speed 2, a picture of 10 frames stays for the time of
    // 5.
    m_face = PumpFace(double(CustomFunction::FrameToSec / speed));
}

std::span<const Ingame_BossObject::FaceStep> Ingame_BossObject::PumpFaces() {
    static constexpr FaceStep STEPS[] = {{1, 10}, {2, 5}, {1, 10},  {2, 5}, {1, 10}, {2, 5},
                                         {1, 10}, {2, 5}, {0, 100}, {2, 5}, {1, 10}, {2, 5},
                                         {1, 10}, {2, 5}, {1, 10},  {2, 5}, {1, 10}, {2, 4}};
    return STEPS;
}

Routine Ingame_BossObject::PumpFace(double frameLength) {
    while (true)
        for (FaceStep step : PumpFaces()) {
            ShowFace(Face(step.face));
            co_await RealSeconds(step.frames * frameLength);
        }
}

Routine Ingame_BossObject::TiredFace() {
    constexpr double GASPING = 25 / 30.0;
    ShowFace(Face::Hurt);
    co_await RealSeconds(GASPING);
    ShowFace(Face(EXHAUSTED_FACE));
}
