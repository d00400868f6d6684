/*
 * Tells which clips a game mode needs apart from its dances. Each table pairs a list of modes with
 * a value, and Find goes through it from the top until a list holds the mode. BesideDances gives
 * slots and clips alone, OfGeneric also the path of the controller they belong to. The tables are
 * static and built on the first call, so the spans and pointers handed out stay valid while the
 * game runs.
 */
#include "play/stage/dancers/mode_clips.h"

#include "core/rules/game_mode.h"

namespace ModeClips {
using enum DANCETYPE;
using enum GAMEMODE;
using Source = ModeClip::Source;

// Pairs rather than a map, so that several modes can share one value. If a mode stood in two rows,
// the first would count.
template <class Value>
using ByModes = std::vector<std::pair<std::vector<GAMEMODE>, Value>>;

// The result points into the table, so the table must outlive it. A temporary one wouldn't do.
template <class Value>
static const Value* Find(const ByModes<Value>& table, GAMEMODE mode) {
    for (const auto& [modes, value] : table)
        if (std::ranges::count(modes, mode)) return &value;
    return nullptr;
}

bool HasDances(GAMEMODE mode) {
    // Goes by the order of the enum: the two modes named here and all between them have no dances.
    // A new mode put in between would lose its dances without any other change.
    return mode < DANGEROUS_POOL_CLASSIC || mode > WINTER_SURVIVAL_BUBBLE;
}

std::span<const ModeClip> BesideDances(GAMEMODE mode) {
    // clang-format off
    static const ByModes<std::vector<ModeClip>> table = {
        {{BOMB_BUBBLE, BOMB_CLASSIC, ROTATION_BOMB_CLASSIC, ROTATION_BOMB_BUBBLE},
         {{"Bomb_Idle", BOMB_IDLE}, {"Bomb", BOMB}}},
        {{FAMBOMB_BUBBLE, FAMBOMB_CLASSIC},
         {{"Opening", OPENING}, {"Ending", ENDING}, {"Bomb_Idle", BOMB_IDLE}, {"Bomb", BOMB}}},
        {{MEETING_CLASSIC, MEETING_BUBBLE},
         {{"Propose", MEETING_PROPOSE}, {"Reaction_Success", MEETING_REACTION_SUCCESS},
          {"Reaction_Fail", MEETING_REACTION_FAIL}}},
        {{DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE},
         {{"Lose", DF_Lose}, {"Win_1", DF_Win_1}, {"Win_2", DF_Win_2}, {"Win_3", DF_Win_3},
          {"Tag_L", DF_Tag_L}, {"Tag_R", DF_Tag_R},
          {"Punish_1", DF_Punish_1}, {"Punish_2", DF_Punish_2}, {"Punish_3", DF_Punish_3},
          {"Victory_1", DF_Victory_1}, {"Victory_2", DF_Victory_2}, {"Victory_3", DF_Victory_3},
          {"Victory_4", DF_Victory_4}, {"Victory_5", DF_Victory_5}, {"Cheer_1", DF_Cheer_1}, {"Cheer_2", DF_Cheer_2}}},
    };
    // clang-format on
    const std::vector<ModeClip>* clips = Find(table, mode);
    // A mode without a row gets an empty span, which can be looped over without a check.
    return clips ? std::span(*clips) : std::span<const ModeClip>();
}

static GenericClips PoolClips(size_t idles) {
    // The slots count from 0 and the clips from 1, so Idle0 holds PP_Idle1.
    std::vector<ModeClip> clips = {
        {"Idle0", PP_Idle1}, {"Idle1", PP_Idle2}, {"Idle2", PP_Idle3}, {"Idle3", PP_Idle4}, {"Idle4", PP_Idle5}};
    // Keeps the first idles: 4 leaves Idle0 to Idle3 and makes ten clips in all, 5 makes eleven.
    // More than five would add blank entries.
    clips.resize(idles);
    // clang-format off
    clips.insert(clips.end(), {{"Win", PP_Win}, {"Attack1", PP_Huk4}, {"Attack2", PP_Alive}, {"Attack3", PP_Fail},
                               {"Fail1", PP_Flying1}, {"Fail2", PP_Flying2}});
    // clang-format on
    return {"AniCtrl/PoolParty", clips};
}

static ModeClip Emote(const char* slot, const char* name) {
    // Has no dance type; the clip is found by its name. One name can fill several slots, as
    // LG_Sweat does for LG_Sweat and Fail.
    return {slot, {}, Source::Emote, name};
}

const GenericClips* OfGeneric(GAMEMODE mode, bool isNPC) {
    // clang-format off
    static const ByModes<GenericClips> ofNpcs = {
        {{FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE}, {"AniCtrl/FrozenWorld_NPC",
         {{"Idle", Npc_Frozen_idle}, {"Idle1", Npc_Frozen_Attack1}, {"Attack1", Npc_Frozen_Attack2},
          {"Idle2", Npc_Frozen_Attack3}}}},
    };
    // Most rows rely on the default source. BySide, ByCouple and Ready come with a dance type,
    // while Motion and Emote leave it blank and give a name.
    static const ByModes<GenericClips> ofAll = {
        {{RANK_BUBBLE, CHALLENGE_CLASSIC, CHALLENGE_BUBBLE, RANK_CLASSIC}, {"AniCtrl/BubbleDanceGeneric",
         {{"Provoke", PROVOKE, Source::BySide}, {"Win", WIN}, {"Lose", LOSE}}}},
        {{TITLE_CLASSIC, TITLE_BUBBLE}, {"AniCtrl/TitleMatchGeneric",
         {{"Stand1", {}, Source::Motion, "Stand1"}, {"Win", WIN}}}},
        {{SMTB_CLASSIC, SMTB_BUBBLE, ROTATION_SMTB_CLASSIC, ROTATION_SMTB_BUBBLE}, {"AniCtrl/ShoeMeTheBeatGeneric",
         {{"CoupleWin", COUPLEWIN, Source::ByCouple}}}},
        {{MEETING_CLASSIC, MEETING_BUBBLE}, {"AniCtrl/MeetingModeGeneric",
         {{"CoupleSuccess_Male", MEETING_COUPLE_SUCCESS_Male}, {"CoupleSuccess_Female", MEETING_COUPLE_SUCCESS_Female},
          {"CoupleFail", MEETING_COUPLE_FAIL}, {"Idle1", MEETING_VOTEIDLE1}, {"Idle2", MEETING_VOTEIDLE2}}}},
        {{ZOMBIE_CLASSIC, ZOMBIE_BUBBLE}, {"AniCtrl/ZombieGeneric",
         {{"Ready", ZOMBIE_READY}, {"Dance", ZOMBIE_DANCE}, {"Win", WIN}, {"Lose", LOSE}}}},
        {{EXPLORER_ZODARAZO_CLASSIC, EXPLORER_ZODARAZO_BUBBLE}, {"AniCtrl/ZodaRazoGeneric", {{"Run", PRISON_RUN}}}},
        {{FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE}, {"AniCtrl/FrozenWorld_User",
         {{"Fail", Frozen_Fail}, {"Hit", Frozen_Hit}, {"Win", WIN}}}},
        {{FIGURE_CLASSIC}, {"AniCtrl/Figure_User",
         {{"Win1", Figure_First}, {"Win2", Figure_Second}, {"Win3", Figure_Third},
          {"Fail1", Figure_Fail1}, {"Fail2", Figure_Fail2}, {"Ready", Figure_Skating},
          {"SpecialDence1", Figure_Spin1}, {"SpecialDence2", Figure_Spin2}, {"Opening", READY, Source::Ready},
          {"Figure_Frustrate_1", Figure_Frustrate_1}, {"Figure_Frustrate_2", Figure_Frustrate_2}}}},
        {{DANGEROUS_POOL_CLASSIC, DANGEROUS_POOL_BUBBLE}, PoolClips(4)},
        {{WINTER_SURVIVAL_CLASSIC, WINTER_SURVIVAL_BUBBLE}, PoolClips(5)},
        {{QUIZ_LIAR_GOLD, QUIZ_ZOO_GOLD, QUIZ_SUIKA_GOLD}, {"AniCtrl/Quiz_Liar",
         {{"Idle", LG_Idle}, {"Explain", LG_Explain}, {"Win", LG_Win}, {"Lose", LG_Lose},
          Emote("LG_Sweat", "LG_Sweat"), Emote("Fail", "LG_Sweat"), Emote("LG_Smile", "LG_Smile"),
          Emote("LG_handcuff", "LG_handcuff"), Emote("LG_Question", "LG_Question"), Emote("LG_Victory", "LG_Victory")}}},
        {{TEAM_NPC_CLASSIC2, TEAM_NPC_BUBBLE2}, {"AniCtrl/BubbleDance_TS_NPC2",
         {{"Win_1", NPC_Win_1}, {"Win_2", NPC_Win_2}, {"Win_3", NPC_Win_3}, {"Lose", NPC_Lose}}}},
    };
    // clang-format on
    const GenericClips* own = isNPC ? Find(ofNpcs, mode) : nullptr;
    // An NPC in a mode without a row of its own gets what the users get. The result is null if the
    // mode isn't listed there either, so callers have to check.
    return own ? own : Find(ofAll, mode);
}

}  // namespace ModeClips
