/*
 * Works out the answers about a user that depend on the local player's state or on the accessories
 * worn, and copies a look's body fields.
 */
#include "avatar/model/user_info.h"

#include "avatar/model/player_info.h"
#include "data/catalogue/item_records.h"

std::string UserInfo::NickName() const {
    // The meeting name wins if both room flags are set. Without a PlayerInfo the user's own
    // nickname is given.
    if (Ref<PlayerInfo> player = PlayerInfo::Inst()) {
        if (player->InMeetingRoom) return MeetingNickName;
        if (player->InRotationRoom) return RotationRoomNickName;
    }
    return m_nickName;
}

bool UserInfo::IsPlayer() const {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    return player && player->m_UID == m_UID;
}

int UserInfo::m_DualRideID() const {
    AccessoryInfo* ride = m_FigureChar.m_Acc.get(ACCESSORY_TYPE::DUALRIDING);
    return ride ? ride->ID : -1;
}

void UserInfo::SetBody(const FigureChar& look) {
    Figure() = look.m_Figure;
    Face() = look.m_Face;
    Hair() = look.m_Hair;
    Tunic() = look.m_Tunic;
    Pants() = look.m_Pants;
    Shoes() = look.m_Shoes;
    Set() = look.m_Set;
}
