#pragma once
#include "core/popups/popup_base.h"

class LabCard;
class TouchBox;
enum class UITYPE : int;

// The lab: a menu of the games that are played over the lobby.
class QuaveraLab : public Popup_Base {
    COMPONENT(QuaveraLab)
public:
    void OnCreate() override;

    void Start(LabCard& card);
    void Start(UITYPE screen);  // the game that begins with it: its own menu asks too when the coins are used up
    void OnClose();
    void ActiveWallBoxCollider(bool active);

private:
    Routine LetIn(Ref<LabCard> card);
    Routine Open(Ref<LabCard> card);
    void OnClosePopup() override;

    Ref<TouchBox> wallBoxCollider;  // over the whole popup, while a game is played
    Routine m_start;
};
