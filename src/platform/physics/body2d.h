#pragma once

#include "platform/scene/component.h"

class b2Body;
struct ColliderLink2D;

// A dynamic body falls and is pushed; a kinematic one moves only as told and pushes others; a static one stands still.
#define BODY_TYPE_LIST(X) X(Dynamic, 0) X(Kinematic, 1) X(Static, 2)
ENUM(BodyType2D, BODY_TYPE_LIST)

// Moves its object in the x-y plane by the laws of physics, with all colliders on it and below it. Lengths are world
// units, angles degrees, times seconds. Moving the object itself moves the body along.
class Body2D : public Component {
    COMPONENT(Body2D)
public:
    BodyType2D Type() const { return m_type; }
    void SetType(BodyType2D type);
    // Off, the body and its colliders touch nothing, stay where their object is, and keep their speed for later.
    bool IsSimulated() const { return m_isSimulated; }
    void SetSimulated(bool isSimulated);

    glm::vec2 Velocity() const;
    void SetVelocity(glm::vec2 velocity);
    float Spin() const;              // degrees a second, against the clock
    void AddForce(glm::vec2 force);  // acts over the next fixed step
    void AddImpulse(glm::vec2 impulse);

    float Mass() const { return m_mass; }
    void SetMass(float mass);
    float Drag() const { return m_drag; }
    void SetDrag(float drag);
    void SetSpinDrag(float drag);
    void SetGravityScale(float scale);
    void SetContinuous(bool isContinuous);  // never passes through other fast bodies
    void SetInterpolated(bool isInterpolated) { m_isInterpolated = isInterpolated; }  // smooth between fixed steps

    bool IsAwake() const;
    void WakeUp();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class PhysicsWorld2D;
    friend struct ColliderLink2D;
    void Apply();  // the settings to the body

    BodyType2D m_type = BodyType2D::Dynamic;
    bool m_isSimulated = true;
    float m_mass = 1;
    float m_drag = 0;
    float m_spinDrag = 0.05f;
    float m_gravityScale = 1;
    bool m_isSpinFrozen = false;
    bool m_isContinuous = false;
    bool m_isInterpolated = false;

    b2Body* m_body = nullptr;  // while active
    glm::vec2 m_velocity{0};   // while there is no body
    float m_spin = 0;
    bool m_isMassStale = true;
    uint32_t m_seenPlace = 0;
    glm::vec3 m_lastPose{0}, m_pose{0};  // x, y and angle after the last two steps
    glm::vec3 m_shownPose{0};            // what the object has now
};
