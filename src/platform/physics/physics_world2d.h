#pragma once

#include <box2d/box2d.h>

#include "platform/physics/physics2d.h"

// A place in the plane with turn and scale: x' = x-axis * x + y-axis * y + origin.
struct Plane {
    glm::vec2 x{1, 0}, y{0, 1}, origin{0};

    glm::vec2 operator()(glm::vec2 p) const { return x * p.x + y * p.y + origin; }
    bool IsNear(const Plane& other) const;
};

// What an active collider holds in the world.
struct ColliderLink2D {
    explicit ColliderLink2D(Collider2D& collider) : collider(collider) {}

    Collider2D& collider;
    uint32_t id = 0;
    Ref<Body2D> owner;
    b2Body* body = nullptr;
    bool hasOwnBody = false;
    std::vector<b2Fixture*> fixtures;
    uint32_t seenPlace = 0;
    int layer = -1;
    bool isStale = true;
    Plane plane;  // from the collider's object to the body

    void Attach();
    void Detach();
    void Follow();
    void BuildShapes();
};

// The one world behind all flat physics.
class PhysicsWorld2D : b2ContactListener, b2ContactFilter {
public:
    static PhysicsWorld2D& Get();

    void Add(ColliderLink2D& link);
    void Remove(ColliderLink2D& link);
    void Add(Body2D& body);
    void Remove(Body2D& body);
    static void Regroup(Body2D& body);  // its colliders look for their place again
    static void Attach(Collider2D& collider);

    void Follow();  // what the game moved or changed
    void Step();
    void Interpolate();
    void Flush();  // tells the listeners

    b2World world{b2Vec2(0, -9.81f)};
    std::array<uint32_t, 32> apart{};  // layers that don't meet, by layer

private:
    struct Listener {
        Ref<Component> component;
        ContactListener2D* listener;
        bool isForFirst;
    };
    struct Touch {
        Ref<Collider2D> first, second;
        bool isTrigger = false;
        bool isNew = true;
        struct Part {
            b2Contact* contact;
            std::array<float, b2_maxManifoldPoints> impulses{};
        };
        std::vector<Part> parts;
        std::shared_ptr<std::vector<Listener>> listeners;
    };
    struct Event {
        enum Kind { ENTER, STAY, EXIT } kind;
        bool isTrigger;
        Ref<Collider2D> first, second;
        std::shared_ptr<std::vector<Listener>> listeners;
        std::vector<Collision2D::Point> points;  // as the second one sees it
    };

    PhysicsWorld2D();
    std::unordered_map<uint64_t, Touch>::iterator FindTouch(b2Contact* contact);
    void BeginContact(b2Contact* contact) override;
    void EndContact(b2Contact* contact) override;
    void PreSolve(b2Contact* contact, const b2Manifold* old) override;
    void PostSolve(b2Contact* contact, const b2ContactImpulse* impulse) override;
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
    static void FindListeners(Collider2D& collider, bool isFirst, std::vector<Listener>& listeners);
    static void Tell(const Event& event, const Listener& listener);
    static void WriteBack(Body2D& body, const glm::vec3& pose);

    std::vector<ColliderLink2D*> m_links;
    std::vector<Body2D*> m_bodies;
    std::unordered_map<uint64_t, Touch> m_touches;
    std::deque<Event> m_events;
    bool m_isTelling = false;
    uint32_t m_lastId = 0;
};
