#include "social/mail/mail_system.h"

#include "app/scene_manager.h"
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"
#include "social/mail/mail_list.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"

REFLECT(MailSystem, SlideWindow, FIELDS(MailListScript))

void MailSystem::OnCreate() {
    SlideWindow::OnCreate();
    Object().Get<Panel>()->SetAlpha(0);
}

void MailSystem::Init() {
    if (m_isFirst) OnSlidOut();
}

void MailSystem::Open() {
    MailManager::Inst()->MailPopupScript->Close();
    if (IsOpen()) return;
    m_isFirst = false;
    Object().Get<Panel>()->SetAlpha(1);
    TakeSide();
    SlideWindow::Open();
    MailListScript->RefreshList(true);
}

void MailSystem::Close() {
    MailManager::Inst()->MailPopupScript->Close();
    SlideWindow::Close();
}

// The player's avatar stands on the left in the lobby, and a room moves it to the right.
void MailSystem::TakeSide() {
    float side = SceneManager::NowScene() == SCENE::WAITINGROOM ? -1 : 1;
    auto onSide = [side](glm::vec3 place) { return glm::vec3(std::copysign(place.x, side), place.y, place.z); };
    m_slide->SetFrom(onSide(m_slide->From()));
    m_slide->SetTo(onSide(m_slide->To()));
}
