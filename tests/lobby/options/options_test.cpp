#include "server/lobby/options.h"
#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "lobby/options/option_manager.h"
#include "lobby/options/option_select_window.h"
#include "platform/audio/audio.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "support/heard.h"
#include "support/room_world.h"

namespace OptionsWalk {

bool IsOpen() {
    return UIManager::Inst()->Loaded(UITYPE::OPTION_SLECET_POPUP);
}

void Open(LobbyWorld& world, const char* tab = nullptr) {
    world.Touch("MoreMenuButton");
    world.Touch("OptionButton");
    ASSERT_TRUE(world.bench.StepUntil(IsOpen));
    world.bench.StepSeconds(1);
    if (tab) world.Touch(tab);
}

void Leave(LobbyWorld& world, const std::string& button) {
    world.Touch("OPTION_SLECET_POPUP/Window/" + button);
    ASSERT_TRUE(world.bench.StepUntil([] { return !IsOpen(); }));
}

void ScrollDown(Bench& bench) {
    glm::vec2 from = bench.PlaceOf("Message/Text");
    bench.Drag(from, from + glm::vec2(0, 300));
    bench.StepSeconds(2);
}

bool IsMarkedOn(Bench& bench, const std::string& row) {
    return bench.Find(row + "/CheckSprite").LocalPosition() == bench.Find(row + "/OnButton").LocalPosition();
}

bool Says(LobbyWorld& world, TextEnum text) {
    return world.Shows(TextManager::GetText(text), 3);
}

TEST(Options, AppliedSwitchesSurviveARestart) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Heard shown(EventHub::OnOptionPopup);
    Open(world);
    bench.Look("lobby/options/game");
    for (const char* button : {"Message/OffButton", "Invite/OffButton"}) world.Touch(button);
    ScrollDown(bench);
    world.Touch("AudioPlay/OnButton");
    world.Touch("GraphicTap");
    for (std::string row :
         {"Background", "Effect", "Camera", "Shader", "Character", "WaitingroomCharacter", "RarePlay"})
        world.Touch("GraphicField/" + row + "/OffButton");
    bench.Look("lobby/options/graphics");
    world.Touch("SerentiTap");
    for (const char* button : {"Ari_Exp/OnButton", "love_star/OnButton", "CreateView/OffButton"}) world.Touch(button);
    bench.Look("lobby/options/bonus");
    EXPECT_TRUE(PlayerInfo::Inst()->m_OnCamera) << "not before it is applied";
    Leave(world, "Apply");
    EXPECT_TRUE(Says(world, TextEnum::Changed_GraphicOption));
    EXPECT_EQ(shown.All(), (std::vector<std::tuple<bool>>{{true}, {false}}));
    EXPECT_TRUE(SoundManager::Inst()->OnNativeAudio());

    world.RestartServers();
    for (const char* key : {"ON_STAGE", "ON_PARTICLE", "ON_CAMERA", "ON_SHADING", "ON_CHACTERONOFF", "ON_MAIL",
                            "ON_WAITINGROOM_CHACTERONOFF", "ON_INVITE", "ON_RAREPLAY_ONANDOFF", "CreateView"})
        EXPECT_EQ(Settings::GetInt(key, -1), 0) << key;
    EXPECT_EQ(Settings::GetInt("ON_AUDIOPLAY_ONANDOFF"), 1);
    EXPECT_EQ(world.Own<Local::PlayerOptions>().bonusSwitches,
              (std::vector<uint32_t>{0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1}));
    Open(world, "SerentiTap");
    EXPECT_TRUE(IsMarkedOn(bench, "love_star"));
    EXPECT_FALSE(IsMarkedOn(bench, "beat"));
}

