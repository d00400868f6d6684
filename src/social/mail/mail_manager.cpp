/*
 * Keeps the player's mails and sends the requests that read, take, delete and send them. Mails
 * come in through ReceiveMail and are filed by shelf and id, once Init has supplied the list and
 * the popup. A mail may be replaced or removed while a request is out, so the replies look it up
 * again before they change its flags or shelf, and then have the list redrawn. Bulk actions go
 * through Run, which sends one request at a time and calls a closing step at the end.
 */
#include "social/mail/mail_manager.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"
#include "requests/refusals.h"
#include "requests/social/net_component_mail_system.h"
#include "shop/catalogue/shop_ui.h"
#include "social/couple/couple_manager.h"
#include "social/couple/couple_popups.h"
#include "social/mail/mail_alert.h"
#include "social/mail/mail_attachments.h"
#include "social/mail/mail_list.h"
#include "social/mail/mail_popup.h"
#include "social/mail/mail_system.h"
#include "social/quests/quest_manager.h"

REFLECT(MailManager, Component)

static constexpr const char *ADDRESSEE_KEY = "Addressee", *NAMES_KEY = "AddresseeNames";

void MailManager::OnCreate() {
    m_Inst = this;
    m_NetMail = MakeRequest<NetComponent_MailSystem>();
}

void MailManager::OnDestroy() {
    m_NetMail.reset();
}

void MailManager::Init(Ref<MailSystem> system, Ref<MailPopup> popup) {
    m_mailSystem = system;
    MailListScript = system->MailListScript;
    MailPopupScript = popup;
    m_inited = true;
    // After a lost link, what was deleted meanwhile isn't told again. It would be refused, and end each "Delete all".
    for (auto& shelf : m_shelves) shelf.clear();
    // Must be set before the request, so that the mails already on the server are filed without an
    // alert.
    m_NowMailListLoading = true;
    m_NetMail->ReqMailList();
    EndLoadingSoon();
}

// Nothing tells where the list ends.
Routine MailManager::EndLoadingSoon() {
    // Five seconds are taken as enough. A new mail that comes within them is filed silently too.
    co_await Seconds(5);
    m_NowMailListLoading = false;
    m_mailSystem->Init();
}

bool MailManager::MailUIActive() const {
    return m_mailSystem && m_mailSystem->Object().IsActive();
}

// ---- What it holds

void MailManager::ReceiveMail(MailRef mail) {
    // These are used below without further checks, so a mail that comes before they exist is
    // dropped.
    if (!m_inited || !MailAlert::Inst() || !QuestManager::Inst() || !CoupleManager::Inst()) return;
    // Held back unfiled until PullMail feeds it through here again.
    if (NowCreating) return m_CreatedItemList.push_back(mail);
    if (mail->MailType == eMailType::Mail_Invite) QuestManager::Inst()->RecvInvite(mail->MailUniqueID, mail->Sender);
    if (MailShelf shelf = ShelfOf(mail->MailType); shelf != MailShelf::None) {
        // A new id starts as an empty entry, so the old value is null for an unknown mail. A known
        // one is replaced by the newer copy and not announced twice.
        bool isKnown = std::exchange(m_shelves[size_t(shelf)][mail->MailUniqueID], mail) != nullptr;
        if (!isKnown && !mail->IsOpened && !m_NowMailListLoading) Announce(*mail);
    }
    MailListScript->RefreshList(false);
}

void MailManager::Announce(const MailItemInfo& mail) {
    MailAlert& alerts = *MailAlert::Inst();
    switch (mail.MailType) {
        case eMailType::Mail_Letter:
            return alerts.AlertLetter(mail.MailUniqueID, mail.Sender);
        case eMailType::Mail_Pester:
            return alerts.AlertPester(mail.MailUniqueID, mail.Sender);
        case eMailType::Mail_Auction:
            return alerts.AlertMarket(mail.MailUniqueID, mail.Sender);
        case eMailType::Mail_NoticeBreakup:
            // A notice also closes the couple page, while a suggestion leaves it open and asks for
            // the couple's data anew.
            CoupleManager::Inst()->InitOwnCoupleData();
            UIManager::Inst()->EndPage(MenuState::COUPLE_UI);
            return alerts.AlertBreakup(mail.MailUniqueID, mail.Sender);
        case eMailType::Mail_SuggestBreakup:
            CoupleManager::Inst()->ReqCoupleData(PlayerInfo::Inst()->m_UID);
            return alerts.AlertBreakup(mail.MailUniqueID, mail.Sender);
        default:
            // Mails without a shelf don't get here, so what remains is Mail_Gift and Mail_Gift2.
            return alerts.AlertGift(mail.MailUniqueID, mail.Sender);
    }
}

