#pragma once
#include "net/request/event_component.h"

// Emotes, group emotes, shared rides and action items. The news of rides goes to the EmotionManager, all other to the
// EventHub.
class NetComponent_Emotion : public EventComponent_OneWay {
public:
    NetComponent_Emotion();

    void SetEmotion(uint32_t targetUID, int emotionID);
    void SetAction(int actionID);

    void SendGroupEmotionProposal(int emotionID, uint32_t uid);
    void SendGroupEmotionResponse(int emotionID, uint32_t uid, bool isAccept);
    void SendGroupEmotionPlay(int emotionID, int groupAniID, const std::vector<uint32_t>& uids);

    void SendDualRide_Suggestion(uint32_t targetUID);
    void SendDualRide_Answer(uint32_t inviterUID, bool isYes);
    void SendDualRide_Ride(uint32_t riderUID, uint32_t passengerUID, int seat);
    void SendDualRide_Unload(uint32_t riderUID, int seat);
    void SendDualRide_Unload2(uint32_t passengerUID, int seat);
    void SendDualRideInfo();

private:
    void RecvEmotion(Packet& packet);
};
