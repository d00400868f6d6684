/*
 * Names the fields of each shop record for STORED, in the order in which the header declares them,
 * and defines the two functions of NPCInfo that aren't inline. A field that is added to a record
 * has to be added to its list here as well.
 */
#include "shop/shop_records.h"

#include "avatar/model/figure_char.h"
#include "data/tables/nrbf.h"
#include "platform/device/chance.h"
#include "social/social_records.h"

STORED(NPCInfo, void, ID, DJ_Name, In, SellIn1, SellIn2, SellIn3, BuyIn, GaCha, Ment_Notbuy, Ment_NoInt, Ment_Touch,
       Costume, BalloonID)
STORED(NpcDjData, void, DJ_uid, name, rank, concentration, npc_coin)
STORED(ShopInfoData, void, slotID, title, npcID, drwaID_1, drwaID_2, drwaID_3, IsShopOpen, priceType, ShopType, UIRes)
STORED(MonthlyShopData, void, Index, type, ItemNo, Gender, Category)
STORED(Paperdraw, void, seq, paperdraw_Title, paperdraw_type, reward_max_count, is_reset_button, reset_point_type,
       reset_point_val, draw_max_count, draw_pay_type, draw_point_type, draw_point_val, draw_point_info,
       draw_point_eventItem, help_text)
STORED(PaperdrawReward, void, seq, paperdraw_seq, reward_count, is_reset, sender, subject, message, man_itemtype,
       man_itemseq, man_itemowner, woman_itemtype, woman_itemseq, woman_itemowner)
STORED(BoxItemInfo, void, ItemType, ItemSeq, ItemCount, Itemtype, Day, Percent)
STORED(BoxItemInfo_Couple, void, maleinfo, femaleinfo)

GENDER NPCInfo::Gender() const {
    // The record has no gender of its own. Without a costume, null is what CharacterGender gets.
    return CharacterGender(Costume.get());
}

std::string NPCInfo::AnyOf(const std::vector<std::string>& lines) {
    // The upper bound has to be exclusive: with three lines, Int(0, 3) may give 0, 1 or 2.
    return lines.empty() ? "..." : lines[size_t(Chance::Cosmetic().Int(0, int(lines.size())))];
}
