/*
 * Runs the logo scene frame by frame on a bench and checks what it shows, what it asks of the
 * phone, what it deletes and when it moves on to the main scene. The main scene is defined with an
 * empty body, so arriving there is the sign that the logo has finished. A test prepares the phone,
 * the clock or the settings first and then calls Start. Phone takes its answers from a State that
 * belongs to the fixture, so a test can change them while the scene is running.
 */
#include "app/logo.h"

#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "app/game_define.h"
#include "app/goto_logo.h"
#include "app/version.h"
#include "assets/asset_bundle_loader.h"
#include "core/rules/custom_function_scenes.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/video/video_clip.h"
#include "support/bench.h"
#include "support/local_clock.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A phone that keeps its permissions in a list and answers as the test says.
struct Phone : PermissionService {
    // Kept outside the service because Device takes ownership of the Phone. The test holds on to
    // this state, sets the answers here and reads back what was asked.
    struct State {
        std::vector<std::string> denied, asked;
        bool grants = false, explains = false, isSilent = false;
    };
    explicit Phone(State& state) : state(state) {}
    State& state;

    // Answers in the order of the question, not in that of the denied list. The result is a list
    // in either case, an empty one when nothing is denied.
    std::optional<std::vector<std::string>> Denied(const std::vector<std::string>& names) override {
        std::vector<std::string> all;
        for (const std::string& name : names)
            if (std::ranges::find(state.denied, name) != state.denied.end()) all.push_back(name);
        return all;
    }
    // A grant clears the whole denied list, whatever names were asked for. That happens before
    // OnResult, so a listener that checks again from there already finds the new state. A silent
    // phone notes the names but calls nobody back.
    void Request(const std::vector<std::string>& names, int) override {
        state.asked = names;
        if (state.grants) state.denied.clear();
        if (!state.isSilent) OnResult();
    }
    void Check(const std::string& name, int) override {
        if (!state.isSilent) (state.explains ? OnExplain : OnNoExplain)(name);
    }
};

class LogoTest : public testing::Test {
protected:
    LogoTest() {
        Templates::AddFolder(Files::BuiltinFolder());
        Logo::DefineScene();
        Scene::Define(SceneString::Main, [] {});
    }
    // Has to come before Start. The number after "API-" in the system text decides which
    // permissions are asked for: with 32 the storage is among them, with 33 it isn't.
    void UsePhone(const std::string& system) {
        Settings::SetString("Device.SystemDescription", system);
        Device::Use(std::make_unique<Phone>(phone));
    }
    void Start() {
        Scene::Load(SceneString::Logo);
        bench.Step(2);
    }
    // Gives an empty text when no dialog is up. A dialog that exists but isn't fully opaque counts
    // as absent, so one that is still fading reads as empty too.
    std::string Dialog() {
        Ref<SceneObject> dialog = Scene::Find("Popup_Ok_Resize");
        bool isShown = dialog && dialog->Get<Panel>()->Alpha() == 1;
        return isShown ? dialog->FindChild("Substance")->Get<Label>()->Text() : "";
    }
    bool IsInMain() { return Scene::Current() == SceneString::Main; }

    Bench bench;
    Phone::State phone;
};

constexpr const char* PHONE_STATE = "android.permission.READ_PHONE_STATE";
constexpr const char* READ = "android.permission.READ_EXTERNAL_STORAGE";
constexpr const char* WRITE = "android.permission.WRITE_EXTERNAL_STORAGE";

}  // namespace

TEST_F(LogoTest, ShowsTheLogoForThreeSecondsInLandscape) {
    Start();
    TextureWidget& logo = bench.Get<TextureWidget>("Company");
    // The checks fall at 0.5, 1.5 and 2.5 seconds, with an alpha of about 0.5, exactly 1 and about
    // 0.5 again, which fits a second each for fading in, standing and fading out. At 3.2 seconds
    // the main scene must be there.
    bench.StepSeconds(0.5);
    EXPECT_NEAR(logo.Alpha(), 0.5, 0.05);
    bench.StepSeconds(1);
    EXPECT_EQ(logo.Alpha(), 1);
    bench.SavePicture("company_logo");  // a look would take frames of the three seconds
    bench.StepSeconds(1);
    EXPECT_NEAR(logo.Alpha(), 0.5, 0.05);
    EXPECT_FALSE(IsInMain());
    bench.StepSeconds(0.7);
    EXPECT_TRUE(IsInMain());
    EXPECT_FALSE(Device::IsRotationAllowed(ScreenOrientation::Portrait));
    EXPECT_TRUE(Device::IsRotationAllowed(ScreenOrientation::LandscapeRight));
    EXPECT_FALSE(Device::IsSleepAllowed());
}

TEST_F(LogoTest, AFilmTakesItsPlaceOnTheFirstOfApril) {
    // The date is set before the scene starts; nothing else in this test asks for the film.
    UseLocalClock(DateTime(2025, 4, 1, 12));
    Start();
    float length = LoadAsset<VideoClip>("Logo/film")->Length();
    bench.StepSeconds(length / 2);
    EXPECT_EQ(bench.Get<TextureWidget>("Film").Alpha(), 1);
    // Adds up to the film's length plus 0.9 seconds, when the logo scene must still be there. The
    // next 0.3 seconds make it length plus 1.2, and by then the main scene has taken over.
    bench.StepSeconds(length / 2 + 0.9);
    EXPECT_FALSE(IsInMain());
    bench.StepSeconds(0.3);
    EXPECT_TRUE(IsInMain());
}

