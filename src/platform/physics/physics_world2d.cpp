/*
 * Keeps one Box2D world in step with the scene's bodies and colliders and tells components what
 * touches. A fixed step takes over what the game moved (Follow), runs Box2D, writes the new poses
 * to the objects, completes the queued events and hands them out (Flush). Before a frame,
 * Interpolate shows a pose between the last two. Begin and end of contacts are just recorded in
 * m_touches and m_events, since the world is locked while it steps. An object's place version,
 * remembered after physics writes to it, tells the game's moves from those of physics.
 */
#include "platform/physics/physics_world2d.h"

#include "platform/scene/failure.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/scene/time_state.h"

namespace {

b2Vec2 ToBox2D(glm::vec2 v) {
    return {v.x, v.y};
}
glm::vec2 FromBox2D(b2Vec2 v) {
    return {v.x, v.y};
}

// BuildShapes stores the collider's address in each fixture it creates, so this cast holds for the
// fixtures of this world.
Collider2D* ColliderOf(b2Fixture* fixture) {
    return reinterpret_cast<Collider2D*>(fixture->GetUserData().pointer);
}

// Drops depth: the x and y parts of the matrix's first two columns become the axes, those of the
// fourth the origin.
Plane PlaneOf(const SceneObject& object) {
    const glm::mat4& world = object.WorldMatrix();
    return {glm::vec2(world[0]), glm::vec2(world[1]), glm::vec2(world[3])};
}

// The turn is read from the x-axis alone: an axis of (0, 2) gives a quarter turn whatever its
// length, and a mirrored one of (-1, 0) gives half a turn.
float AngleOf(const Plane& plane) {
    return std::atan2(plane.x.y, plane.x.x);
}

// The plane as somebody who stands there, turned by the angle, sees it.
Plane SeenFrom(const Plane& plane, glm::vec2 origin, float angle) {
    float c = std::cos(angle), s = std::sin(angle);
    // Turns back by the angle: at a quarter turn c is 0 and s is 1, so (0, 1) becomes (1, 0). What
    // remains in the plane is scale, skew and the turn relative to the viewer.
    auto turn = [&](glm::vec2 v) { return glm::vec2(c * v.x + s * v.y, c * v.y - s * v.x); };
    return {turn(plane.x), turn(plane.y), turn(plane.origin - origin)};
}

// The library ends the program over a number that is none, or a polygon without an area.
bool IsSound(const Plane& plane) {
    auto isFinite = [](glm::vec2 v) { return std::isfinite(v.x) && std::isfinite(v.y); };
    return isFinite(plane.x) && isFinite(plane.y) && isFinite(plane.origin);
}

// Puts the body there, or only makes its contacts be looked at anew.
void MoveBody(b2Body& body, b2Vec2 place, float angle) {
    // A static body doesn't wake what it leaves or reaches by itself.
    struct Waker : b2QueryCallback {
        bool ReportFixture(b2Fixture* fixture) override {
            fixture->GetBody()->SetAwake(true);
            return true;
        }
    } waker;
    // Neighbours at the old place must be woken before the transform changes, those at the new
    // place after it. Otherwise a sleeping box would go on hanging where its floor was taken away.
    if (body.GetType() == b2_staticBody)
        for (b2ContactEdge* edge = body.GetContactList(); edge; edge = edge->next) edge->other->SetAwake(true);
    body.SetTransform(place, angle);
    body.SetAwake(true);
    // A disabled body has no boxes in the broad phase to ask for. Child 0 is enough, because
    // circles, polygons and edges have just one.
    if (body.GetType() == b2_staticBody && body.IsEnabled())
        for (b2Fixture* fixture = body.GetFixtureList(); fixture; fixture = fixture->GetNext())
            body.GetWorld()->QueryAABB(&waker, fixture->GetAABB(0));
}

bool SetPolygon(b2PolygonShape& polygon, const std::vector<glm::vec2>& points, const Plane& plane) {
    std::vector<b2Vec2> corners;
    for (glm::vec2 point : points) {
        b2Vec2 corner = ToBox2D(plane(point));
        // Corners this near to each other count as one there.
        bool isNew = std::ranges::none_of(corners, [&](b2Vec2 other) {
            return b2DistanceSquared(corner, other) < 0.25f * b2_linearSlop * b2_linearSlop;
        });
        // Corners beyond Box2D's limit are dropped, so the polygon is then made from the first
        // ones.
        if (isNew && corners.size() < b2_maxPolygonVertices) corners.push_back(corner);
    }
    // Takes the largest cross product of the triangles that fan out from the first corner. Corners
    // at (0, 0), (1, 0) and (2, 0) give 0 and are refused, as are fewer than three, for which the
    // loop doesn't run.
    float area = 0;
    for (size_t i = 2; i < corners.size(); ++i)
        area = std::max(area, std::abs(b2Cross(corners[i - 1] - corners[0], corners[i] - corners[0])));
    if (area < 1e-7f) return false;
    polygon.Set(corners.data(), int(corners.size()));
    return true;
}

}  // namespace

