#pragma once
#include "platform/scene/scene_object.h"
#include "social/mail/mail_item_info.h"

// A button or tab of the mailbox or of its popup. Its type says what it does.
class MailMenuButton : public Component {
    COMPONENT(MailMenuButton)
public:
    void Become(eMailMenuButtons type, const std::string& sprite);
    void Disable(const std::string& sprite);
    void OnClick();

private:
    eMailMenuButtons ButtonType{};
};
