#pragma once
#include "platform/scene/component.h"
#include "shop/closet/magic_closet_choice.h"

class Button;
class InventoryUI;
class Label;
class MagicCloset_SlotIcon;
class ProgressBar;
class Sprite;

// The magic closet beside the list: what the player has put in, how good a box that makes, and how much magic has
// gathered. The best box may take lucky coins too.
class MagicCloset_UI : public Component {
    COMPONENT(MagicCloset_UI)
public:
    void OnCreate() override;

    void UpdateIcon(const MagicClosetChoice& choice);
    void RemoveAll();
    int NowGrade() const { return m_NowGrade; }
    bool HasBothRare() const { return m_hasRare1 && m_hasRare2; }  // there is nothing more to win

    void UseLuckyCoin();
    void OnClickChanceNotice();

private:
    void InitializeMagicGauge(uint32_t max, uint32_t current, bool hasRare1, bool hasRare2);
    void SetGrade(int grade);
    void Refresh();

    Ref<InventoryUI> m_Inven;
    std::vector<Ref<MagicCloset_SlotIcon>> m_Icon;
    Ref<Sprite> m_BoxSprite;
    Ref<Button> m_LuckyCoinButton, SynthesisButton;
    Ref<Label> m_LuckyCoinLabel;
    Ref<SceneObject> m_hint;               // while nothing is in it
    Ref<ProgressBar> MainGauge, AddGauge;  // gathered, and with what is in it now
    Ref<SceneObject> CoverGaugeSprite;     // blinks when that fills the gauge

    int m_TotalCash = 0;
    int m_NowGrade = 0;
    uint32_t m_max = 0, m_current = 0;
    bool m_hasRare1 = false, m_hasRare2 = false;
};
