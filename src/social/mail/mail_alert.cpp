/*
 * Keeps the stack of floating alerts and opens what a tapped one announces. AddButton copies
 * m_Origin, places the copy and hands it back to be filled with its content; each removal goes
 * through CloseAll, which destroys the object and counts the stack anew. Taps lead to a callback,
 * the trade window or the mail list. Forced invitations get no button: a routine counts down and
 * then enters the room. Hiding only makes the panel transparent, so alerts keep gathering
 * meanwhile.
 */
#include "social/mail/mail_alert.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/open_window.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/result/game_result.h"
#include "requests/rooms/net_scenario_together.h"
#include "shop/trading/trade_buy_window.h"
#include "social/mail/mail_list.h"
#include "social/mail/mail_manager.h"

REFLECT(AlertButton, Component, FIELDS(ButtonSprite, ButtonLabel, m_count), METHODS(OnClick, Close))
REFLECT(MailAlert, Component, FIELDS(m_Origin))

// ---- A button

void AlertButton::SetButtonType(eMailMenuButtons type, int64_t mailIndex, const std::string& sender) {
    using enum eMailMenuButtons;
    using Names = ResourcesFileDefine::MailSystem;
    static constexpr std::pair<eMailMenuButtons, const char*> SPRITES[] = {
        {Tab_Gift, Names::Alert_Gift},        {Tab_Letter, Names::Alert_Letter},
        {Tab_Pester, Names::Alert_Pester},    {Tab_Market, Names::Alert_Market},
        {Tab_Breakup, Names::Alert_Breakup},  {Doggebi, Names::Alert_Doggebi},
        {InviteFromUser, Names::Intive_User}, {InviteFromSystem, Names::Intive_System}};
    // A type without a row keeps the sprite that the button already has.
    for (auto [kind, sprite] : SPRITES)
        if (kind == type) ButtonSprite->SetSpriteName(sprite);
    ButtonLabel->SetText(sender);
    m_ButtonType = type;
    m_MailIndex = mailIndex;
    m_doggebiSender = sender;
    m_isTrade = false;
}

void AlertButton::SetTradeInfo(const TradeInfo& info) {
    ButtonSprite->SetSpriteName(ResourcesFileDefine::MailSystem::Alert_Trade);
    ButtonLabel->SetText(info.Name);
    m_info = info;
    m_isTrade = true;
}

// In a stack of five, the front button gets 5 and the others 0, which makes their sprites
// transparent but leaves the objects active. A single alert shows no number.
void AlertButton::ShowCount(size_t count) {
    ButtonSprite->SetAlpha(count > 0);
    m_count->Object().Parent()->SetActive(count > 1);
    m_count->SetText(std::to_string(count));
}

void AlertButton::SetDestroyTime(float seconds) {
    // An earlier timer would otherwise still close the button at its old time.
    CancelCalls();
    // Close is called by its name, so renaming it means changing this string and the REFLECT list
    // too.
    CallLater("Close", seconds);
}

void AlertButton::Close() {
    MailAlert::Inst()->CloseAlert(*this);
}

// The order of the cases matters: an action of its own comes before a trade, and a trade before
// the mail list.
void AlertButton::OnClick() {
    if (callbackClick) {
        Close();
        return callbackClick();
    }
    if (m_isTrade) {
        // The window must show the offer even if its alert has gone by then: as long as it is there, others are turned
        // away.
        auto show = [info = m_info, alert = Ref<AlertButton>(this)](TradeBuyWindow& window) {
            window.Open(info);
            if (alert) alert->Close();
        };
        // The SceneManager is the host, since this button may be destroyed while the window loads.
        Ref<SceneManager> host = SceneManager::Inst();
        OpenWindow<TradeBuyWindow>(*host, {.type = UITYPE::TRADE_BUY_WINDOW, .then = {host, show}});
        return;
    }
    Ref<MailList> list = MailManager::Inst()->MailListScript;
    // Without a mail list the tap does nothing and the alert stays for a later one.
    if (!list) return;
    bool isBreakup = m_ButtonType == eMailMenuButtons::Tab_Breakup;
    if (!isBreakup) Close();  // that one stays until its mail is shown
    // Invitations have no mail index to look up; they bring their whole content along.
    if (mailInfo) return list->OpenInvite(mailInfo);
    // A breakup is listed among the letters, so its own type is no use as a tab here.
    list->SetList(isBreakup ? eMailMenuButtons::Tab_Letter : m_ButtonType);
    list->OpenItem(m_MailIndex);
}

