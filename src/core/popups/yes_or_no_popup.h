#pragma once
#include "core/popups/popup_base.h"
#include "core/popups/popup_types.h"

class Button;
class Label;

// A question. The back key answers no.
class YesOrNoPopup : public Popup_Base {
    COMPONENT(YesOrNoPopup)
public:
    YesOrNoPopup();
    void OnStart() override;
    void OnEnable() override;

    void SetText(const std::string& str);
    // The popup closes as `uitype`; NONE leaves it as it is.
    void SetText(const std::string& str, YesNoPopup_ButtonType type, UITYPE uitype);
    void Yes();
    void No();
    // The question is replaced or taken away: only its asker hears a no.
    void Withdraw() { std::exchange(Method, nullptr)(false); }

    Callback<void(bool isYes)> Method;

protected:
    void OnClosePopup() override { Answer(false); }
    void Forget() override { Withdraw(); }

private:
    void Answer(bool isYes);
    void SetStyle(YesNoPopup_ButtonType type);
    void CheckLayer();
    void WatchForDrumming();

    Ref<Label> m_Substance;
    Ref<Button> m_Yes, m_No;
    UITYPE m_uitype;
    YesNoPopup_ButtonType m_Type = YesNoPopup_ButtonType::Normal;
};
