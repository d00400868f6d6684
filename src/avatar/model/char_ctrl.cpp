/*
 * Walks, turns and places an avatar, and hands its emotes and rides to the CharAni beside it.
 * SetMove and the two SetStop methods leave a direction, a target or a glide time behind; OnFrame
 * turns these into steps, and Walk keeps its steps inside the bounds that ResetWalkingZone
 * measures. A passenger skips all of that and copies its master's place until DualRide_Unload lets
 * go. CharInfo has to be on the object first, since OnCreate looks it up, while CharAni is added
 * here.
 */
#include "avatar/model/char_ctrl.h"

#include "app/scene_manager.h"
#include "assets/particle_effects.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_math.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_records.h"
#include "platform/device/culture.h"
#include "platform/physics/collider.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

REFLECT(CharCtrl, Component)

// No direction is the front, where the camera is.
static glm::quat Facing(glm::vec3 dir) {
    // Only the yaw is set, so a direction that points up or down doesn't tilt the avatar.
    return FromEuler({0, CustomFunction::LookAtAngles_Y(dir.x, dir.y, dir.z), 0});
}
static constexpr glm::vec3 TO_THE_FRONT{0};

void CharCtrl::OnCreate() {
    m_AniCtrl = Object().Add<CharAni>();
    charInfo = Object().Get<CharInfo>();
    m_MoveRot = Object().LocalRotation();
}

void CharCtrl::OnFrame() {
    // The early return leaves the walking flags and the glide as they are: they take effect again
    // once the master is gone.
    if (m_DualRideMasterTR) {
        Object().SetPosition(m_DualRideMasterTR->Position());
        Object().SetRotation(m_DualRideMasterTR->Rotation());
        return;
    }
    float seconds = Time::Delta();
    if (m_isMove) {
        Walk(seconds);
        Object().SetLocalRotation(m_MoveRot);
    } else if (m_isTagetMove) {
        WalkToTarget(seconds);
    }
    // The time left also scales the step, so the speed fades evenly to nothing. With 0.5 left and
    // a frame of 0.1 s, the avatar goes as far as 0.05 s of walking would take it, and in the next
    // frame, with 0.4 left, 0.04 s.
    if (m_isUseBlending && m_walkEndTime > 0) {
        Walk(seconds * m_walkEndTime);
        m_walkEndTime -= seconds;
    }
}

void CharCtrl::Walk(float seconds) {
    Object().SetPosition(GetCheckMoveArea(Object().Position() + m_Rot * seconds * m_speedRate));
}

void CharCtrl::WalkToTarget(float seconds) {
    constexpr float NEAR_ENOUGH = 0.05f;
    // Height is left out, or a target on another level could never be reached. The check below
    // also keeps the division by distance away from zero.
    glm::vec3 way = (m_TargetPos - Object().Position()) * glm::vec3(1, 0, 1);
    float distance = glm::length(way);
    if (distance < NEAR_ENOUGH) {
        m_isTagetMove = false;
        return StartWalk(false);
    }
    // A long frame must not step over the target, or the avatar would pace around it for ever.
    Object().SetPosition(Object().Position() + way / distance * std::min(seconds * m_speedRate, distance));
}

bool CharCtrl::IsInRareShow() const {
    return m_AniCtrl->isReadyRareAni || m_AniCtrl->isPlayRareAni;
}

// Ignored during the rare show and until the animator is ready. An avatar with a front-fixed
// accessory still walks along m_Rot but keeps its face to the front.
void CharCtrl::SetMove(glm::vec3 dir) {
    if (IsInRareShow() || !m_AniCtrl->AnimatorIsInitialized()) return;
    m_isTagetMove = false;
    m_Rot = -dir;
    m_MoveRot = Facing(charInfo->isFrontFixAcc ? TO_THE_FRONT : m_Rot);
    Object().SetLocalRotation(m_MoveRot);
    // Directions may come again and again while it walks; only the first of them starts the
    // walking motion.
    if (!std::exchange(m_isMove, true)) StartWalk(true);
    CancelSlowingDown();
}

void CharCtrl::SetStop() {
    if (m_isMove) StartWalk(false);
    m_isMove = false;
    // Must come before SlowingDown, which asks for the glide time by this flag.
    m_isUseBlending = charInfo->GetUseBlending();
    SlowingDown();
}

// The walking motion is left running here, since the avatar still has a way to go; WalkToTarget
// ends it on arrival. The height of pos is replaced by the avatar's own.
void CharCtrl::SetStop(glm::vec3 pos) {
    // Where its own player sees it after the glide.
    constexpr float GLIDE_STEP = 0.02f;
    pos.y = Object().Position().y;
    float glide = m_AniCtrl->GetWalkEndTime(m_isUseBlending);
    // Adds up the shrinking steps of the glide in OnFrame. A glide of 0.1 gives 0.1 + 0.08 + 0.06
    // + 0.04 + 0.02, about 0.3 times the step of one full frame.
    for (float left = glide; left > 0; left -= GLIDE_STEP) pos += left * m_Rot * Time::Delta() * m_speedRate;
    m_TargetPos = glide > 0 ? GetCheckMoveArea(pos) : pos;
    m_isMove = false;
    m_isTagetMove = true;
}

