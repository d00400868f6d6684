/*
 * Lets the player choose the songs of the jukebox, hear samples of them and store the choice.
 * MakeList marks the stored songs and hands the list to the PlayListWrap, which both tabs show
 * through different filters; ticks and places are kept in the song records. OnConfirm turns the
 * ticks into text, then stores it if need be and starts the jukebox, either at once or after
 * WaitForDownload has fetched the missing songs. OnDisable cleans up, whether the window is hidden
 * or removed.
 */
#include "core/widgets/play_list_window.h"

#include "app/player_prefs_manager.h"
#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "assets/asset_use.h"
#include "core/rules/custom_function_texts.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "core/widgets/play_list_rows.h"
#include "core/widgets/play_list_wrap.h"
#include "data/tables/ordered_map.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/log.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "play/row/mode_row.h"
#include "requests/feedback.h"

REFLECT(PlayListWindow, Component,
        FIELDS(m_PlayListWrap, m_UpButton, m_DownButton, m_DeleteButton, m_RandomButton, m_MuteButton, m_SearchButton,
               m_NewButton, m_AllButton, m_SearchInput, m_Audio, m_MusicScrollParent, m_MusicScrollPanel),
        METHODS(OnPlayList, OnMusicList, OnUpMusic, OnDownMusic, OnDeleteMusic, OnRandomMusicList, OnMuteMusic,
                OnSearchMusicList, OnSearchMusic, OnNewList, OnAllCheckMusicList, OnConfirm, OnCancel))

using SettingNames = ResourcesFileDefine::ModeSetting;

// The column heads take a strip from the list.
static constexpr glm::vec3 PLAY_LIST_PLACE{172, -63, 0}, MUSIC_LIST_PLACE{172, -123, 0};
// Read as centre and size, both regions end at the same lower edge: -63 + 34 - 214 and -123 + 64 -
// 184 are both -243. The upper edge goes from 185 down to 125, so places and regions have to be
// changed together.
static constexpr glm::vec4 PLAY_LIST_REGION{-62, 34, 1260, 428}, MUSIC_LIST_REGION{-62, 64, 1260, 368};

// ---- Opening

void PlayListWindow::OnCreate() {
    Ref<SceneObject> heads = Object().FindChild("MusicList/Label");
    m_arrow = heads->FindChild("Arrow")->Get<Sprite>();
    m_arrow->SetAlpha(0);
    for (Ref<TouchBox> box : heads->GetAllInChildren<TouchBox>(true)) m_LabelBoxList.push_back(box);
    for (auto row : Object().GetAllInChildren<PlayList_MusicItem>(true)) m_ItemList.push_back(row);
    m_PlayListButton = Object().FindChild("PlayListTap")->Get<Button>();
    m_MusicListButton = Object().FindChild("MusicListTap")->Get<Button>();
    m_PlayListWrap->SetItemInfo(MakeList());
}

static void ChooseStored(MusicInfo& song, int place) {
    song.SetSortingID(song.m_SortingID);
    song.PlayListID = place;
}

std::vector<PlayListWindow::Song> PlayListWindow::MakeList() {
    std::vector<Song> songs = SoundManager::MusicInfoTable()->GetMusicInfo();
    m_preData = PlayerPrefsManager::GetPlayListData();
    // Pairs of song ID and place, as ListAsText writes them: "12:1,40:2" puts song 12 at place 1
    // and song 40 at place 2. Nothing stored is read as an empty text.
    OrderedMap<int, int> places = CustomFunction::StringToDictionary(m_preData.value_or(""));
    for (const Song& song : songs) {
        if (!places.contains(song->m_ID)) continue;
        ChooseStored(*song, places.at(song->m_ID));
        // Ends as the highest place in use, from which PlayList_MusicItem::SelectItem counts on:
        // with 3 and 7 stored, the next song ticked gets 8.
        PlayListIndex = std::max(PlayListIndex, song->PlayListID);
    }
    if (PlayListIndex > 0) return songs;
    // Nothing was ever chosen, or nothing of it is left: all that can be played at once, the first song last.
    PlayListIndex = int(songs.size());
    // Of five songs the first gets place 5 and the last place 1; songs passed over leave gaps.
    for (size_t i = 0; i < songs.size(); ++i)
        if (songs[i]->IsPlayJukeBox() && JukeBox::IsDownloaded(*songs[i]))
            ChooseStored(*songs[i], PlayListIndex - int(i));
    return songs;
}

