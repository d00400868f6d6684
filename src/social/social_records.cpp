/*
 * Names the fields of the attendance, quest, DJ and challenge records for storage, and tells a
 * character's gender from its costume.
 */
#include "social/social_records.h"

#include "avatar/model/figure_char.h"
#include "data/tables/nrbf.h"

// Each of these lists repeats the fields of its struct in the order of the header. A field added
// there isn't covered until it is named here too.
STORED(AttendanceInfo, void, ID, DayOfWeek, PriceType, Price, Isttendance, Male_ItemType, Male_ItemSeq, Male_Day,
       Male_ItemCount, Male_ItemStr, Female_ItemType, Female_ItemSeq, Female_Day, Female_ItemCount, Female_ItemStr)
STORED(QuestInfo, void, ID, Slot, MaxSendCount, Title, Desc, IsLimit, IsComplete, Type, LimitTime, CompleteTime, State,
       PopupUI, Male_ItemType, Male_ItemSeq, Male_Owner, Female_ItemType, Female_ItemSeq, Female_Owner, NowCount,
       TempCount, MaxCount, ItemUid)
STORED(DJInfo, void, ID, DJ_Name, IntroArray, ScoreHighArray, ScoreLowArray, FightingArray, Costume, BalloonID)
STORED(ChallengeReward, void, ItemType, ItemID, Count, Day)
STORED(ChallengeReward_Couple, void, maleinfo, femaleinfo)
STORED(Notice_Attendance, void, index, NoticeNum, assetName, path, Figure, Title, item_type, item_sn)
STORED(Reward_Attendance, void, uid, itemId, day, man_itemType, man_itemSeq, man_ItemOwner, woman_itemType,
       woman_itemSeq, woman_ItemOwner)

GENDER CharacterGender(const FigureChar* costume) {
    // The answer is one of two values: a missing costume and whatever isn't female count as male,
    // so a DJ without a costume is male.
    return costume && costume->Gender() == GENDER::FEMALE ? GENDER::FEMALE : GENDER::MALE;
}

GENDER DJInfo::Gender() const {
    return CharacterGender(Costume.get());
}
