/*
 * Draws songs for rooms and turns scores into grades. The song table offers the candidates that
 * fit, the settings tell which song was last, and a shared helper draws among the others; level
 * ranges and odds come from the mode's ModeRoom. A draw isn't stored here as the last song.
 */
#include "core/rules/custom_function_songs.h"

#include "core/rules/custom_function_modes.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "play/row/mode_room.h"

// Takes its own copy of the list, so erasing doesn't reach the caller's. A single candidate stays
// even if it was last: from 4, 7 and 9 with lastId 7 comes 4 or 9, from 7 alone comes 7.
static std::shared_ptr<MusicInfo> DrawOtherThan(std::vector<std::shared_ptr<MusicInfo>> songs, int lastId) {
    if (songs.size() > 1) std::erase_if(songs, [&](const auto& song) { return song->m_ID == lastId; });
    return songs.empty() ? nullptr : songs[size_t(Chance::Int(0, int(songs.size())))];
}

// The last song that was chosen for a room of this style.
static int LastChosenSong(GAMEMODE_TYPE type) {
    if (type == GAMEMODE_TYPE::BUBBLE) return Settings::GetInt("MusicID_Bubble");
    return type == GAMEMODE_TYPE::CLASSIC ? Settings::GetInt("MusicID") : -1;
}

std::shared_ptr<MusicInfo> CustomFunction::GetBoundaryRandomMusic(int minLevel, int maxLevel, bool isBubble) {
    return DrawOtherThan(SoundManager::MusicInfoTable()->GetRandomInfoList(minLevel, maxLevel, isBubble),
                         LastChosenSong(isBubble ? GAMEMODE_TYPE::BUBBLE : GAMEMODE_TYPE::CLASSIC));
}

std::shared_ptr<MusicInfo> CustomFunction::RandomMusic(GAMEMODE mode, MusicBPMSection bpm, LevelSection level) {
    return DrawOtherThan(SoundManager::MusicInfoTable()->GetRandomInfo(mode, bpm, level),
                         LastChosenSong(GetModeType(mode)));
}

bool CustomFunction::GetRandomMusicLevelRange(GAMEMODE mode, int userLevelAverage, int& minMusicLevel,
                                              int& maxMusicLevel) {
    auto levelsFor = ModeRoom::Of(mode).songLevels;
    ModeRoom::SongLevels levels = levelsFor ? levelsFor(userLevelAverage) : ModeRoom::SongLevels();
    // Written even when the mode has no range; then they hold the defaults of SongLevels.
    minMusicLevel = levels.easiest;
    maxMusicLevel = levels.hardest;
    return levelsFor;
}

int CustomFunction::GetLevelByCumulativeProbability(int randomValue, GAMEMODE mode) {
    const std::vector<ModeRoom::LevelChance>& chances = ModeRoom::Of(mode).levelChances;
    // Needs upTo in rising order, as the first row that reaches the draw wins: with limits 30, 70
    // and 100, a draw of 31 gives the second level. A draw above the last limit gets the last
    // level.
    for (const ModeRoom::LevelChance& chance : chances)
        if (randomValue <= chance.upTo) return chance.level;
    return chances.empty() ? 0 : chances.back().level;
}

int CustomFunction::GetRecordByScore(bool isBubble, int score, const MusicInfo& music) {
    return GetRecordByScore(score, music.MaxScore, SoundManager::MusicInfoTable()->GetCutline(isBubble, music.m_Level));
}

int CustomFunction::GetRecordByScore(int score, int maxScore, const std::array<int, 3>& cutline) {
    if (maxScore <= 0) return 0;
    float percent = float(score) * 100 / float(maxScore);
    // The grade is the number of lines reached: 720 of 1000 is 72 percent, which passes 50 and 70
    // but not 90, so 2.
    return int(std::ranges::count_if(cutline, [&](int line) { return percent >= float(line); }));
}
