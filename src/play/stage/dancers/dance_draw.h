#pragma once

// Draws from the shared generator without repeating itself until all have had their turn. Every client must make the
// same draws, also those that are thrown away.
class DanceDraw {
public:
    int Next(int count);  // below `count`; 0, without a draw, when there is nothing to choose

private:
    std::vector<int> m_used;
};

// Adds a number from `first` to `last` that the list doesn't hold yet.
void DrawAnother(std::vector<int>& drawn, int first, int last);
