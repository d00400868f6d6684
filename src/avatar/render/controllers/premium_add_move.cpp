/*
 * Gives an item further objects in certain motions, as copies bound to an avatar's body. Play ends
 * the routine of the motion before and starts Co_Play, which keeps the present copies if they fit
 * the new state. Otherwise it removes them, waits a frame and makes new ones from the matching
 * entries. The list of copies is the state that all steps share, and enabling the component forces
 * a rebuild at the next motion.
 */
#include "avatar/render/controllers/premium_add_move.h"

#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/render/body/bone_binding.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/loading/model_slot.h"
#include "avatar/render/rides/room_avatars.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"

REFLECT(PremiumAccesorryController_AddMove, PremiumAccessoryController, FIELDS(aniDatas))

namespace {

// NONE passes for both kinds, ONLINK_SINGLE for one avatar, and the remaining types for two.
bool IsOfKind(const PremiumAccesoryAniData& entry, bool isDual) {
    return entry.Type == PremiumAccsoryADD_TYPE::NONE ||
           isDual != (entry.Type == PremiumAccsoryADD_TYPE::ONLINK_SINGLE);
}

// Compares whole pieces: "Walk_Stand1" is for "walk" and "stand1", but not for "WalkBegin".
bool IsForState(const PremiumAccesoryAniData& entry, std::string_view state) {
    return std::ranges::any_of(Text::Split(entry.Aniname, '_'),
                               [&](const std::string& name) { return Culture::EqualsIgnoreCase(name, state); });
}

Ref<SceneObject> BodyInRoom(uint32_t uid) {
    Ref<CharRnd> avatar = uid ? FindRoomAvatar(uid) : nullptr;
    return avatar ? avatar->GetBody() : nullptr;
}

}  // namespace

void PremiumAccesorryController_AddMove::OnDestroy() {
    RemoveSpawned();
    SignOff();
}

void PremiumAccesorryController_AddMove::Play(const Motion& motion) {
    // Stopped even if no new routine follows, or one still waiting for its frame would spawn
    // objects for a motion that is over.
    m_coPlay.Stop();
    if (Object().IsActive() && !SceneManager::InGameMode()) m_coPlay = Co_Play(motion);
}

Routine PremiumAccesorryController_AddMove::Co_Play(Motion motion) {
    if (!m_rnd && Object().Parent()) m_rnd = Object().Parent()->Get<CharRnd>();
    if (!m_rnd) co_return;
    // Its own emote keeps its name even if it isn't special. StateFor turns all other emotes into
    // "Fix".
    std::string state = motion.IsEmotion() && motion.emotionID == EmotionID ? motion.name : StateFor(motion, false);
    // An emote counts as one for two avatars even when nobody shares a ride, so ONLINK_SINGLE
    // entries stay away from it.
    bool isDual = m_rnd->DualrideMasterUID || m_rnd->DualrideSlaveUID || state == "Emotion";
    // The flag is taken down before Fit is asked, so it forces one rebuild and no more.
    if (!std::exchange(isReset, false) && Fit(state, isDual)) {
        for (CreateData& spawned : listCreateObjs) spawned.PlayAni({});
        co_return;
    }
    RemoveSpawned();
    co_await NextFrame();
    for (const PremiumAccesoryAniData& entry : aniDatas) {
        // The avatar is checked again because a frame has passed since the first check.
        if (!m_rnd || !IsOfKind(entry, isDual) || !IsForState(entry, state)) continue;
        if (Ref<SceneObject> body = BodyFor(entry.Type, state); body && entry.Render) Spawn(entry, *body);
    }
    for (CreateData& spawned : listCreateObjs) spawned.PlayAni(state);
}

// Every copy must be of the right kind, but one for the state is enough. Without copies the second
// test fails, which leads to a build.
bool PremiumAccesorryController_AddMove::Fit(const std::string& state, bool isDual) const {
    return std::ranges::all_of(listCreateObjs, [&](const CreateData& one) { return IsOfKind(one.entry, isDual); }) &&
           std::ranges::any_of(listCreateObjs, [&](const CreateData& one) { return IsForState(one.entry, state); });
}

Ref<SceneObject> PremiumAccesorryController_AddMove::BodyFor(PremiumAccsoryADD_TYPE type,
                                                             const std::string& state) const {
    using enum PremiumAccsoryADD_TYPE;
    // Such entries pass IsOfKind, but without a body they are never spawned.
    if (type == NONE) return nullptr;
    if (type == ONLINK_SINGLE || type == ONLINK_MASTER_MASTERADD) return m_rnd->GetBody();
    if (type != ONLINK_MASTER_SLAVEADD) return BodyInRoom(m_rnd->DualrideMasterUID);
    // The partner on the ride comes first. Without one, the partner of an emote is used, and in
    // other states there is no body.
    if (m_rnd->DualrideSlaveUID) return BodyInRoom(m_rnd->DualrideSlaveUID);
    Ref<CharAni> animation = m_rnd->Object().Get<CharAni>();
    return animation && state == "Emotion" ? animation->EmotionSlaveBody : nullptr;
}

void PremiumAccesorryController_AddMove::Spawn(const PremiumAccesoryAniData& entry, SceneObject& body) {
    SceneObject& copy = Scene::Copy(*entry.Render);
    BoneBinding::PlaceOn(copy, Object());
    copy.SetLayerDeep(body.Layer());
    BoneBinding::Bind(copy, body, {.isFirstMeshOnly = true});
    // The animator is looked up below the item and not in the copy, so all copies drive the same
    // one.
    listCreateObjs.push_back({copy, Object().GetInChildren<Animator>(), entry, {}});
}

// The bones that each has brought go with it, and no others.
void PremiumAccesorryController_AddMove::RemoveSpawned() {
    // The member list is emptied before the first object is discarded.
    for (const CreateData& spawned : std::exchange(listCreateObjs, {})) Discard(spawned.obj);
}

// If the animator lacks the trigger, its first parameter is fired instead. That one is remembered,
// so that the next call can reset it.
void PremiumAccesorryController_AddMove::CreateData::PlayAni(const std::string& trigger) {
    if (!animator) return;
    animator->ResetTrigger(playAniName);
    if (animator->HasParameter(trigger)) return animator->SetTrigger(trigger);
    std::vector<std::string> triggers = animator->ParameterNames();
    if (!triggers.empty()) animator->SetTrigger(playAniName = triggers.front());
}
