#pragma once

#include "platform/scene/component.h"

class Collider;

struct RayHit {
    Ref<Collider> collider;
    glm::vec3 point{0};
    glm::vec3 normal{0};
    float distance = 0;
};

struct Box3 {
    glm::vec3 min{0}, max{0};
    bool Contains(glm::vec3 point) const {
        return glm::all(glm::lessThanEqual(min, point)) && glm::all(glm::lessThanEqual(point, max));
    }
};

// A shape in space that rays meet. Its numbers are in the object's own space and follow its place, turn and scale.
class Collider : public Component {
    COMPONENT(Collider)
public:
    // The box along the world's axes that holds the shape.
    Box3 Bounds() const;
    // Where the ray enters the shape; a ray that begins inside doesn't meet it.
    std::optional<RayHit> Hit(const Ray& ray, float maxDistance = std::numeric_limits<float>::infinity()) const;

protected:
    struct LocalHit {
        float t;  // in lengths of the ray's direction
        glm::vec3 normal;
    };
    void OnEnable() override;
    void OnDisable() override;
    virtual Box3 LocalBounds() const = 0;
    virtual std::optional<LocalHit> HitLocal(const Ray& ray) const = 0;
    // A scale that keeps the shape what it is: balls stay round on a stretched object.
    virtual glm::vec3 ShapeScale(glm::vec3 scale) const { return scale; }
    void Changed() { m_seenPlace = 0; }

private:
    friend struct PhysicsWorld;
    void FollowPlace() const;

    mutable uint32_t m_seenPlace = 0;
    mutable glm::mat3 m_toLocal{1}, m_toWorld{1};
    mutable glm::vec3 m_position{0};
    mutable glm::vec3 m_center{0};  // of a ball around the shape, which most rays miss
    mutable float m_reach = 0;
};

class BoxCollider : public Collider {
    COMPONENT(BoxCollider)
public:
    glm::vec3 Center() const { return m_center; }
    void SetCenter(glm::vec3 center) { m_center = center, Changed(); }
    glm::vec3 Size() const { return m_size; }
    void SetSize(glm::vec3 size) { m_size = size, Changed(); }

protected:
    Box3 LocalBounds() const override;
    std::optional<LocalHit> HitLocal(const Ray& ray) const override;

private:
    glm::vec3 m_center{0};
    glm::vec3 m_size{1};
};

class SphereCollider : public Collider {
    COMPONENT(SphereCollider)
public:
    glm::vec3 Center() const { return m_center; }
    void SetCenter(glm::vec3 center) { m_center = center, Changed(); }
    float Radius() const { return m_radius; }
    void SetRadius(float radius) { m_radius = radius, Changed(); }

protected:
    Box3 LocalBounds() const override;
    std::optional<LocalHit> HitLocal(const Ray& ray) const override;
    glm::vec3 ShapeScale(glm::vec3 scale) const override;

private:
    glm::vec3 m_center{0};
    float m_radius = 0.5f;
};

#define CAPSULE_AXIS_LIST(X) X(X_AXIS, 0) X(Y_AXIS, 1) X(Z_AXIS, 2)
ENUM(CapsuleAxis, CAPSULE_AXIS_LIST)

class CapsuleCollider : public Collider {
    COMPONENT(CapsuleCollider)
public:
    glm::vec3 Center() const { return m_center; }
    void SetCenter(glm::vec3 center) { m_center = center, Changed(); }
    float Radius() const { return m_radius; }
    void SetRadius(float radius) { m_radius = radius, Changed(); }  // 0 makes it one that no ray meets
    float Height() const { return m_height; }                       // with both round ends
    void SetHeight(float height) { m_height = height, Changed(); }
    void SetAxis(CapsuleAxis axis) { m_axis = axis, Changed(); }

protected:
    Box3 LocalBounds() const override;
    std::optional<LocalHit> HitLocal(const Ray& ray) const override;
    glm::vec3 ShapeScale(glm::vec3 scale) const override;

private:
    glm::vec3 m_center{0};
    float m_radius = 0.5f;
    float m_height = 2;
    CapsuleAxis m_axis = CapsuleAxis::Y_AXIS;
    mutable float m_stretch = 1;
};

// Rays meet the side of a triangle whose corners run clockwise for the one who looks.
class MeshCollider : public Collider {
    COMPONENT(MeshCollider)
public:
    // Three indices make a triangle; throws when one names no point.
    void SetMesh(std::vector<glm::vec3> points, std::vector<uint32_t> indices);

protected:
    void OnEnable() override;
    Box3 LocalBounds() const override { return m_bounds; }
    std::optional<LocalHit> HitLocal(const Ray& ray) const override;

private:
    void Prepare();

    std::vector<glm::vec3> m_points;
    std::vector<uint32_t> m_indices;
    Box3 m_bounds;
};
