#pragma once

// A song's name, its keys and its shortcuts. Whatever comes before or after it has the picture for itself.
void ShowSongScreens(bool areShown);
