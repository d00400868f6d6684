/*
 * Draws one row of the column from its user, lock, team and dancer state, and turns the master's
 * taps into commands. The column pushes state in through the setters, while hub events reach every
 * row and are matched to its user by ID. Locking and kicking go out through the column, a change
 * of master straight to PlayerInfo. Since the sprite and the touch box depend on several fields at
 * once, the setters store their value and have ShowBackground work out both afresh.
 */
#include "room/slots/player_slot_side.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "net/request/reply.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "play/row/mode_room.h"
#include "room/slots/player_slot_down_icon.h"
#include "room/slots/slot_ui_side.h"
#include "room/state/waitingroom_state.h"

REFLECT(PlayerSlot_Side, Component,
        FIELDS(m_Base, m_ChageIcon, m_LevelLabel, m_NameLabel, m_Status, m_Network, m_MasterIcon, m_Out, m_Down),
        METHODS(SlotLock, KickUser, MasterChange, MasterTakeover))

static bool IsLocalMaster() {
    return Waitingroom_State::Inst() && Waitingroom_State::Inst()->IsMaster();
}

void PlayerSlot_Side::OnCreate() {
    m_SlotUI = Object().GetInParents<SlotUI_Side>(true);
    m_Status->SetAlpha(0);
    m_Network->SetAlpha(0);
    RefreshMaster();
    EventHub::OnDownloadMusic_Ani.Add(this, &PlayerSlot_Side::OnDownloadMusic_Ani);
    EventHub::OnChangeNickName.Add(this, &PlayerSlot_Side::OnChangeNickName);
    EventHub::OnLevelUp.Add(this, &PlayerSlot_Side::OnLevelUp);
    EventHub::OnRefreshMaster.Add(this, &PlayerSlot_Side::RefreshMaster);
    EventHub::OnChangehMaster.Add(this, &PlayerSlot_Side::MasterChangeMode);
}

// ---- What it shows

void PlayerSlot_Side::SetData(std::shared_ptr<UserInfo> user) {
    m_Info = user;
    // Background tests the dancer state first, and ReflashNPCSlot touches only empty rows, so a
    // mark left here would hide the player's own background.
    m_npc = Npc::NONE;
    bool isQuizServer = Server::Inst()->currentServer() == ServerType::Quiz;
    m_NameLabel->SetText(user->NickName());
    m_LevelLabel->SetText(isQuizServer ? fmt::format("IQ. {}", user->IQ) : fmt::format("Lv. {}", user->Level));
    m_Down->SetUID(user->m_UID);
    m_Network->SetAlpha(1);
    SetReady(user->m_isReady);
    SetTeam(user->m_Team);
    RefreshMaster();
}

void PlayerSlot_Side::SlotEmpty() {
    // Cleared first, because SetTeam and RefreshMaster below redraw from it and must find the row
    // empty.
    m_Info = nullptr;
    m_NameLabel->SetText("");
    m_LevelLabel->SetText("");
    m_Status->SetAlpha(0);
    m_Network->SetAlpha(0);
    // Hide announces whatever ID is stored, so the zero has to be set before it.
    m_Down->SetUID(0);  // the user may be back in another slot by now, still without the song
    m_Down->Hide();
    SetTeam(TEAM::NONE);
    RefreshMaster();
}

void PlayerSlot_Side::SetReady(bool isReady) {
    if (!m_Info) return;
    m_Status->SetAlpha(1);
    // The master's sprite wins whatever isReady says, so a ready message can't replace it.
    m_Status->SetSpriteName(m_Info->m_isMaster ? "wait_slot_status_master"
                            : isReady          ? "wait_slot_status_ready_on"
                                               : "wait_slot_status_ready_off");
}

void PlayerSlot_Side::SetNetStrength(int strength) {
    // The sprites count the other way: strength 3 shows connect01 and strength 1 shows connect03.
    // A value outside 1 to 3 leaves the last sprite in place.
    if (strength >= 1 && strength <= 3) m_Network->SetSpriteName(fmt::format("wait_slot_tag_connect0{}", 4 - strength));
}

void PlayerSlot_Side::SetTeam(TEAM team) {
    m_Team = team;
    ShowBackground();
}

void PlayerSlot_Side::SetTeamMode(bool hasTeams) {
    m_hasTeams = hasTeams;
    ShowBackground();
}

void PlayerSlot_Side::Lock(bool isLocked) {
    m_SlotLocked = isLocked;
    ShowBackground();
}

void PlayerSlot_Side::Npclock(Npc npc) {
    m_npc = npc;
    ShowBackground();
}

