#pragma once

#include "platform/device/platform_services.h"
#include "platform/device/soft_keyboard.h"

enum class Reachability { None, Mobile, Local };

enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, Automatic };

// What differs from one kind of device to another. This one speaks for a computer.
class DeviceHost {
public:
    virtual ~DeviceHost() = default;

    virtual std::string SystemDescription() const;
    virtual std::string Model() const;
    virtual std::string Name() const;
    virtual Reachability Network() const;
    virtual std::string Language() const;
    virtual int MemoryMegabytes() const;
    virtual float Battery() const;
    virtual void Vibrate() {}
    virtual bool OpenAddress(const std::string& address);
    virtual void KeepAwake(bool isAwake);
};

// The device that the client runs on. Main thread only.
namespace Device {

// "Linux" or, on a phone, like "Android OS 13 / API-33". The setting "Device.SystemDescription" goes before it,
// so that a computer can stand in for any phone; "Device.Model" does the same for the model.
std::string SystemDescription();
std::string Model();
std::string Name();  // as its owner calls it
// Made on the first call and the same ever after.
std::string UniqueId();

Reachability Network();
// Two letters, "ko" for Korean.
std::string Language();
int MemoryMegabytes();
// 0 to 1; below 0 without a battery.
float Battery();
void Vibrate();
// Shows a page in the browser. Only http and https: the address often comes from a server.
bool OpenAddress(const std::string& address);

// Automatic follows the player's hand between the sides that are allowed; any other value holds the screen there.
void SetOrientation(ScreenOrientation orientation);
void AllowRotation(ScreenOrientation side, bool isAllowed);
bool IsRotationAllowed(ScreenOrientation side);
// Where the screen's top is now; never Automatic.
ScreenOrientation Orientation();
bool IsLandscape();
// The player has turned the device.
void Turn(ScreenOrientation side);

// Whether the screen may dim and sleep when nobody touches it.
void SetSleepAllowed(bool isAllowed);
bool IsSleepAllowed();

// Wishes that the main loop follows.
void SetRunInBackground(bool isRunning);
bool RunsInBackground();
void SetTargetFrameRate(int framesPerSecond);  // below 1: the device's own
int TargetFrameRate();
void Quit();
bool IsQuitting();

PermissionService& Permissions();
SignInService& SignIn();
AchievementService& Achievements();
SoftKeyboard& Keyboard();

// Puts another one in the place of the computer's, for a phone or a test; none brings the computer's back.
void Use(std::unique_ptr<DeviceHost> host);
void Use(std::unique_ptr<PermissionService> service);
void Use(std::unique_ptr<SignInService> service);
void Use(std::unique_ptr<AchievementService> service);
void Use(std::unique_ptr<SoftKeyboard> keyboard);
// Everything above as at the start of the program.
void Reset();

}  // namespace Device
