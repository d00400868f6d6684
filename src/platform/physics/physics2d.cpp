/*
 * Ties flat colliders and bodies to Box2D. Colliders describe themselves as circles, polygons and
 * edges; bodies keep their settings in fields and copy them to a Box2D body while they have one.
 * Both join the shared PhysicsWorld2D when enabled and leave it when disabled. Changes of shape or
 * mass only mark something stale, while changes of type, trigger or simulation act at once on what
 * is active and then flush the world. A ray cast calls Follow() and Flush() on the world before it
 * asks Box2D.
 */
#include "platform/physics/physics2d.h"

#include "platform/physics/physics.h"
#include "platform/physics/physics_world2d.h"
#include "platform/scene/scene.h"

REFLECT(Collider2D, Component, FIELDS(m_isTrigger, m_offset, m_material))
REFLECT(CircleCollider2D, Collider2D, FIELDS(m_radius))
REFLECT(BoxCollider2D, Collider2D, FIELDS(m_size))
REFLECT(CapsuleCollider2D, Collider2D, FIELDS(m_size))
REFLECT(PolygonCollider2D, Collider2D, FIELDS(m_points))
REFLECT(EdgeCollider2D, Collider2D, FIELDS(m_points))
REFLECT(Body2D, Component,
        FIELDS(m_type, m_isSimulated, m_mass, m_drag, m_spinDrag, m_gravityScale, m_isSpinFrozen, m_isContinuous,
               m_isInterpolated))

template <>
std::shared_ptr<PhysicsMaterial2D> LoadAsset<PhysicsMaterial2D>(const std::string& text) {
    // Weak pointers let a material go with its last user. The name alone is the key: while "Animal
    // 0.3 0.2" is in use, loading "Animal 0.9 0" returns the same material and doesn't read the
    // new numbers.
    static std::map<std::string, std::weak_ptr<PhysicsMaterial2D>> known;
    std::string name = text.substr(0, text.find(' '));
    std::shared_ptr<PhysicsMaterial2D> material = known[name].lock();
    if (material) return material;
    known[name] = material = std::make_shared<PhysicsMaterial2D>();
    if (name.size() == text.size()) return material;
    int end = 0;
    // %n stores how many characters were read and isn't counted in the result. For "Animal 0.3
    // 0.2" the name has 6 and the rest 8, which makes the full 14; anything left over is an error.
    if (std::sscanf(text.c_str() + name.size(), "%f %f%n", &material->friction, &material->bounciness, &end) != 2 ||
        name.size() + size_t(end) != text.size())
        throw Error(fmt::format("The surface \"{}\" should be a name, a friction and a bounciness", text));
    return material;
}

Ref<Body2D> Collision2D::OtherBody() const {
    return other.Body();
}

float Collision2D::Impulse() const {
    float sum = 0;
    for (const Point& point : points) sum += point.impulse;
    return sum;
}

// Defaulted here, where ColliderLink2D is a complete type, as the unique_ptr needs it to destroy
// the link.
Collider2D::Collider2D() = default;
Collider2D::~Collider2D() = default;

PhysicsMaterial2D& Collider2D::Material() {
    if (!m_material) m_material = std::make_shared<PhysicsMaterial2D>();
    return *m_material;
}

Ref<Body2D> Collider2D::Body() const {
    // An active collider knows its owner through the link; an inactive one has to search its
    // object and the parents.
    return m_link ? m_link->owner : Object().GetInParents<Body2D>();
}

void Collider2D::SetTrigger(bool isTrigger) {
    if (isTrigger == m_isTrigger) return;
    m_isTrigger = isTrigger;
    if (!m_link) return;
    // Attaches anew under the changed setting. Without a link the value just waits in its field.
    m_link->Detach();
    m_link->Attach();
    PhysicsWorld2D::Get().Flush();
}

void Collider2D::Changed() {
    if (m_link) m_link->isStale = true;
}

void Collider2D::OnEnable() {
    m_link = std::make_unique<ColliderLink2D>(*this);
    PhysicsWorld2D::Get().Add(*m_link);
}

