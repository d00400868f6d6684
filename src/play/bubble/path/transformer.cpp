/*
 * Plays a row of timed events. Update adds to the time, passes the events that are due, and asks
 * the subclass's Between for a place on the way to the next one. The start stays in the list
 * through a reset, so there is an event to stand on.
 */
#include "play/bubble/path/transformer.h"

#include <algorithm>

void Transformer::OnResetEvent() {
    _EventList.resize(1);
    OnStop();
}

void Transformer::OnPlay() {
    if (IsComplete()) OnStop();
    _TransformerState = eTransformerState::Playing;
}

void Transformer::OnPause() {
    // Only a running one can pause, so a stopped or completed state isn't lost.
    if (_TransformerState == eTransformerState::Playing) _TransformerState = eTransformerState::Pause;
}

void Transformer::OnStop() {
    _TransformerState = eTransformerState::Stop;
    _Time = 0;
    _EventIndex = 0;
    _CurScalar3 = _EventList.front()._scalar3;
}

void Transformer::SetCallback(OnOneEventDone onOne, OnCompleteEventDone onComplete) {
    _OnOneEventDone = std::move(onOne);
    _OnCompleteEventDone = std::move(onComplete);
}

void Transformer::Update(float deltaTime) {
    if (_TransformerState != eTransformerState::Playing) return;
    _Time += deltaTime;
    PassDueEvents();
    if (_TransformerState == eTransformerState::Playing) _CurScalar3 = Between();
}

void Transformer::PassDueEvents() {
    // One long step can pass several events, and a callback may pause or stop in between.
    while (_TransformerState == eTransformerState::Playing && _Time >= _EventList[_EventIndex]._Time) {
        // A copy, because a callback that adds events may move the list in memory.
        TransformerEvent passed = _EventList[_EventIndex];
        if (_EventIndex + 1 < _EventList.size()) {
            _OnOneEventDone(int(_EventIndex++), passed);
            continue;
        }
        // Set before the callback, which can then call OnPlay to start over.
        _TransformerState = eTransformerState::Complete;
        _CurScalar3 = passed._scalar3;
        _OnCompleteEventDone(passed);
    }
}

float Transformer::Progress(const TransformerEvent& from, const TransformerEvent& to) const {
    // Avoids a division by zero.
    if (from._Time == to._Time) return 1;
    return (std::min(_Time, to._Time) - from._Time) / (to._Time - from._Time);
}

glm::vec3 Transformer_Scalar3::Between() const {
    const TransformerEvent &from = _EventList[std::max<size_t>(_EventIndex, 1) - 1], &to = _EventList[_EventIndex];
    return from._scalar3 + (to._scalar3 - from._scalar3) * Progress(from, to);
}

glm::vec3 Transformer_Bazier4::Between() const {
    // The index of the curve's first anchor: 1 to 3 give 0, and 4 to 6 give 3.
    size_t anchor = (std::max<size_t>(_EventIndex, 1) - 1) / 3 * 3;
    if (anchor + 3 >= _EventList.size()) return GetCurScalar3();
    const TransformerEvent* keys = &_EventList[anchor];
    float u = Progress(keys[0], keys[3]), v = 1 - u;
    return keys[0]._scalar3 * (v * v * v) + keys[1]._scalar3 * (3 * u * v * v) + keys[2]._scalar3 * (3 * u * u * v) +
           keys[3]._scalar3 * (u * u * u);
}
