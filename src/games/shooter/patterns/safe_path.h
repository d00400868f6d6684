#pragma once

// The gap in each row of a web of three columns. The web is a loop: from each row to the next one, and from the last
// one to the first, the gap moves by one column at most.
std::vector<int> ChooseSafePath(int rows);
