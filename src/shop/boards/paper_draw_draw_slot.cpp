/*
 * Shows one cell of the board as a card and turns it over when its data changes from closed to
 * open. UpdateData compares the new cell with the one kept in m_cellData, asks the board for
 * gender, prize table and the player's draws, and either sets the card at once or starts CoAction.
 * CoAction runs the turn and starts CoSquencePlay for the sparkles halfway. Clicks go to the
 * board, which decides whether a draw is possible.
 */
#include "shop/boards/paper_draw_draw_slot.h"

#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "shop/boards/draw_prize.h"
#include "shop/boards/paper_draw_ui.h"
#include "shop/shop_records.h"

REFLECT(PaperDraw_DrawSlot, Component,
        FIELDS(m_prize, m_cover, m_Fx, m_outline, m_drawCover, m_one, m_tem, m_hundred, m_slotTween), METHODS(OnClick))

void PaperDraw_DrawSlot::Init(const DealerGacha_CellData& cell, PaperDraw_UI& board) {
    // The board must be set first, since UpdateData asks it for almost everything.
    m_paperDrawUi = board;
    UpdateData(cell);
    DisSlotNumUpdate();
}

void PaperDraw_DrawSlot::OnClick() {
    m_paperDrawUi->AskToDraw(*this);
}

void PaperDraw_DrawSlot::UpdateData(const DealerGacha_CellData& cell) {
    // The index is -1 until the first update, so cards that are open when the board is loaded
    // appear open without a turn.
    bool isTurning = m_cellData.index >= 0 && m_cellData.iscap != cell.iscap;
    m_cellData = cell;
    // A card about to turn keeps its cover for now; CoAction takes it off at the edge, where the
    // swap can't be seen.
    if (!isTurning || !cell.iscap) m_cover->SetActive(!cell.iscap);
    eCell_Type kind = cell.iscap ? FindKind() : eCell_Type::None;
    m_prize->Object().SetActive(cell.iscap);
    if (cell.iscap) m_prize->Show(DrawPrize::Of(cell, m_paperDrawUi->Gender()));
    m_drawCover->SetActive(cell.iscap && !m_paperDrawUi->IsDraw(cell.index));
    m_outline->SetActive(kind == eCell_Type::DEFAULT);
    m_Fx->Object().SetActive(false);
    // What the table of prizes lacks is shown without a turn.
    if (kind == eCell_Type::None) return void(m_cover->SetActive(!cell.iscap));
    if (isTurning) m_coAction = CoAction(kind);
}

// The last prize of the table that is the same for both genders.
PaperDraw_DrawSlot::eCell_Type PaperDraw_DrawSlot::FindKind() const {
    eCell_Type kind = eCell_Type::None;
    for (const auto& reward : m_paperDrawUi->GetRewardTable()) {
        auto isSame = [&](GENDER gender) {
            return DrawPrize::Of(*reward, gender) == DrawPrize::Of(m_cellData, gender);
        };
        if (!isSame(GENDER::MALE) || !isSame(GENDER::FEMALE)) continue;
        DrawPrize prize = DrawPrize::Of(*reward, m_paperDrawUi->Gender());
        // The prize that ends the board goes before a blank. The cast works because FAIL and RETRY
        // have the values 6 and 7 in both places.
        kind = reward->is_reset == 1 ? eCell_Type::DEFAULT
               : prize.IsBlank()     ? eCell_Type(prize.owner)
                                     : eCell_Type::NORMAL;
    }
    return kind;
}

// Each digit is a picture of its own. Together they stand in the middle.
void PaperDraw_DrawSlot::DisSlotNumUpdate() {
    static constexpr float PLACES[][3] = {{0.2f}, {-7.7f, 9.2f}, {-16.4f, 0.2f, 17.1f}};
    constexpr float HEIGHT = -10.1f;
    std::string number = std::to_string(m_cellData.index + 1);
    std::vector<Ref<Sprite>> digits{m_hundred, m_tem, m_one};
    for (Ref<Sprite> digit : digits) digit->Object().SetActive(false);
    if (number.size() > digits.size()) return;
    // Keeps the last sprites: for 42 m_hundred is dropped, m_tem shows 4 at -7.7 and m_one shows 2
    // at 9.2.
    digits.erase(digits.begin(), digits.end() - std::ptrdiff_t(number.size()));
    for (size_t i = 0; i < digits.size(); ++i) {
        digits[i]->Object().SetActive(true);
        digits[i]->SetSpriteName(fmt::format("slot_no{}", number[i]));
        digits[i]->Object().SetLocalPosition({PLACES[number.size() - 1][i], HEIGHT, 0});
    }
}

// It turns to its edge, is swapped there, and turns back.
Routine PaperDraw_DrawSlot::CoAction(eCell_Type kind) {
    float halfTurn = m_slotTween->Delay() + m_slotTween->Duration();
    m_slotTween->ResetToBeginning();
    m_slotTween->PlayForward();
    co_await Seconds(halfTurn);
    m_cover->SetActive(false);
    // The effect can outlast the turn, as 19 frames of 0.1 s take 1.9 s. The last wait below keeps
    // IsAction true until it is over.
    m_coSquencePlay = CoSquencePlay(kind);
    m_paperDrawUi->ShowTurned(*this, kind);
    co_await Seconds(halfTurn);
    m_slotTween->SetEnabled(false);
    // Lays the card flat, whatever angle the tween stopped at.
    m_slotTween->Object().SetLocalEuler(glm::vec3(0));
    co_await Until([this] { return !m_coSquencePlay.IsRunning(); });
}

Routine PaperDraw_DrawSlot::CoSquencePlay(eCell_Type kind) {
    constexpr float FRAME_SECONDS = 0.1f;
    auto [name, count] = kind == eCell_Type::FAIL      ? std::pair("effect_fail", 6)
                         : kind == eCell_Type::RETRY   ? std::pair("effect_replay", 8)
                         : kind == eCell_Type::DEFAULT ? std::pair("effect_thunder", 19)
                                                       : std::pair("effect_normal", 14);
    m_Fx->Object().SetActive(true);
    for (int frame = 1; frame <= count; ++frame) {
        m_Fx->SetSpriteName(fmt::format("{}{}", name, frame));
        co_await Seconds(FRAME_SECONDS);
    }
    m_Fx->Object().SetActive(false);
}
