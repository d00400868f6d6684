/*
 * Hears of users who come, leave or change their role, and makes each incoming one fit to show
 * before anyone is told. RecvUser unpacks the record, notes a new master, gives a name for rooms
 * where players are anonymous and repairs the look; OnAddUser and the EventHub refresh follow only
 * then. A change of role is passed on and followed by Reload. masterUID outlives the single
 * record, so that a successor can be told from the first master.
 */
#include "requests/rooms/net_component_notify_user_list.h"

#include "avatar/model/avatar_records.h"
#include "avatar/model/player_info.h"
#include "avatar/model/title_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "requests/rooms/net_component_enter_room.h"
#include "room/state/waitingroom_state.h"

static constexpr Exchange ALTER_ROLE{PacketType::CS_REQ_ALTERROOM, PacketType::SC_ANS_ALTERROOM};

NetComponent_NotifyUserList::NetComponent_NotifyUserList() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_USERINFO, this, &NetComponent_NotifyUserList::RecvUser);
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_LEAVEROOM, this, &NetComponent_NotifyUserList::RecvLeave);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_ALTERROOM, this, &NetComponent_NotifyUserList::RecvAlter);
}

void NetComponent_NotifyUserList::Reload() {
    Packet(PacketType::CS_NOTIFY_USERINFO, true).Send();
}

Reply NetComponent_NotifyUserList::AlterRoom(ENTER_TYPE type) {
    // Nothing is sent for an undeclared role, and an earlier request in m_alter is left alone.
    if (!IsDeclared(type)) return {};
    return m_alter = Ask(ALTER_ROLE, uint8_t(type)).Spinner().OnFailure(this, [](int result) {
        // Refusals share the texts of entering a room. A result without a text fails with no
        // popup.
        if (auto text = NetComponent_EnterRoom::RefusalText(result)) UIManager::Inst()->Popup_OK(*text);
    });
}

static void ReadUsersLook(Packet& packet, UserInfo& user) {
    user.Figure() = ItemManager::Item()->GetFigureInfo(packet.ReadAsInt32());
    // The order of this list is the order on the wire, so it can't be rearranged.
    for (int* item : {&user.Hair(), &user.Face(), &user.Tunic(), &user.Pants(), &user.Shoes(), &user.Set()})
        *item = packet.ReadAsInt32();
    // The count is not relied on alone: if it says 5 but 8 bytes are left, two accessories are
    // added and the loop stops.
    for (int count = packet.ReadAsByte(); count > 0 && packet.Left() > 0; --count)
        user.AccesoryID(packet.ReadAsInt32());
}

static void ReadUser(Packet& packet, UserInfo& user) {
    user.m_UID = packet.ReadAsUInt32();
    user.m_nickName = packet.ReadAsString(60);
    user.Gender = GENDER(packet.ReadAsByte());
    user.Level = packet.ReadAsInt32();
    user.m_isMaster = packet.ReadAsBoolean();
    user.m_EnterType = ENTER_TYPE(packet.ReadAsByte());
    user.m_SlotNum = packet.ReadAsInt32();
    user.m_Team = TEAM(packet.ReadAsByte());
    user.m_isReady = packet.ReadAsByte() == 1;
    // Here 1 means still downloading, the reverse of the ready byte above.
    user.m_isDownComplete = packet.ReadAsByte() != 1;
    user.FamUID = packet.ReadAsUInt32();
    user.FamName = packet.ReadAsString(60);
    user.LadderGrade = packet.ReadAsInt32();
    ReadUsersLook(packet, user);
    // Skipped to reach the titles, which begin after it.
    packet.ReadAsByte();
    for (int* title : {&user.TitleID1, &user.TitleID2, &user.TitleID3, &user.SelectedTitle})
        *title = packet.ReadAsInt32();
    user.MeetingGender = packet.ReadAsByte();
    user.IQ = packet.ReadAsInt32();
    user.m_Icon = packet.ReadAsInt32();
    user.m_petLevel = packet.ReadAsInt32();
    user.m_petName = packet.ReadAsString(60);
}

