/*
 * Lists by name the members of several small item records that object streams carry.
 * Reader::ReadFields pairs the members of a stream with the fields of a record by exact name,
 * while the Writer puts fields out in the order of the record. Odd spellings such as
 * Composutuon_Seq or matrials are therefore part of the stored form and can't be corrected on one
 * side alone.
 */
#include "data/small_item_records.h"

#include "data/nrbf.h"

// A member that is left out of such a list isn't stored: the reader passes over it in the stream,
// and the field keeps the value that it was created with.
STORED(JewelInfo, void, GradeType, StateType, Min, Max)
STORED(LimitedSaleItemInfo, void, LimitedUID, LimitedType, LimitedCount, TableType, UID)
STORED(SeasonTextColor, void, id, season, active, textcolor, shadowcolor)
STORED(RareInfo, void, Rare1_ID, Rare2_ID, Title)
STORED(RareAniInfo, void, ABInfo, Type, ADD_Bip, PlayTime, Scale, ScaleBIP, RemoveAccType)
STORED(MagicCloset_PerInfo, void, Level, Percent)
STORED(ScaleItemData, void, ItemNO, eGender, Figure, Bip, SPINE, L_thigh, L_calf, L_foot, R_thigh, R_calf, R_foot,
       SPINE1, NECK, HEAD, L_CLAVICLE, L_UPPERARM, L_FOREARM, R_CLAVICLE, R_UPPERARM, R_FOREARM)
STORED(Composition_MatrialData, void, isGroup, id, itemCount, itemType)
STORED(CompositionTable, void, Composutuon_Seq, Delivery_Type, isDrawing, Sender, composition_Type, Subject, message,
       rewardItemType, rewardItem_Seq, rewardItem_owner, ElementTotal, matrials)
STORED(DyeingTable, void, sn, m_Type, GroupId, RareID)
STORED(InveotorySlotTable, void, Price, Parts, Accessory, Set, General, Material, Blueprint, Coupon)
STORED(PetInfo, void, pet0_iItemSN, pet1_iItemSN, pet2_iItemSN, pet3_iItemSN, paperdraw_seq, reward_message1,
       reward_message2, base_minBonusExp, base_minBonusBeat, base_minBonusLove, base_minBonusFam, base_maxBonusExp,
       base_maxBonusBeat, base_maxBonusLove, base_maxBonusFam, levelupBonusExp, levelupBonusBeat, levelupBonusLove,
       levelupBonusFam, reinforceBonusExp, reinforceBonusBeat, reinforceBonusLove, reinforceBonusFam,
       reward1_man_itemtype, reward1_man_itemseq, reward1_woman_itemtype, reward1_woman_itemseq, reward2_man_itemtype,
       reward2_man_itemseq, reward2_woman_itemtype, reward2_woman_itemseq, pet_cardaddpos, pet_fovAdd, pet_pos,
       pet_speed, effect_pos_card, effect_pos_world, effect_evlution_timescale, effect_levelup_timescale, pet_soloemo1,
       pet_duetemo1, char_duetemo1, pet_duetemo2, char_duetemo2, MixAni, Clips, Frame)
STORED(PetLevel, void, Level, pet_exp, man_itemtype, man_itemseq, man_itemowner, woman_itemtype, woman_itemseq,
       woman_itemowner)
