#pragma once
#include "social/pets/pet_panel.h"

class CustomUIInput;

// Gives a pet another name, for an item.
class PetReName_Panel : public PetPanel {
    COMPONENT(PetReName_Panel)
public:
    void Open();
    void Confirm();

private:
    Routine Rename(std::string name);

    Ref<CustomUIInput> input;
};
