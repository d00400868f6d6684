/*
 * Holds the song records of the two styles and answers queries about them: by ID, by fit for a
 * mode, by tempo and level, or for the jukebox. OnCreate copies the usable entries from the tables
 * that BinaryDataReader holds, so those must be filled first. Most queries pick a style's map
 * through ListOf, flatten it with AllOf and filter it with Where. The records are shared pointers,
 * so grades and hot ranks set here show wherever the same record is held. The argument-free
 * GetMusicInfo and the jukebox list build separate records instead.
 */
#include "core/sound/music_info_table.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/custom_function_texts.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/chance.h"
#include "platform/device/culture.h"
#include "play/row/mode_row.h"
#include "room/state/waitingroom_state.h"

REFLECT(MusicInfoTable, Component)

namespace {

constexpr int UNREACHABLE = std::numeric_limits<int>::max();  // a percentage that is missing in the texts

bool IsInBand(const MusicInfo& song, MusicBPMSection section) {
    using enum MusicBPMSection;
    // Bands include their lower bound and exclude the upper one, so 90 BPM belongs to BPM90_110
    // alone. The first has no lower bound: 45 BPM counts as BPM60_90.
    int bpm = song.m_BPM;
    switch (section) {
        case NONE:
            return false;
        case RANDOM:
            return true;
        case BPM60_90:
            return bpm < 90;
        case BPM90_110:
            return bpm >= 90 && bpm < 110;
        case BPM110_130:
            return bpm >= 110 && bpm < 130;
        case BPM130_150:
            return bpm >= 130 && bpm < 150;
        case BPM150_170:
            return bpm >= 150 && bpm < 170;
        case BPM170_200:
            return bpm >= 170 && bpm < 200;
        case BPM200_:
            return bpm >= 200;
    }
    return false;
}

bool IsInBand(const MusicInfo& song, LevelSection section) {
    // The entry for a random song has ID 0 and lies in no level band, not even RANDOM.
    if (song.m_ID == 0 || section == LevelSection::NONE) return false;
    if (section == LevelSection::RANDOM) return true;
    if (section <= LevelSection::Level10) return song.m_Level == int(section);
    // The double bands start at 3 and go up in twos: Level7_8 is 13, two after Level3_4, so lower
    // is 3 + 2 * 2 = 7 and levels 7 and 8 match.
    int lower = 3 + 2 * (int(section) - int(LevelSection::Level3_4));
    return song.m_Level == lower || song.m_Level == lower + 1;
}

bool IsWithin(int value, int from, int to) {
    return value >= from && value <= to;
}

// Int leaves out its upper bound, so the size can be passed as it is. An empty list gives null.
std::shared_ptr<MusicInfo> DrawSong(const std::vector<std::shared_ptr<MusicInfo>>& songs) {
    return songs.empty() ? nullptr : songs[size_t(Chance::Int(0, int(songs.size())))];
}

}  // namespace

void MusicInfoTable::OnCreate() {
    // Keeps songs that aren't hidden and whose audio record exists. An empty asset name is let
    // through as well, or the entry for a random song would be lost. The BaseInfo call also caches
    // the audio in the record.
    auto take = [](SongMap& into, const SongMap& from) {
        for (const auto& [id, song] : from)
            if (song && !song->IsHide() && (song->m_AssetName.empty() || song->BaseInfo())) into.emplace(id, song);
    };
    take(m_MusicInfo_Classic, BinaryDataReader::dicMusicInfo_TableClassic);
    take(m_MusicInfo_Bubble, BinaryDataReader::dicMusicInfo_TableBubble);
    // A part that isn't a number still takes its place in the list, so the groups of three that
    // GetCutline counts on don't shift.
    for (const std::string& number : Text::Split(TextManager::GetText(TextEnum::Ingame_Cutline), '|'))
        m_cutLine.push_back(Culture::ParseInt(number).value_or(UNREACHABLE));
}

// Every type other than BUBBLE gets the Classic songs, so a caller that must refuse other types
// has to test the type itself, as CheckMusicList does.
const MusicInfoTable::SongMap& MusicInfoTable::ListOf(GAMEMODE mode) const {
    return CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::BUBBLE ? m_MusicInfo_Bubble : m_MusicInfo_Classic;
}

