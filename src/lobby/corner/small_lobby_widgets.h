/*
 * Declares two small lobby components: a button handler for the daily challenge and a flare that
 * sets off in OnStart.
 */
#pragma once
#include "platform/scene/scene_object.h"

class DailyChallengeButton : public Component {
    COMPONENT(DailyChallengeButton)
public:
    void OnDailyChallenge();
};

// Lets a flare jump from spot to spot.
class RandomSpotFlare : public Component {
    COMPONENT(RandomSpotFlare)
public:
    void OnStart() override { VisitSpots(); }

private:
    Routine VisitSpots();

    Ref<SceneObject> FlareTexture;
    std::vector<glm::vec3> SpotPositions;
};
