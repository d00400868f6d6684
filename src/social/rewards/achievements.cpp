/*
 * Reports finished tutorials and games to the achievement service of the device, for players who
 * are logged in with Google. The public functions only choose a name; Report finds its number in a
 * built-in table, sends it, and notes an accepted one in the settings, so that later calls stop
 * early.
 */
#include "social/rewards/achievements.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/template/json_node.h"

// Its name in the settings also leads to the number under which the maker knows it.
static void Report(const std::string& name) {
    PlayerInfo& player = *PlayerInfo::Inst();
    if (player.m_LoginType != LOGIN_TYPE::GOOGLE || Settings::Has(name)) return;
    // Without the file an empty object is searched, so the name isn't found and only the log tells
    // of it.
    JsonNode numbers = JsonNode::Parse(Files::ReadBuiltin("achievements.json").value_or("{}"));
    const JsonNode* number = numbers.Find(name);
    if (!number) return Log::Error("The achievement {} has no number", name);
    auto remember = [name](bool isAccepted) {
        if (isAccepted) Settings::SetInt(name, 1);  // else it is reported again the next time
    };
    Device::Achievements().Report(number->text, 100, {player, remember});
}

void Achievements::SuccessTutorial_Bubble() {
    Report("SuccessTutorial_Bubble");
}

void Achievements::SuccessTutorial_Classic() {
    Report("SuccessTutorial_Classic");
}

void Achievements::PlayMode(GAMEMODE mode) {
    static const std::map<GAMEMODE, std::string> NAMES = {{GAMEMODE::INDIVIDUAL_BUBBLE, "SuccessPlay_Bubble"},
                                                          {GAMEMODE::TEAM_BUBBLE, "SuccessPlay_BubbleTeam"},
                                                          {GAMEMODE::INDIVIDUAL_CLASSIC, "SuccessPlay_Classic"},
                                                          {GAMEMODE::TEAM_CLASSIC, "SuccessPlay_Classic_Team"}};
    // A mode without an entry is passed over silently.
    if (auto found = NAMES.find(mode); found != NAMES.end()) Report(found->second);
}
