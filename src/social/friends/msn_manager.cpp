/*
 * Keeps the player's friends, requests and blocked players by UID and answers questions about
 * them. What the player does is checked here and sent through NetComponent_MSN; the lists change
 * in the Net_ methods and in RemoveConnection, ClearConnection and ChangeNickName, and several of
 * these raise UpdateMSN, on which the lists on screen refresh. Logins are also remembered apart
 * from the lists, for lists that come later. m_CheckedRequest holds the senders whose requests
 * were seen; it is stored in a file and decides whether a request turns the notice on.
 */
#include "social/friends/msn_manager.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "requests/feedback.h"
#include "requests/social/net_component_msn.h"

REFLECT(MSNManager, Component)

static std::vector<MSNManager::Contact> ContactsOf(const MSNManager::Contacts& contacts) {
    // Copies the pointers, not the records, so a change to a contact is seen through the list too.
    std::vector<MSNManager::Contact> list;
    for (const auto& [uid, contact] : contacts) list.push_back(contact);
    return list;
}

static MSNManager::Contact ContactNamed(const MSNManager::Contacts& contacts, const std::string& name) {
    for (const auto& [uid, contact] : contacts)
        if (Culture::EqualsIgnoreCase(contact->Name, name)) return contact;
    return nullptr;
}

// Sorts by filling the container again, which relies on Contacts keeping the order of insertion.
// With onlineFirst, an online "b" comes before an offline "a"; within each group the name decides.
static void SortContacts(MSNManager::Contacts& contacts, bool onlineFirst = false) {
    std::vector<MSNManager::Contact> list = ContactsOf(contacts);
    std::ranges::stable_sort(list, [onlineFirst](const auto& a, const auto& b) {
        if (onlineFirst && a->IsLogin != b->IsLogin) return a->IsLogin;
        return Culture::Compare(a->Name, b->Name) < 0;
    });
    contacts.clear();
    for (const auto& contact : list) contacts.emplace(contact->UID, contact);
}

static void ShowRequestMark(bool isOn) {
    // Set before the event, because MessangerUI reads the flag when it hears RefreshNew.
    UIManager::Inst()->MsnNotifyOn = isOn;
    EventHub::RefreshNew();
}

// Whoever changes a relation goes on without the file: then an old request only counts as new after the next start.
static void StoreChecked(const std::vector<uint32_t>& senders) {
    try {
        XmlIO::WriteReqList(senders);
    } catch (const SheetError&) {
        // The log has it already.
    }
}

// A second tap would ask once more for what is done already, and be refused.
static Reply Once(const Reply& reply) {
    return reply.Holding(Busy::SpinnerAndNoTouch());
}

static void TellVerdict(Reply reply, MSNManager* manager, MSNManager::Answer answer) {
    Once(reply).Then(manager, [answer](Outcome& outcome) {
        answer(outcome.IsSuccess);
        EventHub::SuccessSquence_Popup(outcome.IsSuccess);
    });
}

void MSNManager::OnCreate() {
    m_Inst = this;
    m_NetMSN = MakeRequest<NetComponent_MSN>();
    m_CheckedRequest = XmlIO::ReadReqList();
    EventHub::OnMSNEditMode.Add(this, &MSNManager::MSNEditMode);
    EventHub::OnChangeNickName.Add(this, &MSNManager::ChangeNickName);
    EventHub::OnGotoLobby_Func.Add(this, &MSNManager::ForgetLogins);
}

void MSNManager::OnDestroy() {
    m_NetMSN.reset();
}

// ---- Questions

std::vector<MSNManager::Contact> MSNManager::FriendArray() const {
    return ContactsOf(m_FriendDic);
}

std::vector<MSNManager::Contact> MSNManager::RequestArray() const {
    return ContactsOf(m_RequestDic);
}

std::vector<MSNManager::Contact> MSNManager::BlockArray() const {
    return ContactsOf(m_BlockDic);
}

