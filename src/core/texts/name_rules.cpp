/*
 * Tests a new name step by step and returns the text id of the first fault found, so the order of
 * the tests decides which message wins; nullopt means the name passes.
 */
#include "core/texts/name_rules.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/text.h"

std::optional<TextEnum> NameRules::NicknameFault(const std::string& name) {
    constexpr size_t MOST_LETTERS = 16, MOST_BYTES = 24;
    size_t length = Text::Length(name);
    if (name.find(' ') != name.npos) return TextEnum::String_Error_Space;
    if (name.empty()) return TextEnum::ChangeNick_Error01;
    // Both limits apply: nine letters of three bytes each make 27 bytes and fail, though nine is
    // under 16.
    if (length > MOST_LETTERS || name.size() > MOST_BYTES || length == 1) return TextEnum::CreateCharacter_OverName;
    if (TextManager::CheckCreate(name)) return TextEnum::String_Error_Unserviceability;
    return std::nullopt;
}

std::optional<TextEnum> NameRules::FamNameFault(const std::string& name) {
    if (name.find(' ') != name.npos) return TextEnum::String_Error_Space;
    if (name.empty()) return TextEnum::Fam_Error_CreatePopup_NameNull;
    if (Text::Length(name) == 1) return TextEnum::Fam_Error_CreatePopup_FamName;
    if (TextManager::CheckCreate(name)) return TextEnum::String_Error_Unserviceability;
    return std::nullopt;
}
