/*
 * Collects the distinct teams of the dancers on stage, sorted by their enum value, and gives each
 * a place across the screen.
 */
#include "modes/show/show_teams.h"

#include "avatar/model/user_info.h"
#include "play/stage/dancers/char_manager_ingame.h"

std::vector<TEAM> TeamsOfShow() {
    std::set<TEAM> teams;
    if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find())
        for (const auto& user : dancers->Info())
            if (user->m_Team >= TEAM::TEAM_A && user->m_Team <= TEAM::TEAM_C) teams.insert(user->m_Team);
    return {teams.begin(), teams.end()};
}

float PlaceAcross(size_t teams, size_t index) {
    // Three teams stand at -380, 0 and 380.
    if (teams > 2) return 380 * (float(index) - 1);
    return index == 0 ? -250 : 250;
}
