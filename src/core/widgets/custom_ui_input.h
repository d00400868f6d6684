#pragma once
#include "platform/ui/input_field.h"
#include "social/chat_types.h"

// The client's text field: a touch on it is nobody else's, and whoever must make room for the keyboard hears of it.
class CustomUIInput : public InputField {
    COMPONENT(CustomUIInput)
public:
    void OnPress(bool isPressed) override;
};

// Moves the keyboard to one of the two fields in which a whisper is written.
class OpenKeyboard : public Component {
    COMPONENT(OpenKeyboard)
public:
    void OnClick();

private:
    WhisperType Type = WhisperType::NAME;
};
