#pragma once

// Begins the game with its first scene, the logo. From then on it needs nothing but frames.
void StartGame();
