#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"

// A flow of several requests. It sits on a scene object made for it, owns its request components, and tells whoever
// attached to it how it ended; destroying the object ends the flow.
class NetScenario : public Component {
    COMPONENT(NetScenario)
public:
    Event<void()> SuccessCallback, FailureCallback;
    Event<void(int result)> SuccessCallbackResult, FailureCallbackResult;  // heard before the plain ones

    void CallSuccess() { SuccessCallback(); }
    void CallSuccess(int result);
    void CallFailure() { FailureCallback(); }
    void CallFailure(int result);
};