// The tolerance for the axes grows with their size, that of the origin is fixed. A plane with two
// axes one unit long has size 2, so each axis may differ by 0.0002 in sum. This keeps rounding
// from rebuilding shapes on each step.
bool Plane::IsNear(const Plane& other) const {
    auto isNear = [](glm::vec2 a, glm::vec2 b, float most) {
        return std::abs(a.x - b.x) + std::abs(a.y - b.y) <= most;
    };
    float size = std::abs(x.x) + std::abs(x.y) + std::abs(y.x) + std::abs(y.y);
    return isNear(x, other.x, size * 1e-4f) && isNear(y, other.y, size * 1e-4f) && isNear(origin, other.origin, 1e-4f);
}

// Looks from the collider's object upwards for the nearest body and decides whose b2Body carries
// the fixtures. A solid collider without a body gets a static one of its own, and one below a body
// shares that body. A trigger shares just a dynamic body. The owner is kept even when the collider
// stands on its own body, because ShouldCollide asks for it.
void ColliderLink2D::Attach() {
    SceneObject& object = collider.Object();
    Ref<Body2D> found = nullptr;
    for (Ref<SceneObject> at = &object; at && !found; at = at->Parent()) {
        found = at->Get<Body2D>();
        // A body that is being removed has already given up its m_body, so the search goes on to
        // one farther up.
        if (found && !found->m_body) found = nullptr;
    }
    owner = found;
    // Contacts are only reported with a body that can be pushed. So a trigger that physics doesn't move stands on a
    // weightless body of its own; its object carries it around.
    bool isWeightless = collider.IsTrigger() && (!found || found->Type() != BodyType2D::Dynamic);
    hasOwnBody = isWeightless || !found;
    if (hasOwnBody) {
        b2BodyDef definition;
        definition.type = isWeightless ? b2_dynamicBody : b2_staticBody;
        definition.gravityScale = 0;
        definition.fixedRotation = true;
        definition.enabled = !found || found->IsSimulated();
        body = PhysicsWorld2D::Get().world.CreateBody(&definition);
    } else {
        body = found->m_body;
    }
    seenPlace = 0;
    layer = object.Layer();
    // Makes Follow get past its early return and build the shapes, even if the place and the plane
    // look unchanged.
    isStale = true;
    Follow();
}

// Destroying the body or the fixtures ends their contacts at once, and EndContact reads the id
// through the collider's m_link. So the link must still hang on the collider here. A second call
// finds no body and does nothing.
void ColliderLink2D::Detach() {
    if (!body) return;
    if (hasOwnBody)
        PhysicsWorld2D::Get().world.DestroyBody(body);
    else
        for (b2Fixture* fixture : fixtures) body->DestroyFixture(fixture);
    fixtures.clear();
    body = nullptr;
    owner = nullptr;
}

