#pragma once
#include "net/request/event_component.h"

struct DailyChallengeInfo;

// What the client asks about the daily challenge, and the server's word that its time is over.
class NetScenario_DailyChallenge : public EventComponent {
public:
    NetScenario_DailyChallenge();

    Reply ReqChallengeInfo(int stage, Callback<void(std::shared_ptr<DailyChallengeInfo>)> receive);
    Reply ReqFreePass();
    // Dances a lost stage again, for an item or for money. The outcome's rest is for HasContinued.
    Reply ReqContinue(bool isUseItem);
    static bool HasContinued(const Outcome& answer);

private:
    void RecvPacket(Packet& packet);
};