static void GiveAnonymousName(UserInfo& user) {
    auto named = [&](bool isMale) {
        // A title ID of 0, or one that has no record, gives the bare male or female text without a
        // prefix.
        std::shared_ptr<TitleInfo> title =
            user.SelectedTitle ? TitleManager::GetTitleInfo(user.SelectedTitle) : nullptr;
        return (title ? title->m_Back + " " : "") +
               TextManager::GetText(isMale ? TextEnum::Meeting_Male : TextEnum::Meeting_Female);
    };
    const PlayerInfo& player = *PlayerInfo::Inst();
    // The meeting room goes by MeetingGender, 1 for male and 2 for female, and the rotation room
    // by Gender. With any other value no name is set.
    if (player.InMeetingRoom && (user.MeetingGender == 1 || user.MeetingGender == 2))
        user.MeetingNickName = named(user.MeetingGender == 1);
    else if (player.InRotationRoom && (user.Gender == GENDER::MALE || user.Gender == GENDER::FEMALE))
        user.RotationRoomNickName = named(user.Gender == GENDER::MALE);
}

static void ReportUnknownItem(const char* kind, int id) {
    // Both 0 and -1 stand for an empty place, so they are not logged, although RepairLook still
    // fills them.
    bool isNone = id == 0 || id == -1;
    if (!isNone) Log::Error("NetComponent_NotifyUserList.CheckError {} not found! = {}", kind, id);
}

// Replaces what the catalogue lacks and what is made for another body. False for a body that can't be shown at all.
static bool RepairLook(FigureChar& look) {
    using enum PARTS_TYPE;
    static constexpr std::pair<PARTS_TYPE, const char*> parts[] = {
        {PART_FACE, "Face"}, {PART_HAIR, "Hair"}, {PART_PANTS, "Pants"}, {PART_SHOES, "Shoes"}, {PART_TUNIC, "Tunic"}};
    const ItemTable& catalogue = *ItemManager::Item();
    // The body's default look is the source of every replacement part, so without it there is
    // nothing to repair with.
    std::shared_ptr<FigureChar> usual = catalogue.GetDefaultFigureInfo(look.m_Figure);
    if (!usual) return false;
    for (auto [type, kind] : parts) {
        const PartsInfo* part = catalogue.GetPartsItem(look.Part(type));
        if (!part) ReportUnknownItem(kind, look.Part(type));
        // A part made for another body is replaced without a log entry; only an unknown ID is
        // reported.
        if (!part || part->Figure != look.m_Figure) look.SetPart(type, usual->Part(type));
    }
    const SetInfo* set = catalogue.GetSetItem(look.m_Set);
    if (!set) ReportUnknownItem("Set", look.m_Set);
    // A set has no default to fall back on: a wrong one is taken off with -1, and the single parts
    // remain.
    if (look.m_Set <= 0 || !set || set->Figure != look.m_Figure) look.m_Set = -1;
    return true;
}

// A punching room's code and prize go with its master.
void NetComponent_NotifyUserList::NoteMaster(uint32_t uid) {
    // 0 means that no master has been seen yet. From 0 to 7 is no succession, nor is 7 to 7 after
    // a Reload, but 7 to 9 is.
    bool isSuccessor = masterUID != 0 && masterUID != uid;
    masterUID = uid;
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    if (isSuccessor && room && room->m_SelectMode() == GAMEMODE::ROOM_PUNCHING) room->LoadRoomOption();
}

void NetComponent_NotifyUserList::RecvUser(Packet& packet) {
    auto user = std::make_shared<UserInfo>();
    ReadUser(packet, *user);
    // Comes before RepairLook, which can drop the user, so that a master whose body can't be shown
    // is still noted.
    if (user->m_isMaster) NoteMaster(user->m_UID);
    GiveAnonymousName(*user);
    if (!RepairLook(user->m_FigureChar)) return;
    OnAddUser(user);
    EventHub::RefreshFuntion_UserNotify();
}

void NetComponent_NotifyUserList::RecvLeave(Packet& packet) {
    EventHub::RemoveUser(packet.ReadAsUInt32());
    EventHub::RefreshFuntion_UserNotify();
}

void NetComponent_NotifyUserList::RecvAlter(Packet& packet) {
    // Read in a statement of its own, because C++ doesn't fix the order in which a call's
    // arguments are evaluated, and the uid comes first in the packet.
    uint32_t uid = packet.ReadAsUInt32();
    OnAlterRoom(uid, ENTER_TYPE(packet.ReadAsByte()));
    Reload();
}
