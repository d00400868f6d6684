#pragma once
#include "net/request/event_component.h"

enum class GAMEMODE : int;

// Fetches what the top record of each song of a style is worth. EventHub::RewardList brings it.
class NetComponent_ReqReward : public EventComponent {
public:
    Reply ReqReward(GAMEMODE mode);
};
