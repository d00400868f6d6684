/*
 * Carries a request component from sending to its end. OnEvent clears the flags and lets
 * OnComponent send; AskWith and Expect enter the request at the AnswerDesk; the derived kinds call
 * their callbacks and then set Complete, which WaitComplete polls. Dispose withdraws from the desk
 * before OnDispose runs, and RequestEnd puts off the deletion to the end of the frame.
 */
#include "net/request/event_component.h"

#include "core/waiting/long_wait.h"
#include "net/link/network_manager.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/patience.h"
#include "requests/feedback.h"

void EventComponent::OnEvent() {
    if (m_isDisposed) return;
    // Cleared before OnComponent, which may end the request at once, as a connect without an
    // address does: cleared afterwards, that failure would be lost.
    Complete = m_hasFailed = false;
    OnComponent();
}

Awaitable<bool> EventComponent::WaitComplete() {
    Ref<EventComponent> self = this;  // its owner may let go of it meanwhile
    OnEvent();
    auto isOver = [self, patience = Patience(LONGEST_ANSWER)]() mutable {
        if (!self || self->Complete || self->m_isDisposed) return true;
        // A reply has a limit of its own.
        if (NetworkManager::Inst() && NetworkManager::Inst()->Desk().IsWaiting(self)) patience.Renew();
        // The limit runs only while the desk holds nothing of this component. When it is over,
        // Complete is still false, and so is the result.
        if (!patience.IsOver()) return false;
        Feedback::NoAnswer();
        return true;
    };
    // Failure sets Complete too, so Complete alone would count a refusal as a success.
    return {isOver, [self] { return self && self->Complete && !self->m_hasFailed; }};
}

// An unsent request is entered all the same, so that the caller can add its handlers before it
// fails. An empty reply has already ended: its failure handlers run while they are being added.
Reply EventComponent::AskWith(const Exchange& exchange, const Packet& request) {
    if (m_isDisposed || !NetworkManager::Inst()) return {};
    bool isSent = NetworkManager::Inst()->Send(request);
    return NetworkManager::Inst()->Desk().Enter(this, exchange, isSent);
}

Reply EventComponent::Expect() {
    if (m_isDisposed || !NetworkManager::Inst()) return {};
    return NetworkManager::Inst()->Desk().Enter(this, std::nullopt, !NetworkManager::Inst()->AwaitsLogIn());
}

bool EventComponent::IsAnswer() {
    return NetworkManager::Inst() && NetworkManager::Inst()->IsDispatchingAnswer();
}

void EventComponent::Dispose() {
    if (std::exchange(m_isDisposed, true)) return;
    if (NetworkManager::Inst()) NetworkManager::Inst()->Desk().Withdraw(this);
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

// A failure keeps its number: silence arrives as Failure(-1), which calls FailureCallbackResult
// and then FailureCallback.
Reply EventComponent_SuccessOrFailure::Report(Reply reply) {
    return reply.Then(this, [this](Outcome& outcome) { outcome ? Success() : Failure(outcome.Result); });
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
    Complete = m_hasFailed = true;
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
    // Joined once, at the first disposal. The list is emptied before its components are deleted,
    // so a deletion that lets go of another request adds to the new list.
    static bool isJoined = (Engine::Join(Engine::Phase::EndOfFrame, [] { std::exchange(ended, {}); }), true);
    (void)isJoined;
    ended.emplace_back(component);
    component->Dispose();
}
