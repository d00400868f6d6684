#pragma once
#include "core/popups/popup_base.h"

class Button;
class Label;
class Sprite;

// A text with one button. It grows with the text.
class OkPopup : public Popup_Base {
    COMPONENT(OkPopup)
public:
    void OnCreate() override;

    // With the close option the button does nothing: only the back key, the scene's end or the opener closes it.
    void SetText(const std::string& str, bool closeOption);
    const std::string& Text() const;
    void SetCommitButton();
    void OnClick();
    void Close();

    Callback<void()> OkAction;  // run once, when it has closed

    // Its button is a way on, and not only the end of the message: it stays until somebody has read it.
    bool LeadsOn() const;

protected:
    void OnClosePopup() override;
    void Forget() override { OkAction = nullptr; }

private:
    Ref<Label> m_Substance;
    Ref<Button> m_okButton;
    Ref<Sprite> baseSprite;
    bool closeOption = false;
    int defaultBaseHeight = 0;
    float defaultButtonHeight = 0;
};
