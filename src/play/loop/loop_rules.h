#pragma once
#include "play/judge_types.h"

class Score_Classic;
enum class GAMEMODE : int;

// Seconds before and after the ideal moment in which a space press gets this grade.
struct SpaceWindow {
    SPACE_JUDGE judge;
    float early, late;
};
std::span<const SpaceWindow> StandardSpaceWindows();  // the narrowest first

enum class SongEnd {
    WhenHeard,       // the song's length and the sound delay have passed
    AtItsLength,     // without the sound delay
    WithTheMusic,    // all missions are over and the music has stopped
    WhenModeSaysSo,  // the mode calls EndGame
};

enum class MissionGradeShown { Always, OnRequest, FeverOnly, Never };

// Whom the scoreboard lights in a dance time of the Bubble style.
enum class LeaderLight {
    Off,
    InPlace,  // the leader, who stays there
    InFront,  // the leader, who comes to the front for it
};

// What the scoreboard counts beside the scores.
enum class BoardCounter { None, Combo, Beads };

// What a mode changes of a play loop without any code. The values here are those of the plain dance.
struct LoopRules {
    bool pingsAtOnce = false;            // or the report waits until the others can have loaded
    bool spectatorsPing = false;         // they report their delay like the players
    bool showsSceneEarly = false;        // as soon as the start is known, for a show of the mode's own until then
    std::optional<GAMEMODE> resultMode;  // as which the result counts and names a winner, in place of the mode itself
    bool isDuel = false;                 // of two players of the ladder

    bool hasFever = true;
    bool isTotalScore = true;  // or each report carries the mission's own score
    bool hasCameraCuts = true;
    bool usesSpotlight = true;
    bool cheersAllWow = true;        // raises Judge_Wow
    float leadIn = 2;                // seconds from the agreed start to the music, behind the scene's last pause
    bool musicOutlastsGame = false;  // it plays on when the game ends before its song
    SongEnd songEnd = SongEnd::WhenHeard;

    // What shows the grades
    bool hasGradeWords = true;  // over the screen
    bool showsOwnGrade = true;  // Classic, with the combo; or only the team's
    bool isIcy = false;         // a fever's combos, and the scores of those who are out

    // The scoreboard of those who dance for themselves
    BoardCounter boardCounter = BoardCounter::Combo;
    uint32_t (Score_Classic::*rankedBy)() const = nullptr;  // the higher, the better; in place of the score
    bool ranksAtEachScore = false;                          // or when all have reported
    bool leaderTakesTheTop = true;                          // whoever was there changes places with them
    LeaderLight leaderLight = LeaderLight::Off;

    // Bubble
    bool hasPeriodicReports = true;
    bool reportsCrazy = false;
    bool tellsEveryGrade = false;  // as RecvCrazyCount_TEAMNPC
    bool showsDanceTimeBanner = true;
    MissionGradeShown missionGradeShown = MissionGradeShown::Always;
    std::optional<int> notePanelDepth;  // in place of the screen's own

    // Classic
    bool drawsKeysFirst = false;     // also for the first mission: all players of a room must draw alike
    bool numbersItsReports = false;  // from 1, in place of the mission's index. Dance times imply it.
    int danceTimeEvery = 0;          // missions between two dance times; 0 for none
    int danceTimeLasts = 2;          // missions
    float wowPercent = 100;
    std::span<const SpaceWindow> spaceWindows = StandardSpaceWindows();

    static const LoopRules& Of(GAMEMODE mode);
};
