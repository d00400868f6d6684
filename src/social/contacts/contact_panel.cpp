/*
 * Lets the player choose receivers by typing a name or ticking names under tabs. A tab gathers its
 * names and passes them through SetConnectionUserList to ConnectionsContent; ticks come back
 * through SetSelectedUserInfo, which stores them and writes them into the field. Typing works the
 * other way, as CheckString takes the ticks off. m_preString holds the text the panel wrote
 * itself, which tells it from typed text.
 */
#include "social/contacts/contact_panel.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "net/link/network_manager.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/panel.h"
#include "requests/feedback.h"
#include "room/state/waitingroom_state.h"
#include "social/contacts/connections_wrap.h"
#include "social/fam/fam_manager.h"
#include "social/friends/msn_manager.h"

REFLECT(ContactPanel, Component,
        FIELDS(ConnectionsButton, ConnectionsContainer, ConnectionsContent, SelectedUserLabel, UserNameInput, m_tabs),
        METHODS(OnConnectionsButton, OnFriendTap, OnFamTap, OnLastTap, OnRoomTap, OnRecommendTap, CheckString))

static bool IsInARoom() {
    return Server::Inst()->m_RoomNum >= 1;
}

void ContactPanel::OnCreate() {
    m_preSelectedTap = Settings::GetInt(TAB_KEY);
    ConnectionsContent->CallBack = {this, &ContactPanel::SetSelectedUserInfo};
    ShowOpen(false);
}

bool ContactPanel::TakesSeveral() const {
    return ConnectionsContent->TakesSeveral();
}

// The stored names and the remembered tab stay, but with m_isSelected false Receivers no longer
// uses those names.
void ContactPanel::Reset() {
    ShowOpen(false);
    m_selectedTap = NO_TAB;
    m_isSelected = m_isInviting = false;
}

// Gives a name only if it isn't blank and isn't the player's own in any case of letters; otherwise
// it shows the reason and returns nothing.
std::optional<std::string> ContactPanel::CheckedReceiver() const {
    std::string name = UserNameInput->Value();
    bool isEmpty = Text::Trim(name).empty();
    if (!isEmpty && !Culture::EqualsIgnoreCase(name, PlayerInfo::Inst()->m_Nickname)) return name;
    Feedback::Message(isEmpty ? TextEnum::Friend_ADD_Error_NameEmpty : TextEnum::Mail_Error_ToOwner);
    return std::nullopt;
}

ContactPanel::Names ContactPanel::Receivers() const {
    std::string typed = UserNameInput->Value();
    // Ticked names come first, because with several of them the field may hold a summary and not a
    // name.
    return m_isSelected ? m_receiverList : typed.empty() ? Names() : Names{typed};
}

void ContactPanel::SaveSelectedTap() const {
    // Saves the tab where names were last chosen, not one that was merely looked at. OnCreate
    // reads it back.
    Settings::SetInt(TAB_KEY, m_preSelectedTap);
}

// ---- Opening

void ContactPanel::OnConnectionsButton() {
    if (m_isOpenConnections)
        ShowOpen(false);
    else if (!m_opening.IsRunning())
        m_opening = Open();
}

void ContactPanel::ShowOpen(bool isOpen) {
    // Stops an opening that still waits for the fam, which would otherwise show the list again
    // after it was closed.
    if (!isOpen) m_opening.Stop();
    m_isOpenConnections = isOpen;
    std::string sprite = isOpen ? "mail_popup_btn_friendoff" : "mail_popup_btn_friendon";
    ConnectionsButton->SetNormalSprite(sprite);
    ConnectionsButton->SetPressedSprite(sprite + "_click");
    ConnectionsContainer->SetAlpha(isOpen);
}

// A fam that can't be had leaves its tab empty.
Routine ContactPanel::Open() {
    Ref<FamManager> fams = FamManager::Inst();
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    fams->PlayerFamMemberNameList.clear();
    auto fam = std::make_shared<FamInfo>();
    // The fam is only requested for a member. The list opens after the answer, so the fam tab is
    // filled before it can be shown.
    if (player->m_IsFam && co_await fams->ReadOwnFam(fam)) {
        for (const FamMemberInfo& member : fam->MemberList)
            if (!Culture::EqualsIgnoreCase(member.NickName, player->m_Nickname))
                fams->PlayerFamMemberNameList.push_back(member.NickName);
    }
    ShowOpen(true);
    LayOutTabs();
    ShowFirstTab();
}

void ContactPanel::LayOutTabs() {
    constexpr float TAB_STEP = 75;
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    bool isPunching = room && room->m_SelectMode() == GAMEMODE::ROOM_PUNCHING;
    const std::pair<Tab, bool> row[] = {{RECENT, !m_isInviting},
                                        {ROOM, !m_isInviting && IsInARoom()},
                                        {FRIENDS, true},
                                        {FAM, true},
                                        {RECOMMENDED, m_isInviting && !isPunching}};
    // The first entry is put back at this same place even when hidden, so repeated calls don't
    // shift the row. Outside a room and not inviting, FRIENDS stands 75 and FAM 150 to the right
    // of RECENT; when inviting, FRIENDS takes the first place and FAM stands at 75.
    glm::vec3 place = m_tabs[RECENT - FRIENDS]->Object().LocalPosition();
    for (auto [tab, isOffered] : row) {
        SceneObject& button = m_tabs[tab - FRIENDS]->Object();
        button.SetActive(isOffered);
        button.SetLocalPosition(place);
        if (isOffered) place.x += TAB_STEP;
    }
}