void ColliderLink2D::Follow() {
    SceneObject& object = collider.Object();
    if (object.Layer() != layer) {
        layer = object.Layer();
        // Box2D keeps its earlier filter answers for existing contacts until it is told to ask
        // ShouldCollide again.
        for (b2Fixture* fixture : fixtures) fixture->Refilter();
        MoveBody(*body, body->GetPosition(), body->GetAngle());
    }
    if (seenPlace == object.PlaceVersion() && !isStale) return;
    Plane world = PlaneOf(object);
    seenPlace = object.PlaceVersion();
    // With a broken matrix the last good shapes stay. The version is noted already, so a link that
    // isn't stale waits for the next move.
    if (!IsSound(world)) return;
    Plane base = hasOwnBody ? world : PlaneOf(owner->Object());
    float angle = AngleOf(base);
    if (hasOwnBody) MoveBody(*body, ToBox2D(base.origin), angle);
    // The plane is relative to the body. With the body at (5, 0), turned by a quarter, and the
    // collider at (5, 2), the origin becomes (2, 0). When the body carries the collider along,
    // this stays the same and the next line spares the rebuild.
    Plane now = SeenFrom(world, base.origin, angle);
    if (!isStale && now.IsNear(plane)) return;
    plane = now;
    isStale = false;
    BuildShapes();
}

// Turns the collider's shapes into Box2D shapes in the body's own coordinates. If number and kinds
// match the present fixtures, it overwrites them in place, else it replaces the fixtures, which
// ends their touches and lets new ones begin.
void ColliderLink2D::BuildShapes() {
    std::vector<Collider2D::Shape> shapes = collider.Shapes();
    std::vector<std::unique_ptr<b2Shape>> made;
    Plane placed = plane;
    // The offset passes through the plane too, so it is scaled and turned with the object: at
    // scale 2 an offset of (1, 0) lies 2 units out.
    placed.origin = plane(collider.Offset());
    for (const Collider2D::Shape& shape : shapes) {
        if (shape.kind == Collider2D::Shape::CIRCLE) {
            auto circle = std::make_unique<b2CircleShape>();
            circle->m_p = ToBox2D(placed(shape.points[0]));
            // A Box2D circle can't become an ellipse, so the longer axis decides: radius 0.5 with
            // axes of length 2 and 3 gives 1.5. A radius of 0 makes no fixture.
            circle->m_radius = std::abs(shape.radius) * std::max(glm::length(plane.x), glm::length(plane.y));
            if (circle->m_radius > 0) made.push_back(std::move(circle));
        } else if (shape.kind == Collider2D::Shape::POLYGON) {
            auto polygon = std::make_unique<b2PolygonShape>();
            if (!SetPolygon(*polygon, shape.points, placed)) continue;
            // The skin keeps solid shapes apart. It would have a trigger report what doesn't touch it yet.
            if (collider.IsTrigger()) polygon->m_radius = 0;
            made.push_back(std::move(polygon));
        } else {
            auto edge = std::make_unique<b2EdgeShape>();
            edge->SetTwoSided(ToBox2D(placed(shape.points[0])), ToBox2D(placed(shape.points[1])));
            made.push_back(std::move(edge));
        }
    }
    bool isAlike = made.size() == fixtures.size();
    for (size_t i = 0; isAlike && i < made.size(); ++i) isAlike = made[i]->GetType() == fixtures[i]->GetType();
    if (isAlike) {
        // Changed where it is, so that what touches it goes on touching it.
        for (size_t i = 0; i < made.size(); ++i) {
            b2Shape* shape = fixtures[i]->GetShape();
            if (shape->GetType() == b2Shape::e_circle)
                *static_cast<b2CircleShape*>(shape) = *static_cast<b2CircleShape*>(made[i].get());
            else if (shape->GetType() == b2Shape::e_polygon)
                *static_cast<b2PolygonShape*>(shape) = *static_cast<b2PolygonShape*>(made[i].get());
            else
                *static_cast<b2EdgeShape*>(shape) = *static_cast<b2EdgeShape*>(made[i].get());
        }
        // The broad phase still holds the boxes of the old shapes. Setting the same transform
        // again makes Box2D compute them anew.
        MoveBody(*body, body->GetPosition(), body->GetAngle());
    } else {
        for (b2Fixture* fixture : fixtures) body->DestroyFixture(fixture);
        fixtures.clear();
        for (auto& shape : made) {
            b2FixtureDef definition;
            // CreateFixture copies the shape, so the ones in made may go at the end of this
            // method.
            definition.shape = shape.get();
            definition.isSensor = collider.IsTrigger();
            // Triggers add no weight. With density 1 for the rest, each shape counts by its area
            // when the centre of mass is found.
            definition.density = collider.IsTrigger() ? 0 : 1;
            definition.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
            fixtures.push_back(body->CreateFixture(&definition));
        }
    }
    // Creating or destroying fixtures makes Box2D work out the mass from the shapes.
    // PhysicsWorld2D::Follow puts the body's own mass back, once for however many colliders
    // changed.
    if (!hasOwnBody) owner->m_isMassStale = true;
}

