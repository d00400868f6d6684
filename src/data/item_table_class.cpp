/*
 * Names the members of ItemTableClass that object streams carry, in the order they are listed.
 */
#include "data/item_table_class.h"

#include "data/nrbf.h"

STORED(ItemTableClass, void, Expiration, NextDiyTime, TableType, ID, SlotNum, IsUsed, IsChecked, CartSlotID,
       FamItemInfo, IsNoneDeadLine, m_CouponInfo, FusionCount, ExpBonusRate, BeatBonusRate, CouplePointBonus,
       FamPointBonus, LuckyCoinBonusRate, IsWareHouse, ItemUid)
