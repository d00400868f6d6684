/*
 * Fetches today's whale coin count and words the message about it. Read fills m_today from the
 * answer, and whaleResultMsg stays silent until that has happened.
 */
#include "games/party/suika/whale_coin_inven.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "requests/user_info_types.h"
#include "shop/market/market_records.h"

Reply WhaleCoinInven::RequestWhaleCoinInven() {
    constexpr double PATIENCE = 5;  // the result waits meanwhile
    constexpr Exchange ASK{PacketType::CS_REQ_USERINFO, PacketType::SC_ANS_USERINFO, int(USERINFO_TYPE::AUCTION_INVEN)};
    return Ask(ASK).Quiet().Limit(PATIENCE).OnSuccess(this, &WhaleCoinInven::Read);
}

void WhaleCoinInven::Read(Packet& rest) {
    constexpr int ENTRY_BYTES = 8;
    // An answer without a whale coin entry means zero, which differs from no answer at all.
    m_today = 0;
    // The announced count is not enough: a short packet ends the loop before an incomplete entry
    // is read.
    for (int left = rest.ReadAsByte(); left > 0 && rest.Left() >= ENTRY_BYTES; --left) {
        auto type = MARKET_INVEN_TYPE(rest.ReadAsUInt32());
        uint32_t value = rest.ReadAsUInt32();
        if (type == MARKET_INVEN_TYPE::WHALE_COIN) m_today = int(value);
    }
}

std::string WhaleCoinInven::whaleResultMsg(int gained) const {
    constexpr int MOST = DAILY_MAX_WHALECOIN_COUNT;
    if (!m_today) return "";
    // At the daily maximum this is told even when the game brought nothing.
    if (*m_today == MOST) return TextManager::GetText(TextEnum::WhaleCoin_GetMax, MOST, MOST);
    return gained >= 1 ? TextManager::GetText(TextEnum::WhaleCoin_Get, gained, *m_today, MOST) : "";
}
