#pragma once

#include "platform/scene/component.h"
#include "platform/scene/log.h"
#include "platform/scene/running_as.h"

// Logs the exception that is being handled: its text, where it happened and its stack.
void ReportFailure(const char* where, const Component* component);

// Runs one callback of a component. An error that leaves it is logged and goes no further, and free routines that it
// starts belong to the component.
template <class Call>
void RunCallback(const char* name, Component& component, Call call) {
    RunningAs as(&component);
    try {
        call();
    } catch (...) {
        ReportFailure(name, &component);
    }
}
