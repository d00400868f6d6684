/*
 * Runs the options window: it builds volume controls and switches, shows one of four pages, and
 * passes changes on at the moment each row asks for. A press changes the window's own copy in
 * listFuncObject; AtOnce rows are also set right then, OnApply and OnServer rows wait for Commit,
 * and OnClose rows wait for Close. Server rows stay blank and deaf to presses until
 * LoadBonusSettings succeeds. Apply ends in Close, so applying also stores the volumes and sets
 * the OnClose rows.
 */
#include "lobby/options/option_select_window.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/version.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/texts/text_enum.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "lobby/options/volume_control.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "social/mail/mail_alert.h"

REFLECT(OptionSelectWindow, Component,
        FIELDS(MainPanel, GameTap, SerentiTap, GraphicTap, CreditTap, GameField, SerentiField, GraphicField,
               CreditField, BGMVolume, EffectVolume, MicSpeakerVolume, MicVolume, SyncTimeLabel, GameVersionLabel,
               AccountType, HelpPopup, HelpTitleLabel, HelpTextLabel, HelpCautionLabel, m_gamePanelField),
        METHODS(SelectGameTap, SelectSerentiTap, SelectGraphicTap, SelectCreditTap, CloseHelpPopup, Commit, Close,
                SyncSetting, ChangeAccountType, Credit_Serenta, Credit_Orivel, DownloadAll, ResourceCheck, SecedeGame,
                GotoCafe, GotoServiceCenter, OnSendLogMail))

void OptionSelectWindow::OnCreate() {
    // ShowLoginBadge below may disable this button, so it has to be found first.
    m_accountChangeButton = CustomFunction::FindChildByName("AccountChange", Object())->Get<Button>();
    BuildVolumes();
    for (const OptionRow& row : OptionRows()) BuildRow(row);
    ShowSoundDelay();
    GameVersionLabel->SetText(Version::m_Version);
    ShowLoginBadge();
    ShowTap();
    CloseHelpPopup();
    CustomFunction::ChangeTopLayer(Object());
    EventHub::OnClosePopup.Add(this, &OptionSelectWindow::Close);
    // OnDestroy sends the matching false.
    EventHub::OptionPopup(true);
}

void OptionSelectWindow::OnStart() {
    LayOutGamePage();
    LoadBonusSettings();
}

void OptionSelectWindow::OnDestroy() {
    EventHub::OptionPopup(false);
}

// ---- Volumes

static void PlayVolumeClick() {
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ButtonType1);
}

void OptionSelectWindow::BuildVolumes() {
    BGMVolume->Init("SoundBGMVolume", [](float volume) {
        // A call with the volume already in force stops here, so the click sounds only for a real
        // change.
        if (volume == SoundManager::Inst()->OptionBGMVolume()) return;
        SoundManager::Inst()->SetOptionBGMVolume(volume);
        PlayVolumeClick();
    });
    EffectVolume->Init("SoundEffectVolume", [](float volume) {
        if (volume == SoundManager::Inst()->SoundEffectVolume()) return;
        SoundManager::Inst()->SetSoundEffectVolume(volume);
        PlayVolumeClick();
    });
    // The event carries both microphone values, so whichever control moves, the other one's
    // present percentage goes along.
    auto announce = [this](float) {
        PlayVolumeClick();
        EventHub::MicVolume(MicSpeakerVolume->Percent(), MicVolume->Percent());
    };
    MicSpeakerVolume->Init("micSpeakerVolume", {this, announce});
    MicVolume->Init("micVolume", {this, announce});
}

// ---- Switches

void OptionSelectWindow::FuncTwoButton::Show(std::optional<bool> value) {
    isOn = value;
    // Without a value the check mark stays as it is, and the empty isOn makes TakeEffect pass the
    // row over.
    if (!value) return;
    check->SetActive(true);
    check->SetLocalPosition((*value ? on : off)->LocalPosition());
}

void OptionSelectWindow::BuildRow(const OptionRow& row) {
    Ref<SceneObject> object = CustomFunction::FindChildByName(row.name, Object());
    if (!object) return;  // a layout may do without it
    // The callbacks keep the index, not the reference: the vector may move its elements as later
    // rows are added.
    size_t index = listFuncObject.size();
    FuncTwoButton& shown = listFuncObject.emplace_back(FuncTwoButton{
        &row, object->FindChild("CheckSprite"), object->FindChild("OnButton"), object->FindChild("OffButton")});
    CustomFunction::SetBtnEvent(*shown.on, {this, [this, index] { OnFuncTapButton(index, true); }});
    CustomFunction::SetBtnEvent(*shown.off, {this, [this, index] { OnFuncTapButton(index, false); }});
    // The server's values are not here yet. The hidden mark and the empty isOn last until
    // LoadBonusSettings or, once that has succeeded, a press fills them.
    if (row.moment == OptionRow::OnServer)
        shown.check->SetActive(false);
    else
        shown.Show(row.get());

    Ref<SceneObject> help = object->FindChild("Help");
    help->SetActive(row.help.index != 0);
    CustomFunction::SetBtnEvent(*help, {this, [this, &row] { OnHelpPopup(row.help.index, row.help.hasCaution); }});
}

