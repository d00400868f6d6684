#pragma once
#include "core/popups/popup_base.h"
#include "core/popups/popup_types.h"

class Button;
class Label;
enum class TextEnum : int;

// The one popup of the daily challenge: a message, a question, or another try after a lost stage.
class Popup_DailyChallengeRetry : public Popup_Base {
    COMPONENT(Popup_DailyChallengeRetry)
public:
    // Another one takes the place of the last, which is answered no. The outcome is whether the player goes on: with
    // OK, yes, or a continue that has been paid.
    static Awaitable<bool> Ask(ChallengePopupType type, TextEnum text = {});

    void OnEnable() override;
    void OnClosePopup() override;  // the back key
    void YesButton() { Answer(true); }
    void NoButton() { Answer(false); }
    void Continue();

private:
    void Show();
    void Answer(bool goesOn);

    Ref<Button> m_Reset, m_Continue, m_Exit;
    Ref<Label> m_Label, m_ContinueLabel;
    int m_ContinueItem = 0;  // how many the player has
    Routine m_continuing;

    static inline std::shared_ptr<std::optional<bool>> m_answer;
};
