#pragma once

class Bench;
struct Image;

// What a player would call broken on the screen, a line for each: the object's path and what is wrong with it.
// Walks call Bench::Look, which fails on them; tests/README.md lists what is looked for.
std::vector<std::string> LookForFaults(Bench& bench, const std::string& name);

// Those that need no picture and are wrong at any moment, also while things move or load.
std::vector<std::string> GlanceForFaults();

void SaveScreen(const Image& picture, const std::string& name);  // as run/screens/NAME.png
