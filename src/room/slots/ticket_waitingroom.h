#pragma once
#include "platform/scene/component.h"

class Button;
class Label;
class Widget;

// In the modes that are played on daily tickets: how many the player has left, how long until there are new ones, and
// a button that charges one when they are gone.
class Ticket_Waitingroom : public Component {
    COMPONENT(Ticket_Waitingroom)
public:
    void OnEnable() override;
    void OnDisable() override;
    void Click();

private:
    Routine Co_Update();
    Routine UpdateItem();
    Routine Co_Charge();
    void ShowTickets();
    void UpdateTimer();
    bool IsBuyCheck() const;

    Ref<Widget> m_widget;
    Ref<Label> m_timeLabel, m_infoLabel;
    Ref<Button> m_Button;
    int m_TicketIndex = 700;
    bool m_isFetched = false;
    Routine m_Update, m_charging;
};
