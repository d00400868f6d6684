/*
 * Shows the room's level from the server as a number and a star. The room's option sets the mode
 * that Refresh goes by, and a user notice asks again in the same mode. Requests go out through
 * m_commandRoom, and its callback ShowLevel fills in the label and sprite.
 */
#include "room/slots/star_gauge.h"

#include "app/player_prefs_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_room.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_command_room.h"

REFLECT(StarGauge, Component, FIELDS(m_StarGauge, m_StarGaugeTooltip, m_StarGaugeSprite, m_StarGaugeLabel),
        METHODS(RequestExplorerModeLevel, ToggleStarGaugeTooltip))

const char* StarGauge::StarOf(int level) {
    // The bounds belong to the higher star: 19 is easy, 20 normal, 25 hard and 28 extreme.
    if (level < 20) return "stargauge_star_easy";
    if (level < 25) return "stargauge_star_normal";
    return level < 28 ? "stargauge_star_hard" : "stargauge_star_extreme";
}

void StarGauge::OnCreate() {
    m_commandRoom = MakeRequest<NetComponent_CommandRoom>();
    m_commandRoom->SuccessCallbackTypeResult.Add(this, &StarGauge::ShowLevel);
    EventHub::OnChangeGameMode.Add(this, &StarGauge::OnChangeGameMode);
    EventHub::OnChangeGameRoomOption.Add(this, &StarGauge::OnChangeGameRoomOption);
    EventHub::OnRefreshFuntion_UserNotify.Add(this, &StarGauge::Refresh);
}

void StarGauge::OnDestroy() {
    m_commandRoom.reset();
    // Saves the last level received, or 0 if none came.
    PlayerPrefsManager::SetExplorerModeLevel(m_explorerModeLevel);
}

void StarGauge::OnChangeGameMode(GAMEMODE mode) {
    m_StarGauge->SetActive(ModeRoom::Of(mode).hasStars);
    m_StarGaugeTooltip->SetActive(false);
    // Stands in for the number until an answer arrives.
    m_StarGaugeLabel->SetText("...");
}

void StarGauge::OnChangeGameRoomOption(const std::shared_ptr<GameRoomOption>& option) {
    m_currentMode = option->m_Mode;
    Refresh();
}

void StarGauge::Refresh() {
    if (ModeRoom::Of(m_currentMode).hasStars) RequestExplorerModeLevel();
}

void StarGauge::RequestExplorerModeLevel() {
    m_commandRoom->ReqExplorerModeLevel();
}

void StarGauge::ShowLevel(int type, int level) {
    constexpr int EXPLORER_MODE_LEVEL = 1;
    // The callback carries a type with its result, and other types must not overwrite the level.
    if (type != EXPLORER_MODE_LEVEL) return;
    m_explorerModeLevel = level;
    m_StarGaugeLabel->SetText(fmt::format("X {}", level));
    m_StarGaugeSprite->SetSpriteName(StarOf(level));
}

void StarGauge::ToggleStarGaugeTooltip() {
    m_StarGaugeTooltip->SetActive(!m_StarGaugeTooltip->IsSelfActive());
}