void MailManager::PullMail() {
    // The flag must fall first, or ReceiveMail would put the mails straight back. The exchange
    // empties the list before the loop, so nothing is added to the vector being walked.
    NowCreating = false;
    for (const MailRef& mail : std::exchange(m_CreatedItemList, {})) ReceiveMail(mail);
}

// The result is a copy, which callers may sort and filter without touching the shelves. None is no
// shelf to ask for, and callers must rule it out first.
std::vector<MailRef> MailManager::GetList(MailShelf shelf) const {
    std::vector<MailRef> mails;
    for (const auto& [id, mail] : m_shelves.at(size_t(shelf))) mails.push_back(mail);
    return mails;
}

bool MailManager::IsContainNewItem(eMailType type) const {
    return ShelfOf(type) != MailShelf::None && std::ranges::any_of(GetList(ShelfOf(type)), &MailItemInfo::IsNew);
}

int MailManager::Count() const {
    size_t count = 0;
    for (const auto& shelf : m_shelves) count += shelf.size();
    return int(count);
}

// The server may have announced it again meanwhile, or it may be gone.
MailRef MailManager::Filed(const MailItemInfo& mail) const {
    MailShelf shelf = ShelfOf(mail.MailType);
    return shelf == MailShelf::None ? nullptr : m_shelves[size_t(shelf)].get(mail.MailUniqueID);
}

void MailManager::RefreshMailList() {
    // Delete calls this for each mail of a "Delete all". Skipping it there spares a rebuild per
    // mail, and the sequence's end step refreshes once.
    if (!m_RunningSequence) MailListScript->RefreshList(false);
}

// ---- Reading, taking, deleting

void MailManager::OpenMail(MailRef mail) {
    // A mail that was read before opens without a request. Otherwise it opens once the server has
    // agreed.
    if (mail->IsOpened) return Show(mail);
    m_NetMail->ReqReadMail(mail->MailUniqueID).OnSuccess(this, [this, mail] {
        Show(mail);
        // The filed mail may be a newer copy than the one that was tapped, and it is the one whose
        // flag lasts.
        if (MailRef filed = Filed(*mail)) filed->IsOpened = true;
        MailListScript->RefreshItem(*mail);
    });
}

void MailManager::Show(const MailRef& mail) {
    MailAlert::Inst()->CloseAlert(mail->MailUniqueID);
    if (mail->ButtonType != eMailMenuButtons::Slot_Breakup) return MailPopupScript->Open(mail);
    UIManager::Inst()->UIObj(UITYPE::COUPLE_MAIL_POPUP)->Get<CoupleMailPopup>()->Open(mail);
}

Reply MailManager::Take(MailRef mail) {
    return m_NetMail->ReqReciveItem(mail->MailUniqueID).OnSuccess(this, [this, mail](Packet& granted) {
        // The reply is read in order: type, id, period. A difference is merely reported, and the
        // mail still counts as taken, because the server has granted it.
        if (granted.ReadAsByte() != int(mail->ItemType)) Feedback::Message(TextEnum::Shop_Buy_Error_ItemType);
        if (granted.ReadAsInt32() != mail->ItemID) Feedback::Message(TextEnum::Shop_Buy_Error_ItemID);
        if (granted.ReadAsByte() != int(mail->DayType)) Feedback::Message(TextEnum::Shop_Buy_Error_Day);
        if (MailRef filed = Filed(*mail)) filed->IsGot = true;
        MailAlert::Inst()->CloseAlert(mail->MailUniqueID);
    });
}

// The letter stays open until its present has come, and a further tap would be refused.
void MailManager::ReceiveItem(MailRef mail) {
    if (MailRef filed = Filed(*mail); filed && filed->IsGot) return;
    Take(mail).OnSuccess(this, [this, mail] {
        MailListScript->RefreshItem(*mail);
        RefetchTaken(mail);
    });
}