void Collider2D::OnDisable() {
    // The world is handed the link itself, so it has to let go before the link is destroyed.
    PhysicsWorld2D::Get().Remove(*m_link);
    m_link.reset();
}

std::vector<Collider2D::Shape> CircleCollider2D::Shapes() const {
    return {{Shape::CIRCLE, {glm::vec2(0)}, m_radius}};
}

static std::vector<glm::vec2> BoxCorners(glm::vec2 size) {
    glm::vec2 half = size * 0.5f;
    // Against the clock from the lower left, for a positive size.
    return {-half, {half.x, -half.y}, half, {-half.x, half.y}};
}

std::vector<Collider2D::Shape> BoxCollider2D::Shapes() const {
    return {{Shape::POLYGON, BoxCorners(m_size)}};
}

std::vector<Collider2D::Shape> CapsuleCollider2D::Shapes() const {
    glm::vec2 size = glm::abs(m_size);
    float radius = std::min(size.x, size.y) * 0.5f;
    // The centre of one round end. Size (1, 2) gives radius 0.5, end (0, 0.5) and a trunk of 1 by
    // 1, together 2 high. With equal sides the end is (0, 0) and the trunk would have no area, so
    // a circle alone is returned.
    glm::vec2 end = size * 0.5f - radius;
    if (end == glm::vec2(0)) return {{Shape::CIRCLE, {end}, radius}};
    glm::vec2 trunk = size.x > size.y ? glm::vec2(end.x * 2, size.y) : glm::vec2(size.x, end.y * 2);
    return {{Shape::POLYGON, BoxCorners(trunk)}, {Shape::CIRCLE, {end}, radius}, {Shape::CIRCLE, {-end}, radius}};
}

std::vector<Collider2D::Shape> PolygonCollider2D::Shapes() const {
    return {{Shape::POLYGON, m_points}};
}

std::vector<Collider2D::Shape> EdgeCollider2D::Shapes() const {
    std::vector<Shape> edges;
    // Each point is joined to the one before it, so n points make n - 1 edges, and none or one
    // makes nothing.
    for (size_t i = 1; i < m_points.size(); ++i) edges.push_back({Shape::EDGE, {m_points[i - 1], m_points[i]}});
    return edges;
}

void Body2D::OnEnable() {
    PhysicsWorld2D::Get().Add(*this);
}

void Body2D::OnDisable() {
    // Saved before the body leaves the world; without a body Velocity() and Spin() answer from
    // these fields.
    m_velocity = Velocity();
    m_spin = Spin();
    PhysicsWorld2D::Get().Remove(*this);
}

void Body2D::Apply() {
    if (!m_body) return;
    // In the order of BodyType2D's values, which index it.
    constexpr b2BodyType TYPES[] = {b2_dynamicBody, b2_kinematicBody, b2_staticBody};
    m_body->SetType(TYPES[int(m_type)]);
    m_body->SetLinearDamping(m_drag);
    m_body->SetAngularDamping(m_spinDrag);
    m_body->SetGravityScale(m_gravityScale);
    m_body->SetFixedRotation(m_isSpinFrozen);
    m_body->SetBullet(m_isContinuous);
    // Box2D works out the mass from the fixtures again when the type or the fixed rotation
    // changes, so m_mass has to be set once more.
    m_isMassStale = true;
}

void Body2D::SetType(BodyType2D type) {
    if (type == m_type) return;
    m_type = type;
    Apply();
    if (m_body) PhysicsWorld2D::Regroup(*this);
    PhysicsWorld2D::Get().Flush();
}

void Body2D::SetSimulated(bool isSimulated) {
    if (isSimulated == m_isSimulated) return;
    m_isSimulated = isSimulated;
    if (!m_body) return;
    m_body->SetEnabled(isSimulated);
    PhysicsWorld2D::Regroup(*this);  // for the triggers that stand by themselves
    PhysicsWorld2D::Get().Flush();
}

glm::vec2 Body2D::Velocity() const {
    if (!m_body) return m_velocity;
    b2Vec2 velocity = m_body->GetLinearVelocity();
    return {velocity.x, velocity.y};
}