// Halts on the spot: both kinds of walking end and no glide follows.
void CharCtrl::CompulsionStop() {
    if (m_isMove || m_isTagetMove) StartWalk(false);
    m_isMove = m_isTagetMove = false;
    CancelSlowingDown();
}

void CharCtrl::SlowingDown() {
    m_walkEndTime = m_AniCtrl->GetWalkEndTime(m_isUseBlending);
}

void CharCtrl::StartWalk(bool isWalk) {
    m_AniCtrl->PlayAni(AniState::Walk, true, isWalk);
}

// Without a tagged zone and its box the old bounds stay. For a box 10 wide around x = 0, Min_X
// becomes -6.5 and Max_X 7.5.
void CharCtrl::ResetWalkingZone() {
    constexpr float MORE_TO_THE_RIGHT = 2.5f, MORE_TO_THE_LEFT = 1.5f;
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) return;
    Ref<SceneObject> zone = Scene::FindTagged("Walking Zone");
    Ref<BoxCollider> box = zone ? zone->Get<BoxCollider>() : nullptr;
    if (!box) return;  // the room tells its avatars when it has come
    glm::vec3 centre = zone->Position() + box->Center(), half = box->Size() / 2.f;
    Max_X = centre.x + half.x + MORE_TO_THE_RIGHT;
    Min_X = centre.x - half.x - MORE_TO_THE_LEFT;
    Max_Z = centre.z + half.z;
    Min_Z = centre.z - half.z;
    box->SetEnabled(false);  // it would catch the touches that are meant for avatars
}

// The bounds start at 0, so until ResetWalkingZone has found the zone this pulls x and z to 0. The
// height passes through unchanged.
glm::vec3 CharCtrl::GetCheckMoveArea(glm::vec3 pos) const {
    return {glm::clamp(pos.x, Min_X, Max_X), pos.y, glm::clamp(pos.z, Min_Z, Max_Z)};
}

void CharCtrl::CheckArea() {
    Object().SetPosition(GetCheckMoveArea(Object().Position()));
}

void CharCtrl::PlaceOnFloor(glm::vec3 pos, glm::vec3 dir) {
    Object().SetPosition({pos.x, Object().Position().y, pos.z});
    SetDir(dir);
}

void CharCtrl::SetPos(glm::vec3 pos, glm::vec3 dir, int64_t timeTick) {
    PlaceOnFloor(pos, dir);
    CheckFontFix();
}

void CharCtrl::MovePos(glm::vec3 pos, glm::vec3 dir, int64_t timeTick) {
    // Directions are seen from the camera's side, hence the minus: with dir (0, 0, 1) and half a
    // second gone by, z is 0.5 less than the server's. A tick of 0 takes pos as it is.
    PlaceOnFloor(timeTick ? pos - dir * TimeManager::GetCalculationSecond(timeTick) : pos, dir);
}

void CharCtrl::SetRotation(glm::vec3 vec) {
    m_Rot = -vec;
    m_MoveRot = Facing(vec);
    Object().SetLocalRotation(m_MoveRot);
}

// Turns the avatar but leaves m_Rot, the way it walks, alone; SetRotation changes both. m_MoveRot
// has to follow, because OnFrame writes it back to the object while the avatar walks.
void CharCtrl::SetDir(glm::vec3 dir) {
    m_MoveRot = Facing(dir);
    Object().SetLocalRotation(m_MoveRot);
}

void CharCtrl::CheckFontFix() {
    // This also sets m_Rot to zero, so the avatar has no heading until the next SetMove or
    // SetRotation.
    if (charInfo->isFrontFixAcc) SetRotation(TO_THE_FRONT);
}

void CharCtrl::SetEmotionEndDir(glm::vec3 dir) {
    saveDir = dir;
    m_AniCtrl->SetEmotionEndDir();
}

void CharCtrl::ResetDir() {
    // Zero means that no direction was saved, and there is nothing to look along. m_MoveRot isn't
    // touched, so Ahead() still gives the earlier facing.
    if (saveDir != glm::vec3(0)) Object().SetRotation(LookRotation(saveDir));
}

void CharCtrl::SetHeight(float height) {
    glm::vec3 pos = Object().Position();
    Object().SetPosition({pos.x, height, pos.z});
}

void CharCtrl::ResetCoupleHeight() {
    SetHeight(m_DefaultHeight + charInfo->ShoesHeight());
}

bool CharCtrl::IsEmotionAni() const {
    return m_AniCtrl->IsPlayEmotion;
}

void CharCtrl::SetEmotion_Single(int id, const std::string& nickName) {
    if (IsInRareShow()) return m_AniCtrl->UpdateActionItem();
    auto emote = EmotionManager::Inst()->GetEmotionInfo(id);
    if (!emote) return;
    SetAccReposition(emote->EmotionName);
    m_AniCtrl->PlayAni(id, emote->Type, nickName, 1);
}

