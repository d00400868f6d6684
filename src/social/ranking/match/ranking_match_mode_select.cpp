/*
 * Lets the player choose between the two ranking modes. Both buttons end in Select, which stores
 * the mode and closes the popup, while the close button leaves the mode alone.
 */
#include "social/ranking/match/ranking_match_mode_select.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/label.h"

REFLECT(RankingMatch_ModeSelect, Popup_Base, FIELDS(Title, Context),
        METHODS(SelectBubbleMode, SelectClassicMode, CloseSelectMode))

void RankingMatch_ModeSelect::CloseSelectMode() {
    CloseAs(UITYPE::RANKING_MATCH_MODE);
}

void RankingMatch_ModeSelect::OnCreate() {
    ListenToClosing();
    Title->SetText(TextManager::GetText(TextEnum::RankingModeSelectTitle));
    Context->SetText(TextManager::GetText(TextEnum::RankingModeSelectContext));
}

void RankingMatch_ModeSelect::SelectBubbleMode() {
    Select(GAMEMODE::RANK_BUBBLE);
}

void RankingMatch_ModeSelect::SelectClassicMode() {
    Select(GAMEMODE::RANK_CLASSIC);
}

// The mode is stored before EndEventFunction is called, so whatever that sets off already finds
// the new choice.
void RankingMatch_ModeSelect::Select(GAMEMODE mode) {
    PlayerInfo::Inst()->SelectGameMode(mode);
    CloseSelectMode();
    EndEventFunction();
}
