#pragma once
#include "core/sound/music_info_table.h"
#include "platform/scene/enums.h"
#include "room/music_item.h"

class Button;
class ChoicePage;
class GameInfoBar;
class InputField;
class MusicListWrap;
class SongPreview;
class Waitingroom_State;
class Widget;
enum class GAMEMODE : int;

#define TAPTYPE_LIST(X) X(Music, 0) X(Mode, 1) X(Stage, 2) X(Premium, 3)
ENUM(TAPTYPE, TAPTYPE_LIST)

// Where the master chooses song, mode, stage and premium room; all others may browse. Its pages change a working copy
// of the room's option, which every option from the server overwrites. It also fills the room's GameInfoBar.
class ModeSetting : public Component {
    COMPONENT(ModeSetting)
public:
    using Song = std::shared_ptr<MusicInfo>;

    static Ref<ModeSetting> Inst() { return m_Inst; }  // none outside the room
    void OnCreate() override;
    void OnStart() override { UpdateGameroom(); }

    void Popup(TAPTYPE type);
    void TapButton(TAPTYPE type);
    void Confirm();
    void Cancel();
    void Close();                        // keeps the working copy
    void ChangeRoomInfo(GAMEMODE mode);  // sends it; NONE: with its own mode
    bool m_isOpen = false;

    // ---- The working copy
    void SelectMode(GAMEMODE mode);
    void SelectStage(int stage);  // 0: a random one
    void SelectWaitingRoom(uint32_t id) { m_TempSelectPremium = id; }
    void SelectMusic(Song song);  // and lets it be heard
    void SelectRandomMusic();
    void SelectBPMSection(MusicBPMSection section) { m_TempBPMSection = section; }
    void SelectLevelSection(LevelSection section) { m_TempLevelSection = section; }
    bool m_TempRandomMusic() const;
    bool IsChosen(const MusicInfo& song) const;
    bool AllowsRandomMusic() const;
    bool HasRoomFor(GAMEMODE mode) const;  // tells the player when there are too many for it

    GAMEMODE m_TempSelectMode{};
    int m_TempSelectStage = 0;
    bool m_TempRandomStage = false;
    uint32_t m_TempSelectPremium = 0;
    MusicBPMSection m_TempBPMSection = MusicBPMSection::RANDOM;
    LevelSection m_TempLevelSection = LevelSection::RANDOM;

    // ---- The song page's buttons
    void UpdateMusicList();
    void New() { FilterBy(MusicFilter::NEW); }
    void Hot() { FilterBy(MusicFilter::HOT); }
    void All() { FilterBy(MusicFilter::ALL); }
    void Search();
    void Record();
    bool EnableRecordLabel() const { return m_enableRecordLabel; }

private:
    void ShowPage(TAPTYPE type);
    void FilterBy(MusicFilter filter);
    void SetFilterButton(MusicFilter filter);
    void ShowRecordColumn(bool isShown);

    void SetTempRandomMusic(bool isRandom);
    Song SongOfStyle(bool isBubble, GAMEMODE previousMode) const;
    Song SongToSend();
    Routine Send();
    Routine HostPunchingRoom();
    Routine m_confirming;  // until its questions are answered the working copy stays as it is

    void LetMasterConfirm();

    void LoadData();
    void UpdateGameroom();
    void TakeOption();
    void ShowInBar();
    void ResetRoomUI(uint32_t waitRoomID);
    void PlayJukeBox(MusicInfo* song);

    static inline Ref<ModeSetting> m_Inst;

    Ref<SceneObject> m_Window;
    std::vector<Ref<SceneObject>> m_Pages;  // by TAPTYPE, like the next
    std::vector<Ref<Sprite>> m_TabSprites;
    Ref<Button> m_Confirm;
    Ref<MusicListWrap> m_MusicWrap;
    Ref<SongPreview> m_Preview;
    Ref<InputField> m_SearchInput;
    Ref<Sprite> m_SearchButton, m_NewButton, m_HotButton, m_AllButton, m_RecordButton;
    Ref<Widget> m_TimeHead, m_BPMHead, m_RecordHead;
    Ref<Waitingroom_State> m_State;
    Ref<GameInfoBar> m_Bar;

    Song m_TempSelectMusic;
    // What the room last played in each style comes back when the master returns to that style.
    int m_TempMusicID_Classic = 0, m_TempMusicID_Bubble = 0;
    bool m_RandomMusic_Classic = true, m_RandomMusic_Bubble = true;

    std::string m_SearchStr;
    MusicFilter m_MusicFilter = MusicFilter::ALL;
    bool m_enableRecordLabel = false;
};

// Opens one page of the option panel.
class TapButton : public Component {
    COMPONENT(TapButton)
public:
    void OnClick() { ModeSetting::Inst()->TapButton(m_Type); }

private:
    TAPTYPE m_Type = TAPTYPE::Music;
};
