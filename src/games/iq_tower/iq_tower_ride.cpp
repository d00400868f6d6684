/*
 * Carries the camera past two elevators that take turns. In each frame ElevatorMove brings the
 * camera nearer to the target in Ride, PassFloors works out which floors that touches, MeetHeaven
 * may cut a fall short, and HasArrived ends the loop or sends the camera back. Ride keeps the
 * state between frames, with floors counted from m_startHeight.
 */
#include "avatar/model/player_info.h"
#include "games/iq_tower/hud/iq_tower_ui.h"
#include "games/iq_tower/iq_tower_elevator.h"
#include "games/iq_tower/iq_tower_manager.h"
#include "platform/device/chance.h"
#include "platform/scene/motion.h"
#include "platform/scene/time.h"

// Who is helped falls first, and comes back to the floor that they left.
IQTowerManager::Ride IQTowerManager::PlanRide() {
    constexpr int DEEP = -8, HIGHEST_HELP = -4;
    int floors = PlayerInfo::Inst()->m_currntIQ - currentFloor;
    // From floor 12 to 9 makes -3, a big fail; losing a single floor is an ordinary one.
    isBigFail = floors < -1 && answerResult == EIQTowerResult::Fail;
    Ride ride;
    if (answerResult == EIQTowerResult::Resurrection) {
        ride.heavenFloor = HIGHEST_HELP - Chance::Cosmetic().Int(0, 2);
        // DEEP has to lie below heavenFloor, or the camera would stop before MeetHeaven begins.
        floors = DEEP;
    }
    ride.target = objHeight * float(floors) + m_startHeight;
    return ride;
}

Routine IQTowerManager::ElevatorMove() {
    constexpr float ACCELERATION = 8;
    Ride ride = PlanRide();
    if (isBigFail || ride.heavenFloor != 0) iqtowerUI->StartBlind();
    while (true) {
        // Starts at 0 in each frame, so SmoothDamp keeps no momentum. The ride gathers speed
        // through its limit instead, which grows by 8 a second: a maxSpeed of 10 is reached after
        // 1.25 seconds.
        float velocity = 0;
        ride.speed = MoveTowards(ride.speed, maxSpeed, ACCELERATION * Time::Delta());
        SetCameraHeight(SmoothDamp(CameraHeight(), ride.target, velocity, smoothSpeed, ride.speed, Time::Delta()));
        // Comes before MeetHeaven, which reads the nextFloor set here.
        PassFloors(ride);
        if (ride.heavenFloor != 0) MeetHeaven(ride);
        iqtowerUI->TurnClock(velocity);
        if (HasArrived(ride, velocity)) break;
        co_await NextFrame();
    }
    currentFloor = PlayerInfo::Inst()->m_currntIQ;
    iqtowerUI->PlaySound("IQ_Arrival", false, false, true);
    iqtowerUI->StopBlind();
}

// The elevator that the camera has left becomes the next floor, and there is a ring at each.
void IQTowerManager::PassFloors(Ride& ride) {
    float floors = (CameraHeight() - m_startHeight) / objHeight;
    bool isFalling = std::exchange(ride.passed, floors) > floors;
    // Rising to 0.1 gives 1, so elevator[1] is placed one objHeight up. At 1.05 it gives 2:
    // elevator[0], now left behind, jumps ahead, and the last floor turns from 0 to 1 and rings.
    int next = int(isFalling ? std::floor(floors) : std::ceil(floors));
    if (std::exchange(ride.nextFloor, next) != next) {
        IQTowerElevator& floor = *elevator[size_t(std::abs(next) % 2)];
        floor.SetPosition({0, objHeight * float(next), 0});
        floor.SetFloor(currentFloor + next);
    }
    int last = int(isFalling ? std::ceil(floors) : std::floor(floors));
    if (std::exchange(ride.lastFloor, last) != last) iqtowerUI->PlaySound("IQ_Arrival", false, false, true);
}

void IQTowerManager::MeetHeaven(Ride& ride) {
    constexpr float FADES_IN = 2, CAN_BE_SEEN = 0.3f, LAST_FALL = 1;
    if (ride.nextFloor <= ride.heavenFloor && !std::exchange(ride.isMet, true)) {
        iqtowerUI->ShowResurrection(true, FADES_IN);
        m_companions->RemoveNpc(OtherDoor());
    }
    if (iqtowerUI->HeavenAlpha() <= CAN_BE_SEEN || std::exchange(ride.isCaught, true)) return;
    // The fall goes on for 1 unit at most, and never below the old target.
    ride.target = std::max(ride.target, CameraHeight() - LAST_FALL);
    ride.isReturning = true;
}

// At the first frames it is as slow as at the end, so it must be near too.
bool IQTowerManager::HasArrived(Ride& ride, float velocity) {
    constexpr float STANDING = 0.005f, NEAR = 0.05f;
    if (std::abs(velocity) >= STANDING || std::abs(CameraHeight() - ride.target) > NEAR) return false;
    // Until help has caught the player, the camera waits at the bottom. After that the first
    // arrival turns it back to the start, and the second ends the ride.
    if (!std::exchange(ride.isReturning, false)) return ride.heavenFloor == 0 || ride.isCaught;
    ride.speed = 0;
    ride.target = m_startHeight;
    return false;
}
