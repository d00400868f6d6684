#pragma once
#include "platform/scene/scene_object.h"

class Spectrum_Cat;
class Spectrum_Trigger;
class Sprite;

// The eight holes of the boss's last phase, in two columns from the top. Babies climb out of them. One of each column
// is a gate: whoever enters one leaves by the other, and two others open.
class Spectrum_WarpHoles : public Component {
    COMPONENT(Spectrum_WarpHoles)
public:
    static constexpr int NONE = std::numeric_limits<int>::min(), ROWS = 4;
    struct Gates {
        int left = NONE, right = NONE;
        int formerLeft = NONE, formerRight = NONE;  // closed a moment ago, and still barred
    };

    void OnCreate() override;

    Routine FadeIn();
    void Open();  // all at once, with the first gates
    void Close();
    void SetWarpHole();  // opens two other gates
    void ShowBeat(bool isBright);

    const Gates& OpenGates() const { return m_gates; }
    int GetWarpIndex(int index) const { return FreeHole(m_gates, index); }  // where a baby of that hole climbs out
    static int FreeHole(const Gates& gates, int hole);
    static int HoleAt(glm::vec3 place);
    static glm::vec3 ExitOf(int hole);

private:
    struct Hole {
        Ref<Sprite> picture, bright;
        Ref<Spectrum_Trigger> trigger;
    };
    void EnterWarpGame(Spectrum_Trigger& trigger);
    void SetGate(int hole, bool isOpen);
    void SetAlpha(float alpha);
    Routine AnimateHole();
    Routine ReOpenGate();

    Ref<SceneObject> m_holeGroup;
    std::vector<std::string> bossPhase3HoleSpriteNames;
    Ref<Sprite> bossPhase3BlueSprite, holeSignLeft, holeSignRight;
    std::vector<Ref<SceneObject>> holeSignCircleTransforms;
    Ref<Spectrum_Cat> cat;

    std::vector<Hole> m_holes;
    Gates m_gates;
    Ref<Spectrum_Trigger> prevTrigger;
    Routine m_animation, m_reopening;
};
