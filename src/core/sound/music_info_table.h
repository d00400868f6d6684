#pragma once
#include "core/sound/music_records.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

enum class GAMEMODE : int;

// The bands of tempo and difficulty from which players have a random song chosen.
#define MUSICBPMSECTION_LIST(X) \
    X(NONE, -1)                 \
    X(RANDOM, 0)                \
    X(BPM60_90, 1) X(BPM90_110, 2) X(BPM110_130, 3) X(BPM130_150, 4) X(BPM150_170, 5) X(BPM170_200, 6) X(BPM200_, 7)
ENUM(MusicBPMSection, MUSICBPMSECTION_LIST)
#define LEVELSECTION_LIST(X)                                                                                \
    X(NONE, -1)                                                                                             \
    X(RANDOM, 0)                                                                                            \
    X(Level1, 1) X(Level2, 2) X(Level3, 3) X(Level4, 4) X(Level5, 5) X(Level6, 6) X(Level7, 7) X(Level8, 8) \
        X(Level9, 9) X(Level10, 10) X(Level3_4, 11) X(Level5_6, 12) X(Level7_8, 13) X(Level9_10, 14)
ENUM(LevelSection, LEVELSECTION_LIST)

// The songs of the Classic and the Bubble style, each with its record, and those of the lobby's jukebox. It stands
// beside the SoundManager, which hands it out. The first entry of each list stands for a random song.
class MusicInfoTable : public Component {
    COMPONENT(MusicInfoTable)
public:
    using Song = std::shared_ptr<MusicInfo>;
    using Songs = std::vector<Song>;

    void OnCreate() override;

    // A song that the mode hasn't gives the entry for a random one, and the waiting room shows it so.
    Song GetMusicInfo(int id, GAMEMODE mode);
    Songs GetMusicInfo(GAMEMODE mode) const;
    Songs GetMusicInfo() const;  // new records of every song once, whatever its styles
    Song GetLastMusicInfo(bool isBubble) const;
    bool CheckMusicList(int id, GAMEMODE mode) const;
    static std::shared_ptr<MusicBaseInfo> GetBaseInfo(const std::string& assetName);

    // From which percentages on a score gives the grades 1, 2 and 3.
    std::array<int, 3> GetCutline(bool isBubble, int level) const;
    void SetMusicInfo(GAMEMODE mode, int id, int score);  // the player's grade in a song
    void SetHotMusicList(bool isClassic, std::vector<int> ids);

    // Random songs. What all players of a room should get alike is drawn from what they share.
    Songs GetRandomInfo(GAMEMODE mode, MusicBPMSection bpm, LevelSection level) const;
    Songs GetRandomInfoList(int minLevel, int maxLevel, bool isBubble) const;
    Song GetRandomInfo_Figure(GAMEMODE mode) const;
    Song GetRandomInfo_ZodaRazo(GAMEMODE mode) const;
    int GetRandomMusicId(GAMEMODE mode, int min, int max) const;  // from the levels between these two
    // Tells the player when no song lies in both bands.
    void CheckSection(GAMEMODE mode, MusicBPMSection bpm, LevelSection level) const;

    // The jukebox's songs: those that the player has chosen, or all that it may play.
    void ResetPlayList();
    Song GetJukeBoxIndex(int position) const { return m_JukeBoxIndex.at(position); }
    int GetLength() const { return int(m_JukeBoxIndex.size()); }
    int LastIndex() const { return m_LastIndex; }

private:
    using SongMap = OrderedMap<int, Song>;

    const SongMap& ListOf(GAMEMODE mode) const;
    static Songs AllOf(const SongMap& songs);
    static Songs Where(const Songs& songs, const std::function<bool(const MusicInfo&)>& test);
    Songs MeetingSongs(GAMEMODE mode) const;
    Songs FittingSongs(GAMEMODE mode) const;  // by the mode's row

    SongMap m_JukeBoxIndex;
    SongMap m_MusicInfo_Classic;
    SongMap m_MusicInfo_Bubble;
    int m_LastIndex = -1;
    std::vector<int> m_cutLine;
    std::vector<int> m_hotMusicBubble;
    std::vector<int> m_hotMusicClassic;
};
