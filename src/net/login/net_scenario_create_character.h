#pragma once
#include "avatar/model/look_types.h"
#include "net/request/net_scenario.h"

// Makes the character of a new account.
class NetComponent_CreateCharacter : public EventComponent_SuccessOrFailure {
public:
    void Create(const std::string& name, GENDER gender);
    int Result() const { return m_Result; }

private:
    void OnComponent() override;

    int m_Result = 0;
    std::string m_Name;
    GENDER m_Gender = GENDER::NONE;
};

// ... and leads on to the lobby. A failure tells its result, and the screen stays for another try.
class NetScenairo_CreateCharacter : public NetScenario {
    COMPONENT(NetScenairo_CreateCharacter)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Create(const std::string& name, GENDER gender);

private:
    void SuccessCreate();
    void FailureCreate();

    Request<NetComponent_CreateCharacter> m_Component;
};
