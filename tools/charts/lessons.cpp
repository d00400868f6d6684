// Writes the three charts of the Bubble lesson, which ship inside the program.
#include <filesystem>
#include <fstream>

#include "charts/chart_file.h"

namespace {

using Note = ChartFile::Note;

Note Single(int step, glm::vec2 place, int mission = 0) {
    return {ChartFile::SINGLE, step, place, mission};
}

// A tap on each beat.
Note Chain(int step, glm::vec2 place, int taps, int mission = 0) {
    // A beat is two steps, so the length is twice the taps: 3 taps from step 56 run to step 62.
    return {ChartFile::CHAIN, step, place, mission, 2 * taps, taps};
}

Note Long(int step, glm::vec2 place, glm::vec2 way, float bow, int mission = 0) {
    // At 100 beats a minute a step takes 0.3 seconds, so 6 steps hold the finger for 1.8. With a
    // way of {480, 0}, a bow of 0.3 lifts the curve's inner points by 144.
    return {ChartFile::LONG, step, place, mission, 6, 0, way, bow};
}

// For the practice song: 100 beats a minute and 26 seconds, so 86 steps. Each lesson begins slowly.
const std::pair<const char*, std::vector<Note>> LESSONS[] = {
    {"SingleNote",
     {Single(16, {-300, 0}, 1), Single(20, {-100, 0}), Single(24, {100, 0}), Single(28, {300, 0}),
      Single(32, {300, -170}), Single(36, {100, -170}), Single(56, {-300, -130}, 2), Single(58, {-180, 10}),
      Single(60, {0, 70}), Single(62, {180, 10}), Single(64, {300, -130}), Single(68, {100, -170}),
      Single(70, {-90, -170}), Single(72, {-260, -80})}},
    {"DoubleNote",
     {Chain(16, {-260, 0}, 2, 1), Chain(24, {0, 0}, 2), Chain(32, {260, 0}, 2), Chain(56, {-240, -90}, 3, 2),
      Chain(64, {0, 40}, 2), Chain(72, {240, -90}, 3)}},
    {"LongNote",
     {Long(16, {-300, 40}, {480, 0}, 0, 1), Long(28, {300, -150}, {-480, 0}, 0),
      Long(56, {-280, -70}, {480, 0}, 0.3f, 2), Long(68, {320, -40}, {-480, 0}, 0.3f)}},
};

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) return 2;
    std::filesystem::path folder = arguments[1];
    std::filesystem::create_directories(folder);
    for (const auto& [name, notes] : LESSONS) {
        // The notes have to stand in step order: Bytes() takes the number of blocks from the last
        // one and deals them out to the blocks in sequence. A last note on step 72 gives 72 / 8 +
        // 1 = 10 blocks.
        std::vector<uint8_t> bytes = ChartFile{.bpm = 100, .notes = notes}.Bytes();
        std::ofstream file(folder / (std::string("test02-TutorialMission-") + name + "_easy.bytes"), std::ios::binary);
        // Flushing inside the condition makes an error count that shows up as the buffer is
        // emptied. A file that did not open fails here too.
        if (!file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size())).flush()) return 1;
    }
}
