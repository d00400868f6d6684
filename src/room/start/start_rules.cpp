/*
 * Decides whether a game may start and whether the player may get ready. The checks run in a fixed
 * order, and the first that fails supplies the text. What differs by mode comes from its ModeRoom:
 * team conditions, other conditions, stake and the look of the button. CheckStake serves both
 * CheckStart and CheckReady, so a playing master is held to the same price as the others.
 */
#include "room/start/start_rules.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "games/game_records.h"
#include "platform/scene/log.h"
#include "play/row/mode_room.h"
#include "room/start/line_ups.h"
#include "room/state/waitingroom_state.h"

namespace StartRules {
namespace {

using Room = const Waitingroom_State&;

// An empty optional means that nothing stands in the way.
Refusal Unless(bool holds, TextEnum text) {
    return holds ? Refusal() : TextManager::GetText(text);
}

// In these rooms nobody plays.
std::optional<TextEnum> WhyNothingStarts(GAMEMODE mode) {
    if (mode == GAMEMODE::TALKROOM) return TextEnum::StartGame_Error_TalkRoom;
    if (mode == GAMEMODE::ROOM_PUNCHING) return TextEnum::Error_CannotUseAtEvent;
    return std::nullopt;
}

// The order of the list decides which text is shown when several conditions fail; an empty list
// passes.
Refusal Check(Room room, const std::vector<ModeRoom::Condition>& conditions) {
    for (const ModeRoom::Condition& condition : conditions)
        if (!condition.holds(room)) return TextManager::GetText(condition.otherwise);
    return {};
}

Refusal CheckTeams(Room room) {
    if (!room.IsTeamMode()) return {};
    const ModeRoom& mode = ModeRoom::Of(room.m_SelectMode());
    // A mode's own team conditions replace the general line-up test below; they don't add to it.
    if (!mode.teams.empty()) return Check(room, mode.teams);
    GAMEMODE_TEAM kind = room.GetTeamMode();
    ModeRoom::LineUp fits = kind == GAMEMODE_TEAM::TEAM        ? LineUps::EvenTeams
                            : kind == GAMEMODE_TEAM::FREE_TEAM ? LineUps::FreeTeams
                                                               : LineUps::Pairs;
    return Unless(fits(room), TextEnum::StartGame_Error_TeamCount);
}

Refusal CheckStake(const ModeRoom& mode, int players) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // A mode that takes the daily ticket is settled here, and its stake is not looked at.
    if (mode.takesDailyTicket) return Unless(player.NPC_TICKET() > 0, TextEnum::TICKET_EMPTY);
    if (!mode.stake.least) return {};
    std::optional<int> least = mode.stake.least(players, mode.stake.goods);
    // No amount is known for this number of players. The empty text is also the mark by which
    // CheckReady knows to write its log entry.
    if (!least) return "";
    int64_t owned = mode.stake.goods == DiceGoodsType::Gold ? int64_t(player.Gold()) : player.GameMoney();
    // With a least amount of 500, owning 500 passes and 499 is refused with the 500 put into the
    // text.
    return owned >= *least ? Refusal() : TextManager::GetText(mode.stake.tooPoor, *least);
}

}  // namespace

bool LooksReady(Room room) {
    if (room.UserCount() == 0 || !room.AllReady() || !room.AllDown() || WhyNothingStarts(room.m_SelectMode()))
        return false;
    // Teams, stake and the mode's other conditions aren't asked here, so CheckStart may still
    // refuse under a lit button.
    ModeRoom::LineUp looksReady = ModeRoom::Of(room.m_SelectMode()).looksReady;
    return !looksReady || looksReady(room);
}

Refusal CheckStart(Room room) {
    // This has to be asked on its own: in a room without players nobody lacks the song, so
    // AllDown_Player would pass.
    if (room.UserCount() == 0) return TextManager::GetText(TextEnum::obserb_nouser);
    if (!room.AllDown_Player()) return TextManager::GetText(TextEnum::StartGame_Error_Download);
    if (!room.AllDown_Observer()) return TextManager::GetText(TextEnum::StartGame_Error_Download_Observer);
    if (!room.AllReady()) return TextManager::GetText(TextEnum::StartGame_Error_AllReady);
    if (auto text = WhyNothingStarts(room.m_SelectMode())) return TextManager::GetText(*text);
    if (Refusal refusal = CheckTeams(room)) return refusal;
    const ModeRoom& mode = ModeRoom::Of(room.m_SelectMode());
    if (Refusal refusal = Check(room, mode.others)) return refusal;
    // A master who only watches stakes nothing.
    return PlayerInfo::Inst()->IsObserver() ? Refusal() : CheckStake(mode, room.UserCount());
}

Refusal CheckReady(Room room) {
    const ModeRoom& mode = ModeRoom::Of(room.m_SelectMode());
    Refusal refusal = CheckStake(mode, room.UserCount());
    // A player who may get ready has an empty optional, which doesn't equal an empty text, so
    // nothing is logged for them.
    if (refusal == "" && mode.stake.nameInLog)
        Log::Error("Error {} MoneyTable Null - UserCount : {}, GoodsType : {}", mode.stake.nameInLog, room.UserCount(),
                   EnumName(mode.stake.goods));
    return refusal;
}

}  // namespace StartRules
