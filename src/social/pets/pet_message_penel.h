#pragma once
#include "social/pets/pet_panel.h"

class CustomUIInput;
class Label;

// What a pet says: the owner writes a line for each occasion. Some wait until the pet is old enough.
class PetMessage_Penel : public PetPanel {
    COMPONENT(PetMessage_Penel)
public:
    void OnCreate() override;

    void Open();
    void Save();
    void TouchLock(int step);

private:
    Routine SaveAll();
    Routine SaveLine(int step);

    // In the order of PetLine::All.
    std::vector<Ref<Label>> m_titles;
    std::vector<Ref<CustomUIInput>> m_inputs;
    std::vector<Ref<SceneObject>> m_locks;
};
