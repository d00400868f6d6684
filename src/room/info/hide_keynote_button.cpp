/*
 * Each touch flips the flag, announces it through EventHub and gives the button its on or off
 * picture.
 */
#include "room/info/hide_keynote_button.h"

#include "events/event_hub.h"
#include "room/menu/button_pictures.h"

REFLECT(HideKeynoteButton, Component, METHODS(Hide))

void HideKeynoteButton::Hide() {
    m_Hide = !m_Hide;
    EventHub::HideKeynote(m_Hide);
    SetButtonPictures(*Object().Get<Button>(), m_Hide ? "keynote_spectate_btn_on" : "keynote_spectate_btn_off");
}
