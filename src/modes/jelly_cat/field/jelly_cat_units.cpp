/*
 * Runs single cats and balloons across the field. The owner calls Start once, then Run or Fly
 * every frame until it returns true, and Burst at the end. Burst plays the last pictures and has
 * the object destroyed shortly after, so the owner must let go of it then.
 */
#include "modes/jelly_cat/field/jelly_cat_units.h"

#include "modes/jelly_cat/field/jelly_cat_sequence.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "room/room_types.h"

REFLECT(JellyCat_Cat, Component, FIELDS(m_picture, catSlot, sequence_ani))
REFLECT(JellyCat_Balloon, Component, FIELDS(m_picture, sequence_ani))

static const char* ColorOf(TEAM team) {
    return team == TEAM::TEAM_A ? "red" : "blue";
}

// ---- Cats

void JellyCat_Cat::Start(TEAM team, int number, int depth, float from, float to, float seconds) {
    m_name = fmt::format("Jelly_cat_{}", ColorOf(team));
    // The last place starts here too, so the first frame's way begins at the tower.
    m_from = m_x = m_lastX = from;
    m_to = to;
    m_seconds = seconds;
    m_width = float(m_picture->Width());
    m_picture->SetDepth(depth);
    catSlot->SetDepth(depth);
    catSlot->SetSpriteName(fmt::format("Jelly_cat_num{}", std::clamp(number, 1, 6)));
    sequence_ani->Play(m_name, 1, 2);
}

bool JellyCat_Cat::Run() {
    // Counts the share of the way: 0.1 s of a 2 s run adds 0.05. The duration must therefore be
    // above zero.
    m_fTime += Time::Delta() / m_seconds;
    m_lastX = std::exchange(m_x, glm::mix(m_from, m_to, std::min(m_fTime, 1.f)));
    glm::vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({m_x, place.y, place.z});
    return m_fTime >= 1;
}

// Anywhere on this frame's way: fast cats would jump over each other.
bool JellyCat_Cat::IsCrash(const JellyCat_Cat& other) const {
    // Two cats 40 wide touch within 40 of each other. One that ran from 100 to 130 thus meets any
    // other from 60 to 170; min and max make this work in both directions.
    float reach = (m_width + other.m_width) / 2;
    return std::min(m_x, m_lastX) - reach <= other.m_x && other.m_x <= std::max(m_x, m_lastX) + reach;
}

void JellyCat_Cat::Burst() {
    constexpr float LASTS = 0.2f;
    catSlot->SetSpriteName("");
    ChanceSequence& chance = Chance::Cosmetic();
    Object().Translate({chance.Float(0, m_width / 4), chance.Float(0, float(m_picture->Height()) / 4), 0}, false);
    sequence_ani->Play(m_name, 3, 4, LASTS);
    Scene::Destroy(&Object(), LASTS);
}

// ---- Balloons

void JellyCat_Balloon::Start(TEAM team, glm::vec3 from, glm::vec3 to) {
    constexpr float HEIGHT = 100, SPEED = 500;
    m_team = team;
    m_vMoveFloor = {from, (from + to) / 2.f + glm::vec3(0, HEIGHT, 0), to};
    m_fMoveTime = glm::distance(from, to) / SPEED;
    m_picture->SetSpriteName(fmt::format("Jelly_{}_balloon", ColorOf(team)));
    Object().SetLocalPosition(from);
}

bool JellyCat_Balloon::Fly() {
    m_fNextTime = std::min(m_fNextTime + m_fMoveTime * Time::Delta(), 1.f);
    // A quadratic curve that is pulled towards `top` without reaching it. Between towers of equal
    // height the balloon rises to half of HEIGHT, 50, in the middle.
    const auto& [start, top, end] = m_vMoveFloor;
    Object().SetLocalPosition(
        glm::mix(glm::mix(start, top, m_fNextTime), glm::mix(top, end, m_fNextTime), m_fNextTime));
    return m_fNextTime >= 1;
}

void JellyCat_Balloon::Burst() {
    constexpr float LASTS = 0.4f;
    // Plays without a time limit; the destruction below ends it.
    sequence_ani->Play(fmt::format("Jelly_{}_balloon", ColorOf(m_team)), 1, 2);
    Scene::Destroy(&Object(), LASTS);
}
