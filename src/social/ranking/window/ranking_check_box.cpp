/*
 * Lets the player tick which songs the ranking list shows, working on a copy of the list's filter.
 * Open takes the copy from RankingListUI, each touched tick goes up to the panel, which changes
 * the copy and redraws the ticks, and Confirm hands it back. Cancel only hides the panel, so the
 * list keeps the filter it had.
 */
#include "social/ranking/window/ranking_check_box.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "social/ranking/window/ranking_list_ui.h"

REFLECT(Ranking_CheckBox, Component, FIELDS(m_Container, m_FilterLabel), METHODS(Open, Confirm, Cancel))

void Ranking_CheckBox::OnStart() {
    m_FilterLabel->SetText(TextManager::GetText(TextEnum::Ranking_Filter_Music));
}

std::span<bool> Ranking_CheckBox::Flags(SongGroup group) {
    if (group == SongGroup::BPM) return m_songs.BPM;
    if (group == SongGroup::Level) return m_songs.Level;
    return m_songs.Record;
}

void Ranking_CheckBox::Open() {
    m_songs = Scene::FindFirst<RankingListUI>()->Songs();
    m_Container->SetActive(true);
    Refresh();
}

void Ranking_CheckBox::Refresh() {
    for (Ref<Ranking_CheckBox_Item> item : m_Container->GetAllInChildren<Ranking_CheckBox_Item>(true))
        item->Refresh(Flags(item->Group));
}

// Index 0 stands for the whole group, so one touch can change more than its own tick; that is why
// all are drawn again.
void Ranking_CheckBox::Toggle(SongGroup group, int index) {
    std::span<bool> flags = Flags(group);
    SongFilter::Set(flags, size_t(index), !flags[size_t(index)]);
    Refresh();
}

void Ranking_CheckBox::Confirm() {
    Cancel();
    Scene::FindFirst<RankingListUI>()->SetSongs(m_songs);
}

void Ranking_CheckBox::Cancel() {
    m_Container->SetActive(false);
}

// ---- A tick

REFLECT(Ranking_CheckBox_Item, Component, FIELDS(Group, Index, m_Check), METHODS(OnClick))

void Ranking_CheckBox_Item::OnClick() {
    Object().GetInParents<Ranking_CheckBox>(true)->Toggle(Group, Index);
}

void Ranking_CheckBox_Item::Refresh(std::span<const bool> flags) {
    m_Check->SetActive(flags[size_t(Index)]);
}