void PlayListWindow::OnStart() {
    OnPlayList();
    SetMuteMusic();
    m_preRandomValue = PlayerPrefsManager::GetShufflePlayListFlag() != 0;
    // This call switches to and fro, so it is made only when the stored flag is on.
    if (m_preRandomValue) OnRandomMusicList();
}

// ---- Tabs and filters

void PlayListWindow::ShowTap(PlayListTap tap) {
    m_CurrentTap = tap;
    bool isPlayList = tap == PlayListTap::PLAYLIST;
    m_PlayListButton->SetNormalSprite(isPlayList ? SettingNames::PlayListButton_On : SettingNames::PlayListButton_Off);
    m_MusicListButton->SetNormalSprite(isPlayList ? SettingNames::MusicListButton_Off
                                                  : SettingNames::MusicListButton_On);
    for (const auto& button : {m_UpButton, m_DownButton, m_DeleteButton, m_RandomButton, m_MuteButton})
        button->Object().SetActive(isPlayList);
    for (const auto& button : {m_SearchButton, m_NewButton, m_AllButton}) button->Object().SetActive(!isPlayList);
    m_MusicScrollParent->SetLocalPosition(isPlayList ? PLAY_LIST_PLACE : MUSIC_LIST_PLACE);
    m_MusicScrollPanel->SetBaseClip(isPlayList ? PLAY_LIST_REGION : MUSIC_LIST_REGION);
}

void PlayListWindow::OnPlayList() {
    if (m_CurrentTap == PlayListTap::PLAYLIST) return;
    ShowTap(PlayListTap::PLAYLIST);
    m_PlayListWrap->SetFilter(MusicFilter::SELECT);
    for (const auto& row : m_ItemList) row->SetActiveChecker(false);
    for (const auto& head : m_LabelBoxList) head->Object().SetActive(false);
    // An alpha of 1 means that the arrow marks a column. It is hidden with the heads, and
    // m_arrowIsActived lets OnMusicList bring it back.
    if (m_arrow->Alpha() != 1) return;
    m_arrow->SetAlpha(0);
    m_arrowIsActived = true;
}

void PlayListWindow::OnMusicList() {
    if (m_CurrentTap == PlayListTap::MUSICLIST) return;
    ShowTap(PlayListTap::MUSICLIST);
    // A search can't be restored by its enum value alone; it needs the text it was made with.
    if (m_MusicFilter == MusicFilter::SEARCH)
        m_PlayListWrap->SetFilter(m_SearchStr.value_or(""));
    else
        m_PlayListWrap->SetFilter(m_MusicFilter);
    for (const auto& row : m_ItemList) row->SetActiveChecker(true);
    for (const auto& head : m_LabelBoxList) head->Object().SetActive(true);
    if (std::exchange(m_arrowIsActived, false)) m_arrow->SetAlpha(1);
}

// Changes only m_MusicFilter and the pictures, so the callers have to set the filter of the
// PlayListWrap themselves. ALL has no picture here: both buttons go off.
void PlayListWindow::SetFilterButton(MusicFilter filter) {
    if (filter == m_MusicFilter) return;
    m_MusicFilter = filter;
    m_NewButton->SetNormalSprite(filter == MusicFilter::NEW ? SettingNames::MusicTap_FIlter_New_on
                                                            : SettingNames::MusicTap_FIlter_New_off);
    m_SearchButton->SetNormalSprite(filter == MusicFilter::SEARCH ? SettingNames::MusicTap_FIlter_Search_on
                                                                  : SettingNames::MusicTap_FIlter_Search_off);
}

void PlayListWindow::OnSearchMusic() {
    std::string text = m_SearchInput->Value();
    if (text == m_SearchStr) return;
    SetFilterButton(MusicFilter::SEARCH);
    m_SearchStr = text;
    m_PlayListWrap->SetFilter(text);
}

void PlayListWindow::OnSearchMusicList() {
    // While no search is on, a tap only selects the input field, and OnSearchMusic does the
    // search. While one is on, the tap ends it.
    if (m_MusicFilter != MusicFilter::SEARCH) return m_SearchInput->SetSelected(true);
    SetFilterButton(MusicFilter::ALL);
    m_PlayListWrap->SetFilter(MusicFilter::ALL);
}

void PlayListWindow::OnNewList() {
    // Has to come first, since the next line reads the m_MusicFilter that it sets.
    SetFilterButton(m_MusicFilter == MusicFilter::NEW ? MusicFilter::ALL : MusicFilter::NEW);
    m_PlayListWrap->SetFilter(m_MusicFilter);
}

