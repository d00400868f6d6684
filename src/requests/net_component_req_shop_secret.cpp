#include "requests/net_component_req_shop_secret.h"

#include "platform/scene/log.h"

static constexpr Exchange SECRET_SCHEDULE{PacketType::CS_REQ_SECRETUPDATE, PacketType::SC_ANS_SECRETUPDATE,
                                          Exchange::NO_KIND, Exchange::Results::None};

void NetComponent_ReqShopSecret::OnComponent() {
    Ask(SECRET_SCHEDULE).Quiet().Then(this, &NetComponent_ReqShopSecret::Answered);
}

void NetComponent_ReqShopSecret::Answered(Outcome& outcome) {
    Entries secret, varuva;
    Periods periods;
    if (outcome && OnRecvData) {
        try {
            ReadSchedule(outcome.Rest, secret, varuva, periods);
        } catch (const PacketError& error) {
            // Whoever waits gets what came before it.
            Log::Warning("The secret shops' schedule is damaged: {}", error.what());
        }
    }
    Dispose();
    std::exchange(OnRecvData, {})(secret, varuva, periods);
}

void NetComponent_ReqShopSecret::ReadSchedule(Packet& packet, Entries& secret, Entries& varuva, Periods& periods) {
    constexpr int ENTRY_BYTES = 39, SECRET = 1, VARUVA = 2;
    int count = packet.Left() >= 2 ? packet.ReadAsUInt16() : 0;
    for (; count > 0 && packet.Left() >= ENTRY_BYTES; --count) {
        ShopSecretData entry{.startTick = packet.ReadAsDateTimeTicks(), .endTick = packet.ReadAsDateTimeTicks()};
        int kind = packet.ReadAsByte();
        entry.type = packet.ReadAsByte();
        entry.id = packet.ReadAsUInt32();
        entry.isSell = packet.ReadAsByte() == 1;
        if (kind == SECRET) secret.push_back(entry);
        if (kind != VARUVA) continue;
        varuva.push_back(entry);
        if (!periods.contains(entry.startTick)) periods.emplace(entry.startTick, entry.endTick);
    }
}
