/*
 * Walks through the options popup and checks what each choice changes, and when. Some rows take
 * effect at once while others wait for Apply, so the tests compare settings, PlayerInfo and the
 * server's records before and after leaving. A few helpers open the popup, leave it and read its
 * rows, and they depend on its being unloaded when it closes. Later tests look at the consequences
 * elsewhere: in a song, in alerts, in linking or giving up an account, and in restarts of the
 * client.
 */
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "server/lobby/options.h"
#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "assets/mobile_save_load.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_format.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "lobby/login/login_text.h"
#include "lobby/options/option_manager.h"
#include "lobby/options/option_select_window.h"
#include "lobby/tutorial/tutorial_records.h"
#include "platform/audio/audio.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/shader.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/renderer.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/social/post_office.h"
#include "social/mail/mail_alert.h"
#include "support/heard.h"
#include "support/song_world.h"

namespace OptionsWalk {

// Asks whether the popup is loaded, not whether it can be seen. It therefore counts as open while
// the sound lesson makes it transparent, and as closed only when it has been unloaded.
bool IsOpen() {
    return UIManager::Inst()->Loaded(UITYPE::OPTION_SLECET_POPUP);
}

// Needs a lobby or room whose more menu is closed, because the first touch toggles that menu.
// Without a tab the popup stays on the one it opens with. A failed ASSERT leaves just this helper,
// and the calling test goes on.
void Open(LobbyWorld& world, const char* tab = nullptr) {
    world.Touch("MoreMenuButton");
    world.Touch("OptionButton");
    ASSERT_TRUE(world.bench.StepUntil(IsOpen));
    world.bench.StepSeconds(1);
    if (tab) world.Touch(tab);
}

void Leave(LobbyWorld& world, const std::string& button) {
    // The full path is needed, as other windows have buttons with names like Close as well.
    world.Touch("OPTION_SLECET_POPUP/Window/" + button);
    ASSERT_TRUE(world.bench.StepUntil([] { return !IsOpen(); }));
}

void ScrollDown(Bench& bench) {
    glm::vec2 from = bench.PlaceOf("Message/Text");
    bench.Drag(from, from + glm::vec2(0, 300));
    // The list may still be gliding after the drag, and a touch is aimed at where a row is at that
    // moment.
    bench.StepSeconds(2);
}

// A row keeps its mark in one sprite that moves between the two buttons, so its place tells which
// one is chosen.
bool IsMarkedOn(Bench& bench, const std::string& row) {
    return bench.Find(row + "/CheckSprite").LocalPosition() == bench.Find(row + "/OnButton").LocalPosition();
}

bool Says(LobbyWorld& world, TextEnum text) {
    return world.Shows(TextManager::GetText(text), 3);
}

TEST(Options, AppliedSwitchesSurviveARestart) {
    LobbyWorld world;
    Bench& bench = world.bench;
    // Notes the popup's events from here on. One visit must give exactly a true and then a false.
    Heard shown(EventHub::OnOptionPopup);
    Open(world);
    bench.Look("lobby/options/game");
    for (const char* button : {"Message/OffButton", "Invite/OffButton"}) world.Touch(button);
    ScrollDown(bench);
    // This row lies further down and can be reached only after scrolling.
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

    // What is checked from here on must have been saved, not merely remembered by the running
    // client.
    world.RestartServers();
    for (const char* key : {"ON_STAGE", "ON_PARTICLE", "ON_CAMERA", "ON_SHADING", "ON_CHACTERONOFF", "ON_MAIL",
                            "ON_WAITINGROOM_CHACTERONOFF", "ON_INVITE", "ON_RAREPLAY_ONANDOFF", "CreateView"})
        EXPECT_EQ(Settings::GetInt(key, -1), 0) << key;
    EXPECT_EQ(Settings::GetInt("ON_AUDIOPLAY_ONANDOFF"), 1);
    // The two bonus rows that were switched on account for the two ones, at places 1 and 12.
    // CreateView is kept in the settings and has no place in this list.
    EXPECT_EQ(world.Own<Local::PlayerOptions>().bonusSwitches,
              (std::vector<uint32_t>{0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1}));
    // Opens them anew to see that the rows are filled from what was kept: one that was switched
    // on, and one that was not touched.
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
    // Checked while the popup is still open: the buffer, the ranking mode, shouts and GCOptimize
    // take effect at the touch.
    EXPECT_EQ(Audio::GetConfiguration().bufferSize, 1024);
    EXPECT_EQ(Settings::GetInt("DSPBufferSize"), 1024);
    EXPECT_EQ(Settings::GetInt("RANKING_MATCH_MODE"), 5);
    EXPECT_EQ(Settings::GetInt("ON_SHOUT", -1), 0);
    EXPECT_TRUE(PlayerInfo::Inst()->GCOptimize);
    EXPECT_FALSE(OptionManager::Inst()->IsSingleMode());
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.StepUntil([] { return !IsOpen(); }));
    // Mail was switched off but not applied, so leaving by the back key drops that choice.
    EXPECT_TRUE(PlayerInfo::Inst()->m_OnMail);

