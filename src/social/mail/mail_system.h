/*
 * Declares the mailbox's sliding window, whose opening and closing also deal with the mail popup.
 */
#pragma once
#include "core/widgets/slide_window.h"

class MailList;

// The mailbox's window.
class MailSystem : public SlideWindow {
    COMPONENT(MailSystem)
public:
    MailSystem() : SlideWindow(MenuState::MAIL, HALF) {}
    void OnCreate() override;
    void Init();  // the stored mails have come

    void Open() override;
    void Close() override;
    void OpenOrClose() { IsOpen() ? Close() : Open(); }

    Ref<MailList> MailListScript;

private:
    // True until the first Open; Init acts only as long.
    bool m_isFirst = true;
};
