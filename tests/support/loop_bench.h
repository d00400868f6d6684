#pragma once
#include "support/bench.h"
#include "support/sample_world.h"

enum class GAMEMODE : int;
enum class UITYPE : int;

// What a play loop needs on its own: the sample world with an interface and sound, and no servers.
class LoopBench {
public:
    static constexpr int SONG = 4;  // it lasts 58 s

    LoopBench(GAMEMODE mode, Bench::Options screen);
    ~LoopBench();

    void Load(const std::vector<UITYPE>& screens);
    void SetSoundDelay(int hundredths);
    void Pause(double seconds);

    Bench bench;
    SampleWorld world{bench};
};
