/*
 * Fills a song's row in the play list window and passes its taps on. A tap on the row selects the
 * song in the window and, if it is missing, starts its download; a tap on the box goes from
 * PlayList_Checker up to SelectItem of the row, which changes the song record itself. A tap on a
 * column head asks its PlayListWrap to sort.
 */
#include "core/widgets/play_list_rows.h"

#include "app/resources_file_define.h"
#include "core/widgets/move_label.h"
#include "core/widgets/play_list_window.h"
#include "core/widgets/play_list_wrap.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(PlayList_MusicItem, MusicItem)
REFLECT(PlayList_Checker, Component, METHODS(OnClick))
REFLECT(PlayList_MusicItemSorting, Component, FIELDS(m_Type, m_Target), METHODS(OnClick))

void PlayList_MusicItem::OnCreate() {
    MusicItem::OnCreate();
    m_PlayListWrap = Object().GetInParents<PlayListWrap>(true);
    m_PlayListWindow = Object().GetInParents<PlayListWindow>(true);
}

Ref<PlayList_Checker> PlayList_MusicItem::Checker() {
    if (!m_Checker) m_Checker = Object().GetInChildren<PlayList_Checker>(true);
    return m_Checker;
}

void PlayList_MusicItem::SetActiveChecker(bool enable) {
    if (Checker()) m_Checker->Object().SetActive(enable);
}

void PlayList_MusicItem::Setting(Song info, MusicFilter) {
    if (!info) return;
    // Texts and label change only with another record. The tick, the focus and the download icon
    // are set at each call, since they can change while the song stays the same.
    if (info != m_Info) {
        if (m_Label) m_Label->SetSpriteName(ResourcesFileDefine::ModeSetting::Label(info->m_Label));
        if (m_Title) m_Title->SetText(info->Title());
        if (m_Singer) m_Singer->SetText(info->Singer());
        ShowNumbers(std::to_string(info->Time()), std::to_string(info->m_BPM));
    }
    m_Info = std::move(info);
    if (Checker()) m_Checker->AcitiveChecker(m_Info->m_isSelectedMusic);
    const Song& focused = m_PlayListWindow->FocusedMusic();
    // Compared by m_ID, so another record of the same song has the focus too.
    ShowFocus(focused && focused->m_ID == m_Info->m_ID);
    ShowDownload();
}

void PlayList_MusicItem::OnClick() {
    if (!m_Info) return;
    m_PlayListWindow->SelectMusic(m_Info);
    m_PlayListWrap->DataUpdate();
    if (IsMissing() && m_DownIcon) m_DownIcon->DownStart();
}

void PlayList_MusicItem::SelectItem() {
    if (!m_Info) return;
    m_Info->SetIsSelectedMusic(!m_Info->m_isSelectedMusic);
    // Counts up when the tick goes away too, so a song ticked again gets a new number, not its old
    // one.
    m_Info->PlayListID = ++m_PlayListWindow->PlayListIndex;
    m_Checker->AcitiveChecker(m_Info->m_isSelectedMusic);
}

void PlayList_Checker::OnClick() {
    if (auto row = Object().GetInParents<PlayList_MusicItem>()) row->SelectItem();
}

void PlayList_Checker::AcitiveChecker(bool enable) {
    if (Ref<SceneObject> tick = Object().FindChild("Checker")) tick->SetActive(enable);
}

void PlayList_MusicItemSorting::OnClick() {
    if (m_Target) m_Target->Sorting(m_Type);
}
