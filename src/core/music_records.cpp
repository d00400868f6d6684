#include "core/music_records.h"

#include "data/nrbf.h"

STORED(MusicBaseInfo, void, m_Title, m_Singer, m_Time, m_ABInfo, m_isJukeBox, m_isPreLoad, Index, Mode, isHide)
STORED(MusicInfo, void, m_ID, m_Level, m_Label, m_BPM, m_Keynote, m_Difficulty, m_BaseInfo, m_AssetName, m_isHotMusic,
       m_hotRanking, Reward, MaxScore, MissionCount, Record, m_isSelectedMusic, m_SortingID, PlayListID)
