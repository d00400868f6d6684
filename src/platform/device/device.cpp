/*
 * Answers questions about the computer and keeps the settings that concern it. The functions of
 * Device share one state, made at first use, which holds a host, four services and some plain
 * values. DeviceHost asks SDL and the system or gives fixed answers; Use puts another host or
 * service in place, and Reset brings the defaults back. The orientation is worked out again
 * whenever the wish, the allowed sides or the player's hand changes. Running in the background,
 * the frame rate and quitting are only noted here for others to ask about.
 */
#include "platform/device/device.h"

#include <SDL.h>
#include <sys/utsname.h>

#include "platform/device/culture.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"

// Tables of devices list these two. One row serves all computers, and outlasts their updates.
std::string DeviceHost::SystemDescription() const {
    return "Linux";
}

std::string DeviceHost::Model() const {
    return "Computer";
}

std::string DeviceHost::Name() const {
    // Filled with zeros first, so the name is empty if the call fails.
    utsname system{};
    uname(&system);
    return system.nodename;
}

// A server on the computer itself is reachable without any network, and a computer is not billed by the byte.
Reachability DeviceHost::Network() const {
    return Reachability::Local;
}

std::string DeviceHost::Language() const {
    // SDL leaves the list to the caller to free, which the pointer does on return. The preferred
    // language comes first, and without a list the answer is "en".
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
    return locales && locales->language ? locales->language : "en";
}

int DeviceHost::MemoryMegabytes() const {
    return SDL_GetSystemRAM();
}

float DeviceHost::Battery() const {
    // SDL gives -1 when it cannot tell the charge, and that is passed on undivided; otherwise 50
    // percent becomes 0.5.
    int percent = -1;
    SDL_GetPowerInfo(nullptr, &percent);
    return percent < 0 ? -1 : float(percent) / 100;
}

bool DeviceHost::OpenAddress(const std::string& address) {
    return SDL_OpenURL(address.c_str()) == 0;
}