PhysicsWorld2D& PhysicsWorld2D::Get() {
    // Made at the first call and never deleted, so objects that go late at the program's end can
    // still reach it.
    static PhysicsWorld2D& world = *new PhysicsWorld2D;
    return world;
}

PhysicsWorld2D::PhysicsWorld2D() {
    world.SetContactListener(this);
    world.SetContactFilter(this);
    Engine::Join(Engine::Phase::FixedStep, [] { Get().Step(); });
    Engine::Join(Engine::Phase::BeforeFrame, [] { Get().Interpolate(); });
}

void PhysicsWorld2D::Add(ColliderLink2D& link) {
    // Ids start at 1 and order the two colliders of a touch. A touch's key holds the smaller id in
    // its upper 32 bits, so two links must not share one.
    link.id = ++m_lastId;
    m_links.push_back(&link);
    link.Attach();
}

void PhysicsWorld2D::Remove(ColliderLink2D& link) {
    std::erase(m_links, &link);
    link.Detach();
    // Detach may have queued exits. They go out now, unless a Flush is already running, which then
    // gets to them itself.
    Flush();
}

void PhysicsWorld2D::Add(Body2D& body) {
    m_bodies.push_back(&body);
    Plane place = PlaneOf(body.Object());
    b2BodyDef definition;
    if (IsSound(place)) {
        definition.position = ToBox2D(place.origin);
        definition.angle = AngleOf(place);
    }
    definition.linearVelocity = ToBox2D(body.m_velocity);
    definition.angularVelocity = glm::radians(body.m_spin);
    definition.enabled = body.m_isSimulated;
    definition.type = b2_dynamicBody;
    body.m_body = world.CreateBody(&definition);
    // Three equal poses leave nothing to interpolate until the first step has moved the body.
    body.m_shownPose = body.m_pose = body.m_lastPose = {place.origin, definition.angle};
    body.m_seenPlace = body.Object().PlaceVersion();
    body.Apply();
    // Comes after m_body is set, since Attach passes over bodies without one. Colliders below that
    // stood on static bodies move over to this one.
    Regroup(body);
}

void PhysicsWorld2D::Remove(Body2D& body) {
    std::erase(m_bodies, &body);
    // The order matters: m_body is emptied first so that Attach doesn't choose this body again,
    // but the b2Body must live until Regroup has detached the fixtures from it.
    b2Body* gone = std::exchange(body.m_body, nullptr);
    Regroup(body);
    world.DestroyBody(gone);
    Flush();
}

void PhysicsWorld2D::Regroup(Body2D& body) {
    for (Ref<Collider2D> collider : body.Object().GetAllInChildren<Collider2D>(true)) {
        if (!collider->m_link) continue;
        collider->m_link->Detach();
        collider->m_link->Attach();
    }
}