    world.RestartClient();
    // Written behind the popup's back after the restart. The row must show this value and not the
    // 1024 chosen earlier.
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
    // Set before the popup opens, since it reads its volumes then. The 95 is there to test the
    // upper end: one step up must give 100 and not 105.
    Settings::SetInt("micVolume", 0);
    Settings::SetInt("SoundEffectVolume", 95);
    Heard microphone(EventHub::OnMicVolume);
    Open(world);
    // Filling in the sliders must not look like a change by the player.
    EXPECT_EQ(microphone.Count(), 0);
    // Three steps down end at 0.7, and 70 must be saved below. Adding up fractions such as 0.1 can
    // end just beneath that and be cut to 69.
    for (int i = 0; i < 3; ++i) world.Touch("Music/Down");
    EXPECT_FLOAT_EQ(SoundManager::Inst()->OptionBGMVolume(), 0.7f);
    world.Touch("Sounds/Up");

    // Steps at 0, 0.3, 0.6, 0.9, 1.2, 1.3 and 1.4 s, each a frame late at most.
    glm::vec2 up = bench.PlaceOf("Microphone/Up");
    bench.Press(up);
    bench.StepSeconds(1.1);
    // By 1.1 seconds the steps at 0, 0.3, 0.6 and 0.9 have been made, four times 10 from a start
    // of 0.
    EXPECT_EQ(microphone.Last(), std::tuple(100, 40));
    bench.StepSeconds(0.38);
    bench.Release(up);
    int held = std::get<1>(microphone.Last());
    // At 1.48 seconds all seven steps give 70. If frames ran late, the last may be missing, which
    // gives 60.
    EXPECT_THAT(held, testing::AnyOf(60, 70));
    // Time goes by after the release, and the saved value must still equal the one heard: no step
    // may follow once the finger is up.
    bench.StepSeconds(1);
    Leave(world, "Close");
    EXPECT_EQ(Settings::GetInt("micVolume"), held);
    EXPECT_EQ(Settings::GetInt("SoundBGMVolume"), 70);
    EXPECT_EQ(Settings::GetInt("SoundEffectVolume"), 100);
}

TEST(Options, BonusRowsThatNeverCameAreNotSent) {
    LobbyWorld world;
    // A value that the client has not been told about. It shows whether a commit overwrites the
    // server's switches with zeros.
    world.Own<Local::PlayerOptions>().bonusSwitches[2] = 1;
    // The refusals keep the bonus rows from arriving while the popup opens.
    world.servers.Rules.refusals = 3;
    Open(world);
    // Commits directly, though nothing was chosen. Rows that are unknown must be left out of what
    // is sent.
    Scene::FindFirst<OptionSelectWindow>()->Commit();
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Own<Local::PlayerOptions>().bonusSwitches[2], 1u);
}