MusicInfoTable::Songs MusicInfoTable::AllOf(const SongMap& songs) {
    Songs all;
    for (const auto& [id, song] : songs) all.push_back(song);
    return all;
}

MusicInfoTable::Songs MusicInfoTable::Where(const Songs& songs, const std::function<bool(const MusicInfo&)>& test) {
    Songs found;
    for (const Song& song : songs)
        if (test(*song)) found.push_back(song);
    return found;
}

// Not a plain lookup: an ID that the mode lacks also switches the waiting room to random music.
MusicInfoTable::Song MusicInfoTable::GetMusicInfo(int id, GAMEMODE mode) {
    const SongMap& songs = ListOf(mode);
    if (CheckMusicList(id, mode)) return songs.at(id);
    if (Waitingroom_State::Inst()) Waitingroom_State::Inst()->SetRandomMusic(true);
    return songs.get(0);
}

MusicInfoTable::Songs MusicInfoTable::GetMusicInfo(GAMEMODE mode) const {
    return ModeRow::Of(mode).songs.areAllFitting ? FittingSongs(mode) : AllOf(ListOf(mode));
}

MusicInfoTable::Song MusicInfoTable::GetLastMusicInfo(bool isBubble) const {
    const SongMap& songs = isBubble ? m_MusicInfo_Bubble : m_MusicInfo_Classic;
    return songs.empty() ? nullptr : songs.back().second;
}

bool MusicInfoTable::CheckMusicList(int id, GAMEMODE mode) const {
    GAMEMODE_TYPE type = CustomFunction::GetModeType(mode);
    return (type == GAMEMODE_TYPE::CLASSIC || type == GAMEMODE_TYPE::BUBBLE) && ListOf(mode).contains(id);
}

std::shared_ptr<MusicBaseInfo> MusicInfoTable::GetBaseInfo(const std::string& assetName) {
    return BinaryDataReader::dicMusicListTable_Base.get(assetName);
}

// Builds one record per asset name, numbered by the audio's Index rather than by a style's ID.
// Level, score and missions stay 0; tempo and label come from the styles. The records are new on
// each call, so callers may change them without touching the style lists.
MusicInfoTable::Songs MusicInfoTable::GetMusicInfo() const {
    OrderedMap<std::string, Song> songs;
    for (const auto& [assetName, base] : BinaryDataReader::dicMusicListTable_Base) {
        if (base->Index == 0) continue;
        auto song = std::make_shared<MusicInfo>();
        song->SetInfo(base->Index, 0, 0, "", 0, 0, "", 0, assetName);
        song->m_BaseInfo = base;
        songs.emplace(assetName, song);
    }
    // Where both styles have a song, the one that the player is ranked in says how fast it is.
    bool isBubbleLast = PlayerInfo::Inst() && PlayerInfo::Inst()->RankingMode == GAMEMODE::RANK_BUBBLE;
    // The second pass overwrites the first. For a player ranked in Bubble the order is Classic,
    // then Bubble, so a song with 120 BPM in Classic and 128 in Bubble ends with 128.
    for (bool isBubble : {!isBubbleLast, isBubbleLast}) {
        for (const auto& [id, played] : isBubble ? m_MusicInfo_Bubble : m_MusicInfo_Classic) {
            Song song = songs.get(played->m_AssetName);
            if (!song) continue;
            song->m_BPM = played->m_BPM;
            song->m_Label = played->m_Label;
        }
    }
    Songs list;
    for (const auto& [assetName, song] : songs) list.push_back(song);
    return list;
}

std::array<int, 3> MusicInfoTable::GetCutline(bool isBubble, int level) const {
    // Eight groups of three: Classic up to level 3, 6, 8 and 10, then Bubble.
    size_t group = 0;
    // Each comparison adds 1 when true. Bubble at level 7 gives 1 + 1 + 0 + 4 = 6, so entries 18
    // to 20 are read. A level outside 1 to 10 uses group 0 in both styles.
    if (IsWithin(level, 1, 10)) group = (level > 3) + (level > 6) + (level > 8) + (isBubble ? 4 : 0);
    std::array<int, 3> lines{UNREACHABLE, UNREACHABLE, UNREACHABLE};
    // Lines beyond the end of the list stay UNREACHABLE, so a short text gives no grade by
    // accident.
    for (size_t i = 0; i < 3; ++i)
        if (group * 3 + i < m_cutLine.size()) lines[i] = m_cutLine[group * 3 + i];
    return lines;
}

