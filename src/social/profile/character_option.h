#pragma once
#include "core/popups/popup_base.h"

class InputField;

// What a player can change about the own character.
class CharacterOption : public Popup_Base {
    COMPONENT(CharacterOption)
public:
    void Close();
    void ChangeNickName();  // leads on to the popup for it
};

// Asks for a new name. It stays open until the server has announced the name.
class NickNameChange : public Popup_Base {
    COMPONENT(NickNameChange)
public:
    void OnCreate() override;
    Routine Confirm();
    void Cancel();

protected:
    void OnClosePopup() override { Cancel(); }

private:
    void HandleOnChangeNickName(uint32_t uid, const std::string& newName);
    Routine TakeNewName();

    Ref<InputField> m_Input;
};
