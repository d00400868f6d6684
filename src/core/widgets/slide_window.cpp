/*
 * Slides a window in and out with one tween and keeps the interface's menu state in step. Open has
 * another menu closed first, registers the window and plays forward; Close reports first and plays
 * backward. The handler at the tween's end looks at m_isOpen to tell the two directions apart, so
 * Announce must set it before the tween starts.
 */
#include "core/widgets/slide_window.h"

#include "app/scene_manager.h"
#include "core/popups/popup_base.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/tweens.h"
#include "room/menu/menu_bar_waitingroom.h"

REFLECT(SlideWindow, Component, FIELDS(m_slide), METHODS(Open, Close))

Ref<SlideWindow> SlideWindow::Holding(MenuState state) {
    // The entry stays after closing, so m_isOpen decides.
    Ref<SlideWindow> window = s_open[state];
    return window && window->m_isOpen ? window : nullptr;
}

void SlideWindow::OnCreate() {
    if (!m_slide) m_slide = Object().GetInChildren<TweenPosition>(true);
    m_slide->SetEnabled(false);
    m_slide->Sample(0);
    m_slide->FinishedHandlers().Add(this, [this] { m_isOpen ? OnSlidIn() : OnSlidOut(); });
}

// A window that goes with its scene leaves no menu open.
void SlideWindow::OnDestroy() {
    if (m_isOpen) Announce(false);
}

void SlideWindow::TakeSide() {
    float side = SceneManager::NowScene() == SCENE::WAITINGROOM ? -1 : 1;
    // copysign keeps the distance and sets only the side: 700 becomes -700 in the waiting room and
    // stays 700 elsewhere.
    auto onSide = [side](glm::vec3 place) { return glm::vec3(std::copysign(place.x, side), place.y, place.z); };
    m_slide->SetFrom(onSide(m_slide->From()));
    m_slide->SetTo(onSide(m_slide->To()));
}

void SlideWindow::Open() {
    if (UIManager::Inst()->State() != m_state) UIManager::Inst()->CloseSlideMenu();
    // It needs the interface that a room may have hidden.
    if (MenuBar_Waitingroom::IsUIHidden() && !StandsAlone()) MenuBar_Waitingroom::Inst()->RestoreUI();
    Object().SetActive(true);
    m_slide->Object().SetActive(true);
    s_open[m_state] = this;
    Announce(true);
    for (const Ref<Popup_Base>& popup : Scene::FindAll<Popup_Base>()) popup->ToTop();  // it may cover theirs
    m_slide->PlayForward();
}

void SlideWindow::Close() {
    if (!m_isOpen) return;
    Announce(false);
    m_slide->PlayReverse();
}

bool SlideWindow::IsSliding() const {
    return m_slide && m_slide->IsActive();
}

void SlideWindow::OnSlidOut() {
    Object().SetActive(false);
}

void SlideWindow::Announce(bool isOpen) {
    m_isOpen = isOpen;
    Ref<UIManager> ui = UIManager::Inst();
    // On closing, the state is cleared only if it is still this window's; another menu may have
    // taken it since.
    if (ui && (isOpen || ui->State() == m_state)) ui->SetState(isOpen ? m_state : MenuState::NONE);
    if (m_size & HALF) EventHub::OpenHalfPopup(isOpen);
    if (m_size & FULL) EventHub::FullSlideMenu(isOpen);
}
