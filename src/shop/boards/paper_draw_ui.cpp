/*
 * Runs a draw board from its opening to its end. Init reads the tables, and CoInit sends INIT and
 * builds cards and prize list once m_data has come. A click on a card goes through AskToDraw and
 * the popup to SendPacket; OnDataUpdate takes the answer and hands it to the slots. OnCellUpdate
 * brings the whole board when it ends, and CoDrawOpen turns it over card by card. Shared by all of
 * them are m_data, the latest board, m_listDraw, the cards the player drew, and m_isClear, which
 * says that the board has ended.
 */
#include "shop/boards/paper_draw_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "data/inventory/item_manager.h"
#include "platform/audio/audio_clip.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "shop/boards/draw_price.h"
#include "shop/boards/paper_draw_popup.h"
#include "shop/boards/paper_draw_reward_slot.h"
#include "shop/boards/paper_draw_scroll.h"
#include "shop/prices/currency.h"
#include "shop/shop_records.h"
#include "shop/widgets/flash_pool.h"

REFLECT(PaperDraw_UI, Popup_Base,
        FIELDS(m_objDrawSlot, m_objRewardSlot, m_objHelp, m_prograssCover, m_defaultBtn, m_defaultPriceBtn,
               m_defaultOkBtn, m_defaultPrice, m_nextPrice, m_title, m_totalDraw, m_labelNowTrun, m_prograss,
               m_changeBtn, m_prograssFX, m_popup, m_scroll, onemoreClip, wrongClip, normalClip, bestClip),
        METHODS(Close, ClickDefault, PopupOK, ResetDefault, ClickHelp))

// ---- Opening and closing

Routine PaperDraw_UI::Open(Component& host, int board) {
    return OpenWindow<PaperDraw_UI>(host, {.type = UITYPE::PAPERDRAW_UI,
                                           .life = ScreenLife::PopupOfScene,
                                           .then = {&host, [board](PaperDraw_UI& window) { window.Init(board); }}});
}

void PaperDraw_UI::Init(int board) {
    // A window serves one board: a second call is ignored once an id is set.
    if (m_drawid != 0) return;
    UIManager::Inst()->CloseSlideMenu();
    m_drawid = board;
    m_table = TableManager::GetPaperDrawTable(board);
    m_rewards = TableManager::GetPaperDrawRewordTable(board);
    m_eGender = PlayerInfo::Inst()->m_Gender;
    m_coInit = CoInit();
}

Routine PaperDraw_UI::CoInit() {
    Busy busy = Busy::Spinner();
    co_await EndOfFrame();  // whoever has opened this is hidden now, and must be done with it
    ShowOthers(false);
    if (!m_table || m_eGender == GENDER::NONE) {
        UIManager::Inst()->Popup_Message(TextEnum::UnKnown_Error);
        co_return Close();
    }
    m_title->SetText(m_table->paperdraw_Title);
    m_changeBtn->SetAlpha(0);
    m_net = MakeRequest<Net>();
    // Both listeners are added before INIT is sent, so its answer can't be missed.
    m_net->OnDataUpdate.Add(this, &PaperDraw_UI::OnDataUpdate);
    m_net->OnCellDataUpdate.Add(this, &PaperDraw_UI::OnCellUpdate);
    SendPacket(Kind::INIT);
    co_await Until([this] { return !m_net->IsSend(); });
    // OnDataUpdate has filled m_data by now unless INIT failed, and without a board there is
    // nothing to show.
    if (!m_data) co_return Close();
    // The cards are made after the first answer, so OnDataUpdate found no slots to update then.
    // Each slot's Init does it here, with m_listDraw already filled.
    CreateDraw();
    // Keeps the spinner, and IsWorking true, until purses and prices are there too.
    co_await Until([this] { return !m_CoUpdateInfo.IsRunning(); });
}

void PaperDraw_UI::Close() {
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::PAPERDRAW_UI);
}

void PaperDraw_UI::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
}

// What lies over the board goes first.
void PaperDraw_UI::OnClosePopup() {
    if (UIManager::Inst()->IsAsking()) return;
    if (m_popup->Object().IsActive()) return m_popup->Close();
    m_objHelp->IsActive() ? m_objHelp->SetActive(false) : Close();
}

void PaperDraw_UI::OnDestroy() {
    // Undoes what CoInit hid, whichever way the window goes.
    ShowOthers(true);
}

