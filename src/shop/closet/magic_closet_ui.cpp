/*
 * Turns what the player has put in into a box grade and two gauges. UpdateIcon adds up the cash
 * values, derives the grade and hands it to SetGrade, and Refresh then draws everything from the
 * stored fields. The gauge's own numbers arrive separately through an event, and m_max is 0 until
 * then. Whether lucky coins are in is known to m_Inven, not here.
 */
#include "shop/closet/magic_closet_ui.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/windows/chance_notice_ui.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "shop/closet/inventory_ui.h"
#include "shop/items/small_buttons.h"

REFLECT(MagicCloset_UI, Component,
        FIELDS(m_Inven, m_Icon, m_BoxSprite, m_LuckyCoinButton, SynthesisButton, m_LuckyCoinLabel, m_hint, MainGauge,
               AddGauge, CoverGaugeSprite),
        METHODS(UseLuckyCoin, OnClickChanceNotice))

static constexpr int BEST_BOX = 5;

// What must have gone in for the grade after this one. The best one has the price in lucky coins in this place.
static int StepAfterBox(int grade) {
    const std::vector<int>& steps = BinaryDataReader::arrRareGrade;
    // A grade without an entry gets the largest int as its step, so the climb in UpdateIcon stops
    // there.
    return size_t(grade) < steps.size() ? steps[size_t(grade)] : std::numeric_limits<int>::max();
}

void MagicCloset_UI::OnCreate() {
    // The handler is added before the request, so that it is in place when the answer comes.
    EventHub::OnMagicClosetGauge.Add(this, &MagicCloset_UI::InitializeMagicGauge);
    ItemManager::UpdateUserInfo(USERINFO_TYPE::MAGICCLOSET_GAUGE, true);
}

void MagicCloset_UI::InitializeMagicGauge(uint32_t max, uint32_t current, bool hasRare1, bool hasRare2) {
    m_max = max;
    m_current = current;
    m_hasRare1 = hasRare1;
    m_hasRare2 = hasRare2;
    if (HasBothRare()) SynthesisButton->SetInteractive(false);
    m_Inven->ShowTickets();
    Refresh();
}

// ---- What is in it

void MagicCloset_UI::RemoveAll() {
    for (const auto& icon : m_Icon) icon->Empty();
    m_TotalCash = 0;
    SetGrade(0);
}

void MagicCloset_UI::UpdateIcon(const MagicClosetChoice& choice) {
    m_TotalCash = 0;
    size_t shown = 0;
    for (const auto& [type, slots] : choice)
        for (const auto& [slot, item] : slots) {
            // What finds no free icon isn't drawn but still counts in the total.
            if (shown < m_Icon.size()) m_Icon[shown++]->AddItem(item);
            m_TotalCash += item->Cash_Indefinite();
        }
    m_hint->SetActive(shown == 0);
    for (; shown < m_Icon.size(); ++shown) m_Icon[shown]->Empty();
    // If the steps for grades 1 and 2 were 100 and 300, a total of 250 would pass the first, fail
    // the second and end at grade 2.
    int grade = 1;
    while (grade < BEST_BOX && m_TotalCash >= StepAfterBox(grade)) ++grade;
    SetGrade(grade);
}

// Lucky coins were meant for the grade that it had.
void MagicCloset_UI::SetGrade(int grade) {
    // The exchange gives the old grade, so the coins are taken out only on a real change. Refresh
    // runs either way, since the total can differ within one grade.
    if (std::exchange(m_NowGrade, grade) != grade) m_Inven->UseLuckyCoin(0);
    Refresh();
}

void MagicCloset_UI::Refresh() {
    bool isLucky = m_Inven->IsMagicClosetLuckyCoin();
    float added = isLucky ? float(m_TotalCash) * 1.5f : float(m_TotalCash);
    float gathered = m_max == 0 ? 0 : float(m_current) / float(m_max);
    // With 40 of 100 gathered and a total of 50, this is 0.9. Lucky coins make the 50 count as 75,
    // which gives 1.15, a full gauge.
    float expected = m_max == 0 ? 0 : (float(m_current) + added) / float(m_max);
    bool isFull = expected >= 1;
    MainGauge->Set(std::min(gathered, 1.f));
    AddGauge->Set(std::min(expected, 1.f));
    CoverGaugeSprite->SetActive(isFull);

    // A full gauge goes before lucky coins, and these before the grade. Grade 0, left by
    // RemoveAll, shows box 1.
    int box = isFull ? 7 : isLucky ? 6 : std::max(m_NowGrade, 1);
    m_BoxSprite->SetSpriteName(fmt::format("closet_popup_level{}", box));
    m_LuckyCoinButton->Object().SetActive(m_NowGrade == BEST_BOX);
    m_LuckyCoinButton->SetNormalSprite(isLucky ? "closet_popup_btn_lcoin_active" : "closet_popup_btn_lcoin");
    m_LuckyCoinLabel->SetText(m_NowGrade == BEST_BOX ? std::to_string(StepAfterBox(BEST_BOX)) : "");
}

// ---- Buttons

void MagicCloset_UI::UseLuckyCoin() {
    int price = StepAfterBox(BEST_BOX);
    if (int64_t(PlayerInfo::Inst()->Mileage()) < price)
        return UIManager::Inst()->Popup_Message(TextEnum::MagicCloset_LuckyCoinError);
    // A second tap takes the coins out again by setting the amount to 0.
    m_Inven->UseLuckyCoin(m_Inven->IsMagicClosetLuckyCoin() ? 0 : uint32_t(price));
    Refresh();
}

void MagicCloset_UI::OnClickChanceNotice() {
    ChanceNoticeUI::OpenFor("MAGICCLOSET");
}