// Bodies come before links, because a link measures its plane against its owner's place. Mass
// comes last, when the fixtures are final.
void PhysicsWorld2D::Follow() {
    for (Body2D* body : m_bodies) {
        SceneObject& object = body->Object();
        if (body->m_seenPlace == object.PlaceVersion()) continue;
        body->m_seenPlace = object.PlaceVersion();
        Plane place = PlaneOf(object);
        if (!IsSound(place)) continue;
        // A move by the game is a jump: with the three poses equal, Interpolate doesn't slide the
        // object across the gap.
        body->m_shownPose = body->m_pose = body->m_lastPose = {place.origin, AngleOf(place)};
        MoveBody(*body->m_body, ToBox2D(place.origin), body->m_pose.z);
    }
    for (ColliderLink2D* link : m_links) link->Follow();
    for (Body2D* body : m_bodies) {
        if (!std::exchange(body->m_isMassStale, false) || body->Type() != BodyType2D::Dynamic) continue;
        // The shapes say where the weight lies, the body how much it is.
        body->m_body->ResetMassData();
        b2MassData mass;
        body->m_body->GetMassData(&mass);
        // The inertia grows in the same ratio as the mass. If the shapes give mass 4 and inertia 2
        // and the body's mass is 10, the inertia becomes 5.
        mass.I = mass.mass > 0 ? mass.I * body->m_mass / mass.mass : 0;
        mass.mass = body->m_mass;
        body->m_body->SetMassData(&mass);
    }
}

void PhysicsWorld2D::Step() {
    if (m_links.empty() && m_bodies.empty()) return;
    Follow();
    world.Step(Time::FixedDelta(), 8, 3);

    for (Body2D* body : m_bodies) {
        b2Body& moved = *body->m_body;
        // Done before the check for sleep, so that a body that came to rest is shown at its final
        // pose and not between two old ones.
        body->m_lastPose = body->m_pose;
        if (!moved.IsAwake() || !moved.IsEnabled() || moved.GetType() == b2_staticBody) continue;
        glm::vec3 pose(FromBox2D(moved.GetPosition()), moved.GetAngle());
        if (pose == body->m_pose) continue;
        WriteBack(*body, body->m_pose = pose);
    }

    for (auto& [key, touch] : m_touches) {
        // Listeners are looked up once per touch, after the world has stepped, and kept until it
        // ends. So those who hear of the enter are the ones who get the exit.
        if (!touch.listeners) {
            touch.listeners = std::make_shared<std::vector<Listener>>();
            FindListeners(*touch.first, true, *touch.listeners);
            FindListeners(*touch.second, false, *touch.listeners);
        }
        // In the step in which a touch begins its ENTER is queued already. STAY follows from the
        // next step on.
        if (std::exchange(touch.isNew, false) || touch.listeners->empty()) continue;
        m_events.push_back({Event::STAY, touch.isTrigger, touch.first, touch.second, touch.listeners, {}});
    }
    for (Event& event : m_events) {
        if (event.kind == Event::EXIT) continue;
        auto touch = m_touches.find(uint64_t(event.first->m_link->id) << 32 | event.second->m_link->id);
        if (touch == m_touches.end()) continue;  // it ended within the step
        event.listeners = touch->second.listeners;
        if (event.isTrigger || event.listeners->empty()) continue;
        for (Touch::Part& part : touch->second.parts) {
            b2WorldManifold manifold;
            part.contact->GetWorldManifold(&manifold);
            // Box2D's normal points from fixture A to fixture B, whose order needn't be that of
            // the ids. It is turned where needed to point from first to second.
            bool isTurned = ColliderOf(part.contact->GetFixtureA()) != event.first.Get();
            for (int i = 0; i < part.contact->GetManifold()->pointCount; ++i)
                event.points.push_back({FromBox2D(manifold.points[i]),
                                        FromBox2D(manifold.normal) * (isTurned ? -1.0f : 1.0f),
                                        part.impulses[size_t(i)]});
            // Emptied once read, so the next step's impulses start from zero.
            part.impulses = {};
        }
    }
    Flush();
}

void PhysicsWorld2D::WriteBack(Body2D& body, const glm::vec3& pose) {
    SceneObject& object = body.Object();
    object.SetPosition({pose.x, pose.y, object.Position().z});
    if (!body.m_isSpinFrozen) object.SetRotation(glm::angleAxis(pose.z, glm::vec3(0, 0, 1)));
    // Noted after the writes, or Follow would take this pose for a move by the game and put the
    // body back to it.
    body.m_seenPlace = object.PlaceVersion();
    body.m_shownPose = pose;
}

