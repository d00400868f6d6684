/*
 * Opens and closes the mailbox's window, which is transparent until its first opening. Opening
 * closes the mail popup and refreshes the list, while closing puts a begun letter aside.
 */
#include "social/mail/mail_system.h"

#include "core/screens/ui_type.h"
#include "platform/ui/panel.h"
#include "social/mail/mail_list.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"

REFLECT(MailSystem, SlideWindow, FIELDS(MailListScript))

void MailSystem::OnCreate() {
    SlideWindow::OnCreate();
    Object().Get<Panel>()->SetAlpha(0);
}

void MailSystem::Init() {
    // After the first opening the window may be in view, and mustn't count as slid out.
    if (m_isFirst) OnSlidOut();
}

void MailSystem::Open() {
    MailManager::Inst()->MailPopupScript->Close();
    if (IsOpen()) return;
    AskFor(UITYPE::MAIL_SYSTEM);
    m_isFirst = false;
    Object().Get<Panel>()->SetAlpha(1);
    TakeSide();
    SlideWindow::Open();
    MailListScript->RefreshList(true);
}

void MailSystem::Close() {
    MailManager::Inst()->MailPopupScript->PutAside();
    SlideWindow::Close();
}
