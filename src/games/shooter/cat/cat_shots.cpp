/*
 * Fires the cat's shots and flies them to their end. ShootBullet starts one endless routine that
 * checks a timer for each slot and calls Fire when its interval has passed. A volley is a
 * coroutine that borrows bullets from the shared pool and moves them frame by frame through Place.
 * Once Place refuses a bullet, because it has hit something or left the field, the volley gives it
 * back and ends after its last one.
 */
#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_cat_bullet.h"
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/kit/target_search.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

using Bullets = std::vector<Ref<Spectrum_CatBullet>>;

void Spectrum_Cat::ShootBullet() {
    // A second call while firing changes nothing, so the timers are not pushed back again.
    if (m_shooting.IsRunning()) return;
    double now = Time::RealSinceStart();
    // Back-dating by one second brings the first shot forward: an interval of 1.5 fires after 0.5
    // seconds, one of 1 or less on the first pass. These slots double as indexes into
    // items.levels, while recovery goes by its own item number.
    for (size_t slot = STRAIGHT_SLOT; slot <= AREA_SLOT; ++slot)
        if (items.levels[slot]) m_shootStartTimes[slot] = now - 1;
    if (items.Level(CatItems::RECOVERY)) m_shootStartTimes[RECOVERY_SLOT] = now - 1;
    m_shooting = Shoot();
}

Routine Spectrum_Cat::Shoot() {
    for (;; co_await NextFrame()) {
        double now = Time::RealSinceStart();
        for (size_t slot = 0; slot < m_shootStartTimes.size(); ++slot) {
            // A slot that was never started still holds the huge value from OnCreate, so the
            // difference is far below zero and it stays silent.
            if (now - m_shootStartTimes[slot] < double(items.shootIntervals[slot])) continue;
            // Counting from now, not from the due time, means a slow frame delays later shots
            // instead of firing several to catch up.
            m_shootStartTimes[slot] = now;
            Fire(int(slot), now);
        }
    }
}

// The area slot has no branch here, so its timer runs without launching anything. A volley keeps
// the level it was launched with; an upgrade shows in the next one.
void Spectrum_Cat::Fire(int slot, double now) {
    glm::vec3 from = GetPosition();
    if (slot == STRAIGHT_SLOT) FlyStraight(items.Level(CatItems::STRAIGHT), now, from);
    if (slot == RADIAL_SLOT) FlyRadial(items.Level(CatItems::RADIAL), now, from);
    if (slot == HOMING_SLOT) FlyHoming(items.Level(CatItems::HOMING), now, from);
    if (slot == RECOVERY_SLOT) Recover(items.recoveryHP);
}

// As many as there are.
Bullets Spectrum_Cat::Load(int count, int slot) {
    // Indexed by slot, so only the straight, radial and homing slots may be passed.
    static const std::string SPRITES[] = {"bullet01", "bullet02", "bullet03"};
    Bullets bullets;
    for (int i = 0; i < count; ++i) {
        Ref<Spectrum_CatBullet> bullet = m_bullets.Take();
        if (!bullet) break;
        bullet->SetEulerAngle(0);
        bullet->ChargeBullet(SPRITES[slot]);
        bullets.push_back(bullet);
    }
    return bullets;
}

// Moves a shot on; whether it goes on flying.
static bool Place(Spectrum_CatBullet& bullet, glm::vec3 position) {
    // A hit bullet has already discharged itself and been parked off the field; moving it again
    // would undo that.
    if (bullet.IsExit()) return false;
    bool isInField =
        std::abs(position.x) <= Spectrum_Define::HALF_WIDTH && std::abs(position.y) <= Spectrum_Define::HALF_HEIGHT;
    isInField ? bullet.SetPosition(position) : bullet.DischargeBullet();
    return isInField;
}

// Shots fly by the real time since they left, at half its pace.
static float FlownSince(double start) {
    return float(Time::RealSinceStart() - start) * 0.5f;
}

Routine Spectrum_Cat::FlyStraight(int level, double start, glm::vec3 from) {
    Bullets bullets = Load(level, STRAIGHT_SLOT);
    for (size_t flying = bullets.size(); flying > 0; co_await NextFrame()) {
        for (size_t i = 0; i < bullets.size(); ++i) {
            if (!bullets[i]) continue;
            // Shots stand 50 apart, centred on the cat: level 3 gives x offsets of -50, 0 and 50.
            // Flown time runs at half pace, so 720 means 360 units a second.
            glm::vec3 offset(50 * float(i) - 25 * float(level) + 25, 50 + 720 * FlownSince(start), 0);
            if (Place(*bullets[i], from + offset)) continue;
            // The null left behind keeps the other shots at their index, and so in their lane, and
            // prevents a second return to the pool.
            m_bullets.GiveBack(std::exchange(bullets[i], nullptr));
            --flying;
        }
    }
}

