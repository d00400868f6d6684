#pragma once
#include "platform/scene/routine.h"

class NetScenario_ConnectLoginServer;

// Logs in to the log-in server, and ends when it is there or the seconds are over. One that refuses the connection may
// only be starting anew, so it is asked again every few seconds. The outcome is the scenario's to tell.
Routine LogInPatiently(Ref<NetScenario_ConnectLoginServer> scenario, float patience);
