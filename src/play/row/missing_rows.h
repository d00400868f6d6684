#pragma once

// What modes and scenes still lack in the program, a line each with the file where it belongs. The development build
// tells it at its start, so that whoever adds a mode needn't find out in the middle of a game.
std::vector<std::string> MissingRows();
