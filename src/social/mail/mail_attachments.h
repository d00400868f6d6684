#pragma once
#include "requests/user_info_types.h"
#include "social/mail/mail_item_info.h"

// What the mailbox knows of each kind of thing that a mail can bring.
struct MailAttachment {
    eItemType type = eItemType::None;
    eMailMenuButtons button = eMailMenuButtons::Button_Exit;
    USERINFO_TYPE refetch = USERINFO_TYPE::NONE;  // after it was taken
    bool startsAPeriod = true;                    // then taking all leaves it, unless it has none
    const char* slot = nullptr;                   // the middle of its row's sprite name
    // Of an amount: its two sprites in the popup.
    const char* icon = nullptr;
    const char* tag = nullptr;
    int tagWidth = 26;

    static const MailAttachment& Of(eItemType type);  // an empty one for an unknown kind
    static const char* SlotOf(eMailMenuButtons button);
};
