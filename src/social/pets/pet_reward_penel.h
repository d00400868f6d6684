#pragma once
#include "social/pets/pet_panel.h"

class ItemPicture;
class Label;
class PetEffect;
class Sprite;

// The present that a grown and much loved pet brings, if it is lucky. A clean one is.
class PetReward_Penel : public PetPanel {
    COMPONENT(PetReward_Penel)
public:
    void Init(std::shared_ptr<ItemTableClass> reward);
    void Confirm();

private:
    void Step(SceneObject& view);
    Routine Claim();
    Routine Sparkle();

    std::shared_ptr<ItemTableClass> m_rewardItem;
    Ref<SceneObject> m_widgetInfo, m_widgetEffect, m_widgetResult_Success, m_widgetResult_Fail;
    Ref<Label> m_Info_labelSuccessPer, m_Info_labelPetClean, m_SuccessLabel;
    Ref<ItemPicture> m_InfoIcon, m_SuccessIcon;
    Ref<Sprite> m_SuccessFx;
    Ref<PetEffect> m_petEffect;
};