TEST(Options, HelpAndDelayTexts) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Open(world);
    // The delay is kept in hundredths of a second, so 150 reads +1.50. Zero has no sign and gets
    // two spaces in its place.
    for (auto [delay, text] : {std::pair(150, "+1.50 sec"), {-25, "-0.25 sec"}, {0, "  0.00 sec"}}) {
        SyncManager::SetTime(delay);
        // The label is filled when the window is made visible, so this call brings the new delay
        // into it.
        Scene::FindFirst<OptionSelectWindow>()->SetVisible(true, LOGIN_TYPE::NONE);
        EXPECT_EQ(bench.Get<Label>("Delay/Time").Text(), text);
    }
    world.Touch("Message/Help");
    EXPECT_EQ(bench.Get<Label>("HelpPopup/Card/Title").Text(), "Mail alerts");
    // A row without a caution must clear the label, or the text of another row could remain in it.
    EXPECT_EQ(bench.Get<Label>("HelpPopup/Card/Caution").Text(), "");
    world.Touch("HelpPopup/Card/Close");
    world.Touch("GraphicTap");
    world.Touch("Shader/Help");
    EXPECT_THAT(bench.Get<Label>("HelpPopup/Card/Caution").Text(), testing::HasSubstr("slower"));
    bench.Look("lobby/options/help");
    // The back key takes away the help alone; a second press would be needed for the options
    // beneath.
    bench.PressKey(Key::Escape);
    bench.Step();
    EXPECT_FALSE(bench.Shows("HelpPopup"));
    EXPECT_TRUE(IsOpen());
}

TEST(Options, TheSoundDelayIsMeasuredInFrontOfThem) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Open(world);
    // Kept from before the lesson, because the popup isn't closed for it but made transparent, and
    // must come back as the same panel.
    Ref<Panel> panel = UIManager::Inst()->UIObj(UITYPE::OPTION_SLECET_POPUP)->Get<Panel>();
    int before = SyncManager::GetTime();
    auto measure = [&] {
        world.Touch("SyncSetting");
        ASSERT_TRUE(world.Shows("TUTORIAL_UI"));
        EXPECT_EQ(panel->Alpha(), 0);
        bench.StepSeconds(2);
        bench.Look("lobby/options/lesson");
        // The lesson's own sentences serve as the things to touch. The first two may hold a place
        // for the player's name, which has to be filled in before they can be found.
        for (int step : {0, 1}) {
            world.Touch(FillText(BinaryDataReader::listTutorialSync[size_t(step)].Comment, "Luna"));
            bench.StepSeconds(1);
        }
        bench.StepSeconds(2);
        // One touch adds one hundredth of a second, so every measurement raises the delay by 1.
        world.Touch("SYNC_UI/PlusButton");
        world.Touch("SYNC_UI/SaveButton");
    };
    measure();
    world.Touch(BinaryDataReader::listTutorialSync[2].Comment);
    // A delay of 0 before would now read +0.01 sec.
    EXPECT_TRUE(world.Shows(fmt::format("{:+.2f} sec", (before + 1) / 100.0)));
    EXPECT_EQ(panel->Alpha(), 1);

    // This time the third sentence isn't touched: the lesson is cut off after saving. Both touches
    // of the plus button must still reach the settings and the server, hence before + 2.
    measure();
    EventHub::ClosePopup();  // the scene is about to change, and takes them away beneath the lesson
    ASSERT_TRUE(bench.StepUntil([] { return !IsOpen(); }));
    EXPECT_EQ(Settings::GetInt("DeviceSoundDelay"), before + 2);
    EXPECT_EQ(world.Own<Local::PlayerOptions>().soundDelay, before + 2);
}

// What a song shows in its first seconds.
struct SongLook {
    // The three that start as false are gathered while the song runs. The other two are known at
    // its start and are given by whoever makes the look.
    bool hasStage, movesCamera = false, hasSparks = false, isShaded = false, showsOthers;
    // Also provides the equality that EXPECT_EQ needs to compare two looks.
    auto operator<=>(const SongLook&) const = default;
};

