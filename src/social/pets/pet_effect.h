#pragma once
#include "events/event.h"
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

class Label;
class Sprite;

// The flash of sparks over a pet: on its card, or in the world, where it follows the pet and ends with itself. The name
// of a new level may rise from it.
class PetEffect : public Component {
    COMPONENT(PetEffect)
public:
    static constexpr float m_forwardTime = 1, m_LevelUpTime = 1.25f;  // seconds
    static constexpr float CARD_SIZE = 420;

    // Positions are the object's own on a card, and count from the target in the world. A new one ends the last.
    void PlayForward(glm::vec3 pos, float size, bool isLevel, float playTimeScale, float delay);
    void PlayForward_Warld(Ref<SceneObject> target, Ref<SceneObject> cam, glm::vec3 pos, float size, bool isLevel,
                           float playTimeScale, float delay);
    bool IsPlay() const { return m_playing.IsRunning(); }
    void Close();

    static std::array<float, 9> GetAdjustedFrames(float playTimeScale);  // seconds

    Event<void()> OnFinishDelegate;  // a flash on a card has ended, and no level rose

private:
    struct Show {
        glm::vec3 pos;
        float size;
        bool isLevel;
        float playTimeScale;
        bool isInWorld;
        float delay;
    };
    Routine Play(Show show);
    Routine Rise(Show show);
    void Place(const Show& show, glm::vec3 pos);

    Ref<Sprite> m_spriteEffect;
    Ref<SceneObject> target, m_cam;
    Routine m_playing;
};

// A number or a sign that rises from a pet and fades. Its owner copies it from a template, and destroys it when it says
// that it is done.
class PetTween : public Component {
    COMPONENT(PetTween)
public:
    struct Flight {
        std::string sprite, text;
        std::string color;  // as markup: "[F9FF00]"
        float time;
        glm::vec3 start;
        float y;
        float delay;
    };

    void OnStart() override;
    void Play(Flight flight, Callback<void(PetTween&)> complete);

private:
    Routine Fly(Flight flight, Callback<void(PetTween&)> complete);
    void Show(const std::string& spriteName, const std::string& text);

    Ref<Sprite> sprite;
    Ref<Label> label;
    Routine m_flying;
};
