#include <gtest/gtest.h>

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "support/game_bench.h"

// What is wrong with a name is told at once, and nothing is sent.
TEST(CreateCharacter, TellsWhatIsWrongWithAName) {
    GameBench world;
    for (const EnumEntry& text : EnumInfoOf(TextEnum()).entries)
        BinaryDataReader::dicTextTable[int(text.value)] = text.name;
    UIManager::Inst()->CreateUI(UITYPE::CREATE_CHARACTER);
    ASSERT_TRUE(world.WaitFor(UITYPE::CREATE_CHARACTER));
    world.bench.Step(5);
    world.bench.Look("lobby/login/create_character");

    const std::pair<const char*, TextEnum> names[] = {
        {"", TextEnum::CreateCharacter_InputName},
        {"Luna Moon", TextEnum::String_Error_Space},
        {"L", TextEnum::CreateCharacter_OverName},
        {"아이유아이유아이유", TextEnum::CreateCharacter_OverName},  // nine syllables of three bytes
    };
    for (const auto& [name, fault] : names) {
        world.bench.Get<InputField>("NickInput").SetValue(name);
        world.bench.Touch("Create");
        EXPECT_TRUE(world.bench.StepUntil([&, text = EnumName(fault)] { return world.bench.Shows(text); })) << name;
    }

    // The message fades; the reason stays below the name until that changes.
    const std::string fault = EnumName(TextEnum::CreateCharacter_OverName);
    world.bench.Step(300);
    EXPECT_TRUE(world.bench.Shows(fault));
    world.bench.Get<InputField>("NickInput").SetValue("Luna");
    EXPECT_FALSE(world.bench.Shows(fault));
    BinaryDataReader::dicTextTable.clear();
}
