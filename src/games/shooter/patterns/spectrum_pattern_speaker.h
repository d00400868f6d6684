/*
 * Declares the speaker pattern and its pick-ups, which depend on each other. The pattern takes a
 * pick-up from its pool and drops it; the pick-up finds the pattern among its parents and gives
 * itself back when it is caught or has fallen out.
 */
#pragma once
#include "games/shooter/foes/motion.h"
#include "games/shooter/kit/pool.h"
#include "games/shooter/patterns/spectrum_pattern.h"
#include "platform/physics/collider2d.h"

class Spectrum_Pattern_Speaker;
class Sprite;

// Something good that falls.
class Spectrum_Pattern_Object : public Component, public ContactListener2D {
    COMPONENT(Spectrum_Pattern_Object)
public:
    void OnCreate() override;
    void DropObject(glm::vec3 dropPoint);
    void PutAway();
    void OnTriggerEnter2D(Collider2D& other) override;

private:
    Routine Fall(glm::vec3 from);
    Routine FlyToCat();
    void Leave();

    int itemID = 1;
    std::string shieldSpriteName;  // what the cat shows with it
    Ref<Collider2D> itemCollider;
    Ref<Sprite> sprite;
    Ref<Spectrum_Cat> cat;
    Ref<Spectrum_Pattern_Speaker> m_pattern;
    Routine m_fall;
};

// Loudspeakers scroll down without an end. They pump with each note, their spectrum stops shots, and good things fall
// between them.
class Spectrum_Pattern_Speaker : public Spectrum_Pattern {
    COMPONENT(Spectrum_Pattern_Speaker)
public:
    void OnCreate() override;
    void DrawPattern() override;
    void DeletePattern() override;
    void PlayPattern(KeyNoteRecord) override;
    void TakeBack() override;
    // Called by the pick-up itself, after it has been put away.
    void RestoreDropObject(Ref<Spectrum_Pattern_Object> pickUp) { m_pickUps.GiveBack(pickUp); }

private:
    struct Speaker {
        Ref<Sprite> picture, spectrum;
        Ref<Collider2D> collider;
        // The place from the layout. Scroll works out each height from it, so it must not change
        // while the speaker moves.
        glm::vec3 start;
        // Gone speakers are neither moved nor lit by a pump.
        bool isGone = true;
    };
    void SetShown(Speaker& speaker, bool isShown);
    Routine Scroll();
    Routine DropPickUps();
    Routine Pump();

    Ref<SceneObject> m_speakerGroup;
    float speakerInterval = 1, speakerMinHeight = 0, fallingDuration = 1, itemDropDuration = 1;
    std::vector<std::string> speakerNames, spectrumNames;  // at rest, pumping
    SpectrumPool<Spectrum_Pattern_Object> m_pickUps;
    std::vector<Speaker> m_speakers;
    // Set while the speakers run out; isDrawing stays true meanwhile.
    bool m_isClearing = false;
    // Kept apart, so that a note can restart the pump and DeletePattern can end the drops without
    // touching the scroll.
    Routine m_scroll, m_drops, m_pump;
};
