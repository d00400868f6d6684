/*
 * Runs the band panels above the songs and carries a picked band over to the option panel. A band
 * button takes the shared check mark, writes its band into ModeSetting through Choose() and then
 * calls BandChosen() on the bar above it. Show() is the one place where the state, both panels and
 * the list's dragging change, so they can't disagree. Closing also arrives through EventHub, which
 * the button behind a panel uses.
 */
#include "room/options/random_bar.h"

#include "app/resources_file_define.h"
#include "events/event_hub.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "room/options/mode_setting.h"

REFLECT(MusicItem_Randombar, Component, FIELDS(m_BPM, m_Level, m_BPMPanel, m_LevelPanel, m_Close),
        METHODS(PopBPM, PopLevel, Close))
REFLECT(RandomBandButton, Component, FIELDS(m_Check), METHODS(OnClick))
REFLECT(RandomBpmButton, RandomBandButton, FIELDS(m_BPMType))
REFLECT(RandomLevelButton, RandomBandButton, FIELDS(m_LevelType))
REFLECT(CloseRandomPanel, Component, METHODS(OnClick))

void MusicItem_Randombar::OnEnable() {
    EventHub::OnRandomClose.Add(this, &MusicItem_Randombar::Close);
    EventHub::OnRandombarRefresh.Add(this, &MusicItem_Randombar::Refresh);
    Close();
    Refresh();
}

void MusicItem_Randombar::OnDisable() {
    EventHub::OnRandomClose.Remove(this, &MusicItem_Randombar::Close);
    EventHub::OnRandombarRefresh.Remove(this, &MusicItem_Randombar::Refresh);
}

void MusicItem_Randombar::Show(RandomPanelState panel) {
    m_State = panel;
    m_BPMPanel->SetActive(panel == RandomPanelState::BPM);
    m_LevelPanel->SetActive(panel == RandomPanelState::LEVEL);
    m_Close->SetActive(panel != RandomPanelState::NONE);
    for (Ref<DragScrollView> drag : Object().GetAllInChildren<DragScrollView>(true))
        drag->SetEnabled(panel == RandomPanelState::NONE);
    // Registered at each opening. A panel may since have been closed by a tap, so BackClose()
    // looks at the state and returns false when nothing was left to close.
    if (panel != RandomPanelState::NONE) SoftKey::instance()->AddBackEvent(*this);
}

bool MusicItem_Randombar::BackClose() {
    if (!Object().IsActive() || m_State == RandomPanelState::NONE) return false;
    Close();
    return true;
}

void MusicItem_Randombar::Refresh() {
    Ref<ModeSetting> panel = ModeSetting::Inst();
    if (!panel) return;
    m_BPM->SetSpriteName(ResourcesFileDefine::ModeSetting::RandomBPM(int(panel->m_TempBPMSection)));
    m_Level->SetSpriteName(ResourcesFileDefine::ModeSetting::RandomLevel(int(panel->m_TempLevelSection)));
}

// The band must already be in ModeSetting, since Refresh() reads both sprite names from there.
void MusicItem_Randombar::BandChosen() {
    Refresh();
    Ref<ModeSetting> panel = ModeSetting::Inst();
    if (panel->AllowsRandomMusic()) panel->SelectRandomMusic();
    panel->UpdateMusicList();
    Close();
}

void RandomBandButton::OnEnable() {
    // The mark is shared, so a button whose band isn't chosen leaves it alone.
    if (ModeSetting::Inst() && IsChosen()) TakeCheck();
}

void RandomBandButton::OnClick() {
    TakeCheck();
    Choose();
    Object().GetInParents<MusicItem_Randombar>()->BandChosen();
}

void RandomBandButton::TakeCheck() {
    m_Check->SetParent(Object(), false);
    // Comes after the change of parent, because the 60 to the left are measured from the new one.
    m_Check->SetLocalPosition({-60, 0, 0});
}

bool RandomBpmButton::IsChosen() const {
    return ModeSetting::Inst()->m_TempBPMSection == m_BPMType;
}

void RandomBpmButton::Choose() const {
    ModeSetting::Inst()->SelectBPMSection(m_BPMType);
}

bool RandomLevelButton::IsChosen() const {
    return ModeSetting::Inst()->m_TempLevelSection == m_LevelType;
}

void RandomLevelButton::Choose() const {
    ModeSetting::Inst()->SelectLevelSection(m_LevelType);
}

void CloseRandomPanel::OnClick() {
    EventHub::RandomClose();
}