// Reads the stage, the others' looks and the shaders once, then dances on and watches for what
// shows only now and then. Whatever was seen in a single frame stays noted, since the results are
// joined with or. It needs a song that has begun with at least two dancers.
SongLook WatchSong(SongWorld& world) {
    CharManager_Ingame& dancers = *CharManager_Ingame::Find();
    SongLook look{.hasStage = bool(StageLoader::Inst()->m_Obj),
                  .showsOthers = !dancers.GetAvatar(1)->FindDeep("slime")};
    for (Ref<Renderer> renderer : dancers.GetAvatar(0)->GetAllInChildren<Renderer>())
        for (const auto& material : renderer->SharedMaterials())
            look.isShaded |= material->GetShader()->Name().starts_with("MatCap/Vertex/Textured Add");
    // The camera's place at the start is the yardstick for the whole watch, and a shift of up to
    // 0.1 doesn't count as movement.
    glm::vec3 camera = Camera::Main()->Object().Position();
    Dancer(world.bench).DanceUntil([&] {
        look.movesCamera |= glm::distance(Camera::Main()->Object().Position(), camera) > 0.1f;
        look.hasSparks |= std::ranges::any_of(Scene::FindAll<ParticleSystem>(), &ParticleSystem::IsPlaying,
                                              [](Ref<ParticleSystem> sparks) -> ParticleSystem& { return *sparks; });
        return Scene::FindFirst<PlayLoop>()->PlayLength() > 14;
    });
    return look;
}

TEST(Options, GraphicsThatAreSwitchedOffAreLeftOutOfTheNextSong) {
    // The round with everything on proves that each effect can be seen in this song, without which
    // its absence in the second round would mean little.
    for (bool isOn : {true, false}) {
        auto choose = [isOn](RoomWorld& world) {
            // Leaves the options as they come, so the first round relies on all five being on from
            // the start.
            if (isOn) return;
            Open(world, "GraphicTap");
            for (const char* row : {"Background", "Effect", "Camera", "Shader", "Character"})
                world.Touch(fmt::format("GraphicField/{}/OffButton", row));
            Leave(world, "Apply");
        };
        // In ranking rooms slimes can stand for the others.
        SongWorld world({.computers = 1, .mode = GAMEMODE::RANK_INDIVIDUAL_BUBBLE, .beforeScene = choose});
        // All five parts must follow the switches together. A mixed look, such as a stage left
        // standing without sparks, fails in either round.
        EXPECT_EQ(WatchSong(world), (SongLook{isOn, isOn, isOn, isOn, isOn}));
        world.bench.SavePicture(isOn ? "screens/lobby/options/song_full" : "screens/lobby/options/song_plain");
    }
}

TEST(Options, AlertsComeOnlyWhileTheyAreSwitchedOn) {
    LobbyWorld world;
    world.bench.StepSeconds(5);  // until then mail is taken for old
    // Sends one letter and one invitation, then counts every alert on the screen, including any
    // left from an earlier call.
    auto alertsAfterNews = [&] {
        world.servers.Get<Local::PostOffice>().Deliver(world.Account(), {Local::Letter::PLAIN, "Jasper", "Hello"});
        BodyWriter invitation = BodyWriter().U8(1).Text("Luna", 60).U32(1).U32(1).Text("", 20);
        world.servers.Tell(world.Account(), 453, invitation.CountedText("Come").Text("Jasper", 60));
        world.bench.Step(3);
        return MailAlert::Inst()->Object().GetAllInChildren<AlertButton>().size();
    };
    EXPECT_EQ(alertsAfterNews(), 2u);
    Open(world);
    for (const char* button : {"Message/OffButton", "Invite/OffButton"}) world.Touch(button);
    Leave(world, "Apply");
    // Not 2, because the letter's old alert goes when mail is switched off, and neither of the new
    // messages may add one.
    EXPECT_EQ(alertsAfterNews(), 1u) << "the invitation that was there stays";
}

// Stands in for the phone's browser and reports success for any address that isn't empty. It
// writes to the test's own list, so the addresses can be read although the device owns this
// object.
struct Browser : DeviceHost {
    explicit Browser(std::vector<std::string>& opened) : opened(opened) {}
    bool OpenAddress(const std::string& address) override { return !opened.emplace_back(address).empty(); }
    std::vector<std::string>& opened;
};

