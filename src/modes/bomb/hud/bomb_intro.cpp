/*
 * Fills the screen on which two teams meet, once the opening data of a bomb game arrives. Names
 * come from BombTeamName, while records follow the order of the list, red before blue.
 */
#include "modes/bomb/hud/bomb_intro.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "modes/bomb/bomb_team_info.h"
#include "modes/bomb/hud/fam_names.h"
#include "platform/ui/label.h"
#include "room/room_types.h"

REFLECT(BombIntro, Component, FIELDS(RedTeamNameLabel, BlueTeamNameLabel, RedTeamRecordLabel, BlueTeamRecordLabel))

void BombIntro::OnCreate() {
    EventHub::OnRecvInit_Bomb.Add(this, &BombIntro::SetFamInformation);
}

void BombIntro::SetFamInformation(TEAM, const std::vector<BombTeamInfo>& teams) {
    std::array records{RedTeamRecordLabel, BlueTeamRecordLabel};
    RedTeamNameLabel->SetText(BombTeamName(TEAM::TEAM_A));
    BlueTeamNameLabel->SetText(BombTeamName(TEAM::TEAM_B));
    // The smaller size bounds the loop: with one team in the list the blue record stays as it was.
    for (size_t i = 0; i < std::min(teams.size(), records.size()); ++i) {
        const auto& [team, life, users, win, draw, lose] = teams[i];
        records[i]->SetText(TextManager::GetText(TextEnum::Bomb_FamInformation, win, draw, lose));
    }
}
