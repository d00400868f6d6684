#pragma once
#include <cstdint>
#include <glm/vec3.hpp>
#include <memory>

#include "play/bubble/path/path_object.h"

class ChartReader;

enum class eKeyNoteKind { Single = 0, Long = 1, Chain = 2 };

// A note of a chart: a single one, unless it is of the classes below.
class KeyNoteBaseInfo {
public:
    // None for a kind that no chart has.
    static std::shared_ptr<KeyNoteBaseInfo> Create(int kind, float beatTime);
    virtual ~KeyNoteBaseInfo() = default;
    virtual void LoadFile(ChartReader& reader, float soundDelay);

    eKeyNoteKind GetKeyNoteKind() const { return _eKind; }
    float GetTime() const { return _Time; }  // on the play clock, with the device's sound delay
    glm::vec3 GetPos() const { return _Pos; }
    int GetBeat() const { return _Beat; }           // grows from note to note
    uint32_t GetOrder() const { return _Order; }    // the mission's number on its first note, else 0
    bool GetShowTime() const { return _ShowTime; }  // on a mission's last note: a dance time follows
    int GetIndexInMission() const { return _IndexInMission; }
    void SetIndexInMission(int index) { _IndexInMission = index; }
    int GetTakeBeat() const { return _TakeBeat; }  // long and chain notes last one beat step less
    int GetHitBeat() const { return _HitBeat; }    // the taps of a chain
    virtual PathObject* GetPathObject() { return nullptr; }

    float GetBeatTime() const { return _BeatTime; }
    float GetDuration() const;  // 0 for a single note
    float GetInterval() const;  // between the taps of a chain
    int GetJudgementCount() const;
    void SetFlyingPosition() { _Pos = {_Pos.y, _Pos.x, 0}; }  // for an upright screen

    bool isLucky = false;

protected:
    KeyNoteBaseInfo(eKeyNoteKind kind, float beatTime) : _eKind(kind), _BeatTime(beatTime) {}
    static int ReadBeats(ChartReader& reader);

    int _TakeBeat = 4;
    int _HitBeat = 2;

private:
    eKeyNoteKind _eKind;
    float _BeatTime;
    float _Time = 0;
    glm::vec3 _Pos{0};
    int _Beat = 0;
    uint32_t _Order = 0;
    bool _ShowTime = false;
    int _IndexInMission = 0;
};

class KeyNoteSingleInfo final : public KeyNoteBaseInfo {
public:
    explicit KeyNoteSingleInfo(float beatTime) : KeyNoteBaseInfo(eKeyNoteKind::Single, beatTime) {}
};

// Pressed, and followed along its path.
class KeyNoteLongInfo final : public KeyNoteBaseInfo {
public:
    explicit KeyNoteLongInfo(float beatTime) : KeyNoteBaseInfo(eKeyNoteKind::Long, beatTime) { _TakeBeat = 3; }
    void LoadFile(ChartReader& reader, float soundDelay) override;
    PathObject* GetPathObject() override { return &_PathObject; }
    glm::vec3 GetTargetPos() const { return _TargetPos; }

private:
    glm::vec3 _TargetPos{0};
    PathObject _PathObject;
};

// Tapped several times.
class KeyNoteChainInfo final : public KeyNoteBaseInfo {
public:
    explicit KeyNoteChainInfo(float beatTime) : KeyNoteBaseInfo(eKeyNoteKind::Chain, beatTime) {}
    void LoadFile(ChartReader& reader, float soundDelay) override;
};

using KeyNoteRecord = std::shared_ptr<KeyNoteBaseInfo>;
