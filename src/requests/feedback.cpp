#include "requests/feedback.h"

#include "core/popups/ok_popup.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "lobby/login/login_text.h"
#include "net/link/network_manager.h"

void Feedback::Message(TextEnum text) {
    if (Ref<UIManager> screens = UIManager::Inst()) screens->Popup_Message(text);
}

void Feedback::Message(const std::string& text) {
    if (Ref<UIManager> screens = UIManager::Inst()) screens->Popup_Message(text);
}

void Feedback::Result(int result) {
    if (result >= 0) Message(ResultText(result));
}

std::string Feedback::ResultText(int result) {
    return TextManager::GetText(10000 + result);
}

static std::string SlownessText() {
    return NetworkManager::IsLoginScene() ? LoginText::GetText(LoginTextEnum::Network_Slowness)
                                          : TextManager::GetText(TextEnum::Network_Slowness);
}

void Feedback::NoAnswer() {
    Ref<UIManager> screens = UIManager::Inst();
    // The one that is open may be the player's only way on.
    if (!screens || screens->IsShowing(UITYPE::POPUP_OK)) return;
    constexpr int TOP_ORDER = 4, TOP_DEPTH = 10000;
    screens->Popup_OK(SlownessText(), TOP_ORDER, TOP_DEPTH);
}

void Feedback::LateSuccess() {
    Ref<UIManager> screens = UIManager::Inst();
    if (!screens || !screens->IsShowing(UITYPE::POPUP_OK)) return;
    // The player may have read it, and something else is said there now, or the same with a way out.
    const OkPopup& popup = *screens->GetOkPopup();
    if (popup.Text() == SlownessText() && !popup.LeadsOn()) screens->PopupClose(UITYPE::POPUP_OK);
}
