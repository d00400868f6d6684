#pragma once
#include <string>

#include "charts/chart_file.h"

// What the tables say of a song.
struct ChartedSong {
    std::string title;
    double bpm = 120, seconds = 0;
    int missions = 1;
    double danceTime = 6;  // seconds
};

// The Bubble chart of a sample song, always the same; difficulty 1 to 3. The packer writes it, and the local server's
// computer players dance it. Throws when the song is too short for its missions.
ChartFile ComposeChart(const ChartedSong& song, int difficulty);

// Before the first mission of its Classic chart. They are whole bars, and the last one counts down.
int ClassicBeatsBefore(double bpm);
