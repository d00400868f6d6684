#include "room/slots/mode_record.h"

#include "core/rules/game_mode.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/user_info_types.h"

REFLECT(ModeRecord, Component,
        FIELDS(m_ModeRecord, m_ModePlayCountForm, m_ModeRecordTooltip, m_symbol, m_ModePlayCount, m_ModePlayCountCover,
               m_helpLines),
        METHODS(ToggleModeRecordTooltip))

namespace {

struct CountedMode {
    GAMEMODE classic, bubble;
    size_t marks;
    const char* symbol;
    TextEnum help;
};

const CountedMode* FindCountedMode(GAMEMODE mode) {
    using enum GAMEMODE;
    static const CountedMode MODES[] = {
        {FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE, 3, "wait_frozen_board_base", TextEnum::Frozen_Help},
        {FIGURE_CLASSIC, FIGURE_CLASSIC, 5, "wait_figure_board_base", TextEnum::Figure_Help},
        {DANGEROUS_POOL_CLASSIC, DANGEROUS_POOL_BUBBLE, 3, "wait_pool_board_base", TextEnum::PoolPartyHelp},
        {WINTER_SURVIVAL_CLASSIC, WINTER_SURVIVAL_BUBBLE, 3, "wait_wintersurvival_board_base",
         TextEnum::WinterSurvival_Help},
    };
    for (const CountedMode& row : MODES)
        if (mode == row.classic || mode == row.bubble) return &row;
    return nullptr;
}

void ShowFirst(const std::vector<Ref<Sprite>>& marks, size_t count) {
    for (size_t i = 0; i < marks.size(); ++i) marks[i]->SetAlpha(i < count ? 1 : 0);
}

}  // namespace

void ModeRecord::OnCreate() {
    EventHub::OnChangeGameMode.Add(this, &ModeRecord::OnChangeGameMode);
    EventHub::OnModeCount.Add(this, &ModeRecord::OnModeCount);
}

void ModeRecord::OnChangeGameMode(GAMEMODE mode) {
    m_currentMode = mode;
    const CountedMode* counted = FindCountedMode(mode);
    m_ModeRecord->SetActive(counted);
    if (!counted) return;
    ItemManager::UpdateUserInfo(USERINFO_TYPE::MODEPLAY_COUNT, false, mode);
    m_symbol->SetSpriteName(counted->symbol);
    m_ModeRecordTooltip->SetActive(false);
    m_ModePlayCountForm->SetLocalPosition({float(m_ModePlayCountCover.size() - counted->marks) * 10 + 490, 128, 0});
    ShowFirst(m_ModePlayCountCover, counted->marks);
    ShowFirst(m_ModePlayCount, 0);
}

void ModeRecord::OnModeCount(uint32_t mode, uint32_t, uint32_t daily, uint32_t, uint32_t, uint32_t) {
    const CountedMode* counted = FindCountedMode(m_currentMode);
    if (counted && GAMEMODE(mode) == m_currentMode) ShowFirst(m_ModePlayCount, std::min<size_t>(daily, counted->marks));
}

void ModeRecord::ToggleModeRecordTooltip() {
    m_ModeRecordTooltip->SetActive(!m_ModeRecordTooltip->IsSelfActive());
    const CountedMode* counted = FindCountedMode(m_currentMode);
    std::vector<std::string> lines = Text::Split(counted ? TextManager::GetText(counted->help) : "", '|');
    for (size_t i = 0; i < m_helpLines.size(); ++i)
        m_helpLines[i]->SetText(lines.size() == m_helpLines.size() ? lines[i] : "");
}
