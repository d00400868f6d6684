#include "core/rules/custom_function_modes.h"

#include "core/rules/mode_records.h"
#include "core/rules/mode_tickets.h"
#include "core/tables/table_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "diag/debug.h"
#include "platform/scene/scene.h"
#include "room/state/waitingroom_state.h"

namespace {

using Grouping = GAMEMODE_TEAM;

enum RoomRules : int {
    PLAIN = 0,
    RECORD = 1,    // its scores are kept
    ROTATION = 2,  // players rotate between the rooms: nobody joins one, and the game ends in the lobby
    SPECIAL = 4,   // a room with an interface of its own
    TO_LOBBY = 8,
};

// What is left out is open: the mode gets the usual answer, and the log tells that somebody asked.
struct ModeRules {
    std::optional<GAMEMODE_TYPE> type;
    std::optional<int> sendType;
    std::optional<Grouping> team;
    int room = PLAIN;
};

constexpr auto MODE_RULES = [] {
    using enum GAMEMODE;
    constexpr GAMEMODE_TYPE BUBBLE = GAMEMODE_TYPE::BUBBLE, CLASSIC = GAMEMODE_TYPE::CLASSIC,
                            QUIZ = GAMEMODE_TYPE::QUIZ;
    constexpr Grouping nobody = Grouping::NONE, alone = Grouping::INDIVIDUAL, team = Grouping::TEAM,
                       triple = Grouping::TRIPLE, free = Grouping::FREE_TEAM;
    std::array<ModeRules, 77> rules{};
    struct Entry {
        GAMEMODE mode;
        ModeRules rules;
    };
    constexpr Entry entries[] = {
        {NONE, {GAMEMODE_TYPE::NONE, {}, nobody}},
        {INDIVIDUAL_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {INDIVIDUAL_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {TEAM_CLASSIC, {CLASSIC, 0, team}},
        {RANK_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {CHALLENGE_CLASSIC, {CLASSIC, 1, alone}},
        {CHALLENGE_BUBBLE, {BUBBLE, 1, alone}},
        {TEAM_BUBBLE, {BUBBLE, 0, team}},
        {TALKROOM, {CLASSIC, {}, nobody, SPECIAL}},
        {TITLE_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {TITLE_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {RANK_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {SMTB_CLASSIC, {CLASSIC, 0, triple}},
        {SMTB_BUBBLE, {BUBBLE, 0, triple}},
        {BOMB_BUBBLE, {BUBBLE, 0, team}},
        {BOMB_CLASSIC, {CLASSIC, 0, team}},
        {FAMBOMB_BUBBLE, {BUBBLE, 0, team}},
        {FAMBOMB_CLASSIC, {CLASSIC, 0, team}},
        {MEETING_CLASSIC, {CLASSIC, {}, team, ROTATION}},
        {MEETING_BUBBLE, {BUBBLE, {}, team, ROTATION}},
        {ROOM_PUNCHING, {CLASSIC, {}, {}, SPECIAL}},
        {QUIZ_KING, {QUIZ}},
        {ZOMBIE_CLASSIC, {CLASSIC, {}, alone, ROTATION | RECORD}},
        {ZOMBIE_BUBBLE, {BUBBLE, {}, alone, ROTATION | RECORD}},
        {ROTATION_INDIVIDUAL_CLASSIC, {CLASSIC, 1, alone, ROTATION | RECORD}},
        {ROTATION_INDIVIDUAL_BUBBLE, {BUBBLE, 1, alone, ROTATION | RECORD}},
        {ROTATION_TEAM_CLASSIC, {CLASSIC, 0, team, ROTATION}},
        {ROTATION_TEAM_BUBBLE, {BUBBLE, 0, team, ROTATION}},
        {ROTATION_SMTB_CLASSIC, {CLASSIC, 0, triple, ROTATION}},
        {ROTATION_SMTB_BUBBLE, {BUBBLE, 0, triple, ROTATION}},
        {ROTATION_BOMB_CLASSIC, {CLASSIC, 0, team, ROTATION}},
        {ROTATION_BOMB_BUBBLE, {BUBBLE, 0, team, ROTATION}},
        {QUIZ_TEAM, {QUIZ, {}, triple}},
        {RANK_INDIVIDUAL_BUBBLE, {BUBBLE, 1, alone, SPECIAL | TO_LOBBY | RECORD}},
        {RANK_INDIVIDUAL_CLASSIC, {CLASSIC, 1, alone, SPECIAL | TO_LOBBY | RECORD}},
        {QUIZ_RUDEVABRIDGE, {QUIZ}},
        {QUIZ_DICE_GOLD, {QUIZ}},
        {MONSTER_BUBBLE, {BUBBLE, 1, alone, RECORD}},
        {MONSTER_CLASSIC, {CLASSIC, 1, alone, RECORD}},
        {QUIZ_DICE_BEAT, {QUIZ, {}, {}, ROTATION}},
        {EXPLORER_BUBBLE, {BUBBLE, 1, team}},
        {EXPLORER_CLASSIC, {CLASSIC, 1, team}},
        {EXPLORER_RUZIZOZ_BUBBLE, {BUBBLE, 1, team}},
        {EXPLORER_RUZIZOZ_CLASSIC, {CLASSIC, 1, team}},
        {QUIZ_YUT_GOLD, {QUIZ, {}, free}},
        {QUIZ_YUT_BEAT, {QUIZ, {}, free, ROTATION}},
        {EXPLORER_ZODARAZO_CLASSIC, {CLASSIC, 1, alone}},
        {EXPLORER_ZODARAZO_BUBBLE, {BUBBLE, 1, alone}},
        {FROZEN_WORLD_CLASSIC, {CLASSIC, {}, alone, RECORD}},
        {FROZEN_WORLD_BUBBLE, {BUBBLE, {}, alone, RECORD}},
        {QVE_VERSUS, {BUBBLE}},
        {FIGURE_CLASSIC, {CLASSIC, 0, alone, RECORD}},
        {MOLE_CLASSIC, {CLASSIC, {}, alone}},
        {DANCE_FIGHTER_CLASSIC, {CLASSIC, 0, team}},
        {DANCE_FIGHTER_BUBBLE, {BUBBLE, 0, team}},
        {DANGEROUS_POOL_CLASSIC, {CLASSIC}},
        {DANGEROUS_POOL_BUBBLE, {BUBBLE}},
        {QUIZ_LIAR_GOLD, {QUIZ}},
        {WINTER_SURVIVAL_CLASSIC, {CLASSIC}},
        {WINTER_SURVIVAL_BUBBLE, {BUBBLE}},
        {TEAM_NPC_CLASSIC, {CLASSIC, 0, team}},
        {TEAM_NPC_BUBBLE, {BUBBLE, 0, team}},
        {TEAM_NPC_CLASSIC2, {CLASSIC, 0, team}},
        {TEAM_NPC_BUBBLE2, {BUBBLE, 0, team}},
        {QUIZ_ZOO_GOLD, {QUIZ, {}, alone}},
        {TEAM_JELLY_CAT_CLASSIC, {CLASSIC, 0, team}},
        {TEAM_JELLY_CAT_BUBBLE, {BUBBLE, 0, team}},
        {QUIZ_SUIKA_GOLD, {QUIZ, {}, alone}},
        {QVE_STORY, {BUBBLE}},
        {QVE_RAID, {BUBBLE}},
        {QVE_VERSUS_AI, {BUBBLE}},
    };
    for (const Entry& entry : entries) rules[size_t(entry.mode)] = entry.rules;
    return rules;
}();

const ModeRules& RulesOf(GAMEMODE mode) {
    static constexpr ModeRules unknown;
    return size_t(mode) < MODE_RULES.size() ? MODE_RULES[size_t(mode)] : unknown;
}

template <class T>
T Settled(const std::optional<T>& rule, T usual, const char* question) {
    if (!rule) DEBUG::Log(fmt::format("모드 확인 필요({})", question));
    return rule.value_or(usual);
}

bool IsOneOf(GAMEMODE mode, std::initializer_list<GAMEMODE> modes) {
    return std::ranges::find(modes, mode) != modes.end();
}

}  // namespace

namespace CustomFunction {

GAMEMODE_TYPE GetModeType(GAMEMODE mode) {
    return Settled(RulesOf(mode).type, GAMEMODE_TYPE::NONE, "GetModeType");
}
bool IsBubbleMode(GAMEMODE mode) {
    return GetModeType(mode) != GAMEMODE_TYPE::CLASSIC;
}
int GetModeSendType(GAMEMODE mode) {
    return Settled(RulesOf(mode).sendType, 1, "GetModeSendType");
}
GAMEMODE_TEAM GetModeTeam(GAMEMODE mode) {
    return Settled(RulesOf(mode).team, GAMEMODE_TEAM::NONE, "GetModeTeam");
}
bool IsRotationMode(GAMEMODE mode) {
    return RulesOf(mode).room & ROTATION;
}
bool IsNormalRoom(GAMEMODE mode) {
    return !(RulesOf(mode).room & (ROTATION | SPECIAL));
}
bool IsEnterableMode(GAMEMODE mode) {
    return !IsRotationMode(mode);
}
bool IsGotoLobbyGameMode(GAMEMODE mode) {
    return RulesOf(mode).room & (ROTATION | TO_LOBBY);
}
bool IsRegistableRecord(GAMEMODE mode) {
    return RulesOf(mode).room & RECORD;
}
bool IsIndividualRankingMatchingMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::RANK_INDIVIDUAL_BUBBLE, GAMEMODE::RANK_INDIVIDUAL_CLASSIC});
}
bool CheckFamMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::FAMBOMB_BUBBLE, GAMEMODE::FAMBOMB_CLASSIC});
}

bool CheckTalkRoom() {
    if (Waitingroom_State::Inst() && !IsNormalRoom(Waitingroom_State::Inst()->m_SelectMode())) return false;
    return !Scene::Find("TalkCheck");
}

bool IsQuizSubMenu(GAMEMODE mode) {
    return mode == GAMEMODE::QUIZ_SURVIVAL || GetModeType(mode) == GAMEMODE_TYPE::QUIZ;
}
bool IsFigureMode(GAMEMODE mode) {
    return mode == GAMEMODE::FIGURE_CLASSIC;
}
bool IsRecordGaugeActive(GAMEMODE mode) {
    return mode == GAMEMODE::FIGURE_CLASSIC;
}
bool IsMonsterMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::MONSTER_BUBBLE, GAMEMODE::MONSTER_CLASSIC});
}
bool IsNotSelectMusicAndStageMode(GAMEMODE mode) {
    return IsMonsterMode(mode) || GetRandomMusicLevelMode(mode) || IsPoolPartyMode(mode);
}
bool IsExplorerMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::EXPLORER_BUBBLE, GAMEMODE::EXPLORER_CLASSIC, GAMEMODE::EXPLORER_RUZIZOZ_BUBBLE,
                          GAMEMODE::EXPLORER_RUZIZOZ_CLASSIC});
}
bool IsZodaRazoMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::EXPLORER_ZODARAZO_CLASSIC, GAMEMODE::EXPLORER_ZODARAZO_BUBBLE});
}
bool IsNotUseFiltering(GAMEMODE mode) {
    return IsZodaRazoMode(mode);
}
bool IsNotContainRandomMusic(GAMEMODE mode) {
    return IsZodaRazoMode(mode);
}
bool IsTeamNpcMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::TEAM_NPC_CLASSIC, GAMEMODE::TEAM_NPC_BUBBLE, GAMEMODE::TEAM_NPC_CLASSIC2,
                          GAMEMODE::TEAM_NPC_BUBBLE2});
}
bool IsPoolPartyMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::DANGEROUS_POOL_CLASSIC, GAMEMODE::DANGEROUS_POOL_BUBBLE,
                          GAMEMODE::WINTER_SURVIVAL_CLASSIC, GAMEMODE::WINTER_SURVIVAL_BUBBLE});
}
bool IsLabMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::QVE_VERSUS, GAMEMODE::QVE_STORY, GAMEMODE::QVE_RAID, GAMEMODE::QVE_VERSUS_AI});
}
bool GetRandomMusicLevelMode(GAMEMODE mode) {
    return IsOneOf(mode, {GAMEMODE::FROZEN_WORLD_CLASSIC, GAMEMODE::FROZEN_WORLD_BUBBLE, GAMEMODE::FIGURE_CLASSIC});
}