void DeviceHost::KeepAwake(bool isAwake) {
    // The screen saver belongs to SDL's video part, so the call does nothing while that part is
    // not running.
    if (SDL_WasInit(SDL_INIT_VIDEO)) isAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

namespace Device {
namespace {

constexpr int OWN_FRAME_RATE = 60;  // of the screens that it runs on

// Each pointer starts with a default object and Replace never leaves one empty, so the functions
// below use them without a check.
struct DeviceState {
    std::unique_ptr<DeviceHost> host = std::make_unique<DeviceHost>();
    std::unique_ptr<PermissionService> permissions = std::make_unique<PermissionService>();
    std::unique_ptr<SignInService> signIn = std::make_unique<SignInService>();
    std::unique_ptr<AchievementService> achievements = std::make_unique<AchievementService>();
    std::unique_ptr<SoftKeyboard> keyboard = std::make_unique<SoftKeyboard>();

    // Indexed by the number of the ScreenOrientation; at() throws for a value past the fourth.
    std::array<bool, 4> isSideAllowed{true, true, true, true};
    ScreenOrientation wanted = ScreenOrientation::Automatic;
    ScreenOrientation current = ScreenOrientation::LandscapeLeft;
    // Where the player's hand holds the device, also while the screen does not follow it.
    ScreenOrientation hand = ScreenOrientation::LandscapeLeft;
    bool isSleepAllowed = true;
    bool runsInBackground = false;
    bool isQuitting = false;
    int frameRate = OWN_FRAME_RATE;
};

DeviceState& State() {
    static DeviceState state;
    return state;
}

// Null asks for the default service. The old one is destroyed here, so a reference from
// Permissions() or its like must not be kept across the change.
template <class Service>
void Replace(std::unique_ptr<Service>& place, std::unique_ptr<Service> service) {
    place = service ? std::move(service) : std::make_unique<Service>();
}

// A fixed wish wins, even for a side that is not allowed. Otherwise the side of the hand is taken
// if allowed, then the current side if allowed, then the first allowed one of the list. With all
// four forbidden the current side stays.
void UpdateOrientation() {
    DeviceState& state = State();
    if (state.wanted != ScreenOrientation::Automatic) {
        state.current = state.wanted;
        return;
    }
    if (IsRotationAllowed(state.hand)) {
        state.current = state.hand;
        return;
    }
    // Staying comes before the list, so that the screen does not turn without need: held in a
    // forbidden portrait, it keeps LandscapeRight rather than going to LandscapeLeft.
    if (IsRotationAllowed(state.current)) return;
    for (ScreenOrientation side : {ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight,
                                   ScreenOrientation::Portrait, ScreenOrientation::PortraitUpsideDown}) {
        if (!IsRotationAllowed(side)) continue;
        state.current = side;
        return;
    }
}

}  // namespace

std::string SystemDescription() {
    // A value in the settings takes precedence over the host's answer.
    std::string chosen = Settings::GetString("Device.SystemDescription");
    return chosen.empty() ? State().host->SystemDescription() : chosen;
}

std::string Model() {
    std::string chosen = Settings::GetString("Device.Model");
    return chosen.empty() ? State().host->Model() : chosen;
}

std::string Name() {
    return State().host->Name();
}

std::string UniqueId() {
    // In a file of its own: it must survive a reset of the settings.
    std::string path = Files::DataFolder() + "/device.id";
    std::string id = Files::Read(path).value_or("");
    // The id is 16 random bytes written as 32 digits. A missing file or one of another length
    // leads to a new id, which replaces it.
    if (id.size() == 32) return id;
    id = Digest::Hex(Digest::RandomBytes(16));
    Files::Write(path, id);
    return id;
}

Reachability Network() {
    return State().host->Network();
}
std::string Language() {
    return State().host->Language();
}
int MemoryMegabytes() {
    return State().host->MemoryMegabytes();
}
float Battery() {
    return State().host->Battery();
}
void Vibrate() {
    State().host->Vibrate();
}

bool OpenAddress(const std::string& address) {
    std::string lower = Culture::ToLower(address);
    bool isPage = lower.starts_with("http://") || lower.starts_with("https://");
    if (isPage && State().host->OpenAddress(address)) return true;
    Log::Warning("cannot open the address {}", address);
    return false;
}

void SetOrientation(ScreenOrientation orientation) {
    State().wanted = orientation;
    UpdateOrientation();
}

// Forbidding the side that is shown can turn the screen at once, and allowing the side of the hand
// turns it back.
void AllowRotation(ScreenOrientation side, bool isAllowed) {
    State().isSideAllowed.at(size_t(side)) = isAllowed;
    UpdateOrientation();
}

bool IsRotationAllowed(ScreenOrientation side) {
    return State().isSideAllowed.at(size_t(side));
}
ScreenOrientation Orientation() {
    return State().current;
}

bool IsLandscape() {
    return Orientation() == ScreenOrientation::LandscapeLeft || Orientation() == ScreenOrientation::LandscapeRight;
}

// The side is noted even under a fixed orientation, so a later SetOrientation(Automatic) follows
// it without another turn.
void Turn(ScreenOrientation side) {
    State().hand = side;
    UpdateOrientation();
}

// The host is told the opposite, since it asks whether to stay awake. Only the host in place at
// the time hears of it.
void SetSleepAllowed(bool isAllowed) {
    State().isSleepAllowed = isAllowed;
    State().host->KeepAwake(!isAllowed);
}

bool IsSleepAllowed() {
    return State().isSleepAllowed;
}
void SetRunInBackground(bool isRunning) {
    State().runsInBackground = isRunning;
}
bool RunsInBackground() {
    return State().runsInBackground;
}
void SetTargetFrameRate(int framesPerSecond) {
    // Zero or less brings back the rate of 60.
    State().frameRate = framesPerSecond > 0 ? framesPerSecond : OWN_FRAME_RATE;
}
int TargetFrameRate() {
    return State().frameRate;
}
// Only raises a flag, and the caller carries on after it. Reset lowers it again.
void Quit() {
    State().isQuitting = true;
}
bool IsQuitting() {
    return State().isQuitting;
}

PermissionService& Permissions() {
    return *State().permissions;
}
SignInService& SignIn() {
    return *State().signIn;
}
AchievementService& Achievements() {
    return *State().achievements;
}
SoftKeyboard& Keyboard() {
    return *State().keyboard;
}

// Takes over the ownership; null brings back the default host. The same holds for the services
// below.
void Use(std::unique_ptr<DeviceHost> host) {
    Replace(State().host, std::move(host));
}
void Use(std::unique_ptr<PermissionService> service) {
    Replace(State().permissions, std::move(service));
}
void Use(std::unique_ptr<SignInService> service) {
    Replace(State().signIn, std::move(service));
}
void Use(std::unique_ptr<AchievementService> service) {
    Replace(State().achievements, std::move(service));
}
void Use(std::unique_ptr<SoftKeyboard> keyboard) {
    Replace(State().keyboard, std::move(keyboard));
}
void Reset() {
    // The new state destroys every host and service in use and returns all values to their
    // defaults, so no reference to a service may be kept across it.
    State() = {};
}

}  // namespace Device