TEST(Options, LinksOpenInTheBrowserAndACheckOfTheFilesRestarts) {
    std::vector<std::string> opened;
    LobbyWorld world;
    Device::Use(std::make_unique<Browser>(opened));
    Open(world, "CreditTap");
    world.Touch("GotoCafe");
    world.Touch("GotoServiceCenter");
    EXPECT_EQ(opened,
              (std::vector{LoginText::GetText(LoginTextEnum::HomePageLink), TextManager::GetText(TextEnum::FAQLink)}));
    world.Touch("OnSendLogMail");
    EXPECT_TRUE(Says(world, TextEnum::CannotUserableFuntion));
    world.bench.StepSeconds(5);

    auto hasLists = [] {
        // Either list is enough to count as present, so a false means that both are gone.
        return MobileSaveLoad::ReadBytes(BinaryDataDefine::startLoadCRC(0)) ||
               MobileSaveLoad::ReadBytes(BinaryDataDefine::fileCRC(0));
    };
    world.Touch("ResourceCheck");
    world.Touch("Popup_YesOrNo/No");
    // Answering no must leave the lists and the popup as they were.
    EXPECT_TRUE(hasLists() && IsOpen());
    world.Touch("ResourceCheck");
    world.Touch("Popup_YesOrNo/Yes");
    // The lists are deleted at the answer itself, before the scene changes. That makes the
    // restarted client fetch them again, which the last check relies on.
    EXPECT_FALSE(hasLists());
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() != SCENE::LOBBY; }));
    world.GoToLobby();
    EXPECT_TRUE(hasLists());
}

// A phone whose player is already signed in, so no sign-in screen gets between a touch and the
// question about linking. The server knows this player as Google/g-1.
class SignedInPhone : public SignInService {
public:
    bool IsAuthenticated() const override { return true; }
    std::string PlayerId() const override { return "g-1"; }
};

void AnswerAboutPartner(LobbyWorld& world, const BodyWriter& answer) {
    // The answer is copied into the handler, as it is used whenever the client asks later, long
    // after this call has returned.
    world.servers.Game.On(424, [answer](ServerSession& session, BodyReader) { session.Send(425, answer); });
}

// Tells the client that the player has a partner, while the server's own tables stay as they are.
// The fields are read one after the other with nothing to name them, so their order and widths
// have to stay exactly like this.
void MarryToAnn(LobbyWorld& world) {
    const char* look = "301,1101,1201,1301,1401,1501,-1,0,";
    uint32_t own = world.Account().uid;
    BodyWriter body = BodyWriter().U8(9).U8(1).U32(70).U32(own + 1).U32(own).Text("Ann", 60).Text("Luna", 60);
    body.U8(3).U8(2).U32(10).U32(20).U8(0).Text("2026/01/31-12:00:00:000", 60).Text("", 60).U32(0).Text("", 60);
    body.CountedText("We dance").U32(12).U32(2).U32(30).U32(0).U32(6).U32(0).U32(0).CountedText(look).CountedText(look);
    AnswerAboutPartner(world, body);
}

// Takes the place of the married answer, so a later question finds the player single again.
void MakeSingle(LobbyWorld& world) {
    AnswerAboutPartner(world, BodyWriter().U8(9).U8(8));
}

TEST(Options, TheBackKeyAnswersAQuestionAndLeavesThemOpen) {
    LobbyWorld world;
    Device::Use(std::make_unique<SignedInPhone>());
    Open(world, "CreditTap");
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Google");
    ASSERT_TRUE(world.Shows("Popup_YesOrNo"));
    // The back key counts as a no: the question goes, nothing is linked, and the options stay.
    world.bench.PressKey(Key::Escape);
    EXPECT_FALSE(world.bench.Shows("Popup_YesOrNo"));
    EXPECT_TRUE(world.bench.Shows("AccountChange"));
    // The choice of accounts is gone as well, so the player is back at the options and not at a
    // window in between.
    EXPECT_FALSE(world.bench.Shows("ACCOUNT_UI"));
    world.bench.StepSeconds(4);  // it says that nothing is linked
    world.Touch("DownloadAll");
    world.bench.PressKey(Key::Escape);
    EXPECT_FALSE(world.bench.Shows("Popup_YesOrNo"));
    EXPECT_TRUE(IsOpen());
}

