/*
 * Reads a chain of cubic curves from a chart and turns it into timed samples. LoadFile adds up the
 * stored places so that they count from the note. ReLoad runs a Transformer_Bazier4 over the
 * points and fills _Pos with samples, timed by the distance between them, which Update then
 * follows in straight lines. ReLoad has to follow a load or a change of points, and leaves the
 * path stopped.
 */
#include "play/bubble/path/path_object.h"

#include <glm/geometric.hpp>

#include "play/bubble/chart/chart_reader.h"
#include "play/bubble/chart/chart_writer.h"

// A path is sampled fifty times a second, so a damaged time would hold the game up.
constexpr float LONGEST_PATH_SECONDS = 120;

static PathObjectInfo ReadPathPoint(ChartReader& reader) {
    PathObjectInfo point;
    point._localPos = point._worldPos = reader.Place();
    point._Time = reader.Real();
    point._IsController = reader.Flag();
    return point;
}

void PathObject::LoadFile(ChartReader& reader) {
    _IsBlockTimeUse = reader.Flag();
    _EntireTime = reader.Real();
    int count = reader.Int();
    _PathObjectInfoList = {ReadPathPoint(reader)};
    float seconds = _IsBlockTimeUse ? 0 : _EntireTime;
    // The count includes the start: 7 gives two curves, as 7 and 4 pass the test and 1 ends the
    // loop. A reader that has failed ends it too, whatever the count says.
    for (; count > 3 && reader.IsGood(); count -= 3) {
        PathObjectInfo leaving = ReadPathPoint(reader), arriving = ReadPathPoint(reader),
                       anchor = ReadPathPoint(reader);
        const PathObjectInfo& before = _PathObjectInfoList.back();
        // Absolute, so that times that run backwards can't cancel out others and slip under the
        // limit.
        if (_IsBlockTimeUse) seconds += std::abs(anchor._Time - before._Time);
        // The anchor must be placed before the arriving control point, which is given from it.
        // With the start at x = 1, an anchor stored as 4 lies at 5, and an arriving point stored
        // as -1 lies at 4.
        anchor._worldPos += _PathObjectInfoList.front()._worldPos;
        leaving._worldPos += before._worldPos;
        arriving._worldPos += anchor._worldPos;
        _PathObjectInfoList.insert(_PathObjectInfoList.end(), {leaving, arriving, anchor});
    }
    if (_IsBlockTimeUse) seconds += std::abs(_PathObjectInfoList.front()._Time);
    // A time that is not a number fails this comparison as well.
    reader.Require(std::abs(seconds) <= LONGEST_PATH_SECONDS);
}

void PathObject::SaveFile(ChartWriter& writer) const {
    // The local places are written, not the sums, so that LoadFile can add them up again.
    writer.Flag(_IsBlockTimeUse).Real(_EntireTime).Int(GetPathObjectInfoCount());
    for (const PathObjectInfo& point : _PathObjectInfoList)
        writer.Place(point._localPos).Real(point._Time).Flag(point._IsController);
}

const PathObjectInfo* PathObject::GetPathObjectInfo(int index) const {
    return index >= 0 && index < GetPathObjectInfoCount() ? &_PathObjectInfoList[size_t(index)] : nullptr;
}

glm::vec3 PathObject::GetEndPos() const {
    return _PathObjectInfoList.empty() ? glm::vec3(0) : _PathObjectInfoList.back()._worldPos;
}

void PathObject::Restart() {
    OnStop();
    OnPlay();
    // OnStop goes back to the first event of _Pos, which is the origin. A step of no time moves on
    // to a sample at time 0 and brings _MoveValue up to date.
    Update(0);
}

void PathObject::Update(float deltaTime) {
    _Pos.Update(deltaTime);
    _MoveValue = _Pos.GetCurScalar3();
}

void PathObject::ReLoad() {
    _Pos.OnResetEvent();
    if (_PathObjectInfoList.size() == 1) _Pos.AddEvent({0, _PathObjectInfoList.front()._worldPos});
    if (_PathObjectInfoList.size() < 4) return;
    _IsBlockTimeUse ? ReLoad_Block() : ReLoad_Entire();
}

void PathObject::ReLoad_Entire() {
    float seconds = _EntireTime * _FrameRate, anchorTime = 0;
    Transformer_Bazier4 curve(_PathObjectInfoList.front()._worldPos);
    for (const PathObjectInfo& point : std::span(_PathObjectInfoList).subspan(1)) {
        // The size is divided in whole numbers: 7 points make 7 / 3 = 2 curves, so 2 seconds put
        // the anchors at 1 and 2.
        if (!point._IsController) anchorTime += seconds / float(_PathObjectInfoList.size() / 3);
        curve.AddEvent({point._IsController ? 0 : anchorTime, point._worldPos});
    }
    // One step past the end, so that the last sample is the last anchor.
    AddSamples(curve, 0, seconds, 1);
}

void PathObject::ReLoad_Block() {
    for (size_t first = 0; first + 3 < _PathObjectInfoList.size(); first += 3) {
        // Neighbouring curves share an anchor: the fourth point of one is the first of the next.
        std::span points = std::span(_PathObjectInfoList).subspan(first, 4);
        // Each curve has a transformer of its own that starts at 0. Anchors at 1.5 and 2.25 give
        // 0.75 at a frame rate of 1.
        auto timeOf = [&](const PathObjectInfo& point) { return (point._Time - points[0]._Time) * _FrameRate; };
        Transformer_Bazier4 curve(points[0]._worldPos);
        for (const PathObjectInfo& point : points.subspan(1))
            curve.AddEvent({point._IsController ? 0 : timeOf(point), point._worldPos});
        AddSamples(curve, points[0]._Time, timeOf(points[3]), 0);
    }
}

// Samples the curve in even steps of time, and gives each sample the time that its distance deserves.
void PathObject::AddSamples(Transformer_Bazier4& curve, float startTime, float seconds, int extraSteps) {
    int steps = std::max(0, int(seconds / SAMPLE_TIME));
    std::vector<glm::vec3> places{curve.GetCurScalar3()};
    curve.OnPlay();
    _EntireLength = 0;
    for (int step = 0; step < steps + extraSteps; ++step) {
        curve.Update(SAMPLE_TIME);
        // The extra step stays out of the length, so the shares of the regular steps add up to the
        // given seconds.
        if (step < steps) _EntireLength += glm::distance(places.back(), curve.GetCurScalar3());
        places.push_back(curve.GetCurScalar3());
    }

    // If 4 units of length take 2 seconds, a step of 0.1 units gets 0.05 seconds, however fast the
    // curve itself ran there.
    float time = startTime;
    _Pos.AddEvent({time, places.front()});
    for (size_t i = 1; i < places.size(); ++i) {
        // A path without a length still takes its time.
        time += _EntireLength > 0 ? glm::distance(places[i - 1], places[i]) * seconds / _EntireLength : SAMPLE_TIME;
        _Pos.AddEvent({time, places[i]});
    }
}
