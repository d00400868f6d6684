#pragma once
#include "platform/scene/component.h"

struct ABInfo;
struct GameRoomOption;

// The screen in front of which two players of the ladder are brought together. NetComponent_Ladder tells it how far
// they have come; the limits of its waits, the readiness and the start are its own business.
class MatchingScreen : public Component {
public:
    virtual void CancelRankingMatch() = 0;

    // The master's way
    virtual void CreateRoom() = 0;
    virtual void ChangeRoomOption(const GameRoomOption& option) = 0;
    virtual void WaitForAnotherPlayer() = 0;
    virtual void EnterAnotherPlayer(std::shared_ptr<ABInfo> song) = 0;

    // The guest's
    virtual void WaitForInvite() = 0;
    virtual void StopWaitForInvite() = 0;
    virtual void SetWaitForChannelShiftText() = 0;
    virtual void EnterMatchingRoom(std::shared_ptr<ABInfo> song) = 0;
};
