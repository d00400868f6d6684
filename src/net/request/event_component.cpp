#include "net/request/event_component.h"

#include "platform/scene/frame_loop.h"

void EventComponent::OnEvent() {
    if (m_isDisposed) return;
    Complete = false;
    OnComponent();
}

// Its owner may let go of the request meanwhile.
static Routine SendAndWait(Ref<EventComponent> request) {
    request->OnEvent();
    co_await Until([request] { return request && request->Complete; });
}

Routine EventComponent::WaitComplete() {
    return SendAndWait(this);
}

void EventComponent::Dispose() {
    if (std::exchange(m_isDisposed, true)) return;
    OnDispose();
}

void EventComponent_OneWay::Next() {
    NextCallback();
    Complete = true;
}

void EventComponent_OneWay::Next(int result) {
    NextCallbackResult(result);
    Complete = true;
}

void EventComponent_OneWay::OnDispose() {
    NextCallback.Clear();
    EventComponent::OnDispose();
}

void EventComponent_SuccessOrFailure::Success() {
    SuccessCallback();
    Complete = true;
}
void EventComponent_SuccessOrFailure::Success(int result) {
    SuccessCallbackResult(result);
    Success();
}
void EventComponent_SuccessOrFailure::Success(int type, int result) {
    SuccessCallbackTypeResult(type, result);
    Success();
}
void EventComponent_SuccessOrFailure::Success(const std::string& result) {
    SuccessCallbackStringResult(result);
    Success();
}
void EventComponent_SuccessOrFailure::Success(int type, const std::string& result) {
    SuccessCallbackTypeStringResult(type, result);
    Success();
}

void EventComponent_SuccessOrFailure::Failure() {
    FailureCallback();
    Complete = true;
}
void EventComponent_SuccessOrFailure::Failure(int result) {
    FailureCallbackResult(result);
    Failure();
}
void EventComponent_SuccessOrFailure::Failure(int type, int result) {
    FailureCallbackTypeResult(type, result);
    Failure();
}
void EventComponent_SuccessOrFailure::Failure(const std::string& result) {
    FailureCallbackStringResult(result);
    Failure();
}
void EventComponent_SuccessOrFailure::Failure(int type, const std::string& result) {
    FailureCallbackTypeStringResult(type, result);
    Failure();
}

void EventComponent_SuccessOrFailure::OnDispose() {
    SuccessCallback.Clear();
    FailureCallback.Clear();
    EventComponent::OnDispose();
}

void EventComponent_Result::Result(uint8_t type, Packet& packet) {
    ResultCallback(type, packet);
    Complete = true;
}

void EventComponent_Result::OnDispose() {
    ResultCallback.Clear();
    EventComponent::OnDispose();
}

void RequestEnd::operator()(EventComponent* component) const {
    // Outlives every static owner, so that ending the program is safe too.
    static auto& ended = *new std::vector<std::unique_ptr<EventComponent>>;
    static bool isJoined = (Engine::Join(Engine::Phase::EndOfFrame, [] { std::exchange(ended, {}); }), true);
    (void)isJoined;
    ended.emplace_back(component);
    component->Dispose();
}