void ContactPanel::ShowFirstTab() {
    if (m_preSelectedTap > RECOMMENDED || (m_preSelectedTap == RECOMMENDED && !TakesSeveral())) return;
    if (m_preSelectedTap == FAM) return OnFamTap();
    // A remembered RECOMMENDED is never opened from here: it becomes friends when inviting and
    // recent contacts otherwise. ROOM likewise gives way to recent contacts once the player has
    // left the room.
    if (m_preSelectedTap == FRIENDS || m_isInviting) return OnFriendTap();
    m_preSelectedTap == ROOM&& IsInARoom() ? OnRoomTap() : OnLastTap();
}

// ---- The tabs

void ContactPanel::OnFriendTap() {
    Names names;
    for (const auto& contact : MSNManager::Inst()->FriendArray()) names.push_back(contact->Name);
    SetConnectionUserList(FRIENDS, names);
}

void ContactPanel::OnFamTap() {
    SetConnectionUserList(FAM, FamManager::Inst()->PlayerFamMemberNameList);
}

void ContactPanel::OnLastTap() {
    SetConnectionUserList(RECENT, PlayerInfo::Inst()->GetLastConnectUserList());
}

void ContactPanel::OnRoomTap() {
    if (!IsInARoom()) return;
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // Without the room's state the names kept in PlayerInfo serve instead.
    if (!room) return SetConnectionUserList(ROOM, PlayerInfo::Inst()->m_userNameListInRoom);
    Names names;
    for (const auto* users : {&room->m_UserDic, &room->m_ObserverDic})
        for (const auto& [uid, user] : *users)
            if (uid != PlayerInfo::Inst()->m_UID) names.push_back(user->NickName());
    SetConnectionUserList(ROOM, names);
}

void ContactPanel::OnRecommendTap() {
    // Kept in a member because the answer comes after this method has returned; the callback ends
    // it.
    m_busy = Busy::Spinner();
    NetworkManager::Inst()->OnReqLobbyUserList({this, [this](const Names& names) {
                                                    m_busy.End();
                                                    SetConnectionUserList(RECOMMENDED, names);
                                                }});
}

void ContactPanel::SetConnectionUserList(Tab tab, const Names& names) {
    // In the order of m_tabs, where index 0 is FRIENDS.
    static constexpr const char* SPRITES[] = {"03friend", "04fam", "01latest", "02room", "05recommend"};
    m_selectedTap = tab;
    for (size_t index = 0; index < m_tabs.size(); ++index)
        m_tabs[index]->SetNormalSprite(
            fmt::format("mail_popup_friend_tab_{}_{}", SPRITES[index], int(index) + FRIENDS == tab ? "on" : "off"));

    // A name that stands in the field counts as ticked.
    std::string typed = UserNameInput->Value();
    bool isListed = std::ranges::find(names, typed) != names.end();
    if (isListed && TakesSeveral()) {
        m_preSelectedTap = tab;
        SetReceiverList({typed});
    }
    // If the typed name isn't listed, ticks return only on the tab where they were made. With two
    // friends ticked, FAM opens with a count of 0, and going back to FRIENDS shows both again.
    Names ticked = isListed ? Names{typed} : m_isSelected && tab == m_preSelectedTap ? m_receiverList : Names();
    // Needed here because SetUserList doesn't call back, so SetSelectedUserInfo won't update the
    // count.
    ShowCount(ticked.size());
    ConnectionsContent->SetUserList(names, ticked);
}

// ---- The field and the ticks

void ContactPanel::ShowCount(size_t count) {
    SelectedUserLabel->SetText(fmt::format("{} / {}", count, ConnectionsContent->Limit()));
}

void ContactPanel::SetSelectedUserInfo(const Names& names) {
    // Marks the tab these ticks belong to, which SetConnectionUserList compares when a tab is
    // opened.
    m_preSelectedTap = m_selectedTap;
    SetReceiverList(names);
    ShowCount(names.size());
}

void ContactPanel::SetReceiverList(Names names) {
    m_receiverList = std::move(names);
    m_isSelected = !m_receiverList.empty();
    std::string first = m_isSelected ? m_receiverList.front() : "";
    // Gives the first name and the number of the others: for Ann, Bob and Cy that is Ann and 2.
    SetReceiverText(IsArray() ? TextManager::GetText(TextEnum::Mail_UserList, first, m_receiverList.size() - 1)
                              : first);
}

void ContactPanel::KeepReceivers(Names names) {
    ShowOpen(false);
    SetReceiverList(std::move(names));
}

void ContactPanel::SetReceiverText(const std::string& text) {
    // Set before the field, so that if the change sets off CheckString, it recognises the panel's
    // own text and keeps the ticks.
    m_preString = text;
    UserNameInput->SetValue(text);
}

void ContactPanel::CheckString() {
    std::string typed = UserNameInput->Value();
    if (typed == m_preString) return;
    if (TakesSeveral()) m_isSelected = false;
    ShowCount(0);
    ConnectionsContent->UnselectAll();
    // A true result means the text can't be used: the player is told and the field is emptied.
    if (!TextManager::CheckCreate(typed)) return;
    Feedback::Message(TextEnum::String_Error_Unserviceability);
    SetReceiverText("");
}
