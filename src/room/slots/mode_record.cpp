/*
 * Shows how many of a mode's counted games the player has done today, as lit marks over a row of
 * frames. A change of mode reads ModeRoom's playCount, lays out the frames and asks for the user's
 * counts. The answer comes back through OnModeCount, which lights the marks.
 */
#include "room/slots/mode_record.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_room.h"
#include "requests/user_info_types.h"

REFLECT(ModeRecord, Component,
        FIELDS(m_ModeRecord, m_ModePlayCountForm, m_ModeRecordTooltip, m_symbol, m_ModePlayCount, m_ModePlayCountCover,
               m_helpLines),
        METHODS(ToggleModeRecordTooltip))

namespace {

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
    const ModeRoom::PlayCount& count = ModeRoom::Of(mode).playCount;
    m_ModeRecord->SetActive(count.marks);
    if (!count.marks) return;
    ItemManager::UpdateUserInfo(USERINFO_TYPE::MODEPLAY_COUNT, false, mode);
    m_symbol->SetSpriteName(count.symbol);
    m_ModeRecordTooltip->SetActive(false);
    // Each unused frame moves the form 10 to the right: with five frames and three marks, x is 2 *
    // 10 + 490 = 510.
    m_ModePlayCountForm->SetLocalPosition({float(m_ModePlayCountCover.size() - count.marks) * 10 + 490, 128, 0});
    ShowFirst(m_ModePlayCountCover, count.marks);
    // The marks stay dark until the count for this mode arrives.
    ShowFirst(m_ModePlayCount, 0);
}

void ModeRecord::OnModeCount(uint32_t mode, uint32_t, uint32_t daily, uint32_t, uint32_t, uint32_t) {
    // An answer for a mode that has been left meanwhile is dropped. Seven games with three marks
    // light three.
    if (GAMEMODE(mode) == m_currentMode)
        ShowFirst(m_ModePlayCount, std::min<size_t>(daily, ModeRoom::Of(m_currentMode).playCount.marks));
}

void ModeRecord::ToggleModeRecordTooltip() {
    m_ModeRecordTooltip->SetActive(!m_ModeRecordTooltip->IsSelfActive());
    const ModeRoom::PlayCount& count = ModeRoom::Of(m_currentMode).playCount;
    std::vector<std::string> lines = Text::Split(count.marks ? TextManager::GetText(count.help) : "", '|');
    // The text is shown only if it splits into exactly as many lines as there are labels;
    // otherwise they are blanked.
    for (size_t i = 0; i < m_helpLines.size(); ++i)
        m_helpLines[i]->SetText(lines.size() == m_helpLines.size() ? lines[i] : "");
}
