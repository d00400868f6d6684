#pragma once
#include "core/sound/music_info_table.h"
#include "lobby/rooms/room_info.h"

// Which songs the random draw takes from.
#define MUSICOPTION_LIST(X) X(Normal, 1) X(Random_All, 2) X(Random_Popular, 3) X(Random_New, 4)
ENUM(MusicOption, MUSICOPTION_LIST)

// What the master has chosen for a room and, when it comes from the server, the states of the room's slots.
struct GameRoomOption : RoomInfo {
    static constexpr int defLevelSection = 0;

    std::string m_Password;  // empty for an open room
    int m_Stage = 1;
    LevelSection m_LevelSection = LevelSection::RANDOM;
    bool m_isRandomMusic = false;  // drawn anew for each game
    bool m_isRandomStage = false;
    MusicOption m_RandomMusic = MusicOption::Normal;
    MusicBPMSection m_MusicBPMSection = MusicBPMSection::RANDOM;
    uint8_t m_ItemType = 0;  // the table of an item at stake; 0 for none
    uint32_t m_ItemNumber = 0;
    uint8_t m_ItemUseType = 0;
    int m_MusicID_Classic = 0;
    int m_MusicID_Bubble = 0;

    // The song of the mode's style: 0 for a quiz, -1 for a mode without a style.
    int m_MusicID() const;
    void SetMusicID(int id);

    // The player's last choices are where their next room starts.
    void LoadOption();
    void SaveOption() const;
    void InitOption();
    void LoadPrevOption();
    void RotationRoomOption();  // where nobody chooses, all is left to chance

private:
    void LeaveToChance();
    bool SetOnlySong(int id);
};