Routine MailManager::RefetchTaken(MailRef mail) {
    const MailAttachment* attachment = &MailAttachment::Of(mail->ItemType);
    if (attachment->refetch != USERINFO_TYPE::NONE) {
        ItemManager::UpdateUserInfo(attachment->refetch, true);
        bool isItem =
            attachment->button == eMailMenuButtons::Slot_Gift && attachment->refetch != USERINFO_TYPE::DISCOUNT_COUPON;
        // The shop is told of the purchase after the inventory has been updated. The wait has a
        // limit, so the letter closes even if the update doesn't end.
        if (isItem) co_await Within(LONGEST_WAIT, [] { return !ItemManager::m_isNowUpdating(); });
        bool isInCatalogue = isItem && mail->ItemType != eItemType::Item_QuestBook;
        if (Ref<ShopUI> catalogue = isInCatalogue ? Scene::FindFirst<ShopUI>() : nullptr)
            catalogue->PurchasedItem(mail->ItemID, CustomFunction::ConvertTableType(mail->ItemType));
    }
    MailPopupScript->CloseMail(mail);
}

// The mail leaves its shelf once the server has agreed, so a refused one stays in the list. The
// reply is returned so that ReserveDelete can block touches during it and Run can wait for it.
Reply MailManager::Delete(MailRef mail) {
    return m_NetMail->ReqDeleteMail(mail->MailUniqueID, true).OnSuccess(this, [this, mail] {
        if (Filed(*mail)) m_shelves[size_t(ShelfOf(mail->MailType))].erase(mail->MailUniqueID);
        MailAlert::Inst()->CloseAlert(mail->MailUniqueID);
        RefreshMailList();
    });
}

Routine MailManager::ReserveDelete(MailRef mail) {
    // A gift that wasn't taken goes with its mail, so the question names the present.
    bool isPresentLost = ShelfOf(mail->MailType) == MailShelf::Gifts && !mail->IsGot;
    if (!co_await AskYesOrNo(isPresentLost ? TextEnum::Mail_DeletePresent : TextEnum::Msg_Delete)) co_return;
    Delete(mail).Holding(Busy::NoTouch());  // not in Delete: whoever deletes all may still close the list, and so stop
    MailPopupScript->CloseMail(mail);
}

void MailManager::DeleteMail(int64_t id) {
    // Leaves the shelves and the list as they are.
    m_NetMail->ReqDeleteMail(id, false);
}

// ---- Sending

static std::string Joined(const std::vector<std::string>& names, char separator) {
    std::string joined;
    // The address tells the first name, which gets no separator before it: "A" and "B" give "A&B",
    // and an empty list gives an empty text.
    for (const std::string& name : names) (&name == names.data() ? joined : joined += separator) += name;
    return joined;
}

// A name may hold a "&" but no line end, so the second setting tells where each one ends.
static void RememberReceivers(const std::vector<std::string>& names) {
    Settings::SetString(ADDRESSEE_KEY, Text::ToBase64(Joined(names, '&')));
    Settings::SetString(NAMES_KEY, Text::ToBase64(Joined(names, '\n')));
    if (PlayerInfo::Inst()) PlayerInfo::Inst()->SetLastConnectUserList(names);
}

std::vector<std::string> MailManager::LastReceivers() {
    std::string joined = Text::FromBase64(Settings::GetString(ADDRESSEE_KEY)).value_or("");
    if (joined.empty()) return {};
    std::vector<std::string> names = Text::Split(Text::FromBase64(Settings::GetString(NAMES_KEY)).value_or(""), '\n');
    // The second setting counts if joining its names gives the first one again. "A&B" and "C" are
    // stored as "A&B&C", and the line ends bring back two names. If the settings don't match, the
    // split at "&" would give three.
    return Joined(names, '&') == joined ? names : Text::Split(joined, '&');
}

void MailManager::SendMail(const std::string& name, const OutgoingMail& mail, Answer answer) {
    // Remembered before the request, so the names are kept even if the sending fails.
    RememberReceivers({name});
    m_NetMail->ReqSendMail(name, mail).Then(this, [this, answer](Outcome& outcome) {
        // A caller with an answer hears of success and failure alike, and closing the popup is
        // then left to it.
        if (answer)
            answer(outcome.IsSuccess);
        else if (outcome && MailPopupScript)
            MailPopupScript->Close();
    });
}

