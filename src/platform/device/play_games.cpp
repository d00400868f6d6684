#include "platform/device/play_games.h"

namespace {
std::unique_ptr<PlayGames>& PlayGamesInUse() {
    static std::unique_ptr<PlayGames> service;
    return service;
}
}  // namespace

PlayGames& PlayGames::Inst() {
    if (!PlayGamesInUse()) PlayGamesInUse() = std::make_unique<PlayGames>();
    return *PlayGamesInUse();
}

void PlayGames::Replace(std::unique_ptr<PlayGames> service) { PlayGamesInUse() = std::move(service); }
