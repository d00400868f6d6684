/*
 * Finds where rays enter boxes, balls, capsules and triangle meshes. Enabled colliders stand in
 * one shared list; a cast walks it, skips other layers, refreshes each collider's cached matrices,
 * drops those whose surrounding ball the ray misses, and only then asks the shape itself. That
 * last test runs in the shape's local space with an unnormalized direction, so its t is the same
 * in world space. The cache is renewed only when the object's place version differs from the one
 * last seen, so whatever alters a shape has to call Changed().
 */
#include "platform/physics/collider.h"

#include "platform/physics/physics.h"
#include "platform/scene/scene.h"

REFLECT(Collider, Component)
REFLECT(BoxCollider, Collider, FIELDS(m_center, m_size))
REFLECT(SphereCollider, Collider, FIELDS(m_center, m_radius))
REFLECT(CapsuleCollider, Collider, FIELDS(m_center, m_radius, m_height, m_axis))
REFLECT(MeshCollider, Collider, FIELDS(m_points, m_indices))

struct PhysicsWorld {
    static inline std::vector<Collider*> colliders;

    static bool PassesBy(const Collider& collider, const Ray& ray, float lengthSquared);
    // The limit is a reference because RayCast lowers its variable inside `call`, which shortens
    // the search for the colliders still to come. `call` mustn't enable or disable colliders, as
    // that would change the list during the loop.
    template <class Call>
    static void ForEachHit(const Ray& ray, const float& maxDistance, uint32_t layers, Call call) {
        float lengthSquared = glm::dot(ray.direction, ray.direction);
        for (Collider* collider : colliders) {
            if (!(layers >> collider->Object().Layer() & 1)) continue;
            // Has to come before PassesBy, which reads the cached centre and reach without
            // refreshing them.
            collider->FollowPlace();
            if (PassesBy(*collider, ray, lengthSquared)) continue;
            if (auto hit = collider->Hit(ray, maxDistance)) call(*hit);
        }
    }
};

// Compares squares to save roots. With the centre at (3, 4, 0) from the origin and direction (2,
// 0, 0), along is 6 and the squared gap is 25 - 36 / 4 = 16, so a ball of reach below 4 is missed.
// A zero direction gives along = 0 and returns before the division counts.
bool PhysicsWorld::PassesBy(const Collider& collider, const Ray& ray, float lengthSquared) {
    glm::vec3 to = collider.m_center - ray.origin;
    float along = glm::dot(to, ray.direction);
    float distanceSquared = glm::dot(to, to), reach = collider.m_reach * collider.m_reach;
    if (distanceSquared <= reach) return false;
    return along <= 0 || distanceSquared - along * along / lengthSquared > reach;
}

void Collider::OnEnable() {
    PhysicsWorld::colliders.push_back(this);
}

void Collider::OnDisable() {
    std::erase(PhysicsWorld::colliders, this);
}

void Collider::FollowPlace() const {
    if (m_seenPlace == Object().PlaceVersion()) return;
    m_seenPlace = Object().PlaceVersion();
    glm::mat4 world = Object().WorldMatrix();
    // ShapeScale must run before LocalBounds: for a capsule it also sets m_stretch, which the
    // bounds use.
    glm::vec3 scale = Object().WorldScale(), shapeScale = ShapeScale(scale);
    // Swaps the object's scale for the shape's own, column by column. A ball on scale (1, 2, 3)
    // has its columns multiplied by 3, 1.5 and 1, so all end up 3 long. A zero scale would divide
    // by zero.
    for (int axis = 0; axis < 3; ++axis)
        m_toWorld[axis] = scale[axis] == 0 ? glm::vec3(0) : glm::vec3(world[axis]) * (shapeScale[axis] / scale[axis]);
    // A flattened shape has no inverse; the zero matrix tells Hit to give up.
    m_toLocal = glm::determinant(m_toWorld) == 0 ? glm::mat3(0) : glm::inverse(m_toWorld);
    // The shape's centre follows the object's real scale, also where the shape itself doesn't.
    Box3 bounds = LocalBounds();
    glm::vec3 center = (bounds.min + bounds.max) * 0.5f;
    m_center = glm::vec3(world * glm::vec4(center, 1));
    // Chosen so that m_toWorld * center + m_position gives m_center again, even where the two
    // scales differ.
    m_position = m_center - m_toWorld * center;
    glm::vec3 half = (bounds.max - bounds.min) * 0.5f;
    m_reach = 0;
    // Opposite corners are equally far from the middle, so four of the eight are enough.
    for (int corner = 0; corner < 4; ++corner)
        m_reach =
            std::max(m_reach, glm::length(m_toWorld * (half * glm::vec3(1, corner & 1 ? 1 : -1, corner & 2 ? 1 : -1))));
    // A little slack, so that rounding doesn't drop a ray that just grazes the shape.
    m_reach *= 1.0001f;
}

