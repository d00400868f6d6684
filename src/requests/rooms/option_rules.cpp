#include "requests/rooms/option_rules.h"

#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "play/stage_records.h"
#include "requests/rooms/game_room_option.h"
#include "room/state/waitingroom_state.h"

namespace OptionRules {
namespace {

enum class Chance { AsWished, SongAsWished, AnySong };
enum class Song { AsWished, Any, ByBestPlayer };

// The modes that bring their own stage.
struct ModeRule {
    GAMEMODE classic, bubble;
    StageType stage;
    Chance chance;
    Song song = Song::AsWished;
};
using enum GAMEMODE;
constexpr ModeRule MODE_RULES[] = {
    {ZOMBIE_CLASSIC, ZOMBIE_BUBBLE, StageType::ZOMBIE, Chance::AsWished},
    {MONSTER_CLASSIC, MONSTER_BUBBLE, StageType::MONSTER, Chance::AnySong, Song::Any},
    {EXPLORER_CLASSIC, EXPLORER_BUBBLE, StageType::EXPLORER, Chance::SongAsWished},
    {EXPLORER_RUZIZOZ_CLASSIC, EXPLORER_RUZIZOZ_BUBBLE, StageType::RUZIZOZ, Chance::SongAsWished},
    {EXPLORER_ZODARAZO_CLASSIC, EXPLORER_ZODARAZO_BUBBLE, StageType::PRISON, Chance::SongAsWished},
    {FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE, StageType::FROZEN, Chance::AnySong},
    {FIGURE_CLASSIC, FIGURE_CLASSIC, StageType::FIGURE, Chance::AnySong, Song::Any},
    {DANGEROUS_POOL_CLASSIC, DANGEROUS_POOL_BUBBLE, StageType::POOL, Chance::AnySong, Song::ByBestPlayer},
    {QUIZ_LIAR_GOLD, QUIZ_LIAR_GOLD, StageType::LIAR, Chance::AnySong},
    {WINTER_SURVIVAL_CLASSIC, WINTER_SURVIVAL_BUBBLE, StageType::WINTER_SURVIVAL, Chance::AnySong, Song::ByBestPlayer},
};

// The levels of songs for a room whose best player has at most this level.
struct LevelBand {
    int bestPlayer, easiest, hardest;
};
constexpr LevelBand LEVEL_BANDS[] = {{3, 4, 5}, {6, 6, 7}, {10, 8, 10}};

ModeRule RuleOf(GAMEMODE mode) {
    for (const ModeRule& rule : MODE_RULES)
        if (rule.classic == mode || rule.bubble == mode) return rule;
    return {mode, mode, StageType::NORMAL, Chance::AsWished};
}

int IdOf(const std::shared_ptr<MusicInfo>& song) {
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
    if (StageType own = RuleOf(wish.m_Mode).stage; own != StageType::NORMAL) return stages.GetStageID(own);
    bool isOtherModes = std::ranges::any_of(
        MODE_RULES, [&](const ModeRule& rule) { return stages.GetStageID(rule.stage) == wish.m_Stage; });
    return wish.m_Stage == 0 || isOtherModes ? stages.GetRandomStage() : wish.m_Stage;
}

int SongOf(const GameRoomOption& wish, int song) {
    GAMEMODE mode = wish.m_Mode;
    Song rule = RuleOf(mode).song;
    if (rule == Song::Any)
        return IdOf(CustomFunction::RandomMusic(mode, MusicBPMSection::RANDOM, LevelSection::RANDOM));
    if (Ref<Waitingroom_State> room = Waitingroom_State::Inst()) {
        if (rule == Song::ByBestPlayer) return SongForBestPlayer(mode, room->RoomMaxLevel, song);
        if (int low, high; CustomFunction::GetRandomMusicLevelRange(mode, room->GetAverageLevel(), low, high))
            return SoundManager::MusicInfoTable()->GetRandomMusicId(mode, low, high);
    }
    if (song != 0) return song;
    return IdOf(CustomFunction::RandomMusic(mode, wish.m_MusicBPMSection, wish.m_LevelSection));
}

void FixChance(GameRoomOption& wish) {
    Chance chance = RuleOf(wish.m_Mode).chance;
    if (chance == Chance::AsWished) return;
    wish.m_isRandomStage = false;
    if (chance == Chance::SongAsWished) return;
    wish.m_isRandomMusic = true;
    wish.m_RandomMusic = MusicOption::Normal;
    wish.m_LevelSection = LevelSection::RANDOM;
    wish.m_MusicBPMSection = MusicBPMSection::RANDOM;
}

}  // namespace OptionRules
