#pragma once
#include "social/pets/pet_panel.h"

class Button;
class Label;
class PetEffect;
class Sprite;

// Raises one of a pet's bonuses by a grade, for a stone and with some luck.
class PetGrade_Panel : public PetPanel {
    COMPONENT(PetGrade_Panel)
public:
    void Init(PetPacketType kind);
    void Confirm();
    void ResetPenel();  // once more, if the pet may

private:
    void ShowInfo();
    void ShowResult(bool isSuccess, int before);
    Routine Boost();
    int StoneCount() const;

    const PetBoost* m_boost = nullptr;
    Ref<SceneObject> m_widgetInfo, m_widgetEffect, m_widgetResult;
    Ref<Sprite> m_spriteType, m_spriteResult;
    Ref<Label> m_labelCount, m_infoGradeLabel, m_infoGradenextLabel, m_infoGradePerLabel;
    Ref<Label> uILabelResultOld, uILabelResultNew;
    Ref<Button> m_InfoButton;
    Ref<PetEffect> m_petEffect;
};
