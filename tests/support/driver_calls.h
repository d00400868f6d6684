#pragma once

// What the action calls of the graphics driver, and how often: every function of it, whoever calls.
std::map<std::string, int> DriverCalls(const std::function<void()>& action);
