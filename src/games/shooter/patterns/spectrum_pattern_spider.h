#pragma once
#include "games/shooter/kit/pool.h"
#include "games/shooter/patterns/spectrum_pattern.h"

class CircleCollider2D;
class Spectrum_Object;
class Sprite;

// A spider at the top, and below it a web that scrolls down without an end. Its strands hurt; one in each row is
// missing, and an orb shows the gap.
class Spectrum_Pattern_Spider : public Spectrum_Pattern {
    COMPONENT(Spectrum_Pattern_Spider)
public:
    void OnCreate() override;
    void DrawPattern() override;
    void DeletePattern() override;
    void PlayPattern(KeyNoteRecord) override;
    void TakeBack() override;

private:
    static constexpr int COLUMNS = 3;
    struct Strand {
        Ref<Sprite> picture;
        Ref<CircleCollider2D> collider;
        glm::vec3 center;
        int row = 0;
        bool isSafe = false, isGone = true, hasOrb = false;
    };
    void SetShown(Strand& strand, bool isShown);
    void Place(Strand& strand, float time);
    Routine Scroll();
    Routine Pulse();
    void ShowPulse(size_t frame);
    Routine AnimateSpider();
    Routine ShootWeb(Ref<Sprite> web);
    void RestoreWeb(Ref<Sprite> web);
    float Pace() const { return IsHell() ? 1.5f : 1; }

    float objectInterval = 1, m_columnWidth = 0, objectMinHeight = 0, fallingDuration = 1, rotateDuration = 1,
          objectAmplitude = 0;
    int objectPower = 0;
    Ref<SceneObject> objectGroup, m_webGroup;
    std::vector<std::string> objectSpriteNames;  // at rest, and two of a pulse
    std::vector<float> objectColliderRadius;     // of each
    Ref<Spectrum_Object> spiderObject;
    std::vector<Ref<SceneObject>> spiderLegs;
    std::vector<std::string> spriteWebStrings;  // flying, holding the cat

    std::vector<Strand> m_strands;
    SpectrumPool<Sprite> m_webs;
    bool disappearedPattern = false;
    Routine m_visit, m_scroll, m_pulse, m_animation;
};
