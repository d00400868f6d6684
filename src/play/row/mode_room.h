#pragma once

// What the rooms in which players gather for a mode, and the lobby's lists of them, ask about it. The values here are
// those of the plain dance.
struct ModeRoom {};
