/*
 * Closes a panel's page: Close holds back while work runs, Leave doesn't.
 */
#include "social/pets/pet_panel.h"

REFLECT(PetPanel, Component, METHODS(Close))

void PetPanel::Close() {
    if (!IsBusy()) Leave();
}

void PetPanel::Leave() {
    Window().OnClosePenel(Window().GetUIOpen());
}
