#pragma once
#include "core/popups/popup_base.h"
#include "core/screens/soft_key.h"
#include "platform/scene/callback.h"

class InputField;
class Label;

// Asks for one player's name, typed or ticked, and hands it to whoever opened it.
class ConnectionPopup : public Popup_Base, public IBack {
    COMPONENT(ConnectionPopup)
public:
    void OnCreate() override;
    void Submit();
    void Close();
    bool BackClose() override { return Close(), true; }

    ::Callback<void(const std::string& name)> Callback;

private:
    Ref<Label> TextLabel;
    Ref<InputField> UserNameInput;
};
