#pragma once
#include "core/screens/soft_key.h"
#include "core/widgets/followed_text.h"
#include "core/widgets/slide_window.h"
#include "platform/ui/button.h"

class CharacterWindowUI_Slide;
class FamBoard_UI;
class FamEventTap;
class FamGoldenBell;
class FamInfoTap;
class FamItemShopPopup;
class FamMemberTap;
class FamPurse;
class InputField;
class Introduction;
class Label;
class Sprite;
class WaitingListWrap;
struct CharacterInfomation;

// The window of the fam that FamManager has loaded, the player's own or a visited one. Its tabs look after themselves;
// beside them a member stands on a stage.
class Fam_UI : public SlideWindow, public IBack {
    COMPONENT(Fam_UI)
public:
    static Ref<Fam_UI> Opened();  // none while it is closed
    Fam_UI() : SlideWindow(MenuState::FAM, FULL) {}
    void OnCreate() override;
    void OnStart() override;
    void Open() override;
    void Close() override;
    void UpdateFamInfo();    // the record has changed
    void UpdateEventPage();  // or only its event
    void RefreshItemSlot();  // of the decorations

    // ---- Tabs
#define FAM_TAB_LIST(X) X(NONE, 0) X(FamInfo, 1) X(Member, 2) X(Board, 3) X(WaitingList, 4) X(Event, 5)
    ENUM_IN_CLASS(NowTapState, FAM_TAB_LIST)
#undef FAM_TAB_LIST
    void OpenFamInfoTap() {
        LoadTap(NowTapState::FamInfo);
    }
    void OpenMemberTap() {
        LoadTap(NowTapState::Member);
    }
    void OpenBoardTap();
    void OpenWaitingListTap();
    void OpenEventTap() {
        ShowTap(NowTapState::Event);
    }

    // ---- Membership
    void ClickJoinButton();
    void ClickJoinCancelButton();
    Routine ClickLeaveButton();
    Routine ClickBreakUpButton();
    void Option();

    // ---- Beside the stage
    void Cordi();                    // takes the look to the shop
    Routine ShowPresents(int item);  // that a period of attendance would bring
    void Help_On();
    void Help_Off();

    // ---- What is written
    void ChangeIntroduction();
    void EditNotice();
    void CloseNotice();
    bool BackClose() override;  // closes the help or the notice's editor
    void ChangeNotice();
    void InputComment();  // to the board

private:
    void OnSlidIn() override;
    void OnSlidOut() override;
    void CloseTap();
    void ShowTap(NowTapState tab);
    void UpdateBeside();  // what goes with the tab
    const char* EventTabSprite() const;
    void LoadTap(NowTapState tab);  // with the fam as it is now
    Routine LoadAndShowTap(NowTapState tab);
    void ShowButton(NowTapState tab, bool isOn);

    void Stage(std::shared_ptr<CharacterInfomation> card, bool isRare);
    void CharacterPreview(const std::shared_ptr<CharacterInfomation>& card);
    void EndNameSlide();
    void ChangeNickName(uint32_t uid, const std::string& newName);
    void ChangeFamName(uint32_t uid, const std::string& name);

    NowTapState m_State = NowTapState::NONE;
    std::shared_ptr<CharacterInfomation> m_CharInfo;  // who stands on the stage
    bool isOpenComplete = false;
    Routine m_LoadTap;

    std::vector<Ref<SceneObject>> m_Taps;  // these two in the order of NowTapState, from FamInfo on
    std::vector<Ref<Button>> m_Buttons;
    Ref<FamInfoTap> m_FamInfoTap_Script;
    Ref<FamMemberTap> m_FamMemberTap_Script;
    Ref<FamBoard_UI> m_FamBoard_Script;
    Ref<WaitingListWrap> m_WaitingList_Scrpit;
    Ref<FamEventTap> m_FamEvent_Script;
    Ref<FamItemShopPopup> m_famItemShop;
    Ref<FamPurse> m_SlideDonation;
    Ref<FamGoldenBell> m_GoldenBell;
    Ref<CharacterWindowUI_Slide> m_CharWin;
    Ref<SceneObject> m_SubMenu, m_Help, m_NoticeEditor, m_SlideFamName, MaskTexture;
    Ref<Button> m_CordiButton;
    Ref<TweenPosition> m_SlideTween;
    Ref<Label> m_lbFamName;
    Ref<InputField> m_Introduction, m_Notice, m_Comment;
    FollowedText m_editedNotice;
    Ref<Introduction> m_IntroductionScript;
};
