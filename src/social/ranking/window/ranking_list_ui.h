#pragma once
#include "core/waiting/busy.h"
#include "core/widgets/slide_window.h"
#include "social/ranking/window/ranking_kinds.h"
#include "social/ranking/window/song_filter.h"

class Button;
class CharacterWindowUI_Slide;
class CustomUIInput;
class Label;
class PopupList;
class NetComponent_CharacterInfo;
class Ranking_CheckBox;
class RankingCouple;
class RankingNameBar;
class RankingPage;
struct CharacterInfomation;
struct FigureChar;
struct PlayData;

// The window of all rankings and of the songs' records. Beside the list stands whoever is looked at.
class RankingListUI : public SlideWindow {
    COMPONENT(RankingListUI)
public:
    RankingListUI() : SlideWindow(MenuState::RANKING_LIST, FULL) {}
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void Open() override;  // once all lists have come, or have failed to
    void Close() override;
    void OpenTap(int index);  // in the order of the tabs
    RANKING_TYPE CurrentMode() const;

    // ---- Songs
    const SongFilter& Songs() const { return m_songs; }
    void SetSongs(const SongFilter& filter);
    void SortingChange();
    void Searching();

    // ---- Whom to show
    void CharView(std::shared_ptr<PlayData> record);
    void LookAtPlayer(uint32_t uid, const std::string& famName = "");  // the fam that the player leads
    void LookAtCouple(uint32_t uid, Callback<void()> whenShown);

    // ---- What to do about it (ranking_list_actions.cpp)
    void Challenge();
    void Cordi();
    void UserToolTip();
    void VisitFam();
    void VisitCouple();

private:
    Ref<RankingPage> Page() const { return m_Pages[m_tab]; }
    void Pop();
    void EndWaiting();
    void OnSlidIn() override;
    void OnSlidOut() override;
    void ShowTab();
    void ShowButtons();

    void CloseCharView(bool removeStage);
    Routine ShowPlayer(std::shared_ptr<CharacterInfomation> player, std::string famName);
    void Render(const FigureChar& look);
    void CreateChallengeRoom();

    std::vector<Ref<RankingPage>> m_Pages;  // in the order of the tabs
    std::vector<Ref<Button>> m_TabButtons;
    size_t m_tab = 0;

    Ref<CharacterWindowUI_Slide> CharWin;
    Ref<RankingNameBar> NameBar;
    Ref<RankingCouple> m_Couple;
    Ref<SceneObject> m_HideButton;  // around the next five, and only there while the window is open
    Ref<SceneObject> m_ChallengeButton, m_ProfileButton, m_CoordiButton, m_VisitFamButton, m_VisitCoupleButton;

    Ref<SceneObject> m_Filter;  // the bar of the songs' pages
    Ref<PopupList> m_PopupList;
    Ref<CustomUIInput> m_Input;
    Ref<Label> m_BPMLevelLabel;  // the filter's caption
    Ref<Ranking_CheckBox> m_Choice;
    SongFilter m_songs;

    std::vector<Ref<SceneObject>> m_aboveView;  // the upper interface lies over the avatar, and has these
    int Count = 0;                              // lists that are still to come
    Busy m_busy;
    std::shared_ptr<NetComponent_CharacterInfo> m_Char;
    Routine m_preview;

    uint32_t m_NowCharUID = 0, m_NowCoupleUID = 0;  // touched last, and perhaps still to come

    // Who is shown
    std::string m_userName;
    uint32_t m_userUID = 0;
    std::shared_ptr<PlayData> m_NowSelect;  // on the songs' pages
    std::shared_ptr<FigureChar> m_PreviewChar;
    std::shared_ptr<CharacterInfomation> m_MasterChar;
    std::string m_FamName;
};

// Who is shown, beneath: on the songs' pages with the record.
class RankingNameBar : public Component {
    COMPONENT(RankingNameBar)
public:
    void SetInfo(const PlayData& data);
    void SetName(const std::string& name);
    void Close();

private:
    void Show(const std::string& name, const std::string& score, const std::string& day);

    Ref<Label> m_Name, m_Score, m_Day;
};
