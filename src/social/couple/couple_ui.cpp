/*
 * Runs the page of one couple, the player's own or another. OnStart takes the record that
 * CoupleManager has loaded before and finds out whether the player is one of the two; SlideIn then
 * waits for the pictures and opens the page. Later records come in through RefreshCoupleUI. Edits
 * go the other way: Change sends a whole record, and m_data takes it over only when the server has
 * agreed.
 */
#include "social/couple/couple_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_item_browser.h"
#include "social/couple/couple_manager.h"
#include "social/couple/couple_shares.h"
#include "social/couple/net_component_req_couple.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"
#include "social/notes/introduction.h"
#include "social/written_text.h"

REFLECT(CoupleUI, SlideWindow,
        FIELDS(m_Containers, m_Tabs, m_ForPartners, m_Mask, HelpPopupPanel, m_Items, User1NameLabel, User2NameLabel,
               User1NameTag, User2NameTag, CouplePointLabel, CoupleElapsedDayLabel, CoupleDayLabel, CoupleTitleLabel,
               BreakupDayLabel, CouplePointGraph, User1GageSprite, User2GageSprite, BreakupDaySprite, m_Introduction,
               IntroduceInput, GuestBookInput, CoupleTalkInput),
        METHODS(CoupleTap, GuestBookTap, CoupleTalkTap, SendGuestBook, SendCoupleTalk, SendCoupleData, SendLetter,
                DoBreakup, OpenHelpPopup, CloseHelpPopup))

static NetComponent_ReqCouple& Net() {
    return *CoupleManager::Inst()->Net;
}

// ---- Opening and closing

void CoupleUI::OnStart() {
    // Sharing ownership keeps this record alive when the manager turns to another couple.
    m_data = CoupleManager::Inst()->GetCoupleData();
    if (!m_data) return OnSlidOut();  // they have parted meanwhile
    uint32_t player = PlayerInfo::Inst()->m_UID;
    m_anotherCouple = player != m_data->SenderUID && player != m_data->RecieverUID;
    for (const Ref<SceneObject>& object : m_ForPartners) object->SetActive(!m_anotherCouple);
    // RefreshCoupleUI uses m_data unchecked, so it may be subscribed only after the test above.
    EventHub::OnRevCoupleData.Add(this, &CoupleUI::RefreshCoupleUI);
    UIManager::Inst()->CloseSlideMenu();
    UIManager::Inst()->SetState(MenuState::COUPLE_UI);
    Net().ReadGuestBook(m_data->CoupleUID, 0);
    if (!m_anotherCouple) Net().ReadLoveTalk(m_data->CoupleUID, 0);
    SlideIn();
}

// The pictures only decorate it, so it doesn't wait for them longer. Nor does it come once the player has gone on.
Routine CoupleUI::SlideIn() {
    constexpr double PATIENCE = 5;
    Busy busy = Busy::Spinner();
    m_Items->ShowWorn();
    auto hasGoneOn = [] { return UIManager::Inst()->State() != MenuState::COUPLE_UI; };
    co_await Within(PATIENCE, [&] { return hasGoneOn() || m_Items->IsReady(); });
    // The wait also ends when the pictures are ready or time is up, so the state is asked again.
    // The page hasn't opened, so it is removed without sliding out.
    if (hasGoneOn()) co_return OnSlidOut();
    ShowData();
    Select(0);
    Open();
}

void CoupleUI::OnSlidIn() {
    // The pose is rendered only once the page stands still, and Close takes it down before the
    // page moves.
    m_Items->ShowPose();
}

void CoupleUI::Close() {
    if (!IsOpen()) return;
    CloseHelpPopup();
    m_Items->HidePose();
    SlideWindow::Close();
}

void CoupleUI::OnSlidOut() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::COUPLE_UI);
}

// ---- What it shows

void CoupleUI::RefreshCoupleUI() {
    const CoupleManager::Couple& couple = CoupleManager::Inst()->GetCoupleData();
    // The manager may hold another couple by now, or none; this page keeps its own.
    if (!couple || couple->CoupleUID != m_data->CoupleUID) return;
    m_data = couple;
    // Until the page opens, storing the record is enough, as SlideIn calls ShowData after its
    // wait.
    if (!IsOpen()) return;
    ShowData();
    m_Items->Refresh();
}

// Without the time of the day.
static std::string DayOf(const std::string& date) {
    // Without a hyphen, find returns npos and the whole text stays.
    return date.substr(0, date.find('-'));
}

void CoupleUI::ShowData() {
    for (const Ref<Label>& label : {User1NameLabel, User1NameTag}) label->SetText(m_data->SenderName);
    for (const Ref<Label>& label : {User2NameLabel, User2NameTag}) label->SetText(m_data->ReceiverName);
    ShowLevel();
    CoupleElapsedDayLabel->SetText(TextManager::GetText(TextEnum::Coupled_Day, m_data->CoupleElapsedDay));
    CoupleDayLabel->SetText(DayOf(m_data->CoupleDay));
    m_Introduction->Show(m_data->IntroduceContext, !m_anotherCouple);

    BreakupDaySprite->SetActive(!m_anotherCouple && m_data->BreakupSuggesterUID != 0);
    BreakupDayLabel->SetText(TextManager::GetText(TextEnum::Couple_BreakUpStr, DayOf(m_data->BreakupSuggestDay)));

    CoupleShares shares = CoupleShares::Of(*m_data);
    User1GageSprite->SetSpriteName(shares.senderSprite);
    User2GageSprite->SetSpriteName(shares.receiverSprite);
    User1GageSprite->SetWidth(shares.sender);
    User2GageSprite->SetWidth(shares.receiver);
    CoupleTitleLabel->SetText(shares.title.value_or(""));
}

