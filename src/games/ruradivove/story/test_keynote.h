#pragma once
#include "games/ruradivove/story/story_rules.h"
#include "platform/scene/component.h"

struct MusicInfo;

// A tool for whoever writes charts: it tells for every song how far a run without a fault gets, and which long notes
// follow each other so closely that their walls have to be cut short. The log gets three reports.
class TestKeynote : public Component {
    COMPONENT(TestKeynote)
public:
    void CalculateKeynotes();
    // Checks the chart that is loaded. True when a wall that was cut short keeps a part of its last rock.
    bool CalculateMaxScore(MusicInfo& value);

    // Walls whose last rock goes, walls that keep it, and a line for each song.
    std::string builder0, builder1, builder2;
};
