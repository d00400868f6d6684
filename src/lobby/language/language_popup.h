#pragma once
#include "platform/scene/component.h"

class Label;
class PopupList;

// Lets the player pick a language, beginning with the device's.
class LanguagePopup : public Component {
    COMPONENT(LanguagePopup)
public:
    void OnStart() override;
    void SelectLanguage();
    void OnOk();

private:
    Ref<Label> labelCurrentLanguage;
    Ref<PopupList> popupLanguage;
};
