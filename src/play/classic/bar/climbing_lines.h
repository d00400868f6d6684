#pragma once
#include "platform/scene/component.h"

class Sprite;

// Something that climbs to a key and is there, at y = 0, on the slot's beat. It goes by real time, as the song does, so
// that no frame's length can take it off the beat.
class ClimbingLine : public Component {
    COMPONENT(ClimbingLine)
public:
    void OnCreate() override;
    void OnFrame() override;
    void StartLine(float late = 0);  // seconds ago

protected:
    virtual void SetBPM(float _bpm, float _bpmLevel);
    // `beats` since its start. False when its run is over.
    virtual bool Show(float beats) = 0;
    void SetY(float y);

    float m_BeatTerm = 0.5f;
    float m_BPMLevel = 1;  // beats from its start to the key

private:
    std::optional<double> m_startedAt;
};

// For a slot of keys. It passes on behind them.
class Timeline : public ClimbingLine {
    COMPONENT(Timeline)
public:
    void OnCreate() override;

private:
    void SetBPM(float _bpm, float _bpmLevel) override;
    bool Show(float beats) override;
    void FeverTime(bool _isFever);

    Ref<Sprite> m_Sprite;  // two beats long, with its head half of m_Size above the line's origin
    int m_Size = 304;      // the way to the key
};

// For a space. It rests on the key for the moment to press.
class SpaceCheck : public ClimbingLine {
    COMPONENT(SpaceCheck)
public:
    void OnCreate() override;

private:
    bool Show(float beats) override;

    Ref<Sprite> m_Sprite;
};
