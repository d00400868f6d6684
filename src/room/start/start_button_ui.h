#pragma once
#include "net/request/reply.h"
#include "platform/scene/component.h"

class Button;

// The room's big button: the master starts the game with it, the other players get ready.
class StartButtonUI : public Component {
    COMPONENT(StartButtonUI)
public:
    static Ref<StartButtonUI> Inst() { return m_Inst; }  // also while it is hidden
    void OnCreate() override;

    void OnStartButton();  // also for a board that gets the player ready by itself
    void TakeReadyBack() { AskFor(false); }
    // The player's own word, which may be ahead of the server's.
    bool WantsToPlay() const { return m_wantsToPlay; }
    void RefreshStartButton();
    void OnStartOn(bool isOn);
    void OnReadyOn(bool isOn);  // the server's word

private:
    void OnMaster(bool isMaster);
    void StartGame();
    void ToggleReady();
    void AskFor(bool isReady);

    static inline Ref<StartButtonUI> m_Inst;

    Ref<Button> m_Button;
    bool m_isReady = false;  // as the server has told last
    bool m_wantsToPlay = false;
    Reply m_answer;
};
