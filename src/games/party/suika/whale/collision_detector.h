#pragma once
#include "games/party/suika/whale/animal_board.h"
#include "platform/physics/collider2d.h"
#include "platform/scene/scene_object.h"

class AnimalPicture;
class AnimalSpawner;
class Body2D;

// One piece on the whale's board. It says what a touch means: the piece has landed, two alike merge, a nail strikes, a
// new animal throws others up, or the pile has grown too high.
class CollisionDetector : public Component, public ContactListener2D {
    COMPONENT(CollisionDetector)
public:
    void OnCreate() override;
    void OnCollisionEnter2D(const Collision2D& collision) override;
    void OnTriggerEnter2D(Collider2D& other) override { OnTriggerStay2D(other); }
    void OnTriggerStay2D(Collider2D& other) override;

    AnimalBoard::Id Id() const { return Object().Id(); }
    int Type() const { return m_animalType; }  // 0 for the nail
    void Fadeout();                            // takes it off the board
    void GrantRebound();                       // to one that has just come from a merge
    void PlayFacial(float playTime);           // shakes, with a face for it
    void StopFacial();

private:
    void Land();
    void Push(Body2D& other) const;
    void EndRebound() { m_isRebound = false; }
    Routine Shake(float playTime);

    Ref<AnimalPicture> m_picture;
    float m_forceMultiplier = 1;
    int m_animalType = 0;

    Ref<AnimalSpawner> m_spawner;  // whose board it lies on
    bool m_isCrashed = false;      // merged away or struck: it takes part in nothing more
    bool m_isReached = false;
    bool m_isRebound = false;
    Routine m_playFacial;
    glm::vec3 m_originalPosition{0};
};