void CoupleUI::ShowLevel() {
    const std::vector<int>& steps = BinaryDataReader::vecCoupleLevelTable;
    size_t level = std::max(m_data->CoupleLevel, 1u);
    // steps[i] is the love meter at which level i + 1 begins, so the last level has no next step
    // and shows MAX. With steps 0, 100 and 300, level 2 and a meter of 150, 50 of 200 are done and
    // the graph stands at 0.25; level 3 is the last. Level 0 is raised to 1 above, as steps[level
    // - 1] would otherwise lie outside the table.
    if (level >= steps.size()) {
        CouplePointLabel->SetText("MAX");
        return CouplePointGraph->Set(1);
    }
    int done = int(m_data->CoupleLoveMeter) - steps[level - 1], all = steps[level] - steps[level - 1];
    CouplePointLabel->SetText(TextManager::GetText(TextEnum::Fam_FamGrade, level, fmt::format("{}/{}", done, all)));
    CouplePointGraph->Set(float(done) / float(all));
}

void CoupleUI::Select(size_t tab) {
    // The rows follow the order of m_Tabs, and m_Containers is indexed alike, so a further tab
    // needs a row here as well.
    static constexpr std::pair<const char*, const char*> SPRITES[] = {
        {"couple_tab_01couple_on", "couple_tab_01couple_off"},
        {"couple_tab_03guest_on", "couple_tab_03guest"},
        {"couple_tab_02talk_on", "couple_tab_02talk_off"}};
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        bool isShown = i == tab;
        m_Containers[i]->SetAlpha(isShown);
        m_Tabs[i]->SetNormalSprite(isShown ? SPRITES[i].first : SPRITES[i].second);
    }
    m_Mask->SetActive(tab != 0);
}

void CoupleUI::OpenHelpPopup() {
    HelpPopupPanel->SetActive(true);
}

void CoupleUI::CloseHelpPopup() {
    HelpPopupPanel->SetActive(false);
}

// ---- What is written

// What can't be sent stays in its field, and the player is told why.
std::optional<std::string> CoupleUI::TakeNote(InputField& field) {
    std::string text = field.Value();
    field.RemoveFocus();
    // A note of nothing but blanks counts as empty.
    bool isEmpty = Text::Trim(text).empty();
    if (isEmpty || TextManager::CheckFiltering(text)) {
        UIManager::Inst()->Popup_Message(isEmpty ? TextEnum::Shout_Error_NoneMsg
                                                 : TextEnum::String_Error_Unserviceability);
        return std::nullopt;
    }
    // The field is emptied before the server has answered, so the sender has to give the note back
    // on failure.
    field.SetValue("");
    return TextManager::CheckSpecialCharacter(text);
}

void CoupleUI::SendGuestBook() {
    if (PlayerInfo::Inst()->m_isBlockChatting) return UIManager::Inst()->Popup_Message(TextEnum::BlockChatting);
    uint32_t couple = m_data->CoupleUID;
    // The callbacks copy the couple's ID and the note, as they may run after this function has
    // returned.
    if (std::optional<std::string> note = TakeNote(*GuestBookInput))
        Net()
            .WriteGuestBook(couple, *note)
            .OnSuccess(this, [couple] { Net().ReadGuestBook(couple, 0); })
            .OnFailure(this, [this, note] { GiveBack(*GuestBookInput, *note); });
}

void CoupleUI::SendCoupleTalk() {
    uint32_t couple = m_data->CoupleUID;
    std::optional<std::string> note = TakeNote(*CoupleTalkInput);
    if (!note) return;
    Net()
        .WriteLoveTalk(couple, *note)
        .OnSuccess(this, [couple] { Net().ReadLoveTalk(couple, 0); })
        .OnFailure(this, [this, note] { GiveBack(*CoupleTalkInput, *note); });
    // The chat doesn't wait for the write and goes out whatever comes of it.
    Net().SendCoupleChat(*note);
}

void CoupleUI::SendCoupleData() {
    std::string text = IntroduceInput->Value();
    IntroduceInput->RemoveFocus();
    CoupleData changed = m_sent.Or(*m_data);
    // An unchanged text sends nothing. An emptied one isn't refused here as an empty note would
    // be.
    if (m_anotherCouple || text == changed.IntroduceContext) return;
    if (TextManager::CheckFiltering(text)) {
        m_Introduction->Show("", true);
        return UIManager::Inst()->Popup_Message(TextEnum::String_Error_Unserviceability);
    }
    changed.IntroduceContext = TextManager::CheckSpecialCharacter(text);
    Change(changed);
}

void CoupleUI::EquipCoupleItem(COUPLE_TYPE type, uint32_t itemID) {
    // The item is set on a copy, so m_data keeps the old one if the server refuses.
    CoupleData changed = m_sent.Or(*m_data);
    changed.SetCoupleItemID(type, itemID);
    Change(changed);
}

// The page shows it with the record that the server sends when it has agreed.
void CoupleUI::Change(const CoupleData& changed) {
    // The manager may still hold the record that m_data points to; writing through the pointer
    // then updates it there too.
    m_sent.Keep(changed, Net().ChangeCoupleData(changed)).OnSuccess(this, [this, changed] { *m_data = changed; });
}

// ---- Other windows

void CoupleUI::SendLetter() {
    // The letter goes to the partner: a sender writes to the receiver, otherwise the sender is
    // addressed.
    bool isSender = m_data->SenderUID == PlayerInfo::Inst()->m_UID;
    MailManager::Inst()->MailPopupScript->SendMail(isSender ? m_data->ReceiverName : m_data->SenderName);
}

void CoupleUI::DoBreakup() {
    UIManager::Inst()->PopupUI(UITYPE::BREAKUP_POPUP);
}
