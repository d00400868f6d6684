/*
 * Asks for the schedule of two shops, sorts the entries into a list for each, and hands both on in
 * a single callback. HandOn runs whether or not ReadSchedule could read anything, so the caller
 * also hears of an empty schedule.
 */
#include "requests/net_component_req_shop_secret.h"

static constexpr Exchange SECRET_SCHEDULE{PacketType::CS_REQ_SECRETUPDATE, PacketType::SC_ANS_SECRETUPDATE,
                                          Exchange::NO_KIND, Exchange::Results::None};

// Two handlers, since a date that can't be read ends only the first.
void NetComponent_ReqShopSecret::OnComponent() {
    Ask(SECRET_SCHEDULE)
        .Quiet()
        .OnSuccess(this, &NetComponent_ReqShopSecret::ReadSchedule)
        .Then(this, &NetComponent_ReqShopSecret::HandOn);
}

void NetComponent_ReqShopSecret::ReadSchedule(Packet& packet) {
    constexpr int ENTRY_BYTES = 39, SECRET = 1, VARUVA = 2;
    int count = packet.Left() >= 2 ? packet.ReadAsUInt16() : 0;
    // Only whole entries are read: a count of 5 with 100 bytes left gives two, and the last 22
    // bytes are ignored.
    for (; count > 0 && packet.Left() >= ENTRY_BYTES; --count) {
        // Braces evaluate from left to right, so the start is read before the end.
        ShopSecretData entry{.startTick = packet.ReadAsDateTimeTicks(), .endTick = packet.ReadAsDateTimeTicks()};
        int kind = packet.ReadAsByte();
        entry.type = packet.ReadAsByte();
        entry.id = packet.ReadAsUInt32();
        entry.isSell = packet.ReadAsByte() == 1;
        if (kind == SECRET) m_secret.push_back(entry);
        if (kind != VARUVA) continue;
        m_varuva.push_back(entry);
        // Of entries with the same start, the first decides when the period ends.
        if (!m_periods.contains(entry.startTick)) m_periods.emplace(entry.startTick, entry.endTick);
    }
}

void NetComponent_ReqShopSecret::HandOn() {
    Dispose();
    // The callback is taken out before it is called, so it can't run twice.
    std::exchange(OnRecvData, {})(m_secret, m_varuva, m_periods);
}
