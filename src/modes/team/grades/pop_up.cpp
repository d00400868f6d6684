/*
 * Animates a sprite's alpha and scale over several frames. PopUp shrinks it into place, holds it
 * and fades it; ShowFor leaves the scale alone. Both end at alpha 0.
 */
#include "modes/team/grades/pop_up.h"

#include "platform/scene/time.h"

static Routine FadeOut(Ref<Sprite> sprite, float seconds) {
    // The sprite may go away during a wait, so it is tested again on each turn.
    for (float time = 0; time < seconds && sprite; time += Time::Delta()) {
        sprite->SetAlpha(1 - time / seconds);
        co_await NextFrame();
    }
    if (sprite) sprite->SetAlpha(0);
}

Routine PopUp(Ref<Sprite> sprite, float pace) {
    constexpr float BIG = 1.4f, SMALL = 0.7f, STAYS = 0.9f, FADES = 0.1f;
    // The pace stretches all three stages: 1 gives 0.1 + 0.9 + 0.1 = 1.1 seconds, 2 gives 2.2.
    float shrinks = 0.1f * pace;
    sprite->SetAlpha(1);
    for (float time = 0; time < shrinks; time += Time::Delta()) {
        sprite->Object().SetLocalScale(glm::vec3(glm::mix(BIG, SMALL, time / shrinks)));
        co_await NextFrame();
    }
    sprite->Object().SetLocalScale(glm::vec3(SMALL));
    co_await Seconds(STAYS * pace);
    co_await FadeOut(sprite, FADES * pace);
}

Routine ShowFor(Ref<Sprite> sprite, float seconds) {
    constexpr float FADES = 0.2f;
    sprite->SetAlpha(1);
    co_await Seconds(seconds);
    co_await FadeOut(sprite, FADES);
}
