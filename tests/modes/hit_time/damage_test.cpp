/*
 * Builds a small damage number from a template made of text, lets it show several amounts and
 * follows it until it disappears. Each amount gets a fresh object, whose digits, position and sign
 * are read right after OnDamage(), before time moves on; the steps after that check the shrinking,
 * the rise and the end.
 */
#include "modes/hit_time/damage_number_child.h"

#include <gtest/gtest.h>

#include "platform/template/templates.h"
#include "platform/ui/sprite.h"
#include "support/bench.h"

namespace {

struct Shown {
    uint32_t damage;
    std::string digits;  // the first one first
    float shift, minus;
};

TEST(DamageNumber, DigitsAndTheirPlace) {
    Bench bench;
    auto part = [](const char* name) {
        return fmt::format(R"({{"name": "{}", "components": [{{"type": "Sprite"}}]}})", name);
    };
    // The root carries the widget and is also what gets moved and scaled, hence the "/" paths. The
    // doubled braces are literal ones for fmt, and the six single pairs take the six children.
    Templates::AddText("test/damage", fmt::format(R"({{"name": "Damage", "components": [{{"type": "Widget"}},
        {{"type": "DamageNumberChild", "DamageWidget": "/", "DamageWidgetTransform": "/", "MinusTransform": "Minus",
          "Unit": "Unit", "Ten": "Ten", "Hundred": "Hundred", "Thousand": "Thousand", "TenThousand": "TenThousand"}}],
        "children": [{}, {}, {}, {}, {}, {}]}})",
                                                  part("Minus"), part("Unit"), part("Ten"), part("Hundred"),
                                                  part("Thousand"), part("TenThousand")));
    // Each digit after the first shifts the number by 20, and each digit moves the minus by -40:
    // 999 gives 2 * 20 = 40 and 3 * -40 = -120. Amounts above five digits are shown as 99999.
    for (const Shown& it : {Shown{20, "20", 20, -80},
                            {999, "999", 40, -120},
                            {1000, "1000", 60, -160},
                            {9999, "9999", 60, -160},
                            {10000, "10000", 80, -200},
                            {123456, "99999", 80, -200}}) {
        SCOPED_TRACE(it.damage);
        Ref<SceneObject> object = Templates::Create("test/damage");
        Ref<DamageNumberChild> number = object->Get<DamageNumberChild>();
        bench.Step();
        EXPECT_EQ(object->Get<Widget>()->Alpha(), 0);
        number->OnDamage(it.damage);
        std::string digits;
        // Goes from the highest place to the lowest and skips hidden sprites, so a leading zero
        // that is visible would fail the comparison. The last character of the sprite's name is
        // the digit.
        for (const char* name : {"TenThousand", "Thousand", "Hundred", "Ten", "Unit"})
            if (Ref<Sprite> sprite = object->FindChild(name)->Get<Sprite>(); sprite->Alpha() > 0)
                digits += sprite->SpriteName().back();
        EXPECT_EQ(digits, it.digits);
        EXPECT_EQ(object->LocalPosition().x, it.shift);
        EXPECT_EQ(object->FindChild("Minus")->LocalPosition().x, it.minus);
        // Starts at three times its size, has shrunk to normal after one second and is gone after
        // two.
        EXPECT_EQ(object->LocalScale().x, 3);
        bench.StepSeconds(1);
        EXPECT_EQ(object->LocalScale().x, 1);
        bench.StepSeconds(0.5);
        EXPECT_GT(object->LocalPosition().y, 180);
        bench.StepSeconds(0.5);
        EXPECT_FALSE(number->IsShowing());
    }
}

}  // namespace