void MusicInfoTable::SetMusicInfo(GAMEMODE mode, int id, int score) {
    if (!CheckMusicList(id, mode)) return;
    const Song& song = ListOf(mode).at(id);
    song->Record = CustomFunction::GetRecordByScore(CustomFunction::IsBubbleMode(mode), score, *song);
}

void MusicInfoTable::SetHotMusicList(bool isClassic, std::vector<int> ids) {
    std::vector<int>& hot = isClassic ? m_hotMusicClassic : m_hotMusicBubble;
    const SongMap& songs = isClassic ? m_MusicInfo_Classic : m_MusicInfo_Bubble;
    // Old ranks go first; done afterwards, this would wipe the new rank of a song that is in both
    // lists.
    for (int id : hot)
        if (Song song = songs.get(id)) song->SetHotMusic(0);
    hot = std::move(ids);
    int rank = 0;
    // The rank grows only for songs that exist: with IDs 7, 99 and 8, where 99 is unknown, 7 gets
    // rank 1 and 8 gets rank 2. A repeated ID keeps its last rank.
    for (int id : hot)
        if (Song song = songs.get(id)) song->SetHotMusic(++rank);
}

// Songs for a meeting room: levels 4 to 7 with at least 9 missions in Bubble or 12 in Classic.
// Other types get an empty list.
MusicInfoTable::Songs MusicInfoTable::MeetingSongs(GAMEMODE mode) const {
    GAMEMODE_TYPE type = CustomFunction::GetModeType(mode);
    if (type != GAMEMODE_TYPE::BUBBLE && type != GAMEMODE_TYPE::CLASSIC) return {};
    int missions = type == GAMEMODE_TYPE::BUBBLE ? 9 : 12;
    return Where(AllOf(ListOf(mode)),
                 [&](const MusicInfo& song) { return song.MissionCount >= missions && IsWithin(song.m_Level, 4, 7); });
}

MusicInfoTable::Songs MusicInfoTable::FittingSongs(GAMEMODE mode) const {
    auto fitting = ModeRow::Of(mode).songs.fitting;
    // The row holds a function that makes the test, hence the call; the test is made anew for each
    // query. A mode without one gets its whole list, the random entry included.
    return fitting ? Where(AllOf(ListOf(mode)), fitting()) : AllOf(ListOf(mode));
}

// Returns the candidates and leaves the draw to the caller. A meeting room goes before the mode's
// own test, and that goes before the bands, which are then ignored.
MusicInfoTable::Songs MusicInfoTable::GetRandomInfo(GAMEMODE mode, MusicBPMSection bpm, LevelSection level) const {
    if (PlayerInfo::Inst() && PlayerInfo::Inst()->InMeetingRoom) return MeetingSongs(mode);
    if (ModeRow::Of(mode).songs.fitting) return FittingSongs(mode);

    Songs all = AllOf(ListOf(mode));
    if (all.size() < 2) return all;
    // Leaves out the entry that stands for a random song, so that it can't be a result of the
    // choice.
    Songs candidates(all.begin() + 1, all.end());
    auto isInTempo = [&](const MusicInfo& song) { return IsInBand(song, bpm); };
    auto isInLevel = [&](const MusicInfo& song) { return IsInBand(song, level); };
    // The tempo counts for more than the level.
    Songs fitting = Where(Where(candidates, isInTempo), isInLevel);
    // Widens step by step: both bands, tempo alone, level alone, then the whole list. If 100 BPM
    // exists only at level 5, asking for BPM90_110 and Level9 gives that level 5 song.
    if (fitting.empty()) fitting = Where(candidates, isInTempo);
    if (fitting.empty()) fitting = Where(candidates, isInLevel);
    return fitting.empty() ? all : fitting;
}

