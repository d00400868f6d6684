#pragma once

#include "platform/render/named_assets.h"
#include "platform/scene/component.h"

class Body2D;
class Collider2D;
struct ColliderLink2D;

// How a surface rubs and throws back. Colliders share one by its name, and a change reaches all of them. A template
// writes it as "Animal 0.3 0.2": name, friction, bounciness.
struct PhysicsMaterial2D {
    float friction = 0.4f;
    float bounciness = 0;
};
ASSET(PhysicsMaterial2D)

// Two colliders that touch, as one of them sees it.
struct Collision2D {
    struct Point {
        glm::vec2 place{0};
        glm::vec2 normal{0};  // away from the other one
        float impulse = 0;    // the push along the normal that kept them apart
    };
    Collider2D& own;
    Collider2D& other;
    std::span<const Point> points;

    Ref<Body2D> OtherBody() const;  // null for what stands still by itself
    float Impulse() const;          // of all points together
};

// Offered by a component that wants to know what its object's colliders, or those of its body, touch. The calls come
// after the fixed step that brought them, also to a component that is switched off, but never to an inactive object.
class ContactListener2D {
public:
    virtual ~ContactListener2D() = default;
    virtual void OnCollisionEnter2D(const Collision2D& collision) {}
    virtual void OnCollisionStay2D(const Collision2D& collision) {}  // on every further step
    virtual void OnCollisionExit2D(Collider2D& other) {}
    virtual void OnTriggerEnter2D(Collider2D& other) {}
    virtual void OnTriggerStay2D(Collider2D& other) {}
    virtual void OnTriggerExit2D(Collider2D& other) {}
};

// A flat shape in the x-y plane that follows its object. It moves with the body of its object or of the nearest
// parent that has one. A trigger lets everything through and only reports.
class Collider2D : public Component {
    COMPONENT(Collider2D)
public:
    Collider2D();
    ~Collider2D() override;

    bool IsTrigger() const { return m_isTrigger; }
    void SetTrigger(bool isTrigger);
    glm::vec2 Offset() const { return m_offset; }
    void SetOffset(glm::vec2 offset) { m_offset = offset, Changed(); }
    PhysicsMaterial2D& Material();  // one of its own if none was shared
    void SetMaterial(std::shared_ptr<PhysicsMaterial2D> material) { m_material = std::move(material); }
    Ref<Body2D> Body() const;

protected:
    struct Shape {
        enum Kind { CIRCLE, POLYGON, EDGE } kind;
        std::vector<glm::vec2> points;  // a circle's centre; up to 8 corners; two ends
        float radius = 0;
    };
    virtual std::vector<Shape> Shapes() const = 0;  // without the offset
    void Changed();
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class PhysicsWorld2D;
    friend struct ColliderLink2D;

    bool m_isTrigger = false;
    glm::vec2 m_offset{0};
    std::shared_ptr<PhysicsMaterial2D> m_material;
    std::unique_ptr<ColliderLink2D> m_link;  // while active
};

class CircleCollider2D : public Collider2D {
    COMPONENT(CircleCollider2D)
public:
    float Radius() const { return m_radius; }
    void SetRadius(float radius) { m_radius = radius, Changed(); }

protected:
    std::vector<Shape> Shapes() const override;

private:
    float m_radius = 0.5f;
};

class BoxCollider2D : public Collider2D {
    COMPONENT(BoxCollider2D)
public:
    glm::vec2 Size() const { return m_size; }
    void SetSize(glm::vec2 size) { m_size = size, Changed(); }

protected:
    std::vector<Shape> Shapes() const override;

private:
    glm::vec2 m_size{1};
};

// Two round ends along the longer side of its size.
class CapsuleCollider2D : public Collider2D {
    COMPONENT(CapsuleCollider2D)
public:
    glm::vec2 Size() const { return m_size; }
    void SetSize(glm::vec2 size) { m_size = size, Changed(); }

protected:
    std::vector<Shape> Shapes() const override;

private:
    glm::vec2 m_size{1, 2};
};

// The hull around up to eight points.
class PolygonCollider2D : public Collider2D {
    COMPONENT(PolygonCollider2D)
public:
    const std::vector<glm::vec2>& Points() const { return m_points; }
    void SetPoints(std::vector<glm::vec2> points) { m_points = std::move(points), Changed(); }

protected:
    std::vector<Shape> Shapes() const override;

private:
    std::vector<glm::vec2> m_points;
};

// A line from point to point, solid on both sides.
class EdgeCollider2D : public Collider2D {
    COMPONENT(EdgeCollider2D)
public:
    const std::vector<glm::vec2>& Points() const { return m_points; }
    void SetPoints(std::vector<glm::vec2> points) { m_points = std::move(points), Changed(); }

protected:
    std::vector<Shape> Shapes() const override;

private:
    std::vector<glm::vec2> m_points;
};
