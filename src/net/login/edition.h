#pragma once

// The edition of the game that this build is, as the servers count them. The plain one is 0, and leaves its number
// out of requests.
int Edition();
