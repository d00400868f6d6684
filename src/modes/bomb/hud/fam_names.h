#pragma once

enum class TEAM : int;

// The fam that dances for this team, or the team's colour where it is none.
std::string BombTeamName(TEAM team);
