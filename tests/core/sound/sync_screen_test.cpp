/*
 * Works the screen on which a player sets the sound delay, by touching its buttons and reading its
 * sprites. The fixture starts SyncManager with a delay of -7, opens the screen and gives it a
 * music source and an effect. One test follows the number through its limits until it is saved,
 * the other compares the ring with the position of the music.
 */
#include <gtest/gtest.h>

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/keynote_sync_manager.h"
#include "core/sound/sync_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/device/settings.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/sprite.h"
#include "support/game_bench.h"

class SyncScreenTest : public testing::Test {
protected:
    SyncScreenTest() {
        // Must be set before SyncManager is added, since it takes up the setting when it starts.
        Settings::SetInt(SyncManager::KEY_STRING, -7);
        Scene::Create("SyncManager").Add<SyncManager>();
        UIManager::Inst()->CreateUI(UITYPE::SYNC_UI);
        EXPECT_TRUE(world.WaitFor(UITYPE::SYNC_UI));
        screen = UIManager::Inst()->UIObj(UITYPE::SYNC_UI)->Get<KeynoteSyncManager>();
        audio = &Scene::Create("Music").Add<AudioSource>();
        screen->Init(*audio, Scene::Create("Effect", &screen->Object()).Add<ParticleSystem>(), nullptr);
        bench.Step();
    }
    // As a person reads it.
    std::string Shown() {
        // Puts together the sign, the last character of each digit's sprite name and a star for
        // the default mark: -7 reads "-007", the default "010*".
        std::string text = bench.Get<Sprite>("SYNC_UI/Time/Minus").Alpha() > 0 ? "-" : "";
        for (const char* digit : {"Hundreds", "Tens", "Ones"})
            text += bench.Get<Sprite>(fmt::format("SYNC_UI/Time/Digits/{}", digit)).SpriteName().back();
        return text + (bench.Get<Sprite>("SYNC_UI/Time/Default").Alpha() > 0 ? "*" : "");
    }

    // Declared before bench, which refers to a part of it.
    GameBench world;
    Bench& bench = world.bench;
    Ref<KeynoteSyncManager> screen;
    AudioSource* audio = nullptr;
};

TEST_F(SyncScreenTest, TheButtonsChangeTheDelay) {
    screen->StartLoopKeynote();
    bench.Step(2);
    EXPECT_EQ(Shown(), "-007");
    bench.Touch("SYNC_UI/PlusButton");
    EXPECT_EQ(Shown(), "-006");
    bench.Touch("SYNC_UI/MinusButton");
    bench.Touch("SYNC_UI/MinusButton");
    EXPECT_EQ(Shown(), "-008");
    bench.Touch("SYNC_UI/DefaultButton");
    EXPECT_EQ(Shown(), "010*");
    // Twenty steps lead from 10 to 30, the most that ordinary games follow. The next one, to 31,
    // brings up the notice.
    for (int i = 0; i < 20; ++i) screen->PlusTime();
    EXPECT_FALSE(UIManager::Inst()->IsPopupOpen());
    screen->PlusTime();
    EXPECT_TRUE(UIManager::Inst()->IsPopupOpen());  // ordinary games don't follow
    bench.Touch("Popup_Ok/Close");
    EXPECT_FALSE(UIManager::Inst()->IsPopupOpen());
    // More steps than the range holds, so the number has to stop at its ends, 200 and then -30.
    for (int i = 0; i < 300; ++i) screen->PlusTime();
    EXPECT_EQ(Shown(), "200");
    for (int i = 0; i < 300; ++i) screen->MinusTime();
    EXPECT_EQ(Shown(), "-030");
    // A notice opened again by these steps would lie over the save button.
    UIManager::Inst()->PopupClose(UITYPE::POPUP_OK);
    bench.Step(2);
    bench.Touch("SYNC_UI/SaveButton");
    EXPECT_EQ(SyncManager::GetTime(), -30);
    EXPECT_FALSE(audio->IsPlaying());
    // Saving also ends the loop; a second later the music must not have started again.
    bench.StepSeconds(1);
    EXPECT_FALSE(audio->IsPlaying());
}

TEST_F(SyncScreenTest, TheRingClosesWhereTheBeatIsHeard) {
    screen->ReturnDefault();
    screen->StartLoopKeynote();
    Sprite& ring = bench.Get<Sprite>("SYNC_UI/Ring");
    // The second round shows that the loop repeats at the same places: the ring appears near 0.48
    // s of the music and is gone near 1.18 s.
    for (int round = 0; round < 2; ++round) {
        ASSERT_TRUE(bench.StepUntil([&] { return ring.Alpha() > 0; }));
        EXPECT_NEAR(audio->Time(), 0.48f, 0.03f);
        bench.Step(20);
        if (round == 0) bench.Look("core/sound/sync");
        ASSERT_TRUE(bench.StepUntil([&] { return ring.Alpha() == 0; }));
        EXPECT_NEAR(audio->Time(), 1.18f, 0.05f);
    }
}
