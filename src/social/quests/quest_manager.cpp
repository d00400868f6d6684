/*
 * Keeps the player's quest progress in the quest table's shared records and passes requests on to
 * the network component beside it. Entries and events from the server overwrite or raise the
 * counts there, so whoever holds a record sees the change. Invitation mails are collected until
 * LoadComplete says that the entries are in, then sent as one number, and deleted once the network
 * component has finished its check.
 */
#include "social/quests/quest_manager.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "requests/net_scenario_quest.h"
#include "requests/user_info_types.h"
#include "social/mail/mail_manager.h"
#include "social/social_records.h"

REFLECT(QuestManager, Component, METHODS(TimeCheck))

void QuestManager::OnCreate() {
    m_Inst = this;
    m_Net = Object().Add<NetScenario_Quest>();
    EventHub::OnCompleteQuestSuccess.Add(this, &QuestManager::CompleteQuestSuccess);
    EventHub::OnAddQuestCount.Add(this, &QuestManager::AddQuestCount);
    EventHub::OnGotoLobby_Func.Add(this, &QuestManager::ForgetUnconfirmed);
}

void QuestManager::Init() {
    constexpr float QUIET_SECONDS = 5;
    // Called by name, so the text has to match the method listed in REFLECT. Until then
    // TellsOfInvitations is false and invitations are handled without a message.
    CallLater("TimeCheck", QUIET_SECONDS);
}

// ---- The quests

QuestManager::Quest QuestManager::GetQuest(int id) const {
    return BinaryDataReader::dicQuestInfo.get(id);
}

bool QuestManager::IsOpen(int id) const {
    Quest quest = GetQuest(id);
    return quest && !quest->IsComplete;
}

// Goes by the popup's name in the table, while TellsOfInvitations goes by the numbers in QuestID.
// A new invitation quest has to satisfy both.
bool QuestManager::IsInvitation(const QuestInfo& quest) {
    return quest.PopupUI == "POPUP_INVITE";
}

QuestManager::Quest QuestManager::Known(int id) const {
    Quest quest = GetQuest(id);
    if (!quest) DEBUG::Log(fmt::format("The quest table has no {}", id));
    return quest;
}

QuestManager::Quests QuestManager::List(bool isTutorial) const {
    Quests quests;
    for (const auto& [id, quest] : BinaryDataReader::dicQuestInfo)
        if ((quest->Type == QUEST_TYPE::TUTORIAL) == isTutorial) quests.push_back(quest);
    return quests;
}

// ---- The server's entries

Awaitable<bool> QuestManager::UpdateQuest() {
    return ItemManager::Fetch(USERINFO_TYPE::QUEST_INVEN);
}

// Copies the progress alone. Type, rewards and the other fields stay as the table has them, and an
// entry for an unknown quest is logged and dropped.
void QuestManager::UpdateQuest(const QuestInfo& entry) {
    Quest quest = Known(entry.ID);
    if (!quest) return;
    quest->NowCount = entry.NowCount;
    quest->IsComplete = entry.IsComplete;
    quest->Slot = entry.Slot;
    quest->IsLimit = entry.IsLimit;
    quest->LimitTime = entry.LimitTime;
    quest->CompleteTime = entry.CompleteTime;
}

// Mails that came since LoadStart have only been counted, and go out now.
void QuestManager::LoadComplete() {
    m_isComplete = true;
    if (InviteCount != 0) SendRecvInvite();
}

// Finds the lowest slot from 0 up that neither a quest nor a reservation holds: with -1, 0, 1 and
// 3 taken it gives 2. The reservation keeps a second call from giving the same slot before the
// first is used, and lasts until DeleteTempSlot.
int QuestManager::AllocationSlotNum() {
    std::set<int> taken(m_TempSlotList.begin(), m_TempSlotList.end());
    for (const auto& [id, quest] : BinaryDataReader::dicQuestInfo) taken.insert(quest->Slot);
    int slot = 0;
    while (taken.contains(slot)) ++slot;
    return m_TempSlotList.emplace_back(slot);
}

// ---- Progress

void QuestManager::SendTutorialCount(int id) {
    m_Net->SendTutorialCount(id);
}

bool QuestManager::IsTutorialCountSendComplete() const {
    return m_Net->IsTutorialCountSendComplete();
}

// The count is added to the present one, unlike that of a server entry, which replaces it.
void QuestManager::AddQuestCount(int id, int slot, int count) {
    Quest quest = Known(id);
    if (!quest) return;
    quest->Slot = slot;
    quest->NowCount += count;
    EventHub::UpdateEventWindow();
}

// Only sends the request. The record is marked complete when CompleteQuestSuccess hears of it.
void QuestManager::CompleteQuest(int id, int slot) {
    DEBUG::Log(fmt::format("Completing quest {} in slot {}", id, slot));
    m_Net->CompleteQuest(id, slot);
}

void QuestManager::CompleteQuestSuccess(int id, int) {
    Quest quest = Known(id);
    if (!quest) return;
    quest->IsComplete = true;
    EventHub::UpdateEventWindow();
}

// What was on its way when the link broke is never confirmed, and would take the next friend's place.
void QuestManager::ForgetUnconfirmed() {
    for (const auto& [id, quest] : BinaryDataReader::dicQuestInfo) quest->TempCount = 0;
}

// ---- Invitations

void QuestManager::RecvInvite(int64_t mailUniqueID, const std::string& sender) {
    // The ids are kept after the mail is deleted, so a mail that is delivered again is not counted
    // twice.
    if (!m_seenInvitations.insert(mailUniqueID).second) return;
    ++InviteCount;
    m_InviteMail.push_back({mailUniqueID, sender});
    if (m_isComplete) SendRecvInvite();  // else it isn't known yet which quests have room
}

void QuestManager::SendRecvInvite() {
    // Must be set before the request, since CheckInviteComplete waits for it to become false and
    // would otherwise go on at once.
    m_Net->m_isCheck = true;
    m_Net->RecvInvite(std::exchange(InviteCount, 0));
    CheckInviteComplete();
}

Routine QuestManager::CheckInviteComplete() {
    while (m_Net->m_isCheck) co_await NextFixedStep();
    // The list is emptied before the loop. Each mail is deleted even if the player is not told of
    // it.
    for (const InviteMail& mail : std::exchange(m_InviteMail, {})) {
        MailManager::Inst()->DeleteMail(mail.id);
        if (TellsOfInvitations()) UIManager::Inst()->Popup_Message(TextEnum::Invite_NoticeMessage, {mail.sender});
    }
}

bool QuestManager::TellsOfInvitations() const {
    // The invitation quests fill up in order, so when the last of them is full there is no room
    // left and nothing to announce.
    Quest last = GetQuest(*std::rbegin(QuestID::INVITATIONS));
    return m_TimeCheck && SceneManager::Inst() && !SceneManager::IsIngame() && last && !last->FullCharge();
}

Routine QuestManager::InviteSuccess() {
    // The slots must be fresh, because the request names them. A quest in slot -1 is passed over.
    if (!co_await UpdateQuest()) co_return;
    for (const auto& [id, quest] : BinaryDataReader::dicQuestInfo)
        if (IsInvitation(*quest) && quest->Slot != -1) m_Net->InviteSuccess(id, quest->Slot);
}
