#include "net/login/net_scenario_create_character.h"

#include "app/scene_manager.h"

REFLECT(NetScenairo_CreateCharacter, NetScenario)

NetComponent_CreateCharacter::NetComponent_CreateCharacter() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_CREATECHARACTER, this,
                                  &NetComponent_CreateCharacter::RecvCreateResult);
}

void NetComponent_CreateCharacter::Create(const std::string& name, GENDER gender) {
    m_Name = name;
    m_Gender = gender;
}

void NetComponent_CreateCharacter::OnComponent() {
    Packet packet(PacketType::CS_REQ_CREATECHARACTER, true);
    packet.Write(m_Name, 60);
    packet.Write<uint8_t>(m_Gender == GENDER::MALE ? 2 : 3);
    packet.Send();
}

void NetComponent_CreateCharacter::RecvCreateResult(Packet& packet) {
    m_Result = packet.ReadAsByte();
    if (m_Result == 1)
        Success();
    else
        Failure();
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