Routine Spectrum_Cat::FlyRadial(int level, double start, glm::vec3 from) {
    Bullets bullets = Load(4 * level, RADIAL_SLOT);
    for (size_t flying = bullets.size(); flying > 0; co_await NextFrame()) {
        for (size_t i = 0; i < bullets.size(); ++i) {
            if (!bullets[i]) continue;
            // Level 1 gives 45, 135, 225 and 315 degrees; level 2 gives eight shots 45 degrees
            // apart. At level 0 nothing is loaded, so this division is not reached.
            float step = 360 / float(4 * level), angle = step * float(i + 1) - (level == 1 ? 45.f : 0.f);
            float distance = 50 + 720 * FlownSince(start);
            if (Place(*bullets[i], MathConst::GetAngleDistancePosition(from, angle, distance))) continue;
            m_bullets.GiveBack(std::exchange(bullets[i], nullptr));
            --flying;
        }
    }
}

// ---- Homing shots: out along a curve, upright on the spot, then after the nearest target.

namespace {

struct HomingShot {
    enum Phase { CURVE, TURN, CHASE } phase = CURVE;
    glm::vec3 position;
    glm::vec3 direction{0, 1, 0};
    float angle = 0;
    int target = ShotTargets::NONE;
    double searchesAt = 0;
    bool hasTarget = false;

    void Curve(glm::vec3 from, float curveAngle, float flown) {
        glm::vec3 to = from + glm::vec3(0, 1280, 0);
        glm::vec3 control = MathConst::GetAngleDistancePosition(glm::mix(from, to, 0.5f), curveAngle, 1000);
        // A quadratic curve with flown as its parameter. Only its beginning is used, since the
        // phase changes more than 100 units from the start.
        glm::vec3 next = glm::mix(glm::mix(from, control, flown), glm::mix(control, to, flown), flown);
        MoveTo(next);
        if (glm::distance(next, from) > 100) phase = TURN;
    }
    void Turn(ShotTargets* targets, double now) {
        // Ten degrees per 0.02 seconds, whatever the frame rate. The clamps below stop a long
        // frame from swinging past upright.
        float step = Time::UnscaledDelta() / 0.02f * 10;
        if (std::abs(angle) >= 10) {
            angle = angle > 0 ? std::max(angle - step, 0.f) : std::min(angle + step, 0.f);
            return;
        }
        angle = 0;
        phase = CHASE;
        hasTarget = true;
        Search(targets, now);
    }
    void Chase(ShotTargets* targets, double now) {
        // A lost target is replaced at most once a second; meanwhile the shot keeps its last
        // direction. A target still held is not swapped for a nearer one.
        if (!hasTarget && now > searchesAt) Search(targets, now);
        glm::vec3 way{0};
        hasTarget = targets && targets->GetCloseDistance(target, position, way);
        if (hasTarget) direction = way;
        MoveTo(position + direction * Time::UnscaledDelta() * 800.f);
    }

private:
    void Search(ShotTargets* targets, double now) {
        target = targets ? targets->GetCloseDistanceIndex(position) : ShotTargets::NONE;
        searchesAt = now + 1;
    }
    void MoveTo(glm::vec3 next) {
        // Without movement there is no heading, so the old angle stays.
        if (next != position) angle = MathConst::GetTargetAngle(next, position) - 90;
        position = next;
    }
};

}  // namespace

ShotTargets* Spectrum_Cat::Targets() const {
    ShotTargets* first = nullptr;
    // Only ranks above 0 count, and the first of equals wins; the result is null if none
    // qualifies.
    for (Ref<ShotTargets> targets : m_targets)
        if (targets->TargetRank() > (first ? first->TargetRank() : 0)) first = targets.Get();
    return first;
}

Routine Spectrum_Cat::FlyHoming(int level, double start, glm::vec3 from) {
    // One angle for each shot, so the level must not exceed five.
    constexpr float CURVE_ANGLES[] = {90, 135, 45, 180, 0};
    Bullets bullets = Load(level, HOMING_SLOT);
    std::vector<HomingShot> shots(bullets.size(), HomingShot{.position = from});
    for (size_t flying = bullets.size(); flying > 0; co_await NextFrame()) {
        double now = Time::RealSinceStart();
        ShotTargets* targets = Targets();
        for (size_t i = 0; i < bullets.size(); ++i) {
            if (!bullets[i]) continue;
            HomingShot& shot = shots[i];
            if (shot.phase == HomingShot::CURVE)
                shot.Curve(from, CURVE_ANGLES[i], FlownSince(start));
            else if (shot.phase == HomingShot::TURN)
                shot.Turn(targets, now);
            else
                shot.Chase(targets, now);
            if (Place(*bullets[i], shot.position)) {
                bullets[i]->SetEulerAngle(shot.angle);
                continue;
            }
            m_bullets.GiveBack(std::exchange(bullets[i], nullptr));
            --flying;
        }
    }
}