// Both limits count. The random entry isn't cut off here; its level decides whether it is in.
MusicInfoTable::Songs MusicInfoTable::GetRandomInfoList(int minLevel, int maxLevel, bool isBubble) const {
    return Where(AllOf(isBubble ? m_MusicInfo_Bubble : m_MusicInfo_Classic),
                 [&](const MusicInfo& song) { return IsWithin(song.m_Level, minLevel, maxLevel); });
}

MusicInfoTable::Song MusicInfoTable::GetRandomInfo_Figure(GAMEMODE mode) const {
    return DrawSong(FittingSongs(mode));
}

// Takes the last fitting song without a draw, so equal lists give equal results.
MusicInfoTable::Song MusicInfoTable::GetRandomInfo_ZodaRazo(GAMEMODE mode) const {
    Songs songs = FittingSongs(mode);
    return songs.empty() ? nullptr : songs.back();
}

int MusicInfoTable::GetRandomMusicId(GAMEMODE mode, int min, int max) const {
    Songs songs = AllOf(ListOf(mode));
    if (!songs.empty()) songs.erase(songs.begin());
    // Both limits are excluded: min 3 and max 6 allow levels 4 and 5. If none fits, the result is
    // 0, the ID of the random entry.
    Song song = DrawSong(Where(songs, [&](const MusicInfo& song) { return song.m_Level > min && song.m_Level < max; }));
    return song ? song->m_ID : 0;
}

// Looks for a song in both bands and stays silent at the first one. Otherwise the text follows the
// fallbacks of GetRandomInfo: Error1 when the tempo alone can be met, Error2 when the level alone
// can, Error3 when neither can.
void MusicInfoTable::CheckSection(GAMEMODE mode, MusicBPMSection bpm, LevelSection level) const {
    if (CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::QUIZ) return;
    bool hasTempo = false, hasLevel = false;
    bool isFirst = true;
    for (const auto& [id, song] : ListOf(mode)) {
        // Skips the first entry, as GetRandomInfo does.
        if (std::exchange(isFirst, false)) continue;
        bool isInTempo = IsInBand(*song, bpm), isInLevel = IsInBand(*song, level);
        if (isInTempo && isInLevel) return;
        hasTempo |= isInTempo;
        hasLevel |= isInLevel;
    }
    TextEnum text = hasTempo   ? TextEnum::ModeSetting_RandomMusic_Error1
                    : hasLevel ? TextEnum::ModeSetting_RandomMusic_Error2
                               : TextEnum::ModeSetting_RandomMusic_Error3;
    if (UIManager::Inst()) UIManager::Inst()->Popup_Message(text);
}

void MusicInfoTable::ResetPlayList() {
    m_JukeBoxIndex.clear();
    if (auto stored = PlayerPrefsManager::GetPlayListData()) {
        // Maps song IDs to places in the list. The IDs are compared with the Index numbers from
        // GetMusicInfo, not with the IDs of a style.
        OrderedMap<int, int> places = CustomFunction::StringToDictionary(*stored);
        Songs chosen = Where(GetMusicInfo(), [&](const MusicInfo& song) { return places.contains(song.m_ID); });
        for (const Song& song : chosen) {
            song->SetSortingID(song->m_SortingID);
            song->PlayListID = places.at(song->m_ID);
        }
        std::ranges::stable_sort(chosen, {}, [](const Song& song) { return song->PlayListID; });
        // GetLength is read before each insertion, so the keys run 0, 1, 2 without gaps, whatever
        // the stored places were. JukeBox relies on that when it reads by position.
        for (const Song& song : chosen) m_JukeBoxIndex.emplace(GetLength(), song);
    }
    // Reached without a stored list and also when none of its songs exists any more. These records
    // carry only their audio; ID, level and tempo stay 0.
    if (m_JukeBoxIndex.empty()) {
        for (const auto& [assetName, base] : BinaryDataReader::dicMusicListTable_Base) {
            if (!base->m_isJukeBox) continue;
            auto song = std::make_shared<MusicInfo>();
            song->m_BaseInfo = base;
            m_JukeBoxIndex.emplace(GetLength(), song);
        }
    }
    // Holds the number of songs, which is one past the last position.
    m_LastIndex = GetLength();
}
