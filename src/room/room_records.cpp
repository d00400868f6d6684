#include "room/room_records.h"

#include "data/nrbf.h"

STORED(WR_INFO, void, ID, ABInfo, IsDefault, WatingRoomSpriteName, Icon_ABInfo, ItemID, IsActive, Animation_Idle,
       Animation_Walk)
STORED(VIPWaitingroom, void, ID, waitingroomID, bonusEXP, bonusBeat, bonusCouple, bonusFam)
STORED(EmotionInfo, void, ID, ServerSendSN, EmotionName, EmotionStr, Type, ABInfo, Permanent, Chat_Single,
       Chat_Single_Taget, Chat_Together, ParticleType, GroupName, ObjType, couplePoseId, ProfilePoseId, AccId,
       isShopListShow, UseCoupleShop, isTogether, IsPremiumEmotion, UseAdultWithKid)
STORED(GroupAniInfo, void, ID, groupName, groupType, ABInfo, targetPosName)
