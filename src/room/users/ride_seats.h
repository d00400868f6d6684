#pragma once
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"

// The six seats of a shared ride as a list, the owner's first: as the local player knows them, and as an avatar does.
using RideSeats = std::array<uint32_t*, 6>;

inline RideSeats SeatsOf(PlayerInfo& player) {
    return {&player.m_DualRideMasterUID, &player.m_DualRideSlaveUID, &player.m_multiRide3rdUID,
            &player.m_multiRide4rdUID,   &player.m_multiRide5rdUID,  &player.m_multiRide6rdUID};
}

inline RideSeats SeatsOf(CharRnd& avatar) {
    return {&avatar.DualrideMasterUID, &avatar.DualrideSlaveUID, &avatar.Multiride3rdUID,
            &avatar.Multiride4rdUID,   &avatar.Multiride5rdUID,  &avatar.Multiride6rdUID};
}

// Seats are counted from 1.
inline std::span<uint32_t* const> FromSeat(const RideSeats& seats, uint32_t first) {
    return std::span(seats).subspan(first - 1);
}

inline void FreeSeatsOf(uint32_t uid, std::span<uint32_t* const> seats) {
    for (uint32_t* seat : seats)
        if (*seat == uid) *seat = 0;
}

inline bool AreFree(std::span<uint32_t* const> seats) {
    return std::ranges::none_of(seats, [](const uint32_t* seat) { return *seat != 0; });
}
