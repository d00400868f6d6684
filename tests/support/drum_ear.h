#pragma once

class Bench;

// Listens to the mixed sound for a song's kick drum. Make it before the bench. Times are seconds of the mix.
class DrumEar {
public:
    DrumEar();
    ~DrumEar();

    void Step(Bench& bench);  // a frame, and its sound
    double Now() const;
    double KickNear(double about) const;  // where the deep tones rise most, within a fifth of a second

private:
    std::vector<float> m_deep;
    float m_level = 0;
};
