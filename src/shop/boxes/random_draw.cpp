#include "shop/boxes/random_draw.h"

#include "avatar/model/player_info.h"
#include "data/inventory/item_manager.h"

// Treasures are drawn from once, and their tables don't say so.
RandomDraw::RandomDraw(int box, int luckyCoins, int maxDraws)
    : m_box(box), m_price(luckyCoins), m_left(std::max(maxDraws, 1)) {}

bool RandomDraw::IsPayable() const {
    return int64_t(PlayerInfo::Inst()->Mileage()) >= m_price;
}

void RandomDraw::Draw() const {
    ItemManager::Func()->UseItem_RandomBox(m_box, m_serial, false);
}

void RandomDraw::Accept() const {
    ItemManager::Func()->UseItem_RandomBox(m_box, m_serial, true);
}

RandomDraw::Answer RandomDraw::Take(bool isSuccess, uint32_t serial, bool isAccepted, const Prize& prize) {
    auto refetch = [](USERINFO_TYPE type) { ItemManager::UpdateUserInfo(type, true); };
    // The box has left it; or what was kept has come into it.
    if (m_serial == 0 || isAccepted) refetch(USERINFO_TYPE::GENERAL_INVEN);
    refetch(USERINFO_TYPE::MATERIAL_INVEN);
    refetch(USERINFO_TYPE::CASH_INFO);
    if (!isSuccess) return Answer::Refused;
    if (isAccepted) return Answer::Accepted;
    m_serial = serial;
    m_last = prize;
    --m_left;
    return Answer::Drawn;
}
