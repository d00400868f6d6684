#pragma once
#include "platform/scene/component.h"

class CodeLock;
class Label;

// A game for one: four hidden digits are guessed with the help of hints.
class Event_LockingRoom : public Component {
    COMPONENT(Event_LockingRoom)
public:
    struct Match {
        int present = 0, placed = 0;  // each digit of the code answers one of the guess
    };
    static Match Compare(const std::string& guess, const std::string& code);

    void OnStart() override { RandomizeNumbers(); }
    void PrintHint();

private:
    void RandomizeNumbers();

    Ref<CodeLock> Wheels;
    Ref<Label> HintLabel;
    std::string m_numbers;
    std::string m_hints;  // newest first
};
