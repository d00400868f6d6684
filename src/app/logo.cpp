/*
 * Prepares the device, removes outdated downloads, settles the permissions and plays the logo or
 * the April Fools' film before loading the main scene. OnStart goes straight to StartPlay when
 * nothing is denied; otherwise the dialog opens and its button drives the rest. DialogClick sends
 * the system's request, RequestResult follows its answer or a timeout, and CheckPermission then
 * finds out whether asking again is possible. From there the way leads to StartPlay, back to the
 * dialog, or to a last dialog whose button quits. m_Step remembers which dialog is showing, while
 * m_CheckLoading and m_CheckCount carry the service's answers into the waiting routine.
 */
#include "app/logo.h"

#include "app/game_define.h"
#include "app/version.h"
#include "assets/mobile_save_load.h"
#include "assets/season_bg_manager.h"
#include "core/popups/small_popups.h"
#include "core/time/yielders.h"
#include "data/tables/binary_data_define.h"
#include "lobby/login/login_text.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/video/video_player.h"

REFLECT(Logo, Component, FIELDS(m_Logo, AprilFoolsMoviePlayer, AprilFoolsTexture),
        METHODS(ExitApplication, RequestResult))

static constexpr const char* READ_STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
static constexpr const char* WRITE_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
static constexpr const char* READ_PHONE_STATE = "android.permission.READ_PHONE_STATE";

void Logo::DefineScene() {
    Scene::Define(SceneString::Logo, [] {
        // ShowDialog looks this root up by its name to hang the popup below it, so both names must
        // stay the same.
        SceneObject& root = Root::Create("UI Root", "LowerUI", 10).Object();
        Templates::Create("Prefab/Logo", &root);
    });
}

static void KeepLandscape() {
    using Side = ScreenOrientation;
    Device::SetOrientation(Side::LandscapeLeft);
    for (Side side : {Side::LandscapeLeft, Side::LandscapeRight}) Device::AllowRotation(side, true);
    for (Side side : {Side::Portrait, Side::PortraitUpsideDown}) Device::AllowRotation(side, false);
    // Automatic turns the screen among the allowed sides, so those are settled first.
    Device::SetOrientation(Side::Automatic);
}

// A new build may not get along with what an older one has downloaded.
static void WipeOldResources() {
    constexpr const char* MARKER = "CurrentResourceVersion";
    // Any difference counts, so going back to an older resource version wipes the downloads as
    // well.
    if (Settings::GetString(MARKER) == Version::ResourceVersion) return;
    SeasonBGManager::VersionCahange(true);
    for (int i = 0; i < BinaryDataDefine::NUM_OF_DUMMY_BINARY_FILE; ++i) {
        MobileSaveLoad::deletBinaryToFile(BinaryDataDefine::startLoadCRC(i));
        MobileSaveLoad::deletBinaryToFile(BinaryDataDefine::fileCRC(i));
    }
    MobileSaveLoad::deletBinaryToFile("default_background.bytes");
    for (int i = 0; i < BinaryDataDefine::NUM_DAFAULT_TEXTURE; ++i)
        MobileSaveLoad::deletBinaryToFile(fmt::format("login_background{}.bytes", i));
    Files::Delete(Files::DataFolder() + "/CurrentABInfo.xml");
    MobileSaveLoad::deletBinaryToFile("keynote");
    BundleCache::Clear();
    // Only now: a wipe that was cut short happens again.
    Settings::SetString(MARKER, Version::ResourceVersion);
}

// Newer systems have no permission for the storage.
static std::vector<std::string> NeededPermissions() {
    for (const std::string& piece : Text::Split(Device::SystemDescription(), ' ')) {
        // The number right after "API-" decides: a piece "API-33" gives 33 and leaves only the
        // phone state to ask for, while "API-32" gives the full list. A description without that
        // mark gets the full list too.
        size_t mark = piece.find("API-");
        if (mark != piece.npos && std::atoi(piece.c_str() + mark + 4) > 32) return {READ_PHONE_STATE};
    }
    return {READ_STORAGE, WRITE_STORAGE, READ_PHONE_STATE};
}

void Logo::OnStart() {
    KeepLandscape();
    WipeOldResources();
    Object().Add<LoginText>().Init();
    Device::SetSleepAllowed(false);
    permissions = NeededPermissions();
    ListenToPermissions();
    std::optional<Names> denied = Denied();
    // A missing list is treated like an empty one: there is nothing to ask for, and the logo
    // starts.
    if (!denied || denied->empty()) return StartPlay();
    SetDialog(*denied);
    ShowDialog();
}

void Logo::ExitApplication() {
    Device::Quit();
}

// ---- Permissions

void Logo::ListenToPermissions() {
    PermissionService& service = Device::Permissions();
    service.OnResult = {this, &Logo::RequestResult};
    service.OnExplain = {this, [this](const std::string&) { CheckExplain(); }};
    service.OnNoExplain = {this, [this](const std::string&) { NonCheckExplain(); }};
}

std::optional<Logo::Names> Logo::Denied() const {
    return Device::Permissions().Denied(permissions);
}

