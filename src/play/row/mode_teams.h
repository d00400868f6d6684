#pragma once

// What the board of the team modes tells. The values here are those of team survival.
struct ModeTeams {
    struct Picture {
        const char* sprite;
        std::optional<glm::ivec2> size;  // in place of its own
    };

    bool hasRounds = true;       // which the teams win one after the other
    bool hasScores = true;       // of each dancer; or a row only has their rank, and the jelly cats' look
    bool marksWhoIsOut = true;   // or only the ground of their row says it
    std::optional<Picture> wow;  // for a mission that all of a team have danced well
};
