/*
 * Keeps a balloon at a pet's head and fills it from two sides. Lines handed to PetMessageSend wait
 * in m_listMessage, where OnLateFrame counts their delays down after moving the balloon; alerts
 * from the room reach OnPetAlret and are shown at once. Both end in Say, which sets the time that
 * ShowTime reports.
 */
#include "social/pets/room/speech_balloon_pet.h"

#include "avatar/tags/over_head.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "social/chat_types.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_ini.h"
#include "social/pets/room/pet_animation_controller.h"

REFLECT(SpeechBalloonPet, SpeechBalloon_ShopNpc)

void SpeechBalloonPet::OnCreate() {
    SpeechBalloon::OnCreate();
    EventHub::OnPetAlret.Add(this, &SpeechBalloonPet::OnPetAlret);
}

void SpeechBalloonPet::Init(Ref<PetAnimationController> pet, Ref<SceneObject> head) {
    constexpr int STYLE = 437, FONT_SIZE = 18;
    constexpr float BEFORE_HEAD = 0.3f;
    m_pCon = pet;
    m_Head = head;
    // The offset is measured once from where the two stand now, so the balloon must be in its
    // place before Init. If it is 1.5 above the head on y, m_addPos becomes (0, 1.5, -0.3).
    m_addPos = Object().Position() - head->Position() - glm::vec3(0, 0, BEFORE_HEAD);
    SetName("-", false);
    SpeechBalloonType(STYLE);
    SetFontSize(FONT_SIZE);
}

void SpeechBalloonPet::AskOnCard(const std::string& text) {
    constexpr int FONT_SIZE = 12;
    constexpr float SCALE = 0.0025f;
    m_Head = m_CamTR = nullptr;
    Object().SetRotation(FromEuler({0, 0, 0}));  // the card's camera looks straight ahead
    Object().SetLocalPosition({-0.006f, -0.271f, -0.074f});
    Object().SetLocalScale(glm::vec3(SCALE));
    SetFontSize(FONT_SIZE);
    Say(text, Pet_INI::BalloonStartPlayTime);
}

void SpeechBalloonPet::OnLateFrame() {
    if (IsFixed()) return FloatOverHead(Object(), nullptr, {}, m_CamTR);
    FloatOverHead(Object(), m_Head, m_addPos, m_CamTR);
    SayNext();
}

void SpeechBalloonPet::PetMessageSend(PetMessageData line) {
    // A line for a hidden pet is dropped, not kept until the pet shows again.
    if (Object().IsActive() && !line.message.empty()) m_listMessage.push_back(std::move(line));
}

void SpeechBalloonPet::SayNext() {
    for (auto line = m_listMessage.begin(); line != m_listMessage.end(); ++line) {
        line->delay -= Time::Delta();
        if (line->delay > 0) continue;
        // Moved out first, because erase destroys the element. The loop has to end after that, as
        // its iterator is no longer valid, so one frame shows one line at most.
        PetMessageData due = std::move(*line);
        m_listMessage.erase(line);
        Say(due.message, due.life);
        // The room gets whole seconds: a life of 2.5 is sent as 2.
        if (due.isSend)
            NetComponent_Pet::OfPlayer()->ReqAlert(0, ePet_ALRAM_PLUG::PET_MESSAGE, due.MasterUID, uint64_t(due.life),
                                                   0, due.message);
        return;
    }
}

void SpeechBalloonPet::Say(const std::string& text, float seconds) {
    m_PlayTime = seconds;
    SetChat(text, "-", ChatType::General);
}

// What is sent to the room comes back to its owner too.
void SpeechBalloonPet::OnPetAlret(int type, uint32_t sendUID, uint64_t data, uint64_t, const std::string& param) {
    // The listener is added in OnCreate, so an alert can arrive before Init has set m_pCon.
    if (type != int(ePet_ALRAM_PLUG::PET_MESSAGE) || !m_pCon || !m_pCon->IsInRoom()) return;
    if (m_pCon->IsOwn() && sendUID == m_pCon->User_UID()) Say(param, float(data));
}
