/*
 * Fills the two records of a song from loose values and names their members for STORED. Each
 * SetInfo sets only a part of its record; Index, Mode and isHide, or m_BaseInfo, Reward and
 * Record, keep what they had.
 */
#include "core/music_records.h"

#include "data/nrbf.h"

STORED(MusicBaseInfo, void, m_Title, m_Singer, m_Time, m_ABInfo, m_isJukeBox, m_isPreLoad, Index, Mode, isHide)
STORED(MusicInfo, void, m_ID, m_Level, m_Label, m_BPM, m_Keynote, m_Difficulty, m_BaseInfo, m_AssetName, m_isHotMusic,
       m_hotRanking, Reward, MaxScore, MissionCount, Record, m_isSelectedMusic, m_SortingID, PlayListID)

void MusicBaseInfo::SetInfo(std::string title, std::string singer, int time, std::shared_ptr<::ABInfo> info,
                            bool isJukebox, bool isPreLoad) {
    m_Title = std::move(title);
    m_Singer = std::move(singer);
    m_Time = time;
    m_ABInfo = std::move(info);
    m_isJukeBox = isJukebox;
    m_isPreLoad = isPreLoad;
}

void MusicInfo::SetInfo(int id, int level, int bpm, std::string keynote, int difficulty, int maxScore,
                        std::string label, int missionCount, std::string assetName) {
    // Calling it again also puts a changed sorting number back to the ID.
    m_ID = m_SortingID = id;
    m_Level = level;
    m_BPM = bpm;
    m_Keynote = std::move(keynote);
    // The number is cast as it is, so it has to follow the enum's numbering.
    m_Difficulty = eLevelOfDifficulty(difficulty);
    MaxScore = maxScore;
    m_Label = std::move(label);
    MissionCount = missionCount;
    m_AssetName = std::move(assetName);
}
