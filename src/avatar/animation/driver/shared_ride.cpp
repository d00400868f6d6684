/*
 * Switches an avatar between riding alone, carrying others, sitting behind and getting off, by
 * having its animation controller built for the new role. Carry and Board set the role flags first
 * and then go through Build, which keeps the face prefix, the stored ride name and the controller
 * in step; Leave undoes all of this. While the avatar is master, m_passengers holds the animators
 * of those behind it by seat, and TellPassengers hands its walking on to them. A change to any
 * other role through SetRole empties that list.
 */
#include "avatar/animation/driver/shared_ride.h"

#include "avatar/animation/animation_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/animation/controllers/controller_builder.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "platform/device/text.h"
#include "room/users/char_waiting_room.h"

REFLECT(SharedRide, AnimationPart)

static std::string RideRoleName(DualRideAniType role, bool isMultiRide) {
    using enum DualRideAniType;
    // On a ride for six, a lone rider and a master both take slot 1, and a passenger without a
    // slot role of his own takes slot 2.
    struct Names {
        DualRideAniType role;
        const char *forTwo, *forSix;
    };
    static constexpr Names names[] = {{SOLO, "_solo_", "_slot1_"},
                                      {MASTER, "_master_", "_slot1_"},
                                      {SLAVE, "_slave_", "_slot2_"},
                                      {MASTER_KID, "_master_kid_", "_slot1_"},
                                      {SLAVE_KID, "_slave_kid_", "_slot2_"}};
    for (const Names& entry : names)
        if (entry.role == role) return isMultiRide ? entry.forSix : entry.forTwo;
    // SLOT1 gives "_slot1_". A role outside both the table and this range gives an empty string,
    // which leaves the bare ride name as prefix.
    return role >= SLOT1 && role <= SLOT6 ? fmt::format("_slot{}_", int(role) - int(SLOT1) + 1) : "";
}

// For example, "anitable_boat" with MASTER gives "boat_master_" on a ride for two and
// "boat_slot1_" on one for six.
std::string SharedRide::FacePrefix(const std::string& rideName, DualRideAniType role) {
    return Text::Replace(rideName, "anitable_", "") + RideRoleName(role, AnimationManager::IsMultiRide(rideName));
}

void SharedRide::RideAlone(const AnimationList& aniList, const std::string& rideName, DualRideAniType role) {
    CharAni& ani = Ani();
    ani.m_order = AnimationOrder::Acc_Ride;
    // The stored name is still that of the last Build here, so an unchanged ride keeps its
    // controller unless the figure has changed or a reload is due.
    if (Info().m_DualRideName == rideName && !ani.m_changedFigure && !ani.m_ReLoadAni)
        return Part<ControllerBuilder>().KeepController();
    // Emote requests look at this flag and wait or give up while it is set.
    ani.m_nowChangingAnimation = true;
    Part<ControllerBuilder>().SetItemList(aniList);
    Build(rideName, role);
}

void SharedRide::Carry(Ref<CharAni> passenger, const std::string& rideName, DualRideAniType role,
                       Ref<Char_WaitingRoom> room, uint32_t seat) {
    // Becoming master again leaves the other seats filled, so Carry can be called once for each
    // passenger.
    SetRole(true, false);
    // A ride for two names no seat.
    m_passengers[seat >= FirstSeat && seat <= LastSeat ? seat - FirstSeat : 0] = passenger;
    m_Char_WaitingRoom = room;
    Build(rideName, role);
    Part<BodyAnimator>().SetRideActive(true);
    if (OwnScale() != 1) SetHolderScale(1);
}

void SharedRide::Board(const std::string& rideName, DualRideAniType role) {
    SetRole(false, true);
    Build(rideName, role);
    Part<BodyAnimator>().SetRideActive(false);
    if (OwnScale() != 1) SetHolderScale(1);

    Ref<CharCtrl> ctrl = Object().Get<CharCtrl>();
    Ref<SceneObject> master = ctrl ? ctrl->GetDualRideMaster() : nullptr;
    // The tag follows the height of the master's ride; with no master found it stays where it is.
    if (Ref<CharRnd> mastersRnd = master ? master->GetInChildren<CharRnd>() : nullptr)
        Rnd().SetNameTag_DualRideHeight(true, mastersRnd->GetDualRideMasterHeight());
}

void SharedRide::FreeSeat(uint32_t seat) {
    // Other seat numbers are ignored here, whereas Carry puts them into the first place.
    if (seat >= FirstSeat && seat <= LastSeat) m_passengers[seat - FirstSeat] = nullptr;
}

// The walk has to be stopped before SetRole clears the flag that marks a passenger.
void SharedRide::Leave() {
    // A passenger's walk was the master's.
    if (Info().m_isDualRideSlave) Ani().PlayAni(AniState::Walk, true, false);
    Rnd().SetNameTag_DualRideHeight(false, 0);
    SetRole(false, false);
    Info().m_DualRideName.clear();
    Part<BodyAnimator>().SetRideActive(true);
    // An avatar with a ride of its own goes back to it alone; otherwise the controller is rebuilt
    // from the worn items and the faces lose their seat prefix.
    if (std::string ownRide = Info().Owner_DualRideAni(); !ownRide.empty()) {
        Build(ownRide, DualRideAniType::SOLO);
    } else {
        Part<FaceCues>().SetSeatPrefix("");
        Part<ControllerBuilder>().RebuildFromItems();
    }
    SetHolderScale(OwnScale());
}

void SharedRide::SetRole(bool isMaster, bool isPassenger) {
    Info().m_isDualRideMaster = isMaster;
    Info().m_isDualRideSlave = isPassenger;
    Ani().m_isDual = isMaster || isPassenger;
    if (isMaster) return;
    m_passengers = {};
    m_Char_WaitingRoom = nullptr;
}

void SharedRide::Build(const std::string& rideName, DualRideAniType role) {
    Part<FaceCues>().SetSeatPrefix(FacePrefix(rideName, role));
    Info().m_DualRideName = rideName;
    Part<ControllerBuilder>().BuildForRide(role);
}

void SharedRide::TellPassengers(bool isWalking) {
    if (!Info().m_isDualRideMaster) return;
    for (Ref<CharAni>& passenger : m_passengers) {
        Ref<CharInfo> rider = passenger ? passenger->Object().GetInParents<CharInfo>(true) : nullptr;
        // The place in the array gives the seat: index 0 is seat 2, index 4 is seat 6.
        uint32_t seat = FirstSeat + uint32_t(&passenger - m_passengers.data());
        if (rider && m_Char_WaitingRoom && m_Char_WaitingRoom->OnSeat(seat) != rider->m_UID()) {
            passenger = nullptr;  // the room knows that he has got off
            m_Char_WaitingRoom = nullptr;
            continue;
        }
        if (rider && rider->m_isDualRideSlave) passenger->PlayAni(AniState::Walk, true, isWalking);
    }
}

// Giants and dwarfs ride at the usual size.
float SharedRide::OwnScale() const {
    // BIG is asked first, so it wins if both apply.
    if (Info().IsEventAcc(EVENT_TYPE_ACC::BIG)) return 1.5f;
    return Info().IsEventAcc(EVENT_TYPE_ACC::SMALL) ? 0.5f : 1;
}

void SharedRide::SetHolderScale(float scale) {
    if (Ref<SceneObject> holder = Object().Parent()) holder->SetLocalScale(glm::vec3(scale));
}
