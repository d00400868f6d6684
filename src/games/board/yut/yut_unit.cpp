/*
 * Moves one avatar over the yut board and plays its gestures. Walk and BeCaught are routines that
 * spread a move over many frames; both use Jump, Walk also uses Hop, and both hold m_isBusy until
 * they end, which is what CanEmote reports. Place is the immediate way and cuts short whatever
 * routine of the unit is running. PlaceOn turns a stone number into a position for Place and Walk
 * alike.
 */
#include "games/board/yut/yut_unit.h"

#include "avatar/animation/animation_types.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "core/waiting/waits.h"
#include "games/board/yut/yut_map_controller.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"

REFLECT(YUT_Unit, Component)

void YUT_Unit::Init(Ref<CharInfo> looks, uint32_t uid, TEAM team, int unitIndex, Ref<YUT_MapController> map) {
    m_looks = looks;
    m_uid = uid;
    m_team = team;
    m_index = unitIndex;
    m_map = map;
    Place(YutRoutes::START, glm::vec3(0));
}

void YUT_Unit::Idle() {
    m_looks->GetCharAni()->PlayMainAnimatorSpeed(1);
    m_looks->GetCharAni()->PlayAni(AniState::IdleStart, true, true);
}

void YUT_Unit::Face(glm::vec3 direction) {
    direction.y = 0;
    if (glm::length(direction) > 0.001f) Object().SetRotation(LookRotation(direction));
}

glm::vec3 YUT_Unit::PlaceOn(int stone, glm::vec3 beside) const {
    if (stone == YutRoutes::START) return m_map->StartPosition(m_team, m_index);
    if (stone == YutRoutes::FINISH) return m_map->FinishPosition(m_team, m_index);
    return m_map->StonePosition(stone) + beside;
}

void YUT_Unit::Place(int stone, glm::vec3 beside) {
    constexpr glm::vec3 TO_CAMERA{0, 0, -1};
    // A stopped Walk or BeCaught never reaches its own last lines, so the busy flag is cleared and
    // the idle motion restored here, along with the speed that an interrupted Jump left at 2.
    StopRoutines();
    if (std::exchange(m_isBusy, false)) Idle();
    m_stone = stone;
    Object().SetPosition(PlaceOn(stone, beside));
    Face(TO_CAMERA);
}

// ---- Moves

// In an arc. One of no length has landed already.
Routine YUT_Unit::Hop(glm::vec3 to) {
    constexpr float SPEED = 0.5f;
    // The control point of a quadratic curve, which passes below it: at t = 0.5 the avatar is 0.5
    // above the straight line, not 1.
    glm::vec3 from = Object().Position(), top = (from + to) / 2.0f + glm::vec3(0, 1, 0);
    float distance = glm::distance(from, to);
    Face(to - from);
    for (float t = 0; t < 1 && distance > 0.001f; t += distance / SPEED * Time::Delta()) {
        Object().SetPosition((1 - t) * (1 - t) * from + 2 * (1 - t) * t * top + t * t * to);
        co_await NextFrame();
    }
    // The loop stops before it draws t = 1, so the exact landing is set here.
    Object().SetPosition(to);
}

Routine YUT_Unit::Walk(YutRoutes::Route route, glm::vec3 beside) {
    m_isBusy = true;
    for (int stone : route) {
        // Holds only until the first stone is reached, because m_stone moves on at the end of each
        // step.
        if (m_stone == YutRoutes::START) {
            co_await Jump();
            Object().SetPosition(m_map->StonePosition(YutRoutes::ENTRY) + beside);
        }
        glm::vec3 place = PlaceOn(stone, beside);
        if (stone == YutRoutes::FINISH) {
            co_await Jump();
            Object().SetPosition(place);
        } else {
            co_await Hop(place);
        }
        m_stone = stone;
    }
    Idle();
    m_isBusy = false;
}

Routine YUT_Unit::BeCaught() {
    static constexpr const char* SAD[] = {"Fail", "Fail2", "Fail3", "YUT_Caught"};
    m_isBusy = true;
    co_await Jump();
    m_stone = YutRoutes::START;
    Object().SetPosition(m_map->StartPosition(m_team, m_index));
    co_await PlayGesture(SAD[Chance::Cosmetic().Int(0, 4)], 1);
    Idle();
    m_isBusy = false;
}

Routine YUT_Unit::Jump() {
    constexpr float SPEED = 2;
    m_looks->GetCharAni()->PlayMainAnimatorSpeed(SPEED);
    co_await PlayGesture("YUT_Jump");
    m_looks->GetCharAni()->PlayMainAnimatorSpeed(1);
}

Routine YUT_Unit::Celebrate(int caught) {
    // 0 or 1 caught plays YUT_Success1, and 5 plays YUT_Success3.
    co_await PlayGesture(fmt::format("YUT_Success{}", std::clamp(caught, 1, 3)));
    Idle();
}

// One that can't be had is over at once.
Routine YUT_Unit::PlayGesture(std::string gesture, float blending) {
    Ref<CharAni> motions = m_looks->GetCharAni();
    motions->PlayEmotion(gesture, -1, blending);
    // The limit of four seconds keeps a gesture that never reports its end from holding up a walk.
    co_await Within(4, [motions] { return !motions || (!motions->isLoadingEmotion && motions->isEndEmotion); });
}
