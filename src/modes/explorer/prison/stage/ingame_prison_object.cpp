/*
 * Finds the doors and the torch flames by name and works them for the match. A door's index is the
 * number in its name, and the place of a flame in m_fires tells both its torch and its size. Doors
 * turn over one second in a routine, and each torch shows one flame at a time.
 */
#include "modes/explorer/prison/stage/ingame_prison_object.h"

#include "platform/scene/time.h"
#include "platform/stage/particle_system.h"

REFLECT(Ingame_PrisonObject, Component)

static constexpr std::array FIRES = {"FIRE_Fifth", "FIRE_fourth", "FIRE_third", "FIRE_Second"};

void Ingame_PrisonObject::OnCreate() {
    for (size_t i = 0; i < Doors.size(); ++i) Doors[i] = Object().FindDeep(fmt::format("M_S_Prison_door{}", i));
    for (const char* torch : {"effectdummy_01", "effectdummy_02"}) {
        Ref<SceneObject> place = Object().FindDeep(torch);
        for (const char* fire : FIRES) {
            Ref<SceneObject> flames = place ? place->FindDeep(fire) : nullptr;
            // A flame that isn't found still takes its place as null, or the count by fours in
            // SetTorchParticle would shift.
            m_fires.push_back(flames ? flames->Get<ParticleSystem>() : nullptr);
        }
    }
}

bool Ingame_PrisonObject::ClosedDoor(int index) const {
    // A negative index turns into a huge size_t and fails the first test, so it counts as no
    // closed door.
    return size_t(index) < m_isOpen.size() && !m_isOpen[size_t(index)];
}

void Ingame_PrisonObject::OpenDoor(int index, float degrees) {
    if (ClosedDoor(index)) AnimateOpenDoor(index, degrees);
}

Routine Ingame_PrisonObject::AnimateOpenDoor(int index, float degrees) {
    constexpr double SECONDS = 1;
    Ref<SceneObject> door = Doors[size_t(index)];
    glm::vec3 closed = door ? door->Euler() : glm::vec3(0);
    auto turn = [&](double part) {
        // Each step is worked out from the closed angles, so no rounding adds up over the frames.
        if (door) door->SetEuler(closed + glm::vec3(0, degrees * float(part), 0));
    };
    double begin = Time::RealSinceStart();
    for (double time = 0; time < SECONDS; time = Time::RealSinceStart() - begin) {
        turn(time / SECONDS);
        co_await NextFrame();
    }
    turn(1);
    m_isOpen[size_t(index)] = true;
}

void Ingame_PrisonObject::SetTorchParticle(int index) {
    for (size_t i = 0; i < m_fires.size(); ++i) {
        if (!m_fires[i]) continue;
        // Place 5 gives 5 % 4 = 1, the second flame of the second torch. An index of 4 matches
        // nothing, which puts out both.
        if (int(i % FIRES.size()) == index)
            m_fires[i]->Play();
        else
            m_fires[i]->Stop();
    }
}
