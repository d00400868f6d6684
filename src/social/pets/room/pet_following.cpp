/*
 * Steers a pet in a room through three states, one step a frame. Find measures the gap to the
 * owner's side and picks a walk or a stand, Move walks to the place that Find has fixed, and Stop
 * holds a clip while turning as the owner does; the last two lead back to Find. They share
 * targetPos, and m_fDelay, which OnFrame counts down. StandBesideOwner comes before all this and
 * places the pet for the first time.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/layers.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/small_item_records.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "room/state/waitingroom_state.h"
#include "social/pets/pet_system.h"
#include "social/pets/room/pet_animation_controller.h"

// How a pet follows its owner through a waiting room. It walks to where it ought to stand for as long as one clip
// lasts, and then looks again.

static constexpr float TO_THE_LEFT = 0.5f, ARRIVED = 0.1f, LEFT_BEHIND = 0.5f;

void PetAnimationController::Follow() {
    if (!MayFollow()) {
        state = PET_STATE::STOP;
        return;
    }
    // After the owner's rare clip the pet looks for its place at once, and the state that Find
    // chooses is carried out in the same frame.
    if (std::exchange(isRarePlay, false)) Find();
    switch (state) {
        case PET_STATE::MOVE:
            return Move();
        case PET_STATE::FIND:
            return Find();
        case PET_STATE::STOP:
            return Stop();
    }
}

bool PetAnimationController::MayFollow() {
    if (!m_charRndMgr) return false;
    if (!m_charAni) m_charAni = m_charRndMgr->Object().Get<CharAni>();
    if (!m_charAni) return false;
    if (m_charAni->isPlayRareAni || m_charAni->isReadyRareAni) {
        isRarePlay = true;
        return false;
    }
    return m_isFirstUpdate && !PetSystem::IsOpenPetSystem();
}

// As long as its owner is still hidden, so is the pet.
void PetAnimationController::StandBesideOwner() {
    constexpr glm::vec3 BESIDE{-0.4f, 0, 0};
    if (_parentObject->Layer() == Layers::Index(GameLayers::HIDDEN) || m_userUID == 0) return;
    Object().SetLayerDeep(Layers::Index("Default"));
    Object().SetRotation(_parentObject->Rotation());
    // Tried every frame until the owner is found. Clearing _parentObject then ends the placing,
    // which would otherwise keep pulling the pet back.
    if (FindOwner()) {
        Object().SetPosition(targetPos);
        _parentObject = nullptr;
    } else {
        Object().SetPosition(_parentObject->ToWorld(BESIDE));
        Idle();
    }
}

// And the place at its left.
bool PetAnimationController::FindOwner() {
    Ref<CharInfo> owner = Waitingroom_State::Inst() ? Waitingroom_State::Inst()->GetCharInfo(m_userUID) : nullptr;
    m_hasTarget = owner && m_table && owner->GetAcc().contains(ACCESSORY_TYPE::PET);
    if (!m_hasTarget) return false;
    m_fMoveSpeedFSB = m_table->pet_speed;
    glm::vec3 lift = m_table->Pos();
    // The row's x is left out. An owner at (2, 0, 3) facing so that right is (1, 0, 0), with a
    // lift of (0, 0.1, 0), gives (1.5, 0.1, 3).
    targetPos = owner->Object().Position() - TO_THE_LEFT * owner->Object().Right() + glm::vec3(0, lift.y, lift.z);
    return true;
}

void PetAnimationController::Idle() {
    state = PET_STATE::STOP;
    PetPlay(PetAnimation::STAND);
}

void PetAnimationController::Find() {
    if (!FindOwner()) return Idle();
    if (glm::distance(Object().Position(), targetPos) > ARRIVED) {
        state = PET_STATE::MOVE;
        return PetPlay(PetAnimation::WALK);
    }
    state = PET_STATE::STOP;
    std::vector<std::string> stands = m_animator ? m_animator->ParameterNames() : std::vector<std::string>();
    std::erase_if(stands, [](const std::string& name) { return name.find("Stand") == name.npos; });
    // With Stand1 and Stand2, the one just played is dropped so that the other follows. A single
    // stand is kept, and only its time is renewed.
    if (stands.size() > 1) std::erase(stands, m_lastTrigger);
    if (stands.empty()) return;
    const std::string& clip = stands[size_t(Chance::Cosmetic().Int(0, int(stands.size())))];
    if (float length = GetAnimationPlayTime(clip)) m_fDelay = length;
    PetPlay(clip);
}

void PetAnimationController::TurnTo(glm::quat rotation) {
    constexpr float TURNS_A_SECOND = 2;
    // A frame of 0.02 s turns 4% of what is left; the cap keeps a frame longer than half a second
    // from turning too far.
    float part = std::min(1.f, TURNS_A_SECOND * Time::Delta());
    Object().SetRotation(glm::slerp(Object().Rotation(), rotation, part));
}

void PetAnimationController::Move() {
    if (m_hasTarget) {
        constexpr float NOTHING = 1e-5f;
        glm::vec3 way = targetPos - Object().Position();
        float left = glm::length(way), step = m_fMoveSpeedFSB * Time::Delta();
        // At speed 0.7 a frame of 0.02 s covers 0.014. A shorter remainder ends exactly on the
        // target, which also avoids dividing by 0.
        Object().SetPosition(left <= step ? targetPos : Object().Position() + way * (step / left));
        left = std::max(0.f, left - step);
        if (left > NOTHING) TurnTo(LookRotation(way));
        if (m_fDelay > 0 && left >= ARRIVED) return;
    }
    state = PET_STATE::FIND;
    m_hasTarget = false;
    m_fDelay = 0;
}

void PetAnimationController::Stop() {
    if (FindOwner()) {
        TurnTo(Waitingroom_State::Inst()->GetCharInfo(m_userUID)->Object().Rotation());
        // If the owner moves 0.3 away, the clip is finished first; at 0.6 the pet breaks it off
        // and follows.
        if (m_fDelay > 0 && glm::distance(Object().Position(), targetPos) <= LEFT_BEHIND) return;
    }
    state = PET_STATE::FIND;
}
