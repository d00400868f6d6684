#pragma once
#include "core/popups/popup_base.h"
#include "platform/scene/callback.h"

// Asks for a secret room's password, and enters with it. After a wrong one it stays for another try.
class Popup_Password : public Popup_Base {
    COMPONENT(Popup_Password)
public:
    void OnCreate() override { ListenToClosing(); }

    void SetRoomNum(int number) { m_RoomNum = number; }
    void SetSkipLeave(bool skips) { m_LeaveSkip = skips; }  // for a player who is in no room
    void Confirm();
    void Cancel();

    Callback<void()> SuccessCallback, FailureCallback, CancelCallback, ConfirmCallback;

protected:
    virtual void Success() { SuccessCallback(); }
    virtual void Failure();
    virtual void CancelCall() { CancelCallback(); }
    virtual void ConfirmCall() { ConfirmCallback(); }

private:
    void OnClosePopup() override { Cancel(); }

    int m_RoomNum = 0;
    bool m_isEnable = true;
    bool m_LeaveSkip = false;
};
