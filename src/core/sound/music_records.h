#pragma once
#include "assets/address_records.h"
#include "platform/scene/enums.h"

#define ELEVELOFDIFFICULTY_LIST(X) X(None, 0) X(Easy, 1) X(Normal, 2) X(Hard, 3)
ENUM(eLevelOfDifficulty, ELEVELOFDIFFICULTY_LIST)

// The audio of a song.
struct MusicBaseInfo {
    std::string m_Title;
    std::string m_Singer;
    int m_Time = 0;  // seconds
    std::shared_ptr<::ABInfo> m_ABInfo;
    bool m_isJukeBox = false;
    bool m_isPreLoad = false;
    int Index = 0;  // place in the full song list; 0: not in it
    std::string Mode = "Default";
    bool isHide = false;

    void SetInfo(std::string title, std::string singer, int time, std::shared_ptr<::ABInfo> info, bool isJukebox,
                 bool isPreLoad);
};

// A song in one play style. All lists share the record, so ranks and selections show everywhere.
struct MusicInfo {
    static constexpr int SORTING_VALUE = 10'000'000;

    int m_ID = 0;
    int m_Level = 0;
    std::string m_Label;
    int m_BPM = 0;
    std::string m_Keynote;
    eLevelOfDifficulty m_Difficulty{};
    std::shared_ptr<MusicBaseInfo> m_BaseInfo;
    std::string m_AssetName;
    bool m_isHotMusic = false;
    int m_hotRanking = 0;
    int Reward = 0;
    int MaxScore = 0;
    int MissionCount = 0;
    int Record = 0;  // the player's grade, 0 to 3
    bool m_isSelectedMusic = false;
    int m_SortingID = 0;
    int PlayListID = 0;

    void SetInfo(int id, int level, int bpm, std::string keynote, int difficulty, int maxScore, std::string label,
                 int missionCount, std::string assetName);

    // The audio, looked up by the asset name at the first use. None for a song that has none, such as the entry that
    // stands for a random one; its values are then empty.
    const std::shared_ptr<MusicBaseInfo>& BaseInfo();
    std::string Title();
    std::string Singer();
    int Time();
    std::shared_ptr<::ABInfo> ABInfo();
    bool IsPlayJukeBox();
    std::string InfoText();
    bool IsHide() const;

    void SetHotMusic(int rank);  // 0: no longer hot
    // A selected song stands behind all others in a list that is sorted by m_SortingID.
    void SetIsSelectedMusic(bool isSelected);
    void SetSortingID(int id);  // selects it too
};
