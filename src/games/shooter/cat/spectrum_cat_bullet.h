#pragma once
#include "platform/physics/collider2d.h"
#include "platform/scene/scene_object.h"

class Sprite;

// One shot of the cat. What it touches takes the hit by itself; the shot only ends.
class Spectrum_CatBullet : public Component, public ContactListener2D {
    COMPONENT(Spectrum_CatBullet)
public:
    void ChargeBullet(const std::string& spriteName);  // it flies
    void DischargeBullet();                            // it is out of play

    void SetPosition(glm::vec3 position) { Object().SetLocalPosition(position); }
    glm::vec3 GetPosition() const { return Object().LocalPosition(); }
    void SetEulerAngle(float angle) { Object().SetLocalEuler({0, 0, angle}); }
    void SetScale(float scale) { Object().SetLocalScale(glm::vec3(scale)); }
    bool IsExit() const { return exitBullet; }
    void DisableLayerCheck();

    void OnTriggerEnter2D(Collider2D& other) override;

private:
    Ref<Sprite> s;
    Ref<BoxCollider2D> b;
    bool exitBullet = true;
};
