/*
 * Carries out the window's services around the account: calibration, account linking, credits,
 * downloads, links and leaving the game. Those that bring another screen in front first ask
 * IsRefusedWhileReady. Calibration and linking hide the window with SetVisible and need a matching
 * call to bring it back. Leaving the game runs from the checks in SecedeGame through the couple
 * data to ConfirmSecession.
 */
#include "app/account_changer.h"
#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_files.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "lobby/login/login_text.h"
#include "lobby/options/option_select_window.h"
#include "lobby/tutorial/lessons.h"
#include "net/login/net_component_account.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "room/state/waitingroom_state.h"
#include "social/couple/couple_manager.h"

// A song may begin at any moment for who is ready, so no other screen may come in front.
static bool IsRefusedWhileReady() {
    // The scene is tested first, so the waiting room's state is touched only while that room is
    // the present scene.
    bool isReady = SceneManager::NowScene() == SCENE::WAITINGROOM && Waitingroom_State::Inst()->IsPlayerReady();
    if (isReady) UIManager::Inst()->Popup_Message(TextEnum::CantUseReady);
    return isReady;
}

void OptionSelectWindow::SyncSetting() {
    if (!IsRefusedWhileReady()) Calibrate();
}

Routine OptionSelectWindow::Calibrate() {
    SetVisible(false, LOGIN_TYPE::NONE);
    co_await TakeLesson(eTutorialMode::SYNC);
    // NONE makes the window read the sound delay again, which the lesson may have changed.
    SetVisible(true, LOGIN_TYPE::NONE);
}

void OptionSelectWindow::ChangeAccountType() {
    if (!IsRefusedWhileReady()) LinkAccount();
}

Routine OptionSelectWindow::LinkAccount() {
    SetVisible(false, LOGIN_TYPE::NONE);
    // The spinner belongs to this routine and lasts until the routine ends, on either path.
    Busy busy = Busy::Spinner();
    Ref<AccountChanger> changer = co_await LoadScreen<AccountChanger>(UITYPE::ACCOUNT_UI, ScreenLife::Lasting);
    // Without the account screen nobody else would show the window again, so it is done here, and
    // FAIL leaves the login type alone.
    if (!changer) co_return SetVisible(true, LOGIN_TYPE::FAIL);
    // From here the account screen holds the window and has the task of showing it again.
    changer->SetOptionWindow(this);
}

void OptionSelectWindow::ShowCredits(UITYPE type) {
    if (!IsRefusedWhileReady()) OpenWindow(*this, {.type = type});
}

void OptionSelectWindow::DownloadAll() {
    UIManager::Inst()->Popup_YesOrNo(TextEnum::Alldownload_Question, [](bool isYes) {
        // A no is stored as well, and so clears an earlier yes; only a yes goes back to the logo.
        PlayerPrefsManager::SetAllDownload(isYes);
        if (isYes) CustomFunction::GotoLogo();
    });
}

void OptionSelectWindow::ResourceCheck() {
    UIManager::Inst()->Popup_YesOrNo(TextEnum::ResourceCheck, [](bool isYes) {
        if (!isYes) return;
        CustomFunction::ResetTable();
        CustomFunction::GotoLogo();
    });
}

void OptionSelectWindow::GotoCafe() {
    Device::OpenAddress(LoginText::GetText(LoginTextEnum::HomePageLink));
}

void OptionSelectWindow::GotoServiceCenter() {
    Device::OpenAddress(TextManager::GetText(TextEnum::FAQLink));
}

void OptionSelectWindow::OnSendLogMail() {
    UIManager::Inst()->Popup_Message(TextEnum::CannotUserableFuntion);
}

void OptionSelectWindow::SecedeGame() {
    UIManager& ui = *UIManager::Inst();
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (SceneManager::NowScene() != SCENE::LOBBY) return ui.Popup_Message(TextEnum::Game_DropOut_Error1);
    if (player.m_LoginType == LOGIN_TYPE::GUEST) return ui.Popup_Message(TextEnum::Game_DropOut_Error5);
    if (player.m_FamUID != 0) return ui.Popup_Message(TextEnum::Game_DropOut_Error2);  // also one applied to
    // ConfirmSecession reads the couple data, so it may start only once this request has called
    // back.
    CoupleManager::Inst()->ReqCoupleData(player.m_UID, Callback<void()>{this, [this] { ConfirmSecession(); }});
}

Routine OptionSelectWindow::ConfirmSecession() {
    constexpr double BETWEEN_QUESTIONS = 0.05;
    // A player in a couple is turned away before any question is asked.
    if (CoupleManager::Inst()->GetCoupleData())
        co_return UIManager::Inst()->Popup_Message(TextEnum::Game_DropOut_Error3);
    if (!co_await AskYesOrNo(TextEnum::Game_DropOut_PopUp)) co_return;
    co_await Seconds(BETWEEN_QUESTIONS);
    if (!co_await AskYesOrNo(TextEnum::Game_DropOut_PopUp2)) co_return;

    auto secession = MakeRequest<NetComponent_Secession>();
    secession->ReqSecession();
    // A failed request ends here, with the stored login type untouched.
    if (!co_await secession->WaitComplete()) co_return UIManager::Inst()->Popup_Message(TextEnum::Game_DropOut_Error4);
    // Forgotten only after success, and before the return to the logo.
    Settings::Delete("LoginType");
    CustomFunction::GotoLogo();
}
