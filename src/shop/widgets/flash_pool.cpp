/*
 * Makes its copies once and uses them again and again. An inactive copy is free: Play switches it
 * on and restarts its tweens, and the end of its longest tween switches it off. The active flag is
 * thus the whole record of what is in use.
 */
#include "shop/widgets/flash_pool.h"

#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(FlashPool, Component, FIELDS(m_res, m_count))

static Ref<Tween> LongestTween(SceneObject& flash) {
    // Compares when tweens end, not how long they run: a delay of 1 with a duration of 1 outlasts
    // a duration of 1.5 without delay.
    std::vector<Ref<Tween>> tweens = flash.GetAllInChildren<Tween>(true);
    auto end = [](Ref<Tween> tween) { return tween->Delay() + tween->Duration(); };
    return tweens.empty() ? nullptr : *std::ranges::max_element(tweens, {}, end);
}

void FlashPool::OnCreate() {
    for (int i = 0; i < m_count; ++i) {
        Ref<SceneObject> flash = Scene::Copy(*m_res, m_res->Parent());
        flash->SetName(std::to_string(i));
        flash->SetActive(false);
        LongestTween(*flash)->FinishedHandlers().Add(this, [flash] { flash->SetActive(false); });
        m_List.push_back(flash);
    }
    m_res->SetActive(false);
}

// Their tweens stand still meanwhile, and nobody wants to see the rest later.
void FlashPool::OnDisable() {
    for (Ref<SceneObject> flash : m_List)
        if (flash) flash->SetActive(false);
}

void FlashPool::Play(const std::string& text, const std::string& sprite) {
    auto free = std::ranges::find_if(m_List, [](Ref<SceneObject> flash) { return !flash->IsSelfActive(); });
    // With five busy copies the call is dropped; with a single one it goes on and restarts that
    // copy.
    if (free == m_List.end() && m_count > 1) return;
    SceneObject& flash = free == m_List.end() ? *m_List.front() : **free;
    flash.SetActive(true);
    if (Ref<Label> label = flash.GetInChildren<Label>()) label->SetText(text);
    if (Ref<Sprite> picture = flash.GetInChildren<Sprite>(); picture && !sprite.empty()) picture->SetSpriteName(sprite);
    for (Ref<Tween> tween : flash.GetAllInChildren<Tween>(true)) {
        // A used copy's tweens stand where they stopped, so they are rewound first.
        tween->ResetToBeginning();
        tween->PlayForward();
    }
}
