/*
 * Puts passengers on a shared ride and takes them off again. Mount records the seat in the
 * avatars' bodies, then SeatPair or SeatMany tells the holders and starts TakeSeats, which hides
 * the riders, waits over several frames for their motions and hangs the bodies on the ride's
 * bones. Unmount clears the same records and starts WaitOnFoot, which waits in the same way before
 * it unlinks the body. Because both routines outlast their callers, they check again after the
 * wait whether the avatars still exist.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_ui.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/scene/scene_object.h"
#include "room/users/char_waiting_room.h"
#include "room/users/ride_seats.h"
#include "room/users/user_info_room.h"

namespace {

using Holder = Char_WaitingRoom;

// One person aboard, as TakeSeats needs them. The Refs can become empty while it waits, so they
// are tested again before use.
struct Rider {
    Ref<CharAni> ani;
    Ref<CharRnd> body;
    std::string link;  // the bone of the ride that carries the body; empty for none
};

AccessoryInfo* RideOf(const UserInfo& user) {
    return ItemManager::Item()->GetAccItem(user.m_DualRideID());
}

bool IsForMany(const AccessoryInfo* ride) {
    return ride && PlayerInfo::IsMultiRideName(ride->FileName);
}

// Each body type has a variant of the ride, whose text says where such a body sits: "yes", or a list of bones.
std::string LinkOf(const AccessoryInfo& ride, const AccessoryInfo* variant, int part) {
    if (!variant) return "";
    // Three or more parts make the text a list with one bone per part. With "a|b|c" on the ride
    // and "x|y|z" on the variant, part 1 gives "y" and part 3 gives no link. Anything shorter
    // falls through to the "yes" test.
    if (Text::Split(ride.OnLink, '|').size() > 2) {
        std::vector<std::string> bones = Text::Split(variant->OnLink, '|');
        return size_t(part) < bones.size() ? bones[size_t(part)] : "";
    }
    auto isYes = [](const AccessoryInfo& item) { return Culture::ToLower(item.OnLink) == "yes"; };
    return isYes(ride) && isYes(*variant) ? variant->OnLink.str() : "";
}

const AccessoryInfo* VariantFor(const AccessoryInfo& ride, FIGURE figure) {
    for (const AccessoryInfo* variant : ItemManager::Item()->GetSameAccItem(ride.ID))
        if (variant->Figure == figure) return variant;
    // A ride for every figure serves as its own variant. Otherwise the null makes LinkOf return an
    // empty link, and TakeSeats leaves that body unlinked.
    return ride.Figure == FIGURE::COMMON ? &ride : nullptr;
}

bool IsSettled(Ref<CharAni> ani) {
    // An avatar that is gone counts as settled, or those waiting for it would wait forever.
    return !ani || (!ani->DualRideAniLoading && !ani->m_nowChangingAnimation);
}

void ShowRider(Ref<CharAni> ani, bool isShown) {
    if (ani) CustomFunction::ChangeLayer(ani->Object(), isShown ? "Default" : "HIDEMASK");
}

// Nobody is seen until all have their motions. The owner comes first; a pair is nothing without its passenger.
Routine TakeSeats(std::vector<Rider> riders, bool isPair) {
    // The list is held by value, since the callers return at the first wait and their own lists go
    // with them.
    for (const Rider& rider : riders) {
        if (isPair && rider.ani->IsPlayEmotion) rider.ani->ForceEndemotion();
        ShowRider(rider.ani, false);
    }
    // For a pair the loss of either one ends the wait; for many only the loss of the owner does.
    // It is evaluated afresh at every use.
    auto isOff = [&] { return !riders.front().ani || (isPair && !riders.back().ani); };
    while (!isOff() && !std::ranges::all_of(riders, IsSettled, &Rider::ani)) co_await NextFrame();

    for (const Rider& rider : riders) {
        // If the ride is off, no motion is started, but the riders still have to be made visible
        // again.
        if (rider.ani && !isOff()) rider.ani->PlayAni(AniState::IdleStart, true, true);
        ShowRider(rider.ani, true);
    }
    Ref<SceneObject> ride = isOff() ? nullptr : riders.front().body->m_Ride();
    if (!ride) co_return;
    for (const Rider& rider : riders) {
        // A passenger may have got off meanwhile.
        if (!rider.body || rider.link.empty() || !rider.ani->m_isDual) continue;
        // The owner is linked without a ride object, the passengers with the owner's. Comparing
        // addresses works because the loop refers to the list's own elements.
        rider.body->LinkOnSlaveObject(rider.link, &rider == &riders.front() ? nullptr : ride);
    }
}

bool IsKid(Holder& holder) {
    return CustomFunction::IsKid(holder.m_User->Figure());
}

void SeatPair(Holder& owner, Holder& passenger, const AccessoryInfo& ride) {
    std::string name = owner.m_User->m_DualRideName();
    // The flag marks a kid riding with somebody who isn't one. Two kids both get false, as do two
    // adults.
    owner.DualRide_Master(*passenger.m_Ani, passenger.m_UID, name, IsKid(owner) && !IsKid(passenger));
    passenger.DualRide_Slave(*owner.m_Obj, owner.m_UID, name, IsKid(passenger) && !IsKid(owner), 0);

    int ownersPart = 0, passengersPart = 0;
    FIGURE figure = passenger.m_User->Figure();
    CustomFunction::GetOnlinkIndex(owner.m_User->Figure(), figure, ownersPart, passengersPart);
    // The owner has to stand first, because TakeSeats reads the ride from the front of the list.
    TakeSeats({{owner.m_Ani, owner.m_Rnd, LinkOf(ride, &ride, ownersPart)},
               {passenger.m_Ani, passenger.m_Rnd, LinkOf(ride, VariantFor(ride, figure), passengersPart)}},
              true);
}

// `seated` are the passengers by their seats.
void SeatMany(Holder& owner, Holder& newcomer, uint32_t seat, const AccessoryInfo& ride,
              const std::map<uint32_t, Ref<Holder>>& seated) {
    std::string name = owner.m_User->m_DualRideName();
    // One kid among the passengers is enough to turn the owner's flag off.
    bool hasKidAboard = std::ranges::any_of(seated, [](const auto& entry) { return IsKid(*entry.second); });
    owner.MultiRide_Master(*newcomer.m_Ani, newcomer.m_UID, name, IsKid(owner) && !hasKidAboard, seat);

    std::vector<Rider> riders = {{owner.m_Ani, owner.m_Rnd, LinkOf(ride, &ride, 0)}};
    for (const auto& [own, passenger] : seated) {
        passenger->DualRide_Slave(*owner.m_Obj, owner.m_UID, name, IsKid(*passenger) && !IsKid(owner), own);
        const AccessoryInfo* variant = VariantFor(ride, passenger->m_User->Figure());
        // Bones are counted from 0 and seats from 1, so seat 3 takes part 2. The owner has part 0.
        riders.push_back({passenger->m_Ani, passenger->m_Rnd, LinkOf(ride, variant, int(own) - 1)});
    }
    TakeSeats(riders, false);
}

}  // namespace

void UserInfo_Room::DualRide(uint32_t masterUID, uint32_t slaveUID, bool isRide, uint32_t seat) {
    if (isRide)
        Mount(masterUID, slaveUID, seat, false);
    else
        Unmount(masterUID, slaveUID);
}

void UserInfo_Room::ReEquipDualRide(uint32_t masterUID, uint32_t slaveUID, uint32_t seat) {
    Mount(masterUID, slaveUID, seat, true);
}

void UserInfo_Room::Mount(uint32_t masterUID, uint32_t slaveUID, uint32_t seat, bool isAgain) {
    if (masterUID == slaveUID || !IsCharacterLoaded(masterUID) || !IsCharacterLoaded(slaveUID)) return;
    Holder &owner = *GetWaitingRoom(masterUID), &passenger = *GetWaitingRoom(slaveUID);
    const AccessoryInfo* ride = RideOf(*owner.m_User);
    if (!ride) return;
    if (!IsForMany(ride)) seat = Holder::FIRST_PASSENGER_SEAT;
    if (seat < Holder::FIRST_PASSENGER_SEAT || seat > Holder::LAST_SEAT) return;
    // A repeated notice changes nothing once both holders agree on it. ReEquipDualRide gets past
    // this to seat the same two again.
    if (!isAgain && owner.OnSeat(seat) == slaveUID && passenger.OnSeat(Holder::OWNER_SEAT) == masterUID) return;

    RideSeats seats = SeatsOf(*owner.m_Rnd);
    // The list points into the owner's body, so this writes there directly. A passenger who
    // changes seats must lose the old one first, or they would sit on two.
    FreeSeatsOf(slaveUID, seats);
    *seats[seat - 1] = slaveUID;
    // In a passenger's own body this field holds the master's UID; Unmount clears it there.
    passenger.m_Rnd->DualrideSlaveUID = masterUID;
    if (!IsForMany(ride)) return SeatPair(owner, passenger, *ride);

    std::map<uint32_t, Ref<Holder>> seated;
    // Read back from the seats, the list includes the newcomer and is in seat order. Seats whose
    // user has no loaded avatar are left out.
    for (uint32_t each = Holder::FIRST_PASSENGER_SEAT; each <= Holder::LAST_SEAT; ++each)
        if (IsCharacterLoaded(*seats[each - 1])) seated[each] = GetWaitingRoom(*seats[each - 1]);
    SeatMany(owner, passenger, seat, *ride, seated);
}

void UserInfo_Room::Unmount(uint32_t masterUID, uint32_t slaveUID) {
    uint32_t passengersSeat = Holder::FIRST_PASSENGER_SEAT;
    if (IsCharacterLoaded(masterUID)) {
        Holder& owner = *GetWaitingRoom(masterUID);
        RideSeats all = SeatsOf(*owner.m_Rnd);
        // This is a view into the list above, which therefore needs a name and has to live as
        // long.
        auto seats = FromSeat(all, Holder::FIRST_PASSENGER_SEAT);
        // The owner may have taken the ride off already; then the seats tell what kind it was.
        if (IsForMany(RideOf(*owner.m_User)) || !AreFree(seats.subspan(1))) {
            auto taken = std::ranges::find_if(seats, [slaveUID](uint32_t* seat) { return *seat == slaveUID; });
            // The index counts from the first passenger seat: found at index 2, the passenger sits
            // two seats after it.
            passengersSeat = taken == seats.end() ? 0 : passengersSeat + uint32_t(taken - seats.begin());
            FreeSeatsOf(slaveUID, seats);
            // Tested after the seat was freed, so the last passenger to leave takes the whole ride
            // down.
            owner.DualRide_Unload(passengersSeat, AreFree(seats));
        } else {
            *seats.front() = 0;
            owner.DualRide_Unload(Holder::OWNER_SEAT, true);
        }
        WaitOnFoot(owner.m_Ctrl, owner.m_Player);
    }
    if (!IsCharacterLoaded(slaveUID)) return;
    Holder& passenger = *GetWaitingRoom(slaveUID);
    RideSeats seats = SeatsOf(*passenger.m_Rnd);
    for (uint32_t* seat : FromSeat(seats, Holder::FIRST_PASSENGER_SEAT)) *seat = 0;
    passenger.DualRide_Unload(passengersSeat, true);
    WaitOnFoot(passenger.m_Ctrl, passenger.m_Player);
}

Routine UserInfo_Room::WaitOnFoot(Ref<CharCtrl> avatar, bool isPlayer) {
    Ref<CharAni> ani = avatar->m_AniCtrl;
    // The entry keeps IsLoadingDualAni true until the motion has settled.
    m_loadingDualAni.push_back(ani);
    ShowRider(ani, false);
    co_await Until([ani] { return IsSettled(ani); });
    // Done before the check for a lost avatar; otherwise its entry would stay and loading would
    // seem to go on without end.
    std::erase_if(m_loadingDualAni, [ani](Ref<CharAni> other) { return !other || other == ani; });
    if (!ani) co_return;
    avatar->Object().Get<CharRnd>()->LinkOnSlaveObject("", nullptr);
    // Only the local player can be walking already at this point; everybody else starts from
    // standing.
    ani->PlayAni(isPlayer && avatar->IsMoving() ? AniState::Walk : AniState::IdleStart, false, true);
    ShowRider(ani, true);
}

bool UserInfo_Room::IsLoadingDualAni() const {
    return !m_loadingDualAni.empty();
}
