/*
 * Seats the player on shared rides and gets everybody off again, by sending requests and keeping
 * the player's own seat table in step with the messages that come back. A yes to an invitation
 * reserves a seat and sends the ride out; the ride and unload messages raise EventHub::DualRide
 * and then write or clear seats. The table holds only the ride that the player shares, so messages
 * about other pairs raise the event and leave it alone.
 */
#include "avatar/animation/animation_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_records.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "requests/rooms/net_component_emotion.h"
#include "room/emotes/emotion_manager.h"
#include "room/state/waitingroom_state.h"
#include "room/users/ride_seats.h"
#include "room/vip/waiting_room_observer_char.h"

namespace {

constexpr uint32_t OWNERS_SEAT = 1, FIRST_PASSENGERS_SEAT = 2, LAST_RIDE_SEAT = 6;

// Of the ride that the player shares. Its owner knows the passengers; a passenger the owner and himself.
uint32_t& OnSeat(uint32_t seat) {
    // Seats count from 1 and the array from 0: seat 2 is element 1. Seat 0 means none and must not
    // come here.
    return *SeatsOf(*PlayerInfo::Inst())[seat - 1];
}

// 0 when none of them holds this uid.
uint32_t SeatWith(uint32_t uid, uint32_t first = OWNERS_SEAT, uint32_t last = LAST_RIDE_SEAT) {
    // A free seat holds 0, so asking for uid 0 finds the first free one. A last below first gives
    // an empty range and so 0.
    for (uint32_t seat = first; seat <= last; ++seat)
        if (OnSeat(seat) == uid) return seat;
    return 0;
}

void FreeSeatsUpTo(uint32_t last) {
    for (uint32_t seat = OWNERS_SEAT; seat <= last; ++seat) OnSeat(seat) = 0;
}

bool IsPassengersSeat(uint32_t seat) {
    return seat >= FIRST_PASSENGERS_SEAT && seat <= LAST_RIDE_SEAT;
}

// A room that is still being built has no avatars to seat. It asks for all rides when it is done.
bool HearsOfRides() {
    // Without any room state the messages still count.
    return !Waitingroom_State::Inst() || Waitingroom_State::Inst()->m_isReqDualRideInfo;
}

}  // namespace

int EmotionManager::GetMultiRideUserCount(const AccessoryInfo* ride) {
    if (!ride) return 0;
    std::string table = Culture::ToLower(ride->AniFilename);
    FIGURE figure = PlayerInfo::Inst()->m_Figure;
    // The number stands in the rows of the ride's table for the player's own figure; rows with 0
    // are passed over and the first other value is taken.
    for (const auto& [slot, row] : AnimationManager::GetMultiAniListForTable(table, figure, DualRideAniType::SLOT1))
        if (row->Multi != 0) return row->Multi;
    return 0;
}

// ---- Getting on

void EmotionManager::SendDualRideSuggestion(uint32_t targetUID) {
    m_NetEmotion->SendDualRide_Suggestion(targetUID);
}

void EmotionManager::RecvDualRideSuggestion(uint32_t inviterUID) {
    EventHub::DualRideSuggestion(inviterUID);
}

void EmotionManager::SendDualRideAnswer(uint32_t inviterUID, bool isYes) {
    m_NetEmotion->SendDualRide_Answer(inviterUID, isYes);
}

void EmotionManager::RecvDualRideAnswer(uint32_t inviteeUID, bool isYes) {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    if (!room || !HearsOfRides()) return;
    if (!isYes) return UIManager::Inst()->Popup_Message(TextEnum::DualRide_Refuse);
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (WaitingRoom_ObserverChar::IsOpenCheck(player.m_UID) || WaitingRoom_ObserverChar::IsOpenCheck(inviteeUID))
        return;
    if (!room->InWaitingRoom_Player(player.m_UID) || !room->InWaitingRoom_Player(inviteeUID)) return;

    // On foot, the guest gets seat 2. On a shared ride there is no seat to give, unless it is a
    // multi ride, which looks for one below.
    uint32_t seat = player.m_isDualRide() ? 0 : FIRST_PASSENGERS_SEAT;
    if (player.m_isMultiRide()) {
        if (player.m_isMultiRideSlave() || SeatWith(inviteeUID) != 0) return;
        // The count includes the owner, so it is also the number of the last seat: a ride for 4
        // offers seats 2 to 4, and with 2 taken the guest gets 3. A count of 0 offers none.
        uint32_t last = std::min(uint32_t(GetMultiRideUserCount(player.GetMultiRideTable())), LAST_RIDE_SEAT);
        seat = SeatWith(0, FIRST_PASSENGERS_SEAT, last);
    }
    if (seat == 0) return;
    OnSeat(seat) = inviteeUID;  // at once, so that the next answer gets another
    m_NetEmotion->SendDualRide_Ride(player.m_UID, inviteeUID, int(seat));
}

