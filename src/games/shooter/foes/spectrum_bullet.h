#pragma once
#include "games/shooter/kit/shot_target.h"
#include "platform/scene/scene_object.h"

class BoxCollider2D;
class CircleCollider2D;
class Spectrum_Boss;
class Spectrum_EffectPool;
class Spectrum_XP_Pool;

// Something that the boss throws. The launcher takes it from its pool, charges it and moves it.
class Spectrum_Bullet : public ShotTarget {
    COMPONENT(Spectrum_Bullet)
public:
    struct Charge {
        int hp = 0, power = 0, score = 0;
        bool isUnbeatable = false;
        std::string spriteName;
        int layer = 0, depth = 2;
        bool isFilled = false;    // drawn up to a fill amount
        bool isPrecious = false;  // it ends with a spark, and an orb
    };

    void OnCreate() override;

    void ChargeBullet(const Charge& charge);
    // At the game's end it leaves no orb.
    void DischargeBullet(bool endGame = false);
    bool IsExit() const { return exitBullet; }

    // One of the two, from before it is charged on.
    void SetBoxCollider(glm::vec2 offset, glm::vec2 size);
    void SetCircleCollider(glm::vec2 offset, float radius);
    void SetLayer(int layer) { Object().SetLayer(layer); }

    void SetPosition(glm::vec3 position) { Object().SetLocalPosition(position); }
    glm::vec3 GetPosition() const { return Object().LocalPosition(); }
    void SetScale(float scale) { Object().SetLocalScale(glm::vec3(scale)); }
    void SetEulerAngle(float angle) { Object().SetLocalEuler({0, 0, angle}); }
    void SetAlpha(float alpha);
    void SetSprite(const std::string& spriteName);
    // Over and over. The circle may follow the pictures.
    void AnimateSprite(std::vector<std::string> spriteNames, float interval, std::vector<glm::vec2> offsets = {});
    void SetFillAmount(float fillAmount);  // from its head on
    int GetSpriteHeight() const;

private:
    void OnHit() override;
    void OnWornDown() override { DischargeBullet(); }
    void StopAnimation();
    Routine MoveCircle(std::vector<glm::vec2> offsets, float interval);

    Ref<Sprite> s;
    Ref<BoxCollider2D> b;
    Ref<CircleCollider2D> c;
    Ref<Spectrum_Boss> boss;
    Ref<Spectrum_EffectPool> effectPool;
    Ref<Spectrum_XP_Pool> xpPool;
    bool exitBullet = true, m_isPrecious = false;
    Routine m_animation, m_circle;
};
