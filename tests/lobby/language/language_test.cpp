/*
 * Drives the language popup on a device set to Thai and checks which number is stored and which
 * language is current after each choice.
 */
#include "lobby/language/language_manager.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "support/game_bench.h"

class ThaiPhone : public DeviceHost {
    std::string Language() const override { return "th"; }
};

TEST(LanguagePopup, BeginsWithTheDevicesLanguageAndStoresTheChoice) {
    GameBench world;
    Bench& bench = world.bench;
    // Set before the manager is asked for, because the popup's first suggestion comes from the
    // device.
    Device::Use(std::make_unique<ThaiPhone>());
    Ref<LanguageManager> manager = LanguageManager::Inst();
    bench.Step(2);
    EXPECT_FALSE(bench.Shows("LanguagePopup"));
    manager->ActiveSelectPopup();
    bench.Step(2);
    bench.Touch("Window/Ok");
    EXPECT_EQ(Settings::GetInt("SystemLanguage"), 36);
    EXPECT_FALSE(bench.Shows("LanguagePopup"));

    manager->ActiveSelectPopup();
    bench.Touch("Dropdown");
    bench.Look("lobby/language");
    bench.Touch("Tiếng Việt");
    bench.StepSeconds(0.5);
    bench.Touch("Window/Ok");
    EXPECT_EQ(manager->CurrentLanguage(), 39);

    // A number that is not accepted falls back to English: 7 goes in and 10 is stored.
    manager->CurrentLanguage(7);
    EXPECT_EQ(manager->GetCurrentLanguage(), "English");
    EXPECT_EQ(Settings::GetInt("SystemLanguage"), 10);
}
