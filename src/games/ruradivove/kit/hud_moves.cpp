/*
 * Moves and tints displays frame by frame in coroutines. Slide is the base: it feeds a changing
 * value to a callback, and the combo, judgement and bar moves are chains of slides and pauses.
 * BlinkRed works on a list of materials, which MaterialsOf collects beforehand.
 */
#include "games/ruradivove/kit/hud_moves.h"

#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/renderer.h"
#include "platform/ui/widget.h"

namespace HudMoves {

static void ScaleAll(const Objects& parts, float scale) {
    for (const Ref<SceneObject>& part : parts)
        if (part) part->SetLocalScale(glm::vec3(scale));
}

// Follows elapsed time, not a number of frames. With zero seconds the loop is skipped and the end
// value is shown at once.
Routine Slide(Component& host, float from, float to, float seconds, Show show) {
    for (float t = 0; t < seconds; t += Time::Delta()) {
        show(from + (to - from) * t / seconds);
        co_await NextFrame();
    }
    show(to);
}

// The parts are taken by value, because a reference could die while the coroutine is suspended.
Routine PopCombo(Component& host, Objects parts) {
    auto scale = [parts](float size) { ScaleAll(parts, size); };
    co_await Slide(host, 2, 0.8f, 0.1f, scale);
    co_await Slide(host, 0.8f, 1, 0.1f, scale);
}

Routine ShowJudgement(Component& host, Ref<Widget> sign, float restHeight) {
    constexpr float RISE = 20;
    auto lift = [sign, restHeight](float part) {
        if (!sign) return;
        glm::vec3 place = sign->Object().LocalPosition();
        sign->Object().SetLocalPosition({place.x, restHeight + RISE * part, place.z});
        sign->SetAlpha(1 - part);
    };
    // Puts the sign back at its rest height and full alpha, wherever an earlier run was stopped.
    // That is why restHeight is passed in and not read from the sign.
    lift(0);
    co_await Slide(host, 2, 1, 0.2f, [sign](float size) { ScaleAll({&sign->Object()}, size); });
    co_await Seconds(0.3);
    co_await Slide(host, 0, 1, 0.2f, lift);
}

Routine TrailBar(Component& host, float from, float to, Show show) {
    co_await Seconds(0.5);
    co_await Slide(host, from, to, 0.2f, std::move(show));
}

// ---- Materials

Materials MaterialsOf(const SceneObject& model) {
    Materials materials;
    for (Ref<Renderer> renderer : model.GetAllInChildren<Renderer>(true))
        for (const std::shared_ptr<Material>& material : renderer->Materials())
            if (material) materials.push_back(material);
    return materials;
}

void Tint(const Materials& materials, const Color& color) {
    for (const std::shared_ptr<Material>& material : materials) material->Set("_Color", color);
}

Routine BlinkRed(Component& host, Materials materials) {
    constexpr Color RED{1, 0, 0, 1}, WHITE;
    Tint(materials, RED);
    for (float left = 1; left > 0; left -= Time::Delta()) {
        // Red down to 0.8, white down to 0.6, then changing every 0.1 seconds: 0.55 leaves 0.15
        // and is red, 0.45 leaves 0.05 and is white.
        bool isRed = left >= 0.8f || (left < 0.6f && std::fmod(left, 0.2f) >= 0.1f);
        Tint(materials, isRed ? RED : WHITE);
        co_await NextFrame();
    }
    Tint(materials, WHITE);
}

}  // namespace HudMoves
