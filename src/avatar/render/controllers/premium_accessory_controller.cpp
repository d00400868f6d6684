/*
 * Switches an item between its looks. For each motion StateFor picks a state, Show enables the
 * renderers listed under it and starts their flip-book, and Fire sets the animator's trigger of
 * the same name. OnStart has to run before anything can be shown, since it takes the entry count
 * that the loops use. Init supplies the avatar to sign off from and tells whether the item may
 * have to give way to a premium one.
 */
#include "avatar/render/controllers/premium_accessory_controller.h"

#include "app/scene_manager.h"
#include "avatar/render/char_rnd.h"
#include "avatar/tags/texture_frame_list.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"

REFLECT(PremiumAccessoryController, Component,
        FIELDS(AnimationNames, RendererList, MaterialIndex, IsLooping, TextureFrames, MainAnimator, EmotionID))

void PremiumAccessoryController::OnStart() {
    // The count is taken once, so names added to the list later are neither shown nor hidden.
    m_animationNameCount = AnimationNames.size();
    HideAll();
    if (!MainAnimator) MainAnimator = Object().Get<Animator>();
}

// They may have been moved out of the model.
void PremiumAccessoryController::OnDestroy() {
    SignOff();
    for (Ref<Renderer> renderer : RendererList)
        if (renderer) Scene::Destroy(renderer->Object());
}

void PremiumAccessoryController::SignOff() {
    if (m_rnd) m_rnd->DeletePaCon(this);
}

void PremiumAccessoryController::Init(Ref<CharRnd> rnd, AnimationOrder order, bool isPremium) {
    m_rnd = rnd;
    m_order = order;
    m_isSpecial = !isPremium;
}

// An emote keeps its name if it is special and the item's own, even on a ride. Any other motion
// keeps its name off a ride, so "Walk" on a ride gives "Fix".
std::string PremiumAccessoryController::StateFor(const Motion& motion, bool isOwnEmotion, bool mayHaveToGiveWay) const {
    bool isFixed = motion.IsEmotion() ? !motion.isSpecialEmotion || !isOwnEmotion : motion.onRide;
    return isFixed || (motion.isPremium && m_isSpecial && mayHaveToGiveWay) ? FIX : motion.name;
}

void PremiumAccessoryController::Play(const Motion& motion) {
    if (SceneManager::InGameMode()) return;
    std::string state = StateFor(motion, motion.emotionID == EmotionID);
    Show(state);
    Fire(state);
}

void PremiumAccessoryController::PlayFix() {
    Show(FIX);
    Fire(FIX);
}

// The renderer list may be shorter than the list of names; a missing place counts as an entry
// without a renderer.
Ref<Renderer> PremiumAccessoryController::RendererOf(size_t entry) const {
    return entry < RendererList.size() ? RendererList[entry] : nullptr;
}

void PremiumAccessoryController::HideAll() {
    for (size_t entry = 0; entry < m_animationNameCount; ++entry)
        if (Ref<Renderer> renderer = RendererOf(entry)) renderer->SetEnabled(false);
}

void PremiumAccessoryController::Show(const std::string& state) {
    // All must be hidden before the first is shown. If two entries share a renderer, hiding them
    // one by one could switch off what was just shown.
    HideAll();
    for (size_t entry = 0; entry < m_animationNameCount; ++entry)
        if (AnimationNames[entry] == state) ShowEntry(entry);
}

void PremiumAccessoryController::ShowFirst(const std::string& state) {
    HideAll();
    // For an unknown state the index equals the list's size, so nothing is shown.
    size_t entry = size_t(std::ranges::find(AnimationNames, state) - AnimationNames.begin());
    if (entry < m_animationNameCount) ShowEntry(entry);
}

void PremiumAccessoryController::ShowEntry(size_t entry) {
    if (!RendererOf(entry)) return;
    RendererOf(entry)->SetEnabled(true);
    // One flip-book runs at a time: where several entries are shown, the last one that starts
    // takes over.
    coAnimateTexture.Stop();
    if (Object().IsActive()) coAnimateTexture = AnimateTexture(entry);
}

void PremiumAccessoryController::Fire(const std::string& trigger) {
    if (!MainAnimator) return;
    // A trigger that the animator hasn't used yet would otherwise still fire after the new one.
    MainAnimator->ResetTrigger(m_preParamName);
    if (!MainAnimator->HasParameter(trigger)) return;
    MainAnimator->SetTrigger(trigger);
    m_preParamName = trigger;
}

Routine PremiumAccessoryController::AnimateTexture(size_t entry) {
    if (entry >= MaterialIndex.size() || entry >= TextureFrames.size() || !TextureFrames[entry]) co_return;
    std::shared_ptr<Material> material = RendererOf(entry)->OwnMaterial(size_t(MaterialIndex[entry]));
    std::vector<std::shared_ptr<Texture>> pictures = TextureFrames[entry]->Textures;
    std::vector<int> frames = TextureFrames[entry]->Frames;
    // A picture needs a duration and the other way round, so the longer list's surplus is ignored.
    size_t count = std::min(pictures.size(), frames.size());
    if (!material || count == 0) co_return;
    // Runs through at least once. Without looping, the last picture stays on.
    do {
        for (size_t i = 0; i < count; ++i) {
            material->SetMainTexture(pictures[i]);
            // Durations count thirtieths of a second: 15 holds a picture for half a second.
            co_await Seconds(frames[i] / 30.0);
        }
    } while (entry < IsLooping.size() && IsLooping[entry]);
}
