/*
 * Fills one row of the prize list from its table record once, in Init; afterwards the board calls
 * UpdateCount whenever the player's draws may have changed.
 */
#include "shop/boards/paper_draw_reward_slot.h"

#include "core/widgets/move_label.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/boards/draw_prize.h"
#include "shop/boards/paper_draw_ui.h"
#include "shop/shop_records.h"

REFLECT(PaperDraw_RewardSlot, Component, FIELDS(m_prize, m_ItemName, m_labelCount, m_ground))

void PaperDraw_RewardSlot::Init(std::shared_ptr<PaperdrawReward> reward, PaperDraw_UI& board) {
    m_RewardData = std::move(reward);
    m_paperDrawUI = board;
    DrawPrize prize = DrawPrize::Of(*m_RewardData, board.Gender());
    bool endsBoard = m_RewardData->is_reset == 1;
    m_ground->SetSpriteName(endsBoard ? "reward_list_slot_initialization" : "reward_item_list_slot");
    m_prize->Show(prize);
    m_ItemName->SetText(prize.Name());
    UpdateCount();
}

void PaperDraw_RewardSlot::UpdateCount() {
    // Counted by equal prize and not by row, so two rows with the same prize for this gender show
    // the same number drawn.
    int drawn = m_paperDrawUI->GetItemCount(DrawPrize::Of(*m_RewardData, m_paperDrawUI->Gender()));
    m_labelCount->SetText(fmt::format("{}/{}", drawn, m_RewardData->reward_count));
}
