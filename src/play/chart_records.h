#pragma once
#include "platform/scene/enums.h"

#define KEYNOTETYPE_CLASSIC_LIST(X) X(NONE, 0) X(UP, 1) X(DOWN, 2) X(LEFT, 3) X(RIGHT, 4) X(SPACE, 5)
ENUM(KEYNOTETYPE_CLASSIC, KEYNOTETYPE_CLASSIC_LIST)

// The keys of one slot of a mission.
struct KeyPattern_Classic {
    bool IsLuckyCoin = false;
    bool IsSpace = false;
    int Count = 0;
    std::vector<KEYNOTETYPE_CLASSIC> Key = std::vector<KEYNOTETYPE_CLASSIC>(3);
};

// The chart of a Classic song. Its lists have one entry for each mission.
struct Keynote_Classic {
    int Count = 0;
    int ID = 0;
    std::string Title;
    std::string Singer;
    int Difficulty = 0;
    float BPM = 0;
    int Second = 0;
    float StartDelay = 0;  // seconds from the music's start to the first beat
    std::vector<int> Length;
    std::vector<int> KeyPatternID;
    std::vector<int> MissionID1;  // the mission rows of slots 0 to 3
    std::vector<int> MissionID2;  // and of slots 4 to 7; 0 for none
    std::vector<int> DanceID;
    std::vector<int> SuccessID;
    std::vector<int> FailID;
    std::vector<int> m_Rest;
};
