#pragma once
#include "core/popups/small_popups.h"

// The picture of a room that an item opens, and the bonuses that it brings.
class Texture_WaitingRoomInfoPopup : public Texture_Popup {
    COMPONENT(Texture_WaitingRoomInfoPopup)
public:
    // Experience, beat, fam and couple. What is 0 isn't shown, and the others close up.
    void SetBonusParam(const std::array<uint32_t, 4>& bonus);

private:
    std::vector<Ref<Label>> lbBonus, lbBonusValue;
    glm::vec3 vStartPos{79, 35, 0};
    float fLineWidth = 150;
    float fLineHeight = -21;
};