Routine OptionSelectWindow::LoadBonusSettings() {
    // If this fails the flag stays false, so presses on server rows are ignored and Apply sends
    // none of them.
    m_hasBonusSettings = co_await ItemManager::Fetch(USERINFO_TYPE::USE_BONUSITEM_SETTING_GET);
    if (!m_hasBonusSettings) co_return;
    for (FuncTwoButton& shown : listFuncObject)
        if (shown.row->moment == OptionRow::OnServer) shown.Show(shown.row->get());
}

void OptionSelectWindow::OnFuncTapButton(size_t index, bool isOn) {
    FuncTwoButton& shown = listFuncObject[index];
    // A press before the answer would be overwritten when the server's values arrive.
    if (shown.row->moment == OptionRow::OnServer && !m_hasBonusSettings) return;
    shown.Show(isOn);
    if (shown.row->moment == OptionRow::AtOnce) shown.row->set(isOn);
}

void OptionSelectWindow::TakeEffect(OptionRow::Moment moment) {
    // Rows without a value are left out, so a mode that is neither choice is not forced into one
    // of them.
    for (const FuncTwoButton& shown : listFuncObject)
        if (shown.row->moment == moment && shown.isOn) shown.row->set(*shown.isOn);
}

void OptionSelectWindow::Commit() {
    // Apply may wait for the server, and a second press in that time must not start it again.
    if (!m_Commit.IsRunning()) m_Commit = Apply();
}

Routine OptionSelectWindow::Apply() {
    TakeEffect(OptionRow::OnApply);
    // Rows that have not come would all go out as off.
    if (m_hasBonusSettings) {
        // The setters write into PlayerInfo first, ahead of the request that hands the settings to
        // the server.
        TakeEffect(OptionRow::OnServer);
        co_await ItemManager::Fetch(USERINFO_TYPE::USE_BONUSITEM_SETTING_SET);
    }
    PlayerInfo::Inst()->SaveOption();
    UIManager::Inst()->Popup_Message(TextEnum::Changed_GraphicOption);
    // With mail notices now off, an alert already on the screen goes too.
    if (!PlayerInfo::Inst()->m_OnMail && MailAlert::Inst()) MailAlert::Inst()->OptionDeleteAlert();
    Close();
}

void OptionSelectWindow::Close() {
    // Volumes act while they are moved, so closing stores them even when nothing was applied.
    for (Ref<VolumeControl> volume : {EffectVolume, BGMVolume, MicSpeakerVolume, MicVolume}) volume->Store();
    // This runs on every close. A changed GameMode row is therefore kept without Commit, while a
    // changed Effect row is dropped, as only the window's copy had changed.
    TakeEffect(OptionRow::OnClose);
    SyncManager::SetTime(SyncManager::GetTime());  // a lesson in front may have measured since
    UIManager::Inst()->PopupClose(UITYPE::OPTION_SLECET_POPUP);
}

// ---- Pages

// The rows stand in the order of their names, and every other one shows its ground as a stripe.
void OptionSelectWindow::LayOutGamePage() {
    constexpr int WIDTH = 567, HEIGHT = 75, UNSEEN = 2;
    constexpr float LOWEST = 187.5f;
    if (!m_gamePanelField) return;
    // The page is switched on for the layout and afterwards returned to the state found here.
    bool isShown = GameField->IsSelfActive();
    GameField->SetActive(true);
    auto rows = m_gamePanelField->Object().GetAllInChildren<DragScrollView>();
    std::ranges::stable_sort(rows, {}, [](Ref<DragScrollView> row) { return Culture::ToLower(row->Name()); });
    // Positions count up from the lowest row, so the last name has to come first. Rows a, b and c
    // end with c at 187.5, b at 262.5 and a at 337.5; b has i = 1 and is the stripe.
    std::ranges::reverse(rows);
    for (size_t i = 0; i < rows.size(); ++i) {
        SceneObject& row = rows[i]->Object();
        bool isStripe = i % 2 == 1;
        // A plain row's ground shrinks to 2 by 2 instead of being switched off, which leaves the
        // row's object active.
        row.Get<Widget>()->SetSize(isStripe ? WIDTH : UNSEEN, isStripe ? HEIGHT : UNSEEN);
        row.SetLocalPosition({0, LOWEST + float(HEIGHT * i), 0});
    }
    m_gamePanelField->Object().Get<ScrollView>()->ResetPosition();
    GameField->SetActive(isShown);
}

