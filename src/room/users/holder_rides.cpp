/*
 * Keeps, in each avatar's holder, the record of who sits where on a shared ride, and passes
 * getting on and off to m_Ctrl. In an owner's holder the passengers' UIDs fill the passenger
 * seats; in a passenger's holder the master's UID stands in OWNER_SEAT. Seats count from 1, so
 * seat n is m_seats[n - 1].
 */
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "platform/scene/scene_object.h"
#include "room/state/waitingroom_state.h"
#include "room/users/char_waiting_room.h"
#include "room/users/ride_seats.h"

static bool IsPassengerSeat(uint32_t seat) {
    return seat >= Char_WaitingRoom::FIRST_PASSENGER_SEAT && seat <= Char_WaitingRoom::LAST_SEAT;
}

void Char_WaitingRoom::DualRide_Master(CharAni& rider, uint32_t riderUID, const std::string& rideName, bool isKid) {
    MultiRide_Master(rider, riderUID, rideName, isKid, 0);
}

void Char_WaitingRoom::MultiRide_Master(CharAni& rider, uint32_t riderUID, const std::string& rideName, bool isKid,
                                        uint32_t seat) {
    if (OnSeat(FIRST_PASSENGER_SEAT) == riderUID) return;
    // A pair's call brings seat 0, which is recorded at FIRST_PASSENGER_SEAT, while m_Ctrl still
    // receives the 0.
    m_seats[(IsPassengerSeat(seat) ? seat : FIRST_PASSENGER_SEAT) - 1] = riderUID;
    m_Ctrl->MultiRide_Master(rider, rideName, isKid, this, seat);
}

void Char_WaitingRoom::DualRide_Slave(SceneObject& master, uint32_t masterUID, const std::string& rideName, bool isKid,
                                      uint32_t seat) {
    if (OnSeat(OWNER_SEAT) == masterUID) return;
    m_seats[OWNER_SEAT - 1] = masterUID;
    m_Ctrl->DualRide_Slave(master, rideName, isKid, seat);
}

void Char_WaitingRoom::DualRide_Unload(uint32_t seat, bool isAllSeats) {
    // OWNER_SEAT is filled in a passenger's holder, so the spot is noted for one who gets off.
    // This has to come before the seats are cleared.
    if (OnSeat(OWNER_SEAT) != 0 && m_Obj) m_gotOffAt = m_Obj->Position();
    if (isAllSeats || !IsPassengerSeat(seat))
        m_seats = {};
    else
        m_seats[seat - 1] = 0;
    if (!m_Ctrl) return;
    m_Ctrl->StartWalk(false);
    m_Ctrl->DualRide_Unload(seat, isAllSeats);
}

// The local player's record of their ride, when somebody has left the room.
void Char_WaitingRoom::FreePlayersSeats(uint32_t uid) {
    PlayerInfo& player = *PlayerInfo::Inst();
    RideSeats seats = SeatsOf(player);
    if (uid != player.m_DualRideMasterUID) return FreeSeatsOf(uid, seats);
    // The ride is gone. A seat kept on it would stand in the way of getting off the next one.
    for (uint32_t rider : {uid, player.m_UID}) FreeSeatsOf(rider, seats);
}

void Char_WaitingRoom::ForgetRider(uint32_t uid) {
    if (!m_Rnd || uid == 0) return;
    for (uint32_t seat = OWNER_SEAT; seat <= LAST_SEAT; ++seat) {
        if (OnSeat(seat) != uid) continue;
        // Counted before the seat is emptied: with six seats, {0, 7, 0, 0, 0, 0} has five zeros,
        // so when 7 leaves the whole ride is unloaded.
        bool isLastRider = std::ranges::count(m_seats, 0) == LAST_SEAT - 1;
        DualRide_Unload(seat, seat == OWNER_SEAT || isLastRider);
    }
    FreeSeatsOf(uid, SeatsOf(*m_Rnd));
}

// A passenger's body hangs on the ride, and must neither go with it nor stay on it.
Routine Char_WaitingRoom::Dismount() {
    std::vector<uint32_t> passengers;
    if (m_Info->m_isDualRideMaster)
        passengers.assign(m_seats.begin() + 1, m_seats.end());
    else if (m_Info->m_isDualRideSlave)
        passengers = {m_UID};
    // The UIDs were copied first, because m_seats may change while this routine waits between
    // frames.
    for (uint32_t uid : passengers) {
        Ref<SceneObject> avatar = uid == m_UID ? m_Obj : Waitingroom_State::Inst()->m_UserObj.get(uid);
        if (!avatar) continue;
        avatar->Get<CharInfo>()->GetCharRnd()->LinkOnSlaveObject("", nullptr);
        co_await EndOfFrame();
    }
}
