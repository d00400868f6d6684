#pragma once
#include <span>
#include <vector>

#include "play/bubble/path/transformer.h"

class ChartReader;
class ChartWriter;

// A point of a path. The file gives its place from another point: an anchor's from the start, a control point's from
// the anchor that it belongs to.
struct PathObjectInfo {
    glm::vec3 _localPos{0};
    glm::vec3 _worldPos{0};  // from the note
    float _Time = 0;
    bool _IsController = false;

    glm::vec3 GetLocalPos() const { return _localPos; }
    glm::vec3 GetWorldPos() const { return _worldPos; }
};

// The way of a long note's head: cubic curves, one after another, along which a place moves at an even speed.
class PathObject {
public:
    static constexpr float SAMPLE_TIME = 0.02f;

    void LoadFile(ChartReader& reader);
    void SaveFile(ChartWriter& writer) const;
    void ReLoad();  // after points or times have changed

    void OnPlay() { _Pos.OnPlay(); }
    void OnPause() { _Pos.OnPause(); }
    void OnStop() { _Pos.OnStop(); }
    void Restart();  // plays, and stands on its start
    void Update(float deltaTime);
    bool IsComplete() const { return _Pos.IsComplete(); }
    glm::vec3 GetMoveValue() const { return _MoveValue; }
    const std::vector<TransformerEvent>& Samples() const { return _Pos.Events(); }

    // With block times each curve takes what its points say; without, all of them share the entire time.
    bool GetBlockTimeUse() const { return _IsBlockTimeUse; }
    void SetBlockTimeUse(bool use) { _IsBlockTimeUse = use; }
    float GetEntireTime() const { return _EntireTime; }
    void SetEntireTime(float seconds) { _EntireTime = seconds; }
    float GetFrameRate() const { return _FrameRate; }  // multiplies every time
    void SetFrameRate(float rate) { _FrameRate = rate; }
    float GetEntireLength() const { return _EntireLength; }  // with block times, of the last curve

    // The start, then two control points and an anchor for each curve.
    const std::vector<PathObjectInfo>& GetPathObjectInfoList() const { return _PathObjectInfoList; }
    int GetPathObjectInfoCount() const { return int(_PathObjectInfoList.size()); }
    const PathObjectInfo* GetPathObjectInfo(int index) const;  // none out of range
    glm::vec3 GetEndPos() const;

private:
    void ReLoad_Entire();
    void ReLoad_Block();
    void AddSamples(Transformer_Bazier4& curve, float startTime, float seconds, int extraSteps);

    std::vector<PathObjectInfo> _PathObjectInfoList;
    bool _IsBlockTimeUse = false;
    float _EntireTime = 2;
    float _EntireLength = 0;
    Transformer_Scalar3 _Pos{glm::vec3(0)};
    glm::vec3 _MoveValue{0};
    float _FrameRate = 1;
};
