#pragma once
#include "play/judge_types.h"
#include "play/loop/hideaway.h"

// The screen with the two buttons.
class Input_Classic : public Component {
    COMPONENT(Input_Classic)
public:
    void OnCreate() override;

    void OnLeft() { Press(INGAMECTRL_CLASSIC::LEFT); }
    void OnRight() { Press(INGAMECTRL_CLASSIC::RIGHT); }

    Ref<SceneObject> m_Touch;  // the buttons, for a mode that needs the screen for a while

private:
    void Press(INGAMECTRL_CLASSIC ctrl) const;
    void OnHideKeynote(bool hide) { m_hideaway.Hide(Object(), hide); }
    void HandleOnRecvIngameQuit() { m_EndGame = true; }

    bool m_EndGame = false;
    Hideaway m_hideaway;
};

// One of the two. It acts when the finger comes down.
class InputButton_Classic : public Component {
    COMPONENT(InputButton_Classic)
public:
    void OnPress(bool _isPress);

private:
    bool m_isLeft = false;
};