// ---- The stack

void MailAlert::OnCreate() {
    m_Inst = this;
    NetworkManager::Inst()->OnMailAlert();
    EventHub::OnChangeUILayer.Add(this, &MailAlert::ChangeLayer);
    EventHub::OnGotoLobby_Func.Add(this, &MailAlert::DropForcedInvitation);
    ActiveMailAlert(false);
}

void MailAlert::AlertMail(eMailMenuButtons type, int64_t id, const std::string& sender) {
    // News of a breakup comes through even when the player has turned mail alerts off. A mail that
    // is already in the stack gets no second button.
    bool isWanted = type == eMailMenuButtons::Tab_Breakup || PlayerInfo::Inst()->m_OnMail;
    if (!isWanted || CheckExistMail(id)) return;
    Lift();
    AddButton(false).SetButtonType(type, id, sender);
}

void MailAlert::AlertDoggebi(const std::string& sender, Callback<void()> action) {
    constexpr float SHOWN_SECONDS = 60;
    CloseAll([&](const AlertButton& button) { return button.GetDoggebiSender() == sender; });
    Lift();
    AlertButton& button = AddButton(true);
    button.SetButtonType(eMailMenuButtons::Doggebi, 0, sender);
    button.SetDestroyTime(SHOWN_SECONDS);
    button.SetClickCallback(std::move(action));
}

void MailAlert::AddTradeAlert(const TradeInfo& info) {
    // A newer offer from the same player replaces the older one. Closing first also makes room
    // before AddButton checks the limit.
    CloseAll([&](const AlertButton& button) { return button.IsTradeObject() && button.GetUserName() == info.Name; });
    AddButton(true).SetTradeInfo(info);
}

// A letter can be read at any time. What is urgent ends before long, or somebody waits for the answer.
AlertButton& MailAlert::AddButton(bool isUrgent) {
    // The back is the oldest alert that isn't urgent, or the oldest urgent one if there are no
    // others. It goes before the new one is placed, so the stack never exceeds 30.
    if (m_ButtonList.size() >= LIMIT_INDEX) CloseAlert(*m_ButtonList.back());
    SceneObject& object = Scene::Copy(*m_Origin, &Object());
    object.SetName(std::to_string(++m_Name));
    object.SetActive(true);
    Ref<AlertButton> button = object.Get<AlertButton>();
    button->isUrgent = isUrgent;
    // An urgent alert goes to the very front, any other behind the last urgent one. With U2, U1,
    // L2, L1 in the list, a new letter lands between U1 and L2; if all are urgent, it goes to the
    // end.
    auto isBelow = [=](Ref<AlertButton> other) { return isUrgent || !other->isUrgent; };
    m_ButtonList.insert(std::ranges::find_if(m_ButtonList, isBelow), button);
    Restack();
    // While alerts are hidden, the button waits in the list until ShowAlert.
    if (!m_isHide) ActiveMailAlert(true);
    return *button;
}

void MailAlert::Restack() {
    if (m_ButtonList.empty()) return ActiveMailAlert(false);
    for (Ref<AlertButton> button : m_ButtonList)
        button->ShowCount(button == m_ButtonList.front() ? m_ButtonList.size() : 0);
}

// Destroys and erases in one pass, so the list keeps no button that is gone. isMeant must not
// change the list, which is being walked over meanwhile.
void MailAlert::CloseAll(const std::function<bool(const AlertButton&)>& isMeant) {
    std::erase_if(m_ButtonList, [&](Ref<AlertButton> button) {
        if (!isMeant(*button)) return false;
        Scene::Destroy(&button->Object());
        return true;
    });
    Restack();
}

void MailAlert::CloseAlert(const AlertButton& closed) {
    // Compares addresses, so exactly this button goes, even if others have the same sender or
    // index.
    CloseAll([&](const AlertButton& button) { return &button == &closed; });
}

// Trades, invitations and doggebi alerts all have index 0, so only a real mail's index picks out
// one alert.
void MailAlert::CloseAlert(int64_t mailIndex) {
    CloseAll([=](const AlertButton& button) { return button.GetMailIndex() == mailIndex; });
}

bool MailAlert::CheckExistMail(int64_t mailIndex) const {
    return std::ranges::any_of(m_ButtonList, [=](Ref<AlertButton> one) { return one->GetMailIndex() == mailIndex; });
}

