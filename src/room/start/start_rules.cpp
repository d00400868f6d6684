#include "room/start/start_rules.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "games/game_records.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "room/state/waitingroom_state.h"

namespace StartRules {
namespace {

using Room = const Waitingroom_State&;
using Test = bool (*)(Room);

// ---- Line-ups

bool Always(Room) {
    return true;
}
bool Never(Room) {
    return false;
}
template <int LEAST>
bool AtLeast(Room room) {
    return room.UserCount() >= LEAST;
}
bool EvenTeams(Room room) {
    return room.CountTeamA() == room.CountTeamB();
}
bool ThreeEach(Room room) {
    return EvenTeams(room) && room.CountTeamA() == 3;
}
bool TwoOrThreeEach(Room room) {
    return EvenTeams(room) && (room.CountTeamA() == 2 || room.CountTeamA() == 3);
}
bool TwoFams(Room room) {
    return room.CheckFamMatching();
}
bool TwoFullFams(Room room) {
    return TwoFams(room) && TwoOrThreeEach(room);
}

bool Pairs(Room room) {
    std::array teams{room.CountTeamA(), room.CountTeamB(), room.CountTeamC()};
    auto pairs = std::ranges::count(teams, 2);
    return pairs >= 2 && pairs + std::ranges::count(teams, 0) == 3;
}

bool FreeTeams(Room room) {
    return CustomFunction::MakeFreeTeamStart(room.UserCount(), room.CountTeamA(), room.CountTeamB(), room.CountTeamC());
}

// ---- The table

enum class Stake { None, Dice, Yut, Zoo, Liar, MergeGame, Ticket };

struct Rule {
    std::vector<GAMEMODE> modes;
    Test looksReady = Always;
    Test mayStart = Always;  // beside what its kind of teams asks for
    TextEnum otherwise{};
    Stake stake = Stake::None;
    DiceGoodsType goods = DiceGoodsType::Gold;
    TextEnum tooPoor{};
};

const Rule& RuleOf(GAMEMODE mode) {
    using enum GAMEMODE;
    using enum DiceGoodsType;
    using T = TextEnum;
    // clang-format off
    static const Rule ANY, RULES[] = {
        {{TALKROOM}, Never, Never, T::StartGame_Error_TalkRoom},
        {{ROOM_PUNCHING}, Never, Never, T::Error_CannotUseAtEvent},
        {{TEAM_CLASSIC, TEAM_BUBBLE, ROTATION_TEAM_CLASSIC, ROTATION_TEAM_BUBBLE, TEAM_JELLY_CAT_CLASSIC,
          TEAM_JELLY_CAT_BUBBLE}, EvenTeams},
        {{SMTB_CLASSIC, SMTB_BUBBLE, ROTATION_SMTB_CLASSIC, ROTATION_SMTB_BUBBLE, QUIZ_TEAM}, Pairs},
        {{TITLE_CLASSIC, TITLE_BUBBLE, MONSTER_BUBBLE, MONSTER_CLASSIC}, AtLeast<2>, AtLeast<2>, T::TitleMatch_Error01},
        {{BOMB_BUBBLE, BOMB_CLASSIC, ROTATION_BOMB_CLASSIC, ROTATION_BOMB_BUBBLE, DANCE_FIGHTER_CLASSIC,
          DANCE_FIGHTER_BUBBLE}, TwoOrThreeEach},
        {{FAMBOMB_BUBBLE, FAMBOMB_CLASSIC}, TwoFullFams, TwoFams, T::StartGame_Error_Condition},
        {{EXPLORER_BUBBLE, EXPLORER_CLASSIC, EXPLORER_RUZIZOZ_BUBBLE, EXPLORER_RUZIZOZ_CLASSIC}, ThreeEach},
        {{EXPLORER_ZODARAZO_CLASSIC, EXPLORER_ZODARAZO_BUBBLE, FIGURE_CLASSIC, DANGEROUS_POOL_CLASSIC,
          DANGEROUS_POOL_BUBBLE, WINTER_SURVIVAL_CLASSIC, WINTER_SURVIVAL_BUBBLE},
         AtLeast<6>, AtLeast<6>, T::StartGame_Error_Condition},
        {{TEAM_NPC_CLASSIC2, TEAM_NPC_BUBBLE2}, Always, Always, {}, Stake::Ticket},
        {{QUIZ_DICE_GOLD}, Always, AtLeast<2>, T::TitleMatch_Error01, Stake::Dice, Gold, T::Dice_GameStart_Warning_Gold},
        {{QUIZ_DICE_BEAT}, Always, AtLeast<2>, T::TitleMatch_Error01, Stake::Dice, Beat, T::Dice_GameStart_Warning_Beat},
        {{QUIZ_YUT_GOLD}, FreeTeams, Always, {}, Stake::Yut, Gold, T::YutGame_MoneyEmpty},
        {{QUIZ_YUT_BEAT}, FreeTeams, Always, {}, Stake::Yut, Beat, T::YutGame_MoneyEmpty},
        {{QUIZ_LIAR_GOLD}, Always, AtLeast<4>, T::StartGame_Error_Condition, Stake::Liar, Gold, T::YutGame_MoneyEmpty},
        {{QUIZ_ZOO_GOLD}, Always, AtLeast<2>, T::TitleMatch_Error01, Stake::Zoo, Gold, T::ZooZoo_MoneyEmpty},
        {{QUIZ_SUIKA_GOLD}, Always, Always, {}, Stake::MergeGame, Gold, T::SuikaMode_Min_Gold},
    };
    // clang-format on
    for (const Rule& rule : RULES)
        if (std::ranges::count(rule.modes, mode)) return rule;
    return ANY;
}

// ---- The checks

Refusal Unless(bool holds, TextEnum text) {
    return holds ? Refusal() : TextManager::GetText(text);
}

Refusal CheckTeams(Room room) {
    constexpr TextEnum WRONG_TEAMS = TextEnum::StartGame_Error_TeamCount;
    GAMEMODE mode = room.m_SelectMode();
    if (!room.IsTeamMode()) return {};
    if (CustomFunction::IsExplorerMode(mode)) {
        if (!CustomFunction::PlayableThisMode(mode)) return TextManager::GetText(TextEnum::CannotStartGame_NoItem);
        if (PlayerInfo::Inst()->IsObserver()) return TextManager::GetText(TextEnum::CannotStartThisMode_Observer);
        return Unless(AtLeast<6>(room) && EvenTeams(room), WRONG_TEAMS);
    }
    if (CustomFunction::IsTeamNpcMode(mode)) return Unless(room.CountTeamA() >= 1, TextEnum::NPCMODE_Personal_Low);
    if (mode == GAMEMODE::MEETING_CLASSIC || mode == GAMEMODE::MEETING_BUBBLE)
        return Unless(AtLeast<6>(room), WRONG_TEAMS);
    GAMEMODE_TEAM kind = room.GetTeamMode();
    Test fits = kind == GAMEMODE_TEAM::TEAM ? EvenTeams : kind == GAMEMODE_TEAM::FREE_TEAM ? FreeTeams : Pairs;
    return Unless(fits(room), WRONG_TEAMS);
}

// It stands in the text that tells of it, so that it can change without a new build.
int MergeGameStake() {
    std::string digits = TextManager::GetText(TextEnum::SuikaMode_Min_Gold);
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    return Culture::ParseInt(digits).value_or(500);
}

std::optional<int> StakeOf(const Rule& rule, int players) {
    auto least = [](const auto& row) { return row ? std::optional(row->minimumMoney) : std::nullopt; };
    switch (rule.stake) {
        case Stake::Dice:
            return least(TableManager::GetDiceMoneyData(std::max(players, 2), rule.goods));
        case Stake::Yut:
            return least(TableManager::GetYutMoneyData(players, rule.goods));
        case Stake::Zoo:
            return least(TableManager::GetZooMoneyData(players, rule.goods));
        case Stake::Liar:
            return least(TableManager::GetQuizMoneyData(GAMEMODE::QUIZ_LIAR_GOLD, rule.goods));
        default:
            return MergeGameStake();
    }
}

Refusal CheckStake(const Rule& rule, int players) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (rule.stake == Stake::None) return {};
    if (rule.stake == Stake::Ticket) return Unless(player.NPC_TICKET() > 0, TextEnum::TICKET_EMPTY);
    std::optional<int> stake = StakeOf(rule, players);
    if (!stake) return "";
    int64_t owned = rule.goods == DiceGoodsType::Gold ? int64_t(player.Gold()) : player.GameMoney();
    return owned >= *stake ? Refusal() : TextManager::GetText(rule.tooPoor, *stake);
}

}  // namespace

