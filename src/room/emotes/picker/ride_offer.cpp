/*
 * Works out which ride button the picker offers for another user. Only the owner of a ride gets an
 * offer, and a ride with many seats is judged by its seats, one for two by its single passenger.
 * Nothing is stored, so the answer can differ from one call to the next.
 */
#include "room/emotes/picker/ride_offer.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "room/emotes/emotion_manager.h"
#include "room/users/char_waiting_room.h"
#include "room/users/user_info_room.h"

static bool IsFreeToRide(uint32_t uid) {
    Ref<Char_WaitingRoom> holder = UserInfo_Room::Inst() ? UserInfo_Room::Inst()->GetWaitingRoom(uid) : nullptr;
    if (!holder) return false;
    for (uint32_t seat = Char_WaitingRoom::OWNER_SEAT; seat <= Char_WaitingRoom::LAST_SEAT; ++seat)
        if (holder->OnSeat(seat) == uid) return false;
    // Being on any seat already rules the user out above. A holder that has no m_Info yet counts
    // as free.
    return !holder->m_Info || !(holder->m_Info->m_isDualRideMaster || holder->m_Info->m_isDualRideSlave);
}

static RideOffer OfferOfManySeats(const PlayerInfo& player, uint32_t uid) {
    std::array<uint32_t, 6> seats = player.GetMultiRideUserUID();
    size_t count = std::min(size_t(EmotionManager::GetMultiRideUserCount(player.GetMultiRideTable())), seats.size());
    if (count < 2 || player.m_isMultiRideSlaveEquip()) return RideOffer::None;
    // Comes before the search for an empty seat, so a passenger can be set down from a full ride
    // too.
    if (std::ranges::count(seats, uid)) return RideOffer::Land;
    // Seat 0 is left out and a zero marks an empty seat: with a count of 4, seats 1 to 3 are
    // searched. The early return for counts below 2 keeps count - 1 at 1 or more.
    bool hasRoom = std::ranges::count(std::span(seats).subspan(1, count - 1), 0u) > 0;
    return hasRoom && IsFreeToRide(uid) ? RideOffer::Ride : RideOffer::None;
}

RideOffer RideOfferFor(uint32_t uid) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (!player.m_isDualRideMaster() || uid == player.m_UID || SceneManager::IsIngameQuiz()) return RideOffer::None;
    if (player.m_isMultiRide()) return OfferOfManySeats(player, uid);
    if (player.IsMasterMultiRide(player.m_DualRideMasterUID)) return RideOffer::None;
    if (player.m_DualRideSlaveUID == 0) return RideOffer::Ride;
    return player.m_DualRideSlaveUID == uid ? RideOffer::Land : RideOffer::None;
}
