#pragma once
#include "core/sound/song_source.h"
#include "platform/scene/component.h"
#include "room/music_item.h"

class AudioSource;
class Button;
class InputField;
class Panel;
class PlayListWrap;
class PlayList_MusicItem;
class TouchBox;

// Where the player chooses what the jukebox plays, and in which order. One tab shows the play list itself, the other
// one all songs. A tap on a song plays it while the jukebox is silent. Nothing is stored before the player confirms.
class PlayListWindow : public Component {
    COMPONENT(PlayListWindow)
public:
    using Song = SongSource::Song;
#define PLAY_LIST_TAP_LIST(X) X(NONE, 0) X(PLAYLIST, 1) X(MUSICLIST, 2)
    ENUM_IN_CLASS(PlayListTap, PLAY_LIST_TAP_LIST)
#undef PLAY_LIST_TAP_LIST

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override;

    void OnPlayList();
    void OnMusicList();
    void OnUpMusic();
    void OnDownMusic();
    void OnDeleteMusic();
    void OnRandomMusicList();
    void OnMuteMusic();
    void OnSearchMusicList();
    void OnSearchMusic();  // the field was submitted
    void OnNewList();
    void OnAllCheckMusicList();
    void OnConfirm();
    void OnCancel() {
        CloseWindow();
    }

    void AllCheckMusicList(bool isAll);  // whether every song that is shown is chosen
    void SelectMusic(const Song& info);
    const Song& FocusedMusic() const {
        return m_TempSelectMusic;
    }
    void ForgetFocus() {
        m_TempSelectMusic = nullptr;
    }
    MusicFilter Music_Filter() const {
        return m_MusicFilter;
    }

    int PlayListIndex = 0;  // the last place in the play list that was given away

private:
    std::vector<Song> MakeList();
    void ShowTap(PlayListTap tap);
    void SetFilterButton(MusicFilter filter);
    void SetMuteMusic();
    void SampleArrived();
    std::string ListAsText() const;
    void StoreShuffle() const;
    void StoreList() const;
    void RefreshPlayList();
    void IsResourcesDownload(bool isYes);
    Routine WaitForDownload();
    Routine Download(Song song);
    void CloseWindow();

    Ref<PlayListWrap> m_PlayListWrap;
    Ref<Button> m_UpButton, m_DownButton, m_DeleteButton, m_RandomButton, m_MuteButton;  // of the play list
    Ref<Button> m_SearchButton, m_NewButton, m_AllButton;                                // of all songs
    Ref<Button> m_PlayListButton, m_MusicListButton;
    Ref<InputField> m_SearchInput;
    Ref<AudioSource> m_Audio;
    Ref<SceneObject> m_MusicScrollParent;
    Ref<Panel> m_MusicScrollPanel;
    std::vector<Ref<PlayList_MusicItem>> m_ItemList;
    std::vector<Ref<TouchBox>> m_LabelBoxList;  // the column heads
    Ref<Sprite> m_arrow;

    PlayListTap m_CurrentTap = PlayListTap::NONE;
    MusicFilter m_MusicFilter = MusicFilter::ALL;
    std::optional<std::string> m_SearchStr;
    bool m_OnAllSelect = false;
    bool m_OnRandom = false;
    bool m_preRandomValue = false;
    bool m_arrowIsActived = false;  // it comes back with the column heads

    std::optional<std::string> m_preData;  // the stored list
    std::string m_strData;                 // what takes its place
    Song m_TempSelectMusic;                // in focus
    SongSource m_sample;                   // the one that is heard
    bool m_isPlaySampleMusic = false;
    Routine m_download;
};
