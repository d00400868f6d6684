/*
 * Filters error messages and hands the remaining ones to UIManager as a popup with an OK button.
 */
#include "core/screens/error_popup.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "platform/device/culture.h"

static void ShowError(const std::string& message, const std::string& text) {
    if (PlayerInfo::Inst() && PlayerInfo::Inst()->m_isLive) return;
    std::string lower = Culture::ToLower(message);
    if (lower.find("timed out") != lower.npos || lower.find("the assetbundle") != lower.npos) return;
    if (UIManager::Inst()) UIManager::Inst()->Popup_OK(text);
}

void ErrorPopup::Popup(const std::string& message) {
    ShowError(message, message);
}

void ErrorPopup::PopupWWW(const std::string& message, const std::string& path) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path stays in front of the
    // message.
    ShowError(message, path.substr(path.rfind('/') + 1) + message);
}
