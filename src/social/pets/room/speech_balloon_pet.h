#pragma once
#include "avatar/tags/speech_balloon.h"
#include "social/pets/pet_records.h"

class PetAnimationController;

// What a pet says, in the lines that its owner wrote for it. Each waits until what causes it has been seen.
class SpeechBalloonPet : public SpeechBalloon_ShopNpc {
    COMPONENT(SpeechBalloonPet)
public:
    void OnCreate() override;
    void OnLateFrame() override;

    void Init(Ref<PetAnimationController> pet, Ref<SceneObject> head);
    void AskOnCard(const std::string& text);  // until it is answered
    void PetMessageSend(PetMessageData line);

private:
    float ShowTime() const override { return m_PlayTime; }
    void Say(const std::string& text, float seconds);
    void SayNext();
    void OnPetAlret(int type, uint32_t sendUID, uint64_t data, uint64_t data2, const std::string& param);

    Ref<PetAnimationController> m_pCon;
    std::vector<PetMessageData> m_listMessage;
    float m_PlayTime = 0;
    glm::vec3 m_addPos{0};
};
