/*
 * Turns a room's wished options into a definite stage and song, by the rules that ModeRoom::Of
 * gives for the mode. StageOf and SongOf leave the wish untouched and return an ID, while
 * FixChance rewrites the wish in place. Songs may also depend on the levels in the current room,
 * so the same wish can give different results.
 */
#include "requests/rooms/option_rules.h"

#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "play/row/mode_room.h"
#include "play/stage_records.h"
#include "requests/rooms/game_room_option.h"
#include "room/state/waitingroom_state.h"

namespace OptionRules {
namespace {

// The levels of songs for a room whose best player has at most this level.
struct LevelBand {
    int bestPlayer, easiest, hardest;
};
// Searched from the front, so bestPlayer must ascend. Level 5 is above 3 but not above 6, so it
// gets the band from 6 to 7; level 11 fits none and keeps the wished song.
constexpr LevelBand LEVEL_BANDS[] = {{3, 4, 5}, {6, 6, 7}, {10, 8, 10}};

int IdOf(const std::shared_ptr<MusicInfo>& song) {
    // A draw that finds no song gives 0.
    return song ? song->m_ID : 0;
}

int SongForBestPlayer(GAMEMODE mode, int level, int wished) {
    bool isBubble = CustomFunction::IsBubbleMode(mode);
    for (const LevelBand& band : LEVEL_BANDS)
        if (level <= band.bestPlayer)
            return IdOf(CustomFunction::GetBoundaryRandomMusic(band.easiest, band.hardest, isBubble));
    return wished;
}

}  // namespace

int StageOf(const GameRoomOption& wish) {
    const StageLoader& stages = *StageLoader::Inst();
    // A mode with a stage of its own overrides whatever was wished.
    if (StageType own = ModeRoom::Of(wish.m_Mode).stage; own != StageType::NORMAL) return stages.GetStageID(own);
    bool isOtherModes = std::ranges::any_of(EnumInfoOf(StageType()).entries, [&](const EnumEntry& entry) {
        StageType type = StageType(entry.value);
        return type != StageType::NORMAL && stages.GetStageID(type) == wish.m_Stage;
    });
    // Stage 0 and stages that belong to a special type are replaced by a random one, so a choice
    // left over from another mode isn't carried along.
    return wish.m_Stage == 0 || isOtherModes ? stages.GetRandomStage() : wish.m_Stage;
}

int SongOf(const GameRoomOption& wish, int song) {
    GAMEMODE mode = wish.m_Mode;
    ModeRoom::Draw draw = ModeRoom::Of(mode).draw;
    if (draw == ModeRoom::Draw::AnySong)
        return IdOf(CustomFunction::RandomMusic(mode, MusicBPMSection::RANDOM, LevelSection::RANDOM));
    // Without a room there are no levels to go by, and the wish below decides.
    if (Ref<Waitingroom_State> room = Waitingroom_State::Inst()) {
        if (draw == ModeRoom::Draw::ForBestPlayer) return SongForBestPlayer(mode, room->RoomMaxLevel, song);
        if (int low, high; CustomFunction::GetRandomMusicLevelRange(mode, room->GetAverageLevel(), low, high))
            return SoundManager::MusicInfoTable()->GetRandomMusicId(mode, low, high);
    }
    // A song number other than 0 is a definite choice; 0 leaves it to the wished tempo and level
    // sections.
    if (song != 0) return song;
    return IdOf(CustomFunction::RandomMusic(mode, wish.m_MusicBPMSection, wish.m_LevelSection));
}

void FixChance(GameRoomOption& wish) {
    ModeRoom::Choice choice = ModeRoom::Of(wish.m_Mode).choice;
    // The choices narrow step by step: SongAndStage keeps the wish as it is, Song just forbids a
    // random stage, and what is left also forces a random song without limits of level or tempo.
    if (choice == ModeRoom::Choice::SongAndStage) return;
    wish.m_isRandomStage = false;
    if (choice == ModeRoom::Choice::Song) return;
    wish.m_isRandomMusic = true;
    wish.m_RandomMusic = MusicOption::Normal;
    wish.m_LevelSection = LevelSection::RANDOM;
    wish.m_MusicBPMSection = MusicBPMSection::RANDOM;
}

}  // namespace OptionRules
