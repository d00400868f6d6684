/*
 * Sends the name and gender of a new character and, when the server accepts them, loads the lobby.
 * The scenario hands both to its component, which asks the server; a refusal goes back to the
 * caller with the server's result.
 */
#include "net/login/net_scenario_create_character.h"

#include "app/scene_manager.h"
#include "core/waiting/long_wait.h"

REFLECT(NetScenairo_CreateCharacter, NetScenario)

void NetComponent_CreateCharacter::Create(const std::string& name, GENDER gender) {
    m_Name = name;
    m_Gender = gender;
}

void NetComponent_CreateCharacter::OnComponent() {
    constexpr Exchange CREATE{PacketType::CS_REQ_CREATECHARACTER, PacketType::SC_ANS_CREATECHARACTER};
    // The gender travels as 2 for MALE and 3 for anything else, NONE included.
    Reply reply =
        Ask(CREATE, FixedText{m_Name, 60}, uint8_t(m_Gender == GENDER::MALE ? 2 : 3)).Limit(LONGEST_ANSWER).Quiet();
    Report(reply.Then(this, [this](Outcome& outcome) { m_Result = outcome.Result; }));
}

void NetScenairo_CreateCharacter::OnCreate() {
    m_Component = MakeRequest<NetComponent_CreateCharacter>();
    m_Component->SuccessCallback.Add(this, &NetScenairo_CreateCharacter::SuccessCreate);
    m_Component->FailureCallback.Add(this, &NetScenairo_CreateCharacter::FailureCreate);
}

void NetScenairo_CreateCharacter::OnDestroy() {
    m_Component.reset();
}

void NetScenairo_CreateCharacter::Create(const std::string& name, GENDER gender) {
    // The values must be stored before OnEvent, since OnComponent builds the request from them.
    m_Component->Create(name, gender);
    m_Component->OnEvent();
}

void NetScenairo_CreateCharacter::SuccessCreate() {
    CallSuccess();
    if (SceneManager::Inst()) SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
}

void NetScenairo_CreateCharacter::FailureCreate() {
    CallFailure(m_Component->Result());
}
