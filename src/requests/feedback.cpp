#include "requests/feedback.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_manager.h"
#include "net/request/net_loading.h"

void Feedback::StartSpinner() {
    if (Ref<NetLoading> spinner = NetLoading::Inst()) spinner->StartLoading();
}

void Feedback::EndSpinner() {
    if (Ref<NetLoading> spinner = NetLoading::Inst()) spinner->EndLoadingImmediately(false);
}

void Feedback::Message(TextEnum text) {
    if (Ref<UIManager> screens = UIManager::Inst()) screens->Popup_Message(text);
}

void Feedback::Message(const std::string& text) {
    if (Ref<UIManager> screens = UIManager::Inst()) screens->Popup_Message(text);
}

void Feedback::Result(int result) {
    Message(TextManager::GetText(10000 + result));
}