TEST(Options, AnAccountWithACharacterIsNotLinkedToAnother) {
    LobbyWorld world;
    Device::Use(std::make_unique<SignedInPhone>());
    // Called for its effect: from here on that identity has an account of its own, and linking
    // would have to take it over.
    world.servers.AccountOfIdentity("Google/g-1");
    Open(world, "CreditTap");
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Google");
    world.Touch("Popup_YesOrNo/Yes");
    EXPECT_TRUE(Says(world, TextEnum::AccountChanger_Fail));
    // The refusal must hold on the server too, not just in the message.
    EXPECT_NE(world.Account().identity, "Google/g-1");
}

TEST(Options, AnAccountWhoseLinkingWasNeverAnsweredIsStillTheGuests) {
    LobbyWorld world;
    Device::Use(std::make_unique<SignedInPhone>());
    Open(world, "CreditTap");
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Google");
    // Silences the server at the very moment the linking request comes in. The request is still
    // carried out, but its answer is lost, which leaves server and client with different ideas of
    // the account.
    world.servers.Game.Watch([&](uint16_t type, BodyReader body) {
        constexpr uint8_t LINK_ACCOUNT = 5;
        if (type == 301 && body.U8() == LINK_ACCOUNT) world.servers.Game.Misbehave(Trouble::Silent);
    });
    world.Touch("Popup_YesOrNo/Yes");
    // Makes sure that the server's half has happened before the connection is cut.
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Account().identity == "Google/g-1"; }));
    // The watcher has to go, or the second attempt further down would be silenced too.
    world.servers.Game.Watch({});
    world.servers.Game.DropAll();
    world.servers.Game.Misbehave(Trouble::None);
    world.Touch("Lost/Reconnect");
    world.RestartServers();
    // The client still believes in the guest, and that identity must lead to the same character
    // even though the server has already linked it.
    EXPECT_EQ(PlayerInfo::Inst()->m_LoginType, LOGIN_TYPE::GUEST);
    EXPECT_EQ(PlayerInfo::Inst()->m_Nickname, "Luna");

    // The phone is in other hands now, and their own account is another one.
    world.Account().identity = "Google/g-2";
    Open(world, "CreditTap");
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Google");
    world.Touch("Popup_YesOrNo/Yes");
    EXPECT_TRUE(Says(world, TextEnum::AccountChanger_Fail));
    EXPECT_EQ(world.Account().identity, "Google/g-2");
}

TEST(Options, ALateAnswerStillLinksTheAccount) {
    LobbyWorld world;
    const std::string guest = world.Account().identity;
    Device::Use(std::make_unique<SignedInPhone>());
    Open(world, "CreditTap");
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Google");
    world.servers.Game.Misbehave(Trouble::Delay, 17);
    world.Touch("Popup_YesOrNo/Yes");
    // One second short of the delay of 17, so the answer is still outstanding at the next check.
    world.bench.StepSeconds(16);
    world.servers.Game.Misbehave(Trouble::None);
    // Until the answer is in, the guest's identity must still find this account, or a client that
    // doesn't hear back would be locked out.
    EXPECT_EQ(world.servers.AccountOfIdentity(guest).uid, world.Account().uid);
    world.bench.StepSeconds(25);
    EXPECT_EQ(PlayerInfo::Inst()->m_LoginType, LOGIN_TYPE::GOOGLE);
    EXPECT_NE(world.servers.AccountOfIdentity(guest).uid, world.Account().uid) << "the next guest is somebody else";
}