Box3 Collider::Bounds() const {
    FollowPlace();
    Box3 bounds = LocalBounds();
    glm::vec3 half = (bounds.max - bounds.min) * 0.5f, reach{0};
    // Adds up how far each turned half-axis reaches along the world's axes. A cube with half size
    // 1, turned 45 degrees about z, reaches 0.707 + 0.707 = 1.414 in x.
    for (int axis = 0; axis < 3; ++axis) reach += glm::abs(m_toWorld[axis]) * half[axis];
    return {m_center - reach, m_center + reach};
}

std::optional<RayHit> Collider::Hit(const Ray& ray, float maxDistance) const {
    FollowPlace();
    float length = glm::length(ray.direction);
    if (length == 0 || m_toLocal == glm::mat3(0)) return std::nullopt;
    auto hit = HitLocal({m_toLocal * (ray.origin - m_position), m_toLocal * ray.direction});
    if (!hit || hit->t < 0 || hit->t * length > maxDistance) return std::nullopt;
    // The vector stands left of the inverse matrix, which multiplies by its transpose; this keeps
    // normals upright under uneven scale.
    return RayHit{const_cast<Collider*>(this), ray.origin + ray.direction * hit->t,
                  glm::normalize(hit->normal * m_toLocal), hit->t * length};
}

Box3 BoxCollider::LocalBounds() const {
    return {m_center - m_size * 0.5f, m_center + m_size * 0.5f};
}

// Cuts the ray with three pairs of planes; it is inside from the last entry to the first exit.
// From x = -5 with direction 2 and half size 1, middle is 2.5 and reach 0.5, so x spans t = 2 to
// 3.
std::optional<Collider::LocalHit> BoxCollider::HitLocal(const Ray& ray) const {
    glm::vec3 half = glm::abs(m_size) * 0.5f, origin = ray.origin - m_center;
    float enter = -std::numeric_limits<float>::infinity(), leave = -enter;
    int side = 0;
    for (int axis = 0; axis < 3; ++axis) {
        if (ray.direction[axis] == 0) {
            if (std::abs(origin[axis]) > half[axis]) return std::nullopt;
            continue;
        }
        float middle = -origin[axis] / ray.direction[axis], reach = half[axis] / std::abs(ray.direction[axis]);
        if (middle - reach > enter) enter = middle - reach, side = axis;
        leave = std::min(leave, middle + reach);
    }
    // A negative enter means that the ray begins inside or the box lies behind it.
    if (enter > leave || enter < 0) return std::nullopt;
    glm::vec3 normal{0};
    normal[side] = ray.direction[side] > 0 ? -1.0f : 1.0f;
    return LocalHit{enter, normal};
}

// Where the ray enters a ball around the origin.
static std::optional<float> EnterBall(glm::vec3 origin, glm::vec3 direction, float radius) {
    // Solves a*t*t + 2*b*t + c = 0 for the smaller t. From (-5, 0, 0) along (2, 0, 0) with radius
    // 1: a = 4, b = -10, c = 24, root = 4, t = 2. A negative c means a start inside. The direction
    // mustn't be zero; the callers see to that.
    float a = glm::dot(direction, direction), b = glm::dot(origin, direction);
    float c = glm::dot(origin, origin) - radius * radius, root = b * b - a * c;
    if (c < 0 || root < 0 || radius <= 0) return std::nullopt;
    float t = (-b - std::sqrt(root)) / a;
    return t < 0 ? std::nullopt : std::optional(t);
}

static float Largest(glm::vec3 v) {
    return std::max({std::abs(v.x), std::abs(v.y), std::abs(v.z)});
}

Box3 SphereCollider::LocalBounds() const {
    return {m_center - m_radius, m_center + m_radius};
}

glm::vec3 SphereCollider::ShapeScale(glm::vec3 scale) const {
    return glm::vec3(Largest(scale));
}

std::optional<Collider::LocalHit> SphereCollider::HitLocal(const Ray& ray) const {
    auto t = EnterBall(ray.origin - m_center, ray.direction, m_radius);
    if (!t) return std::nullopt;
    return LocalHit{*t, ray.origin + ray.direction * *t - m_center};
}

Box3 CapsuleCollider::LocalBounds() const {
    glm::vec3 half(m_radius);
    half[int(m_axis)] = std::max(m_radius, m_height * m_stretch * 0.5f);
    return {m_center - half, m_center + half};
}

// A capsule grows with its girth alone, so that its ends stay round; its height makes up for the rest.
glm::vec3 CapsuleCollider::ShapeScale(glm::vec3 scale) const {
    // Takes the scale along the axis out, so that Largest sees only the other two. Scale (2, 3, 1)
    // on the y axis gives girth 2 and stretch 1.5; height 2 becomes 3 locally and 6 in the world.
    float along = std::exchange(scale[int(m_axis)], 0.0f), girth = Largest(scale);
    m_stretch = girth == 0 ? 1 : std::abs(along) / girth;
    return glm::vec3(girth);
}

