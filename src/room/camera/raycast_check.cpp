/*
 * Follows the first finger from its press to its lift and reacts to what it went down on. Press
 * casts a ray into the scene and remembers an avatar, a pet or a pet's tag; Release acts on it,
 * and EndPick forgets it. The room state's m_isRayCast is shared with other code and is true while
 * a pick is open. A zoom can end a pick early through Cancel.
 */
#include "room/camera/raycast_check.h"

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/physics/physics.h"
#include "platform/render/camera.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/state/waitingroom_state.h"
#include "room/sticks/fingers.h"
#include "room/vip/waiting_room_observer_char.h"
#include "social/pets/room/char_name_tag_pet.h"
#include "social/pets/room/pet_animation_controller.h"

REFLECT(RaycastCheck, Component)

static Ref<SceneObject> ObjectUnder(glm::vec2 touch) {
    auto hit = Camera::Main() ? Physics::RayCast(Camera::Main()->ScreenRay(touch)) : std::nullopt;
    return hit ? &hit->collider->Object() : nullptr;
}

// The collider is on the root bone, which hangs in the body, which hangs in the avatar.
static Ref<SceneObject> AvatarOf(Ref<SceneObject> bone) {
    return bone && bone->Parent() ? bone->Parent()->Parent() : nullptr;
}

// Works with the camera it is given and checks no tag, unlike Press. A hit on something that does
// not hang two levels below an object with a CharInfo gives none.
Ref<CharInfo> RaycastCheck::AvatarUnder(const Camera& camera, glm::vec2 touch) {
    auto hit = Physics::RayCast(camera.ScreenRay(touch));
    Ref<SceneObject> avatar = hit ? AvatarOf(hit->collider->Object()) : nullptr;
    return avatar ? avatar->Get<CharInfo>() : nullptr;
}

// A player in a VIP slot gets no reaction, nor does anyone while the pet window shows. The emote
// picker must be loaded and closed.
static bool MayReactToTap() {
    if (WaitingRoom_ObserverChar::IsVipSlot(PlayerInfo::Inst()->m_UID)) return false;
    Ref<EmotionUI> picker = EmotionUI::Loaded();
    return !UIManager::Inst()->IsShowing(UITYPE::PetInfo) && picker && !picker->IsOpen();
}

void RaycastCheck::OnCreate() {
    EventHub::OnZoomPlay_Waitingroom.Add(this, &RaycastCheck::Cancel);
}

void RaycastCheck::OnFrame() {
    Ref<Waitingroom_State> state = Waitingroom_State::Inst();
    if (!state) return;
    auto fingers = UiInput::Fingers();
    // A pick that stayed open would keep the fixed stick dead.
    if (fingers.empty() || !TouchCtrl::EnableUI() || PlayerInfo::Inst()->IsObserver()) return EndPick();
    if (fingers[0].phase == TouchPhase::Began && !UiInput::IsOverUi()) Press(fingers[0].position);
    // The lift counts only while the pick is open, so a touch that Press found nothing for, or
    // that Cancel ended, does nothing here.
    if (!IsLifted(fingers[0]) || !state->m_isRayCast) return;
    Release(fingers[0].position);
    // Ends the pick even when Release refused to react, so the flag cannot outlast the touch.
    EndPick();
}

void RaycastCheck::Press(glm::vec2 touch) {
    // Drops what an earlier touch left, so at most one of the three targets is set afterwards.
    EndPick();
    Ref<SceneObject> touched = ObjectUnder(touch);
    if (!touched) return;
    if (touched->Tag() == "Player") m_avatar = AvatarOf(touched);
    if (touched->Tag() == "Pet") m_pet = touched;
    if (touched->Tag() == "Pet_Tag") m_petTag = touched->Parent();
    Waitingroom_State::Inst()->m_isRayCast = m_avatar || m_pet || m_petTag;
}

void RaycastCheck::Release(glm::vec2 touch) {
    if (!MayReactToTap()) return;
    UiInput::NoteTap(touch);  // a second one would choose an emote in the picker
    uint32_t self = PlayerInfo::Inst()->m_UID;
    if (Ref<PetAnimationController> pet = m_pet ? m_pet->GetInParents<PetAnimationController>() : nullptr)
        pet->TouchModel(self);
    if (Ref<CharNameTagPet> tag = m_petTag ? m_petTag->GetInParents<CharNameTagPet>() : nullptr) tag->Touch(self);
    // The ray is cast again at the lift: the finger must still be on the same avatar. Pets and
    // tags need only the press.
    if (!m_avatar || AvatarOf(ObjectUnder(touch)) != m_avatar) return;
    if (Ref<CharInfo> avatar = m_avatar->GetInParents<CharInfo>())
        UIManager::Inst()->OpenEmotionWindow(avatar->m_NickName, avatar->m_UID(), avatar->Figure());
}

void RaycastCheck::Cancel() {
    // Only an avatar's pick gives way to a zoom; one on a pet or its tag stays open until the
    // lift.
    if (m_avatar) EndPick();
}

void RaycastCheck::EndPick() {
    m_avatar = m_pet = m_petTag = nullptr;
    if (Waitingroom_State::Inst()) Waitingroom_State::Inst()->m_isRayCast = false;
}