void EmotionManager::RecvDualRide_Ride(uint32_t riderUID, uint32_t passengerUID, uint32_t seat) {
    if (!HearsOfRides()) return;
    EventHub::DualRide(riderUID, passengerUID, true, seat);
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (riderUID == player.m_UID && !player.m_isMultiRide()) {
        OnSeat(FIRST_PASSENGERS_SEAT) = passengerUID;
    } else if (riderUID == player.m_UID) {
        // The owner has usually written this passenger in already, when the yes came; the check
        // keeps him from taking a second seat.
        if (IsPassengersSeat(seat) && SeatWith(passengerUID) == 0) OnSeat(seat) = passengerUID;
    } else if (passengerUID == player.m_UID) {
        // A passenger needs both later: the owner's uid and his own seat number are what he sends
        // to get off.
        OnSeat(OWNERS_SEAT) = riderUID;
        if (IsPassengersSeat(seat)) OnSeat(seat) = passengerUID;
    }
}

// ---- For a newcomer

void EmotionManager::SendDualRideInfo() {
    m_NetEmotion->SendDualRideInfo();
}

void EmotionManager::RecvDualRideInfo() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Only the owner repeats the ride, seat by seat; passengers stay silent.
    if (!player.m_isDualRideMaster()) return;
    uint32_t last = player.m_isMultiRidePickUp() ? LAST_RIDE_SEAT : FIRST_PASSENGERS_SEAT;
    for (uint32_t seat = FIRST_PASSENGERS_SEAT; seat <= last; ++seat)
        if (uint32_t uid = OnSeat(seat); uid != 0 && uid != player.m_UID)
            m_NetEmotion->SendDualRide_Ride(player.m_UID, uid, int(seat));
}

// ---- Getting off

void EmotionManager::SendDualRide_Unload(uint32_t uid) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    uint32_t owner = OnSeat(OWNERS_SEAT);
    auto leave = [&](uint32_t seat) {
        if (seat != 0) m_NetEmotion->SendDualRide_Unload(owner, int(seat));
    };
    auto setDown = [&](uint32_t seat) {
        if (seat != 0 && OnSeat(seat) != 0) m_NetEmotion->SendDualRide_Unload2(OnSeat(seat), int(seat));
    };
    // Such a passenger can only give up his own seat, whatever uid was asked for: in seat 3 of
    // player 10's ride, he sends 10 and 3.
    if (owner != 0 && player.IsMasterMultiRide(owner)) return leave(SeatWith(player.m_UID));
    if (uid != 0) return uid == owner ? leave(OWNERS_SEAT) : setDown(SeatWith(uid));

    RideSeats seats = SeatsOf(*PlayerInfo::Inst());
    // With an owner known and seats 3 to 6 free, this is a ride for two, which is left under the
    // owner's seat number. Otherwise each taken passenger seat is set down.
    if (owner != 0 && AreFree(FromSeat(seats, FIRST_PASSENGERS_SEAT + 1))) return leave(OWNERS_SEAT);
    for (uint32_t seat = FIRST_PASSENGERS_SEAT; seat <= LAST_RIDE_SEAT; ++seat) setDown(seat);
}

Awaitable<bool> EmotionManager::LeaveRide() {
    SendDualRide_Unload(0);
    // Sending alone doesn't take the player off, so this waits for the state to change. Callers
    // must look at the result before going on.
    return Needed([] { return !PlayerInfo::Inst()->m_isDualRide(); });
}

void EmotionManager::RecvDualRide_Unload(uint32_t riderUID, uint32_t passengerUID, uint32_t seat) {
    if (!HearsOfRides()) return;
    EventHub::DualRide(riderUID, passengerUID, false, seat);
    const PlayerInfo& player = *PlayerInfo::Inst();
    // A ride for two ends with its passenger, so both seats are cleared; a multi ride loses only
    // the seat named. A passenger who leaves forgets the owner as well.
    if (riderUID == player.m_UID && !player.m_isMultiRide())
        FreeSeatsUpTo(FIRST_PASSENGERS_SEAT);
    else if (riderUID == player.m_UID && (seat == OWNERS_SEAT || IsPassengersSeat(seat)))
        OnSeat(seat) = 0;
    else if (passengerUID == player.m_UID)
        FreeSeatsUpTo(player.IsMasterMultiRide(OnSeat(OWNERS_SEAT)) ? LAST_RIDE_SEAT : FIRST_PASSENGERS_SEAT);
}

void EmotionManager::RecvDualRide_Unload2(uint32_t riderUID, uint32_t passengerUID, uint32_t seat) {
    if (!HearsOfRides()) return;
    PlayerInfo& player = *PlayerInfo::Inst();
    EventHub::DualRide(riderUID, passengerUID, false, seat);
    if (riderUID == player.m_UID) {
        // By the passenger, not by the kind of ride: that may have been taken off meanwhile.
        RideSeats seats = SeatsOf(player);
        FreeSeatsOf(passengerUID, FromSeat(seats, FIRST_PASSENGERS_SEAT));
        if (!player.m_isMultiRide()) FreeSeatsUpTo(FIRST_PASSENGERS_SEAT);
    }
    // All six seats, so that it doesn't matter which kind of ride it was.
    if (passengerUID == player.m_UID) FreeSeatsUpTo(LAST_RIDE_SEAT);
}