void CharCtrl::SetEmotion_Single(int id, const std::string& nickName, glm::vec3 targetPos) {
    auto emote = EmotionManager::Inst()->GetEmotionInfo(id);
    if (IsInRareShow() || !emote) return;
    // The target is taken at the avatar's own height, so that it turns without leaning.
    Object().LookAt({targetPos.x, Object().LocalPosition().y, targetPos.z});
    m_AniCtrl->PlayAni(id, emote->Type, nickName, 0);
}

// Unlike a single emote, this one breaks off the rare show instead of giving way to it. The id is
// looked up first, so an unknown one leaves the show running.
void CharCtrl::SetEmotion_IEM(int id, const std::string& nickName, bool isSender) {
    auto emote = EmotionManager::Inst()->GetEmotionInfo(id);
    if (!emote) return;
    m_AniCtrl->StopRareAni();
    m_AniCtrl->PlayPairAni(id, emote->Type, nickName, isSender);
}

void CharCtrl::TakePlace(glm::vec3 pos) {
    m_AniCtrl->StopRareAni();
    Object().SetPosition({pos.x, m_DefaultHeight, pos.z});
    SetDir(TO_THE_FRONT);
}

void CharCtrl::SetEmotion_Group(int groupId, int posIndex, const SceneObject& target) {
    TakePlace(target.Position());
    m_AniCtrl->PlayAni(groupId, posIndex);
}

void CharCtrl::SetEmotion_Couple(int id, FIGURE target, bool isSender, glm::vec3 targetPos,
                                 const std::vector<uint32_t>& ids) {
    auto emote = EmotionManager::Inst()->GetEmotionInfo(id);
    if (!emote) return;
    TakePlace(targetPos);
    // Has to follow TakePlace, which puts the avatar at the default height and would undo the lift
    // by its shoes.
    if (emote->IsPremiumEmotion) ResetCoupleHeight();
    m_AniCtrl->PlayAni(id, target, isSender, ids);
}

void CharCtrl::SetVIPEmotion(std::vector<int> ids, Callback<void(uint32_t uid)> done) {
    m_AniCtrl->PlayVIPEmotionAniInfoPlay(std::move(ids), std::move(done));
}

void CharCtrl::EndVIPEmotion() {
    m_AniCtrl->EndVIPEmotionAniInfoPlay();
}

// An accessory's own emote begins with the accessory in its place, wherever the last one left it.
void CharCtrl::SetAccReposition(const std::string& emotionName) {
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) return;
    // The family is the name up to its first underscore, in lower case: "Wand_Spin" gives "wand".
    // A name without one counts whole.
    auto familyOf = [](const std::string& name) { return Culture::ToLower(name.substr(0, name.find('_'))); };
    for (const EquipInfo* item : charInfo->GetEquipAllSpecialItem())
        if (item->TableType == TABLE_TYPE::ACCESSORY &&
            CustomFunction::GetTableName(familyOf(item->AniFileNameSpecial)) == familyOf(emotionName))
            charInfo->GetCharRnd()->ResetPositionAcc(static_cast<const AccessoryInfo*>(item)->Type);
}

void CharCtrl::MultiRide_Master(CharAni& rider, const std::string& rideName, bool isKid, Ref<Char_WaitingRoom> room,
                                uint32_t slot) {
    ResetParticleDual(true);
    auto type = isKid ? DualRideAniType::MASTER_KID : DualRideAniType::MASTER;
    m_AniCtrl->SetDualRideAni_Master(rider, rideName, type, room, slot);
}

// From here on OnFrame keeps the passenger on the master. A ride that isn't a multi ride has one
// passenger place, slot 2, whatever slot was passed.
void CharCtrl::DualRide_Slave(SceneObject& master, const std::string& rideName, bool isKid, uint32_t slot) {
    ResetParticleDual(false);
    m_DualRideMasterTR = master;
    if (!PlayerInfo::IsMultiRideName(rideName))
        return m_AniCtrl->SetDualRideAni_Slave(rideName, isKid ? DualRideAniType::SLAVE_KID : DualRideAniType::SLAVE,
                                               2);
    // Slots 2 to 6 map to the values after SLOT1: slot 2 gives SLOT1 + 1 and slot 6 gives SLOT1 +
    // 5. Other slots get NONE.
    bool isSeat = slot >= 2 && slot <= 6;
    auto type = isSeat ? DualRideAniType(uint32_t(DualRideAniType::SLOT1) + slot - 1) : DualRideAniType::NONE;
    m_AniCtrl->SetDualRideAni_Slave(rideName, type, slot);
}

void CharCtrl::DualRide_Unload(uint32_t slot, bool isAllSlotsReset) {
    m_AniCtrl->UnloadDualRideAni(slot, isAllSlotsReset);
    // When only one slot is unloaded, the avatar goes on following its master.
    if (isAllSlotsReset) m_DualRideMasterTR = nullptr;
}

void CharCtrl::ResetParticleDual(bool isMaster) {
    for (auto particles : Object().GetAllInChildren<ParticleAnimationDualRide>()) particles->Reset(isMaster);
}
