#pragma once
#include "social/pets/pet_panel.h"
#include "social/pets/pet_portrait.h"

class Panel;

// One of the looks that a pet has grown out of, or its present one.
class PetStyling_Slot : public PetPortrait {
    COMPONENT(PetStyling_Slot)
public:
    void OnPress(bool isPress);
};

// The owner chooses which of its looks a pet wears: they stand side by side on a strip.
class PetStyling_Penel : public PetPanel {
    COMPONENT(PetStyling_Penel)
public:
    void OnDisable() override;

    void Open();
    void Confirm();
    void OnPressUp();  // a finger has let go of the strip
    void OnPressPrev();
    void OnPressNext();

    // Item ids, from the first stage to the present one.
    static std::vector<int> GetList(const PetData& pet);
    int NowIndex() const;  // of the look that it wears; -1 for one that isn't among them

private:
    Routine Load(std::vector<int> looks);
    Routine Style();
    void Choose(int index);

    Ref<Panel> m_penel;
    Ref<SceneObject> m_slot;  // to copy
    std::vector<Ref<SceneObject>> m_listSlot;
    int SelectIndex = 0;
    Routine m_opening;
};
