/*
 * Tells the lessons apart; NONE means that none has begun.
 */
#pragma once

enum class eTutorialMode : int { NONE = 0, SYNC = 1, BUBBLE = 2, CLASSIC = 3 };
