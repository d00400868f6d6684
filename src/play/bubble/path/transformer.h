#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "platform/scene/callback.h"

enum class eTransformerState { Playing, Pause, Stop, Complete };

// A place that is to be reached so many seconds after the start.
struct TransformerEvent {
    float _Time = 0;
    glm::vec3 _scalar3{0};
};

// Moves a place through a row of events as time passes. The subclasses say which way it takes between them.
class Transformer {
public:
    explicit Transformer(glm::vec3 start) : _EventList{{0, start}}, _CurScalar3(start) {}
    virtual ~Transformer() = default;

    void AddEvent(const TransformerEvent& event) { _EventList.push_back(event); }
    const std::vector<TransformerEvent>& Events() const { return _EventList; }
    void OnResetEvent();  // only the first stays

    void OnPlay();  // on from a pause, else from the start
    void OnPause();
    void OnStop();
    void Update(float deltaTime);

    bool IsComplete() const { return _TransformerState == eTransformerState::Complete; }
    float GetCurTime() const { return _Time; }
    glm::vec3 GetCurScalar3() const { return _CurScalar3; }

    using OnOneEventDone = Callback<void(int index, const TransformerEvent& passed)>;
    using OnCompleteEventDone = Callback<void(const TransformerEvent& last)>;
    void SetCallback(OnOneEventDone onOne, OnCompleteEventDone onComplete);
    void OnResetCallback() { SetCallback(nullptr, nullptr); }

protected:
    virtual glm::vec3 Between() const = 0;
    // How far the time has come from one event to another: 0 to 1.
    float Progress(const TransformerEvent& from, const TransformerEvent& to) const;

    std::vector<TransformerEvent> _EventList;
    size_t _EventIndex = 0;  // of the next to be reached

private:
    void PassDueEvents();

    eTransformerState _TransformerState = eTransformerState::Stop;
    float _Time = 0;
    glm::vec3 _CurScalar3;
    OnOneEventDone _OnOneEventDone;
    OnCompleteEventDone _OnCompleteEventDone;
};

// In straight lines.
class Transformer_Scalar3 : public Transformer {
public:
    using Transformer::Transformer;

protected:
    glm::vec3 Between() const override;
};

// A single number, in straight lines.
class Transformer_Scalar : public Transformer_Scalar3 {
public:
    explicit Transformer_Scalar(float start) : Transformer_Scalar3(glm::vec3(start)) {}
    void AddEvent(float time, float scalar) { Transformer::AddEvent({time, glm::vec3(scalar)}); }
    float GetCurScalar() const { return GetCurScalar3().x; }
};

// Along cubic curves: after the start come two control points, whose time is 0, and an anchor, again and again.
class Transformer_Bazier4 : public Transformer {
public:
    using Transformer::Transformer;

protected:
    glm::vec3 Between() const override;
};
