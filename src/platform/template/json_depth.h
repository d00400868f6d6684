#pragma once

// Throws when lists and objects are nested deeper than any real file does. The JSON library copies values by recursion,
// so every text from outside is checked before it goes there.
void CheckJsonDepth(std::string_view text);
