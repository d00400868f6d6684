/*
 * Renames the current pet at the cost of a name item. Confirm checks the item first, then the
 * name, and starts Rename, which sends the request and closes the panel.
 */
#include "social/pets/pet_rename_panel.h"

#include "core/widgets/custom_ui_input.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_ini.h"

REFLECT(PetReName_Panel, PetPanel, FIELDS(input), METHODS(Confirm))

void PetReName_Panel::Open() {
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    pet ? input->SetValue(pet->PetName) : Close();
}

void PetReName_Panel::Confirm() {
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    if (IsBusy() || !pet) return;
    const ItemInfo* tag = ItemManager::Item()->GetGeneralItem(Pet_INI::m_NameChangeItemIDs);
    // Without the item the typed name isn't looked at; the window offers to buy one.
    if (!tag || tag->inventoryCount < 1) return Window().BuyingOption(Pet_INI::m_NameChangeItemIDs);
    // Blanks go before the checks, so the name that is checked is the name that is sent.
    std::string name = PetSystem::WithoutBlanks(input->Value());
    if (PetSystem::CheckMent(name, 1, PetSystem::LONGEST_NAME) && PetSystem::CheckName(name))
        m_running = Rename(name);
    else
        input->SetValue(pet->PetName);
}

// Takes the name by value, as Confirm's own copy is gone while this waits.
Routine PetReName_Panel::Rename(std::string name) {
    if (std::shared_ptr<ItemTableClass> pet = Window().Accessory())
        co_await Window().Handled(NetComponent_Pet::OfPlayer()->ReqNameChange(pet->SlotNum, name));
    // Reached whatever the outcome, and also when there was no accessory to send for.
    Leave();
}
