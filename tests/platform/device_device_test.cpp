/*
 * Drives the static Device through orientation, frame rate, web addresses and its description of
 * itself. Its state outlives a test, so the fixture resets it after each one. Orientation follows
 * from the side that was set, the sides allowed and the turns of the hand. The address test puts
 * in a host that records what reaches it.
 */
#include "platform/device/device.h"

#include <gtest/gtest.h>

#include "platform/device/settings.h"
#include "support/temp_folder.h"

class DeviceTest : public testing::Test {
protected:
    // This body runs before m_temp is destroyed, so the folder outlasts the reset.
    ~DeviceTest() override { Device::Reset(); }
    TempFolder m_temp;
};

TEST_F(DeviceTest, TheScreenFollowsTheHandOnlyToAllowedSides) {
    using enum ScreenOrientation;
    auto allow = [](bool isLandscape) {
        for (ScreenOrientation side : {LandscapeLeft, LandscapeRight}) Device::AllowRotation(side, isLandscape);
        for (ScreenOrientation side : {Portrait, PortraitUpsideDown}) Device::AllowRotation(side, !isLandscape);
    };
    Device::SetOrientation(LandscapeLeft);
    allow(true);
    Device::SetOrientation(Automatic);
    EXPECT_EQ(Device::Orientation(), LandscapeLeft);
    Device::Turn(LandscapeRight);
    EXPECT_EQ(Device::Orientation(), LandscapeRight);
    // Portrait is not allowed at this point, so the turn leaves the screen as it was.
    Device::Turn(Portrait);
    EXPECT_EQ(Device::Orientation(), LandscapeRight);

    // A side set outright does not have to be an allowed one.
    Device::SetOrientation(PortraitUpsideDown);
    EXPECT_FALSE(Device::IsLandscape());
    allow(false);
    Device::SetOrientation(Automatic);
    EXPECT_EQ(Device::Orientation(), Portrait);
    // Back to landscape without a moment of another side.
    allow(true);
    // Changing what is allowed moves the screen by itself, without a new turn or SetOrientation.
    EXPECT_TRUE(Device::IsLandscape());
}

TEST_F(DeviceTest, AFrameRateBelowOneIsItsOwn) {
    Device::SetTargetFrameRate(30);
    EXPECT_EQ(Device::TargetFrameRate(), 30);
    Device::SetTargetFrameRate(-1);
    EXPECT_EQ(Device::TargetFrameRate(), 60);
}

TEST_F(DeviceTest, OnlyWebPagesAreOpened) {
    struct Browser : DeviceHost {
        explicit Browser(std::vector<std::string>& list) : opened(list) {}
        bool OpenAddress(const std::string& address) override {
            opened.push_back(address);
            // The host takes every address, so the refusals below must come from Device.
            return true;
        }
        // The host moves into Device, so the list stays with the test.
        std::vector<std::string>& opened;
    };
    std::vector<std::string> opened;
    Device::Use(std::make_unique<Browser>(opened));
    EXPECT_TRUE(Device::OpenAddress("HTTPS://example.org/a"));
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "/bin/sh", "-x", ""})
        EXPECT_FALSE(Device::OpenAddress(address)) << address;
    EXPECT_EQ(opened, std::vector<std::string>{"HTTPS://example.org/a"});
}

TEST_F(DeviceTest, TellsWhatItIsAndKeepsItsId) {
    EXPECT_FALSE(Device::SystemDescription().empty());
    EXPECT_FALSE(Device::Model().empty());
    EXPECT_GT(Device::MemoryMegabytes(), 0);
    std::string id = Device::UniqueId();
    EXPECT_EQ(id.size(), 32u);
    Settings::DeleteAll();
    EXPECT_EQ(Device::UniqueId(), id);
    // A stored setting of this name takes the place of the system's own answer.
    Settings::SetString("Device.SystemDescription", "Android OS 13 / API-33");
    EXPECT_EQ(Device::SystemDescription(), "Android OS 13 / API-33");
    EXPECT_EQ(Device::Permissions().Denied({"x"}), std::nullopt);
}
