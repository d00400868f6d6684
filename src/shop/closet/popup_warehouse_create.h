/*
 * A popup that gives a checked name to its opener through a callback; closing it without Create
 * gives none.
 */
#pragma once
#include "core/popups/popup_base.h"
#include "platform/scene/callback.h"

class InputField;

// Asks for a warehouse's name.
class Popup_WareHouseCreate : public Popup_Base {
    COMPONENT(Popup_WareHouseCreate)
public:
    using Told = Callback<void(const std::string& name)>;

    void OnCreate() override { ListenToClosing(); }
    void Open(const std::string& name, Told told);
    void Create();
    void Cancel();

private:
    void OnClosePopup() override { Cancel(); }

    Ref<InputField> m_Input;
    // Set by Open and emptied when Create uses it.
    Told m_told;
};
