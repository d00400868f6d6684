/*
 * Cancel, OnClick and the closing event lead straight to Close, while CloseWith shows a message
 * first.
 */
#pragma once
#include "core/popups/popup_base.h"

class InputField;
// The fixed underlying type lets CloseWith take a TextEnum by value without its full definition.
enum class TextEnum : int;

// Enters a room of this server by its number.
class NumberJoinPopup : public Popup_Base {
    COMPONENT(NumberJoinPopup)
public:
    void OnCreate() override { ListenToClosing(); }
    void OnFrame() override;

    void Confirm();
    void Cancel() { Close(); }
    void OnClick() { Close(); }

private:
    void OnClosePopup() override { Close(); }
    void Close();
    void CloseWith(TextEnum message);

    Ref<InputField> m_Input;
};
