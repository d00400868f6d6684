/*
 * Reports how a flow ended, first with the result and then without it.
 */
#include "net/request/net_scenario.h"

REFLECT(NetScenario, Component)

void NetScenario::CallSuccess(int result) {
    SuccessCallbackResult(result);
    SuccessCallback();
}

void NetScenario::CallFailure(int result) {
    FailureCallbackResult(result);
    FailureCallback();
}
