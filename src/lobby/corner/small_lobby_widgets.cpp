#include "lobby/corner/small_lobby_widgets.h"

REFLECT(DailyChallengeButton, Component, METHODS(OnDailyChallenge))
REFLECT(RandomSpotFlare, Component, FIELDS(FlareTexture, SpotPositions))

void DailyChallengeButton::OnDailyChallenge() {
    // pending: DailyChallengeManager.Open
}

Routine RandomSpotFlare::VisitSpots() {
    for (size_t spot = 0; !SpotPositions.empty(); spot = (spot + 1) % SpotPositions.size()) {
        FlareTexture->SetLocalPosition(SpotPositions[spot]);
        co_await Seconds(0.1);
    }
}
