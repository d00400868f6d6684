/*
 * Fills the part of the window that shows a drawn prize: its picture, name, light and the terms of
 * another draw. Show takes what it needs from the RandomDraw it is given and ends with ShowTerms,
 * which also works alone before a prize exists. The draw isn't kept, so a changed price or count
 * appears once one of the two is called again.
 */
#include "shop/boxes/drawn_prize.h"

#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "shop/boards/draw_prize.h"
#include "shop/boxes/random_draw.h"
#include "shop/shop_records.h"

REFLECT(DrawnPrize, Component,
        FIELDS(m_prize, m_prizeIcon, m_prizeName, m_Aura, m_CoinLabel, m_NowDrawCountLabel, m_RetryButton))

void DrawnPrize::Hide() {
    m_prize->Object().SetActive(false);
    m_Aura->SetActive(false);
}

// The server only says what it is. How many there are stands among the box's contents, unless two rows differ in that.
static int PiecesIn(const RandomDraw& draw) {
    const GeneralInfo* box = ItemManager::Item()->GetGeneralItem(draw.Box());
    if (!box) return 1;
    std::set<int> counts;
    for (const auto& content : ItemManager::Item()->GetRandomBox(box->ItemGroup))
        if (content->ItemType == draw.Last().type && content->ItemSeq == draw.Last().id)
            counts.insert(content->ItemCount);
    // Rows that agree collapse into one entry of the set: 5 and 5 give 5. With 5 and 10, or with
    // no matching row, the answer is 1 and Show adds no "x" to the name.
    return counts.size() == 1 ? *counts.begin() : 1;
}

void DrawnPrize::Show(const RandomDraw& draw) {
    auto [type, id, day] = draw.Last();
    m_prize->Object().SetActive(true);
    m_prize->Show({int(type), id, int(day)}, true);
    // An amount and a coupon's badge have its place.
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(type, id);
    int pieces = PiecesIn(draw);
    std::string name = item ? item->ItemName.str() : "";
    m_prizeName->SetText(pieces > 1 ? fmt::format("{} x{}", name, pieces) : name);
    m_Aura->SetActive(true);
    ShowTerms(draw);
}

void DrawnPrize::ShowTerms(const RandomDraw& draw) {
    m_CoinLabel->SetText(std::to_string(draw.Price()));
    m_NowDrawCountLabel->SetText(std::to_string(draw.Left()));
    m_RetryButton->SetInteractive(draw.Left() > 0, true);
}

bool DrawnPrize::IsLoading() const {
    return m_prizeIcon->IsLoading();
}
