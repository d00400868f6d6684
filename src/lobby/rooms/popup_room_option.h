#pragma once
#include "core/popups/popup_base.h"
#include "core/widgets/followed_text.h"

class InputField;

// Shows the room's title and password, and lets its master change them.
class Popup_RoomOption : public Popup_Base {
    COMPONENT(Popup_RoomOption)
public:
    void OnStart() override;
    void Confirm();
    void Cancel();

private:
    void ShowOption();
    void LetMasterConfirm();
    void OnClosePopup() override { Cancel(); }

    Ref<InputField> m_RoomTitle, m_Password;
    FollowedText m_title, m_code;
};
