#pragma once
#include "platform/scene/component.h"

class Sprite;

// The score of the running game, a sprite for each digit and comma.
class Spectrum_Score : public Component {
    COMPONENT(Spectrum_Score)
public:
    void OnCreate() override { SetScore(0); }

    void SetScore(int score);
    void AddScore(int points) { SetScore(totalScore + points); }
    int Score() const { return totalScore; }

private:
    std::vector<Ref<Sprite>> numbers, commas;  // from the left, enough for the longest score
    std::vector<std::string> numberStrings;    // the ten digits
    int totalScore = 0;
};
