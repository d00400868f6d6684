/*
 * Sends emotes, group emotes, shared rides and action items as one packet type, told apart by a
 * leading kind, and sorts what comes back by the same kinds. The senders build their packets
 * through EmotionRequest and change nothing locally. RecvEmotion reads the shared front of the
 * packet and then whatever the kind adds. Emotes and actions go to the event hub, rides straight
 * to the emotion manager.
 */
#include "requests/rooms/net_component_emotion.h"

#include "events/event_hub.h"
#include "room/emotes/emotion_manager.h"

namespace {

// The numbers travel in the packets, counting up from 1 to 11 for ACTION_ITEM. A new kind in the
// middle would shift those after it and break the match with the server.
enum EmotionKind {
    EMOTE = 1,
    GROUP_PROPOSAL,
    GROUP_RESPONSE,
    GROUP_PLAY,
    RIDE_SUGGESTION,
    RIDE_ANSWER,
    RIDE_MOUNT,
    RIDE_UNLOAD,
    RIDE_UNLOAD2,
    RIDE_INFO,
    ACTION_ITEM
};

// The fields are passed on in the order and with the types the caller gives them, which is why the
// callers cast small values to uint8_t.
template <class... Fields>
Packet EmotionRequest(EmotionKind kind, Fields... fields) {
    return Exchange{PacketType::CS_REQ_EMOTION, PacketType::SC_ANS_EMOTION, kind}.Request(fields...);
}

}  // namespace

NetComponent_Emotion::NetComponent_Emotion() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_EMOTION, this, &NetComponent_Emotion::RecvEmotion);
}

void NetComponent_Emotion::SetEmotion(uint32_t targetUID, int emotionID) {
    EmotionRequest(EMOTE, emotionID, targetUID).Send();
}

void NetComponent_Emotion::SetAction(int actionID) {
    EmotionRequest(ACTION_ITEM, actionID).Send();
}

void NetComponent_Emotion::SendGroupEmotionProposal(int emotionID, uint32_t uid) {
    EmotionRequest(GROUP_PROPOSAL, emotionID, uid).Send();
}

void NetComponent_Emotion::SendGroupEmotionResponse(int emotionID, uint32_t uid, bool isAccept) {
    // Yes is 1 and no is 2, never 0. The receiving side tests for 1, so any other value counts as
    // a no.
    EmotionRequest(GROUP_RESPONSE, emotionID, uid, uint8_t(isAccept ? 1 : 2)).Send();
}

void NetComponent_Emotion::SendGroupEmotionPlay(int emotionID, int groupAniID, const std::vector<uint32_t>& uids) {
    // The number of users travels in one byte ahead of the users, so the list may hold 255 at
    // most.
    Packet packet = EmotionRequest(GROUP_PLAY, emotionID, groupAniID, uint8_t(uids.size()));
    for (uint32_t uid : uids) packet.Write(uid);
    packet.Send();
}

void NetComponent_Emotion::SendDualRide_Suggestion(uint32_t targetUID) {
    EmotionRequest(RIDE_SUGGESTION, targetUID).Send();
}

void NetComponent_Emotion::SendDualRide_Answer(uint32_t inviterUID, bool isYes) {
    EmotionRequest(RIDE_ANSWER, inviterUID, uint8_t(isYes ? 1 : 2)).Send();
}

void NetComponent_Emotion::SendDualRide_Ride(uint32_t riderUID, uint32_t passengerUID, int seat) {
    EmotionRequest(RIDE_MOUNT, riderUID, passengerUID, uint8_t(seat)).Send();
}

void NetComponent_Emotion::SendDualRide_Unload(uint32_t riderUID, int seat) {
    EmotionRequest(RIDE_UNLOAD, riderUID, uint8_t(seat)).Send();
}

void NetComponent_Emotion::SendDualRide_Unload2(uint32_t passengerUID, int seat) {
    EmotionRequest(RIDE_UNLOAD2, passengerUID, uint8_t(seat)).Send();
}

void NetComponent_Emotion::SendDualRideInfo() {
    EmotionRequest(RIDE_INFO).Send();
}

static std::vector<uint32_t> ReadGroupMembers(Packet& packet) {
    std::vector<uint32_t> uids;
    // Each user takes 4 bytes. A count of 5 with only 12 bytes left gives three users, and a rest
    // shorter than 4 bytes isn't read.
    for (int count = packet.ReadAsByte(); count > 0 && packet.Left() >= 4; --count)
        uids.push_back(packet.ReadAsUInt32());
    return uids;
}

// Every kind begins with an emote or a user, and most have a second number of that size.
void NetComponent_Emotion::RecvEmotion(Packet& packet) {
    // The order of these reads is the packet's layout, so none may move. An unknown kind is read
    // this far and then matches no case, so nothing happens.
    int kind = packet.ReadAsByte();
    uint32_t first = packet.ReadAsUInt32();
    // These three kinds carry one number. Reading a second for RIDE_ANSWER would swallow the yes
    // or no byte that follows the user.
    bool hasSecond = kind != RIDE_SUGGESTION && kind != RIDE_ANSWER && kind != RIDE_INFO;
    uint32_t second = hasSecond ? packet.ReadAsUInt32() : 0;
    switch (kind) {
        case EMOTE:
            return EventHub::Emotion(int(first), second, packet.ReadAsUInt32());
        case GROUP_PROPOSAL:
            return EventHub::GroupEmotionProposal(int(first), second);
        case GROUP_RESPONSE:
            return EventHub::GroupEmotionResponse(int(first), second, packet.ReadAsByte() == 1);
        case GROUP_PLAY:
            // The members are read here, after both numbers, because the list is the last part of
            // the packet.
            return EventHub::GroupEmotionPlay(int(first), int(second), ReadGroupMembers(packet));
        case RIDE_SUGGESTION:
            return EmotionManager::Inst()->RecvDualRideSuggestion(first);
        case RIDE_ANSWER:
            return EmotionManager::Inst()->RecvDualRideAnswer(first, packet.ReadAsByte() == 1);
        case RIDE_MOUNT:
            return EmotionManager::Inst()->RecvDualRide_Ride(first, second, packet.ReadAsByte());
        case RIDE_UNLOAD:
            return EmotionManager::Inst()->RecvDualRide_Unload(first, second, packet.ReadAsByte());
        case RIDE_UNLOAD2:
            return EmotionManager::Inst()->RecvDualRide_Unload2(first, second, packet.ReadAsByte());
        case RIDE_INFO:
            // The first number has been read for this kind too but isn't handed on.
            return EmotionManager::Inst()->RecvDualRideInfo();
        case ACTION_ITEM:
            // The signed number comes second here, while for EMOTE it is the first, so the casts
            // differ.
            return EventHub::ActionItem(first, int(second));
    }
}