TEST_F(LogoTest, ANewBuildWipesWhatAnOlderOneHasDownloaded) {
    auto outer = [](const std::string& name) { return Files::DataParent() + "/" + name; };
    // Covers both places where downloads lie: the parent of the data folder, through outer, and
    // the data folder itself, down to a nested bundle.
    const std::string files[] = {outer("startloadcrc.bytes"),
                                 outer("filecrc4.bytes"),
                                 outer("login_background9.bytes"),
                                 outer("keynote/song_easy.bytes"),
                                 Files::DataFolder() + "/CurrentABInfo.xml",
                                 Files::DataFolder() + "/bundles/x/ui.abpack"};
    auto write = [&] {
        for (const std::string& file : files) Files::Write(file, "old");
    };
    Settings::SetString("CurrentResourceVersion", "an older one");
    write();
    Start();
    for (const std::string& file : files) EXPECT_FALSE(Files::Exists(file)) << file;
    EXPECT_EQ(Settings::GetString("CurrentResourceVersion"), Version::ResourceVersion);

    // The first start has stored the current version, so the second one finds no difference and
    // must leave the same files alone.
    write();
    Start();
    for (const std::string& file : files) EXPECT_TRUE(Files::Exists(file)) << file;
}

TEST_F(LogoTest, AsksForWhatThePhoneDenies) {
    phone.denied = {WRITE, READ, PHONE_STATE};
    phone.grants = true;
    UsePhone("Android OS 12 / API-32 (S2B2)");
    Start();
    std::string dialog = Dialog();
    EXPECT_THAT(dialog, HasSubstr("Storage"));
    EXPECT_THAT(dialog, HasSubstr("\n\nPhone")) << "writing to the storage needs no words of its own";
    bench.Look("app/permissions");
    bench.Touch("Popup_Ok_Resize/Close");
    // The denied list begins with WRITE, yet READ is asked for first, because Phone::Denied keeps
    // the order of the names it is given.
    EXPECT_THAT(phone.asked, ElementsAre(READ, WRITE, PHONE_STATE));
    EXPECT_EQ(Dialog(), "");
    EXPECT_TRUE(bench.StepUntil([&] { return IsInMain(); }, 4));
}

TEST_F(LogoTest, NewerPhonesHaveNoPermissionForTheStorage) {
    phone.denied = {WRITE, READ, PHONE_STATE};
    UsePhone("Android OS 13 / API-33 (T1B3)");
    // The phone still denies all three, so the shorter request comes from the API number and not
    // from the phone's list.
    Start();
    bench.Touch("Popup_Ok_Resize/Close");
    EXPECT_THAT(phone.asked, ElementsAre(PHONE_STATE));
}

TEST_F(LogoTest, EndsWhenAPermissionStaysDenied) {
    phone.denied = {PHONE_STATE};
    phone.explains = true;
    UsePhone("API-33");
    Start();
    bench.Touch("Popup_Ok_Resize/Close");
    EXPECT_THAT(Dialog(), HasSubstr("Phone:")) << "it may be asked for again";
    // Takes effect in the running scene, since Phone holds the state by reference. The next
    // refusal then goes to OnNoExplain, and the dialog points to the settings instead of offering
    // to ask again.
    phone.explains = false;
    bench.Touch("Popup_Ok_Resize/Close");
    EXPECT_THAT(Dialog(), HasSubstr("settings"));
    EXPECT_FALSE(Device::IsQuitting());
    bench.Touch("Popup_Ok_Resize/Close");
    EXPECT_TRUE(Device::IsQuitting());
}

TEST_F(LogoTest, GoesOnWhenThePhoneGivesNoAnswer) {
    phone.denied = {PHONE_STATE};
    phone.isSilent = true;
    UsePhone("API-33");
    Start();
    bench.Touch("Popup_Ok_Resize/Close");
    // No callback ever comes from this phone, so only the passing of time can lead on. Twenty
    // seconds is the limit for that, not the expected wait.
    EXPECT_TRUE(bench.StepUntil([&] { return IsInMain(); }, 20));
}

TEST_F(LogoTest, ARestartLeavesNothingBehind) {
    Scene::Load(SceneString::Main);
    bench.Step(2);
    // A Ref turns false once its object is destroyed. That shows when the loader goes: it is still
    // there three frames after the restart and gone 1.1 seconds later.
    Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
    Scene::Create("Manager");
    CustomFunction::GotoLogo();
    CustomFunction::GotoLogo();  // two failures at once
    bench.Step(3);
    EXPECT_EQ(Scene::Current(), SceneString::Logo);
    EXPECT_FALSE(Scene::Find("Manager"));
    EXPECT_TRUE(loader);
    bench.StepSeconds(1.1);
    EXPECT_FALSE(loader);
    EXPECT_FALSE(Scene::FindFirst<GotoLogo>());
    EXPECT_TRUE(bench.StepUntil([&] { return IsInMain(); }, 4));
}
