#pragma once

enum class GENDER : int;
enum class TEAM : int;

// How a player is known where everybody goes by another name, in a room as in its game.
namespace CustomFunction {

std::string GetAnonymousNickName(const std::string& userName);
GENDER GetMeetingGender(const std::string& userName);
TEAM GetTeamByNickName(const std::string& userName);

}  // namespace CustomFunction
