/*
 * Regroups an amount after each change of its text: the handler reads the number back out of the
 * field and writes it anew with commas. ShowTyped works on any InputField, and finds the caret
 * again by counting digits, since the commas may move.
 */
#include "core/widgets/amount_input.h"

#include "core/rules/custom_function_texts.h"

REFLECT(AmountInput, CustomUIInput)

// The handlers of the template come first, and may lower it.
void AmountInput::OnCreate() {
    // Reads the text anew, so what gets grouped is whatever the earlier handlers left there.
    ChangeHandlers().Add(this, [this] { SetAmount(Amount()); });
}

int AmountInput::Amount() {
    return int(CustomFunction::StringNumberToInteger(Value()));
}

void AmountInput::SetAmount(int amount) {
    ShowTyped(*this, amount == 0 ? "" : CustomFunction::ConvertToStringWithComma(amount));
}

void AmountInput::ShowTyped(InputField& field, const std::string& number) {
    auto digits = [](std::string_view text) { return std::ranges::count_if(text, [](char c) { return c != ','; }); };
    const std::string typed = field.Value();
    // Must come before SetValue, which replaces the text that the caret belongs to. Typing 9 into
    // "12,345" gives "129,345" by way of "12,9345" with the caret at 4: three digits follow it.
    const auto following = digits(std::string_view(typed).substr(std::min(field.CursorPosition(), typed.size())));
    field.SetValue(number);
    size_t place = number.size();
    while (place > 0 && digits(std::string_view(number).substr(place)) < following) --place;
    // In "129,345" the three digits put the caret at 4, behind the comma, and this moves it to 3,
    // behind the 9.
    if (place > 0 && number[place - 1] == ',') --place;  // or the next backspace would only take the comma
    field.SetSelection(place, place);
}

char16_t AmountInput::Validate(std::u16string_view, size_t, char16_t character) const {
    return (character >= '0' && character <= '9') || character == ',' ? character : 0;
}
