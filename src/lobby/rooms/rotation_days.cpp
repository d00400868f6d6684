/*
 * Holds the table that leads from a day's kind of rotation room to its two modes and its picture,
 * and the small components that show this on the lobby's tiles. RotationModeSprite takes its
 * button's pictures from RotationDay::Of. StyleSign and MeetingRoomModeSprite read the player's
 * style once when created and then follow the event that tells of a change.
 */
#include "lobby/rooms/rotation_days.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/tables/table_manager.h"
#include "events/event_hub.h"
#include "games/game_records.h"
#include "games/least_money.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"

REFLECT(RotationModeSprite, Component)
REFLECT(StyleSign, Component)
REFLECT(MeetingRoomModeSprite, Component)

RotationDay RotationDay::Of(RotationGameMode day) {
    using Day = RotationGameMode;
    using enum GAMEMODE;
    // NONE, MEETING and ZUZULAND have no row. Dice and yut name the same mode twice, as they have
    // no styles; SetMode relies on that to hide the style sign.
    static constexpr RotationDay days[] = {
        {Day::NORMAL, ROTATION_INDIVIDUAL_CLASSIC, ROTATION_INDIVIDUAL_BUBBLE, "lobby_slot_week_classic"},
        {Day::TEAM, ROTATION_TEAM_CLASSIC, ROTATION_TEAM_BUBBLE, "lobby_slot_week_survival"},
        {Day::SMTB, ROTATION_SMTB_CLASSIC, ROTATION_SMTB_BUBBLE, "lobby_slot_week_smtb"},
        {Day::BOMB, ROTATION_BOMB_CLASSIC, ROTATION_BOMB_BUBBLE, "lobby_slot_week_bomb"},
        {Day::ZOMBIE, ZOMBIE_CLASSIC, ZOMBIE_BUBBLE, "lobby_slot_week_zombie"},
        {Day::DICE, QUIZ_DICE_BEAT, QUIZ_DICE_BEAT, "lobby_slot_week_dice"},
        {Day::YUT, QUIZ_YUT_BEAT, QUIZ_YUT_BEAT, "lobby_slot_week_yut"},
    };
    auto found = std::ranges::find(days, day, &RotationDay::day);
    return found == std::end(days) ? RotationDay() : *found;
}

// Reads the row for a full room of six. On a day without stakes no table is asked, and LeastMoney
// gets a null row.
std::optional<int> RotationDay::SmallestStake() const {
    constexpr int FULL_ROOM = 6;
    std::shared_ptr<const BOARD_MONEY_DATA> row;
    if (day == RotationGameMode::DICE) row = TableManager::GetDiceMoneyData(FULL_ROOM, DiceGoodsType::Beat);
    if (day == RotationGameMode::YUT) row = TableManager::GetYutMoneyData(FULL_ROOM, DiceGoodsType::Beat);
    return LeastMoney(row);
}

void RotationModeSprite::SetMode(RotationGameMode mode) {
    RotationDay day = RotationDay::Of(mode);
    // Only a day without a row lacks a picture; button and sign then stay as they were.
    if (!day.picture) return;
    Button& button = *Object().Get<Button>();
    button.SetNormalSprite(day.picture);
    // Each picture needs a partner for the pressed state, such as "lobby_slot_week_bomb_click".
    button.SetPressedSprite(std::string(day.picture) + "_click");
    Object().GetInChildren<StyleSign>(true)->Object().SetActive(day.classic != day.bubble);
}

void StyleSign::OnCreate() {
    // The event tells only of later changes, so the present style is shown here first.
    Show(PlayerInfo::GetGameMode());
    EventHub::OnChangeRankingMatchModeType.Add(this, &StyleSign::Show);
}

void StyleSign::Show(GAMEMODE style) {
    Object().Get<Sprite>()->SetSpriteName(style == GAMEMODE::RANK_CLASSIC ? "style_classic" : "style_bubble");
}

void MeetingRoomModeSprite::OnCreate() {
    SetMeetingModeSprite(PlayerInfo::GetGameMode());
    EventHub::OnChangeRankingMatchModeType.Add(this, &MeetingRoomModeSprite::SetMeetingModeSprite);
}

void MeetingRoomModeSprite::SetMeetingModeSprite(GAMEMODE mode) {
    if (mode == GAMEMODE::RANK_CLASSIC || mode == GAMEMODE::RANK_BUBBLE)
        Object().Get<Sprite>()->SetSpriteName("lobby_slot_meeting_base");
}
