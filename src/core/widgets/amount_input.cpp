#include "core/widgets/amount_input.h"

#include "core/rules/custom_function_texts.h"

REFLECT(AmountInput, CustomUIInput)

// The handlers of the template come first, and may lower it.
void AmountInput::OnCreate() {
    ChangeHandlers().Add(this, [this] { SetAmount(Amount()); });
}

int AmountInput::Amount() {
    return int(CustomFunction::StringNumberToInteger(Value()));
}

void AmountInput::SetAmount(int amount) {
    SetValue(amount == 0 ? "" : CustomFunction::ConvertToStringWithComma(amount));
}

char16_t AmountInput::Validate(std::u16string_view, size_t, char16_t character) const {
    return (character >= '0' && character <= '9') || character == ',' ? character : 0;
}
