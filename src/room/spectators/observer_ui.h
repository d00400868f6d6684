#pragma once
#include "core/widgets/slide_window.h"

class Button;
class CharacterWindowUI_Slide;
class Label;
class ObserverList;
struct UserInfo;

// The half window with the room's spectators, the avatar of the selected one, and the button by which the player
// changes between playing and watching.
class ObserverUI : public SlideWindow {
    COMPONENT(ObserverUI)
public:
    using User = std::shared_ptr<UserInfo>;

    ObserverUI() : SlideWindow(MenuState::OBSERVERUI, HALF_AND_FULL) {}
    void OnCreate() override;
    void OnDestroy() override;
    void Open() override;
    void Close() override;

    void SelectChar(User spectator);
    void RemoveChar();
    const User& Selected() const { return m_UserInfo; }
    void OpenUserTooltip();
    void AlterRoom();

private:
    bool StandsAlone() const override { return true; }
    void OnSlidIn() override;
    void OnUpdateObserver();
    void FillList();
    Routine CoStageLoad(float delay);
    void RemoveBackdrop();
    void Raise(bool isRaised);

    Ref<ObserverList> m_List;
    Ref<CharacterWindowUI_Slide> m_CharWin;
    Ref<TweenPosition> m_NameTween;
    Ref<Label> m_NameLabel;
    Ref<SceneObject> m_SubMenu;
    Ref<Button> m_AlterButton;

    User m_UserInfo;
    bool bHideMenuBar = false;  // it was opened over the hidden interface
    float fDefaultCharacterCameraDepth = 0;
    Routine m_coLoadstage;
};
