#pragma once
#include "core/screens/soft_key.h"
#include "core/widgets/slide_window.h"
#include "net/request/last_sent.h"
#include "platform/ui/button.h"
#include "social/profile/character_infomation.h"

class CharacterWindowUI_Slide;
class Collection_UI;
class GuestBook_UI;
class InputField;
class Label;
class NetComponent_CharacterInfo;
class Panel;
class ProfileItemShop;
class SceneCtrl;
class Profile_UI;
class Wallet_UI;
enum class COUPLE_TYPE : int;
struct FigureChar;

// A player's card: who the player is, the guest book, the collections and, on one's own card, the wallet. Beside it the
// player stands on a stage. The log-in makes the one window that there is.
//
//     CharacterInfo_UI::Inst()->Open(uid);
class CharacterInfo_UI : public SlideWindow, public IBack {
    COMPONENT(CharacterInfo_UI)
public:
    static Ref<CharacterInfo_UI> Inst() { return m_Inst; }
    CharacterInfo_UI() : SlideWindow(MenuState::CHACRATER_INFO, HALF_AND_FULL) {}
    void OnCreate() override;
    void OnStart() override;

    void Open(uint32_t uid);
    void Close() override;
    const std::shared_ptr<CharacterInfomation>& Info() const { return m_Info; }
    bool IsPlayer() const;  // the card is the player's own

    // ---- Tabs
    void Profile();
    void Guest();
    void Collection();
    void Wallet();

    // ---- The buttons beside the stage
    void OpenDecorationShop();  // and closes it
    bool BackClose() override;  // closes it too
    void Option();
    void VisitFam();
    Routine OpenCoupleUI();
    void Cordi();  // takes the look to the shop

    // ---- What is written
    void ChangeIntroduce();
    void AddComment();  // to the guest book

    // ---- On the stage and the card
    void ChangeProfileItem(COUPLE_TYPE type, uint32_t id);  // wears a decoration
    void CollectionRenderingChar(const FigureChar& look);   // until another tab is opened
    void ChangeRenderingChar(const FigureChar& look);       // the player has put it on

private:
#define CARD_TAB_LIST(X) X(Profile, 1) X(Guest, 2) X(Collection, 3) X(Wallet, 4)
    ENUM_IN_CLASS(State, CARD_TAB_LIST)
#undef CARD_TAB_LIST

    using SlideWindow::Open;  // without anybody's card it stays closed
    void LoadedCoupleData();
    void RecvCharInfo(std::shared_ptr<CharacterInfomation> info);
    void CheckDecorations();
    Reply SendDecorations(const CharacterInfomation& card);
    Routine SlideIn();
    Routine ShowAvatar();
    void OnSlidIn() override;
    void OnSlidOut() override;
    void EndNameSlide();
    void ChangeNickName(uint32_t uid, const std::string& newName);

    void Select(State state);
    Routine ShowOthersCollections();
    void Render(const FigureChar& look);

    static inline Ref<CharacterInfo_UI> m_Inst;
    std::shared_ptr<NetComponent_CharacterInfo> m_Net;
    std::shared_ptr<CharacterInfomation> m_Info;
    LastSent<CharacterInfomation> m_sentCard;
    uint32_t m_GuestBookUID = 0;  // whose card was asked for
    Ref<SceneCtrl> m_scene;       // in which it was asked for; the next one doesn't show it
    State m_State = State::Profile;
    Busy m_busy;     // until the card stands there
    Busy m_noTouch;  // while it slides away
    Routine m_opening;
    bool m_isChangeRendering = false;  // the stage shows a look from the collections
    bool isDecorationOn = false;

    std::vector<Ref<Panel>> m_Panels;  // these two in the order of the tabs
    std::vector<Ref<Button>> m_Tabs;
    Ref<Button> m_DecorationButton, m_OptionButton, m_FamButton, m_CoupleButton, m_CordiButton;
    Ref<SceneObject> m_DeleteAllButtonObject, m_SubMenu, m_BackMask;
    Ref<TweenPosition> m_NameTween;
    Ref<Label> m_NameLabel;
    Ref<InputField> m_Introduction, m_Comment;
    Ref<CharacterWindowUI_Slide> m_CharWin;
    Ref<Profile_UI> m_ProfileScript;
    Ref<GuestBook_UI> m_GuestBookScript;
    Ref<Collection_UI> m_CollectionUI;
    Ref<Wallet_UI> m_WalletUI;
    Ref<ProfileItemShop> decorationShop;
};

// On a button: opens the player's own card.
class PlayerCharaterInfo_Open : public Component {
    COMPONENT(PlayerCharaterInfo_Open)
public:
    void OnClick();
};