const char* PlayerSlot_Side::Background() const {
    // The dancer states come before IsEmpty because such rows have no user either, and would
    // otherwise be drawn as plain empty or locked ones.
    if (IsNPCSlot()) return "wait_slot_base_blue_NPC";
    if (IsNPCSlotEmpty()) return "wait_slot_base_nothing_NPC";
    if (IsEmpty()) return m_SlotLocked ? "wait_slot_locked" : "wait_slot_base_nothing";
    if (m_hasTeams && m_Team == TEAM::TEAM_A) return "wait_slot_base_red";
    if (m_hasTeams && m_Team == TEAM::TEAM_B) return "wait_slot_base_blue";
    if (m_hasTeams && m_Team == TEAM::TEAM_C) return "wait_slot_base_green";
    return "wait_slot_base";
}

void PlayerSlot_Side::ShowBackground() {
    m_Base->SetNormalSprite(Background());
    // A row with a player takes touches from everybody. An empty one takes them only from the
    // master, and not while it is kept for a dancer.
    m_Base->Object().Get<TouchBox>()->SetEnabled(!IsEmpty() || (m_npc == Npc::NONE && IsLocalMaster()));
}

void PlayerSlot_Side::RefreshMaster() {
    // Whether an empty row can be touched depends on who is master, so the background is refreshed
    // along with the icons.
    ShowBackground();
    MasterChangeMode(false);
}

// Open: the master is choosing who is to follow them.
void PlayerSlot_Side::MasterChangeMode(bool isOpen) {
    // Only the master sees these icons, and only on rows with a player. While closed, their own
    // row has the master icon and the others the way out; while open, each has the change icon,
    // which on their own row means cancel.
    bool isCommanded = m_Info && IsLocalMaster();
    bool isOwn = m_Info && m_Info->IsPlayer();
    m_MasterIcon->SetActive(isCommanded && isOwn && !isOpen);
    m_Out->SetActive(isCommanded && !isOwn && !isOpen);
    m_ChageIcon->Object().SetActive(isCommanded && isOpen);
    if (!isCommanded || !isOpen) return;
    m_ChageIcon->SetNormalSprite(isOwn ? "wait_slot_btn_change_cancel" : "wait_slot_btn_change");
    m_ChageIcon->SetPressedSprite(isOwn ? "" : "wait_slot_btn_change_click");
}

bool PlayerSlot_Side::Shows(uint32_t uid) const {
    return m_Info && m_Info->m_UID == uid;
}

void PlayerSlot_Side::OnDownloadMusic_Ani(uint32_t uid, bool isStart) {
    // The start and the end are passed on only for the user shown here.
    if (Shows(uid)) isStart ? m_Down->DownStart() : m_Down->DownEnd();
}

void PlayerSlot_Side::OnChangeNickName(uint32_t uid, const std::string& name) {
    if (!Shows(uid)) return;
    m_Info->SetNickName(name);
    m_NameLabel->SetText(m_Info->NickName());
}

void PlayerSlot_Side::OnLevelUp(uint32_t uid, const std::string& nickname, int level) {
    if (!Shows(uid)) return;
    m_Info->Level = level;
    m_LevelLabel->SetText(fmt::format("Lv. {}", level));
}

// ---- The master's buttons

void PlayerSlot_Side::SlotLock() {
    if (!IsLocalMaster() || !IsEmpty()) return;
    GAMEMODE mode = Waitingroom_State::Inst()->m_SelectMode();
    if (mode == GAMEMODE::ROOM_PUNCHING) return UIManager::Inst()->Popup_Message(TextEnum::Error_CannotUseAtEvent);
    // In modes with dancers only slots 0 to 2 can be locked or opened by hand.
    if (ModeRoom::Of(mode).hasNpcs && m_slotNumber >= SlotUI_Side::NPC_SLOTS) return;
    m_SlotUI->SlotLock(!m_SlotLocked, m_slotNumber).Spinner();
}

Routine PlayerSlot_Side::AskToKick() {
    if (!m_Info) co_return;
    // Copied before the question, to compare with whoever is in the row afterwards. If the row has
    // been emptied, Shows answers false and nothing is sent.
    uint32_t uid = m_Info->m_UID;
    // The command names the slot, and somebody else may have taken that while the question was open.
    std::string question = TextManager::GetText(TextEnum::WaitingRoom_Msg_Kick, m_Info->NickName());
    if (!co_await AskYesOrNo(question) || !Shows(uid)) co_return;
    m_SlotUI->KickUser(m_slotNumber).Holding(Busy::SpinnerAndNoTouch());  // or a second command would follow
}

void PlayerSlot_Side::MasterChange() {
    // Goes out over the hub, so that all rows switch their icons together.
    if (IsLocalMaster()) EventHub::ChangehMaster(true);
}

void PlayerSlot_Side::MasterTakeover() {
    if (!m_Info) return;
    // A tap on the master's own row closes the choice without sending anything.
    if (m_Info->IsPlayer()) return EventHub::ChangehMaster(false);
    if (PlayerInfo::Inst()->IsRequstReady()) PlayerInfo::Inst()->MasterChange(m_slotNumber);
}
