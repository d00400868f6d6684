#pragma once
#include "assets/address_records.h"
#include "core/screens/particle_type.h"
#include "platform/scene/enums.h"

// A place where players wait. One that belongs to a premium item is the room of whoever uses the item.
struct WR_INFO {
    int ID = 0;
    std::shared_ptr<::ABInfo> ABInfo;
    bool IsDefault = false;
    std::string WatingRoomSpriteName;
    std::shared_ptr<::ABInfo> Icon_ABInfo;
    uint32_t ItemID = 0;
    bool IsActive = false;
    std::string Animation_Idle;
    std::string Animation_Walk;

    bool IsPremium() const { return IsActive && !IsDefault && ItemID != 0; }  // an item brings it
};

// The bonus rates of a VIP room.
struct VIPWaitingroom {
    int ID = 0;
    int waitingroomID = 0;
    int bonusEXP = 0;
    int bonusBeat = 0;
    int bonusCouple = 0;
    int bonusFam = 0;
};

// The tabs of the emote picker use the same values.
#define EMOTION_TYPE_LIST(X) \
    X(NONE, 0)               \
    X(GENERAL, 1) X(SPECIAL, 2) X(TOGETHER, 3) X(FUNCTION, 4) X(SHOP, 5) X(GROUP, 6) X(USE, 7) X(BOOKMARK, 8) X(PET, 9)
ENUM(EMOTION_TYPE, EMOTION_TYPE_LIST)

struct EmotionInfo {
    int ID = 0;
    int ServerSendSN = 0;  // the general item that grants the emote; 0 for none
    std::string EmotionName;
    std::string EmotionStr;
    EMOTION_TYPE Type{};
    std::shared_ptr<::ABInfo> ABInfo;
    bool Permanent = false;
    std::string Chat_Single;
    std::string Chat_Single_Taget;
    std::string Chat_Together;
    PARTICLE_TYPE ParticleType{};
    std::string GroupName;
    int ObjType = -1;
    int couplePoseId = -1;
    int ProfilePoseId = -1;
    std::string AccId;
    bool isShopListShow = true;
    bool UseCoupleShop = false;
    bool isTogether = false;
    bool IsPremiumEmotion = false;
    bool UseAdultWithKid = false;

    bool isCouplePose() const { return couplePoseId != -1; }
    bool UseProfileEmotion() const { return ProfilePoseId != -1; }
    int Count() const;       // copies that the player owns of the item that grants it
    int LimitCount() const;  // and may own at most
};

// The board on which the members of a group emote line up.
struct GroupAniInfo {
    int ID = 0;
    std::string groupName;
    std::string groupType;  // "AD" for adults, "Kid" for kids
    std::shared_ptr<::ABInfo> ABInfo;
    std::vector<std::string> targetPosName;
};
