#pragma once

namespace Local {

class Room;

// The company of a match of fams: two of the host's own fam, or the three that people have asked in, and as many of
// another one that can spare them.
void BringFams(Room& room);

}  // namespace Local
