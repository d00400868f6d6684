#pragma once
#include "app/login_type.h"
#include "net/request/event_component.h"

// Links a guest's account to a platform account; NextCallbackResult hears the server's result.
class NetComponent_RegistNetworkKey : public EventComponent_OneWay {
public:
    void SetRegistData(LOGIN_TYPE type, const std::string& email, const std::string& uniqueStr);
    void SendRegistKey();

private:
    std::string m_email, m_uniqueStr, m_accountCompany;
};

// Deletes the account.
class NetComponent_Secession : public EventComponent_SuccessOrFailure {
public:
    void ReqSecession() { OnEvent(); }

private:
    void OnComponent() override;
};
