#pragma once
#include "avatar/animation/animation_types.h"
#include "avatar/animation/driver/animation_part.h"

class Char_WaitingRoom;

// The avatar's role on a ride for two or six, and, on the master, who sits behind. The room decides on the seats, and
// the renderer puts the bodies there.
class SharedRide : public AnimationPart {
    COMPONENT(SharedRide)
public:
    void RideAlone(const AnimationList& aniList, const std::string& rideName, DualRideAniType role);
    void Carry(Ref<CharAni> passenger, const std::string& rideName, DualRideAniType role, Ref<Char_WaitingRoom> room,
               uint32_t seat);
    void Board(const std::string& rideName, DualRideAniType role);
    void FreeSeat(uint32_t seat);
    void Leave();

    void TellPassengers(bool isWalking);

    // What the names of a role's face lists begin with.
    static std::string FacePrefix(const std::string& rideName, DualRideAniType role);

private:
    static constexpr uint32_t FirstSeat = 2, LastSeat = 6;

    void SetRole(bool isMaster, bool isPassenger);
    void Build(const std::string& rideName, DualRideAniType role);
    float OwnScale() const;
    void SetHolderScale(float scale);

    std::array<Ref<CharAni>, LastSeat - FirstSeat + 1> m_passengers;
    Ref<Char_WaitingRoom> m_Char_WaitingRoom;
};
