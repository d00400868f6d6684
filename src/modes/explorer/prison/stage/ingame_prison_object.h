#pragma once
#include "platform/scene/scene_object.h"

class ParticleSystem;

// The prison of the stage: a gate, a cell for each slot, and two torches that burn down. Doors only ever open.
class Ingame_PrisonObject : public Component {
    COMPONENT(Ingame_PrisonObject)
public:
    static constexpr int GATE = 0, CELLS = 6;
    static constexpr int DoorOf(int slot) { return slot + 1; }

    void OnCreate() override;

    void OpenDoor(int index, float degrees);
    bool ClosedDoor(int index) const;  // until it stands fully open
    void SetTorchParticle(int index);  // 0 to 3; after that they are out

private:
    Routine AnimateOpenDoor(int index, float degrees);

    std::array<Ref<SceneObject>, CELLS + 1> Doors;
    std::array<bool, CELLS + 1> m_isOpen{};
    std::vector<Ref<ParticleSystem>> m_fires;  // those of one torch behind those of the other
};