bool PlayableThisMode(GAMEMODE mode) {
    auto info = TableManager::GetModeInfo(mode);
    if (!info) return false;
    int ticket = TicketOfMode(mode, info->isTest);
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    return !ticket || (inventory && inventory->GetItemCount(TABLE_TYPE::GENERAL, ticket) > 0);
}

bool GetRandomMusicLevelRange(GAMEMODE mode, int userLevelAverage, int& minMusicLevel, int& maxMusicLevel) {
    minMusicLevel = 1;
    maxMusicLevel = 10;
    if (mode != GAMEMODE::FROZEN_WORLD_CLASSIC && mode != GAMEMODE::FROZEN_WORLD_BUBBLE) return false;
    if (userLevelAverage < 6) {
        maxMusicLevel = 4;
    } else if (userLevelAverage < 11) {
        minMusicLevel = 5;
        maxMusicLevel = 8;
    } else {
        minMusicLevel = mode == GAMEMODE::FROZEN_WORLD_CLASSIC ? 5 : 7;
    }
    return true;
}

int GetLevelByCumulativeProbability(int randomValue, GAMEMODE mode) {
    struct Band {
        int upTo;
        int level;
    };
    auto pick = [&](std::initializer_list<Band> bands) {
        for (const Band& band : bands)
            if (randomValue <= band.upTo) return band.level;
        return std::prev(bands.end())->level;
    };
    if (mode == GAMEMODE::FIGURE_CLASSIC) return pick({{20, 4}, {30, 5}, {40, 6}, {80, 7}, {100, 8}});
    if (mode == GAMEMODE::MONSTER_CLASSIC) return pick({{10, 7}, {20, 10}, {50, 8}, {100, 9}});
    if (mode == GAMEMODE::MONSTER_BUBBLE) return pick({{10, 8}, {50, 10}, {100, 9}});
    return 0;
}

// Two equal teams of up to three players with the third one empty, or three of up to two.
bool MakeFreeTeamStart(int, int teamA, int teamB, int teamC) {
    std::array sizes{teamA, teamB, teamC};
    std::ranges::sort(sizes);
    if (sizes[1] != sizes[2] || sizes[2] < 1) return false;
    return sizes[0] == 0 ? sizes[2] <= 3 : sizes[0] == sizes[2] && sizes[2] <= 2;
}

}  // namespace CustomFunction
