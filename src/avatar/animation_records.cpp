/*
 * Lists the fields of the animation records that are stored; the second entry names the record
 * whose fields come first, or void where there is none, so shared fields are listed once.
 */
#include "avatar/animation_records.h"

#include "data/nrbf.h"

STORED(AniInfo_Base, void, ABInfo, AnimatorString, PlayTime, Frequency, Figure, IsLoop)
STORED(CharacterAniInfo, AniInfo_Base, AniType, ABInfoMaster, ABInfoSlave, ABInfoMaster_Kid, ABInfoSlave_Kid, Multi,
       Obj_InfoList, Add_BipList)
STORED(EmotionAniInfo, AniInfo_Base, ID, EmotionType, Obj_InfoList, Add_BipList)
STORED(CouplePoseAniInfo, AniInfo_Base, ServerSendSN, AniType, TargetFigure, Obj_InfoList, Add_BipList, onLink)
STORED(FacialAnimation, void, FacialType, Time)
STORED(DanceInfo, void, m_SN, m_Type, m_StandardBPM, m_DanceName, m_ABInfo, m_ABInfo2, m_Gender, m_Figure)
