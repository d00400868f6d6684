/*
 * Shows a notice or a restriction before the lobby and carries out what the player decides. Init
 * lays out the parts, SetType binds a restriction to the confirm button, and SetText fills in the
 * message and makes the window visible. ConfirmButton acts by m_Type: a rename goes out as a
 * request and waits for its answer, while a chat block only needs to be acknowledged. Success then
 * tells the log-in screen and removes the window.
 */
#include "lobby/login/login_warning_window.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/name_rules.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "lobby/login/login_text.h"
#include "lobby/login/login_ui.h"
#include "platform/device/device.h"
#include "platform/device/text.h"
#include "platform/template/templates.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "requests/net_component_rename.h"

REFLECT(LoginWarningWindow, Component,
        FIELDS(Background, MessageLabel, TitleLabel, NameLabel, NameBar, CafeButton, CommitButton, ExitButton,
               ConstructButton, AcountButton, RetryButton),
        METHODS(ConfirmButton, Exit, GoCafe, Construct, Retry))

Ref<LoginWarningWindow> LoginWarningWindow::Open() {
    Ref<Root> root = Scene::FindFirst<Root>();
    // Without a Root the window is made with no parent. The result is null when the template
    // yields nothing, so callers get no window then.
    Ref<SceneObject> made = Templates::Create("Prefab/LoginWarningWindow", root ? &root->Object() : nullptr);
    return made ? made->Get<LoginWarningWindow>() : nullptr;
}

void LoginWarningWindow::OnCreate() {
    m_panel = Object().Get<Panel>();
    // Invisible until SetText, so the player doesn't see the parts being arranged.
    m_panel->SetAlpha(0);
}

void LoginWarningWindow::OnDestroy() {
    // The requests hold callbacks into this window, so they are let go together with it.
    m_NickName.reset();
    m_FamName.reset();
}

void LoginWarningWindow::Init(int windowType) {
    // A number that is no declared layout changes nothing, and the window stays as the template
    // made it.
    if (!IsDeclared(Layout(windowType))) return;
    auto layout = Layout(windowType);
    bool isLarge = layout == Layout::Notice || layout == Layout::Construction, isRename = layout == Layout::Rename;
    // All optional parts go off first, so a second Init doesn't keep buttons of the former layout.
    // This includes RetryButton, so OfferRetry must come later.
    for (const auto& part : {NameBar, CafeButton, CommitButton, ExitButton, ConstructButton, AcountButton, RetryButton})
        part->SetActive(false);
    auto show = [](const Ref<SceneObject>& part, glm::vec2 place) {
        part->SetActive(true);
        part->SetLocalPosition(glm::vec3(place, 0));
    };

    Background->SetSpriteName(isLarge ? "login_popup_notice_construct" : "login_popup_notice_issue");
    Background->MakePixelPerfect();
    Background->Object().SetLocalPosition({isLarge ? 60 : 0, 0, 0});
    if (!isLarge) Object().SetLocalPosition({0, 50, 0});
    if (isLarge) {
        show(&TitleLabel->Object(), {21, 260});
        SetTitle(LoginText::GetText(LoginTextEnum::Notice_Title));
    } else if (!isRename) {
        show(&TitleLabel->Object(), {0, 102});
    }

    Label& message = *MessageLabel;
    message.SetPivot(Pivot::Center);
    message.Object().SetLocalPosition({0, isLarge || isRename ? 0 : -30, 0});
    // Large layouts get 800 by 400, a rename 520 by 100 to leave room for the name bar, and the
    // others 520 by 160.
    message.SetSize(isLarge ? 800 : 520, isLarge ? 400 : isRename ? 100 : 160);
    message.SetMaxLines(isRename ? 2 : 0);
    message.SetAlignment(isLarge ? Label::Alignment::Left : Label::Alignment::Automatic);
    if (!isLarge) message.SetPivot(Pivot::Left);

    switch (layout) {
        case Layout::Notice:
            show(ExitButton, {220, -260});
            CafeButton->SetActive(true);
            break;
        case Layout::Exit:
            show(ExitButton, {0, -180});
            break;
        case Layout::Rename:
            NameBar->SetActive(true);
            show(CommitButton, {-100, -180});
            show(ExitButton, {100, -180});
            break;
        case Layout::Continue:
            show(CommitButton, {0, -180});
            break;
        case Layout::Construction:
            show(ConstructButton, {0, -260});
            break;
    }
}

