#pragma once

// How the result screen shows a mode's games. The values here are those of a song that everybody dances for themselves.
struct ModeResult {
    // The pictures behind it, by their numbers in the texture table.
    int ground = 0, scoreGround = 1;
    std::vector<int> teamGrounds;  // of each row, by its team, in place of the scores' one picture

    bool hasJudgeHeader = true;
    bool hasRecordStars = true;
    bool hasPlacings = true;           // or there is only a winner, and no order among the others
    bool marksAces = false;            // the best of the team that has won
    bool showsStarLevel = false;       // how hard the foe was
    bool countsSeconds = false;        // the scores are times, which no record is kept of
    const char* pointsMask = nullptr;  // of the board with everybody's points; none without it

    // ---- Quizzes, board and party games
    enum class OwnGame { None, Answers, Bridge, Stakes };

    OwnGame ownGame = OwnGame::None;  // what the player's half tells
    bool waitsForRows = false;        // the game has an ending of its own to show until they are there
    bool isForGold = false;           // which stands in place of the scores
    int goodsTagShift = 0;
    // Of the stakes
    bool showsEntry = true;    // with the prize
    std::optional<int> entry;  // or it is what the prize leaves of the total
    bool loserPaysTotal = false;

    static ModeResult OfQuiz() { return {.ground = 11, .scoreGround = 10, .hasJudgeHeader = false}; }
    static ModeResult OfStakes();
    static const ModeResult& Current();  // of the game that is played, or has just ended
};