// The shops from which boards are opened.
void PaperDraw_UI::ShowOthers(bool isShown) {
    Ref<UIManager> ui = UIManager::Inst();
    for (UITYPE shop : {UITYPE::DEALER_UI, UITYPE::MONTHSHOP_UI})
        if (ui && ui->Loaded(shop)) ui->UIObj(shop)->SetActive(isShown);
}

template <class Slot>
static Ref<Slot> CopyTo(SceneObject& original, glm::vec3 place) {
    SceneObject& copy = Scene::Copy(original, original.Parent());
    copy.SetLocalPosition(place);
    copy.SetActive(true);
    return copy.Get<Slot>();
}

void PaperDraw_UI::CreateDraw() {
    constexpr int COLUMNS = PaperDraw_Scroll::CARDS_IN_ROW;
    constexpr float CARD = 145.5f, ROW = 87;
    for (const DealerGacha_CellData& cell : m_data->listCellData) {
        // Index 9 gives column 2 and row 1, so the card lies at x = 2 * 145.5 - 443.6 = -152.6 and
        // y = 218.5 - 145.5 = 73.
        int column = cell.index % COLUMNS, row = cell.index / COLUMNS;
        glm::vec3 place{float(column) * CARD - 443.6f, 218.5f - float(row) * CARD, 0};
        m_listDrawSlot.push_back(CopyTo<PaperDraw_DrawSlot>(*m_objDrawSlot, place));
        m_listDrawSlot.back()->Object().SetName(std::to_string(cell.index + 1));
        m_listDrawSlot.back()->Init(cell, *this);
    }
    // A copy is sorted, so m_rewards keeps the order of the table. Rows with equal seq stay in
    // that order too.
    std::vector<std::shared_ptr<PaperdrawReward>> rewards = m_rewards;
    std::ranges::stable_sort(rewards, {}, &PaperdrawReward::seq);
    for (const auto& reward : rewards) {
        // The list's size before the push is the row: the first lies at 256, the second at 169.
        glm::vec3 place{0.6f, 256 - ROW * float(m_listRewardSlot.size()), 0};
        m_listRewardSlot.push_back(CopyTo<PaperDraw_RewardSlot>(*m_objRewardSlot, place));
        m_listRewardSlot.back()->Init(reward, *this);
    }
}

// ---- What the server says

void PaperDraw_UI::SendPacket(Kind kind, int cell) {
    m_nowSendPacket = kind;
    // m_ClickCell marks a draw that waits for its answer and is cleared by it. m_lastDraw stays,
    // so that a late failure can still be taken back.
    if (kind == Kind::DRAW) m_ClickCell = m_lastDraw = cell;
    m_net->ReqPapreDraw(kind, m_drawid, cell);
}

void PaperDraw_UI::OnDataUpdate(Kind kind, bool isSuccess, std::shared_ptr<DealerGachaData> board) {
    if (!isSuccess || !board) {
        m_ClickCell = -1;
        if (kind == Kind::DRAW) TakeBackLastDraw();
        UIManager::Inst()->Popup_Message(TextEnum::UnKnown_Error);
        return Refresh();
    }
    if (kind == Kind::DEFAULT && m_isClear) return;  // its prizes are being shown already
    std::shared_ptr<DealerGachaData> before = std::exchange(m_data, board);
    // A copy, because m_data->listCellData may be replaced below while the slots must still be
    // updated from this answer.
    std::vector<DealerGacha_CellData> cells = board->listCellData;
    // Stays -1 when no draw of the player's was waiting, which is how somebody else's draw is told
    // from the player's.
    int drawn = std::exchange(m_ClickCell, -1);
    // On a new deal the old draws and the old end no longer count. Dropping before also keeps
    // ShowPaid from comparing two different deals.
    if (kind == Kind::DRAW && IsDealtAnew(cells)) {
        m_isClear = false;
        m_listDraw.clear();
        before = nullptr;
    }
    if (kind == Kind::INIT) {
        m_isClear = false;
        m_listDraw.clear();
        // After INIT, the cells that the answer has open are taken as the player's draws.
        for (const DealerGacha_CellData& cell : cells)
            if (cell.iscap) m_listDraw.push_back(cell.index);
        m_scroll->ResetPosition();
    } else if (kind == Kind::DRAW) {
        if (drawn != -1 && !IsDraw(drawn)) m_listDraw.push_back(drawn);
        // m_data keeps the whole board for CoDrawOpen, while the slots open just what this answer
        // has open. before can't be null here: m_isClear is set only once there is a board.
        if (m_isClear) m_data->listCellData = before->listCellData;  // the whole board has come first
        if (before) ShowPaid(*before);
    }
    // The cast turns an index of -1 into a huge number, so one comparison covers both ends of the
    // range.
    for (Ref<PaperDraw_DrawSlot> slot : m_listDrawSlot)
        if (size_t(slot->GetIndex()) < cells.size()) slot->UpdateData(cells[size_t(slot->GetIndex())]);
    for (Ref<PaperDraw_RewardSlot> slot : m_listRewardSlot) slot->UpdateCount();
    // What others draw changes no purse. Asked for after each, the purses would keep a slow link's player from drawing.
    bool isOthers = kind == Kind::DRAW && drawn == -1;
    isOthers ? ShowPrices() : Refresh();
}

