/*
 * Lists, for each avatar record, the fields that belong to its stored form. The structs themselves
 * are plain data in the headers, so a new member that is to be stored needs its name here as well
 * as there.
 */
#include "avatar/model/avatar_records.h"

#include "avatar/model/figure_char.h"
#include "data/tables/nrbf.h"

// Only data is listed: IsGoodTitle works its answer out from m_Style each time.
STORED(TitleInfo, void, id, m_Style, m_Front, m_Back)
STORED(BalloonInfo, void, ID, Size10, Size10BalloonPosx, Size10BalloonPosy, Size10BalloonPosz, Size10FontPosx,
       Size10FontPosy, Size10FontPosz, Size10ABInfo, Size10List, Size20, Size20BalloonPosx, Size20BalloonPosy,
       Size20BalloonPosz, Size20FontPosx, Size20FontPosy, Size20FontPosz, Size20ABInfo, Size20List, Size40,
       Size40BalloonPosx, Size40BalloonPosy, Size40BalloonPosz, Size40FontPosx, Size40FontPosy, Size40FontPosz,
       Size40ABInfo, Size40List, FontColora, FontColorr, FontColorg, FontColorb, Acc_ID)
STORED(BalloonAni, void, fileName, frame)
STORED(CollectionData, void, m_UID, m_Count, m_FemaleItemID, m_FemaleItemType, m_MaleItemID, m_MaleItemType,
       m_BonusType, m_BonusValue, m_CollectionName, m_bonusexp, m_bonusbeat, m_bonusLove, m_bonusFam, m_Season)
STORED(SpecialChar, void, Level, SpeechBalloonID, Figure, Hair, Pants, Shoes, Tunic, Face, Set, NickName, AccesoryID)
// The worn accessories are entries of the catalogue; the list of their ids finds them there.
STORED(FigureChar, void, m_Figure, m_Hair, m_Face, m_Tunic, m_Pants, m_Shoes, m_Set, m_SetType, m_AccList, m_Rare1,
       m_Rare2, m_BroochID, m_PremiumAccID, m_PremiumAccType)
