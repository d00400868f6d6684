/*
 * Opens the daily challenge at a tap, and moves a flare through a list of positions.
 */
#include "lobby/corner/small_lobby_widgets.h"

#include "social/challenge/daily_challenge_manager.h"

REFLECT(DailyChallengeButton, Component, METHODS(OnDailyChallenge))
REFLECT(RandomSpotFlare, Component, FIELDS(FlareTexture, SpotPositions))

void DailyChallengeButton::OnDailyChallenge() {
    DailyChallengeManager::Inst()->Open();
}

Routine RandomSpotFlare::VisitSpots() {
    // An empty list ends the loop before the remainder could divide by zero.
    for (size_t spot = 0; !SpotPositions.empty(); spot = (spot + 1) % SpotPositions.size()) {
        FlareTexture->SetLocalPosition(SpotPositions[spot]);
        co_await Seconds(0.1);
    }
}
