#pragma once
#include "data/tables/ordered_map.h"
#include "net/request/event_component.h"

// An item that is offered for a while. The ticks compare with those of TimeManager::GetDateTime.
struct ShopSecretData {
    int64_t startTick = 0, endTick = 0;
    uint32_t id = 0;
    uint8_t type = 0;
    bool isSell = false;
};

// Asks, once, when the secret shop and Varuva's shop offer what. Without an answer, both are empty; what can't be read
// ends them.
class NetComponent_ReqShopSecret : public EventComponent {
public:
    using Entries = std::vector<ShopSecretData>;
    using Periods = OrderedMap<int64_t, int64_t>;  // ends by their starts

    Callback<void(const Entries& secret, const Entries& varuva, const Periods& varuvaPeriods)> OnRecvData;
    void Refresh() { OnEvent(); }

private:
    void OnComponent() override;
    void ReadSchedule(Packet& packet);
    void HandOn();

    Entries m_secret, m_varuva;
    Periods m_periods;
};