void MailAlert::InitAlert() {
    CloseAll([](const AlertButton&) { return true; });
}

void MailAlert::OptionDeleteAlert() {
    // Goes by the type: alerts whose type belongs to no mail shelf, such as invitations, are meant
    // to outlast this option.
    CloseAll([](const AlertButton& button) { return MailList::ShelfOfTab(button.GetButtonType()) != MailShelf::None; });
}

// ---- Where it shows

void MailAlert::ActiveMailAlert(bool isShown) {
    // The flag becomes an alpha of exactly 1 or 0, which ChangeLayer relies on when it asks
    // whether the stack is visible.
    Object().Get<Panel>()->SetAlpha(isShown);
}

void MailAlert::HideAlert() {
    m_isHide = true;
    ActiveMailAlert(false);
}

void MailAlert::ShowAlert() {
    m_isHide = false;
    if (m_ButtonList.empty()) return;
    ActiveMailAlert(true);
    Lift();
}

void MailAlert::Lift() {
    if (!m_dontChangeLayer) CustomFunction::ChangeTopLayer(Object());
}

void MailAlert::ChangeLayer(MenuState state) {
    // Set before Lift, which obeys it: during a screenshot the stack stays in its layer, and the
    // next state lets it rise again.
    m_dontChangeLayer = state == MenuState::SCREENSHOT_UI;
    if (Object().Get<Panel>()->Alpha() == 1) Lift();
}

// ---- Invitations

void MailAlert::AlertInvite(int kind, const Invitation& invitation) {
    constexpr int OF_PLAYER = 1, OF_SYSTEM = 2, FORCED = 3;
    // This also turns away forced invitations.
    if (!PlayerInfo::Inst()->m_OnInvite) return;
    if (kind == FORCED) {
        // Only one countdown may run: a new forced invitation ends the one before.
        m_forcedInvitation.Stop();
        m_forcedInvitation = IWaitForIntive(invitation);
    }
    if (kind != OF_PLAYER && kind != OF_SYSTEM) return;
    Lift();
    AlertButton& button = AddButton(kind == OF_PLAYER);
    button.SetButtonType(kind == OF_PLAYER ? eMailMenuButtons::InviteFromUser : eMailMenuButtons::InviteFromSystem, 0,
                         invitation.inviteUserName);
    // Only a player's invitation runs out; one of the system stays until it is tapped or removed.
    if (kind == OF_PLAYER) EndInvitation(&button);
    button.SetMailInfo(std::make_shared<MailItemInfo>(MailItemInfo{
        .MailType = eMailType::InviteSystem,
        .Sender = invitation.inviteUserName,
        .Reciver = invitation.userName,
        .Context = invitation.message,
        .IsOpened = true,
        .IsGot = true,
        .callback = {this, [invitation] { GoInvitedRoom(invitation); }},
    }));
}

// One that comes in the middle of a game is there after it.
Routine MailAlert::EndInvitation(Ref<AlertButton> button) {
    constexpr float SHOWN_SECONDS = 300;  // later the room may have gone, and the player would leave theirs for nothing
    // The five minutes start only once alerts are shown again. The wait also ends if the button is
    // closed first, hence the check after it.
    co_await Until([=, this] { return !button || !m_isHide; });
    if (button) button->SetDestroyTime(SHOWN_SECONDS);
}

// Takes the invitation by value, because it runs on after AlertInvite has returned. It waits for
// loading to end, counts from 5 to 1 with a message each second, and then lets a result screen
// finish. Both waits have a limit, so neither can hold it up forever.
Routine MailAlert::IWaitForIntive(Invitation invitation) {
    co_await Within(LONGEST_WAIT, [] { return !SceneManager::Inst()->Loading(); });
    for (int count = 5; count > 0; --count) {
        UIManager::Inst()->Popup_Message(fmt::format("{} {}", invitation.message, count));
        co_await Seconds(1);
    }
    co_await Within(LONGEST_WAIT, [] { return !GameResult::Shown() || !GameResult::Shown()->m_Wait(); });
    // Reset before leaving, since inviteProcess keeps scenes from changing while the routine runs.
    m_forcedInvitation = {};
    GoInvitedRoom(invitation);
}

// A tapped invitation and a finished countdown both end here.
void MailAlert::GoInvitedRoom(const Invitation& invitation) {
    Scene::Create("Invite").Add<NetScenario_Together>().GotoMine(invitation.serverUID, int(invitation.roomNumber),
                                                                 invitation.roomPW);
}