void MailManager::SuccessSendPesterItem(int64_t id) {
    m_NetMail->ReqEndPester(id).OnSuccess(this, [this, id] {
        MailPopupScript->Close();
        MailRef request = m_shelves[size_t(MailShelf::Pesters)].get(id);
        // The pester may have been deleted while the request was out. The popup has closed by then
        // in either case.
        if (!request) return;
        request->IsGot = true;
        SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    });
    // Runs at once, without waiting for the reply above.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
}

// ---- Sequences

Routine MailManager::Run(Sequence sequence) {
    // One sequence runs at a time. A second one is dropped whole, and its end step isn't called.
    if (std::exchange(m_RunningSequence, true)) co_return;
    Busy busy = Busy::Spinner();
    // Closing the list asks for a stop even when nothing runs, and such an old stop would end this
    // sequence after its first request.
    m_isStopped = false;
    size_t done = 0;
    for (size_t index = 0; index < sequence.count; ++index) {
        Outcome outcome = co_await sequence.ask(index);
        done += outcome.IsSuccess;
        // With goesOn a refusal is an answer like another, and just a missing answer ends the
        // loop. If the second of three is refused, a sending still asks the third and done is 2,
        // while a deletion ends there with done at 1.
        if (sequence.goesOn ? !outcome.IsAnswered() : !outcome || m_isStopped) break;
    }
    // Must fall before the end step, whose RefreshMailList would otherwise do nothing.
    m_RunningSequence = false;
    sequence.end(done);
}

void MailManager::SendMail(const Names& names, const OutgoingMail& mail, Callback<void(const Names&)> then) {
    constexpr int NO_SUCH_PLAYER = 11;
    RememberReceivers(names);
    // Starts with the full list and loses a name at each success, so names that weren't reached
    // after a lost link stay in it too. It is shared because the callbacks are copied and must
    // work on the same list.
    auto missed = std::make_shared<Names>(names);
    auto refusals = std::make_shared<Refusals>();
    auto note = [missed, refusals](const std::string& name, const Outcome& outcome) {
        if (outcome) std::erase(*missed, name);
        // Without an answer there is no refusal to report, but the name stays among the missed.
        if (outcome || !outcome.IsAnswered()) return;
        bool isUnknown = outcome.Result == NO_SUCH_PLAYER;
        refusals->Add(name, TextManager::GetText(isUnknown ? TextEnum::User_Error_NotFind : TextEnum::UnKnown_Error));
    };
    auto ask = [this, names, mail, note](size_t index) {
        return m_NetMail->ReqSendMail(names[index], mail).Then(this, [note, name = names[index]](Outcome& outcome) {
            note(name, outcome);
        });
    };
    auto end = [this, missed, refusals, then](size_t) {
        refusals->Tell();
        then(*missed);
        // With someone missed the popup stays open, and the caller has been given the names that
        // remain.
        if (missed->empty()) MailPopupScript->Close();
    };
    Run({.count = names.size(), .goesOn = true, .ask = ask, .end = end});
}

void MailManager::DeleteAll(std::vector<MailRef> mails) {
    Run({.count = mails.size(),
         .ask = [this, mails](size_t index) { return Delete(mails[index]); },
         .end = [this](size_t) { RefreshMailList(); }});
}

void MailManager::ReceiveAll(std::vector<MailRef> mails) {
    auto end = [this, mails](size_t done) {
        std::vector<USERINFO_TYPE> kinds;
        // This sequence ends at its first failure, so the first done mails are exactly those
        // taken: with 2 of 5, the first two. With goesOn that would no longer hold.
        for (const MailRef& mail : std::span(mails).first(done)) {
            USERINFO_TYPE kind = MailAttachment::Of(mail->ItemType).refetch;
            bool isWanted = kind != USERINFO_TYPE::NONE && kind != USERINFO_TYPE::QUEST_INVEN;
            // Three mails that refresh the same kind lead to one fetch.
            if (isWanted && std::ranges::find(kinds, kind) == kinds.end()) kinds.push_back(kind);
        }
        RefreshMailList();
        RefetchAll(kinds);
    };
    Run({.count = mails.size(), .ask = [this, mails](size_t index) { return Take(mails[index]); }, .end = end});
}

// The kinds are passed by value, since the caller's vector is gone once this routine first waits.
// They are fetched in turn, and a failure skips the rest.
Routine MailManager::RefetchAll(std::vector<USERINFO_TYPE> kinds) {
    Busy busy = Busy::Spinner();
    for (USERINFO_TYPE kind : kinds)
        if (!co_await ItemManager::Fetch(kind)) co_return;
}
