#pragma once
#include "core/screens/soft_key.h"
#include "platform/scene/scene_object.h"

class AmountInput;
class Button;
class Label;
class Sprite;
enum class PRICE_TYPE : int;

// What the player's fam owns, and the popup in which members add to it.
class FamPurse : public Component, public IBack {
    COMPONENT(FamPurse)
public:
    void OnCreate() override;
    void OnDisable() override;  // its popup goes with it
    void Refresh();

    void OnClickDonationBeat();
    void OnClickDonationCash();
    Routine OnClickDonationAdd();
    void OnClickDonationCancel();
    bool BackClose() override;

private:
    void OpenPopup(PRICE_TYPE type);
    void OnFamDonation(PRICE_TYPE type);

    PRICE_TYPE currntDonationType{};
    Ref<Label> m_lbFamCash, m_lbFamBeat, m_lbDonationTitle;
    Ref<SceneObject> m_PopupDonation;
    Ref<AmountInput> m_lbDonationAmount;
    Ref<Sprite> m_spDonationIcon;
};

// While the golden bell rings, whatever a member earns for the fam counts more. A touch rings it, or sells one first.
class FamGoldenBell : public Component {
    COMPONENT(FamGoldenBell)
public:
    void Refresh();
    Routine OnGoldenBell();

private:
    Ref<Button> m_GoldenBell;
    Ref<SceneObject> m_GoldenBellSprite;  // with the time until which it rings
    Ref<Label> m_GoldenBellLabel;
};
