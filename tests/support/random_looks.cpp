/*
 * Makes each look by changing the one before with dice. The order of the throws is part of the
 * result: one more call of Below changes every look that follows.
 */
#include "support/random_looks.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "support/avatar_bench.h"

template <class Rows>
int RandomLooks::AnyOf(const Rows& rows) {
    std::vector<int> fitting;
    for (const auto& [id, item] : rows)
        if (item->Figure == m_look.m_Figure || item->Figure == FIGURE::COMMON) fitting.push_back(id);
    // At least one row has to fit the figure, since Below divides by the count.
    return fitting[size_t(Below(fitting.size()))];
}

const FigureChar& RandomLooks::Next() {
    const ItemTable& catalogue = *ItemManager::Item();
    // Set aside before a new figure can replace the look. Later each is dropped with a chance of
    // one in four, and up to three are added.
    std::vector<int> accessories = m_look.GetAll_AccID();
    if (m_look.m_Figure == FIGURE::NONE || Below(6) == 0)
        m_look = AvatarBench::UsualLook(AvatarBench::FIGURES[size_t(Below(AvatarBench::FIGURES.size()))]);
    for (int parts = Below(4); parts > 0; --parts) m_look.SetPart(AnyOf(catalogue.GetPartsItem()));
    if (Below(3) == 0) m_look.m_Set = -1, m_look.m_SetType = SET_TYPE::NONE;
    constexpr int PRISON_BOMB = 30011;  // stands for a monster, and has no body
    if (int set = Below(4) == 0 ? AnyOf(catalogue.GetSetItem()) : PRISON_BOMB; set != PRISON_BOMB) m_look.SetSet(set);

    std::erase_if(accessories, [this](int) { return Below(4) == 0; });
    for (int more = Below(4); more > 0; --more) accessories.push_back(AnyOf(catalogue.GetAccItem()));
    m_look.ResetAcc();
    m_look.SetPremiumAccType();
    for (int id : accessories) m_look.AddAcc(id);
    return m_look;
}
