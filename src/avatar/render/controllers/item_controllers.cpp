/*
 * Gathers the animation components of worn models and passes the avatar's motions on to them.
 * Register sorts a model's components into one list per kind and introduces the new ones to the
 * avatar, a premium one only if its role is known. Play, PlayAtOnce and PlaySingle then walk the
 * lists through Living, which leaves out references that have become null.
 */
#include "avatar/render/controllers/item_controllers.h"

#include "assets/texture_animations.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/render/body/shown_in.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/controllers/event_object_animation_controller.h"
#include "avatar/render/controllers/mesh_animation_controller.h"
#include "avatar/render/controllers/particle_animation_controller.h"
#include "avatar/render/controllers/premium_accessory_controller.h"

// False when it is none, or listed already. Those that were never created can't sign off, so they are swept out here.
template <class T>
static bool Enlist(ItemControllers::List<T>& list, Ref<T> controller) {
    std::erase(list, nullptr);
    if (!controller || std::ranges::find(list, controller) != list.end()) return false;
    list.push_back(controller);
    return true;
}

// Takes the list by value: a controller that signs off or is enlisted while the caller loops
// changes the member, not the copy being walked.
template <class T>
static ItemControllers::List<T> Living(ItemControllers::List<T> list) {
    std::erase(list, nullptr);
    return list;
}

void ItemControllers::Register(SceneObject& model, std::optional<Role> role, bool isRide) {
    CharRnd& avatar = m_avatar.rnd;
    if (auto particle = FirstShownIn<ParticleAnimationController>(model); Enlist(particles, particle))
        particle->Initialize(avatar);
    for (auto objects : ShownIn<EventObjectAnimationController>(model))
        if (Enlist(eventObjects, objects)) objects->Initialize(avatar);
    if (auto premium = FirstShownIn<PremiumAccessoryController>(model); Enlist(premiums, premium)) {
        if (role) premium->Init(avatar, role->order, role->isPremium);
        // Raised with or without a role, until TakeChangedPremium reports it.
        m_hasNewPremium = true;
    }
    for (auto flipBook : ShownIn<TextureAnimationState>(model))
        if (Enlist(flipBooks, flipBook)) flipBook->Init(avatar);
    RegisterMesh(model, isRide);
}

void ItemControllers::RegisterMesh(SceneObject& model, bool isRide) {
    Ref<MeshAnimationController> mesh = FirstShownIn<MeshAnimationController>(model);
    // A mesh that is listed already stops here, so registering a model twice doesn't initialise it
    // again.
    if (!Enlist(meshes, mesh)) return;
    mesh->Init(m_avatar.rnd);
    if (isRide) Enlist(rideMeshes, mesh);
}

void ItemControllers::Play(const Motion& motion) {
    for (auto flipBook : Living(flipBooks)) flipBook->Play(motion.name);
    // A mesh bound to one emote needs the number to compare. The others take the overload without
    // it, where MeshAnimationController_Func can put "Fix" in place of the name.
    for (auto mesh : Living(meshes))
        mesh->IsEmotionIdPlay() ? mesh->Play(motion.name, motion.emotionID) : mesh->Play(motion.name);
    PlayPremiums(motion);
    // Props may have brought some.
    for (auto particle : Root().GetAllInChildren<ParticleAnimationController>()) Enlist(particles, particle);
    for (auto objects : Root().GetAllInChildren<EventObjectAnimationController>()) Enlist(eventObjects, objects);
    // The search comes before these loops so that controllers just found hear this motion too.
    // Unlike in Register, they get no Initialize.
    for (auto particle : Living(particles)) {
        particle->PlayParticle(motion.name);
        particle->PlayParticle(motion.name, motion.emotionID);
    }
    for (auto objects : Living(eventObjects)) objects->PlayAnimation(motion.name);
}

void ItemControllers::PlayAtOnce(const Motion& motion) {
    for (auto mesh : Living(meshes)) mesh->Play_Immediately(motion.name);
    PlayPremiums(motion);
    for (auto objects : Living(eventObjects)) objects->PlayAnimation(motion.name);
    for (auto particle : Living(particles)) particle->PlayParticle(motion.name);
}

void ItemControllers::PlayPremiums(const Motion& motion) {
    for (auto premium : Living(premiums)) {
        if (motion.isCouplePose)
            premium->PlayFix();
        else
            premium->Play(
                {motion.name, m_avatar.rnd.IsOnRide(), motion.isSpecialEmotion, motion.emotionID, motion.isPremium});
    }
}

void ItemControllers::PlaySingle() {
    // Once its clip has played, CanPlay turns such a mesh away, so a second call doesn't restart
    // it.
    for (auto mesh : Living(meshes))
        if (mesh->SingleAnimation) mesh->Play("Stand1");
    for (auto flipBook : Living(flipBooks)) flipBook->Play("Stand1");
}

// One that is hidden or has no animator would be waited for for ever.
bool ItemControllers::AreInitialized() const {
    return std::ranges::none_of(meshes, [](auto mesh) { return mesh && mesh->IsAboutToMove(); });
}

bool ItemControllers::TakeChangedPremium(bool hasPremiumMotions) {
    // The exchange stands first so that asking always clears the flag. Without premium motions the
    // answer stays true for as long as a premium controller lives, not just once.
    return std::exchange(m_hasNewPremium, false) || (!hasPremiumMotions && !Living(premiums).empty());
}
