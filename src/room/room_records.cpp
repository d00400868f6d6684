/*
 * Lists the fields of the room records for STORED, and works out how many copies of an emote's
 * item the player owns and may own.
 */
#include "room/room_records.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/nrbf.h"

STORED(WR_INFO, void, ID, ABInfo, IsDefault, WatingRoomSpriteName, Icon_ABInfo, ItemID, IsActive, Animation_Idle,
       Animation_Walk)
STORED(VIPWaitingroom, void, ID, waitingroomID, bonusEXP, bonusBeat, bonusCouple, bonusFam)
STORED(EmotionInfo, void, ID, ServerSendSN, EmotionName, EmotionStr, Type, ABInfo, Permanent, Chat_Single,
       Chat_Single_Taget, Chat_Together, ParticleType, GroupName, ObjType, couplePoseId, ProfilePoseId, AccId,
       isShopListShow, UseCoupleShop, isTogether, IsPremiumEmotion, UseAdultWithKid)
STORED(GroupAniInfo, void, ID, groupName, groupType, ABInfo, targetPosName)

int EmotionInfo::Count() const {
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    return inventory ? inventory->GetItemCount(TABLE_TYPE::GENERAL, ServerSendSN) : 0;
}

int EmotionInfo::LimitCount() const {
    Ref<ItemTable> catalogue = ItemManager::Item();
    // An emote of the couple shop has no limit of its own to report unless it has a profile pose,
    // which is looked up by ProfilePoseId instead of ServerSendSN. A 0 can also mean a missing
    // catalogue or item.
    if (!catalogue || (UseCoupleShop && !UseProfileEmotion())) return 0;
    const ItemInfo* item = nullptr;
    if (UseProfileEmotion())
        item = catalogue->GetProfileItemInfo(ProfilePoseId);
    else
        item = catalogue->GetGeneralItem(ServerSendSN);
    return item ? item->TotalLimit : 0;
}
