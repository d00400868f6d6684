#pragma once
#include "platform/scene/component.h"
#include "social/pets/pet_system.h"

// A panel that a button of the pet's card opens. Its page is active while it is open, and what it waits for ends with
// that. While it does something, its buttons are dead.
class PetPanel : public Component {
    COMPONENT(PetPanel)
public:
    void Close();

protected:
    PetSystem& Window() const { return *Object().GetInParents<PetSystem>(true); }
    bool IsBusy() const { return m_running.IsRunning(); }
    void Leave();  // whatever it is doing

    Routine m_running;
};