void PlayListWindow::AllCheckMusicList(bool isAll) {
    m_OnAllSelect = isAll;
    m_AllButton->SetNormalSprite(isAll ? SettingNames::MusicTap_FIlter_Check_On
                                       : SettingNames::MusicTap_FIlter_Check_Off);
}

void PlayListWindow::OnAllCheckMusicList() {
    AllCheckMusicList(!m_OnAllSelect);
    m_PlayListWrap->SelectAll(m_OnAllSelect);
}

void PlayListWindow::OnUpMusic() {
    m_PlayListWrap->MoveUp();
}
void PlayListWindow::OnDownMusic() {
    m_PlayListWrap->MoveDown();
}
void PlayListWindow::OnDeleteMusic() {
    m_PlayListWrap->DeleteCurrentMusic();
}

void PlayListWindow::OnRandomMusicList() {
    // Nothing is stored yet: StoreShuffle does that once the player has confirmed.
    m_OnRandom = !m_OnRandom;
    m_RandomButton->SetNormalSprite(m_OnRandom ? SettingNames::MusicTap_Filter_Shuffle_On
                                               : SettingNames::MusicTap_Filter_Shuffle_Off);
}

// ---- What is heard

void PlayListWindow::SetMuteMusic() {
    bool isMute = SoundManager::Inst()->m_isMute;
    m_MuteButton->SetNormalSprite(isMute ? SettingNames::MusicTap_Filter_Mute_On
                                         : SettingNames::MusicTap_Filter_Mute_Off);
    if (m_Audio) m_Audio->SetVolume(isMute ? 0 : SoundManager::Inst()->OptionBGMVolume());
}

void PlayListWindow::OnMuteMusic() {
    SoundManager& sound = *SoundManager::Inst();
    sound.m_isMute = !sound.m_isMute;
    // While a sample plays, the background music is at 0 and has to stay there, so only the sample
    // follows the switch. OnDisable sets the music by m_isMute later.
    if (!m_isPlaySampleMusic) sound.SetBGMVolume(sound.m_isMute ? 0 : 1);
    SetMuteMusic();
}

void PlayListWindow::SelectMusic(const Song& info) {
    // Only the first song tapped has to silence the background music; the flag stays set until
    // OnDisable.
    if (!std::exchange(m_isPlaySampleMusic, true)) SoundManager::Inst()->SetBGMVolume(0);
    m_TempSelectMusic = info;
    // If A plays, B is tapped and still loading, and A is tapped again, A plays on and B no longer
    // cuts in.
    if (m_sample.Holds(info)) return m_sample.ForgetLoad();  // another one may be on its way
    m_sample.PlaysOn(m_Audio);
    m_sample.Load(info, {this, &PlayListWindow::SampleArrived});
}

void PlayListWindow::SampleArrived() {
    if (!m_Audio) return Log::Error("PlayListWindow.AssetLoad() m_Audio is null");
    m_Audio->Play();
}

// ---- Storing

std::string PlayListWindow::ListAsText() const {
    // The pairs follow the present order of the list, so the same choice sorted in another way
    // makes another text, and OnConfirm takes it for a change.
    std::string text;
    for (const Song& song : m_PlayListWrap->MusicInfoList())
        if (song->m_isSelectedMusic)
            text += fmt::format("{}{}:{}", text.empty() ? "" : ",", song->m_ID, song->PlayListID);
    return text;
}

static bool IsToBeDownloaded(const std::shared_ptr<MusicInfo>& song) {
    return song->m_isSelectedMusic && !JukeBox::IsDownloaded(*song);
}

// Each list has records of its own.
static bool IsSameSong(const std::shared_ptr<MusicInfo>& a, const std::shared_ptr<MusicInfo>& b) {
    // If either is null they count as different.
    return a && b && a->BaseInfo() == b->BaseInfo();
}

