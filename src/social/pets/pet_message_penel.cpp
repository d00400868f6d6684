/*
 * Lets the owner edit the pet's lines and saves those that changed. The three widget lists run
 * parallel to PetLine::All, index 0 being step 1. Open fills the inputs, and Save sends the
 * changes one at a time, refreshing the pet after each request, then closes the panel.
 */
#include "social/pets/pet_message_penel.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/custom_ui_input.h"
#include "platform/ui/label.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"

REFLECT(PetMessage_Penel, PetPanel, FIELDS(m_titles, m_inputs, m_locks), METHODS(Save, TouchLock))

void PetMessage_Penel::OnCreate() {
    for (size_t i = 0; i < m_titles.size(); ++i) m_titles[i]->SetText(TextManager::GetText(PetLine::All()[i].title));
}

void PetMessage_Penel::Open() {
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    for (size_t i = 0; pet && i < m_inputs.size(); ++i) {
        const PetLine& line = PetLine::All()[i];
        m_inputs[i]->SetValue((*pet).*line.text);
        // Input and lock exclude each other: the victory line, from level 5, shows its lock at 4
        // and its input at 5.
        m_inputs[i]->Object().SetActive(pet->Level >= line.level);
        m_locks[i]->SetActive(pet->Level < line.level);
    }
}

void PetMessage_Penel::TouchLock(int step) {
    UIManager::Inst()->Popup_Message(TextEnum::Pet_Touch_MessagePenel, {fmt::format("Lv.{}", PetLine::Of(step).level)});
}

void PetMessage_Penel::Save() {
    if (!IsBusy()) m_running = SaveAll();
}

// One line after the other, as the server has them by then.
Routine PetMessage_Penel::SaveAll() {
    for (int step = 1; step <= PetLine::COUNT; ++step) {
        // Asked for anew on each turn, as SaveLine may have refreshed the pet. Locked inputs still
        // hold the stored text from Open and so aren't sent.
        std::shared_ptr<PetData> pet = Window().GetCurrentPet();
        if (pet && m_inputs[size_t(step - 1)]->Value() != (*pet).*PetLine::Of(step).text) co_await SaveLine(step);
    }
    // Close would refuse while this routine runs.
    Leave();
}

Routine PetMessage_Penel::SaveLine(int step) {
    Ref<CustomUIInput> input = m_inputs[size_t(step - 1)];
    std::string value = input->Value(), stored = (*Window().GetCurrentPet()).*PetLine::Of(step).text;
    // An empty value isn't blank: it passes on and clears the line, while one of spaces alone is
    // dropped unsent.
    bool isBlank = !value.empty() && value.find_first_not_of(' ') == value.npos;
    if (isBlank) co_return;
    if (!value.empty() && !PetSystem::CheckMent(value, 0, PetLine::LONGEST)) {
        // A refused text gives way to the stored one, if there is one.
        if (!stored.empty()) input->SetValue(stored);
        co_return;
    }
    Ref<NetComponent_Pet> net = NetComponent_Pet::OfPlayer();
    co_await net->ReqMessageChange(Window().PetUID(), step, value);
    co_await net->ReqInfo(Window().PetUID());
}
