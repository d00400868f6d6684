#pragma once

enum class GAMEMODE : int;
enum class LevelSection : int;
enum class MusicBPMSection : int;
struct MusicInfo;

// Choosing songs for rooms, and grading what players make of them.
namespace CustomFunction {

// A song that isn't the one chosen last, if there is another. None when nothing fits at all.
std::shared_ptr<MusicInfo> GetBoundaryRandomMusic(int minLevel, int maxLevel, bool isBubble);
std::shared_ptr<MusicInfo> RandomMusic(GAMEMODE mode, MusicBPMSection bpm, LevelSection level);
// The levels of a random song; false for a mode without a range of its own.
bool GetRandomMusicLevelRange(GAMEMODE mode, int userLevelAverage, int& minMusicLevel, int& maxMusicLevel);
// The level that a draw from 1 to 100 gives; 0 for a mode without odds of its own.
int GetLevelByCumulativeProbability(int randomValue, GAMEMODE mode);

// 0 to 3, by how much of the highest score was reached.
int GetRecordByScore(bool isBubble, int score, const MusicInfo& music);
int GetRecordByScore(int score, int maxScore, const std::array<int, 3>& cutline);

}  // namespace CustomFunction
