/*
 * Keeps one yes-or-no choice in memory and in the stored settings, where a missing value becomes 0
 * and only 1 reads as yes.
 */
#include "lobby/options/option_manager.h"

#include "platform/device/settings.h"

REFLECT(OptionManager, Popup_Base)

static constexpr const char* BASIC_MODE_KEY = "Option_BasicMode";

void OptionManager::OnCreate() {
    m_Inst = this;
    if (!Settings::Has(BASIC_MODE_KEY)) Settings::SetInt(BASIC_MODE_KEY, 0);
    IsNormalMode = Settings::GetInt(BASIC_MODE_KEY) == 1;
}

void OptionManager::SetIsSingleMode(bool isSingle) {
    IsNormalMode = isSingle;
    Settings::SetInt(BASIC_MODE_KEY, isSingle);
}