// Whoever comes to a public board that has ended has it dealt anew, also for those who have stayed.
bool PaperDraw_UI::IsDealtAnew(const std::vector<DealerGacha_CellData>& cells) const {
    // Within one deal an open card doesn't close again, so a single card that is open here and
    // closed in the answer is proof enough.
    return std::ranges::any_of(m_listDrawSlot, [&](Ref<PaperDraw_DrawSlot> slot) {
        return slot->IsCap() && size_t(slot->GetIndex()) < cells.size() && !cells[size_t(slot->GetIndex())].iscap;
    });
}

// What somebody else drew at the same moment may have been taken for the answer, and the card for the player's.
void PaperDraw_UI::TakeBackLastDraw() {
    // Forgets m_lastDraw as well, so a second failure takes nothing back. If the draw was never
    // listed, nothing on the screen has to change.
    if (std::erase(m_listDraw, std::exchange(m_lastDraw, -1)) == 0) return;
    // The cells stay open, so no card turns; UpdateData just puts the cover for undrawn cards back
    // over this one.
    for (Ref<PaperDraw_DrawSlot> slot : m_listDrawSlot)
        if (slot->IsCap()) slot->UpdateData(m_data->listCellData.at(size_t(slot->GetIndex())));
    for (Ref<PaperDraw_RewardSlot> slot : m_listRewardSlot) slot->UpdateCount();
}

void PaperDraw_UI::ShowPaid(const DealerGachaData& before) {
    // An unchanged count of tries means that there is no payment to show.
    if (before.nowTryCount == m_data->nowTryCount) return;
    // The price comes from the board before the draw, since m_data already quotes the next one.
    DrawPrice price = DrawPrice::OfDraw(*m_table, before.nextPriceType, before.nextPriceCount);
    const Currency* currency = price.isItem ? nullptr : Currency::Of(PRICE_TYPE(price.type));
    m_prograssFX->Play(fmt::format("-{}", price.amount), currency ? currency->tag : "");
}

void PaperDraw_UI::OnCellUpdate(const std::vector<DealerGacha_CellData>& cells) {
    if (!m_data) return;
    m_isClear = true;
    m_popup->Close();  // the next deal would answer a question about this one
    // The whole board may come before the answer to the draw that ended it. The card is listed
    // now, and the exchange keeps the answer from listing it again.
    if (m_ClickCell != -1 && !IsDraw(m_ClickCell)) m_listDraw.push_back(std::exchange(m_ClickCell, -1));
    // Only the data is replaced; the cards stay closed until CoDrawOpen goes through them.
    m_data->listCellData = cells;
    // A player who paid for the reset sees the cards turn at once. Otherwise Refresh leads to
    // WantedArea, which may offer the button for it.
    if (m_nowSendPacket == Kind::DEFAULT)
        m_coDrawOpen = CoDrawOpen();
    else
        Refresh();
}

// ---- What the player does

bool PaperDraw_UI::IsWorking() const {
    // Asked before a draw or a new board, so that neither starts while a request is out, cards
    // turn or prices are loading.
    return m_net->IsSend() || m_coInit.IsRunning() || m_coDrawOpen.IsRunning() || m_CoUpdateInfo.IsRunning();
}

bool PaperDraw_UI::IsDraw(int index) const {
    return std::ranges::count(m_listDraw, index) != 0;
}

int PaperDraw_UI::GetOpenCount() const {
    // Counts the cells that are still closed: of 70 cells with 12 open it gives 58.
    return int(std::ranges::count(m_data->listCellData, false, &DealerGacha_CellData::iscap));
}

