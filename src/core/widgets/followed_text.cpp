/*
 * Keeps the value the field really took, so that Follow replaces it only while the field still
 * holds exactly that.
 */
#include "core/widgets/followed_text.h"

#include "platform/ui/input_field.h"

void FollowedText::Fill(InputField& field, const std::string& text) {
    field.SetValue(text);
    m_filled = field.Value();  // which may take less
}

void FollowedText::Follow(InputField& field, const std::string& text) {
    if (field.Value() == m_filled) Fill(field, text);
}