bool MSNManager::CheckIsFriend(const std::string& name) const {
    return ContactNamed(m_FriendDic, name) != nullptr;
}

bool MSNManager::CheckIsLogin(const std::string& name) const {
    Contact contact = ContactNamed(m_FriendDic, name);
    // Somebody who isn't a friend counts as online; only a friend known to be offline gives false.
    return !contact || contact->IsLogin;
}

bool MSNManager::CheckListBlock(const std::string& name) const {
    return ContactNamed(m_BlockDic, name) != nullptr;
}

// ---- What the player does

// A list that doesn't come stays empty: the lobby waits for these.
void MSNManager::Init() {
    m_NetMSN->ReqUserList().OnFailure(this, [this] { UpdateFriend = true; });
    ReloadBlcok();
}

void MSNManager::ReloadBlcok() {
    m_NetMSN->ReqBlockList().OnFailure(this, [this] { UpdateBlock = true; });
}

// Returns whether the request was sent, not whether it succeeded. A name refused here gives false
// with a message, and answer isn't called; otherwise the verdict on the request reaches answer.
bool MSNManager::AddFriend(const std::string& typedName, Answer answer) {
    // Trimmed first, so a name of spaces alone counts as empty and " bob " is compared as "bob".
    std::string name(Text::Trim(typedName));
    auto refuse = [](TextEnum text) { return Feedback::Message(text), false; };
    if (name.empty()) return refuse(TextEnum::Friend_ADD_Error_NameEmpty);
    if (CheckListBlock(name)) return refuse(TextEnum::Friend_ADD_Error_BlockUser);
    if (CheckIsFriend(name)) return refuse(TextEnum::Friend_ADD_Error_FriendUser);
    TellVerdict(m_NetMSN->AddFriend(name), this, answer);
    return true;
}

void MSNManager::AddBlock(const std::string& typedName, Answer answer) {
    std::string name(Text::Trim(typedName));
    if (name.empty()) return Feedback::Message(TextEnum::Friend_ADD_Error_NameEmpty);
    if (CheckListBlock(name)) return Feedback::Message(TextEnum::Block_ADD_Error_BlockUser);
    // A friend or requester is removed there first, so that blocking also ends the other relation.
    for (const Contacts* contacts : {&m_FriendDic, &m_RequestDic})
        if (Contact contact = ContactNamed(*contacts, name)) RemoveFriend(contact->UID);
    TellVerdict(m_NetMSN->AddBlock(name), this, answer);
}

void MSNManager::Accept(uint32_t uid) {
    Once(m_NetMSN->AcceptFriend(uid));
}

void MSNManager::RemoveFriend(uint32_t uid) {
    // Only asks; the entry goes when Net_RemoveFriend or Net_RemoveRequest is called. It serves
    // for refusing a request as well.
    Once(m_NetMSN->RemoveFriend(uid));
    // Forgotten at once, so that another request from the same player counts as new.
    ForgetChecked(uid);
}

void MSNManager::RemoveBlock(uint32_t uid) {
    Once(m_NetMSN->RemoveBlock(uid));
}

void MSNManager::SeeRequests() {
    // Built anew from the present requests, so senders who are gone drop out: checked 5 and 9 with
    // requests of 9 and 12 become 9 and 12.
    m_CheckedRequest.clear();
    for (const Contact& request : RequestArray()) m_CheckedRequest.push_back(request->UID);
    StoreChecked(m_CheckedRequest);
    ShowRequestMark(false);
}

void MSNManager::RemoveConnection(uint32_t uid) {
    for (Contacts* contacts : {&m_FriendDic, &m_RequestDic, &m_BlockDic}) contacts->erase(uid);
    ForgetChecked(uid);
}

void MSNManager::ClearConnection() {
    for (Contacts* contacts : {&m_FriendDic, &m_RequestDic, &m_BlockDic}) contacts->clear();
    m_CheckedRequest.clear();
    StoreChecked(m_CheckedRequest);
    ShowRequestMark(false);
}

