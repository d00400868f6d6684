#pragma once

#include "figures/figure_motion.h"

// Poses and motions as people write them; content/motions/README.md tells how. Whatever is wrong throws an error that
// names the pose or motion.
class MotionBook {
public:
    explicit MotionBook(std::string_view text);
    // All motion files of a folder as one text.
    static std::string TextOf(const std::string& folder);

    FigureMotion Get(const std::string& name) const;
    std::vector<std::string> Names() const;  // of the motions, as they follow each other

private:
    friend class MotionReader;
    struct Entry {
        std::string kind;                // "pose", "once" or "loop"
        std::string head;                // what follows the name
        std::vector<std::string> lines;  // the indented ones below it
    };
    std::map<std::string, Entry> m_poses, m_motions;
    std::vector<std::string> m_names;
};
