/*
 * Fills the song records and answers questions about them. The audio details live in a separate
 * MusicBaseInfo, which a MusicInfo finds by asset name on demand and then keeps; the getters for
 * title, singer, time and bundle go through that lookup. Selection works through m_SortingID,
 * which is raised by multiples of SORTING_VALUE, so the ID and the flag must change together.
 */
#include "core/sound/music_records.h"

#include "data/tables/binary_data_reader.h"
#include "data/tables/nrbf.h"
#include "platform/device/culture.h"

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
    // The sorting ID starts out equal to the ID, the value that deselecting restores.
    m_ID = m_SortingID = id;
    m_Level = level;
    m_BPM = bpm;
    m_Keynote = std::move(keynote);
    m_Difficulty = eLevelOfDifficulty(difficulty);
    MaxScore = maxScore;
    m_Label = std::move(label);
    MissionCount = missionCount;
    m_AssetName = std::move(assetName);
}

const std::shared_ptr<MusicBaseInfo>& MusicInfo::BaseInfo() {
    // A hit is cached, while a failed lookup is repeated on the next call. A later change of
    // m_AssetName doesn't replace audio that was already found.
    if (!m_BaseInfo) m_BaseInfo = BinaryDataReader::dicMusicListTable_Base.get(m_AssetName);
    return m_BaseInfo;
}

std::string MusicInfo::Title() {
    // The call to BaseInfo fills m_BaseInfo, so it has to come before the member is read.
    return BaseInfo() ? m_BaseInfo->m_Title : "";
}
std::string MusicInfo::Singer() {
    return BaseInfo() ? m_BaseInfo->m_Singer : "";
}
int MusicInfo::Time() {
    return BaseInfo() ? m_BaseInfo->m_Time : 0;
}
std::shared_ptr<ABInfo> MusicInfo::ABInfo() {
    return BaseInfo() ? m_BaseInfo->m_ABInfo : nullptr;
}
bool MusicInfo::IsPlayJukeBox() {
    return BaseInfo() && m_BaseInfo->m_isJukeBox;
}
std::string MusicInfo::InfoText() {
    return fmt::format("{} BPM ★{} {}", m_BPM, m_Level, Title());
}
bool MusicInfo::IsHide() const {
    return Culture::ToLower(m_Label) == "hide";
}

void MusicInfo::SetHotMusic(int rank) {
    m_hotRanking = rank;
    m_isHotMusic = rank != 0;
}

void MusicInfo::SetIsSelectedMusic(bool isSelected) {
    // Without this check, selecting twice would add SORTING_VALUE twice. ID 42 becomes 10000042
    // when selected and 42 again afterwards.
    if (isSelected == m_isSelectedMusic) return;
    m_isSelectedMusic = isSelected;
    m_SortingID = isSelected ? m_SortingID + SORTING_VALUE : m_ID;
}

void MusicInfo::SetSortingID(int id) {
    // Given a record's own m_SortingID, both cases meet: 42 unselected gains two steps, 10000042
    // selected gains one, and each gives 20000042. The flag must be read before it is set.
    m_SortingID = id + (m_isSelectedMusic ? 1 : 2) * SORTING_VALUE;
    m_isSelectedMusic = true;
}
