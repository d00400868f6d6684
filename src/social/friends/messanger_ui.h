#pragma once
#include "core/widgets/slide_window.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/enums.h"

class Button;
class Sprite;

#define MESSANGER_STATE_LIST(X) X(FIREND, 0) X(REQUEST, 1) X(BLOCK, 2)
ENUM(MESSANGER_STATE, MESSANGER_STATE_LIST)

// The messenger's window: friends, requests and blocked players, a tab for each. MSNManager has the lists.
class MessangerUI : public SlideWindow {
    COMPONENT(MessangerUI)
public:
    MessangerUI() : SlideWindow(MenuState::MESSANGER, HALF) {}
    void OnCreate() override;

    void Open() override;
    void Close() override;

    void FriendTap() { Tap(MESSANGER_STATE::FIREND); }
    void RequestTap() { Tap(MESSANGER_STATE::REQUEST); }
    void BlockTap() { Tap(MESSANGER_STATE::BLOCK); }
    void Edit();  // friends can be removed, or no longer
    void AddFriend();
    void AddBlock();

private:
    void Tap(MESSANGER_STATE tab);
    void ShowTab(MESSANGER_STATE tab, bool isOn);
    void SeeRequests() const;
    void SetEditMode(bool isOn);
    void LeaveEditMode();
    void RefreshNew();

    std::vector<Ref<Button>> m_tabs;           // by MESSANGER_STATE
    std::vector<Ref<SceneObject>> m_contents;  // likewise
    Ref<Button> EditButton;
    Ref<Sprite> m_ReqNotice;
    MESSANGER_STATE m_State = MESSANGER_STATE::FIREND;
    bool IsEditMode = false;
};