bool MSNManager::IsChecked(uint32_t uid) const {
    return std::ranges::find(m_CheckedRequest, uid) != m_CheckedRequest.end();
}

void MSNManager::ForgetChecked(uint32_t uid) {
    if (std::erase(m_CheckedRequest, uid)) StoreChecked(m_CheckedRequest);
}

// ---- What the server tells

void MSNManager::Order() {
    SortContacts(m_FriendDic, true);
}

void MSNManager::ApplyLogins(Contacts& contacts) const {
    // A login heard earlier replaces the state that came with the list; uids not in it are passed
    // over.
    for (auto [uid, isLogin] : m_LoginData)
        if (Contact contact = contacts.get(uid)) contact->IsLogin = isLogin;
}

void MSNManager::Net_SetFriendList(Contacts friends) {
    ApplyLogins(friends);
    m_FriendDic = std::move(friends);
    Order();
}

void MSNManager::Net_SetRequestList(Contacts requests) {
    ApplyLogins(requests);
    m_RequestDic = std::move(requests);
    SortContacts(m_RequestDic);
    // Turns the mark on if even one sender is unchecked, and never off: with 5 checked, requests
    // of 5 and 8 show it, an empty list doesn't.
    if (!std::ranges::all_of(RequestArray(), [this](const Contact& request) { return IsChecked(request->UID); }))
        ShowRequestMark(true);
}

void MSNManager::Net_SetBlockList(Contacts blocks) {
    m_BlockDic = std::move(blocks);
    SortContacts(m_BlockDic);
}

void MSNManager::Net_AddFriend(Contact info) {
    // A friend already listed keeps their record, and no second message appears.
    if (!m_FriendDic.emplace(info->UID, info).second) return;
    Order();
    Feedback::Message(TextManager::GetText(TextEnum::Popup_MSN_AddFriend, info->Name));
}

void MSNManager::Net_AddRequest(Contact info) {
    if (!m_RequestDic.emplace(info->UID, info).second) return;
    SortContacts(m_RequestDic);
    // A player with an open request isn't kept among the friends.
    m_FriendDic.erase(info->UID);
    if (!IsChecked(info->UID)) ShowRequestMark(true);
    EventHub::UpdateMSN();
}

void MSNManager::Net_AddBlock(Contact info) {
    if (m_BlockDic.emplace(info->UID, info).second) SortContacts(m_BlockDic);
}

void MSNManager::Net_RemoveFriend(uint32_t uid) {
    if (m_FriendDic.erase(uid)) EventHub::UpdateMSN();
}

void MSNManager::Net_RemoveRequest(uint32_t uid) {
    // When the list becomes empty, SeeRequests also takes the mark away; ForgetChecked leaves it
    // as it is.
    if (!m_RequestDic.erase(uid)) return;
    // With the last one go those that were taken back while the player was away.
    m_RequestDic.empty() ? SeeRequests() : ForgetChecked(uid);
    EventHub::UpdateMSN();
}

void MSNManager::Net_RemoveBlock(uint32_t uid) {
    if (m_BlockDic.erase(uid)) EventHub::UpdateMSN();
}

void MSNManager::Net_Login(uint32_t uid, bool isLogin) {
    // Kept for strangers too, so ApplyLogins can use it when a list with them comes.
    m_LoginData[uid] = isLogin;
    Contact contact = m_FriendDic.get(uid);
    if (!contact) return;
    contact->IsLogin = isLogin;
    EventHub::LoginFriend(contact->Name, isLogin);
    Order();
    EventHub::UpdateMSN();
}

void MSNManager::ChangeNickName(uint32_t uid, const std::string& newName) {
    // Ends at the first list that has the uid, and raises UpdateMSN once. An unknown uid changes
    // nothing.
    for (const Contacts* contacts : {&m_FriendDic, &m_RequestDic, &m_BlockDic}) {
        Contact contact = contacts->get(uid);
        if (!contact) continue;
        contact->Name = newName;
        return EventHub::UpdateMSN();
    }
}
