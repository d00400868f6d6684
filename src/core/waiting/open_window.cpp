#include "core/waiting/open_window.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/widgets/slide_window.h"

// A window that was there before isn't this opening's to take.
UnfilledWindow::UnfilledWindow(Component& host, UITYPE type, bool isMenu)
    : m_host(host),
      m_type(type),
      m_isMenu(isMenu),
      m_isOwed(!UIManager::Inst()->Loaded(type) && !UIManager::Inst()->IsOnItsWay(type)) {
    if (isMenu) SlideWindow::AskFor(type);
}

bool UnfilledWindow::IsTooLate() const {
    return m_isMenu && !SlideWindow::IsAskedFor(m_type);
}

UnfilledWindow::~UnfilledWindow() {
    bool hasHost = m_host && m_host->Object().IsActive();
    if (!m_isOwed || !UIManager::Inst() || !SceneManager::Inst() || (hasHost && !IsTooLate())) return;
    UIManager::Inst()->PopupClose(m_type);
    SceneManager::Inst()->RemoveUI_AddScene(m_type);  // also while it is on its way
}