TEST(Options, AGuestLinksTheAccountAndThenWithdraws) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Device::Use(std::make_unique<SignedInPhone>());
    Open(world, "CreditTap");
    bench.Look("lobby/options/account");
    world.Touch("SecedeGame");
    // A guest who isn't linked can't withdraw, and is told so before any question is asked.
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error5));
    bench.StepSeconds(5);
    world.Touch("AccountChange");
    // Closing the choice without choosing must leave the button usable, so that the account can be
    // linked after all.
    world.Touch("ACCOUNT_UI/Window/Close");
    world.Touch("AccountChange");
    world.Touch("ACCOUNT_UI/Google");
    world.Touch("Popup_YesOrNo/Yes");
    bench.StepSeconds(6);
    EXPECT_EQ(bench.Get<Sprite>("AccountType").SpriteName(), "option_login_google");
    EXPECT_FALSE(bench.Get<Button>("AccountChange").IsInteractive());

    // From here on each reason against withdrawing is set up alone and then removed, so that each
    // refusal can be traced to one cause.
    PlayerInfo::Inst()->SetFam(FamTie::Applied, 7, "Wrens");
    world.Touch("SecedeGame");
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error2));
    PlayerInfo::Inst()->SetFam(FamTie::None);
    bench.StepSeconds(5);
    MarryToAnn(world);
    world.Touch("SecedeGame");
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error3));
    MakeSingle(world);
    // Withdrawing takes two questions. The first is answered with yes here, and the caller decides
    // the second.
    auto withdraw = [&](const std::string& lastAnswer) {
        bench.StepSeconds(5);
        world.Touch("SecedeGame");
        EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_PopUp));
        world.Touch("Popup_YesOrNo/Yes");
        EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_PopUp2));
        world.Touch("Popup_YesOrNo/" + lastAnswer);
    };
    // A no at the second question must leave everything in place, otherwise the next attempts
    // would find nobody to withdraw.
    withdraw("No");
    world.servers.Rules.secessionResult = 4;
    withdraw("Yes");
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error4));
    // The server refused, so the character must still be there.
    ASSERT_TRUE(world.servers.FindByName("Luna"));
    world.servers.Rules.secessionResult = 0;
    withdraw("Yes");
    // The client has to forget how it signed in, or the next start would try the account that was
    // given up.
    EXPECT_TRUE(bench.StepUntil([] { return !Settings::Has("LoginType"); }));
    EXPECT_FALSE(world.servers.FindByName("Luna"));
    EXPECT_TRUE(world.Shows("Sign in with Google"));
}

TEST(Options, AFullDownloadRestartsTheClient) {
    LobbyWorld world;
    Open(world, "CreditTap");
    // Set to true first, so that the 0 after a no must come from the answer and not from an
    // untouched flag.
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
    // The player isn't the master and the computer doesn't start the song, so the room stays in
    // the state of being ready for as long as the test needs.
    RoomWorld world({.computers = 1, .isMaster = false, .manners = {.starts = false}});
    world.Touch("START_BUTTON/Start");
    world.bench.StepSeconds(2);
    Open(world, "CreditTap");
    world.Touch("Credit_Serenta");
    EXPECT_TRUE(Says(world, TextEnum::CantUseReady));
    world.bench.StepSeconds(5);
    world.Touch("SecedeGame");
    // Withdrawing has a message of its own for this case, checked before the questions that a
    // linked or single player would meet.
    EXPECT_TRUE(Says(world, TextEnum::Game_DropOut_Error1));
}

TEST(Options, CreditsEndByThemselvesAtATapOrByTheBackKey) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Open(world, "CreditTap");
    // Four pictures and five, three seconds each.
    for (auto [button, screen, seconds] :
         {std::tuple("Credit_Serenta", "STAFF_ROLL", 12), std::tuple("Credit_Orivel", "STAFF_ROLL2", 15)}) {
        world.Touch(button);
        ASSERT_TRUE(world.Shows(screen));
        // Four pictures of three seconds last 12, so the roll must still show at 11.6 and be gone
        // at 12.4. With five pictures the two moments are 14.6 and 15.4.
        bench.StepSeconds(seconds - 0.4);
        EXPECT_TRUE(bench.Shows(screen));
        bench.StepSeconds(0.8);
        EXPECT_FALSE(bench.Shows(screen));

        world.Touch(button);
        // Four seconds is in the middle of the second picture, so it is the tap that ends the roll
        // and not its own time.
        bench.StepSeconds(4);
        bench.Look(std::string("lobby/options/") + screen);
        bench.Touch(glm::vec2(400, 300));
        bench.Step();
        EXPECT_FALSE(bench.Shows(screen));
        EXPECT_TRUE(IsOpen());

        world.Touch(button);
        ASSERT_TRUE(world.Shows(screen));
        bench.PressKey(Key::Escape);
        bench.Step();
        EXPECT_FALSE(bench.Shows(screen));
        EXPECT_TRUE(IsOpen()) << "the back key closes one thing at a time";
    }
}

}  // namespace OptionsWalk
