/*
 * Runs the messenger's window: switches its tabs, turns edit mode on and off for the friend rows,
 * and opens the popups for adding people. The rows learn of edit mode through EventHub. Looking at
 * the request tab tells MSNManager that the requests are seen, which takes the notice away through
 * RefreshNew.
 */
#include "social/friends/messanger_ui.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"
#include "social/friends/msn_manager.h"

REFLECT(MessangerUI, SlideWindow, FIELDS(m_tabs, m_contents, EditButton, m_ReqNotice),
        METHODS(FriendTap, RequestTap, BlockTap, Edit, AddFriend, AddBlock))

void MessangerUI::OnCreate() {
    TakeSide();
    SlideWindow::OnCreate();
    EventHub::OnRefreshNew.Add(this, &MessangerUI::RefreshNew);
    RefreshNew();
    Object().SetActive(false);
}

void MessangerUI::Open() {
    SlideWindow::Open();
    // The window may open again on the request tab, without a Tap.
    SeeRequests();
}

void MessangerUI::Close() {
    LeaveEditMode();
    SlideWindow::Close();
}

void MessangerUI::RefreshNew() {
    m_ReqNotice->SetAlpha(UIManager::Inst()->MsnNotifyOn);
}

// ---- Tabs

void MessangerUI::Tap(MESSANGER_STATE tab) {
    if (tab == m_State) return;
    LeaveEditMode();
    // Called on both sides of the change: here for requests that came in while their tab was open,
    // below for those found on arriving there.
    SeeRequests();
    ShowTab(m_State, false);
    m_State = tab;
    SeeRequests();
    ShowTab(tab, true);
}

void MessangerUI::ShowTab(MESSANGER_STATE tab, bool isOn) {
    static constexpr const char* SPRITES[] = {"msg_tab_01fiend", "msg_tab_02request", "msg_tab_03block"};
    // The sprite names must stay in the order of MESSANGER_STATE: BLOCK is 2 and gives
    // msg_tab_03block_on when shown.
    m_tabs[size_t(tab)]->SetNormalSprite(std::string(SPRITES[size_t(tab)]) + (isOn ? "_on" : "_off"));
    m_contents[size_t(tab)]->SetActive(isOn);
}

void MessangerUI::SeeRequests() const {
    if (m_State == MESSANGER_STATE::REQUEST) MSNManager::Inst()->SeeRequests();
}

// ---- Buttons

void MessangerUI::Edit() {
    SetEditMode(!IsEditMode);
}

void MessangerUI::SetEditMode(bool isOn) {
    IsEditMode = isOn;
    EditButton->SetNormalSprite(IsEditMode ? "msg_btn_done" : "msg_btn_edit");
    EditButton->SetPressedSprite(IsEditMode ? "msg_btn_done_click" : "msg_btn_edit_click");
    EventHub::MSNEditMode(IsEditMode);
}

void MessangerUI::LeaveEditMode() {
    if (IsEditMode) SetEditMode(false);
}

void MessangerUI::AddFriend() {
    LeaveEditMode();
    UIManager::Inst()->PopupUI(UITYPE::POPUP_ADDFRIEND);
}

void MessangerUI::AddBlock() {
    LeaveEditMode();
    UIManager::Inst()->PopupUI(UITYPE::POPUP_ADDBLOCK);
}
