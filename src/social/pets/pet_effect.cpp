/*
 * Plays two short shows over a pet as routines: a flash of nine frames, after which a level sign
 * may rise, and a text that rises and fades. A flash on a card reports its end and stays for the
 * next one, while a flash in the world destroys its own object. The text hands itself to a
 * callback when it is done.
 */
#include "social/pets/pet_effect.h"

#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(PetEffect, Component, FIELDS(m_spriteEffect))
REFLECT(PetTween, Component, FIELDS(sprite, label))

// ---- The flash

// A longer one lingers in its middle.
std::array<float, 9> PetEffect::GetAdjustedFrames(float playTimeScale) {
    constexpr float ENDS = 0.11f;
    static constexpr float MIDDLES[][4] = {
        {0.11f, 0.11f, 0.11f, 0.11f},         {0.1105f, 0.111f, 0.1115f, 0.112f},  {0.111f, 0.112f, 0.113f, 0.114f},
        {0.1115f, 0.1125f, 0.1135f, 0.1145f}, {0.112f, 0.113f, 0.114f, 0.115f},    {0.1125f, 0.1135f, 0.1145f, 0.1155f},
        {0.113f, 0.114f, 0.115f, 0.116f},     {0.1135f, 0.1145f, 0.1155f, 0.117f}, {0.114f, 0.115f, 0.116f, 0.118f},
        {0.1145f, 0.1155f, 0.1165f, 0.119f},  {0.115f, 0.116f, 0.117f, 0.12f}};
    // Halves go to the even neighbour.
    int row = int(std::nearbyint(std::clamp(playTimeScale, 1.f, 2.f) * 10)) - 10;
    // The clamp keeps row within 0 to 10, the eleven rows of the table: a scale of 1.5 gives 15 -
    // 10 = 5, and 3 counts as 2.
    const auto& [second, third, fourth, fifth] = MIDDLES[row];
    // The times mirror round the fifth frame. Row 0 lasts 0.99 seconds in all, row 10 lasts 1.036.
    return {ENDS, second, third, fourth, fifth, fourth, third, second, ENDS};
}

void PetEffect::PlayForward(glm::vec3 pos, float size, bool isLevel, float playTimeScale, float delay) {
    m_playing.Stop();
    Object().SetLocalPosition(pos);
    m_playing = Play({pos, size, isLevel, playTimeScale, false, delay});
}

void PetEffect::PlayForward_Warld(Ref<SceneObject> newTarget, Ref<SceneObject> cam, glm::vec3 pos, float size,
                                  bool isLevel, float playTimeScale, float delay) {
    m_playing.Stop();
    target = newTarget;
    m_cam = cam;
    Object().SetPosition(target->Position() + pos);
    m_playing = Play({pos, size, isLevel, playTimeScale, true, delay});
}

// Leaves m_playing alone: a flash that still runs sets its next frame over this.
void PetEffect::Close() {
    m_spriteEffect->SetSpriteName("");
}

void PetEffect::Place(const Show& show, glm::vec3 pos) {
    show.isInWorld ? Object().SetPosition(pos) : Object().SetLocalPosition(pos);
}

Routine PetEffect::Play(Show show) {
    if (show.delay != 0) co_await Seconds(show.delay);
    m_spriteEffect->SetAlpha(1);
    m_spriteEffect->SetSpriteName("Effect1");
    m_spriteEffect->SetWidth(int(show.size));
    m_spriteEffect->SetHeight(int(show.size));
    int frame = 0;
    for (float seconds : GetAdjustedFrames(show.playTimeScale)) {
        // The flash catches up with its target once per frame of the sparks, about nine times a
        // second, not on each rendered frame.
        if (show.isInWorld && target && m_cam) Object().SetPosition(target->Position() + show.pos);
        m_spriteEffect->SetSpriteName(fmt::format("Effect{}", ++frame));
        co_await Seconds(seconds);
    }
    if (show.isLevel) co_await Rise(show);
    m_spriteEffect->SetAlpha(0);
    if (show.isInWorld) {
        // Has to come last, since the object carries this component and its routine.
        Scene::Destroy(Object());
    } else {
        OnFinishDelegate();
        Close();
    }
}

Routine PetEffect::Rise(Show show) {
    // Read once: the sign rises straight from here, even if the target walks on.
    glm::vec3 start = show.isInWorld && target ? target->Position() + show.pos : show.pos;
    float height = show.isInWorld ? 0.5f : 150, factor = show.isInWorld ? 2 : 1.5f;
    Place(show, start);
    m_spriteEffect->SetSpriteName("Effect_LevelUp");
    // Takes the size from the new sprite first; otherwise the factor would enlarge the square that
    // the flash has left.
    m_spriteEffect->MakePixelPerfect();
    m_spriteEffect->SetWidth(int(float(m_spriteEffect->Width()) * factor));
    m_spriteEffect->SetHeight(int(float(m_spriteEffect->Height()) * factor));
    for (float elapsed = 0; elapsed < m_LevelUpTime; elapsed += Time::Delta()) {
        float t = elapsed / m_LevelUpTime;
        // On a card, after 0.625 of the 1.25 seconds, t is 0.5: the sign stands 75 higher and is
        // half faded.
        Place(show, start + glm::vec3(0, height * t, 0));
        m_spriteEffect->SetAlpha(1 - t);
        co_await NextFrame();
    }
}

// ---- Numbers that rise

void PetTween::OnStart() {
    Show("", "");
}

void PetTween::Show(const std::string& spriteName, const std::string& text) {
    // The sprite may be missing, the label may not.
    if (sprite) sprite->SetSpriteName(spriteName);
    label->SetText(text);
}

void PetTween::Play(Flight flight, Callback<void(PetTween&)> complete) {
    m_flying = Fly(std::move(flight), std::move(complete));
}

Routine PetTween::Fly(Flight flight, Callback<void(PetTween&)> complete) {
    constexpr float FIRST_LOOK = 0.2f;  // seconds before it rises
    SceneObject& mover = label->Object();
    if (flight.delay != 0) co_await Seconds(flight.delay);
    Show(flight.sprite, flight.color + flight.text);
    mover.SetLocalPosition(flight.start);
    label->SetAlpha(1);
    co_await Seconds(FIRST_LOOK);
    for (float elapsed = 0; elapsed < flight.time; elapsed += Time::Delta()) {
        float t = elapsed / flight.time;
        // Written again on each frame, so a blanking by OnStart after the first Show doesn't last.
        Show(flight.sprite, flight.color + flight.text);
        mover.SetLocalPosition(flight.start + glm::vec3(0, flight.y * t, 0));
        // A smooth step, slow at both ends: alpha is 0.84 at a quarter of the time, 0.5 at half
        // and 0.16 at three quarters.
        label->SetAlpha(1 - (3 - 2 * t) * t * t);
        co_await NextFrame();
    }
    // The loop ends without a turn at t = 1, so the last trace is removed here.
    label->SetAlpha(0);
    // Nothing may follow this: the owner may destroy the object in the callback.
    complete(*this);
}