void PhysicsWorld2D::Interpolate() {
    for (Body2D* body : m_bodies) {
        if (!body->m_isInterpolated || !body->m_body->IsEnabled()) continue;
        if (body->m_seenPlace != body->Object().PlaceVersion()) continue;  // the game has moved it meanwhile
        // The share of a step that has passed since the last one: with 0.005 s left over of a 0.02
        // s step the object is shown a quarter of the way from the last pose to the present one.
        auto part = float(std::clamp(Time::g_state.fixedRest / double(Time::FixedDelta()), 0.0, 1.0));
        glm::vec3 pose = glm::mix(body->m_lastPose, body->m_pose, part);
        if (pose != body->m_shownPose) WriteBack(*body, pose);
    }
}

void PhysicsWorld2D::BeginContact(b2Contact* contact) {
    Collider2D *first = ColliderOf(contact->GetFixtureA()), *second = ColliderOf(contact->GetFixtureB());
    if (first->m_link->id > second->m_link->id) std::swap(first, second);
    Touch& touch = m_touches[uint64_t(first->m_link->id) << 32 | second->m_link->id];
    touch.parts.push_back({contact});
    // Two colliders can touch with several pairs of fixtures. The first pair makes the ENTER,
    // further ones just add a part, and EndContact ends the touch with the last part.
    if (touch.parts.size() > 1) return;
    touch.first = first;
    touch.second = second;
    touch.isTrigger = first->IsTrigger() || second->IsTrigger();
    m_events.push_back({Event::ENTER, touch.isTrigger, first, second, nullptr, {}});
}

void PhysicsWorld2D::EndContact(b2Contact* contact) {
    auto found = FindTouch(contact);
    if (found == m_touches.end()) return;
    Touch& touch = found->second;
    std::erase_if(touch.parts, [&](const Touch::Part& part) { return part.contact == contact; });
    if (!touch.parts.empty()) return;
    // Without a list the touch began and ended within the same step. Its ENTER never gets
    // listeners and Flush drops it, so no EXIT may follow either.
    if (touch.listeners && !touch.listeners->empty())
        m_events.push_back({Event::EXIT, touch.isTrigger, touch.first, touch.second, touch.listeners, {}});
    m_touches.erase(found);
}

std::unordered_map<uint64_t, PhysicsWorld2D::Touch>::iterator PhysicsWorld2D::FindTouch(b2Contact* contact) {
    uint64_t first = ColliderOf(contact->GetFixtureA())->m_link->id;
    uint64_t second = ColliderOf(contact->GetFixtureB())->m_link->id;
    return m_touches.find(std::min(first, second) << 32 | std::max(first, second));
}

void PhysicsWorld2D::PreSolve(b2Contact* contact, const b2Manifold*) {
    // Read anew each time, as shared materials change during play.
    const PhysicsMaterial2D &a = ColliderOf(contact->GetFixtureA())->Material(),
                            &b = ColliderOf(contact->GetFixtureB())->Material();
    // Frictions of 0.4 and 0.9 give 0.6, and a friction of 0 on either side makes the pair slide
    // freely. For bounce the livelier material wins.
    contact->SetFriction(std::sqrt(a.friction * b.friction));
    contact->SetRestitution(std::max(a.bounciness, b.bounciness));
}

void PhysicsWorld2D::PostSolve(b2Contact* contact, const b2ContactImpulse* impulse) {
    auto touch = FindTouch(contact);
    if (touch == m_touches.end()) return;
    for (Touch::Part& part : touch->second.parts)
        for (int i = 0; part.contact == contact && i < impulse->count; ++i)
            part.impulses[size_t(i)] += impulse->normalImpulses[i];
}