TEST(Options, ClosingKeepsOnlyWhatNeedsNoApply) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Open(world);
    for (const char* button :
         {"GameMode/OnButton", "RankingMode/OnButton", "Row3/Shout/OffButton", "Message/OffButton"})
        world.Touch(button);
    ScrollDown(bench);
    for (const char* button : {"DSPBuffer/OnButton", "GCOptimize/OnButton"}) world.Touch(button);
    EXPECT_EQ(Audio::GetConfiguration().bufferSize, 1024);
    EXPECT_EQ(Settings::GetInt("DSPBufferSize"), 1024);
    EXPECT_EQ(Settings::GetInt("RANKING_MATCH_MODE"), 5);
    EXPECT_EQ(Settings::GetInt("ON_SHOUT", -1), 0);
    EXPECT_TRUE(PlayerInfo::Inst()->GCOptimize);
    EXPECT_FALSE(OptionManager::Inst()->IsSingleMode());
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.StepUntil([] { return !IsOpen(); }));
    EXPECT_TRUE(PlayerInfo::Inst()->m_OnMail);

    world.RestartClient();
    Settings::SetInt("DSPBufferSize", 512);
    Open(world);
    EXPECT_FALSE(IsMarkedOn(bench, "DSPBuffer"));
    EXPECT_TRUE(IsMarkedOn(bench, "GCOptimize"));
    Leave(world, "Close");
    EXPECT_TRUE(OptionManager::Inst()->IsSingleMode()) << "an untouched choice stays";
}

TEST(Options, VolumesStepWhileHeldAndDoNotDrift) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Settings::SetInt("micVolume", 0);
    Settings::SetInt("SoundEffectVolume", 95);
    Heard microphone(EventHub::OnMicVolume);
    Open(world);
    EXPECT_EQ(microphone.Count(), 0);
    for (int i = 0; i < 3; ++i) world.Touch("Music/Down");
    EXPECT_FLOAT_EQ(SoundManager::Inst()->OptionBGMVolume(), 0.7f);
    world.Touch("Sounds/Up");

    // Steps at 0, 0.3, 0.6, 0.9, 1.2, 1.3 and 1.4 s, each a frame late at most.
    glm::vec2 up = bench.PlaceOf("Microphone/Up");
    bench.Press(up);
    bench.StepSeconds(1.1);
    EXPECT_EQ(microphone.Last(), std::tuple(100, 40));
    bench.StepSeconds(0.38);
    bench.Release(up);
    int held = std::get<1>(microphone.Last());
    EXPECT_THAT(held, testing::AnyOf(60, 70));
    bench.StepSeconds(1);
    Leave(world, "Close");
    EXPECT_EQ(Settings::GetInt("micVolume"), held);
    EXPECT_EQ(Settings::GetInt("SoundBGMVolume"), 70);
    EXPECT_EQ(Settings::GetInt("SoundEffectVolume"), 100);
}

TEST(Options, BonusRowsThatNeverCameAreNotSent) {
    LobbyWorld world;
    world.Own<Local::PlayerOptions>().bonusSwitches[2] = 1;
    world.servers.Rules.refusals = 3;
    Open(world);
    Scene::FindFirst<OptionSelectWindow>()->Commit();
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Own<Local::PlayerOptions>().bonusSwitches[2], 1u);
}

TEST(Options, HelpAndDelayTexts) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Open(world);
    for (auto [delay, text] : {std::pair(150, "+1.50 sec"), {-25, "-0.25 sec"}, {0, "  0.00 sec"}}) {
        SyncManager::SetTime(delay);
        Scene::FindFirst<OptionSelectWindow>()->SetVisible(true, LOGIN_TYPE::NONE);
        EXPECT_EQ(bench.Get<Label>("Delay/Time").Text(), text);
    }
    world.Touch("Message/Help");
    EXPECT_EQ(bench.Get<Label>("HelpPopup/Card/Title").Text(), "Mail alerts");
    EXPECT_EQ(bench.Get<Label>("HelpPopup/Card/Caution").Text(), "");
    world.Touch("HelpPopup/Card/Close");
    world.Touch("GraphicTap");
    world.Touch("Shader/Help");
    EXPECT_THAT(bench.Get<Label>("HelpPopup/Card/Caution").Text(), testing::HasSubstr("slower"));
    bench.Look("lobby/options/help");
}

TEST(Options, TheSoundDelayLessonComesInFrontAndGoesAgain) {
    LobbyWorld world;
    Open(world);
    world.Touch("SyncSetting");
    ASSERT_TRUE(world.Shows("TUTORIAL_UI"));
    Ref<Panel> panel = UIManager::Inst()->UIObj(UITYPE::OPTION_SLECET_POPUP)->Get<Panel>();
    EXPECT_EQ(panel->Alpha(), 0);
    world.bench.StepSeconds(2);
    world.bench.Look("lobby/options/lesson");
    SyncManager::SetTime(12);
    UIManager::Inst()->Remove(UITYPE::TUTORIAL_UI);
    EXPECT_TRUE(world.Shows("+0.12 sec", 2));
    EXPECT_EQ(panel->Alpha(), 1);
}