void PlayListWindow::OnConfirm() {
    UIManager& ui = *UIManager::Inst();
    // Kept in a member because StoreList writes it later, perhaps only after the downloads.
    m_strData = ListAsText();
    if (m_strData.empty()) return ui.Popup_Message(TextEnum::Error_NoneSelect);
    // During a game the window closes without storing anything.
    if (SceneManager::InGameMode()) {
        ui.Popup_Message(TextEnum::CantnotUse_Ingame);
        return CloseWindow();
    }
    // With songs missing, nothing is stored yet and the window stays open; IsResourcesDownload
    // goes on from here if the answer is yes.
    if (std::ranges::any_of(m_PlayListWrap->MusicInfoList(), IsToBeDownloaded))
        return ui.Popup_YesOrNo(TextEnum::ExistNotDownloadedMusic, {this, &PlayListWindow::IsResourcesDownload});
    StoreShuffle();
    // Shuffle counts both as it is now and as it was when the window started, so switching it off
    // also makes the jukebox take up the list anew.
    if (m_strData != m_preData || m_OnRandom || m_preRandomValue) {
        StoreList();
        RefreshPlayList();
    } else if (m_isPlaySampleMusic && !IsSameSong(m_sample.Now(), SoundManager::JukeBox()->m_Now())) {
        // The list is the same, but the player last heard a sample of another song than the
        // jukebox has, so the jukebox goes over to that one.
        RefreshPlayList();
    }
    CloseWindow();
}

void PlayListWindow::StoreShuffle() const {
    PlayerPrefsManager::SetShufflePlayList(m_OnRandom);
}

void PlayListWindow::StoreList() const {
    PlayerPrefsManager::SetPlayListData(m_strData);
}

void PlayListWindow::RefreshPlayList() {
    // Has to run before CloseWindow, since OnDisable lets go of the sample that is read here.
    SoundManager::JukeBox()->ResetPlayList(m_sample.Now());
    SoundManager::JukeBox()->PlayFromPlayList(m_sample.Now());
}

void PlayListWindow::IsResourcesDownload(bool isYes) {
    // A second yes must not replace the routine that is still downloading.
    if (!isYes || m_download.IsRunning()) return;
    StoreShuffle();
    m_download = WaitForDownload();
}

Routine PlayListWindow::WaitForDownload() {
    Busy busy = Busy::Spinner();
    // A copy: the list may be sorted anew meanwhile.
    for (const Song& song : std::vector<Song>(m_PlayListWrap->MusicInfoList()))
        if (IsToBeDownloaded(song)) co_await Download(song);
    busy.End();
    // Stores the text made in OnConfirm, before the downloads began. It comes after the loop, so a
    // list with a song that failed to arrive isn't stored.
    StoreList();
    RefreshPlayList();
    CloseWindow();
}

Routine PlayListWindow::Download(Song song) {
    AssetUse download;
    bool hasArrived = false;
    // The callback writes to a local of this routine, which therefore must not return while the
    // load is pending.
    download.LoadSong(song, {download, [&](const AssetUse::Sound& clip) { hasArrived = clip != nullptr; }});
    // Waits for the end of the load, not for hasArrived: a load that fails leaves that false, and
    // the wait would never end.
    co_await Until([&] { return !download.IsPending(); });
    if (hasArrived) co_return;
    // One that doesn't come ends it all: the window stays as it is, and the player can try again.
    Feedback::NoAnswer();
    // WaitForDownload doesn't go on after this, so the list isn't stored; the shuffle setting has
    // been already.
    co_await Abandon();
}

// ---- Closing

void PlayListWindow::CloseWindow() {
    // A window that is only hidden keeps its tab, filter and ticks for the next time.
    if (ModeRow::PlayedIn(SceneManager::NowScene()).windows.areKept)
        Object().SetActive(false);
    else
        SceneManager::Inst()->RemoveUI_AddScene(UITYPE::PLAYLIST_UI);
}

// A window that is kept only goes out of sight, and the room's music comes back all the same.
void PlayListWindow::OnDisable() {
    // First of all, so that a sample still loading doesn't arrive and start to play after the
    // window has gone.
    m_sample.ForgetLoad();
    m_sample.LetGo();
    m_isPlaySampleMusic = false;
    // Goes by m_isMute, so a mute switched on in this window holds after it has closed.
    if (Ref<SoundManager> sound = SoundManager::Inst()) sound->SetBGMVolume(sound->m_isMute ? 0 : 1);
}

bool BackKey::ClosePlayList() {
    Ref<SceneObject> window = UIManager::Inst()->UIObj(UITYPE::PLAYLIST_UI);
    // A kept window still exists while it is hidden, so it has to be active too. The result tells
    // the caller whether there was a window to close.
    bool isOpen = window && window->IsActive();
    if (isOpen) window->Get<PlayListWindow>()->OnCancel();
    return isOpen;
}