std::optional<Collider::LocalHit> CapsuleCollider::HitLocal(const Ray& ray) const {
    int axis = int(m_axis);
    float half = std::max(0.0f, m_height * m_stretch * 0.5f - m_radius);
    glm::vec3 origin = ray.origin - m_center, flatOrigin = origin, flatDirection = ray.direction;
    // Without its part along the axis the trunk is a circle, and EnterBall can test it.
    flatOrigin[axis] = flatDirection[axis] = 0;
    std::optional<LocalHit> nearest;
    auto take = [&](float t, glm::vec3 middle) {
        if (!nearest || t < nearest->t) nearest = LocalHit{t, origin + ray.direction * t - middle};
    };
    glm::vec3 inside = origin;
    // Measures from the nearest point of the middle line, to rule out a start inside the capsule.
    inside[axis] -= std::clamp(origin[axis], -half, half);
    if (glm::dot(inside, inside) < m_radius * m_radius) return std::nullopt;
    if (flatDirection != glm::vec3(0)) {
        if (auto t = EnterBall(flatOrigin, flatDirection, m_radius)) {
            glm::vec3 middle{0};
            middle[axis] = origin[axis] + ray.direction[axis] * *t;
            if (std::abs(middle[axis]) <= half) take(*t, middle);
        }
    }
    // An end's hidden half lies within the trunk and is entered later than the capsule itself, so
    // the smallest t is right.
    for (float end : {-half, half}) {
        glm::vec3 middle{0};
        middle[axis] = end;
        if (auto t = EnterBall(origin - middle, ray.direction, m_radius)) take(*t, middle);
    }
    return nearest;
}

void MeshCollider::SetMesh(std::vector<glm::vec3> points, std::vector<uint32_t> indices) {
    m_points = std::move(points);
    m_indices = std::move(indices);
    Prepare();
}

void MeshCollider::OnEnable() {
    // m_bounds isn't a reflected field, so it is worked out here as well. If this throws, the
    // collider doesn't join the list.
    Prepare();
    Collider::OnEnable();
}

void MeshCollider::Prepare() {
    m_bounds = {};
    for (size_t i = 0; i < m_points.size(); ++i) {
        m_bounds.min = i ? glm::min(m_bounds.min, m_points[i]) : m_points[i];
        m_bounds.max = i ? glm::max(m_bounds.max, m_points[i]) : m_points[i];
    }
    Changed();
    for (uint32_t index : m_indices) {
        if (index < m_points.size()) continue;
        // Without indices HitLocal can't read beyond the points, even if the caller catches the
        // error and goes on.
        m_indices.clear();
        throw Error(fmt::format("The mesh of {} has {} points; a triangle names number {}", Object().Path(),
                                m_points.size(), index));
    }
}

std::optional<Collider::LocalHit> MeshCollider::HitLocal(const Ray& ray) const {
    std::optional<LocalHit> nearest;
    for (size_t i = 0; i + 2 < m_indices.size(); i += 3) {
        glm::vec3 a = m_points[m_indices[i]];
        glm::vec3 ab = m_points[m_indices[i + 1]] - a, ac = m_points[m_indices[i + 2]] - a;
        glm::vec3 normal = glm::cross(ab, ac);
        float facing = -glm::dot(ray.direction, normal);
        // Drops triangles seen from behind or edge-on, and those without area.
        if (facing <= 0) continue;
        glm::vec3 from = ray.origin - a, side = glm::cross(from, ray.direction);
        float t = glm::dot(from, normal), u = glm::dot(ac, side), v = -glm::dot(ab, side);
        // t, u and v are still multiplied by facing, which puts off the division until the
        // triangle is surely hit.
        if (t < 0 || u < 0 || v < 0 || u + v > facing) continue;
        t /= facing;
        if (!nearest || t < nearest->t) nearest = LocalHit{t, normal};
    }
    return nearest;
}

uint32_t Physics::DefaultLayers() {
    static const uint32_t layers = ~Layers::Mask({"Ignore Raycast"});
    return layers;
}

std::optional<RayHit> Physics::RayCast(const Ray& ray, float maxDistance, uint32_t layers) {
    std::optional<RayHit> nearest;
    PhysicsWorld::ForEachHit(ray, maxDistance, layers, [&](const RayHit& hit) {
        // The limit already shuts out farther hits, so each new one replaces the last. After hits
        // at 8 and 5, one at 6 isn't reported.
        nearest = hit;
        maxDistance = hit.distance;
    });
    return nearest;
}

std::vector<RayHit> Physics::RayCastAll(const Ray& ray, float maxDistance, uint32_t layers) {
    std::vector<RayHit> hits;
    PhysicsWorld::ForEachHit(ray, maxDistance, layers, [&](const RayHit& hit) { hits.push_back(hit); });
    // Hits at equal distance keep the order of the collider list.
    std::ranges::stable_sort(hits, {}, &RayHit::distance);
    return hits;
}
