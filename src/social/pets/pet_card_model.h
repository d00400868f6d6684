#pragma once
#include "social/pet_types.h"
#include "social/pets/pet_effect.h"
#include "social/pets/pet_portrait.h"

// The pet on its card. A finger turns it round and wakes it up, and what happens to it floats up in numbers.
class PetCardModel : public PetPortrait {
    COMPONENT(PetCardModel)
public:
    void OnCreate() override;

    void OnDrag(glm::vec2 delta);
    void OnPress(bool isPress);

    // The flash over the pet that the card shows.
    void Flash(bool isLevel, float playTimeScale);

private:
    void OnAction(ePET_ACTION_PLUG type, const std::string& param);
    void OnPatTag(PetTag tag, const std::string& param1, const std::string& param2);
    void ShowCare(int item);
    void OnTweenAction(glm::vec3 position, const std::string& text, const char* color, float delay);
    bool MayTouch() const;

    Ref<PetEffect> m_petEffect;
    Ref<PetTween> m_petTween;  // to copy
};