void Logo::SetDialog(const Names& denied) {
    // In Alert the text is the same whatever is denied, so the list is not used.
    if (m_Step == Step::Alert) {
        m_Dialog = LoginText::GetText(LoginTextEnum::DeninedPermissions);
        return;
    }
    m_Dialog.clear();
    for (const std::string& name : denied) {
        // The loop goes by reference, so comparing addresses recognises the first entry, which
        // gets no line break before it.
        if (&name != &denied.front()) m_Dialog += "\n";
        if (name == READ_STORAGE) m_Dialog += LoginText::GetText(LoginTextEnum::Permission_EXTERNAL_STORAGE);
        if (name == READ_PHONE_STATE) m_Dialog += LoginText::GetText(LoginTextEnum::Permission_READ_PHONE_STATE);
    }
}

void Logo::ShowDialog() {
    // The popup is made once and then reused. DialogClick only turns it invisible, and later calls
    // show it again with a new text.
    if (!m_Resize) {
        Ref<SceneObject> made = Templates::Create("Prefab/Popup/Popup_Ok_Resize", Scene::Find("UI Root"));
        m_Resize = made->Get<Popup_OkResize>();
        m_ResizePanel = made->Get<Panel>();
        m_Resize->m_Logo = this;
    }
    m_ResizePanel->SetAlpha(1);
    m_Resize->SetText(m_Dialog);
}

void Logo::DialogClick() {
    m_ResizePanel->SetAlpha(0);
    if (m_Step == Step::Alert) return ExitApplication();
    // Asked anew, since the player may have granted the permissions elsewhere while the dialog was
    // open.
    std::optional<Names> denied = Denied();
    if (!denied || denied->empty()) return StartPlay();
    // While the system's question is open the game stands still, so this only counts after an answer that never came.
    CallLater("RequestResult", 10);
    Device::Permissions().Request(*denied, 2);
}

void Logo::RequestResult() {
    // Both the service's answer and the delayed call from DialogClick lead here. Whichever comes
    // first cancels the delayed one, so a single request isn't followed up twice by it.
    CancelCalls("RequestResult");
    if (m_Step == Step::FirstCheck) m_Step = Step::Check;
    // An earlier check would share m_CheckLoading and m_CheckCount with the new one and spoil its
    // count.
    m_check.Stop();
    m_check = CheckPermission();
}

Routine Logo::CheckPermission() {
    constexpr double LONGEST_CHECK = 3;
    m_CheckCount = 0;
    Names denied = Denied().value_or(Names());
    for (const std::string& name : denied) {
        // There is one flag for all answers, so permissions are checked one after another. It is
        // raised before the call, because an answer that came at once would otherwise be
        // overwritten and waited for in vain.
        m_CheckLoading = true;
        Device::Permissions().Check(name, 0);
        double end = Time::RealSinceStart() + LONGEST_CHECK;
        co_await Until([this, end] { return !m_CheckLoading || Time::RealSinceStart() > end; });
        if (!m_CheckLoading) continue;
        Log::Warning("Nobody knows whether {} may be asked for again", name);
        // Without an answer in 3 seconds the game starts anyway, even though this permission is
        // still denied.
        StartPlay();
        co_return;
    }
    if (denied.empty()) {
        StartPlay();
        co_return;
    }
    // One permission that may be asked for again is enough to go on: with two denied and one of
    // them explainable the count is 1, and the button sends another request. At 0 the button
    // quits.
    m_Step = m_CheckCount < 1 ? Step::Alert : Step::Check;
    SetDialog(denied);
    ShowDialog();
}

void Logo::CheckExplain() {
    m_CheckLoading = false;
    ++m_CheckCount;
}

void Logo::NonCheckExplain() {
    // The count stays as it is, and that is how CheckPermission tells this answer from the other
    // one.
    m_CheckLoading = false;
}

// ---- The logo

void Logo::StartPlay() {
    DateTime now = DateTime::Now();
    if (now.Month() == 4 && now.Day() == 1)
        PlayAprilFools();
    else
        PlayLogo();
}

Routine Logo::PlayLogo() {
    float elapsed = 0;
    // The loop runs until the time has passed 1, and the clamp makes the last step land exactly on
    // full: from 0.98, a frame of 0.05 gives 1.03 and an alpha of 1. The fade below reaches
    // exactly 0 in the same way.
    while (elapsed <= 1) {
        co_await Yielders::EndOfFrame();
        elapsed += Time::Delta();
        m_Logo->SetAlpha(std::min(elapsed, 1.f));
    }
    co_await Seconds(1);
    elapsed = 0;
    while (elapsed <= 1) {
        co_await Yielders::EndOfFrame();
        elapsed += Time::Delta();
        m_Logo->SetAlpha(1 - std::min(elapsed, 1.f));
    }
    Scene::Load(SceneString::Main);
}

Routine Logo::PlayAprilFools() {
    AprilFoolsTexture->SetAlpha(1);
    AprilFoolsMoviePlayer->Play();
    // The wait counts down the film's length and doesn't ask the player whether it is still
    // running, so a film that stalls can't hold up the start. A length of 0 skips the loop.
    float left = AprilFoolsMoviePlayer->Length();
    while (left > 0) {
        co_await Yielders::EndOfFrame();
        left -= Time::Delta();
    }
    co_await Seconds(1);
    Scene::Load(SceneString::Main);
}
