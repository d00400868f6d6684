#pragma once

#include "platform/scene/log.h"

class Component;

// Logs the exception that is being handled: its text, where it happened and its stack.
void ReportFailure(const char* where, const Component* component);
