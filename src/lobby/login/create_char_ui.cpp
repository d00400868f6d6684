/*
 * Collects the gender and name of a new character, checks the name on the device and sends both to
 * the server. Create is the only way to the request: it takes over the typed name through SetName,
 * runs NameFault and passes the result on to the scenario, which answers through Success or
 * Failure. Local and server faults both go through Tell, so they look alike, and m_busy is held
 * from the request to the answer.
 */
#include "lobby/login/create_char_ui.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "net/login/net_scenario_create_character.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"

REFLECT(CreateCharUI, Component, METHODS(SelectMale, SelectFemale, SetName, Create))

void CreateCharUI::OnCreate() {
    m_NickInput = Object().FindDeep("NickInput")->Get<InputField>();
    m_Effect = Object().FindDeep("Effect");
    m_Man = Object().FindDeep("MSeclectButton");
    m_Female = Object().FindDeep("FSeclectButton");
    m_fault = Object().FindDeep("Fault")->Get<Label>();
    m_hint = Object().FindDeep("Hint");
    m_Scenairo = Object().Add<NetScenairo_CreateCharacter>();
    m_Scenairo->SuccessCallback.Add(this, &CreateCharUI::Success);
    m_Scenairo->FailureCallbackResult.Add(this, &CreateCharUI::Failure);
}

void CreateCharUI::Select(GENDER gender) {
    m_Gender = gender;
    m_Effect->SetPosition((gender == GENDER::MALE ? m_Man : m_Female)->Position());
}

void CreateCharUI::SetName() {
    // Create calls this too. Without the early return, pressing the button again would hide the
    // fault although the name is still the same.
    if (m_NickInput->Value() == m_NickName) return;
    m_NickName = m_NickInput->Value();
    m_fault->Object().SetActive(false);
    m_hint->SetActive(true);
}

void CreateCharUI::Tell(TextEnum fault) {
    UIManager::Inst()->Popup_Message(fault);
    m_fault->SetText(TextManager::GetText(fault));
    m_fault->Object().SetActive(true);
    m_hint->SetActive(false);
}

// What is wrong with a new name, if anything.
static std::optional<TextEnum> NameFault(const std::string& name) {
    constexpr size_t MAX_BYTES = 24, MAX_LENGTH = 16;
    // The order picks the text: a name of one space is told about the space, not its length.
    if (name.find(' ') != name.npos) return TextEnum::String_Error_Space;
    if (name.empty()) return TextEnum::CreateCharacter_InputName;
    if (Text::Length(name) == 1) return TextEnum::CreateCharacter_OverName;
    if (TextManager::CheckCreate(name)) return TextEnum::String_Error_Unserviceability;
    // Both limits hold: nine characters of three bytes each make 27 bytes and fail, although 9 is
    // well under 16.
    if (name.size() > MAX_BYTES || Text::Length(name) > MAX_LENGTH) return TextEnum::CreateCharacter_OverName;
    return std::nullopt;
}

void CreateCharUI::Create() {
    if (m_busy) return;
    SetName();  // the player may not have left the field
    if (std::optional<TextEnum> fault = NameFault(m_NickName)) return Tell(*fault);
    m_busy = Busy::Spinner();
    m_Scenairo->Create(m_NickName, m_Gender);
}

void CreateCharUI::Success() {
    m_busy.End();
}

void CreateCharUI::Failure(int result) {
    m_busy.End();
    if (result < 0) return EventHub::NetConnect(false);  // no answer: the player is offered a way back
    static const std::map<int, TextEnum> texts = {{3, TextEnum::CreateCharacter_Error_CreatedCharacter},
                                                  {4, TextEnum::CreateCharacter_Error_Duplication},
                                                  {5, TextEnum::CreateCharacter_Error_UnfitForUseName},
                                                  {6, TextEnum::CreateCharacter_Error_ProhibitionName},
                                                  {20, TextEnum::Popup_Room_Error_EnterRoom}};
    // A code without an entry, such as 7, ends as UnKnown_Error.
    auto text = texts.find(result);
    Tell(text == texts.end() ? TextEnum::UnKnown_Error : text->second);
}
