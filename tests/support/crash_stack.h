#pragma once

// From now on a program that crashes, or that an alarm ends, first tells on standard error which calls led there, with
// file and line.
void TellWhereItCrashes();
