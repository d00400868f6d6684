/*
 * Names a team after the first of its dancers with a fam name, if this is a fam match, and
 * otherwise takes a default text.
 */
#include "modes/bomb/hud/fam_names.h"

#include "avatar/model/user_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "modes/bomb/bomb_ceremonies.h"
#include "play/stage/dancers/char_manager_ingame.h"

std::string BombTeamName(TEAM team) {
    if (BombCeremonies::IsFamMatch())
        for (const auto& user : CharManager_Ingame::Find()->Info())
            if (user->m_Team == team && !user->FamName.empty()) return user->FamName;
    // Any team but A gets the blue default, even NONE.
    return TextManager::GetText(team == TEAM::TEAM_A ? TextEnum::Bomb_RedTeamDefaultName
                                                     : TextEnum::Bomb_BlueTeamDefaultName);
}