void OptionSelectWindow::SelectTap(e_OptionTap tap) {
    // The exchange stores the new page and yields the old one, so pressing the open page's button
    // does nothing.
    if (std::exchange(m_currentTap, tap) == tap) return;
    ShowTap();
    if (tap != e_OptionTap::GAME && tap != e_OptionTap::GRAPHIC) return;
    // A layout may let the chosen one of these two stand out.
    glm::vec3 game = GameTap->Object().LocalPosition(), graphic = GraphicTap->Object().LocalPosition();
    GameTap->Object().SetLocalPosition({game.x, graphic.y, 0});
    GraphicTap->Object().SetLocalPosition({graphic.x, game.y, 0});
}

void OptionSelectWindow::ShowTap() {
    auto show = [this](e_OptionTap tap, Button& button, SceneObject& page, const std::string& sprite) {
        // The chosen page's button gets a name such as option_tab_01game_on, and the other three
        // end in _off.
        button.SetNormalSprite(sprite + (tap == m_currentTap ? "_on" : "_off"));
        page.SetActive(tap == m_currentTap);
    };
    show(e_OptionTap::GAME, *GameTap, *GameField, "option_tab_01game");
    show(e_OptionTap::SERENTI, *SerentiTap, *SerentiField, "option_tab_03serenta");
    show(e_OptionTap::GRAPHIC, *GraphicTap, *GraphicField, "option_tab_02graphic");
    show(e_OptionTap::CREDIT, *CreditTap, *CreditField, "option_tab_04credit");
}

void OptionSelectWindow::OnHelpPopup(int index, bool onCautionLabel) {
    // An index past the end gives an empty text; a negative one turns into a huge size_t and ends
    // the same way.
    auto entry = [](const std::vector<std::string>& texts, size_t at) { return at < texts.size() ? texts[at] : ""; };
    HelpPopup->SetActive(true);
    HelpTitleLabel->SetText(entry(BinaryDataReader::listTitleTable_Option, index));
    HelpTextLabel->SetText(entry(BinaryDataReader::listTextTable_Option, index));
    // Entry 0 of the text table is the caution shared by the rows that ask for it, which is why a
    // help index of 0 can mean none.
    HelpCautionLabel->SetText(onCautionLabel ? entry(BinaryDataReader::listTextTable_Option, 0) : "");
}

bool OptionSelectWindow::CloseHelpPopup() {
    bool wasOpen = HelpPopup->IsSelfActive();
    HelpPopup->SetActive(false);
    return wasOpen;
}

bool BackKey::CloseOptionsHelp() {
    Ref<SceneObject> options = UIManager::Inst()->UIObj(UITYPE::OPTION_SLECET_POPUP);
    // The result tells the back key whether this press was used up by the help popup; without an
    // options window it is false.
    return options && options->Get<OptionSelectWindow>()->CloseHelpPopup();
}

// ---- What other screens change

void OptionSelectWindow::SetVisible(bool isVisible, LOGIN_TYPE loginType) {
    // Only the alpha changes. The object stays active, so the window can wait in a routine while
    // it is hidden.
    MainPanel->SetAlpha(isVisible ? 1 : 0);
    if (!isVisible || loginType == LOGIN_TYPE::FAIL) return;
    if (loginType == LOGIN_TYPE::NONE) return ShowSoundDelay();
    // The new type goes into both the running player and the stored settings, and the badge reads
    // the first.
    PlayerInfo::Inst()->m_LoginType = loginType;
    Settings::SetInt("LoginType", int(loginType));
    ShowLoginBadge();
}

void OptionSelectWindow::ShowSoundDelay() {
    int delay = SyncManager::GetTime();
    // The delay counts hundredths of a second: 25 shows as +0.25 sec and -5 as -0.05 sec. Zero has
    // its own text, without a sign.
    SyncTimeLabel->SetText(delay == 0 ? "  0.00 sec" : fmt::format("{:+.2f} sec", delay / 100.0));
}

void OptionSelectWindow::ShowLoginBadge() {
    constexpr std::pair<LOGIN_TYPE, const char*> BADGES[] = {{LOGIN_TYPE::GOOGLE, "option_login_google"},
                                                             {LOGIN_TYPE::FACEBOOK, "option_login_facebook"},
                                                             {LOGIN_TYPE::GAMECENTER, "option_login_gamecenter"},
                                                             {LOGIN_TYPE::SIGN_IN_APPLE, "option_login_signinapple"},
                                                             {LOGIN_TYPE::GUEST, "option_login_guest"}};
    for (auto [type, sprite] : BADGES) {
        // A login type outside the table leaves the badge as it was.
        if (type != PlayerInfo::Inst()->m_LoginType) continue;
        AccountType->SetSpriteName(sprite);
        // A guest can still link an account; with any other listed type the change button is
        // disabled.
        if (type != LOGIN_TYPE::GUEST) m_accountChangeButton->SetInteractive(false, true);
    }
}
