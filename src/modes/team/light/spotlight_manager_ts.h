#pragma once
#include "play/stage/light/spotlight_manager.h"

// The light over several dancers. It stands in their middle, and tells the managers to take them back when it goes.
class SpotlightManager_TS : public SpotlightManager {
    COMPONENT(SpotlightManager_TS)
public:
    void OnCreate() override;

    void SetSpotlightUserSlots(std::vector<int> slotNumbers) override;  // none keeps those who are lit

    using SpotlightManager::OffSpotlight;
    void OffSpotlight(bool movePosY) override;  // the others stay below unless it is set
    void OffSpotlightImmediate() override;
    void OnSpotLightNotDance() override;  // nobody leaves the stage
    void ShowFiverEffect(bool isPlay) override;
    void PlayFiverEffect(float time) override;

protected:
    void DisconnectUser(int slot) override;
    bool PlaceLight() override;
    void OnShowEnds() override;

private:
    void SetCamera();
    Routine Co_PlayFiverEffect(float time);

    Routine m_cofever;
};
