#pragma once

// While the shooter is open, its layers meet only as the game wants it: shots collect no items, and nothing touches
// what is out of play.
class [[nodiscard]] MeetingLayers {
public:
    MeetingLayers();
    ~MeetingLayers();
    MeetingLayers(const MeetingLayers&) = delete;
    MeetingLayers& operator=(const MeetingLayers&) = delete;

private:
    std::vector<std::pair<int, int>> m_parted;
};
