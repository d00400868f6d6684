/*
 * Shows one song as a row of a list and passes touches on to the settings panel. Setting rewrites
 * the title, singer and pictures only when the song or filter has changed, but refreshes the
 * record, numbers, focus and download mark on each call, since those depend on the panel and the
 * device. A song with the id 0 is the random entry. While enabled, the row listens for finished
 * downloads to end its mark.
 */
#include "room/music_item.h"

#include "app/resources_file_define.h"
#include "core/screens/ui_manager.h"
#include "core/sound/juke_box.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/move_label.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/options/mode_setting.h"
#include "room/options/music_list_wrap.h"

REFLECT(MusicItemDown, DownloadMark)
REFLECT(MusicItem, Component, FIELDS(m_Random), METHODS(OnClick))
REFLECT(MusicItemContainer, Component)

// ---- The song

void MusicItem::OnCreate() {
    auto find = [this](const char* name, auto& part) {
        using Part = std::remove_reference_t<decltype(*part)>;
        // The component to look for follows from the field's type, so a Ref<Sprite> asks for a
        // Sprite. A missing child leaves the field null, which is why the other methods test each
        // part before using it.
        if (Ref<SceneObject> child = Object().FindChild(name)) part = child->Get<Part>();
    };
    m_Base = Object().Get<Sprite>();
    find("Label", m_Label);
    find("TitlePanel", m_Title);
    find("Singer", m_Singer);
    find("Time", m_Time);
    find("BPM", m_BPM);
    find("Level", m_Level);
    find("Record", m_Record);
    find("Down", m_DownIcon);
}

void MusicItem::OnEnable() {
    EventHub::OnDownloadAsset.Add(this, &MusicItem::DownloadAsset);
}

void MusicItem::OnDisable() {
    EventHub::OnDownloadAsset.Remove(this, &MusicItem::DownloadAsset);
}

void MusicItem::DownloadAsset(const ABInfo& info) {
    if (m_Info && m_DownIcon && info.AssetName == m_Info->m_AssetName) m_DownIcon->DownEnd();
}

bool MusicItem::IsMissing() const {
    // The random entry has nothing to download, so it never counts as missing.
    return m_Info && m_Info->m_ID != 0 && !JukeBox::IsDownloaded(*m_Info);
}

void MusicItem::ShowDownload() const {
    if (!m_DownIcon) return;
    if (IsMissing())
        m_DownIcon->Pop();
    else
        m_DownIcon->Hide();
}

void MusicItem::ShowFocus(bool hasFocus) const {
    using Names = ResourcesFileDefine::ModeSetting;
    if (m_Base) m_Base->SetSpriteName(hasFocus ? Names::MusicSlot_Focuson : Names::MusicSlot_Focusoff);
}

void MusicItem::ShowNumbers(const std::string& time, const std::string& bpm) const {
    if (m_Time) m_Time->SetText(time);
    if (m_BPM) m_BPM->SetText(bpm);
}

void MusicItem::ShowSong() {
    using Names = ResourcesFileDefine::ModeSetting;
    bool isReal = m_Info->m_ID != 0;
    bool isHot = m_currentFilter == MusicFilter::HOT || m_Info->m_isHotMusic;
    // Random goes before hot, and hot before the song's own label. Under the HOT filter each real
    // song gets the hot label.
    if (m_Label) m_Label->SetSpriteName(Names::Label(!isReal ? "RANDOM" : isHot ? "HOT" : m_Info->m_Label));
    if (m_Title) m_Title->SetText(isReal ? m_Info->Title() : TextManager::GetText(TextEnum::Text_Random));
    if (m_Singer) m_Singer->SetText(isReal ? m_Info->Singer() : "");
    if (m_Level && isReal) m_Level->SetSpriteName(Names::Level(m_Info->m_Level));
    if (m_Random) m_Random->SetActive(!isReal);
}

void MusicItem::Setting(Song info, MusicFilter filter) {
    if (!info) return;
    // Compares the pointers, not the songs' contents, and has to come before the move below.
    bool hasChanged = info != m_Info || filter != m_currentFilter;
    m_Info = std::move(info);
    m_currentFilter = filter;
    if (hasChanged) ShowSong();
    bool isReal = m_Info->m_ID != 0;
    Ref<ModeSetting> panel = Object().GetInParents<ModeSetting>(true);
    bool showsRecord = panel && panel->EnableRecordLabel();
    if (m_Record) {
        m_Record->SetEnabled(isReal && showsRecord);
        // Only records 0 to 3 have a picture: 2 gives "wsetting_music_tag_star2". Other values
        // leave the sprite unchanged.
        if (m_Info->Record >= 0 && m_Info->Record <= 3)
            m_Record->SetSpriteName(fmt::format("wsetting_music_tag_star{}", m_Info->Record));
    }
    // Time and tempo give way to the record: when the panel shows records, both texts are emptied.
    bool hasNumbers = isReal && !showsRecord;
    ShowNumbers(hasNumbers ? std::to_string(m_Info->Time()) : "", hasNumbers ? std::to_string(m_Info->m_BPM) : "");
    ShowFocus(panel && panel->IsChosen(*m_Info));
    ShowDownload();
}

void MusicItem::OnClick() {
    Ref<ModeSetting> panel = Object().GetInParents<ModeSetting>();
    if (!panel || !m_Info) return;
    if (m_Info->m_ID == 0 && !panel->AllowsRandomMusic())
        return UIManager::Inst()->Popup_Message(TextEnum::CannotSelectMusic_Random);
    panel->SelectMusic(m_Info);
    // Comes after SelectMusic, because a row takes its focus from the panel's IsChosen.
    Object().GetInParents<MusicListWrap>()->DataUpdate();
    // Starts the mark only for a song that isn't here yet. DownloadAsset ends it when an asset of
    // the same name arrives.
    if (IsMissing() && m_DownIcon) m_DownIcon->DownStart();
}

void MusicItemContainer::SetInfo(MusicItem::Song info, MusicFilter filter) {
    // Undoes an earlier SetOff, so a container can be used again for another song.
    Object().SetActive(true);
    if (auto item = Object().GetInChildren<MusicItem>(true)) item->SetInfo(std::move(info), filter);
}