bool LooksReady(Room room) {
    return room.UserCount() > 0 && room.AllReady() && room.AllDown() && RuleOf(room.m_SelectMode()).looksReady(room);
}

Refusal CheckStart(Room room) {
    const Rule& rule = RuleOf(room.m_SelectMode());
    if (room.UserCount() == 0) return TextManager::GetText(TextEnum::obserb_nouser);
    if (!room.AllDown_Player()) return TextManager::GetText(TextEnum::StartGame_Error_Download);
    if (!room.AllDown_Observer()) return TextManager::GetText(TextEnum::StartGame_Error_Download_Observer);
    if (!room.AllReady()) return TextManager::GetText(TextEnum::StartGame_Error_AllReady);
    if (Refusal refusal = CheckTeams(room)) return refusal;
    if (!rule.mayStart(room)) return TextManager::GetText(rule.otherwise);
    return PlayerInfo::Inst()->IsObserver() ? Refusal() : CheckStake(rule, room.UserCount());
}

Refusal CheckReady(Room room) {
    const Rule& rule = RuleOf(room.m_SelectMode());
    Refusal refusal = CheckStake(rule, room.UserCount());
    if (refusal == "" && rule.stake != Stake::Liar) {
        const char* game = rule.stake == Stake::Dice ? "DiceOfFate" : rule.stake == Stake::Yut ? "yutGame" : "ZooZoo";
        Log::Error("Error {} MoneyTable Null - UserCount : {}, GoodsType : {}", game, room.UserCount(),
                   EnumName(rule.goods));
    }
    return refusal;
}

}  // namespace StartRules
