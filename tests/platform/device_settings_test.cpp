/*
 * Tests settings through the file that holds them. Setting and deleting change memory, Save and
 * SaveForGood bring the changes to settings.txt, and Reload reads the file again as after a
 * restart. Secrets are enciphered with the key in device.key beside it. Each test begins with a
 * TempFolder, so the files are its own.
 */
#include "platform/device/settings.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/device/files.h"
#include "support/temp_folder.h"

static std::string SettingsText() {
    return Files::Read(Files::DataFolder() + "/settings.txt").value_or("");
}

static size_t DamagedCopies() {
    std::vector<std::string> names = Files::List(Files::DataFolder());
    return size_t(std::count_if(names.begin(), names.end(), [](auto& name) { return name.ends_with(".damaged"); }));
}

TEST(Settings, ValuesSurviveARestart) {
    TempFolder temp;
    // The smallest int is written as a difference because 2147483648 does not fit an int.
    Settings::SetInt("count", -2147483647 - 1);
    Settings::SetFloat("volume", 0.1f);
    // Tabs, line breaks and backslashes must come back exactly, and a backslash followed by n must
    // not turn into a line break.
    Settings::SetString("a key\twith\\signs\n", "line\nand\ttab\\n 무기한");
    Settings::SetString("gone", "x");
    Settings::Save();
    Settings::Delete("gone");
    Settings::SetInt("not saved", 1);
    Settings::Save();
    // No save follows, so Reload brings back the older number.
    Settings::SetInt("count", 7);
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("count", 5), -2147483647 - 1);
    EXPECT_EQ(Settings::GetFloat("volume"), 0.1f);
    EXPECT_EQ(Settings::GetString("a key\twith\\signs\n"), "line\nand\ttab\\n 무기한");
    EXPECT_FALSE(Settings::Has("gone"));
    // A value of another kind answers the fallback.
    EXPECT_EQ(Settings::GetInt("volume", 3), 3);
    EXPECT_EQ(Settings::GetString("count", "none"), "none");

    Settings::DeleteAll();
    Settings::SaveForGood();
    Settings::Reload();
    EXPECT_FALSE(Settings::Has("count"));
    EXPECT_EQ(DamagedCopies(), 0u);
}

TEST(Settings, ADamagedFileIsKeptAsideAndGivesAllThatCanBeRead) {
    TempFolder temp;
    for (int i = 0; i < 5; ++i) Settings::SetInt("key" + std::to_string(i), 100 + i);
    Settings::Save();
    std::string text = SettingsText();
    // 103 becomes 903, still a good number, so the loss of key3 shows that a line is checked by
    // more than its form.
    text[text.find("103")] = '9';
    text.resize(text.size() - 1);  // cut off within the last line
    Files::Write(Files::DataFolder() + "/settings.txt", text);
    Settings::Reload();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Settings::GetInt("key" + std::to_string(i)), 100 + i);
    EXPECT_FALSE(Settings::Has("key3"));
    EXPECT_FALSE(Settings::Has("key4"));
    EXPECT_EQ(DamagedCopies(), 1u);
    Settings::SetInt("key3", 1);
    Settings::Save();
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("key0") + Settings::GetInt("key3"), 101);
    // The save has left a whole file, so this Reload sets no second copy aside.
    EXPECT_EQ(DamagedCopies(), 1u);
}

TEST(Settings, SecretsAreEncipheredAndOldClearOnesTakenOver) {
    TempFolder temp;
    Settings::SetString("SecretTestToken", "hunter2");
    Settings::Save();
    ASSERT_NE(SettingsText().find("hunter2"), std::string::npos);
    // The value is already in the file in clear when its name is marked, and the next Save must
    // replace it there.
    Settings::MarkSecret("SecretTestToken");
    Settings::SetString("other", "plain");
    Settings::Save();
    EXPECT_EQ(SettingsText().find("hunter2"), std::string::npos);
    Settings::Reload();
    EXPECT_EQ(Settings::GetString("SecretTestToken"), "hunter2");
    EXPECT_EQ(Settings::GetString("other"), "plain");

    std::string keyFile = Files::DataFolder() + "/device.key";
    struct stat info {};
    ASSERT_EQ(stat(keyFile.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);

    // Under another key the secret reads as missing, but it comes back with its own.
    std::string key = *Files::Read(keyFile);
    Files::Write(keyFile, std::string(32, 'k'));
    Settings::Reload();
    EXPECT_FALSE(Settings::Has("SecretTestToken"));
    // Without a save this changes memory alone, so Reload finds everything again.
    Settings::DeleteAll();
    Settings::Reload();
    EXPECT_EQ(Settings::GetString("other"), "plain");
    // A thousand saves must not leave a thousand lines. When the file is shortened, the secret
    // that can't be read has to be carried along, or it would be missing once its key is back.
    for (int i = 0; i < 1000; ++i) {
        Settings::SetInt("counter", i);
        Settings::Save();
    }
    Settings::SaveForGood();
    EXPECT_LT(SettingsText().size(), 500u);
    Files::Write(keyFile, key);
    Settings::Reload();
    EXPECT_EQ(Settings::GetString("SecretTestToken"), "hunter2");
    EXPECT_EQ(Settings::GetInt("counter"), 999);
}

TEST(Settings, ASecretThatCantBeEncipheredYetIsStoredLaterAndLosesNoOlderOne) {
    TempFolder temp;
    std::string keyFile = Files::DataFolder() + "/device.key";
    auto withoutKey = [&](const std::function<void()>& act) {
        // The first call finds no key yet, so nothing is moved aside or back.
        bool hasKey = Files::Exists(keyFile) && Files::Move(keyFile, keyFile + ".aside");
        Files::CreateFolder(keyFile);  // can be neither read nor written
        act();
        Settings::SaveForGood();
        // rmdir takes only an empty folder, so this also shows that nothing was put inside.
        ASSERT_EQ(rmdir(keyFile.c_str()), 0);
        if (hasKey) Files::Move(keyFile + ".aside", keyFile);
    };
    Settings::MarkSecret("token");
    // The save inside the helper can't encipher the value, so it has to wait in memory for the
    // save after it.
    withoutKey([] { Settings::SetString("token", "first"); });
    Settings::SaveForGood();
    Settings::Reload();
    EXPECT_EQ(Settings::GetString("token"), "first");

    // The file is written anew, and the client ends before the key is back.
    withoutKey([] {
        for (int i = 0; i < 300; ++i) {
            Settings::SetInt("counter", i);
            Settings::Save();
        }
    });
    // No save comes between the key's return and this Reload, so the token must come from the
    // file.
    Settings::Reload();
    EXPECT_EQ(Settings::GetString("token"), "first");
}
