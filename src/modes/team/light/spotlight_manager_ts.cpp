/*
 * Lights several dancers at once from the middle of their feet. SetSpotlightUserSlots fills
 * m_litSlots, and that list then decides both the camera and, in PlaceLight, where the light
 * stands. DisconnectUser shortens it and switches the light off when nobody is left.
 */
#include "modes/team/light/spotlight_manager_ts.h"

#include "events/event_hub.h"
#include "platform/stage/renderer.h"

REFLECT(SpotlightManager_TS, SpotlightManager)

static constexpr int VIEW_OF_SEVERAL = 32;
static constexpr float WAIST = 0.9f;

void SpotlightManager_TS::OnCreate() {
    SpotlightManager::OnCreate();
    if (auto cone = m_spotlightRoot->FindChild("teamSpotlight/teamspotlight")) m_spotlightRenderer = cone->Get<Renderer>();
    if (auto disc = m_spotlightRoot->FindChild("teamSpotlight/teamspotbottom"))
        m_spotBottomRenderer = disc->Get<Renderer>();
    m_litSlots.clear();
}

// ---- Who

void SpotlightManager_TS::SetSpotlightUserSlots(std::vector<int> slotNumbers) {
    // Each slot may stand here once: a double would pull the middle towards that dancer and make
    // SetCamera take one dancer for several.
    std::vector<int> lit;
    for (int slot : slotNumbers)
        if (slot >= 0 && !std::ranges::count(lit, slot)) lit.push_back(slot);
    if (lit.empty()) return;
    m_litSlots = std::move(lit);
    if (m_turnOn) SendOthersBelow();
    SetCamera();
}

void SpotlightManager_TS::SetCamera() {
    if (m_litSlots.size() > 1) EventHub::SetFOV(VIEW_OF_SEVERAL);
    if (m_litSlots.size() == 1) FitCameraTo(m_litSlots.front());
}

void SpotlightManager_TS::DisconnectUser(int slot) {
    SpotlightManager::DisconnectUser(slot);
    // Somebody who was not lit leaves the camera and the light as they are.
    if (std::erase(m_litSlots, slot) == 0) return;
    SetCamera();
    if (m_litSlots.empty()) OffSpotlight();  // or the stage would stay dark and bare
}

bool SpotlightManager_TS::PlaceLight() {
    glm::vec3 sum{0};
    float count = 0;
    for (int slot : m_litSlots) {
        Footing footing = m_footings.get(slot);
        if (footing.HasBody()) sum += footing.FootStep(), ++count;
    }
    // Without a body there is no mean to take, so the light stays where it was and nothing is
    // divided by zero. Feet at x = 0, 2 and 4 would put it at 2.
    if (count == 0) return true;
    m_spotlightRoot->SetPosition(sum / count);
    m_targetTF->SetPosition(sum / count + glm::vec3(0, WAIST, 0));
    return true;
}

// ---- On and off

void SpotlightManager_TS::OnShowEnds() {
    EventHub::ReturnOwnPosition();
}

void SpotlightManager_TS::OffSpotlight(bool movePosY) {
    if (!m_turnOn) return;
    // Without movePosY the light goes out but the others stay below, to be brought back by
    // somebody else.
    if (movePosY) BringAllBack();
    TurnOff();
}

// Whoever lights again at once sends the others below anew; after a game's end its ceremony needs them.
void SpotlightManager_TS::OffSpotlightImmediate() {
    if (m_turnOn) BringAllBack();
    SpotlightManager::OffSpotlightImmediate();
}

void SpotlightManager_TS::OnSpotLightNotDance() {
    if (!m_turnOn) TurnOn();
}

void SpotlightManager_TS::ShowFiverEffect(bool isPlay) {
    // A timed effect that is still waiting would otherwise end the one shown here when its time is
    // up.
    m_cofever.Stop();
    if (isPlay)
        ShowFeverEffect();
    else
        StopFeverEffect();
}

void SpotlightManager_TS::PlayFiverEffect(float time) {
    // The latest call sets the time: 5 seconds asked for again after 2 end 7 seconds after the
    // first call.
    m_cofever.Stop();
    m_cofever = Co_PlayFiverEffect(time);
}

Routine SpotlightManager_TS::Co_PlayFiverEffect(float time) {
    ShowFeverEffect();
    co_await Seconds(time);
    StopFeverEffect();
}