bool PhysicsWorld2D::ShouldCollide(b2Fixture* a, b2Fixture* b) {
    const ColliderLink2D &first = *ColliderOf(a)->m_link, &second = *ColliderOf(b)->m_link;
    if (apart[size_t(first.layer)] >> second.layer & 1) return false;
    const Body2D *firstOwner = first.owner.Get(), *secondOwner = second.owner.Get();
    if (firstOwner == secondOwner) return false;  // one body, or two things that never move
    auto moves = [](const Body2D* owner) { return owner && owner->Type() != BodyType2D::Static; };
    // Judged by the owners and not by the b2Body, as a trigger on its weightless body is dynamic
    // for Box2D though nothing moves it.
    return moves(firstOwner) || moves(secondOwner);
}

void PhysicsWorld2D::FindListeners(Collider2D& collider, bool isFirst, std::vector<Listener>& listeners) {
    auto search = [&](SceneObject& object) {
        for (size_t i = 0; i < object.ComponentCount(); ++i)
            if (auto* listener = dynamic_cast<ContactListener2D*>(&object.ComponentAt(i)))
                listeners.push_back({object.ComponentAt(i), listener, isFirst});
    };
    search(collider.Object());
    // A body farther up hears of its colliders' touches too. If it sits on the collider's own
    // object, a second search would tell each listener twice.
    if (Ref<Body2D> body = collider.Body(); body && &body->Object() != &collider.Object()) search(body->Object());
}

void PhysicsWorld2D::Tell(const Event& event, const Listener& listener) {
    Component* component = listener.component.Get();
    Collider2D *own = event.first.Get(), *other = event.second.Get();
    // Checked before each call, as an earlier callback may have removed or switched off one of
    // those concerned.
    if (!component || !own || !other || !component->Object().IsActive()) return;
    if (!listener.isForFirst) std::swap(own, other);
    ContactListener2D& target = *listener.listener;
    RunCallback("a contact", *component, [&] {
        if (event.isTrigger) {
            if (event.kind == Event::ENTER) target.OnTriggerEnter2D(*other);
            if (event.kind == Event::STAY) target.OnTriggerStay2D(*other);
            if (event.kind == Event::EXIT) target.OnTriggerExit2D(*other);
        } else if (event.kind == Event::EXIT) {
            target.OnCollisionExit2D(*other);
        } else {
            std::vector<Collision2D::Point> points = event.points;
            if (listener.isForFirst)
                for (Collision2D::Point& point : points) point.normal = -point.normal;
            Collision2D collision{*own, *other, points};
            if (event.kind == Event::ENTER) target.OnCollisionEnter2D(collision);
            if (event.kind == Event::STAY) target.OnCollisionStay2D(collision);
        }
    });
}

void PhysicsWorld2D::Flush() {
    // A listener that removes a collider gets here again. That call returns, and the outer loop
    // tells the new events after the older ones.
    if (m_isTelling || world.IsLocked()) return;
    m_isTelling = true;
    // A listener may end contacts: what that brings comes after what is due already.
    while (!m_events.empty()) {
        Event event = std::move(m_events.front());
        m_events.pop_front();
        if (!event.listeners) continue;
        for (const Listener& listener : *event.listeners) Tell(event, listener);
    }
    m_isTelling = false;
}

void Physics2D::SetGravity(glm::vec2 gravity) {
    PhysicsWorld2D::Get().world.SetGravity(ToBox2D(gravity));
}

void Physics2D::SetLayersMeet(int layer, int other, bool doMeet) {
    auto& apart = PhysicsWorld2D::Get().apart;
    // Written for both directions, because ShouldCollide looks up just the row of the first
    // fixture's layer.
    for (auto [a, b] : {std::pair(layer, other), std::pair(other, layer)}) {
        uint32_t bit = 1u << b;
        apart.at(size_t(a)) = doMeet ? apart.at(size_t(a)) & ~bit : apart.at(size_t(a)) | bit;
    }
}

bool Physics2D::DoLayersMeet(int layer, int other) {
    return !(PhysicsWorld2D::Get().apart.at(size_t(layer)) >> other & 1);
}
