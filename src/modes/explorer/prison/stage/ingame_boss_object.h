#pragma once
#include "modes/boss/boss_figure.h"

// The jailer, who pumps up the bomb. He tires of it, hurries, and ends badly.
class Ingame_BossObject : public BossFigure {
    COMPONENT(Ingame_BossObject)
public:
    enum State { PUMPS, RESTS, HURRIES, IS_TIRED, STANDS_STILL, IS_BEATEN };

    void OnStart() override;
    void SetState(State state);

private:
    // One step of the face while he works: a picture, and for how many frames it stays.
    struct FaceStep {
        int face, frames;
    };
    static std::span<const FaceStep> PumpFaces();
    void OnGameOver(bool) { m_face.Stop(); }
    void Pump(float speed);
    Routine PumpFace(double frameLength);
    Routine TiredFace();

    std::optional<State> m_state;
    Routine m_face;
};
