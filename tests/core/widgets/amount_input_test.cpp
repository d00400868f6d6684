/*
 * Types and deletes digits in an AmountInput and checks that the thousands separators shift around
 * the caret without moving it past a digit.
 */
#include "core/widgets/amount_input.h"

#include <gtest/gtest.h>

#include "platform/scene/scene.h"
#include "platform/ui/root.h"
#include "platform/ui/ui_input.h"
#include "support/bench.h"

TEST(AmountInputTest, TheCaretStaysBeforeTheSameDigit) {
    Bench bench;
    Label& label = Scene::Create("Amount", &Root::Create("UI Root", "UI", 0).Object()).Add<Label>();
    label.SetMaxLines(1);
    AmountInput& field = label.Object().Add<AmountInput>();
    field.SetLabel(&label);
    bench.Step();
    UiInput::Select(&field.Object());
    bench.Step();
    struct Case {
        std::vector<Key> keys;
        const char *typed, *value;
    };
    // The cases build on each other, so their order matters. After "123" and two steps left, 9
    // gives 1,923 with the caret before the 2, and 8 then gives 19,823. One step left puts it
    // behind the comma, which the first Backspace passes before the second removes the 9.
    for (const Case& c : {
             Case{{}, "123", "123"},
             Case{{Key::Left, Key::Left}, "9", "1,923"},
             Case{{}, "8", "19,823"},
             Case{{Key::Left}, "", "19,823"},
             Case{{Key::Backspace, Key::Backspace}, "", "1,823"},  // the first takes only the comma
             Case{{Key::End}, "4567", "18,234,567"},
         }) {
        for (Key key : c.keys) bench.PressKey(key);
        if (*c.typed) bench.Type(c.typed);
        EXPECT_EQ(field.Value(), c.value);
    }
}
