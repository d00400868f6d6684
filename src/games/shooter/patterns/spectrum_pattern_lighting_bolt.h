#pragma once
#include "games/shooter/kit/pool.h"
#include "games/shooter/patterns/spectrum_pattern.h"
#include "platform/physics/collider2d.h"

class Spectrum_Object;
class Sprite;

// A bubble that falls out of the cloud: with an orb in it, or with thunder.
class Spectrum_Pattern_ThunderBubble : public Component, public ContactListener2D {
    COMPONENT(Spectrum_Pattern_ThunderBubble)
public:
    void OnCreate() override { SetActive(false); }

    void SetXP(glm::vec3 position, int kind, const std::string& spriteName, float areaRate);
    void SetThunder(glm::vec3 position, const std::string& spriteName);
    void SetActive(bool isActive);
    bool IsAbsorbed() const { return isAbsorbed; }
    bool IsLevelUp() const { return levelUp; }
    int Exp() const { return exp; }

    void OnTriggerEnter2D(Collider2D& other) override;

private:
    void Set(glm::vec3 position, const std::string& bubble, const std::string& item, float radius);

    Ref<CircleCollider2D> circleCollider;
    Ref<Sprite> bubbleSprite, itemSprite;
    bool isAbsorbed = false, levelUp = false;
    int exp = 0;
};

// A thunder cloud. With each note a bolt is announced through the note's place, and strikes a second later.
class Spectrum_Pattern_LightingBolt : public Spectrum_Pattern {
    COMPONENT(Spectrum_Pattern_LightingBolt)
public:
    void OnCreate() override;
    void DrawPattern() override;
    void DeletePattern() override;
    void PlayPattern(KeyNoteRecord note) override;
    void TakeBack() override;

    // From edge to edge through both points.
    struct BoltLine {
        glm::vec3 middle;
        float angle;
    };
    static BoltLine LineThrough(glm::vec3 note, glm::vec3 aim);

private:
    struct Bolt {  // its root turns; the warning and the bolt lie along it
        Ref<SceneObject> root;
        Ref<Sprite> bar, strike;
        Ref<Collider2D> collider;
        Routine routine;
    };
    using Bubble = Ref<Spectrum_Pattern_ThunderBubble>;

    void Hide(const Bolt& bolt);
    Routine Strike(size_t index, BoltLine line);
    Routine AnimateCloud();
    void DropXPBubble(glm::vec3 position);
    Routine DropXP(Bubble bubble);
    Routine DropThunder(Bubble bubble);
    Routine Fall(Bubble bubble);
    void Restore(Bubble bubble);

    Ref<Spectrum_Object> thunderCloudObject;
    Ref<Sprite> thunderCloudSprite;
    std::vector<std::string> thunderCloudSpriteNames;
    std::string bubbleSpriteName, bubbleThnderSpriteName;
    int thunderBubblePower = 0, thunderBoltPower = 0;
    Ref<SceneObject> lightingBoltGroup;
    glm::vec3 target{0};  // bolts are aimed near it
    std::vector<std::string> lightingBoltSpriteNames, lightingBoltLoopSpriteNames;

    SpectrumPool<Spectrum_Pattern_ThunderBubble> m_bubbles;
    std::vector<Bolt> m_bolts;
    size_t lightingBoltIndex = 0;
    float theta = 0;
    Routine m_visit, m_animation;
};
