#pragma once

// The song is over, and what follows it has the picture for itself: its name, its keys and its shortcuts go.
void HideSongScreens();
