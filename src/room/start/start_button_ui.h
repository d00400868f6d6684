#pragma once
#include "platform/scene/component.h"

class Button;

// The room's big button: the master starts the game with it, the other players get ready.
class StartButtonUI : public Component {
    COMPONENT(StartButtonUI)
public:
    static Ref<StartButtonUI> Inst() { return m_Inst; }  // also while it is hidden
    void OnCreate() override;

    void OnStartButton();
    void TakeReadyBack();
    void RefreshStartButton();
    void OnStartOn(bool isOn);
    void OnReadyOn(bool isOn);  // the server's word

private:
    void OnMaster(bool isMaster);
    void StartGame();
    void ToggleReady();

    static inline Ref<StartButtonUI> m_Inst;

    Ref<Button> m_Button;
    bool m_isReady = false;  // may be ahead of the server
};
