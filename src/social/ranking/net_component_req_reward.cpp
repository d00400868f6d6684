/*
 * Asks for the rewards of one style's songs and passes them on as a table from song to amount.
 * Nothing is kept here.
 */
#include "social/ranking/net_component_req_reward.h"

#include "data/tables/ordered_map.h"
#include "events/event_hub.h"

static constexpr Exchange REWARD_LIST{PacketType::CS_REQ_PLAYDATA, PacketType::SC_ANS_PLAYDATA, 3,
                                      Exchange::Results::TwoIsFailure};

static void ReadRewards(Packet& packet) {
    GAMEMODE mode{packet.ReadAsInt32()};
    OrderedMap<int, int> amounts;
    // Ends at the announced count or at the end of the packet, whichever comes first, so a count
    // that is too high does no harm.
    for (uint32_t left = packet.ReadAsUInt32(); left > 0 && packet.Left() > 0; --left) {
        int song = packet.ReadAsInt32();
        // Unused, but it must be read to reach the amount behind it.
        packet.ReadAsUInt32();
        amounts.emplace(song, packet.ReadAsInt32());  // the first one counts
    }
    EventHub::RewardList(amounts, mode);
}

// Without it the songs are listed all the same.
Reply NetComponent_ReqReward::ReqReward(GAMEMODE mode) {
    return Ask(REWARD_LIST, uint32_t(mode)).Quiet().OnSuccess(this, [](Packet& rest) { ReadRewards(rest); });
}
