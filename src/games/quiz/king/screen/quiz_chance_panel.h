#pragma once
#include "platform/scene/component.h"

class DigitCountdown;
class Label;
class QuizUIBase;
class RouletteController;
class Sprite;
class UiLayout;
struct QUIZ_CHANCE_DATA;

// A chance: the wheel with the game's cards, what they do, and the one that it stops at.
class QuizChancePanel : public Component {
    COMPONENT(QuizChancePanel)
public:
    void OnCreate() override;
    void SettingChance(const std::vector<uint32_t>& ids);  // in the order of the wheel; once

    // The wheel takes touches of the player whose chance it is.
    void Show(const std::string& userName, uint32_t targetID, bool isTouchState, float time);
    void StartSpin();
    void ShowEffecEnding();  // the card at once, for who comes back late
    void Hide();

    bool isEndCount() const { return m_isEndCount; }
    bool isEndEffect() const { return m_isEndEffect; }
    Ref<RouletteController> rouletteController;

private:
    void PlaceOnWheel(size_t position, const QUIZ_CHANCE_DATA& card);
    void AddToGuide(const QUIZ_CHANCE_DATA& card);
    void SetRouletteCount(float time);
    Routine Spin();

    std::string strChanceGuideBack_Good = "chance_popup_help_good", strChanceGuideBack_Bad = "chance_popup_help_bad";
    Ref<QuizUIBase> m_screen;
    Ref<SceneObject> m_all, goRouletteItem, goSelectItem, goRotationGuide;
    Ref<UiLayout> tfChanceGuideList;
    Ref<Sprite> spSelect;
    Ref<Label> lbUserName;
    Ref<DigitCountdown> m_countdown;
    Color coloerChanceGuideName_Good, coloerChanceGuideName_Bad;

    std::map<uint32_t, Ref<Sprite>> dicChanceIcons;  // on the wheel, by card
    bool m_hasGuide = false;
    uint32_t prevChanceID = 0;
    std::string strCurrentSound;
    bool m_isEndCount = false, m_isEndEffect = false;
    Routine m_spin;
};