int PaperDraw_UI::GetItemCount(const DrawPrize& prize) const {
    return int(std::ranges::count_if(m_data->listCellData, [&](const DealerGacha_CellData& cell) {
        // Cells opened by others or at the end of the board don't count, even if they hold the
        // same prize.
        return IsDraw(cell.index) && DrawPrize::Of(cell, m_eGender) == prize;
    }));
}

void PaperDraw_UI::AskToDraw(const PaperDraw_DrawSlot& slot) {
    if (slot.IsCap() || IsWorking()) return;
    if (m_data->nowTryCount >= m_data->maxTryCount)
        return UIManager::Inst()->Popup_Message(TextEnum::PaperDraw_MaxDraw);
    // Once the board has ended, m_data may be all open while the cards still look closed, so the
    // test on the slot alone wouldn't do.
    if (GetOpenCount() == 0) return UIManager::Inst()->Popup_Message(TextEnum::PaperDraw_High_Product);
    DrawPrice price = DrawPrice::OfDraw(*m_table, m_data->nextPriceType, m_data->nextPriceCount);
    if (price.IsForFams() && !PlayerInfo::Inst()->m_IsFam) return;
    auto draw = [this, cell = slot.GetIndex()] {
        // Asked again, because a request may have gone out while the question was open.
        if (!m_net->IsSend()) SendPacket(Kind::DRAW, cell);
    };
    m_popup->Popup(TextManager::GetText(TextEnum::PaperDraw_Popup_Draw, slot.GetIndex() + 1), price, {this, draw});
}

void PaperDraw_UI::ClickDefault() {
    DrawPrice price = DrawPrice::OfReset(*m_table);
    if (price.IsForFams() && !PlayerInfo::Inst()->m_IsFam)
        return UIManager::Inst()->Popup_Message(TextEnum::Fam_CreatePopup);
    if (IsWorking()) return;
    // Without a draw there is nothing to reset.
    if (m_data->nowTryCount == 0) return UIManager::Inst()->Popup_Message(TextEnum::PaperDraw_Default_Error);
    m_popup->Popup(TextManager::GetText(TextEnum::PaperDraw_Popup_Default), price,
                   {this, [this] { SendPacket(Kind::DEFAULT); }});
}

void PaperDraw_UI::PopupOK() {
    // A second click during the turning would start the sequence over. A running update of the
    // prices is no obstacle, as CoDrawOpen stops it.
    if (!m_coDrawOpen.IsRunning()) m_coDrawOpen = CoDrawOpen();
}

void PaperDraw_UI::ResetDefault() {
    // INIT brings the next board, and its answer clears m_isClear and the list of draws.
    if (!IsWorking()) SendPacket(Kind::INIT);
}

void PaperDraw_UI::ClickHelp() {
    if (!m_table) return;  // the window is on its way in
    m_objHelp->SetActive(!m_objHelp->IsSelfActive());
    if (!m_objHelp->IsSelfActive()) return;
    m_objHelp->FindDeep("Dic")->Get<Label>()->SetText(m_table->help_text);
    m_objHelp->FindDeep("Title")->Get<Label>()->SetText(m_table->paperdraw_Title);
}

// ---- The end of a board: one card after the other turns over

void PaperDraw_UI::ShowTurned(PaperDraw_DrawSlot& slot, PaperDraw_DrawSlot::eCell_Type kind) {
    using enum PaperDraw_DrawSlot::eCell_Type;
    // The board scrolls along only while all cards are turned over; after a single draw it stays
    // where the player left it.
    if (m_isOpened) m_scroll->Play(slot.Object(), slot.GetIndex(), int(m_listDrawSlot.size()));
    // Cards that the player didn't draw turn silently.
    if (!IsDraw(slot.GetIndex())) return;
    const auto& clip = kind == FAIL ? wrongClip : kind == RETRY ? onemoreClip : kind == DEFAULT ? bestClip : normalClip;
    SoundManager::Inst()->PlayAudioClip(clip, false, false, false);
}