// Turns the restriction's number into a title and, for most, into what ConfirmButton will do.
// Numbers without a case, such as 7, change nothing, and 9 only sets title and depth.
void LoginWarningWindow::SetType(int type) {
    switch (type) {
        case 2:
        case 3:
            m_Type = Type::Restrict;
            SetTitle(TextManager::GetText(TextEnum::Restrict_Title01));
            break;
        case 4:
        case 8:
            m_Type = Type::NickName;
            SetTitle(TextManager::GetText(TextEnum::Restrict_Title01));
            // Made together with m_Type, so ConfirmButton finds a request whenever the type calls
            // for a rename.
            m_NickName = MakeRequest<NetComponent_PenaltyNickname>();
            m_NickName->SuccessCallback.Add(this, &LoginWarningWindow::Success);
            m_NickName->FailureCallbackResult.Add(this, &LoginWarningWindow::FailChangeNickName);
            break;
        case 5:
            m_Type = Type::FamName;
            SetTitle(TextManager::GetText(TextEnum::Restrict_Title01));
            m_FamName = MakeRequest<NetComponent_PenaltyFamname>();
            m_FamName->SuccessCallback.Add(this, &LoginWarningWindow::Success);
            m_FamName->FailureCallbackResult.Add(this, &LoginWarningWindow::FailChangeFamName);
            break;
        case 6:
            m_Type = Type::BlockChatting;
            SetTitle(TextManager::GetText(TextEnum::Restrict_Title02));
            // Takes effect at once and doesn't wait for the player to confirm.
            PlayerInfo::Inst()->m_isBlockChatting = true;
            break;
        case 9:
            SetTitle(LoginText::GetText(LoginTextEnum::Notice_Title));
            m_panel->SetDepth(30);
            break;
    }
}

void LoginWarningWindow::SetText(const std::string& msg) {
    MessageLabel->SetText(msg);
    m_panel->SetAlpha(1);
}

void LoginWarningWindow::SetTitle(const std::string& title) {
    TitleLabel->SetText(title);
}

void LoginWarningWindow::OfferRetry(Callback<void()> retry) {
    m_retry = std::move(retry);
    RetryButton->SetActive(true);
}

void LoginWarningWindow::Retry() {
    // The window goes first, because the retry may open another one. m_retry is still read
    // afterwards, so this counts on the object lasting until the method returns. The exchange
    // empties it, so a second press can't start a second log-in.
    Scene::Destroy(&Object());
    if (auto retry = std::exchange(m_retry, nullptr)) retry();
}

void LoginWarningWindow::Exit() {
    Device::Quit();
}

void LoginWarningWindow::GoCafe() {
    Device::OpenAddress(LoginText::GetText(LoginTextEnum::HomePageLink));
}

void LoginWarningWindow::Construct() {
    Device::OpenAddress(TextManager::GetText(TextEnum::AcountChange_Notice));
}

// A Restrict type does nothing here. For the renames Success comes later, from the server's
// answer.
void LoginWarningWindow::ConfirmButton() {
    if (m_Type == Type::NickName) ChangeNickName();
    if (m_Type == Type::FamName) ChangeFamName();
    if (m_Type == Type::BlockChatting) Success();
}

void LoginWarningWindow::Success() {
    // Outside the log-in scene there may be no LoginUI, and then the window just closes.
    if (auto login = Scene::FindFirst<LoginUI>()) login->RestrictSuccess();
    Scene::Destroy(&Object());
}

// ---- Renaming

void LoginWarningWindow::ChangeNickName() {
    std::string name = NameLabel->Value();
    if (auto fault = NameRules::NicknameFault(name)) return UIManager::Inst()->Popup_Message(*fault);
    m_NickName->ReqPenaltyNickname(name);
}

void LoginWarningWindow::ChangeFamName() {
    std::string name = NameLabel->Value();
    size_t length = Text::Length(name);
    std::optional<TextEnum> fault;
    // The first fault found decides the text. Two to ten characters pass, while 1 and 11 share one
    // message.
    if (name.find(' ') != name.npos)
        fault = TextEnum::String_Error_Space;
    else if (name.empty())
        fault = TextEnum::Fam_NameNull;
    else if (length > 10 || length == 1)
        fault = TextEnum::Fam_Error_CreatePopup_FamName;
    else if (TextManager::CheckCreate(name))
        fault = TextEnum::String_Error_Unserviceability;
    if (fault) return UIManager::Inst()->Popup_Message(*fault);
    m_FamName->ReqPenaltyFamname(name);
}

void LoginWarningWindow::FailChangeNickName(int result) {
    constexpr TextEnum texts[] = {
        TextEnum::CreateCharacter_Error_CreatedCharacter, TextEnum::CreateCharacter_Error_Duplication,
        TextEnum::CreateCharacter_Error_UnfitForUseName, TextEnum::CreateCharacter_Error_ProhibitionName};
    // Codes 3 to 6 map to entries 0 to 3; others, negative ones included, give UnKnown_Error. The
    // window stays open for another name.
    UIManager::Inst()->Popup_OK(result >= 3 && result <= 6 ? texts[result - 3] : TextEnum::UnKnown_Error);
}

void LoginWarningWindow::FailChangeFamName(int result) {
    constexpr TextEnum texts[] = {TextEnum::Fam_Error_ChangePopup_ItemError, TextEnum::Fam_Error_Destroy_Master,
                                  TextEnum::Fam_Error_CreatePopup_Duplication};
    // Here the known codes end at 5, which picks entry 2.
    UIManager::Inst()->Popup_OK(result >= 3 && result <= 5 ? texts[result - 3] : TextEnum::UnKnown_Error);
}
