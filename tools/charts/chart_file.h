#pragma once
#include <algorithm>
#include <glm/vec2.hpp>

#include "play/bubble/chart/chart_writer.h"

// A Bubble chart as its makers think of it: notes on the steps of a song.
struct ChartFile {
    enum Kind { SINGLE, LONG, CHAIN };
    struct Note {
        Kind kind = SINGLE;
        int step = 0;  // since the song's start
        glm::vec2 place{0};
        int mission = 0;  // on a mission's first note
        int length = 0;   // in steps
        int taps = 0;
        glm::vec2 way{0};  // from a long note to its end
        float bow = 0;     // how far that way bends to the left, in its own lengths
        bool isShow = false;
    };

    double bpm = 120;
    int blockSteps = 8;  // a count-down lasts a block
    std::vector<Note> notes;

    double StepTime() const { return 30 / bpm; }
    double BlockTime() const { return blockSteps * StepTime(); }

    std::vector<uint8_t> Bytes() const {
        int blocks = notes.empty() ? 0 : notes.back().step / blockSteps + 1, beat = 0;
        ChartWriter file;
        file.Real(0).Real(bpm).Real(BlockTime()).Int(blockSteps).Real(380).Real(2).Real(1).Int(blocks);
        for (int block = 0; block < blocks; ++block) {
            auto isInBlock = [&](const Note& note) { return note.step / blockSteps == block; };
            int count = int(std::ranges::count_if(notes, isInBlock));
            file.Int(block).Real(block * BlockTime()).Real((block + 1) * BlockTime()).Int(count);
            for (; count > 0; --count, ++beat) Write(file, notes[size_t(beat)], beat + 1);
        }
        return file.Bytes();
    }

private:
    void Write(ChartWriter& file, const Note& note, int beat) const {
        file.Int(note.kind).Real(note.step * StepTime()).Place({note.place, 0}).Int(beat).Int(note.mission);
        file.Flag(note.isShow);
        if (note.kind == CHAIN) file.Int(note.length + 1).Int(note.taps);
        if (note.kind != LONG) return;
        file.Int(note.length + 1).Place({note.place + note.way, 0});
        // One curve. Each of its inner points is measured from its own end.
        glm::vec2 aside = glm::vec2(-note.way.y, note.way.x) * note.bow;
        double seconds = note.length * StepTime();
        file.Flag(false).Real(seconds).Int(4);
        auto point = [&](glm::vec2 place, double time, bool isInner) {
            file.Place({place, 0}).Real(time).Flag(isInner);
        };
        point({0, 0}, 0, false);
        point(note.way / 3.f + aside, 0, true);
        point(-note.way / 3.f + aside, 0, true);
        point(note.way, seconds, false);
    }
};
