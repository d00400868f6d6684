#pragma once
#include "core/popups/popup_base.h"
#include "net/request/event_component.h"

class Button;
class InputField;
class NetComponent_EventInvite;

// Names somebody whom the player has brought to the game, for the event that rewards it. Not for guests.
class InvitePopup : public Popup_Base {
    COMPONENT(InvitePopup)
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override { m_Net.reset(); }

    void Confirm();
    void Cancel() { Close(); }
    void Close();

private:
    void OnClosePopup() override { Close(); }
    void Success();

    Ref<InputField> Input;
    Ref<Button> m_Confirm;
    Request<NetComponent_EventInvite> m_Net;
};
