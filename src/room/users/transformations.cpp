/*
 * Dresses users in an event look and keeps it on them when the server's records arrive anew.
 * PolymorphData holds the event by user, and OriginalUserInfoData a copy of the user from before
 * the first event. PolymorphPlayer fills both and DropTransformation empties both, so the two must
 * change together. KeepTransformation compares each new record with the copy to decide whether the
 * look stays.
 */
#include "app/app_records.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "data/tables/binary_data_reader.h"
#include "net/link/network_manager.h"
#include "room/users/char_waiting_room.h"
#include "room/users/user_info_room.h"

OrderedMap<uint32_t, std::shared_ptr<PolymorphData>> UserInfo_Room::PolymorphData;
OrderedMap<uint32_t, UserInfo_Room::User> UserInfo_Room::OriginalUserInfoData;

static auto ClothesOf(const FigureChar& look) {
    // These are references into the look, compared by value. The figure isn't among them, so
    // whoever cares about it must compare it separately.
    return std::tie(look.m_Hair, look.m_Face, look.m_Tunic, look.m_Pants, look.m_Shoes, look.m_Set, look.m_AccList);
}

// What the event look leaves at 0 stays as it is.
static void LayOver(FigureChar& look, const PolymorphData& event) {
    // The figure is replaced without a test for 0, unlike the clothes below: hair 5 and face 3
    // under an event with hair 0 and face 12 become hair 5 and face 12.
    look.m_Figure = event.figure;
    for (auto [worn, brought] : {std::pair(&look.m_Hair, event.hair), std::pair(&look.m_Face, event.face),
                                 std::pair(&look.m_Tunic, event.tunic), std::pair(&look.m_Pants, event.pants),
                                 std::pair(&look.m_Shoes, event.shoes), std::pair(&look.m_Set, event.set)})
        if (brought != 0) *worn = brought;
    for (int accessory : event.acc)
        if (accessory != 0 && !std::ranges::count(look.m_AccList, accessory)) look.AddAcc(accessory);
}

void UserInfo_Room::PolymorphPlayer(uint32_t userUID, uint32_t eventUID) {
    User user = GetUserInfo(userUID);
    if (!user) return;
    auto looks = BinaryDataReader::dicEventEquipData.find(user->Figure());
    auto event = looks == BinaryDataReader::dicEventEquipData.end() ? nullptr : looks->second.get(eventUID);
    if (!event || PolymorphData.get(userUID) == event) return;

    PolymorphData[userUID] = event;
    if (user->IsPlayer()) PlayerInfo::Inst()->Polymorph = true;
    // Must happen before LayOver, which writes into this very record.
    OriginalUserInfoData.emplace(userUID, std::make_shared<UserInfo>(*user));  // a second event keeps the first copy
    FigureChar before = user->m_FigureChar;
    LayOver(user->m_FigureChar, *event);
    // If the event brought no different clothes, the avatar isn't rebuilt and the particles stay
    // as they were.
    if (ClothesOf(before) == ClothesOf(user->m_FigureChar)) return;
    user->SetParticleType(event->particleID);
    GetWaitingRoom(userUID)->Change(user);
}

// The server knows only the user's own clothes. Whoever has changed those has left the event look behind.
void UserInfo_Room::KeepTransformation(UserInfo& info) {
    auto event = PolymorphData.get(info.m_UID);
    if (!event) return;
    User original = OriginalUserInfoData.get(info.m_UID);
    if (original && original->Figure() == info.Figure() &&
        ClothesOf(original->m_FigureChar) == ClothesOf(info.m_FigureChar))
        LayOver(info.m_FigureChar, *event);
    else
        DropTransformation(info.m_UID);
}

void UserInfo_Room::DropTransformation(uint32_t uid) {
    // Without an event there is nothing to undo, so callers needn't ask first.
    if (!PolymorphData.erase(uid)) return;
    OriginalUserInfoData.erase(uid);
    if (uid == PlayerInfo::Inst()->m_UID) PlayerInfo::Inst()->Polymorph = false;
}

// For a newcomer, who hasn't seen it happen.
void UserInfo_Room::RefreshPolymorph() {
    auto event = PolymorphData.get(PlayerInfo::Inst()->m_UID);
    if (event && PlayerInfo::Inst()->Polymorph) NetworkManager::Inst()->ReqPolymorph(event->uid);
}
