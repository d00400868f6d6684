/*
 * Links the account in a chain of callbacks. The Google button starts the platform's sign-in,
 * whose answer reaches PlatformLogin through EventHub; a yes/no question leads to Confirmed, which
 * sends the request, and RecvResult passes the server's answer to Close. m_loginType, m_email and
 * m_uniqueStr carry the sign-in from step to step and reach PlayerInfo only on success. m_busy
 * blocks the screen between the steps and has to end before the player is asked anything.
 */
#include "app/account_changer.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "lobby/login/login_ui.h"
#include "lobby/options/option_select_window.h"
#include "net/login/net_component_account.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/ui/panel.h"

REFLECT(AccountChanger, Component,
        FIELDS(FacebookButton, GoogleButton, GameCenterButton, SignInAppleButton, pos1, pos2),
        METHODS(ChangeGoogle, ChangeFacebook, ChangeGameCenter, ChangeSignInApple, CloseArea))

void AccountChanger::OnCreate() {
    // Their Change methods are empty, so these two buttons stay hidden.
    GameCenterButton->SetActive(false);
    SignInAppleButton->SetActive(false);
    bool hasFacebook = LoginUI::m_isFaceBookActive;
    FacebookButton->SetActive(hasFacebook);
    // With Facebook the two buttons take pos2[0] and pos2[1]; without it Google stands alone at
    // pos1[0].
    if (hasFacebook) FacebookButton->SetLocalPosition(pos2[0]->LocalPosition());
    GoogleButton->SetLocalPosition((hasFacebook ? pos2[1] : pos1[0])->LocalPosition());
    // One request serves every attempt while the window lives. Adding the listener here and not
    // per attempt keeps an answer from being handled twice.
    m_netResist = MakeRequest<NetComponent_RegistNetworkKey>();
    m_netResist->NextCallbackResult.Add(this, &AccountChanger::RecvResult);
}

void AccountChanger::OnDestroy() {
    m_netResist.reset();
}

void AccountChanger::ChangeGoogle() {
    m_busy = Busy::SpinnerAndNoTouch();
    m_loginType = LOGIN_TYPE::GOOGLE;
    // A second press before the answer would otherwise add the listener twice, and the player
    // would be asked twice.
    EventHub::OnLoginPlatform.Remove(this, &AccountChanger::PlatformLogin);
    EventHub::OnLoginPlatform.Add(this, &AccountChanger::PlatformLogin);
    auto answer = [this](bool isSignedIn) {
        if (isSignedIn) {
            // The e-mail field gets a fixed word; the player id is what tells accounts apart.
            m_email = "Google";
            m_uniqueStr = Device::SignIn().PlayerId();
        }
        EventHub::LoginPlatform(isSignedIn);
    };
    SignInService& service = Device::SignIn();
    service.Initialize(false);
    // With a sign-in already there, PlatformLogin runs before this method returns.
    if (service.IsAuthenticated())
        answer(true);
    else
        service.Authenticate({this, answer});
}

void AccountChanger::PlatformLogin(bool isSuccess) {
    EventHub::OnLoginPlatform.Remove(this, &AccountChanger::PlatformLogin);
    if (!isSuccess) return Close(false);
    // The block on touches has to go first, or the question couldn't be answered.
    m_busy.End();
    bool isGoogle = m_loginType == LOGIN_TYPE::GOOGLE;
    UIManager::Inst()->Popup_YesOrNo(
        isGoogle ? TextEnum::AcountChange_Google_MSG : TextEnum::AcountChange_AppleGameCenter_MSG,
        {this, &AccountChanger::Confirmed});
    // Hides this window behind the question. Confirmed shows it again on either answer.
    Object().Get<Panel>()->SetAlpha(0);
}

void AccountChanger::Confirmed(bool isYes) {
    Object().Get<Panel>()->SetAlpha(1);
    if (!isYes) return Close(false);
    m_busy = Busy::Spinner();
    m_netResist->SetRegistData(m_loginType, m_email, m_uniqueStr);
    m_netResist->SendRegistKey();
}

// Any result but LINKED counts as a failure in Close.
void AccountChanger::RecvResult(int result) {
    constexpr int LINKED = 1, IS_TAKEN = 2;
    if (result == LINKED) UIManager::Inst()->Popup_Message(TextEnum::AcountChange_Success);
    if (result == IS_TAKEN) UIManager::Inst()->Popup_Message(TextEnum::AccountChange_HaveCharacter);
    Close(result == LINKED);
}

static bool IsFacebookPlayer() {
    return Culture::ToLower(PlayerInfo::Inst()->m_LoginPlatform) == "facebook";
}

void AccountChanger::Close(bool isSuccess) {
    m_busy.End();
    if (isSuccess) {
        PlayerInfo& player = *PlayerInfo::Inst();
        player.m_UDID.clear();
        player.m_Email = m_email;
        player.m_UniqueStr = m_uniqueStr;
        // LobbySceneCtrl::HoldFacebookAccount polls this name, so writing it lets a held player go
        // on.
        player.m_LoginPlatform = CustomFunction::GetAccountCompany(m_loginType);
        // The next start signs in this way, also when the options don't get to know of it.
        player.m_LoginType = m_loginType;
        Settings::SetInt("LoginType", int(m_loginType));
        if (m_window) m_window->SetVisible(true, m_loginType);
    } else if (m_window) {
        m_window->SetVisible(true, LOGIN_TYPE::FAIL);
        UIManager::Inst()->Popup_Message(TextEnum::AccountChanger_Fail);
    } else {
        // Without the options window a failed attempt leaves this one open for another try, except
        // for a Facebook player, whom CloseArea sends back to the warning.
        if (IsFacebookPlayer()) CloseArea();
        return;
    }
    UIManager::Inst()->PopupClose(UITYPE::ACCOUNT_UI);
}

void AccountChanger::CloseArea() {
    if (!m_window && IsFacebookPlayer()) UIManager::Inst()->WarningWindow(UIManager::CONSTRUCTION);
    m_busy.End();
    if (m_window) m_window->SetVisible(true, LOGIN_TYPE::FAIL);
    UIManager::Inst()->PopupClose(UITYPE::ACCOUNT_UI);
}

bool BackKey::CloseAccountLink() {
    return DoInWindow(UITYPE::ACCOUNT_UI, &AccountChanger::CloseArea);
}
