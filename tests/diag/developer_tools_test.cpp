/*
 * Exercises tools for developers: a mailer that reports the size of an update folder, and small
 * components used in test scenes. The mail tests talk to a relay on this machine. MailBench fills
 * in the settings and the folder, Send steps frames until the sender reports that it has ended,
 * and the relay's transcript is then searched. The component tests build an object by code or from
 * a template, feed it touches, keys or typed text through the bench, and look at the settings,
 * files, labels or scales that result.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "assets/bundle_loader.h"
#include "avatar/model/player_info.h"
#include "data/catalogue/item_searching_system.h"
#include "diag/smtp_sender.h"
#include "diag/test_assets.h"
#include "diag/test_components.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "support/bench.h"
#include "support/mail_relay.h"

using testing::HasSubstr;

// ---- The size of an update, by mail

namespace {

// The order of the members matters: the bench comes first, before the sender is created in a
// scene, and the relay has its port before the constructor body reads it. The sender is only a
// reference to a component that the scene holds.
struct MailBench {
    Bench bench;
    MailRelay relay;
    SMTPSender& sender = Scene::Create("Mailer").Add<SMTPSender>();
    std::string folder = Files::DataParent() + "/quaveram_update";

    MailBench() {
        // Port and IsEncrypted are static and outlive this object, so the destructor puts both
        // back.
        SMTPSender::Port = relay.Port();
        SMTPSender::IsEncrypted = false;
        Settings::SetString(SMTPSender::RELAY, "127.0.0.1");
        Settings::SetString(SMTPSender::MAILBOX, "dev@example.org");
        Settings::SetString(SMTPSender::PASSWORD, "open sesame");
        Settings::SetString(SMTPSender::DOMAIN, "@example.org");
        Settings::SetString(SMTPSender::MAIL_ID, "ann, ben,cy");
        // Together with b this makes 3000 + 1097 = 4097 bytes, one more than 4 KB, and the mail
        // must say 4KB, not 5. One file lies in a subfolder, so the count has to descend into it.
        Files::Write(folder + "/android/a.abpack", std::string(3000, 'a'));
        Files::Write(folder + "/b", std::string(1097, 'b'));
    }
    ~MailBench() {
        SMTPSender::Port = 587;
        SMTPSender::IsEncrypted = true;
        Files::Delete(folder);
    }
    void Send() {
        sender.SendMail();
        // sendedMail also turns true when sending was given up, so the wait ends either way.
        // failedSendMail tells of a refusal.
        bench.StepUntil([&] { return sender.sendedMail(); }, 60);
    }
};

std::string BodyOf(const std::string& mail) {
    // The search for the blank line starts at the first "base64", which skips the headers of the
    // mail itself; 4 is the length of the blank line's "\r\n\r\n". The mail must contain such a
    // part.
    size_t start = mail.find("\r\n\r\n", mail.find("base64")) + 4;
    // The body ends at the "--" of the next boundary. Base64 has no hyphen in its alphabet, so the
    // text cannot be cut early.
    std::string text = mail.substr(start, mail.find("--", start) - start);
    // The line breaks inside the base64 are removed before decoding. If that fails, the whole mail
    // is returned, so that a failed comparison shows it.
    return Text::FromBase64(Text::Replace(text, "\r\n", "")).value_or("not readable:\n" + mail);
}

}  // namespace

TEST(SizeMail, TellsAllReceiversHowMuchWillBeUploaded) {
    MailBench world;
    world.Send();
    EXPECT_FALSE(world.sender.failedSendMail);
    std::string mail = world.relay.Heard();
    for (const char* receiver : {"ann", "ben", "cy"})
        EXPECT_THAT(mail, HasSubstr(fmt::format("RCPT TO:<{}@example.org>", receiver)));
    // The first id, ann, is not among the copies, though the relay must be given all three as
    // receivers.
    EXPECT_THAT(mail, HasSubstr("Cc: <ben@example.org>, <cy@example.org>"));
    EXPECT_EQ(BodyOf(mail),
              "이번주 업로드 되는 리소스 용량 알람고지 입니다.\n"
              "이번주 업로드 되는 빌드에서 변경된 리소스의 용량은 4KB입니다");
    // Looks for a piece of the password set above, which must not be readable in the settings
    // file.
    EXPECT_EQ(Files::Read(Files::DataFolder() + "/settings.txt").value_or("").find("sesame"), std::string::npos);
}

TEST(SizeMail, WithoutItsSettingsOrTheFolderNothingIsSentAndItCanTryAgain) {
    for (const char* setting : {SMTPSender::RELAY, SMTPSender::MAILBOX, SMTPSender::PASSWORD, SMTPSender::MAIL_ID}) {
        // A fresh bench in each round, so that one setting at a time is missing.
        MailBench world;
        Settings::Delete(setting);
        world.Send();
        EXPECT_TRUE(world.sender.sendedMail()) << setting;
    }
    MailBench world;
    Files::Delete(world.folder);
    world.bench.ExpectError("quaveram_update");
    world.Send();
    EXPECT_TRUE(world.sender.sendedMail());
    Files::CreateFolder(world.folder);
    Settings::SetString(SMTPSender::MAIL_ID, "a>b");
    world.Send();
    EXPECT_TRUE(world.sender.failedSendMail);
    Settings::SetString(SMTPSender::MAIL_ID, "ann");
    world.Send();
    // The same sender is used again, so a good send must clear the failure of the one before.
    EXPECT_FALSE(world.sender.failedSendMail);
    // The folder exists but is empty, and the sentence then has no figure where the size would
    // stand.
    EXPECT_THAT(BodyOf(world.relay.Heard()), HasSubstr("용량은 입니다"));
}

// ---- Components of test scenes

TEST(TestComponents, ButtonsLieOverEverythingAndTakeTouches) {
    Bench bench;
    Templates::AddFolder(Files::BuiltinFolder());
    Settings::SetInt("kept", 1);
    Scene::Create("Tool").Add<ClearUserData>();
    bench.Step(2);
    bench.SavePicture("screens/diag/clear_settings");
    // The button is found by its caption, Korean for "reset user info!".
    bench.Touch("유저 정보 초기화!");
    bench.Step(2);
    EXPECT_FALSE(Settings::Has("kept"));
}

TEST(TestComponents, ItemsAreSearchedByAButton) {
    Bench bench;
    Templates::AddFolder(Files::BuiltinFolder());
    std::string list = std::filesystem::current_path() / "itemNameList.txt";
    Files::Write(Files::DataFolder() + "/DataTable/temp_uv.xml",
                 "<Sheet1><Item><Name>hat</Name><Date>2026</Date></Item></Sheet1>");
    // Empty tables, so that hat is listed in none of them.
    for (const char* table : {"qva_itemtable", "qva_itemtable_acc", "qva_itemtable_set"})
        Files::Write(fmt::format("{}/DataTable/{}.xml", Files::DataFolder(), table), "<Sheet1></Sheet1>");
    // The list is written to the working directory; one left from an earlier run could pass for a
    // new result.
    Files::Delete(list);
    Scene::Create("Tool").Add<ItemSearchingSystem>();
    bench.Step(2);
    bench.Touch("리셋");
    bench.Touch("검색");
    bench.Step(2);
    // Name, use and date, parted by tabs. The middle word means "unused", as no item table holds
    // hat.
    EXPECT_EQ(Files::Read(list).value_or(""), "hat\t미사용\t2026\n");
    Files::Delete(list);
}

TEST(TestComponents, TwoKeysPlayTwoEffectsAtOnce) {
    Bench bench;
    Templates::AddText("keys", R"({"name": "Keys", "components": [{"type": "TestKey",
        "m_Particle": ["0", "1", "2"], "m_Effect": ["0", "1", "2"]}], "children": [
        {"name": "0", "components": [{"type": "ParticleSystem"}, {"type": "Sprite"}]},
        {"name": "1", "components": [{"type": "ParticleSystem"}, {"type": "Sprite"}]},
        {"name": "2", "components": [{"type": "ParticleSystem"}, {"type": "Sprite"}]}]})");
    SceneObject& keys = *Templates::Create("keys", &Root::Create("UI Root", "UI", 0).Object());
    // Stopped first, so that what runs later was started by a key.
    for (Ref<SceneObject> effect : keys.Children()) effect->Get<ParticleSystem>()->Stop();
    bench.PressKey(Key::A);
    bench.PressKey(Key::D);
    auto isOn = [&](size_t effect) { return keys.Child(effect).LocalScale().x > 1; };
    bench.Step(10);
    // A starts the first effect and D the third; the middle one must stay untouched.
    EXPECT_TRUE(isOn(0) && !isOn(1) && isOn(2));
    bench.StepSeconds(2);
    EXPECT_LE(keys.Child(0).Get<Sprite>()->Alpha(), 0);
    EXPECT_NEAR(keys.Child(0).LocalScale().x, 2.2f, 0.11f);
}

TEST(TestComponents, TheCameraFitsTheScreen) {
    // In pixels the picture is about 604 of 720 high and 592 of 960, so the taller screen mostly
    // gains empty space above and below.
    for (auto [width, height, y, part] : {std::tuple(1280, 720, 0.0861f, 0.8389f), {1280, 960, 0.1883f, 0.6167f}}) {
        Bench bench({width, height});
        SceneObject& eye = Scene::Create("Camera");
        Camera& camera = eye.Add<Camera>();
        eye.Add<CameraRatio_Test>();
        bench.Step();
        EXPECT_NEAR(camera.Viewport().y, y, 0.0001f);
        EXPECT_NEAR(camera.Viewport().height, part, 0.0001f);
    }
}

TEST(TestComponents, WhatWasTypedIsShownWithACount) {
    // Keeps the session it hands out, so the test can play the typist by setting its text and
    // isDone.
    struct PhoneKeyboard : SoftKeyboard {
        std::shared_ptr<KeyboardSession> Open(const KeyboardRequest&) override {
            return Session = std::make_shared<KeyboardSession>();
        }
        std::shared_ptr<KeyboardSession> Session;
    };
    Bench bench;
    auto made = std::make_unique<PhoneKeyboard>();
    // Taken before the move below, which empties made; the keyboard itself lives on in the device.
    PhoneKeyboard& keyboard = *made;
    Device::Use(std::move(made));
    Templates::AddText("typed", R"({"name": "Typed", "components": [{"type": "Label"},
        {"type": "EmotionTest", "textLabel": "/"}]})");
    SceneObject& object = *Templates::Create("typed", &Root::Create("UI Root", "UI", 0).Object());
    // The count starts at 0 and grows by one with each finished session, even for the same text.
    for (const char* shown : {"hello 0", "hello 1"}) {
        object.Get<EmotionTest>()->OnClick();
        keyboard.Session->text = "hello";
        keyboard.Session->isDone = true;
        bench.Step();
        EXPECT_EQ(object.Get<Label>()->Text(), shown);
    }
}

TEST(TestComponents, TwoOfThemRaiseErrors) {
    Bench bench;
    // An expected error has to be announced before the call that raises it: adding the component
    // raises this one, switching the object off the next.
    bench.ExpectError("UISprite Enable");
    SceneObject& object = Scene::Create("Reported");
    object.Add<TEST_ActiveUI>();
    bench.ExpectError("UISprite Disable");
    object.SetActive(false);
    Testing& values = Scene::Create("Values").Add<Testing>();
    // The component makes itself available as it is added, before a frame has passed.
    EXPECT_EQ(Testing::ins(), &values);
    bench.ExpectError("ExceptionObject");
    Scene::Create("Thrower").Add<ExceptionObject>();
    bench.Step(2);
}