void Body2D::SetVelocity(glm::vec2 velocity) {
    m_velocity = velocity;
    if (m_body) m_body->SetLinearVelocity({velocity.x, velocity.y});
}

float Body2D::Spin() const {
    // Box2D counts in radians, the field in degrees.
    return m_body ? glm::degrees(m_body->GetAngularVelocity()) : m_spin;
}

void Body2D::AddForce(glm::vec2 force) {
    // Without a body the force is lost, not kept for later. `true` wakes a sleeping body, which
    // would otherwise ignore it.
    if (m_body) m_body->ApplyForceToCenter({force.x, force.y}, true);
}

void Body2D::AddImpulse(glm::vec2 impulse) {
    if (m_body) m_body->ApplyLinearImpulseToCenter({impulse.x, impulse.y}, true);
}

void Body2D::SetMass(float mass) {
    // Keeps the mass above zero; here it is only marked, not yet handed to Box2D.
    m_mass = std::max(mass, 0.0001f);
    m_isMassStale = true;
}

void Body2D::SetDrag(float drag) {
    m_drag = drag;
    Apply();
}

void Body2D::SetSpinDrag(float drag) {
    m_spinDrag = drag;
    Apply();
}

void Body2D::SetGravityScale(float scale) {
    m_gravityScale = scale;
    Apply();
}

void Body2D::SetContinuous(bool isContinuous) {
    m_isContinuous = isContinuous;
    Apply();
}

bool Body2D::IsAwake() const {
    return m_body && m_body->IsAwake();
}

void Body2D::WakeUp() {
    if (m_body) m_body->SetAwake(true);
}

std::optional<RayHit2D> Physics2D::RayCast(glm::vec2 origin, glm::vec2 direction, float maxDistance) {
    return RayCast(origin, direction, maxDistance, Physics::DefaultLayers());
}

std::optional<RayHit2D> Physics2D::RayCast(glm::vec2 origin, glm::vec2 direction, float maxDistance, uint32_t layers,
                                           bool meetsTriggers) {
    // Box2D reports fixtures in no set order. Returning -1 skips one; returning the fraction cuts
    // the ray there, so that a later report can only be nearer and may overwrite the hit.
    struct Nearest : b2RayCastCallback {
        float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2& normal, float fraction) override {
            auto* collider = reinterpret_cast<Collider2D*>(fixture->GetUserData().pointer);
            if (!(layers >> collider->Object().Layer() & 1) || (fixture->IsSensor() && !meetsTriggers)) return -1;
            // The last value is a share of the current step for now; the loop below turns it into
            // a distance.
            hit = RayHit2D{collider, {point.x, point.y}, {normal.x, normal.y}, fraction};
            return fraction;
        }
        uint32_t layers;
        bool meetsTriggers;
        std::optional<RayHit2D> hit;
    };
    float length = glm::length(direction);
    // Written as a negation so that a length that is not a number fails too.
    if (!(length > 0) || !std::isfinite(length) || !std::isfinite(origin.x + origin.y)) return std::nullopt;
    PhysicsWorld2D& world = PhysicsWorld2D::Get();
    world.Follow();
    world.Flush();
    Nearest nearest;
    nearest.layers = layers;
    nearest.meetsTriggers = meetsTriggers;
    // A very long ray would lose its exactness, so it goes out in steps; nothing lies beyond the last.
    for (float from = 0, to = 10; from < std::min(maxDistance, 1e5f); from = to, to *= 10) {
        // The steps end at 10, 100, 1000 and so on, up to 100000. With a limit of 50 they are 0 to
        // 10 and 10 to 50; a limit of 0 or less casts nothing.
        to = std::min(to, maxDistance);
        glm::vec2 start = origin + direction * (from / length), end = origin + direction * (to / length);
        // Far out, rounding can make both ends equal, and Box2D asserts that a ray has a length.
        if (start == end) break;
        world.world.RayCast(&nearest, {start.x, start.y}, {end.x, end.y});
        if (!nearest.hit) continue;
        // Halfway through the step from 10 to 100, the distance is 10 + 0.5 * 90 = 55.
        nearest.hit->distance = from + nearest.hit->distance * (to - from);
        break;
    }
    return nearest.hit;
}
