/*
 * Fills a room's options from stored settings, from defaults or by chance, and stores them again.
 * LoadOption picks the way: chance in anonymous or ranking rooms, the stored choice if a game mode
 * was saved, and InitOption otherwise. Bubble and classic modes each have their own song field,
 * and the mode decides which one m_MusicID and SetMusicID use. The mode must therefore be set
 * before a song is read or written.
 */
#include "requests/rooms/game_room_option.h"

#include "app/player_prefs_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "diag/debug.h"

static bool IsOnQuizServer() {
    return Server::Inst()->currentServer() == ServerType::Quiz;
}

static bool IsInRoomWithoutChoice() {
    return PlayerInfo::Inst()->IsAnonymousMode() || PlayerInfo::Inst()->InRankingMatchRoom;
}

// Gives 0 when the draw finds no song for the mode.
static int AnySongOf(GAMEMODE mode) {
    auto song = CustomFunction::RandomMusic(mode, MusicBPMSection::RANDOM, LevelSection::RANDOM);
    return song ? song->m_ID : 0;
}

int GameRoomOption::m_MusicID() const {
    switch (CustomFunction::GetModeType(m_Mode)) {
        case GAMEMODE_TYPE::BUBBLE:
            return m_MusicID_Bubble;
        case GAMEMODE_TYPE::CLASSIC:
            return m_MusicID_Classic;
        case GAMEMODE_TYPE::QUIZ:
            return 0;
        default:
            DEBUG::Log(fmt::format("A room of {} has no song", EnumName(m_Mode)));
            return -1;
    }
}

void GameRoomOption::SetMusicID(int id) {
    switch (CustomFunction::GetModeType(m_Mode)) {
        case GAMEMODE_TYPE::BUBBLE:
            m_MusicID_Bubble = id;
            return;
        case GAMEMODE_TYPE::CLASSIC:
            m_MusicID_Classic = id;
            return;
        default:
            DEBUG::Log(fmt::format("A room of {} keeps no song", EnumName(m_Mode)));
    }
}

// Forgets the song of the other style. False, and nothing changes, for a mode without songs.
bool GameRoomOption::SetOnlySong(int id) {
    // The mode's style is checked before the fields are cleared, so a mode without songs keeps
    // both. For the others both become 0 and SetMusicID fills the one that fits: in a bubble mode,
    // id 12 leaves classic 0 and bubble 12.
    GAMEMODE_TYPE style = CustomFunction::GetModeType(m_Mode);
    bool hasSongs = style == GAMEMODE_TYPE::BUBBLE || style == GAMEMODE_TYPE::CLASSIC;
    if (hasSongs) m_MusicID_Classic = m_MusicID_Bubble = 0;
    SetMusicID(id);
    return hasSongs;
}

// Sets stage and filters but neither mode nor song, so the callers choose a song themselves.
void GameRoomOption::LeaveToChance() {
    m_Stage = StageLoader::Inst()->GetRandomStage();
    m_LevelSection = LevelSection::RANDOM;
    m_MusicBPMSection = MusicBPMSection::RANDOM;
    m_isRandomMusic = m_isRandomStage = true;
}

void GameRoomOption::LoadOption() {
    // This check comes first, so stored settings aren't even read where the player has no choice.
    if (IsInRoomWithoutChoice()) return RotationRoomOption();
    if (PlayerPrefsManager::HasKeySettingGameMode()) return LoadPrevOption();
    InitOption();
}

void GameRoomOption::RotationRoomOption() {
    LeaveToChance();
    SetOnlySong(AnySongOf(m_Mode));
}

void GameRoomOption::InitOption() {
    m_Mode = IsOnQuizServer() ? GAMEMODE::QUIZ_KING : GAMEMODE::INDIVIDUAL_BUBBLE;
    LeaveToChance();
    m_MusicID_Classic = 0;
    m_MusicID_Bubble = AnySongOf(m_Mode);
    // Storing the defaults lets the next LoadOption find a saved game mode and take the other
    // path.
    SaveOption();
}

template <class Band>
static Band KnownBand(int stored) {
    // Settings hold plain numbers. One that isn't declared in the enum, or that means NONE,
    // becomes RANDOM, so the options never hold an unknown band.
    auto band = Band(stored);
    return IsDeclared(band) && band != Band::NONE ? band : Band::RANDOM;
}

// A song or a stage that is gone gives way to any other one, and the mode stays.
void GameRoomOption::LoadPrevOption() {
    m_Mode = PlayerPrefsManager::GetSettingGameMode();
    if (!PlayerPrefsManager::HasSettingStage()) PlayerPrefsManager::SetSettingStage(1);
    m_Stage = PlayerPrefsManager::GetSettingStage();
    // The replacement is only in this object; the stored stage stays until SaveOption writes it.
    if (!StageLoader::Inst()->isSelectStage(m_Stage)) m_Stage = StageLoader::Inst()->GetRandomStage();
    m_isRandomStage = PlayerPrefsManager::GetSettingRandomStage() == 1;
    m_isRandomMusic = PlayerPrefsManager::GetSettingRandomMusic() == 1;
    m_LevelSection = KnownBand<LevelSection>(PlayerPrefsManager::GetSettingLevelSelection());
    m_MusicBPMSection = KnownBand<MusicBPMSection>(PlayerPrefsManager::GetSettingMusicBPMSelection());
    // This needs m_Mode from above, since the mode decides which field takes the stored id.
    bool hasSongs = SetOnlySong(PlayerPrefsManager::GetSettingMusicID());
    // Without the first test, a mode that has no songs would be checked against the music list and
    // get a song drawn for nothing.
    if (hasSongs && !SoundManager::MusicInfoTable()->CheckMusicList(m_MusicID(), m_Mode)) SetMusicID(AnySongOf(m_Mode));
}

// A room becomes a talk room by itself.
void GameRoomOption::SaveOption() const {
    // In rooms without a choice the values were drawn by chance, and storing them would overwrite
    // what the player chose.
    if (IsInRoomWithoutChoice() || m_Mode == GAMEMODE::ROOM_PUNCHING || m_Mode == GAMEMODE::TALKROOM) return;
    PlayerPrefsManager::SetSettingGameMode(m_Mode);
    PlayerPrefsManager::SetSettingStage(m_Stage);
    PlayerPrefsManager::SetSettingRandomStage(m_isRandomStage);
    // On the quiz server only mode, stage and the random stage are stored, so the song choices
    // made elsewhere survive.
    if (IsOnQuizServer()) return;
    PlayerPrefsManager::SetSettingRandomMusic(m_isRandomMusic);
    PlayerPrefsManager::SetSettingLevelSelection(int(m_LevelSection));
    PlayerPrefsManager::SetSettingMusicBPMSelection(int(m_MusicBPMSection));
    PlayerPrefsManager::SetSettingMusicID(m_MusicID());
}