Routine PaperDraw_UI::CoDrawOpen() {
    constexpr float PAUSE = 0.1f;
    // CoUpdateInfomation is run again at the end, and two at once would both move the button.
    m_CoUpdateInfo.Stop();
    m_isOpened = true;
    m_scroll->ResetPosition();
    co_await Until([this] { return !m_scroll->IsSpring(); });
    // Copied, because an answer may replace m_data during the waits below.
    std::vector<DealerGacha_CellData> cells = m_data->listCellData;
    for (Ref<PaperDraw_DrawSlot> slot : m_listDrawSlot) {
        if (size_t(slot->GetIndex()) >= cells.size()) continue;
        // Cards that are open already take no time. With 30 closed ones the last starts to turn
        // after about 3 seconds, while earlier turns may still be going on.
        if (!slot->IsCap()) co_await Seconds(PAUSE);
        slot->UpdateData(cells[size_t(slot->GetIndex())]);
    }
    co_await Until([this] { return std::ranges::none_of(m_listDrawSlot, [](auto slot) { return slot->IsAction(); }); });
    for (Ref<PaperDraw_RewardSlot> slot : m_listRewardSlot) slot->UpdateCount();
    // m_isOpened is still true here, which makes WantedArea choose Reload instead of Reveal.
    co_await CoUpdateInfomation();
    m_isOpened = false;
}

// ---- Money, prices and the button that goes with them

void PaperDraw_UI::Refresh() {
    // An update that is still running is broken off, so that the later one decides what is shown.
    m_CoUpdateInfo.Stop();
    m_CoUpdateInfo = CoUpdateInfomation();
}

Routine PaperDraw_UI::CoUpdateInfomation() {
    for (USERINFO_TYPE purse : {USERINFO_TYPE::CASH_INFO, USERINFO_TYPE::COIN_INFO, USERINFO_TYPE::GENERAL_INVEN})
        co_await ItemManager::Fetch(purse, false);
    // After a failed INIT there is no board, and so no price.
    if (!m_data) co_return;
    ShowPrices();
    co_await ChangeArea(WantedArea());
}

void PaperDraw_UI::ShowPrices() {
    // 3 of 12 tries fill a quarter of the bar; a board without tries would divide by zero.
    m_prograss->Set(m_data->maxTryCount > 0 ? float(m_data->nowTryCount) / float(m_data->maxTryCount) : 0);
    m_nextPrice->Show(DrawPrice::OfDraw(*m_table, m_data->nextPriceType, m_data->nextPriceCount));
    m_defaultPrice->Show(DrawPrice::OfReset(*m_table));
    m_labelNowTrun->SetText(std::to_string(m_data->nowTryCount));
    m_totalDraw->SetText(std::to_string(m_data->maxTryCount));
}

// Whoever draws at a public board has no say in when it ends.
PaperDraw_UI::ResetArea PaperDraw_UI::WantedArea() const {
    auto type = ePaperDraw_Type(m_table->paperdraw_type);
    bool isPublic = type == ePaperDraw_Type::PaperDraw_Public || type == ePaperDraw_Type::CapsuleDraw_Public;
    if (!m_isClear) return m_table->is_reset_button == 1 ? ResetArea::PaidReset : ResetArea::Nothing;
    if (isPublic) return ResetArea::Nothing;
    return m_isOpened ? ResetArea::Reload : ResetArea::Reveal;
}

Routine PaperDraw_UI::ChangeArea(ResetArea area) {
    constexpr int STEPS = 20;
    constexpr float STEP_SECONDS = 0.05f;
    m_changeBtn->SetAlpha(0);  // a change may have been broken off
    if (area == m_area) co_return;
    // These two areas are changed behind an animation that fills in 20 steps of 0.05 s, about a
    // second, and empties as slowly. The others are switched at once.
    bool isChange = area == ResetArea::Reveal || area == ResetArea::Reload;
    m_changeBtn->SetAlpha(isChange);
    for (int step = 1; isChange && step <= STEPS; ++step) {
        m_changeBtn->Set(float(step) / STEPS);
        co_await Seconds(STEP_SECONDS);
    }
    // The buttons are swapped when the animation is full. m_area is set here too, so a change
    // broken off earlier is tried again by the next call.
    ShowArea(area);
    for (int step = STEPS - 1; isChange && step >= 0; --step) {
        m_changeBtn->Set(float(step) / STEPS);
        co_await Seconds(STEP_SECONDS);
    }
    m_changeBtn->SetAlpha(0);
}

void PaperDraw_UI::ShowArea(ResetArea area) {
    m_area = area;
    m_prograssCover->SetActive(area == ResetArea::Reveal || area == ResetArea::Reload);
    m_defaultPriceBtn->SetActive(area == ResetArea::PaidReset);
    m_defaultOkBtn->SetActive(area == ResetArea::Reveal);
    m_defaultBtn->SetActive(area == ResetArea::Reload);
}
