#pragma once
#include "core/widgets/custom_ui_input.h"

// A field for an amount of money. It takes digits only, and keeps them grouped while they are typed.
class AmountInput : public CustomUIInput {
    COMPONENT(AmountInput)
public:
    void OnCreate() override;
    int Amount();
    void SetAmount(int amount);  // 0 leaves it empty
    // Groups what is being typed into a field. The caret stays before the same digit.
    static void ShowTyped(InputField& field, const std::string& number);

protected:
    char16_t Validate(std::u16string_view text, size_t place, char16_t character) const override;
};
