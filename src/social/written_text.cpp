/*
 * Runs a player's text through the word filter first and hands what passes to the
 * special-character check, and refills an input field only while it is empty.
 */
#include "social/written_text.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"

std::optional<std::string> HarmlessText(const std::string& text) {
    if (!TextManager::CheckFiltering(text)) return TextManager::CheckSpecialCharacter(text);
    Feedback::Message(TextEnum::Filtering_Error1);
    return std::nullopt;
}

void GiveBack(InputField& field, const std::string& note) {
    if (field.Value().empty()) field.SetValue(note);
}