class SignedInPhone : public SignInService {
public:
    bool IsAuthenticated() const override { return true; }
    std::string PlayerId() const override { return "g-1"; }
};

TEST(Options, AGuestLinksTheAccountAndThenWithdraws) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Device::Use(std::make_unique<SignedInPhone>());
    Open(world, "CreditTap");
    bench.Look("lobby/options/account");
    world.Touch("SecedeGame");
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error5));
    bench.StepSeconds(5);
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Window/Close");
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Google");
    world.Touch("Popup_YesOrNo/Yes");
    bench.StepSeconds(6);
    EXPECT_EQ(bench.Get<Sprite>("AccountType").SpriteName(), "option_login_google");
    EXPECT_FALSE(bench.Get<Button>("AccountChange").IsInteractive());

    PlayerInfo::Inst()->m_FamUID = 4;
    world.Touch("SecedeGame");
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error2));
    PlayerInfo::Inst()->m_FamUID = 0;
    auto withdraw = [&](const std::string& lastAnswer) {
        bench.StepSeconds(5);
        world.Touch("SecedeGame");
        EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_PopUp));
        world.Touch("Popup_YesOrNo/Yes");
        EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_PopUp2));
        world.Touch("Popup_YesOrNo/" + lastAnswer);
    };
    withdraw("No");
    world.servers.Rules.secessionResult = 4;
    withdraw("Yes");
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error4));
    ASSERT_TRUE(world.servers.FindByName("Luna"));
    world.servers.Rules.secessionResult = 0;
    withdraw("Yes");
    EXPECT_TRUE(bench.StepUntil([] { return !Settings::Has("LoginType"); }));
    EXPECT_FALSE(world.servers.FindByName("Luna"));
    EXPECT_TRUE(world.Shows("Sign in with Google"));
}

TEST(Options, AFullDownloadRestartsTheClient) {
    LobbyWorld world;
    Open(world, "CreditTap");
    PlayerPrefsManager::SetAllDownload(true);
    world.Touch("DownloadAll");
    world.Touch("Popup_YesOrNo/No");
    EXPECT_EQ(Settings::GetInt("AllDownloadFlag"), 0);
    world.Touch("DownloadAll");
    world.Touch("Popup_YesOrNo/Yes");
    EXPECT_EQ(Settings::GetInt("AllDownloadFlag"), 1);
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() != SCENE::LOBBY; }));
}

TEST(Options, WhoIsReadyOpensNoOtherScreen) {
    RoomWorld world({.computers = 1, .isMaster = false, .manners = {.starts = false}});
    world.Touch("START_BUTTON/Start");
    world.bench.StepSeconds(2);
    Open(world, "CreditTap");
    world.Touch("Credit_Serenta");
    EXPECT_TRUE(Says(world, TextEnum::CantUseReady));
    world.bench.StepSeconds(5);
    world.Touch("SecedeGame");
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error1));
}

TEST(Options, CreditsEndByThemselvesOrAtATap) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Open(world, "CreditTap");
    // Four pictures and five, three seconds each.
    for (auto [button, screen, seconds] :
         {std::tuple("Credit_Serenta", "STAFF_ROLL", 12), std::tuple("Credit_Orivel", "STAFF_ROLL2", 15)}) {
        world.Touch(button);
        ASSERT_TRUE(world.Shows(screen));
        bench.StepSeconds(seconds - 0.4);
        EXPECT_TRUE(bench.Shows(screen));
        bench.StepSeconds(0.8);
        EXPECT_FALSE(bench.Shows(screen));

        world.Touch(button);
        bench.StepSeconds(4);
        bench.Look(std::string("lobby/options/") + screen);
        bench.Touch(glm::vec2(400, 300));
        bench.Step();
        EXPECT_FALSE(bench.Shows(screen));
        EXPECT_TRUE(IsOpen());
    }
}

}  // namespace OptionsWalk
